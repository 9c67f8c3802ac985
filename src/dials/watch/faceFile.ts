import { TransferFailure, withFailureReason } from '../../device/transfer/TransferJob';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { getFileNameFromUrl } from '../../platform/storage/getFileNameFromUrl';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';

const DOWNLOAD_IDLE_TIMEOUT_MS = 20_000;
/** A hotel's network answers with its own sign-in page. */
const HTML_START_PATTERN = /^(?:\xef\xbb\xbf)?\s*<(?:!doctype|html)/i;

/** Where the phone keeps the file of a face. Undefined for an address that names no file. */
export function getFaceFilePath(url: string): string | undefined {
  const name = getFileNameFromUrl(url);
  return name && `${FileStore.cache}/dial/${name}`;
}

/** Downloads the file of a watch face to the phone. The signal can abort it. */
export async function downloadFace(url: string, signal?: AbortSignal): Promise<void> {
  const path = getFaceFilePath(url);
  if (!path) throw new TransferFailure('downloadFailed');
  await withFailureReason(
    'downloadFailed',
    FileStore.download(url, path, { timeoutMs: DOWNLOAD_IDLE_TIMEOUT_MS, signal }),
  );
  if (!(await isFaceFile(path))) throw new TransferFailure('downloadFailed');
}

/** Whether the phone has the file of a face. */
export async function hasFaceFile(url: string): Promise<boolean> {
  const path = getFaceFilePath(url);
  if (!path) return false;
  const existsPromise = withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.isFileExists(path));
  return (await existsPromise.catch(() => false)) && isFaceFile(path);
}

/** A page that a network sent in the place of a face doesn't stay. */
async function isFaceFile(path: string): Promise<boolean> {
  const fileStart = (await FileStore.readBytes(path)).subarray(0, 64);
  if (!HTML_START_PATTERN.test(String.fromCharCode(...fileStart))) return true;
  await FileStore.remove(path);
  return false;
}
