/** @jest-environment node */
import 'fake-indexeddb/auto';
import { webcrypto } from 'node:crypto';
import { openDatabase, waitForRequest } from './indexedDb';
import { loadRecordCipher } from './loadRecordCipher.web';

// The loader looks up `crypto` when it is called, so setting it after the imports is early enough.
// Without `subtle`, each call would make its own key.
Object.defineProperty(globalThis, 'crypto', { value: webcrypto });

it("decrypts records after a restart, with a key that can't be exported", async () => {
  // Both calls generate a key, but the second transaction waits for the first and then finds the
  // stored key.
  const [cipher, otherTabCipher] = await Promise.all([loadRecordCipher(), loadRecordCipher()]);
  const encryptedText = await cipher.encrypt('Zoë');
  expect(encryptedText).not.toBe(await cipher.encrypt('Zoë'));
  await expect(otherTabCipher.decrypt(encryptedText)).resolves.toBe('Zoë');
  await expect((await loadRecordCipher()).decrypt(encryptedText)).resolves.toBe('Zoë');

  const database = await openDatabase();
  const key = await waitForRequest(database.transaction('keys').objectStore('keys').get('records'));
  // The key was generated with `extractable` set to false, so the browser refuses to export it.
  await expect(webcrypto.subtle.exportKey('raw', key)).rejects.toThrow();
});
