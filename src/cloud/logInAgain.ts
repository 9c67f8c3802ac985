import { ConsoleLog } from '../platform/ConsoleLog';
import { backgroundClock } from '../platform/clock';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { waitForForeground } from '../platform/waitForForeground';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { isRejected } from './http';
import { loadCredentials } from './loadCredentials';
import { type PhoneIdentity, requestLogin } from './requestLogin';
import { loginSuccessSaveUserInfo } from './saveLoginInfo';
import { isSameUser } from './storedLoginInfo';
import type { UserSession } from './UserSession';

/** Who has signed in on another phone, or changed the password, is told within this time by the push link. */
const LOGOUT_REASON_DELAY_MS = 3000;

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

type LoginResult = 'renewed' | 'ended' | 'none';

let isUsedInBackground = () => false;

/** Says when the session is needed though the app is not in front. */
export function setBackgroundUseCheck(isUsed: () => boolean): void {
  isUsedInBackground = isUsed;
}

/** When the cloud renews the last session no more. */
export async function logInAgainWhenUsed(session: UserSession): Promise<LoginResult> {
  // Nobody takes the account from a phone in use for one that lies in a drawer.
  if (!isUsedInBackground()) await waitForForeground();
  await new Promise<void>((resolve) => backgroundClock.setTimeout(resolve, LOGOUT_REASON_DELAY_MS));
  return logInAutomatically(session);
}

/** Opens a new session for the same user, as a start with old tokens does. */
export async function logInAutomatically(session: UserSession): Promise<LoginResult> {
  if (!session.canRenew) return 'none';
  try {
    const credentials = await withTimeout(DEFAULT_TIMEOUT_MS, loadCredentials());
    if (!session.canRenew) return 'none';
    if (!credentials) return 'ended';
    const identity = await withTimeout(DEFAULT_TIMEOUT_MS, getPhoneIdentity());
    if (!session.canRenew) return 'none';
    const loginInfo = await requestLogin(credentials, identity);
    if (!session.canRenew) return 'none';
    if (!(await isSameUser(loginInfo))) return 'ended';
    await new Promise<void>((resolve) =>
      loginSuccessSaveUserInfo(loginInfo, identity.clientId, resolve, () => resolve()),
    );
    if (session.hasEnded) return 'none';
    log('signed in again');
    return 'renewed';
  } catch (failure) {
    log(`the silent login failed: ${failure}`);
    if (!session.canRenew) return 'none';
    return isRejected(failure) ? 'ended' : 'none';
  }
}

async function getPhoneIdentity(): Promise<PhoneIdentity> {
  const clientId = DataCache.getInstance().autoLoginCache.clientId || (await Iot.appManager.getIMEI());
  return { clientId, phoneModel: await Iot.appManager.getSystemModel() };
}
