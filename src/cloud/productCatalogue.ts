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

/** The manufacturer's products. */
export interface ProductCatalogue {
  categories?: unknown;
  productions?: Product[];
  scenes?: unknown;
  updateTime?: string | number;
}

const getPassphrase = () => EncrypUtils._onMD5Encrypt(X_VM_TOKEN_ID);

/** Returns the stored catalogue. Returns undefined if there is none, or if a build with another key has saved it. */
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

/** IDs are strings in some places and numbers in others. */
export async function findProduct(pid: string | number): Promise<Product | undefined> {
  const catalogue = await loadCatalogue();
  return catalogue?.productions?.find((product) => Number(product?.pid) === Number(pid));
}
