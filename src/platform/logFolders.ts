import { FileStore } from './FileStore';
import { Iot } from './native/Iot';
import { phone } from './phone';

/** The storage that all apps of an Android phone share. */
const SHARED_STORAGE = '/storage/emulated/0';

const getDefaultFolder = (androidName: string, iosName: string) =>
  phone.os === 'android' ? `${SHARED_STORAGE}/${androidName}` : `${FileStore.documents}/${iosName}`;

/** Where the native layer writes the app's log. */
export async function getAppLogFolder(): Promise<string> {
  return (await Iot.appManager.getLogFolder?.()) ?? getDefaultFolder('watchband', 'logg');
}

/** Where it puts the logs that a watch has sent. */
export async function getWatchLogFolder(): Promise<string> {
  return (await Iot.devicesManager.getWatchLogFolder?.()) ?? getDefaultFolder('WatchLog', 'watchLogPath');
}
