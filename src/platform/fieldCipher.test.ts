/*
 * Passes an encrypted, a numeric, a missing and an unreadable value through `decryptValue`.
 */
import { decryptValue } from './fieldCipher';
import { Iot } from './native/Iot';

it('decrypts personal values from the cloud, except for numbers, which are never encrypted', async () => {
  const encryptedName = await Iot.appManager.aesEncrypt('Ada');
  expect(encryptedName).not.toContain('Ada');
  // A missing value could crash the native module.
  const decrypt = jest.spyOn(Iot.appManager, 'aesDecrypt');
  const values = await Promise.all([encryptedName, 172, undefined, 'unreadable'].map(decryptValue));
  expect(values).toEqual(['Ada', '172', undefined, undefined]);
  // The number and the missing value return early, so only two of the four values reach the native
  // module.
  expect(decrypt.mock.calls).toEqual([[encryptedName], ['unreadable']]);
});
