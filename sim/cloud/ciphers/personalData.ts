import { cbc } from '@noble/ciphers/aes.js';
import { randomBytes } from '@noble/ciphers/utils.js';
import { Buffer } from 'buffer';
import { buildSettings } from '../../../src/platform/buildSettings';

const BLOCK = 16;

function cipher(iv: Uint8Array) {
  const key = Uint8Array.from(Buffer.from(buildSettings.personalDataKey, 'base64'));
  return cbc(key, iv, { disablePadding: true });
}

/**
 * The cipher of personal values, which the phone's native layer and the cloud share: AES in CBC mode,
 * filled up with zero bytes, the initialisation vector in front, as Base64.
 * A phone's engine has no random bytes of its own: the phone brings them.
 */
export function encryptPersonalValue(
  plain: string,
  takeRandomBytes: (length: number) => Uint8Array = randomBytes,
): string {
  const text = Buffer.from(plain, 'utf8');
  const filled = new Uint8Array(Math.ceil(text.length / BLOCK) * BLOCK);
  filled.set(text);
  const iv = takeRandomBytes(BLOCK);
  return Buffer.concat([iv, cipher(iv).encrypt(filled)]).toString('base64');
}

/** The plain text with the zero bytes that filled it up; undefined for a text that is no cipher text. */
export function decryptFilledValue(cipherText: string): string | undefined {
  const bytes = Uint8Array.from(Buffer.from(cipherText, 'base64'));
  if (bytes.length < BLOCK || bytes.length % BLOCK !== 0) return undefined;
  const plain = cipher(bytes.subarray(0, BLOCK)).decrypt(bytes.subarray(BLOCK));
  const text = Buffer.from(plain).toString('utf8');
  return text.includes('\uFFFD') ? undefined : text;
}

export function decryptPersonalValue(cipherText: string): string | undefined {
  return decryptFilledValue(cipherText)?.replace(/\0+$/, '');
}
