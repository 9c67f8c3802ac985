import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { endSession, needsNewTokens } from './endSession';
import { getErrorCode } from './http';
import { logInAgain, type RenewalResult } from './logInAgain';
import type { SessionTokens } from './loginInfo';
import { getCurrentSession, type UserSession } from './UserSession';
import { VmWatchFetchAccess } from './VmWatchFetchAccess';

let pendingRenewal: { session: UserSession; resultPromise: Promise<RenewalResult> } | undefined;

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

/** Requests new tokens for the session. If a renewal is already running, returns its result. */
export function renewSession(): Promise<RenewalResult> {
  const session = getCurrentSession();
  if (pendingRenewal?.session === session) return pendingRenewal.resultPromise;
  const resultPromise = renewTokensOrLogin(session).finally(() => {
    if (pendingRenewal?.resultPromise === resultPromise) pendingRenewal = undefined;
  });
  pendingRenewal = { session, resultPromise };
  return resultPromise;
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
