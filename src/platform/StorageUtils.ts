import { ONE_DAY_MILLISECONDS } from './dates/calendar';
import { type RecordStore, recordStore } from './storage/RecordStore';

type OnFailure = (name: string, message: string) => void;

const logError = (error: unknown) => console.debug('Accessing the stored records failed', error);

/**
 * An older interface to `recordStore`, with callbacks instead of promises. Use `recordStore` in new code: both access the
 * same records.
 */
export class StorageUtils {
  private static instance: StorageUtils | undefined;
  private store: RecordStore | undefined;

  static getInstance(): StorageUtils {
    StorageUtils.instance ??= new StorageUtils();
    return StorageUtils.instance;
  }

  constructor() {
    this._getStorage();
  }

  /** Returns the store in which the records are. */
  _getStorage(): RecordStore {
    this.store ??= recordStore;
    return this.store;
  }

  /** Throws an error if there is no store yet. */
  isInit(): void {
    if (!this.store) throw new Error('请先调用_getStorage()进行初始化');
  }

  /**
   * Saves a record. `expires` is the number of milliseconds until it expires, or null. Callers can ignore the result,
   * because errors are logged.
   */
  _sava3(key: string, data: unknown, expires: number | null): Promise<void> {
    const savePromise = this._getStorage().save(key, data, expires);
    savePromise.catch(logError);
    return savePromise;
  }

  /** Saves a record for one day. */
  _sava(key: string, data: unknown): void {
    void this._sava3(key, data, ONE_DAY_MILLISECONDS);
  }

  /** Loads a record. `onFailure` is called with "NotFoundError" if there is none. */
  _load<Data>(key: string, onSuccess: (data: Data) => void, onFailure: OnFailure): void {
    this._load3(key, undefined, undefined, onSuccess, onFailure);
  }

  /** The two unused parameters were meant for refreshing expired records. */
  _load3<Data>(
    key: string,
    _refresh: unknown,
    _refreshOptions: unknown,
    onSuccess: (data: Data) => void,
    onFailure: OnFailure,
  ): void {
    void this._getStorage()
      .load<Data>(key)
      .then(onSuccess, (error: Error) => {
        if (error.name !== 'NotFoundError') console.warn(error.message);
        onFailure(error.name, error.message);
      });
  }

  /** Removes a record. Errors are only logged. */
  _remove(key: string): void {
    this._getStorage().remove(key).catch(logError);
  }

  /** Does the same as `_remove`. */
  _clearDataByKey(key: string): void {
    this._remove(key);
  }

  /** Removes all records of screens and services, but not the settings. */
  _removeAll(): void {
    this._getStorage().removeAll().catch(logError);
  }
}
