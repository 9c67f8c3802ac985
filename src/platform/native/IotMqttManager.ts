/*
 * Forwards MQTT operations unchanged, so their failures reach the caller without being logged
 * here.
 */
import { createManager } from './createManager';
import { nativeModules } from './modules';

export const IotMqttManager = { instance: createManager(nativeModules.RNIotMqttManager) };
