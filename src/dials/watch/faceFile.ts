import { TransferFailure, withFailureReason } from '../../device/transfer/TransferJob';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { getFileNameFromUrl } from '../../platform/storage/getFileNameFromUrl';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';

const DOWNLOAD_IDLE_TIMEOUT_MS = 20_000;
/** Public networks, such as in hotels, return their login page instead of the file. */
const HTML_START_PATTERN = /^(?:\xef\xbb\xbf)?\s*<(?:!doctype|html)/i;

/** Returns the path of a watch face's file on the phone, or undefined if the URL has no file name. */
export function getFaceFilePath(url: string): string | undefined {
  const fileName = getFileNameFromUrl(url);
  return fileName && `${FileStore.cacheFolder}/dial/${fileName}`;
}

/** Downloads the file of a watch face to the phone. `signal` aborts the download. */
export async function downloadFace(url: string, signal?: AbortSignal): Promise<void> {
  const path = getFaceFilePath(url);
  if (!path) throw new TransferFailure('downloadFailed');
  await withFailureReason(
    'downloadFailed',
    FileStore.download(url, path, { timeoutMs: DOWNLOAD_IDLE_TIMEOUT_MS, signal }),
  );
  if (!(await checkFileContent(path))) throw new TransferFailure('downloadFailed');
}

/** Returns whether the file of a watch face is on the phone. Deletes the file if it's a web page. */
export async function checkFaceFile(url: string): Promise<boolean> {
  const path = getFaceFilePath(url);
  if (!path) return false;
  const existsPromise = withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.isFileExists(path));
  return (await existsPromise.catch(() => false)) && checkFileContent(path);
}

/** Returns whether the file is a watch face. Deletes it if it's a web page. */
async function checkFileContent(path: string): Promise<boolean> {
  const fileStart = (await FileStore.readBytes(path)).subarray(0, 64);
  if (!HTML_START_PATTERN.test(String.fromCharCode(...fileStart))) return true;
  await FileStore.remove(path);
  return false;
}
