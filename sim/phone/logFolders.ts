import { formatDate } from '../../src/platform/dates/calendar';
import type { Phone } from '../../src/platform/PhoneApi';
import type { FileStoreApi } from '../../src/platform/storage/FileStoreApi';

const LOG_RETENTION_MS = 7 * 24 * 60 * 60 * 1000;

type Folders = Pick<FileStoreApi, 'shared' | 'documents'>;

/** The simulated parts write in the app's own storage, whatever the phone. */
export function getAppLogFolder(os: Phone['os'], { shared, documents }: Folders): string {
  return os === 'android' ? `${shared}/watchband` : `${documents}/logg`;
}

export function getWatchLogFolder(os: Phone['os'], { shared, documents }: Folders): string {
  return os === 'android' ? `${shared}/WatchLog` : `${documents}/watchLogPath`;
}

/** One file a day, named alike on the phone and for the watch. */
export function getLogFileName(timestamp: number): string {
  return `${formatDate(timestamp, 'YYYY-MM-DD')}.log`;
}

/** Nobody asks about days long past. */
export async function deleteOldLogs(
  files: Pick<FileStoreApi, 'list' | 'remove'>,
  folder: string,
  now: number,
): Promise<void> {
  const oldFileNames = (await files.list(folder)).filter(
    (name) => name < getLogFileName(now - LOG_RETENTION_MS),
  );
  await Promise.all(oldFileNames.map((name) => files.remove(`${folder}/${name}`)));
}
