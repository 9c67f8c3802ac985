import { FileStore } from './FileStore';
import { Iot } from './native/Iot';
import { phone } from './phone';

/** The folder that all apps on an Android phone share. */
const SHARED_STORAGE_FOLDER = '/storage/emulated/0';

const getDefaultLogFolder = (androidName: string, iosName: string) =>
  phone.os === 'android'
    ? `${SHARED_STORAGE_FOLDER}/${androidName}`
    : `${FileStore.documentsFolder}/${iosName}`;

/** Returns the folder of the app's log files. */
export async function getAppLogFolder(): Promise<string> {
  return (await Iot.appManager.getLogFolder?.()) ?? getDefaultLogFolder('watchband', 'logg');
}

/** Returns the folder of the log files that a watch has sent. */
export async function getWatchLogFolder(): Promise<string> {
  return (await Iot.devicesManager.getWatchLogFolder?.()) ?? getDefaultLogFolder('WatchLog', 'watchLogPath');
}
