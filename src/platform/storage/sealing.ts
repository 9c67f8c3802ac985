/*
 * Encrypts texts into single Base64 strings and back. `recordCipher` handles nonces and encoding
 * around any pair of transforms, and `cipherWith` supplies AES-GCM transforms for a raw key.
 */
import { gcm } from '@noble/ciphers/aes.js';
import { Buffer } from 'buffer';
import { getRandomBytes } from 'expo-crypto';

/**
 * `open` cuts the bytes at this length, so texts sealed with another value become unreadable.
 */
const NONCE_BYTES = 12;

/** Makes records unreadable to whoever gets hold of the phone's files. */
export interface RecordCipher {
  seal(text: string): Promise<string>;
  open(sealed: string): Promise<string>;
}

type Transform = (nonce: Uint8Array<ArrayBuffer>, bytes: Uint8Array<ArrayBuffer>) => Promise<Uint8Array>;

/** A text becomes its nonce and its enciphered bytes, in Base64. */
export function recordCipher(encrypt: Transform, decrypt: Transform): RecordCipher {
  return {
    async seal(text) {
      // AES-GCM loses its protection if a nonce is used twice with one key.
      const nonce = Uint8Array.from(getRandomBytes(NONCE_BYTES));
      const sealed = await encrypt(nonce, Uint8Array.from(Buffer.from(text)));
      // With `cipherWith`, "Zoë" gives 12 nonce bytes, 4 text bytes and a 16-byte tag: 32 bytes,
      // or 44 characters.
      return Buffer.concat([nonce, sealed]).toString('base64');
    },
    async open(sealed) {
      const bytes = Uint8Array.from(Buffer.from(sealed, 'base64'));
      const text = await decrypt(bytes.slice(0, NONCE_BYTES), bytes.slice(NONCE_BYTES));
      return Buffer.from(text).toString();
    },
  };
}

export function cipherWith(key: Uint8Array): RecordCipher {
  return recordCipher(
    async (nonce, bytes) => gcm(key, nonce).encrypt(bytes),
    async (nonce, bytes) => gcm(key, nonce).decrypt(bytes),
  );
}
