import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { StorageUtils } from '../platform/StorageUtils';
import { USER_INFO } from '../platform/storageKeys';
import { _delSpecialText } from '../platform/texts';
import type { LoginInfo } from './loginInfo';

const DECIPHERING_MS = 2000;

/** Saves the session of a successful login, and the user with his name in plain text. */
export async function loginSuccessSaveUserInfo(
  loginInfo: LoginInfo,
  clientId: string,
  ok: () => void,
  err: (error: unknown) => void,
): Promise<void> {
  const { jwtToken, vmtoken, refreshToken, third_token, userVO } = loginInfo;
  const nickName = await plainNickName(userVO.nickName);

  const cache = DataCache.getInstance();
  cache.saveAutoLoginInfo({ timeStamp: Date.now(), jwtToken, vmtoken, refreshToken, clientId, third_token });
  cache.saveLoginHostString(userVO.host);
  try {
    await StorageUtils.getInstance()._sava3(
      USER_INFO,
      { ...loginInfo, userVO: { ...userVO, nickName } },
      null,
    );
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
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeIsUp = new Promise<string>((resolve) => {
    timer = setTimeout(() => resolve(''), DECIPHERING_MS);
  });
  const deciphered = Iot.appManager.aesDecrypt(cipherText).then(_delSpecialText, () => '');
  const name = await Promise.race([deciphered, timeIsUp]);
  clearTimeout(timer);
  return name;
}
