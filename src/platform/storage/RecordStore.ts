import AsyncStorage from '@react-native-async-storage/async-storage';
import { once } from './once';
import { loadRecordCipher } from './recordCipher';

interface StoredRecord {
  data: unknown;
  /** Milliseconds since 1970, null for never. */
  expires: number | null;
}

const PREFIX = 'record:';

/** Sessions, accounts and what the body tells: these are stored enciphered. */
const PRIVATE_KEY = /^(autoLoginConfig|USERINFOS?|ACCOUNTINFO|addDeviceUpload)$|userMarkCycleRecords$/;

/**
 * Whole records by key. What happens to one key happens in the order in which it was asked for, and a record
 * is replaced in one step: a restart finds the old one or the new one.
 */
class RecordStore {
  private readonly pending = new Map<string, Promise<unknown>>();
  private readonly cipher = once(loadRecordCipher);

  save(key: string, data: unknown, lifetime: number | null = null): Promise<void> {
    const expires = lifetime === null ? null : Date.now() + lifetime;
    // Written out now: the caller may go on changing what he handed over.
    const text = JSON.stringify({ data, expires } satisfies StoredRecord);
    return this.inTurn(key, async () => {
      const stored = PRIVATE_KEY.test(key) ? await (await this.cipher()).seal(text) : text;
      await AsyncStorage.setItem(PREFIX + key, stored);
    });
  }

  /** Fails with a "NotFoundError" when there is no record, or none that is still valid. */
  load<Data>(key: string): Promise<Data> {
    return this.inTurn(key, async () => {
      const stored = await AsyncStorage.getItem(PREFIX + key);
      if (stored === null) throw new NotFoundError(key);
      const text = PRIVATE_KEY.test(key) ? await (await this.cipher()).open(stored) : stored;
      const record: StoredRecord = JSON.parse(text);
      if (record.expires !== null && record.expires < Date.now()) throw new NotFoundError(key);
      return record.data as Data;
    });
  }

  remove(key: string): Promise<void> {
    return this.inTurn(key, () => AsyncStorage.removeItem(PREFIX + key));
  }

  private inTurn<Result>(key: string, action: () => Promise<Result>): Promise<Result> {
    const result = (this.pending.get(key) ?? Promise.resolve()).then(action);
    const settled = result.catch(() => {});
    this.pending.set(key, settled);
    return result;
  }
}

export const recordStore = new RecordStore();

export class NotFoundError extends Error {
  override readonly name = 'NotFoundError';

  constructor(key: string) {
    super(`Nothing is stored under "${key}".`);
  }
}
