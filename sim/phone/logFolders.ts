import { formatDate } from '../../src/platform/dates/calendar';
import type { Phone } from '../../src/platform/PhoneApi';
import type { FileStoreApi } from '../../src/platform/storage/FileStoreApi';

const LOG_RETENTION_MS = 7 * 24 * 60 * 60 * 1000;

type Folders = Pick<FileStoreApi, 'sharedFolder' | 'documentsFolder'>;

/** Returns the folder of the app's log, which is in the app's own storage on both platforms. */
export function getAppLogFolder(os: Phone['os'], { sharedFolder, documentsFolder }: Folders): string {
  return os === 'android' ? `${sharedFolder}/watchband` : `${documentsFolder}/logg`;
}

export function getWatchLogFolder(os: Phone['os'], { sharedFolder, documentsFolder }: Folders): string {
  return os === 'android' ? `${sharedFolder}/WatchLog` : `${documentsFolder}/watchLogPath`;
}

/** Returns the name of the log file for a day. The logs of the phone and the watch have the same names. */
export function getLogFileName(timestamp: number): string {
  return `${formatDate(timestamp, 'YYYY-MM-DD')}.log`;
}

/** Deletes log files that are older than a week. */
export async function deleteExpiredLogs(
  files: Pick<FileStoreApi, 'list' | 'remove'>,
  folder: string,
  now: number,
): Promise<void> {
  const expiredFileNames = (await files.list(folder)).filter(
    (name) => name < getLogFileName(now - LOG_RETENTION_MS),
  );
  await Promise.all(expiredFileNames.map((name) => files.remove(`${folder}/${name}`)));
}
