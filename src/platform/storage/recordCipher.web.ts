import { getRandomBytes } from 'expo-crypto';
import { kept, openDatabase, request } from './indexedDb';
import { cipherWith, type RecordCipher, recordCipher } from './sealing';

/**
 * The key is the browser's own: scripts may use it, none can read it. Browsers lend their ciphers to secure
 * addresses only; elsewhere a key is made for the page, and private records end with it.
 */
export async function loadRecordCipher(): Promise<RecordCipher> {
  const ciphers = globalThis.crypto.subtle;
  if (!ciphers) return cipherWith(getRandomBytes(32));
  const key = await browserKey(ciphers);
  return recordCipher(
    async (iv, bytes) => new Uint8Array(await ciphers.encrypt({ name: 'AES-GCM', iv }, key, bytes)),
    async (iv, bytes) => new Uint8Array(await ciphers.decrypt({ name: 'AES-GCM', iv }, key, bytes)),
  );
}

async function browserKey(ciphers: SubtleCrypto): Promise<CryptoKey> {
  const database = await openDatabase();
  const made = await ciphers.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  // Read and written in one transaction, or two tabs that start together would each keep a key of their own.
  const keys = database.transaction('keys', 'readwrite').objectStore('keys');
  const stored: CryptoKey | undefined = await request(keys.get('records'));
  if (stored) return stored;
  keys.put(made, 'records');
  await kept(keys);
  return made;
}
