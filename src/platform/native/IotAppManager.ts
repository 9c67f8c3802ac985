import { manager } from './manager';
import { nativeModules } from './modules';

export const IotAppManager = { instance: manager(nativeModules.RNIotAppManager) };
