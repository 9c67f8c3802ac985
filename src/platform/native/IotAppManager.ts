import { manager, unanswered } from './manager';
import { nativeModules } from './modules';

const native = nativeModules.RNIotAppManager;

export const IotAppManager = {
  instance: manager(native, {
    reactLog: (tag: string, message: string) => unanswered(() => native.reactLog(tag, message)),
    startAutomatically: () => unanswered(() => native.startAutomatically()),
  }),
};
