import { ConsoleLog } from '../platform/ConsoleLog';
import { decryptValue } from '../platform/fieldCipher';
import { Iot } from '../platform/native/Iot';
import { StorageUtils } from '../platform/StorageUtils';
import { NotFoundError, recordStore } from '../platform/storage/RecordStore';
import { ACCOUNT_INFO } from '../platform/storageKeys';
import type { AccountInfo } from './loginInfo';

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

/** Saves an email account, encrypted, for the automatic login at the next start. */
export async function _onSetAesAccountInfo(account: string, password: string): Promise<void> {
  if (!account || !password) {
    log('account & password is empty');
    return;
  }
  try {
    const [encryptedAccount, encryptedPassword] = await Promise.all([
      Iot.appManager.aesEncrypt(account),
      Iot.appManager.aesEncrypt(password),
    ]);
    const accountInfo: AccountInfo = { account: encryptedAccount, password: encryptedPassword, isAes: true };
    await StorageUtils.getInstance()._sava3(ACCOUNT_INFO, accountInfo, null);
    log('save login account info');
  } catch {
    log('login account info was not saved');
  }
}

/** Like `loadAccount`, with callbacks. */
export function _onGetAccountInfo(onSuccess: (account: AccountInfo) => void, onFailure: () => void): void {
  void loadAccount().then(onSuccess, onFailure);
}

/**
 * Loads the saved account. A text that can't be decrypted becomes an empty string. Throws a `NotFoundError` if no
 * account is saved.
 */
export async function loadAccount(): Promise<AccountInfo> {
  const storedAccount = await recordStore.load<Partial<AccountInfo> | null>(ACCOUNT_INFO);
  const { account, password, isAes = false } = storedAccount ?? {};
  if (!account || !password) throw new NotFoundError(ACCOUNT_INFO);
  if (isAes) {
    const [plainAccount, plainPassword] = await Promise.all([decryptText(account), decryptText(password)]);
    return { account: plainAccount, password: plainPassword, isAes };
  }
  log('account has not aes, it is ase now');
  void _onSetAesAccountInfo(account, password);
  return { account, password, isAes };
}

/** Returns an empty string if the text can't be decrypted. Some phones return the input in this case. */
async function decryptText(cipherText: string): Promise<string> {
  const text = await decryptValue(cipherText);
  return text === undefined || text === cipherText ? '' : text;
}
