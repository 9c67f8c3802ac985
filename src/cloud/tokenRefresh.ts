import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { renewSession } from './renewSession';
import { SignedOutFailure } from './UserSession';

const GUARD_MS = 10_000;

export const REQUEST_TIMEOUT = 'requestTimeout';

export type RefreshFailure = SignedOutFailure | typeof REQUEST_TIMEOUT;

/**
 * Renews tokens that are older than `days`. The end of the session calls `err`; no
 * answer within ten seconds calls it with "requestTimeout", and the session goes on.
 */
export function _onGetRefreshToken(
  days: number | undefined,
  ok: () => void,
  err: (failure: RefreshFailure) => void,
): void {
  const { timeStamp } = DataCache.getInstance().autoLoginCache;
  if (DateTimeChangeTool._onCheckAutoLoginTokenAvailable(timeStamp, days)) {
    ConsoleLog._onConsoleLog('CommonUtils', 'the session token is still valid');
    return;
  }
  const guard = setTimeout(() => err(REQUEST_TIMEOUT), GUARD_MS);
  void renewSession().then((renewal) => {
    if (renewal === 'none') return;
    clearTimeout(guard);
    if (renewal === 'renewed') ok();
    else err(new SignedOutFailure());
  });
}
