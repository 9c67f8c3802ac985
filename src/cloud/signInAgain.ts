import { ConsoleLog } from '../platform/ConsoleLog';
import { backgroundClock } from '../platform/clock';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { whenInFront } from '../platform/whenInFront';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { isRefused } from './http';
import { loginSuccessSaveUserInfo } from './loginSuccess';
import { rememberedLogin } from './rememberedLogin';
import { type PhoneIdentity, requestLogin } from './requestLogin';
import { isSameUser } from './storedLoginInfo';
import type { UserSession } from './UserSession';

/** Who has signed in on another phone, or changed the password, is told within this time by the push link. */
const REASON_TIME = 3000;

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

type Outcome = 'renewed' | 'ended' | 'none';

let isInUse = () => false;

/** Says when the session is needed though the app is not in front. */
export function needSessionWhile(condition: () => boolean): void {
  isInUse = condition;
}

/** When the cloud renews the last session no more. */
export async function signInAgain(signIn: UserSession): Promise<Outcome> {
  // Nobody takes the account from a phone in use for one that lies in a drawer.
  if (!isInUse()) await whenInFront();
  await new Promise<void>((resolve) => backgroundClock.setTimeout(resolve, REASON_TIME));
  return signInSilently(signIn);
}

/** Opens a new session for the same user, as a start with old tokens does. */
export async function signInSilently(signIn: UserSession): Promise<Outcome> {
  if (!signIn.canRenew) return 'none';
  try {
    const credentials = await withTimeout(DEFAULT_TIMEOUT_MS, rememberedLogin());
    if (!signIn.canRenew) return 'none';
    if (!credentials) return 'ended';
    const identity = await withTimeout(DEFAULT_TIMEOUT_MS, identifyPhone());
    if (!signIn.canRenew) return 'none';
    const loginInfo = await requestLogin(credentials, identity);
    if (!signIn.canRenew) return 'none';
    if (!(await isSameUser(loginInfo))) return 'ended';
    await new Promise<void>((resolve) =>
      loginSuccessSaveUserInfo(loginInfo, identity.clientId, resolve, () => resolve()),
    );
    if (signIn.hasEnded) return 'none';
    log('signed in again');
    return 'renewed';
  } catch (failure) {
    log(`the silent login failed: ${failure}`);
    if (!signIn.canRenew) return 'none';
    return isRefused(failure) ? 'ended' : 'none';
  }
}

async function identifyPhone(): Promise<PhoneIdentity> {
  const clientId = DataCache.getInstance().autoLoginCache.clientId || (await Iot.appManager.getIMEI());
  return { clientId, phoneModel: await Iot.appManager.getSystemModel() };
}
