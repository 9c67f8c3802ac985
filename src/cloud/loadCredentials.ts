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

/**
 * Waits for a record from the storage. Returns undefined if there is none. Throws an error if the storage can't be read
 * at the moment.
 */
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

/** Returns how the last user logged in, or undefined after a logout. Throws an error if the phone can't read it. */
export function loadLoginType(): Promise<LoginType | undefined> {
  return loadIfStored(recordStore.load<LoginType>(LOGIN_TYPE));
}

/**
 * Returns what is needed to log the last user in automatically, or undefined if it isn't stored. Throws an error if the
 * phone can't read it.
 */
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
  // If the cache couldn't be loaded at the start, the token may still be in the storage.
  const third_token =
    cache.autoLoginCache.third_token || (await loadIfStored(cache.getAutoLoginConfig()))?.third_token;
  return third_token ? { type, third_token } : undefined;
}
