import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { renewSession } from './renewSession';
import { SignedOutFailure } from './UserSession';

const REFRESH_TIMEOUT_MS = 10_000;

export const REQUEST_TIMEOUT_KEY = 'requestTimeout';

export type RefreshFailure = SignedOutFailure | typeof REQUEST_TIMEOUT_KEY;

/**
 * Renews tokens that are older than `days`. The end of the session calls `err`; no
 * answer within ten seconds calls it with "requestTimeout", and the session goes on.
 */
export function _onGetRefreshToken(
  days: number | undefined,
  onSuccess: () => void,
  onFailure: (failure: RefreshFailure) => void,
): void {
  const { timeStamp } = DataCache.getInstance().autoLoginCache;
  if (DateTimeChangeTool._onCheckAutoLoginTokenAvailable(timeStamp, days)) {
    ConsoleLog._onConsoleLog('CommonUtils', 'the session token is still valid');
    return;
  }
  const timeout = setTimeout(() => onFailure(REQUEST_TIMEOUT_KEY), REFRESH_TIMEOUT_MS);
  void renewSession().then((result) => {
    if (result === 'none') return;
    clearTimeout(timeout);
    if (result === 'renewed') onSuccess();
    else onFailure(new SignedOutFailure());
  });
}
