import { Iot } from './native/Iot';
import { _delSpecialText } from './texts';
import { DEFAULT_TIMEOUT_MS, withTimeout } from './withTimeout';

/**
 * Encrypts a personal value for the cloud. If this fails, the callback isn't called, so nothing is sent unencrypted.
 */
export function _onAESEncrypt(text: string | undefined, callback: (encryptedText: string) => void): void {
  Iot.appManager.aesEncrypt(text ?? '').then(callback, logError);
}

/** Decrypts a personal value from the cloud. If this fails, the callback isn't called. */
export function _onAESDecrypt(encryptedText: string | undefined, callback: (text: string) => void): void {
  Iot.appManager.aesDecrypt(encryptedText ?? '').then((text) => callback(_delSpecialText(text)), logError);
}

/**
 * Decrypts a personal value from the cloud. Numbers aren't encrypted. Returns undefined if the value is missing, can't
 * be decrypted, or takes too long.
 */
export async function decryptValue(encryptedText: string | number | undefined): Promise<string | undefined> {
  if (typeof encryptedText === 'number') return String(encryptedText);
  if (!encryptedText) return undefined;
  try {
    return _delSpecialText(await withTimeout(DEFAULT_TIMEOUT_MS, Iot.appManager.aesDecrypt(encryptedText)));
  } catch {
    return undefined;
  }
}

const logError = (error: unknown) => console.debug('Encryption or decryption failed', error);
