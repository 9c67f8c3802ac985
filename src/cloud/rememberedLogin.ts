import { DataCache } from '../platform/DataCache';
import { StorageUtils } from '../platform/StorageUtils';
import { LOGIN_TYPE } from '../platform/storageKeys';
import { _onGetAccountInfo } from './accountStore';
import type { AccountInfo } from './loginInfo';
import type { Credentials, LoginType } from './requestLogin';

/** How the last user signed in; nothing after a logout. */
export function rememberedType(): Promise<LoginType | undefined> {
  return new Promise((resolve) =>
    StorageUtils.getInstance()._load<LoginType>(LOGIN_TYPE, resolve, () => resolve(undefined)),
  );
}

/** What the last user can be signed in with again without being asked. */
export async function rememberedLogin(): Promise<Credentials | undefined> {
  const type = await rememberedType();
  if (type === 'email') {
    const saved = await new Promise<AccountInfo | undefined>((resolve) =>
      _onGetAccountInfo(resolve, () => resolve(undefined)),
    );
    // An account that can't be read is handed on with empty texts.
    if (!saved?.account || !saved.password) return undefined;
    return { type, account: saved.account, password: saved.password };
  }
  const { third_token } = DataCache.getInstance().autoLoginCache;
  return type && third_token ? { type, third_token } : undefined;
}
