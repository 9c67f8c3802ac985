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

export type RenewalResult =
  | 'renewed'
  /** The cloud has rejected the renewal of the tokens. The automatic login was rejected, too, or isn't possible. */
  | 'ended'
  /** Nothing has changed, because there was no usable response or the session has ended. */
  | 'unchanged';

/**
 * If the user has logged in on another phone or changed the password, the push connection reports it within this time.
 */
const LOGOUT_REASON_DELAY_MS = 3000;

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

/** Logs the same user in again with the saved credentials, because the cloud no longer renews the tokens. */
export async function logInAgain(session: UserSession): Promise<RenewalResult> {
  // Wait until this phone is in use. Otherwise it might log the user out on another phone.
  await waitForForeground();
  await new Promise<void>((resolve) => backgroundClock.setTimeout(resolve, LOGOUT_REASON_DELAY_MS));
  try {
    const credentials = await loadCredentials();
    const phoneIdentity = await withTimeout(DEFAULT_TIMEOUT_MS, getPhoneIdentity());
    if (!session.canRenew) return 'unchanged';
    if (!credentials) return 'ended';
    const loginInfo = await requestLogin(credentials, phoneIdentity);
    if (!session.canRenew) return 'unchanged';
    if (!(await isSameUser(loginInfo))) return 'ended';
    await new Promise<void>((resolve) =>
      loginSuccessSaveUserInfo(loginInfo, phoneIdentity.clientId, resolve, () => resolve()),
    );
    return session.hasEnded ? 'unchanged' : 'renewed';
  } catch (failure) {
    log(`the automatic login failed: ${failure}`);
    return session.canRenew && isRejected(failure) ? 'ended' : 'unchanged';
  }
}

async function getPhoneIdentity(): Promise<PhoneIdentity> {
  const clientId = DataCache.getInstance().autoLoginCache.clientId || (await Iot.appManager.getIMEI());
  return { clientId, phoneModel: await Iot.appManager.getSystemModel() };
}
