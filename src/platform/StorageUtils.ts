import { ONE_DAY_MILLISECONDS } from './dates/calendar';
import { type RecordStore, recordStore } from './storage/RecordStore';

type OnFailure = (name: string, message: string) => void;

const logError = (error: unknown) => console.debug('The store failed', error);

/** Records that screens and services keep under keys of their own. */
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

  _getStorage(): RecordStore {
    this.store ??= recordStore;
    return this.store;
  }

  isInit(): void {
    if (!this.store) throw new Error('请先调用_getStorage()进行初始化');
  }

  /** `expires` in milliseconds from now, null for never. Callers may ignore how it ends. */
  _sava3(key: string, data: unknown, expires: number | null): Promise<void> {
    const savePromise = this._getStorage().save(key, data, expires);
    savePromise.catch(logError);
    return savePromise;
  }

  _sava(key: string, data: unknown): void {
    void this._sava3(key, data, ONE_DAY_MILLISECONDS);
  }

  _load<Data>(key: string, onSuccess: (data: Data) => void, onFailure: OnFailure): void {
    this._load3(key, undefined, undefined, onSuccess, onFailure);
  }

  /** The two arguments in the middle are for whoever refreshes outdated records; nobody does. */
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

  _remove(key: string): void {
    this._getStorage().remove(key).catch(logError);
  }

  _clearDataByKey(key: string): void {
    this._remove(key);
  }

  _removeAll(): void {
    this._getStorage().removeAll().catch(logError);
  }
}
