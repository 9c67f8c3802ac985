import type { FileStoreApi } from '../../src/platform/storage/FileStoreApi';
import { uriToPath } from '../../src/platform/storage/fileUris';
import { CommandFailure, Refusal } from './failures';

interface CodeReader {
  detect(picture: ImageBitmapSource): Promise<{ rawValue: string }[]>;
}

type BrowserWindow = typeof globalThis & {
  BarcodeDetector?: new (options: { formats: string[] }) => CodeReader;
};

/** Saves a file where the person can find it. A phone has no way to do so without the maker's own layer. */
export function offerFile(name: string, content: Uint8Array): void {
  if (typeof document === 'undefined')
    throw new Refusal(CommandFailure.other, 'Files cannot leave this phone');
  const link = document.createElement('a');
  link.href = URL.createObjectURL(new Blob([Uint8Array.from(content)]));
  link.download = name;
  link.click();
  URL.revokeObjectURL(link.href);
}

/** The longer side of a watch's picture; a browser has little room to keep it. */
const PICTURE_SIDE = 200;

/** An app's own file has no address that a browser could load. */
export async function shrinkPicture(
  address: string,
  files: Pick<FileStoreApi, 'readBytes'>,
): Promise<string> {
  if (typeof document === 'undefined') return '';
  const path = uriToPath(address);
  const blob = path.startsWith('/')
    ? new Blob([Uint8Array.from(await files.readBytes(path))])
    : await (await fetch(address)).blob();
  const picture = await createImageBitmap(blob);
  const scale = PICTURE_SIDE / Math.max(picture.width, picture.height);
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(picture.width * scale);
  canvas.height = Math.round(picture.height * scale);
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL('image/jpeg', 0.8);
}

/** The text of the code in a picked picture, where the browser can read codes. */
export async function readQrCode(picture: unknown): Promise<string> {
  const Reader = (globalThis as BrowserWindow).BarcodeDetector;
  if (!Reader) throw new Refusal(CommandFailure.other, 'Codes cannot be read here');
  const blob = await (await fetch(String(picture))).blob();
  const [code] = await new Reader({ formats: ['qr_code'] }).detect(blob);
  if (!code) throw new Refusal(CommandFailure.other, 'There is no code in the picture');
  return code.rawValue;
}
