import { getRandomBytes } from 'expo-crypto';
import { createCipherWithKey, createRecordCipher, type RecordCipher } from './createRecordCipher';
import { openDatabase, waitForCommit, waitForRequest } from './indexedDb';

/**
 * Loads the browser's key, which scripts can use but not read. Browsers only support this on secure pages. On other
 * pages, the key exists until the page is closed, and encrypted records are lost then.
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
  // Read and write in one transaction. Otherwise, two tabs that start at the same time would each save a key.
  const keyTable = database.transaction('keys', 'readwrite').objectStore('keys');
  const storedKey: CryptoKey | undefined = await waitForRequest(keyTable.get('records'));
  if (storedKey) return storedKey;
  keyTable.put(newKey, 'records');
  await waitForCommit(keyTable);
  return newKey;
}
