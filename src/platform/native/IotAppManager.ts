import { uriToPath } from '../storage/fileUris';
import { createManager, runIgnoringErrors } from './createManager';
import { nativeModules } from './modules';
import { followTimeZone } from './timeZone';

const native = nativeModules.RNIotAppManager;

export const IotAppManager = {
  instance: createManager(native, {
    reactLog: (tag: string, message: string) => runIgnoringErrors(() => native.reactLog(tag, message)),
    getTimeZone: async () => followTimeZone(await native.getTimeZone()),
    /** Pickers tell a picture's address. */
    uploadImage: (headers: object, picture: string, type: string, url: string, token: string) =>
      native.uploadImage(headers, uriToPath(picture), type, url, token),
    startAutomatically: () => runIgnoringErrors(() => native.startAutomatically()),
  }),
};
