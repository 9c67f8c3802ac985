import { Buffer } from 'buffer';
import { getRandomBytes } from 'expo-crypto';
import { AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY, getItemAsync, setItemAsync } from 'expo-secure-store';
import { cipherWith, type RecordCipher } from './sealing';

const KEY_NAME = 'recordKey';

/** The key lies in the phone's secure storage. */
export async function loadRecordCipher(): Promise<RecordCipher> {
  const stored = await getItemAsync(KEY_NAME);
  if (stored) return cipherWith(Uint8Array.from(Buffer.from(stored, 'base64')));

  const key = getRandomBytes(32);
  // The app also starts in the background, while the phone is locked.
  await setItemAsync(KEY_NAME, Buffer.from(key).toString('base64'), {
    keychainAccessible: AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY,
  });
  return cipherWith(key);
}
