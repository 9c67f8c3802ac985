import { Buffer } from 'buffer';
import { getRandomBytes } from 'expo-crypto';
import { AFTER_FIRST_UNLOCK, getItemAsync, setItemAsync } from 'expo-secure-store';
import { createCipherWithKey, type RecordCipher } from './createRecordCipher';

const KEY_NAME = 'recordKey';

/**
 * Loads the key from the phone's secure storage, or creates one. iPhones transfer it to a new phone together with the
 * records.
 */
export async function loadRecordCipher(): Promise<RecordCipher> {
  const storedKey = await getItemAsync(KEY_NAME);
  if (storedKey) return createCipherWithKey(Uint8Array.from(Buffer.from(storedKey, 'base64')));

  const newKey = getRandomBytes(32);
  // The key must be available while the phone is locked, because the app can start in the background.
  const options = { keychainAccessible: AFTER_FIRST_UNLOCK };
  await setItemAsync(KEY_NAME, Buffer.from(newKey).toString('base64'), options);
  return createCipherWithKey(newKey);
}
