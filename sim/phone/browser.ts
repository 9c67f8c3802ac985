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

/** The text of the code in a picked picture, where the browser can read codes. */
export async function readQrCode(picture: unknown): Promise<string> {
  const Reader = (globalThis as BrowserWindow).BarcodeDetector;
  if (!Reader) throw new Refusal(CommandFailure.other, 'Codes cannot be read here');
  const blob = await (await fetch(String(picture))).blob();
  const [code] = await new Reader({ formats: ['qr_code'] }).detect(blob);
  if (!code) throw new Refusal(CommandFailure.other, 'There is no code in the picture');
  return code.rawValue;
}
