import AsyncStorage from '@react-native-async-storage/async-storage';
import { loadRecordCipher } from './loadRecordCipher';
import { once } from './once';
import { TaskQueue } from './TaskQueue';

interface StoredRecord {
  data: unknown;
  /** Milliseconds since 1970, or null if the record never expires. */
  expires: number | null;
}

/**
 * Keys of records that are stored encrypted: sessions, accounts and health data. "NOTICEGUIDE" is one of them because
 * it must not apply to a new phone. Some Android phones copy the records to a new phone, but not the encryption key.
 */
const ENCRYPTED_RECORDS_PATTERN =
  /^(NOTICEGUIDE|autoLoginConfig|USERINFOS?|ACCOUNTINFO|addDeviceUpload|userAndPwd|StorageWifiInfo)$|(userMarkCycleRecords|exchangedCycleMark|FunctionData)$/;

/**
 * Shorter texts are padded with spaces to this length. From this length on, iOS stores each text in its own file, which
 * it replaces in one step. If a text became shorter, iOS would first delete its file and then store the text elsewhere.
 * The record would be lost if the app ended in between.
 */
const MIN_SEPARATE_FILE_LENGTH = 1025;

/** All stores share one cipher. Otherwise, each store would create its own key when the app first starts. */
const getCipher = once(loadRecordCipher);

/**
 * Decrypts a record. If that fails, the record is from another phone's backup and counts as missing. If the key itself
 * can't be read, this fails with another error, because the record may still be usable.
 */
async function decryptRecord(key: string, encryptedText: string): Promise<string> {
  const { decrypt } = await getCipher();
  return decrypt(encryptedText).catch(() => {
    throw new NotFoundError(key);
  });
}

/**
 * Stores complete records by key. Operations on the same key run in the order in which they were started. A record is
 * replaced in one step, so a restart finds either the old or the new one.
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
    // Convert the data at once, because the caller may change it afterwards.
    const recordText = JSON.stringify({ data, expires } satisfies StoredRecord);
    await this.taskQueue.run(key, () => this.writeText(key, recordText));
  }

  /** Saves a record, but writes nothing if it's unchanged. */
  async saveIfChanged(key: string, data: unknown): Promise<void> {
    const recordText = JSON.stringify({ data, expires: null } satisfies StoredRecord);
    await this.taskQueue.run(key, async () => {
      const storedText = await this.readText(key).catch(() => undefined);
      if (storedText !== recordText || this.recordsInMemory.has(key)) await this.writeText(key, recordText);
    });
  }

  private async writeText(key: string, recordText: string): Promise<void> {
    await this.assertCapacity(key);
    const storedText = ENCRYPTED_RECORDS_PATTERN.test(key)
      ? await (await getCipher()).encrypt(recordText)
      : recordText;
    await AsyncStorage.setItem(this.prefix + key, storedText.padEnd(MIN_SEPARATE_FILE_LENGTH));
    this.recordsInMemory.delete(key);
  }

  private async readText(key: string): Promise<string> {
    const storedText = await AsyncStorage.getItem(this.prefix + key);
    if (storedText === null) throw new NotFoundError(key);
    return ENCRYPTED_RECORDS_PATTERN.test(key) ? decryptRecord(key, storedText) : storedText.trimEnd();
  }

  /**
   * Saves a record that the app can't work without. If storage is full, it's kept in memory until the app ends, and the
   * error is thrown.
   */
  async saveOrKeepInMemory(key: string, data: unknown): Promise<void> {
    try {
      await this.save(key, data);
    } catch (error) {
      this.recordsInMemory.set(key, JSON.stringify(data));
      throw error;
    }
  }

  /** Loads a record. Fails with "NotFoundError" if there is none, or if it has expired. */
  load<Data>(key: string): Promise<Data> {
    return this.taskQueue.run(key, async () => {
      const textInMemory = this.recordsInMemory.get(key);
      if (textInMemory !== undefined) return JSON.parse(textInMemory);
      const record: StoredRecord = JSON.parse(await this.readText(key));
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

  /** Returns all keys that start with the given text. */
  async getKeysWithPrefix(keyPrefix: string): Promise<string[]> {
    return (await this.getKeys()).filter((key) => key.startsWith(keyPrefix));
  }

  private async getKeys(): Promise<string[]> {
    const storageKeys = await AsyncStorage.getAllKeys();
    return storageKeys
      .filter((key) => key.startsWith(this.prefix))
      .map((key) => key.slice(this.prefix.length));
  }

  /** Throws an error if the store is full and the key is new. Existing records can still be replaced. */
  private async assertCapacity(key: string): Promise<void> {
    if (this.maxRecords === Number.POSITIVE_INFINITY) return;
    const keys = await this.getKeys();
    if (keys.length >= this.maxRecords && !keys.includes(key))
      throw new Error(`The store is full and can't save "${key}".`);
  }
}

/** Stores the settings and the session. */
export const settingStore = new RecordStore('setting:');

/** Stores the records of screens and services. `StorageUtils` is an older interface to it. */
export const recordStore = new RecordStore('record:', 1000);

export class NotFoundError extends Error {
  override readonly name = 'NotFoundError';

  constructor(key: string) {
    super(`Nothing is stored under "${key}".`);
  }
}
