import { FileStore } from '../../platform/FileStore';
import { appLogFolder, watchLogFolder } from '../../platform/logFolders';
import { Iot } from '../../platform/native/Iot';
import { withTimeout } from '../../platform/withTimeout';

export interface LogFileEntry {
  title: string;
  index: number;
  selected: boolean;
}

export async function logEntries(findFolder: () => Promise<string>): Promise<LogFileEntry[]> {
  const names = await FileStore.list(await findFolder());
  const sorted = names.sort((one, other) => (one.toLowerCase() < other.toLowerCase() ? -1 : 1));
  return sorted.map((title, index) => ({ title, index, selected: false }));
}

export interface Archive {
  path: string;
  name: string;
}

/** A phone that takes longer packs no more. */
const LONGEST_PACKING_MS = 60_000;

/** A file, or all files of a folder, in one archive. */
export async function archiveOf(path: string): Promise<Archive> {
  const made = await withTimeout(LONGEST_PACKING_MS, Iot.appManager.gzipCompressFile(path));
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
  try {
    await FileStore.copy(`${await appLogFolder()}/${appLog}`, `${staging}/${appLog}`);
    const watchFolder = await watchLogFolder();
    // One after the other: after a failure none must come late into a folder that is gone.
    for (const { title } of watchLogs) {
      await FileStore.copy(`${watchFolder}/${title}`, `${staging}/${nameOfCopy(title, appLog)}`);
    }
    return await archiveOf(staging);
  } finally {
    await FileStore.removeFolder(staging).catch(() => {});
  }
}
