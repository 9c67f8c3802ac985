import type { Phone } from './PhoneApi';
import type { FileStoreApi } from './storage/FileStoreApi';

type Folders = Pick<FileStoreApi, 'shared' | 'documents'>;

/** Where the native layer writes the app's log. */
export function appLogFolder(kind: Phone['kind'], { shared, documents }: Folders): string {
  return kind === 'android' ? `${shared}/watchband` : `${documents}/logg`;
}

/** Where it puts the logs that a watch has sent. */
export function watchLogFolder(kind: Phone['kind'], { shared, documents }: Folders): string {
  return kind === 'android' ? `${shared}/WatchLog` : `${documents}/watchLogPath`;
}
