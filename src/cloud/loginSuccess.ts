import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { decipher } from '../platform/fieldCipher';
import { recordStore } from '../platform/storage/RecordStore';
import { USER_INFO } from '../platform/storageKeys';
import type { LoginInfo } from './loginInfo';
import { currentSignIn, SignedOut } from './SignIn';
import { storedLogin } from './storedLogin';

/**
 * Saves the session of a successful login, and the user with his name in plain text. `err` hears that there was no
 * room for it: then it holds until the app ends. Of a user who has left meanwhile nothing is saved.
 */
export async function loginSuccessSaveUserInfo(
  loginInfo: LoginInfo,
  clientId: string,
  ok: () => void,
  err: (error: unknown) => void,
): Promise<void> {
  const { jwtToken, vmtoken, refreshToken, third_token, userVO } = loginInfo;
  const signIn = currentSignIn();
  // A name that can't be read must not keep anybody out: it stays empty.
  const nickName = (await decipher(userVO.nickName)) ?? '';

  const cache = DataCache.getInstance();
  const lastLogin = await storedLogin().catch(() => loginInfo);
  if (signIn.isOver) {
    err(new SignedOut());
    return;
  }
  cache.claimUnnamedRecords(lastLogin.userVO.userId);
  const tokens = { jwtToken, vmtoken, refreshToken, third_token };
  const signedInAt = Date.now();
  cache.saveAutoLoginInfo({ timeStamp: signedInAt, signedInAt, clientId, ...tokens });
  cache.saveLoginHostString(userVO.host);
  const record = { ...loginInfo, userVO: { ...userVO, nickName } };
  try {
    await recordStore.saveOrHold(USER_INFO, record);
  } catch (error) {
    err(error);
    return;
  }
  ConsoleLog._onConsoleLog('CommonUtils', 'the login record was stored');
  ok();
}
