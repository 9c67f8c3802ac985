import { orFail, TransferFailure } from '../../device/transfer/TransferJob';
import { FileStore } from '../../platform/FileStore';

const DOWNLOAD_TIMEOUT_MS = 20_000;

/** Where the phone keeps the file of a face. Undefined for an address that names no file. */
export function faceFilePath(url: string): string | undefined {
  const name = url.slice(url.lastIndexOf('/') + 1);
  return ['', '.', '..'].includes(name) ? undefined : `${FileStore.cache}/dial/${name}`;
}

export async function downloadFace(url: string): Promise<void> {
  const path = faceFilePath(url);
  if (!path) throw new TransferFailure('downloadFailed');
  await orFail('downloadFailed', FileStore.download(url, path, { timeoutMs: DOWNLOAD_TIMEOUT_MS }));
}
