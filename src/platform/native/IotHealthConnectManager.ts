import { manager } from './manager';
import { nativeModules } from './modules';

export const IotHealthConnectManager = { instance: manager(nativeModules.RNIotHealthConnect) };
