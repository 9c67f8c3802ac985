import { getRandomBytes } from 'expo-crypto';
import { createCipherWithKey, createRecordCipher, type RecordCipher } from './createRecordCipher';
import { openDatabase, waitForCommit, waitForRequest } from './indexedDb';

/**
 * The key is the browser's own: scripts may use it, none can read it. Browsers lend their ciphers to secure
 * addresses only; elsewhere a key is made for the page, and private records end with it.
 */
export async function loadRecordCipher(): Promise<RecordCipher> {
  const subtleCrypto = globalThis.crypto.subtle;
  if (!subtleCrypto) return createCipherWithKey(getRandomBytes(32));
  const browserKey = await loadBrowserKey(subtleCrypto);
  return createRecordCipher(
    async (iv, bytes) =>
      new Uint8Array(await subtleCrypto.encrypt({ name: 'AES-GCM', iv }, browserKey, bytes)),
    async (iv, bytes) =>
      new Uint8Array(await subtleCrypto.decrypt({ name: 'AES-GCM', iv }, browserKey, bytes)),
  );
}

async function loadBrowserKey(subtleCrypto: SubtleCrypto): Promise<CryptoKey> {
  const database = await openDatabase();
  const newKey = await subtleCrypto.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ]);
  // Read and written in one transaction, or two tabs that start together would each keep a key of their own.
  const keyTable = database.transaction('keys', 'readwrite').objectStore('keys');
  const storedKey: CryptoKey | undefined = await waitForRequest(keyTable.get('records'));
  if (storedKey) return storedKey;
  keyTable.put(newKey, 'records');
  await waitForCommit(keyTable);
  return newKey;
}
