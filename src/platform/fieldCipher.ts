import { Iot } from './native/Iot';
import { _delSpecialText } from './texts';

/** Enciphers a personal value for the cloud. A failure leaves the callback uncalled: nothing is to be sent. */
export function _onAESEncrypt(text: string | undefined, callback: (cipherText: string) => void): void {
  Iot.appManager.aesEncrypt(text ?? '').then(callback, tellDeveloper);
}

/** Reads a personal value from the cloud. A failure leaves the callback uncalled. */
export function _onAESDecrypt(cipherText: string | undefined, callback: (text: string) => void): void {
  Iot.appManager.aesDecrypt(cipherText ?? '').then((text) => callback(_delSpecialText(text)), tellDeveloper);
}

const tellDeveloper = (error: unknown) => console.debug('The native cipher failed', error);
