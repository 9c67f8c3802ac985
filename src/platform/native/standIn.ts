import type { NativeModules } from './NativeModules';

const silentModule = () => new Proxy({}, { get: () => async () => undefined });

/** Answers nothing. It stands here until the simulated phone does. */
export const simulatedModules = {
  RNIotAppManager: silentModule(),
  RNIotDevicesManager: silentModule(),
  RNIotMqttManager: silentModule(),
  RNIotHealthConnect: silentModule(),
  DataStoreModule: silentModule(),
  Router: silentModule(),
} as NativeModules;
