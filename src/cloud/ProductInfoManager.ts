import { ConsoleLog } from '../platform/ConsoleLog';
import { backgroundClock } from '../platform/clock';
import { DataCache } from '../platform/DataCache';
import { isSessionEnded } from './endSession';
import {
  findProduct,
  loadCatalogue,
  type Product,
  type ProductCatalogue,
  saveCatalogue,
} from './productCatalogue';
import { VmWatchFetchAccess } from './VmWatchFetchAccess';

export { Product_Info } from '../platform/storageKeys';

type OnDone = () => void;
type OnFail = (code?: number | string) => void;

const MAX_ATTEMPTS = 3;
const RETRY_DELAY_MS = 1000;

const log = (message: string) => ConsoleLog._onConsoleLog('ProductInfoManager', message);

/** Returns the new value, or the stored one if the new one is missing or empty. */
function getNonEmpty<Value>(fetched: Value, stored: Value): Value {
  return fetched != null && JSON.stringify(fetched).length > 2 ? fetched : stored;
}

/** Updates the product catalogue. The stored catalogue is used while the cloud can't be reached. */
export const ProductInfoManager = {
  /** Finds a product in the stored catalogue. If there is none, as on a new phone, requests the catalogue first. */
  async _findProduct(pid: string | number): Promise<Product | undefined> {
    if (!(await loadCatalogue()))
      await new Promise<void>((resolve) =>
        ProductInfoManager._getProductInfoList('', 0, resolve, () => resolve()),
      );
    return findProduct(pid);
  },

  /** Requests the catalogue to update the stored one. */
  async _checkLocalProductInfoData(onDone: OnDone, onFail: OnFail): Promise<void> {
    const storedCatalogue = await loadCatalogue();
    ProductInfoManager._getProductInfoList(storedCatalogue?.updateTime ?? '', 0, onDone, onFail);
  },

  /** Requests the catalogue, with up to three attempts. */
  _getProductInfoList(updateTime: string | number, attempt: number, onDone: OnDone, onFail: OnFail): void {
    const { clientId, jwtToken } = DataCache.getInstance().autoLoginCache;
    new VmWatchFetchAccess()._onGetProductInfo(
      { time: '', clientId, jwtToken },
      ({ data }) => void ProductInfoManager._updateProductInfo(data, onDone, onFail),
      ({ code }) => {
        if (isSessionEnded('catalogue', code) || attempt + 1 >= MAX_ATTEMPTS) {
          onFail(code);
          return;
        }
        const retry = () => ProductInfoManager._getProductInfoList(updateTime, attempt + 1, onDone, onFail);
        backgroundClock.setTimeout(retry, RETRY_DELAY_MS);
      },
    );
  },

  /** Merges a new catalogue into the stored one. */
  async _updateProductInfo(
    newCatalogue: ProductCatalogue | null | undefined,
    onDone: OnDone,
    onFail: OnFail,
  ): Promise<void> {
    const storedCatalogue = await loadCatalogue();
    if (!newCatalogue) {
      if (storedCatalogue) onDone();
      else onFail();
      return;
    }
    const mergedCatalogue = storedCatalogue && {
      categories: getNonEmpty(newCatalogue.categories, storedCatalogue.categories),
      productions: getNonEmpty(newCatalogue.productions, storedCatalogue.productions),
      scenes: getNonEmpty(newCatalogue.scenes, storedCatalogue.scenes),
      updateTime: newCatalogue.updateTime,
    };
    await ProductInfoManager._saveProductInfo(JSON.stringify(mergedCatalogue ?? newCatalogue));
    onDone();
  },

  /** Saves the catalogue. A failure is only logged. */
  _saveProductInfo(json: string): Promise<void> {
    return saveCatalogue(json).then(
      () => log('productInfo data save success'),
      (error) => log(`productInfo data sace failed error:${error}`),
    );
  },
};
