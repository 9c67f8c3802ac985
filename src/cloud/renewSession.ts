import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { recordStore } from '../platform/storage/RecordStore';
import { USER_INFO } from '../platform/storageKeys';
import { endSession, needsNewTokens } from './endSession';
import { getErrorCode } from './http';
import { logInAgainWhenUsed } from './logInAgain';
import type { SessionTokens } from './loginInfo';
import { loadLoginInfo } from './storedLoginInfo';
import { getCurrentSession, type UserSession } from './UserSession';
import { VmWatchFetchAccess } from './VmWatchFetchAccess';

export type RenewalResult =
  | 'renewed'
  /** The cloud has rejected both the renewal of the tokens and the automatic login. The user is logged out. */
  | 'ended'
  /** Nothing has changed, because there was no usable response or the session has ended. */
  | 'unchanged';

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
    const tokens = await requestTokens();
    if (session.hasEnded) return 'unchanged';
    if (!hasAllTokens(tokens)) {
      log('the response has no tokens, so the old ones stay');
      return 'unchanged';
    }
    saveTokens(session, tokens);
    return 'renewed';
  } catch (failure) {
    log(`renewing the tokens failed: ${failure}`);
    // The response to the previous renewal may have been lost, with the tokens in it. So try to log in.
    if (!needsNewTokens(getErrorCode(failure))) return 'unchanged';
  }
  const result = await logInAgainWhenUsed(session);
  if (result === 'ended') endSession({ forgetLoginType: true });
  return result;
}

function requestTokens(): Promise<Partial<SessionTokens> | undefined> {
  const { clientId, vmtoken, jwtToken, refreshToken } = DataCache.getInstance().autoLoginCache;
  return new Promise((resolve, reject) =>
    new VmWatchFetchAccess()._onRefreshToken(
      { clientId, vmtoken, jwtToken, refreshToken },
      ({ data }) => resolve(data),
      reject,
    ),
  );
}

function hasAllTokens(tokens: Partial<SessionTokens> | undefined): tokens is SessionTokens {
  return Boolean(tokens?.jwtToken && tokens.vmtoken && tokens.refreshToken);
}

function saveTokens(session: UserSession, { jwtToken, vmtoken, refreshToken }: SessionTokens): void {
  const cache = DataCache.getInstance();
  const tokens = { jwtToken, vmtoken, refreshToken };
  cache.saveAutoLoginInfo({ ...cache.autoLoginCache, ...tokens, timeStamp: Date.now() });
  // Some screens read the tokens from the stored login, so it needs the new ones.
  loadLoginInfo()
    .then((loginInfo) =>
      session.hasEnded ? undefined : recordStore.save(USER_INFO, { ...loginInfo, ...tokens }, null),
    )
    .catch(() => log('the new tokens could not be added to the stored login'));
}
