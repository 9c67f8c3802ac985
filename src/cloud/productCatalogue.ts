import { StorageUtils } from '../platform/StorageUtils';
import { recordStore } from '../platform/storage/RecordStore';
import { Product_Info } from '../platform/storageKeys';
import { EncrypUtils } from './EncrypUtils';
import { X_VM_TOKEN_ID } from './UrlUtils';

export interface Product {
  pid: number;
  icon: string;
  type: string | number;
  name: string;
}

/** The maker's products. */
export interface ProductCatalogue {
  categories?: unknown;
  productions?: Product[];
  scenes?: unknown;
  updateTime?: string | number;
}

const getPassphrase = () => EncrypUtils._onMD5Encrypt(X_VM_TOKEN_ID);

/** The catalogue as it was last fetched; nothing when there is none, or one of a build with another key. */
export async function loadCatalogue(): Promise<ProductCatalogue | undefined> {
  try {
    const cipherText = await new Promise<string>((resolve, reject) =>
      StorageUtils.getInstance()._load(Product_Info, resolve, reject),
    );
    return JSON.parse(EncrypUtils._onRabbitDecrypt(cipherText, getPassphrase())) ?? undefined;
  } catch {
    return undefined;
  }
}

export function saveCatalogue(json: string): Promise<void> {
  const cipherText = EncrypUtils._onRabbitEncrypt(json, getPassphrase());
  return recordStore.saveOrKeepInMemory(Product_Info, cipherText);
}

/** Ids travel as texts and as numbers. */
export async function findProduct(pid: string | number): Promise<Product | undefined> {
  const catalogue = await loadCatalogue();
  return catalogue?.productions?.find((product) => Number(product?.pid) === Number(pid));
}
