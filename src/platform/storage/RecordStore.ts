import AsyncStorage from '@react-native-async-storage/async-storage';
import { once } from './once';
import { loadRecordCipher } from './recordCipher';
import { TaskQueue } from './TaskQueue';

interface StoredRecord {
  data: unknown;
  /** Milliseconds since 1970, null for never. */
  expires: number | null;
}

/** Sessions, accounts and what the body tells: these are stored enciphered. */
const PRIVATE_KEY =
  /^(autoLoginConfig|USERINFOS?|ACCOUNTINFO|addDeviceUpload|userAndPwd|StorageWifiInfo)$|(userMarkCycleRecords|exchangedCycle(Mark|Days)|FunctionData)$/;

/**
 * iOS gives each longer text a file of its own, which it replaces in one step. A text that shrank below this
 * would be gone for a moment, and for good if the app ended then.
 */
const LENGTH_OF_OWN_FILE = 1025;

/** All stores share the key, or at the first start each would make one of its own. */
const cipher = once(loadRecordCipher);

/**
 * A record that the key doesn't fit came with a backup from another phone, and nobody can read it any more. While
 * the key itself can't be read this fails in another way, and the record may still be good.
 */
async function unseal(key: string, stored: string): Promise<string> {
  const { open } = await cipher();
  return open(stored).catch(() => {
    throw new NotFoundError(key);
  });
}

/**
 * Whole records by key. What happens to one key happens in the order in which it was asked for, and a record
 * is replaced in one step: a restart finds the old one or the new one.
 */
export class RecordStore {
  private readonly turns = new TaskQueue();
  private readonly held = new Map<string, string>();

  constructor(
    private readonly prefix: string,
    private readonly capacity = Number.POSITIVE_INFINITY,
  ) {}

  async save(key: string, data: unknown, lifetime: number | null = null): Promise<void> {
    const expires = lifetime === null ? null : Date.now() + lifetime;
    // Written out now: the caller may go on changing what he handed over.
    const text = JSON.stringify({ data, expires } satisfies StoredRecord);
    await this.turns.run(key, () => this.write(key, text));
  }

  /** Like `save`, for what is often saved without a change: then nothing is written. */
  async saveIfChanged(key: string, data: unknown): Promise<void> {
    const text = JSON.stringify({ data, expires: null } satisfies StoredRecord);
    await this.turns.run(key, async () => {
      const stored = await this.read(key).catch(() => undefined);
      if (stored !== text || this.held.has(key)) await this.write(key, text);
    });
  }

  private async write(key: string, text: string): Promise<void> {
    await this.requireRoom(key);
    const stored = PRIVATE_KEY.test(key) ? await (await cipher()).seal(text) : text;
    await AsyncStorage.setItem(this.prefix + key, stored.padEnd(LENGTH_OF_OWN_FILE));
    this.held.delete(key);
  }

  private async read(key: string): Promise<string> {
    const stored = await AsyncStorage.getItem(this.prefix + key);
    if (stored === null) throw new NotFoundError(key);
    return PRIVATE_KEY.test(key) ? unseal(key, stored) : stored.trimEnd();
  }

  /** Like `save`, for what the app can't go on without: when there is no room for it, it lasts until the app ends. */
  async saveOrKeepInMemory(key: string, data: unknown): Promise<void> {
    try {
      await this.save(key, data);
    } catch (error) {
      this.held.set(key, JSON.stringify(data));
      throw error;
    }
  }

  /** Fails with a "NotFoundError" when there is no record, or none that is still valid. */
  load<Data>(key: string): Promise<Data> {
    return this.turns.run(key, async () => {
      const held = this.held.get(key);
      if (held !== undefined) return JSON.parse(held);
      const record: StoredRecord = JSON.parse(await this.read(key));
      if (record.expires !== null && record.expires < Date.now()) throw new NotFoundError(key);
      return record.data as Data;
    });
  }

  remove(key: string): Promise<void> {
    this.held.delete(key);
    return this.turns.run(key, () => AsyncStorage.removeItem(this.prefix + key));
  }

  async removeAll(): Promise<void> {
    await this.turns.ended();
    await Promise.all((await this.keys()).map((key) => this.remove(key)));
  }

  /** The keys that begin so. */
  async keysFrom(start: string): Promise<string[]> {
    return (await this.keys()).filter((key) => key.startsWith(start));
  }

  private async keys(): Promise<string[]> {
    const all = await AsyncStorage.getAllKeys();
    return all.filter((key) => key.startsWith(this.prefix)).map((key) => key.slice(this.prefix.length));
  }

  /** A full store takes no new key. What it holds can still be written anew. */
  private async requireRoom(key: string): Promise<void> {
    if (this.capacity === Number.POSITIVE_INFINITY) return;
    const keys = await this.keys();
    if (keys.length >= this.capacity && !keys.includes(key)) throw new Error(`No room is left for "${key}".`);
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
