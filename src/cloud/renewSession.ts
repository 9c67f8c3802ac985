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
  /** Neither new tokens nor a silent login were granted: nobody is signed in any more. */
  | 'ended'
  /** No usable answer, or another session by now: nothing has changed. */
  | 'none';

let pendingRenewal: { session: UserSession; resultPromise: Promise<RenewalResult> } | undefined;

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

/** Buys new tokens for the session. Whoever asks while a renewal is under way shares its outcome. */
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
    if (session.hasEnded) return 'none';
    if (!hasAllTokens(tokens)) {
      log('the reply has no tokens: the old ones stay');
      return 'none';
    }
    saveTokens(session, tokens);
    return 'renewed';
  } catch (failure) {
    log(`the session token was not refreshed: ${failure}`);
    // The last answer may have been lost, and the tokens in it with it.
    if (!needsNewTokens(getErrorCode(failure))) return 'none';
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
  // Screens that read the login's record must find the tokens that hold.
  loadLoginInfo()
    .then((loginInfo) =>
      session.hasEnded ? undefined : recordStore.save(USER_INFO, { ...loginInfo, ...tokens }, null),
    )
    .catch(() => log('the login record keeps its old tokens'));
}
