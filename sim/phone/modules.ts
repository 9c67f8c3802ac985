import type { NativeModules } from '../../src/platform/native/NativeModules';
import { answering } from './operations/answering';
import { phoneWorkouts } from './operations/phoneWorkouts';
import { watchConnection } from './operations/watchConnection';
import { watchData } from './operations/watchData';
import type { Services } from './services';

const silentModule = () => new Proxy({}, { get: () => async () => undefined });

const orSilent = (module: object) =>
  new Proxy(module, {
    get: (operations, name) => Reflect.get(operations, name) ?? (async () => undefined),
  });

export function createModules(services: Services): NativeModules {
  const { simulation } = services;
  return {
    RNIotAppManager: orSilent(answering(simulation, phoneWorkouts(services))),
    RNIotDevicesManager: orSilent(
      answering(simulation, { ...watchConnection(services), ...watchData(services) }),
    ),
    RNIotMqttManager: silentModule(),
    RNIotHealthConnect: silentModule(),
    DataStoreModule: silentModule(),
    Router: silentModule(),
  } as NativeModules;
}
