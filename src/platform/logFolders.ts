import { FileStore } from './FileStore';
import { Iot } from './native/Iot';
import { phone } from './phone';

/** The storage that all apps of an Android phone share. */
const SHARED_STORAGE = '/storage/emulated/0';

const usualFolder = (android: string, ios: string) =>
  phone.kind === 'android' ? `${SHARED_STORAGE}/${android}` : `${FileStore.documents}/${ios}`;

/** Where the native layer writes the app's log. */
export async function appLogFolder(): Promise<string> {
  return (await Iot.appManager.getLogFolder?.()) ?? usualFolder('watchband', 'logg');
}

/** Where it puts the logs that a watch has sent. */
export async function watchLogFolder(): Promise<string> {
  return (await Iot.devicesManager.getWatchLogFolder?.()) ?? usualFolder('WatchLog', 'watchLogPath');
}
