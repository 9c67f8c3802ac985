import { recordStore } from './storage/RecordStore';

const ONE_DAY = 86_400_000;

/** Records that screens and services keep under keys of their own. */
export class StorageUtils {
  private static instance: StorageUtils | undefined;

  static getInstance(): StorageUtils {
    StorageUtils.instance ??= new StorageUtils();
    return StorageUtils.instance;
  }

  /** `expires` in milliseconds from now, null for never. */
  _sava3(key: string, data: unknown, expires: number | null): Promise<void> {
    return recordStore.save(key, data, expires);
  }

  _sava(key: string, data: unknown): void {
    void this._sava3(key, data, ONE_DAY);
  }

  /** Without a record under the key, or when `ok` itself fails, `err` is called. */
  _load<Data>(key: string, ok: (data: Data) => void, err: (name: string, message: string) => void): void {
    recordStore
      .load<Data>(key)
      .then(ok)
      .catch((error: Error) => {
        if (error.name !== 'NotFoundError') console.warn(error.message);
        err(error.name, error.message);
      });
  }

  _remove(key: string): void {
    void recordStore.remove(key);
  }
}
