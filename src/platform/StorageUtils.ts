import { ONE_DAY_MILLISECONDS } from './dates/calendar';
import { type RecordStore, recordStore } from './storage/RecordStore';

type OnFailure = (name: string, message: string) => void;

const tellDeveloper = (error: unknown) => console.debug('The store failed', error);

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
    const saved = this._getStorage().save(key, data, expires);
    saved.catch(tellDeveloper);
    return saved;
  }

  _sava(key: string, data: unknown): void {
    void this._sava3(key, data, ONE_DAY_MILLISECONDS);
  }

  _load<Data>(key: string, ok: (data: Data) => void, err: OnFailure): void {
    this._load3(key, undefined, undefined, ok, err);
  }

  /** The two arguments in the middle are for whoever refreshes outdated records; nobody does. */
  _load3<Data>(
    key: string,
    _refresh: unknown,
    _refreshOptions: unknown,
    ok: (data: Data) => void,
    err: OnFailure,
  ): void {
    void this._getStorage()
      .load<Data>(key)
      .then(ok, (error: Error) => {
        if (error.name !== 'NotFoundError') console.warn(error.message);
        err(error.name, error.message);
      });
  }

  _remove(key: string): void {
    this._getStorage().remove(key).catch(tellDeveloper);
  }

  _clearDataByKey(key: string): void {
    this._remove(key);
  }

  _removeAll(): void {
    this._getStorage().removeAll().catch(tellDeveloper);
  }
}
