import { manager, unanswered } from './manager';
import { nativeModules } from './modules';

const native = nativeModules.RNIotHealthConnect;

export const IotHealthConnectManager = {
  instance: manager(native, {
    openHealthConnectSettings: () => unanswered(() => native.openHealthConnectSettings()),
  }),
};
