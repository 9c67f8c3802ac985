/** @jest-environment node */
import 'fake-indexeddb/auto';
import { webcrypto } from 'node:crypto';
import { openDatabase, request } from './indexedDb';
import { loadRecordCipher } from './recordCipher.web';

Object.defineProperty(globalThis, 'crypto', { value: webcrypto });

it('reads after a restart what it sealed before, with a key that nobody can take along', async () => {
  // Two loads at once act as two tabs. If each kept its own key, `otherTab` couldn't open the text
  // below.
  const [first, otherTab] = await Promise.all([loadRecordCipher(), loadRecordCipher()]);
  const sealed = await first.seal('Zoë');
  // Each sealing draws a new nonce, so equal texts can't be recognised by their sealed form.
  expect(sealed).not.toBe(await first.seal('Zoë'));
  await expect(otherTab.open(sealed)).resolves.toBe('Zoë');
  await expect((await loadRecordCipher()).open(sealed)).resolves.toBe('Zoë');

  // Reads the entry that `browserKey` wrote, so the table and entry names must match those there.
  const database = await openDatabase();
  const key = await request(database.transaction('keys').objectStore('keys').get('records'));
  await expect(webcrypto.subtle.exportKey('raw', key)).rejects.toThrow();
});
