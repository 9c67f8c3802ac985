import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { decryptValue } from '../platform/fieldCipher';
import { recordStore } from '../platform/storage/RecordStore';
import { USER_INFO } from '../platform/storageKeys';
import type { LoginInfo } from './loginInfo';
import { getCurrentSession, LoggedOutFailure } from './UserSession';

/**
 * Saves the tokens and the user after a successful login. The nickname is saved in plain text.
 *
 * `onFailure` is called if the phone's storage is full. The login is then kept in memory until the app ends. It is also
 * called if the user has logged out in the meantime. Then nothing is saved.
 */
export async function loginSuccessSaveUserInfo(
  loginInfo: LoginInfo,
  clientId: string,
  onSuccess: () => void,
  onFailure: (error: unknown) => void,
): Promise<void> {
  const { jwtToken, vmtoken, refreshToken, third_token, userVO } = loginInfo;
  const session = getCurrentSession();
  // If the nickname can't be decrypted, leave it empty instead of failing the login.
  const nickName = (await decryptValue(userVO.nickName)) ?? '';

  const cache = DataCache.getInstance();
  if (session.hasEnded) {
    onFailure(new LoggedOutFailure());
    return;
  }
  const tokens = { jwtToken, vmtoken, refreshToken, third_token };
  cache.saveAutoLoginInfo({ timeStamp: Date.now(), clientId, ...tokens });
  cache.saveLoginHostString(userVO.host);
  const newLoginInfo = { ...loginInfo, userVO: { ...userVO, nickName } };
  try {
    await recordStore.saveOrKeepInMemory(USER_INFO, newLoginInfo);
  } catch (error) {
    onFailure(error);
    return;
  }
  ConsoleLog._onConsoleLog('CommonUtils', 'the login was saved');
  onSuccess();
}
