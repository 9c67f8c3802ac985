import { ConsoleLog } from '../platform/ConsoleLog';
import { _onAESDecrypt } from '../platform/fieldCipher';
import { Iot } from '../platform/native/Iot';
import { StorageUtils } from '../platform/StorageUtils';
import { ACCOUNT_INFO } from '../platform/storageKeys';
import type { AccountInfo } from './loginInfo';

const DECIPHERING_MS = 400;

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

/** Remembers an e-mail account, enciphered, for the silent login at the next start. */
export async function _onSetAesAccountInfo(account: string, password: string): Promise<void> {
  if (!account || !password) {
    log('account & password is empty');
    return;
  }
  try {
    const [sealedAccount, sealedPassword] = await Promise.all([
      Iot.appManager.aesEncrypt(account),
      Iot.appManager.aesEncrypt(password),
    ]);
    const record: AccountInfo = { account: sealedAccount, password: sealedPassword, isAes: true };
    await StorageUtils.getInstance()._sava3(ACCOUNT_INFO, record, null);
    log('save login account info');
  } catch {
    log('login account info was not saved');
  }
}

/** A text that can't be read in time is handed on empty. */
export function _onGetAccountInfo(ok: (account: AccountInfo) => void, err: () => void): void {
  StorageUtils.getInstance()._load<Partial<AccountInfo> | null>(
    ACCOUNT_INFO,
    (stored) => {
      if (!stored) return err();
      const { account = '', password = '', isAes = false } = stored;
      if (isAes) return decipher(account, password, ok);

      ok({ account, password, isAes });
      log('account has not aes, it is ase now');
      void _onSetAesAccountInfo(account, password);
    },
    () => err(),
  );
}

function decipher(account: string, password: string, ok: (account: AccountInfo) => void): void {
  const plain: AccountInfo = { account: '', password: '', isAes: true };
  _onAESDecrypt(account, (text) => {
    if (text !== account) plain.account = text;
  });
  _onAESDecrypt(password, (text) => {
    if (text !== password) plain.password = text;
  });
  setTimeout(() => {
    ok({ ...plain });
    log('account has aes, it call back now');
  }, DECIPHERING_MS);
}
