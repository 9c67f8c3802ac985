import { manager, unanswered } from './manager';
import { nativeModules } from './modules';
import { followTimeZone } from './timeZone';

const native = nativeModules.RNIotAppManager;

export const IotAppManager = {
  instance: manager(native, {
    reactLog: (tag: string, message: string) => unanswered(() => native.reactLog(tag, message)),
    getTimeZone: async () => followTimeZone(await native.getTimeZone()),
    startAutomatically: () => unanswered(() => native.startAutomatically()),
  }),
};
