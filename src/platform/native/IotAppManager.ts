import { pathOfAddress } from '../storage/fileAddress';
import { manager, unanswered } from './manager';
import { nativeModules } from './modules';
import { followTimeZone } from './timeZone';

const native = nativeModules.RNIotAppManager;

export const IotAppManager = {
  instance: manager(native, {
    reactLog: (tag: string, message: string) => unanswered(() => native.reactLog(tag, message)),
    getTimeZone: async () => followTimeZone(await native.getTimeZone()),
    /** Pickers tell a picture's address. */
    uploadImage: (headers: object, picture: string, type: string, url: string, token: string) =>
      native.uploadImage(headers, pathOfAddress(picture), type, url, token),
    startAutomatically: () => unanswered(() => native.startAutomatically()),
  }),
};
