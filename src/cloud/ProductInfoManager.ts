import { ConsoleLog } from '../platform/ConsoleLog';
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

/** Without anything in it, a part of the new catalogue leaves the old one as it is. */
function getNonEmpty<Value>(fetched: Value, stored: Value): Value {
  return fetched != null && JSON.stringify(fetched).length > 2 ? fetched : stored;
}

/** Keeps the catalogue of products fresh. What is stored serves while the cloud can't be reached. */
export const ProductInfoManager = {
  /** As the stored catalogue has it. Where a new phone has none, the cloud is asked for it again. */
  async _findProduct(pid: string | number): Promise<Product | undefined> {
    if (!(await loadCatalogue()))
      await new Promise<void>((done) => ProductInfoManager._getProductInfoList('', 0, done, () => done()));
    return findProduct(pid);
  },

  async _checkLocalProductInfoData(onDone: OnDone, onFail: OnFail): Promise<void> {
    const stored = await loadCatalogue();
    ProductInfoManager._getProductInfoList(stored?.updateTime ?? '', 0, onDone, onFail);
  },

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
        setTimeout(retry, RETRY_DELAY_MS);
      },
    );
  },

  async _updateProductInfo(
    data: ProductCatalogue | null | undefined,
    onDone: OnDone,
    onFail: OnFail,
  ): Promise<void> {
    const stored = await loadCatalogue();
    if (!data) {
      if (stored) onDone();
      else onFail();
      return;
    }
    const merged = stored && {
      categories: getNonEmpty(data.categories, stored.categories),
      productions: getNonEmpty(data.productions, stored.productions),
      scenes: getNonEmpty(data.scenes, stored.scenes),
      updateTime: data.updateTime,
    };
    await ProductInfoManager._saveProductInfo(JSON.stringify(merged ?? data));
    onDone();
  },

  _saveProductInfo(json: string): Promise<void> {
    return saveCatalogue(json).then(
      () => log('productInfo data save success'),
      (error) => log(`productInfo data sace failed error:${error}`),
    );
  },
};
