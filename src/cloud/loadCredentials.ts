import { Strings } from '../i18n/lookup';
import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { NotFoundError, recordStore } from '../platform/storage/RecordStore';
import { LOGIN_TYPE } from '../platform/storageKeys';
import { loadAccount } from './accountStore';
import { CloudFailure } from './http';
import type { Credentials, LoginType } from './requestLogin';

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

const createReadFailure = () => new CloudFailure({ message: Strings('requestFailed') });

/** Nothing where nothing is stored. A store that can't be read now has not said that. */
async function loadIfStored<Data>(recordPromise: Promise<Data>): Promise<Data | undefined> {
  try {
    return await recordPromise;
  } catch (error) {
    if (error instanceof NotFoundError) return undefined;
    // The message of a SyntaxError quotes the damaged record, which may contain a password or token.
    const cause = error instanceof SyntaxError ? error.name : error;
    log(`the stored login could not be read: ${cause}`);
    throw createReadFailure();
  }
}

/** How the last user signed in; nothing after a logout. Fails while the phone can't read it. */
export function loadLoginType(): Promise<LoginType | undefined> {
  return loadIfStored(recordStore.load<LoginType>(LOGIN_TYPE));
}

/** What the last user can be signed in with again without being asked. Fails while the phone can't read it. */
export async function loadCredentials(): Promise<Credentials | undefined> {
  const type = await loadLoginType();
  if (!type) return undefined;
  if (type === 'email') {
    const savedAccount = await loadIfStored(loadAccount());
    if (!savedAccount) return undefined;
    const { account, password } = savedAccount;
    if (!account || !password) {
      log('the stored account could not be decrypted');
      throw createReadFailure();
    }
    return { type, account, password };
  }
  const cache = DataCache.getInstance();
  // What the start could not load is missing in the cache, but still stored.
  const third_token =
    cache.autoLoginCache.third_token || (await loadIfStored(cache.getAutoLoginConfig()))?.third_token;
  return third_token ? { type, third_token } : undefined;
}
