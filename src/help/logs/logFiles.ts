import { FileStore } from '../../platform/FileStore';
import { appLogFolder, watchLogFolder } from '../../platform/logFolders';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';

export const logFileDir = appLogFolder(phone.kind, FileStore);
export const watchLogFileDir = watchLogFolder(phone.kind, FileStore);

export interface LogFileEntry {
  title: string;
  index: number;
  selected: boolean;
}

export async function logEntries(folder: string): Promise<LogFileEntry[]> {
  const names = await FileStore.list(folder);
  const sorted = names.sort((one, other) => (one.toLowerCase() < other.toLowerCase() ? -1 : 1));
  return sorted.map((title, index) => ({ title, index, selected: false }));
}

export interface Archive {
  path: string;
  name: string;
}

/** A file, or all files of a folder, in one archive. */
export async function archiveOf(path: string): Promise<Archive> {
  const made = await Iot.appManager.gzipCompressFile(path);
  if (typeof made !== 'string') return { path: made.zipPath, name: made.zipName };
  return { path: made, name: made.slice(made.lastIndexOf('/') + 1) };
}

function stagingFolder(now: Date): string {
  const date = [now.getFullYear(), now.getMonth() + 1, now.getDate()].join('-');
  const time = [now.getHours(), now.getMinutes(), now.getSeconds()].join(':');
  return `${FileStore.shared}/Download/${date}_${time}`;
}

/** Both logs of a day may have the same name. */
const nameOfCopy = (title: string, appLog: string) => (title === appLog ? `watch-${title}` : title);

/** Android sends one archive, of the app's log and all that the watch has sent. */
export async function archiveWithWatchLogs(
  appLog: string,
  watchLogs: readonly LogFileEntry[],
): Promise<Archive> {
  const staging = stagingFolder(new Date());
  const copies = [
    [`${logFileDir}/${appLog}`, `${staging}/${appLog}`],
    ...watchLogs.map(({ title }) => [
      `${watchLogFileDir}/${title}`,
      `${staging}/${nameOfCopy(title, appLog)}`,
    ]),
  ] as [string, string][];
  try {
    await Promise.all(copies.map(([from, to]) => FileStore.copy(from, to)));
    return await archiveOf(staging);
  } finally {
    // Other apps can read there.
    await Promise.allSettled(copies.map(([, copy]) => FileStore.remove(copy)));
  }
}
