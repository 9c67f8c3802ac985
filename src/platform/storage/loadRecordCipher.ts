import { Buffer } from 'buffer';
import { getRandomBytes } from 'expo-crypto';
import { AFTER_FIRST_UNLOCK, deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';
import { createCipherWithKey, type RecordCipher } from './createRecordCipher';

const KEY_NAME = 'recordKey.movable';
/**
 * Older versions stored the key under this name, and it couldn't be moved to a new phone. An iPhone never changes that
 * permission for an existing name, so the key got a new one.
 */
const OLD_KEY_NAME = 'recordKey';

/**
 * Loads the key from the phone's secure storage, or creates one. iPhones transfer it to a new phone together with the
 * records.
 */
export async function loadRecordCipher(): Promise<RecordCipher> {
  const storedKey = (await getItemAsync(KEY_NAME)) ?? (await moveOldKey());
  if (storedKey) return createCipherWithKey(Uint8Array.from(Buffer.from(storedKey, 'base64')));

  const newKey = getRandomBytes(32);
  await saveKey(Buffer.from(newKey).toString('base64'));
  return createCipherWithKey(newKey);
}

async function moveOldKey(): Promise<string | null> {
  const oldKey = await getItemAsync(OLD_KEY_NAME);
  if (oldKey) {
    await saveKey(oldKey);
    await deleteItemAsync(OLD_KEY_NAME);
  }
  return oldKey;
}

/** The key must be available while the phone is locked, because the app can start in the background. */
const saveKey = (key: string) => setItemAsync(KEY_NAME, key, { keychainAccessible: AFTER_FIRST_UNLOCK });
