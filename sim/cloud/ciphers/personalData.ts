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
 * The cipher of personal values, which the phone's native layer and the cloud share: AES in CBC mode,
 * filled up with zero bytes, the initialisation vector in front, as Base64.
 * A phone's engine has no random bytes of its own: the phone brings them.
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

/** The plain text with the zero bytes that filled it up; undefined for a text that is no cipher text. */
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
