import { DataCache } from '../platform/DataCache';
import { recordStore } from '../platform/storage/RecordStore';
import { LOGIN_TYPE } from '../platform/storageKeys';
import { loadAccount } from './accountStore';
import type { Credentials, LoginType } from './requestLogin';

/** Returns how the last user logged in, or undefined after a logout. */
export function loadLoginType(): Promise<LoginType | undefined> {
  return recordStore.load<LoginType>(LOGIN_TYPE).catch(() => undefined);
}

/** Returns what is needed to log the last user in automatically, or undefined if the phone doesn't have it. */
export async function loadCredentials(): Promise<Credentials | undefined> {
  const type = await loadLoginType();
  if (!type) return undefined;
  if (type === 'email') {
    const { account, password } = (await loadAccount().catch(() => undefined)) ?? {};
    return account && password ? { type, account, password } : undefined;
  }
  const { third_token } = DataCache.getInstance().autoLoginCache;
  return third_token ? { type, third_token } : undefined;
}
