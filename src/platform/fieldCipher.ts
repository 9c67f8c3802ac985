import { Iot } from './native/Iot';
import { _delSpecialText } from './texts';
import { DEFAULT_TIMEOUT_MS, withTimeout } from './withTimeout';

/** Enciphers a personal value for the cloud. A failure leaves the callback uncalled: nothing is to be sent. */
export function _onAESEncrypt(text: string | undefined, callback: (cipherText: string) => void): void {
  Iot.appManager.aesEncrypt(text ?? '').then(callback, logError);
}

/** Reads a personal value from the cloud. A failure leaves the callback uncalled. */
export function _onAESDecrypt(cipherText: string | undefined, callback: (text: string) => void): void {
  Iot.appManager.aesDecrypt(cipherText ?? '').then((text) => callback(_delSpecialText(text)), logError);
}

/**
 * A personal value from the cloud in plain. Only a number comes in plain already. Nothing for a missing value, or
 * one that the phone cannot read, or not in time.
 */
export async function decryptValue(cipherText: string | number | undefined): Promise<string | undefined> {
  if (typeof cipherText === 'number') return String(cipherText);
  if (!cipherText) return undefined;
  try {
    return _delSpecialText(await withTimeout(DEFAULT_TIMEOUT_MS, Iot.appManager.aesDecrypt(cipherText)));
  } catch {
    return undefined;
  }
}

const logError = (error: unknown) => console.debug('The native cipher failed', error);
