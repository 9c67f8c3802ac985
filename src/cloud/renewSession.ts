import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { endSession, needsNewTokens } from './endSession';
import { getErrorCode } from './http';
import { logInAgain, type RenewalResult } from './logInAgain';
import type { SessionTokens } from './loginInfo';
import { getCurrentSession, type UserSession } from './UserSession';
import { VmWatchFetchAccess } from './VmWatchFetchAccess';

const runningRenewals = new WeakMap<UserSession, Promise<RenewalResult>>();

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

/** Requests new tokens for the session. If a renewal is already running, returns its result. */
export function renewSession(): Promise<RenewalResult> {
  const session = getCurrentSession();
  const runningRenewal = runningRenewals.get(session);
  if (runningRenewal) return runningRenewal;
  const renewal = renewTokensOrLogin(session).finally(() => runningRenewals.delete(session));
  runningRenewals.set(session, renewal);
  return renewal;
}

async function renewTokensOrLogin(session: UserSession): Promise<RenewalResult> {
  try {
    const { jwtToken, vmtoken, refreshToken } = await requestTokens();
    if (session.hasEnded) return 'unchanged';
    if (!jwtToken || !vmtoken || !refreshToken) {
      log('the response has no tokens, so the old ones stay');
      return 'unchanged';
    }
    const cache = DataCache.getInstance();
    const tokens = { jwtToken, vmtoken, refreshToken, timeStamp: Date.now() };
    cache.saveAutoLoginInfo({ ...cache.autoLoginCache, ...tokens });
    return 'renewed';
  } catch (failure) {
    log(`renewing the tokens failed: ${failure}`);
    // The response to the previous renewal may have been lost, with the tokens in it. So try to log in.
    if (!needsNewTokens(getErrorCode(failure))) return 'unchanged';
  }
  const result = await logInAgain(session);
  if (result === 'ended') endSession({ forgetLoginType: true });
  return result;
}

function requestTokens(): Promise<Partial<SessionTokens>> {
  const { clientId, vmtoken, jwtToken, refreshToken } = DataCache.getInstance().autoLoginCache;
  return new Promise((resolve, reject) =>
    new VmWatchFetchAccess()._onRefreshToken(
      { clientId, vmtoken, jwtToken, refreshToken },
      ({ data }) => resolve(data ?? {}),
      reject,
    ),
  );
}
