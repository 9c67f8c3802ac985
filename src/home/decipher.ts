import { Iot } from '../platform/native/Iot';
import { _delSpecialText } from '../platform/texts';

/**
 * A personal value from the cloud in plain. Only a number comes in plain already. Nothing for a missing value, or
 * one that the phone cannot read.
 */
export async function decipher(cipherText: string | number | undefined): Promise<string | undefined> {
  if (typeof cipherText === 'number') return String(cipherText);
  if (!cipherText) return undefined;
  try {
    return _delSpecialText(await Iot.appManager.aesDecrypt(cipherText));
  } catch {
    return undefined;
  }
}
