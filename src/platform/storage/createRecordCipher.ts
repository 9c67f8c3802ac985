/*
 * Turns texts into Base64 and back, with a pluggable cipher for the bytes. Each result carries its
 * own nonce in front, so decrypting needs only the key and the stored text. The layout must stay
 * the same, or existing records become unreadable.
 */
import { gcm } from '@noble/ciphers/aes.js';
import { Buffer } from 'buffer';
import { getRandomBytes } from 'expo-crypto';

const NONCE_BYTES = 12;

/** Encrypts the records in the phone's storage. */
export interface RecordCipher {
  encrypt(text: string): Promise<string>;
  decrypt(encryptedText: string): Promise<string>;
}

type ByteCipher = (nonce: Uint8Array<ArrayBuffer>, bytes: Uint8Array<ArrayBuffer>) => Promise<Uint8Array>;

/** Creates a cipher for texts. The result is the nonce followed by the encrypted bytes, encoded in Base64. */
export function createRecordCipher(encryptBytes: ByteCipher, decryptBytes: ByteCipher): RecordCipher {
  return {
    async encrypt(text) {
      // AES-GCM must not use a nonce twice with the same key, so each call draws a new one.
      const nonce = Uint8Array.from(getRandomBytes(NONCE_BYTES));
      const encryptedBytes = await encryptBytes(nonce, Uint8Array.from(Buffer.from(text)));
      return Buffer.concat([nonce, encryptedBytes]).toString('base64');
    },
    async decrypt(encryptedText) {
      const bytes = Uint8Array.from(Buffer.from(encryptedText, 'base64'));
      const decryptedBytes = await decryptBytes(bytes.slice(0, NONCE_BYTES), bytes.slice(NONCE_BYTES));
      return Buffer.from(decryptedBytes).toString();
    },
  };
}

/**
 * GCM appends a 16-byte tag, so 5 bytes of text become 12 + 5 + 16 = 33 bytes, or 44 Base64
 * characters. Decrypting with another key rejects.
 */
export function createCipherWithKey(key: Uint8Array): RecordCipher {
  return createRecordCipher(
    async (nonce, bytes) => gcm(key, nonce).encrypt(bytes),
    async (nonce, bytes) => gcm(key, nonce).decrypt(bytes),
  );
}
