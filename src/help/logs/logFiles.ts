import { FileStore } from '../../platform/FileStore';
import { getAppLogFolder, getWatchLogFolder } from '../../platform/logFolders';
import { Iot } from '../../platform/native/Iot';
import { withTimeout } from '../../platform/withTimeout';

export interface LogFileEntry {
  title: string;
  index: number;
  selected: boolean;
}

export async function listLogFiles(getFolder: () => Promise<string>): Promise<LogFileEntry[]> {
  const fileNames = await FileStore.list(await getFolder());
  const sortedNames = fileNames.sort((first, second) =>
    first.toLowerCase() < second.toLowerCase() ? -1 : 1,
  );
  return sortedNames.map((title, index) => ({ title, index, selected: false }));
}

export interface Archive {
  path: string;
  name: string;
}

/** If compressing takes longer, the phone is unlikely to finish. */
const COMPRESSION_TIMEOUT_MS = 60_000;

/** Compresses a file, or all files in a folder. */
export async function createArchive(path: string): Promise<Archive> {
  const compressedFile = await withTimeout(COMPRESSION_TIMEOUT_MS, Iot.appManager.gzipCompressFile(path));
  if (typeof compressedFile !== 'string')
    return { path: compressedFile.zipPath, name: compressedFile.zipName };
  return { path: compressedFile, name: compressedFile.slice(compressedFile.lastIndexOf('/') + 1) };
}

function getStagingFolder(now: Date): string {
  const date = [now.getFullYear(), now.getMonth() + 1, now.getDate()].join('-');
  const time = [now.getHours(), now.getMinutes(), now.getSeconds()].join(':');
  return `${FileStore.sharedFolder}/Download/${date}_${time}`;
}

/** Returns the name of a copied log file. Log files of the app and the watch can have the same name. */
const getCopyName = (title: string, appLogName: string) => (title === appLogName ? `watch-${title}` : title);

/** Creates an archive with a log file of the app and all log files of the watch. Used on Android. */
export async function createArchiveWithWatchLogs(
  appLogName: string,
  watchLogs: readonly LogFileEntry[],
): Promise<Archive> {
  const stagingFolder = getStagingFolder(new Date());
  try {
    await FileStore.copy(`${await getAppLogFolder()}/${appLogName}`, `${stagingFolder}/${appLogName}`);
    const watchFolder = await getWatchLogFolder();
    // Copy one file after the other. Otherwise, a file could still be written after an error, when the folder has
    // already been removed.
    for (const { title } of watchLogs) {
      await FileStore.copy(`${watchFolder}/${title}`, `${stagingFolder}/${getCopyName(title, appLogName)}`);
    }
    return await createArchive(stagingFolder);
  } finally {
    await FileStore.removeFolder(stagingFolder).catch(() => {});
  }
}
