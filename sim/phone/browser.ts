import type { FileStoreApi } from '../../src/platform/storage/FileStoreApi';
import { uriToPath } from '../../src/platform/storage/fileUris';
import { CommandFailureCode, OperationFailure } from './failures';

interface QrCodeDetector {
  detect(image: ImageBitmapSource): Promise<{ rawValue: string }[]>;
}

type BrowserWindow = typeof globalThis & {
  BarcodeDetector?: new (options: { formats: string[] }) => QrCodeDetector;
};

/** Saves a file as a download. On a phone, only the manufacturer's own module can do this. */
export function downloadFile(name: string, content: Uint8Array): void {
  if (typeof document === 'undefined')
    throw new OperationFailure(CommandFailureCode.other, 'This phone cannot save files');
  const link = document.createElement('a');
  link.href = URL.createObjectURL(new Blob([Uint8Array.from(content)]));
  link.download = name;
  link.click();
  URL.revokeObjectURL(link.href);
}

/** Length of the longer side in pixels. Browsers have little storage space for images. */
const MAX_IMAGE_SIDE = 200;

/**
 * Returns a small copy of an image as a data URL. The app's own files are read from its storage, because a browser
 * can't load them by their URI.
 */
export async function shrinkImage(uri: string, files: Pick<FileStoreApi, 'readBytes'>): Promise<string> {
  if (typeof document === 'undefined') return '';
  const path = uriToPath(uri);
  const blob = path.startsWith('/')
    ? new Blob([Uint8Array.from(await files.readBytes(path))])
    : await (await fetch(uri)).blob();
  const image = await createImageBitmap(blob);
  const scale = MAX_IMAGE_SIDE / Math.max(image.width, image.height);
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(image.width * scale);
  canvas.height = Math.round(image.height * scale);
  canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL('image/jpeg', 0.8);
}

/** Returns the text of the QR code in an image. Fails if the browser can't read codes. */
export async function readQrCode(imageUri: unknown): Promise<string> {
  const Detector = (globalThis as BrowserWindow).BarcodeDetector;
  if (!Detector) throw new OperationFailure(CommandFailureCode.other, 'This device cannot read QR codes');
  const blob = await (await fetch(String(imageUri))).blob();
  const [code] = await new Detector({ formats: ['qr_code'] }).detect(blob);
  if (!code) throw new OperationFailure(CommandFailureCode.other, 'The image has no QR code');
  return code.rawValue;
}
