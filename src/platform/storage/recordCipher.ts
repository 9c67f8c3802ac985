import { Buffer } from 'buffer';
import { getRandomBytes } from 'expo-crypto';
import { AFTER_FIRST_UNLOCK, deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';
import { cipherWith, type RecordCipher } from './sealing';

const KEY_NAME = 'recordKey.movable';
/** Of a key that no backup takes to a new phone. An iPhone keeps that right with the name. */
const FORMER_KEY_NAME = 'recordKey';

/** The key lies in the phone's secure storage. On iPhones it moves to a new phone with the records. */
export async function loadRecordCipher(): Promise<RecordCipher> {
  const stored = (await getItemAsync(KEY_NAME)) ?? (await moveFormerKey());
  if (stored) return cipherWith(Uint8Array.from(Buffer.from(stored, 'base64')));

  const key = getRandomBytes(32);
  await keep(Buffer.from(key).toString('base64'));
  return cipherWith(key);
}

async function moveFormerKey(): Promise<string | null> {
  const former = await getItemAsync(FORMER_KEY_NAME);
  if (former) {
    await keep(former);
    await deleteItemAsync(FORMER_KEY_NAME);
  }
  return former;
}

/** The app also starts in the background, while the phone is locked. */
const keep = (key: string) => setItemAsync(KEY_NAME, key, { keychainAccessible: AFTER_FIRST_UNLOCK });
