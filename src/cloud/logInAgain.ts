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

/**
 * If the user has logged in on another phone or changed the password, the push connection reports it within this time.
 */
const LOGOUT_REASON_DELAY_MS = 3000;

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

type LoginResult = 'renewed' | 'ended' | 'unchanged';

let isUsedInBackground = () => false;

/** Sets the function that tells whether the session is needed while the app is in the background. */
export function setBackgroundUseCheck(isUsed: () => boolean): void {
  isUsedInBackground = isUsed;
}

/** Logs in again if the cloud no longer renews the tokens. */
export async function logInAgainWhenUsed(session: UserSession): Promise<LoginResult> {
  // Wait until this phone is in use. Otherwise it might log the user out on another phone.
  if (!isUsedInBackground()) await waitForForeground();
  await new Promise<void>((resolve) => backgroundClock.setTimeout(resolve, LOGOUT_REASON_DELAY_MS));
  return logInAutomatically(session);
}

/** Logs the same user in again with the saved credentials, as the app does at a start with expired tokens. */
export async function logInAutomatically(session: UserSession): Promise<LoginResult> {
  if (!session.canRenew) return 'unchanged';
  try {
    const credentials = await withTimeout(DEFAULT_TIMEOUT_MS, loadCredentials());
    if (!session.canRenew) return 'unchanged';
    if (!credentials) return 'ended';
    const phoneIdentity = await withTimeout(DEFAULT_TIMEOUT_MS, getPhoneIdentity());
    if (!session.canRenew) return 'unchanged';
    const loginInfo = await requestLogin(credentials, phoneIdentity);
    if (!session.canRenew) return 'unchanged';
    if (!(await isSameUser(loginInfo))) return 'ended';
    await new Promise<void>((resolve) =>
      loginSuccessSaveUserInfo(loginInfo, phoneIdentity.clientId, resolve, () => resolve()),
    );
    if (session.hasEnded) return 'unchanged';
    log('logged in again');
    return 'renewed';
  } catch (failure) {
    log(`the automatic login failed: ${failure}`);
    if (!session.canRenew) return 'unchanged';
    return isRejected(failure) ? 'ended' : 'unchanged';
  }
}

async function getPhoneIdentity(): Promise<PhoneIdentity> {
  const clientId = DataCache.getInstance().autoLoginCache.clientId || (await Iot.appManager.getIMEI());
  return { clientId, phoneModel: await Iot.appManager.getSystemModel() };
}
