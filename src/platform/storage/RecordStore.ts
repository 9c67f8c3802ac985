import AsyncStorage from '@react-native-async-storage/async-storage';
import { loadRecordCipher } from './loadRecordCipher';
import { once } from './once';
import { TaskQueue } from './TaskQueue';

interface StoredRecord {
  data: unknown;
  /** Milliseconds since 1970, null for never. */
  expires: number | null;
}

/** Sessions, accounts and what the body tells: these are stored enciphered. */
const PRIVATE_KEYS_PATTERN =
  /^(autoLoginConfig|USERINFOS?|ACCOUNTINFO|addDeviceUpload|userAndPwd|StorageWifiInfo)$|(userMarkCycleRecords|exchangedCycle(Mark|Days)|FunctionData)$/;

/**
 * iOS gives each longer text a file of its own, which it replaces in one step. A text that shrank below this
 * would be gone for a moment, and for good if the app ended then.
 */
const MIN_OWN_FILE_LENGTH = 1025;

/** All stores share the key, or at the first start each would make one of its own. */
const getCipher = once(loadRecordCipher);

/**
 * A record that the key doesn't fit came with a backup from another phone, and nobody can read it any more. While
 * the key itself can't be read this fails in another way, and the record may still be good.
 */
async function decryptRecord(key: string, encryptedText: string): Promise<string> {
  const { decrypt } = await getCipher();
  return decrypt(encryptedText).catch(() => {
    throw new NotFoundError(key);
  });
}

/**
 * Whole records by key. What happens to one key happens in the order in which it was asked for, and a record
 * is replaced in one step: a restart finds the old one or the new one.
 */
export class RecordStore {
  private readonly taskQueue = new TaskQueue();
  private readonly recordsInMemory = new Map<string, string>();

  constructor(
    private readonly prefix: string,
    private readonly maxRecords = Number.POSITIVE_INFINITY,
  ) {}

  async save(key: string, data: unknown, lifetimeMs: number | null = null): Promise<void> {
    const expires = lifetimeMs === null ? null : Date.now() + lifetimeMs;
    // Written out now: the caller may go on changing what he handed over.
    const recordText = JSON.stringify({ data, expires } satisfies StoredRecord);
    await this.taskQueue.run(key, () => this.write(key, recordText));
  }

  /** Like `save`, for what is often saved without a change: then nothing is written. */
  async saveIfChanged(key: string, data: unknown): Promise<void> {
    const recordText = JSON.stringify({ data, expires: null } satisfies StoredRecord);
    await this.taskQueue.run(key, async () => {
      const storedText = await this.read(key).catch(() => undefined);
      if (storedText !== recordText || this.recordsInMemory.has(key)) await this.write(key, recordText);
    });
  }

  private async write(key: string, recordText: string): Promise<void> {
    await this.assertCapacity(key);
    const storedText = PRIVATE_KEYS_PATTERN.test(key)
      ? await (await getCipher()).encrypt(recordText)
      : recordText;
    await AsyncStorage.setItem(this.prefix + key, storedText.padEnd(MIN_OWN_FILE_LENGTH));
    this.recordsInMemory.delete(key);
  }

  private async read(key: string): Promise<string> {
    const storedText = await AsyncStorage.getItem(this.prefix + key);
    if (storedText === null) throw new NotFoundError(key);
    return PRIVATE_KEYS_PATTERN.test(key) ? decryptRecord(key, storedText) : storedText.trimEnd();
  }

  /** Like `save`, for what the app can't go on without: when there is no room for it, it lasts until the app ends. */
  async saveOrKeepInMemory(key: string, data: unknown): Promise<void> {
    try {
      await this.save(key, data);
    } catch (error) {
      this.recordsInMemory.set(key, JSON.stringify(data));
      throw error;
    }
  }

  /** Fails with a "NotFoundError" when there is no record, or none that is still valid. */
  load<Data>(key: string): Promise<Data> {
    return this.taskQueue.run(key, async () => {
      const textInMemory = this.recordsInMemory.get(key);
      if (textInMemory !== undefined) return JSON.parse(textInMemory);
      const record: StoredRecord = JSON.parse(await this.read(key));
      if (record.expires !== null && record.expires < Date.now()) throw new NotFoundError(key);
      return record.data as Data;
    });
  }

  remove(key: string): Promise<void> {
    this.recordsInMemory.delete(key);
    return this.taskQueue.run(key, () => AsyncStorage.removeItem(this.prefix + key));
  }

  async removeAll(): Promise<void> {
    await this.taskQueue.waitForAll();
    await Promise.all((await this.getKeys()).map((key) => this.remove(key)));
  }

  /** The keys that begin so. */
  async getKeysWithPrefix(keyPrefix: string): Promise<string[]> {
    return (await this.getKeys()).filter((key) => key.startsWith(keyPrefix));
  }

  private async getKeys(): Promise<string[]> {
    const storageKeys = await AsyncStorage.getAllKeys();
    return storageKeys
      .filter((key) => key.startsWith(this.prefix))
      .map((key) => key.slice(this.prefix.length));
  }

  /** A full store takes no new key. What it holds can still be written anew. */
  private async assertCapacity(key: string): Promise<void> {
    if (this.maxRecords === Number.POSITIVE_INFINITY) return;
    const keys = await this.getKeys();
    if (keys.length >= this.maxRecords && !keys.includes(key))
      throw new Error(`No room is left for "${key}".`);
  }
}

/** The settings and the session. */
export const settingStore = new RecordStore('setting:');

/** What screens and services keep under keys of their own. */
export const recordStore = new RecordStore('record:', 1000);

export class NotFoundError extends Error {
  override readonly name = 'NotFoundError';

  constructor(key: string) {
    super(`Nothing is stored under "${key}".`);
  }
}
