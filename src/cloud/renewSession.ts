import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { recordStore } from '../platform/storage/RecordStore';
import { USER_INFO } from '../platform/storageKeys';
import { endSession, endsSession } from './endSession';
import type { CloudFailure } from './http';
import type { LoginInfo, SessionTokens } from './loginInfo';
import { VmWatchFetchAccess } from './VmWatchFetchAccess';

export type Renewal =
  | { outcome: 'renewed' }
  /** The cloud has refused new tokens: nobody is signed in any more. */
  | { outcome: 'ended'; failure: CloudFailure }
  /** No usable answer, or another session by now: nothing has changed. */
  | { outcome: 'none' };

/** The renewal under way, and the refresh token that it was asked with. */
let pending: { refreshToken: string; renewal: Promise<Renewal> } | undefined;

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

/** Buys new tokens for the session. Whoever asks while a renewal is under way shares its outcome. */
export function renewSession(): Promise<Renewal> {
  const { refreshToken } = DataCache.getInstance().autoLoginCache;
  if (pending?.refreshToken === refreshToken) return pending.renewal;
  const renewal = requestTokens(refreshToken).finally(() => {
    if (pending?.renewal === renewal) pending = undefined;
  });
  pending = { refreshToken, renewal };
  return renewal;
}

async function requestTokens(refreshToken: string): Promise<Renewal> {
  const cache = DataCache.getInstance();
  const { clientId, vmtoken, jwtToken } = cache.autoLoginCache;
  // A login may have brought another session meanwhile: this answer is then none of its business.
  const isOutdated = () => cache.autoLoginCache.refreshToken !== refreshToken;
  try {
    const tokens = await new Promise<Partial<SessionTokens> | undefined>((resolve, reject) =>
      new VmWatchFetchAccess()._onRefreshToken(
        { clientId, vmtoken, jwtToken, refreshToken },
        ({ data }) => resolve(data),
        reject,
      ),
    );
    if (isOutdated()) return { outcome: 'none' };
    if (!isComplete(tokens)) {
      log('the reply has no tokens: the old ones stay');
      return { outcome: 'none' };
    }
    store(tokens);
    return { outcome: 'renewed' };
  } catch (error) {
    const failure = error as CloudFailure;
    if (isOutdated()) return { outcome: 'none' };
    if (!endsSession('refresh', failure.code)) {
      log(`the session token was not refreshed: ${failure.code}`);
      return { outcome: 'none' };
    }
    endSession();
    return { outcome: 'ended', failure };
  }
}

function isComplete(tokens: Partial<SessionTokens> | undefined): tokens is SessionTokens {
  return Boolean(tokens?.jwtToken && tokens.vmtoken && tokens.refreshToken);
}

function store({ jwtToken, vmtoken, refreshToken }: SessionTokens): void {
  const cache = DataCache.getInstance();
  const tokens = { jwtToken, vmtoken, refreshToken };
  cache.saveAutoLoginInfo({ ...cache.autoLoginCache, ...tokens, timeStamp: Date.now() });
  // Screens that read the login's record must find the tokens that hold.
  recordStore
    .load<LoginInfo>(USER_INFO)
    .then((loginInfo) => {
      const isCurrent = cache.autoLoginCache.refreshToken === refreshToken;
      return isCurrent ? recordStore.save(USER_INFO, { ...loginInfo, ...tokens }, null) : undefined;
    })
    .catch(() => log('the login record keeps its old tokens'));
}
