import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { recordStore } from '../platform/storage/RecordStore';
import { USER_INFO } from '../platform/storageKeys';
import { whenInFront } from '../platform/whenInFront';
import { isRefused } from './http';
import type { LoginInfo } from './loginInfo';
import { loginSuccessSaveUserInfo } from './loginSuccess';
import { rememberedLogin } from './rememberedLogin';
import { requestLogin } from './requestLogin';
import type { SignIn } from './SignIn';

/** Who has signed in on another phone, or changed the password, is told within this time by the push link. */
const REASON_TIME = 3000;

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

/** Opens a new session for the same user, as a start with old tokens does, when the cloud renews the last one no more. */
export async function signInAgain(signIn: SignIn): Promise<'renewed' | 'ended' | 'none'> {
  // Nobody takes the account from a phone in use for one that lies in a drawer.
  await whenInFront();
  await new Promise((resolve) => setTimeout(resolve, REASON_TIME));
  if (!signIn.canGoOn) return 'none';
  try {
    const credentials = await rememberedLogin();
    if (!credentials) return 'ended';
    const { clientId } = DataCache.getInstance().autoLoginCache;
    const loginInfo = await requestLogin(credentials, {
      clientId: clientId || (await Iot.appManager.getIMEI()),
      phoneModel: await Iot.appManager.getSystemModel(),
    });
    if (!signIn.canGoOn) return 'none';
    if (!(await isSameUser(loginInfo))) return 'ended';
    await new Promise<void>((resolve) =>
      loginSuccessSaveUserInfo(loginInfo, clientId, resolve, () => resolve()),
    );
    log('signed in again');
    return 'renewed';
  } catch (failure) {
    log(`the silent login failed: ${failure}`);
    if (!signIn.canGoOn) return 'none';
    return isRefused(failure) ? 'ended' : 'none';
  }
}

async function isSameUser({ userVO }: LoginInfo): Promise<boolean> {
  const known = await recordStore.load<LoginInfo>(USER_INFO).catch(() => undefined);
  return !known || known.userVO.userId === userVO.userId;
}
