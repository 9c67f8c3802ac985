/*
 * Wraps the native app module with `createManager` and supplies separate versions of four
 * operations. Two of them start a native call without giving the caller a promise, and the other
 * two adapt an argument or the result.
 */
import { uriToPath } from '../storage/fileUris';
import { createManager, runIgnoringErrors } from './createManager';
import { nativeModules } from './modules';
import { refreshDateCache } from './refreshDateCache';

const native = nativeModules.RNIotAppManager;

export const IotAppManager = {
  instance: createManager(native, {
    reactLog: (tag: string, message: string) => runIgnoringErrors(() => native.reactLog(tag, message)),
    // The caller receives what `refreshDateCache` returns for the native time zone.
    getTimeZone: async () => refreshDateCache(await native.getTimeZone()),
    /** Converts the URI from an image picker to a path, which the native module expects. */
    uploadImage: (headers: object, imageUri: string, type: string, url: string, token: string) =>
      native.uploadImage(headers, uriToPath(imageUri), type, url, token),
    startAutomatically: () => runIgnoringErrors(() => native.startAutomatically()),
  }),
};
