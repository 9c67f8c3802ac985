import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { endSession, endsSession } from './endSession';
import type { CloudFailure } from './http';
import { VmWatchFetchAccess } from './VmWatchFetchAccess';

const GUARD_MS = 10_000;

export const REQUEST_TIMEOUT = 'requestTimeout';

export type RefreshFailure = CloudFailure | typeof REQUEST_TIMEOUT;

const log = (message: string) => ConsoleLog._onConsoleLog('CommonUtils', message);

/**
 * Renews tokens that are older than `days`. A refusal that ends the session calls `err` with the reply; no
 * answer within ten seconds calls it with "requestTimeout", and the session goes on.
 */
export function _onGetRefreshToken(
  days: number | undefined,
  ok: () => void,
  err: (failure: RefreshFailure) => void,
): void {
  const cache = DataCache.getInstance();
  const { clientId, vmtoken, jwtToken, refreshToken, timeStamp } = cache.autoLoginCache;
  if (DateTimeChangeTool._onCheckAutoLoginTokenAvailable(timeStamp, days)) {
    log('the session token is still valid');
    return;
  }

  // Another refresh or login may have renewed the session meanwhile: this answer is then none of its business.
  const isOutdated = () => cache.autoLoginCache.refreshToken !== refreshToken;
  const guard = setTimeout(() => err(REQUEST_TIMEOUT), GUARD_MS);

  new VmWatchFetchAccess()._onRefreshToken(
    { clientId, vmtoken, jwtToken, refreshToken },
    ({ data }) => {
      if (!isOutdated()) {
        cache.saveAutoLoginInfo({
          ...cache.autoLoginCache,
          timeStamp: Date.now(),
          jwtToken: data.jwtToken,
          vmtoken: data.vmtoken,
          refreshToken: data.refreshToken,
        });
        ok();
      }
      clearTimeout(guard);
    },
    (failure) => {
      if (isOutdated()) {
        clearTimeout(guard);
      } else if (endsSession('refresh', failure.code)) {
        endSession();
        err(failure);
        clearTimeout(guard);
      } else {
        log(`the session token was not refreshed: ${failure.code}`);
      }
    },
  );
}
