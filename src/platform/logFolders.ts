import { FileStore } from './FileStore';
import { Iot } from './native/Iot';
import { phone } from './phone';

/** The folder that all apps on an Android phone share. */
const SHARED_STORAGE = '/storage/emulated/0';

const getDefaultFolder = (androidName: string, iosName: string) =>
  phone.os === 'android' ? `${SHARED_STORAGE}/${androidName}` : `${FileStore.documents}/${iosName}`;

/** Returns the folder of the app's log files. */
export async function getAppLogFolder(): Promise<string> {
  return (await Iot.appManager.getLogFolder?.()) ?? getDefaultFolder('watchband', 'logg');
}

/** Returns the folder of the log files that a watch has sent. */
export async function getWatchLogFolder(): Promise<string> {
  return (await Iot.devicesManager.getWatchLogFolder?.()) ?? getDefaultFolder('WatchLog', 'watchLogPath');
}
