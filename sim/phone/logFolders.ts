import { formatDate } from '../../src/platform/dates/calendar';
import type { Phone } from '../../src/platform/PhoneApi';
import type { FileStoreApi } from '../../src/platform/storage/FileStoreApi';

const KEPT = 7 * 24 * 60 * 60 * 1000;

type Folders = Pick<FileStoreApi, 'shared' | 'documents'>;

/** The simulated parts write in the app's own storage, whatever the phone. */
export function appLogFolder(kind: Phone['kind'], { shared, documents }: Folders): string {
  return kind === 'android' ? `${shared}/watchband` : `${documents}/logg`;
}

export function watchLogFolder(kind: Phone['kind'], { shared, documents }: Folders): string {
  return kind === 'android' ? `${shared}/WatchLog` : `${documents}/watchLogPath`;
}

/** One file a day, named alike on the phone and for the watch. */
export function logFileName(instant: number): string {
  return `${formatDate(instant, 'YYYY-MM-DD')}.log`;
}

/** Nobody asks about days long past. */
export async function removeOldLogs(
  files: Pick<FileStoreApi, 'list' | 'remove'>,
  folder: string,
  now: number,
): Promise<void> {
  const old = (await files.list(folder)).filter((name) => name < logFileName(now - KEPT));
  await Promise.all(old.map((name) => files.remove(`${folder}/${name}`)));
}
