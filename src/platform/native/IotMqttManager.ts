import { manager } from './manager';
import { nativeModules } from './modules';

export const IotMqttManager = { instance: manager(nativeModules.RNIotMqttManager) };
