import { ConsoleLog } from '../platform/ConsoleLog';
import { backgroundClock } from '../platform/clock';
import { DataCache } from '../platform/DataCache';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { renewSession } from './renewSession';
import { LoggedOutFailure } from './UserSession';

const REFRESH_TIMEOUT_MS = 10_000;

export const REQUEST_TIMEOUT_KEY = 'requestTimeout';

export type RefreshFailure = LoggedOutFailure | typeof REQUEST_TIMEOUT_KEY;

/**
 * Renews the tokens if they are older than `maxTokenAgeDays`. Otherwise neither callback is called.
 *
 * `onFailure` is called if the session has ended. After ten seconds without a response, it is called with
 * "requestTimeout", and the session goes on. `onSuccess` may still follow then.
 */
export function _onGetRefreshToken(
  maxTokenAgeDays: number | undefined,
  onSuccess: () => void,
  onFailure: (failure: RefreshFailure) => void,
): void {
  const { timeStamp } = DataCache.getInstance().autoLoginCache;
  if (DateTimeChangeTool._onCheckAutoLoginTokenAvailable(timeStamp, maxTokenAgeDays)) {
    ConsoleLog._onConsoleLog('CommonUtils', 'the tokens are still valid');
    return;
  }
  const timeout = backgroundClock.setTimeout(() => onFailure(REQUEST_TIMEOUT_KEY), REFRESH_TIMEOUT_MS);
  void renewSession().then((result) => {
    if (result === 'unchanged') return;
    backgroundClock.clearTimeout(timeout);
    if (result === 'renewed') onSuccess();
    else onFailure(new LoggedOutFailure());
  });
}
