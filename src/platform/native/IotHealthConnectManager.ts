/*
 * Forwards operations to the Health Connect module, which may be undefined on iPhones; opening the
 * settings then does nothing, because the resulting error is ignored.
 */
import { createManager, runIgnoringErrors } from './createManager';
import { nativeModules } from './modules';

const native = nativeModules.RNIotHealthConnect;

export const IotHealthConnectManager = {
  instance: createManager(native, {
    openHealthConnectSettings: () => runIgnoringErrors(() => native.openHealthConnectSettings()),
  }),
};
