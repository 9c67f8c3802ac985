import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { inTime } from '../platform/inTime';
import { Iot } from '../platform/native/Iot';
import { recordStore } from '../platform/storage/RecordStore';
import { USER_INFO } from '../platform/storageKeys';
import { _delSpecialText } from '../platform/texts';
import type { LoginInfo } from './loginInfo';
import { storedLogin } from './storedLogin';

const DECIPHERING_MS = 2000;

/**
 * Saves the session of a successful login, and the user with his name in plain text. `err` hears that there was no
 * room for it: then it holds until the app ends.
 */
export async function loginSuccessSaveUserInfo(
  loginInfo: LoginInfo,
  clientId: string,
  ok: () => void,
  err: (error: unknown) => void,
): Promise<void> {
  const { jwtToken, vmtoken, refreshToken, third_token, userVO } = loginInfo;
  const nickName = await plainNickName(userVO.nickName);

  const cache = DataCache.getInstance();
  const lastLogin = await storedLogin().catch(() => loginInfo);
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

/** A name that can't be read, or not in time, must not keep anybody out: it stays empty. */
async function plainNickName(cipherText: string): Promise<string> {
  if (!cipherText) return '';
  const deciphered = inTime(DECIPHERING_MS, Iot.appManager.aesDecrypt(cipherText));
  return deciphered.then(_delSpecialText, () => '');
}
