import { cbc } from '@noble/ciphers/aes.js';
import { randomBytes } from '@noble/ciphers/utils.js';
import { Buffer } from 'buffer';
import { buildSettings } from '../../../src/platform/buildSettings';

const BLOCK_BYTES = 16;

function createCipher(iv: Uint8Array) {
  const key = Uint8Array.from(Buffer.from(buildSettings.personalDataKey, 'base64'));
  return cbc(key, iv, { disablePadding: true });
}

/**
 * Encrypts a personal value in the format that the cloud shares with the phone's native modules: AES in CBC mode,
 * padded with zero bytes, with the initialization vector in front, as Base64.
 *
 * A phone has to pass `getRandomBytes`, because its JavaScript engine has no random bytes of its own.
 */
export function encryptPersonalValue(
  plainText: string,
  getRandomBytes: (length: number) => Uint8Array = randomBytes,
): string {
  const bytes = Buffer.from(plainText, 'utf8');
  const paddedBytes = new Uint8Array(Math.ceil(bytes.length / BLOCK_BYTES) * BLOCK_BYTES);
  paddedBytes.set(bytes);
  const iv = getRandomBytes(BLOCK_BYTES);
  return Buffer.concat([iv, createCipher(iv).encrypt(paddedBytes)]).toString('base64');
}

/** Returns the decrypted text with its padding of zero bytes, or undefined if the text isn't encrypted. */
export function decryptPaddedValue(cipherText: string): string | undefined {
  const bytes = Uint8Array.from(Buffer.from(cipherText, 'base64'));
  if (bytes.length < BLOCK_BYTES || bytes.length % BLOCK_BYTES !== 0) return undefined;
  const decryptedBytes = createCipher(bytes.subarray(0, BLOCK_BYTES)).decrypt(bytes.subarray(BLOCK_BYTES));
  const text = Buffer.from(decryptedBytes).toString('utf8');
  return text.includes('\uFFFD') ? undefined : text;
}

export function decryptPersonalValue(cipherText: string): string | undefined {
  return decryptPaddedValue(cipherText)?.replace(/\0+$/, '');
}
