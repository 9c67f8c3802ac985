import { orFail, TransferFailure } from '../../device/transfer/TransferJob';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { getFileNameFromUrl } from '../../platform/storage/getFileNameFromUrl';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';

const LONGEST_SILENCE_MS = 20_000;
/** A hotel's network answers with its own sign-in page. */
const PAGE_START = /^(?:\xef\xbb\xbf)?\s*<(?:!doctype|html)/i;

/** Where the phone keeps the file of a face. Undefined for an address that names no file. */
export function faceFilePath(url: string): string | undefined {
  const name = getFileNameFromUrl(url);
  return name && `${FileStore.cache}/dial/${name}`;
}

/** Downloads the file of a watch face to the phone. The signal can abort it. */
export async function downloadFace(url: string, signal?: AbortSignal): Promise<void> {
  const path = faceFilePath(url);
  if (!path) throw new TransferFailure('downloadFailed');
  await orFail('downloadFailed', FileStore.download(url, path, { timeoutMs: LONGEST_SILENCE_MS, signal }));
  if (!(await isFace(path))) throw new TransferFailure('downloadFailed');
}

/** Whether the phone has the file of a face. */
export async function hasFace(url: string): Promise<boolean> {
  const path = faceFilePath(url);
  if (!path) return false;
  const isThere = withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.isFileExists(path));
  return (await isThere.catch(() => false)) && isFace(path);
}

/** A page that a network sent in the place of a face doesn't stay. */
async function isFace(path: string): Promise<boolean> {
  const start = (await FileStore.readBytes(path)).subarray(0, 64);
  if (!PAGE_START.test(String.fromCharCode(...start))) return true;
  await FileStore.remove(path);
  return false;
}
