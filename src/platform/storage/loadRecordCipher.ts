import { Buffer } from 'buffer';
import { getRandomBytes } from 'expo-crypto';
import { AFTER_FIRST_UNLOCK, deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';
import { createCipherWithKey, type RecordCipher } from './createRecordCipher';

const KEY_NAME = 'recordKey.movable';
/** Of a key that no backup takes to a new phone. An iPhone keeps that right with the name. */
const OLD_KEY_NAME = 'recordKey';

/** The key lies in the phone's secure storage. On iPhones it moves to a new phone with the records. */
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

/** The app also starts in the background, while the phone is locked. */
const saveKey = (key: string) => setItemAsync(KEY_NAME, key, { keychainAccessible: AFTER_FIRST_UNLOCK });
