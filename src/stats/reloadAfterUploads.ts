import { AppState } from 'react-native';
import { addDays } from '../platform/dates/calendar';
import type { ScreenModel } from '../platform/ScreenModel';
import type { LatestRequest } from './LatestRequest';

/**
 * Repeats a screen's latest request after each upload of records that may belong to the shown period. Nobody sees the
 * screen while the app is in the background, so the request then waits for the user's return.
 *
 * `getPeriodEnd` returns the start of the day after the shown period, or undefined if all records are shown.
 */
export function reloadAfterUploads(
  screen: ScreenModel<object>,
  latestRequest: LatestRequest,
  getPeriodEnd: () => Date | undefined,
): void {
  let isOutdated = false;
  const reloadInForeground = () => {
    if (!isOutdated || AppState.currentState === 'background') return;
    isOutdated = false;
    latestRequest.repeat();
  };
  screen.listen('RecordsUploaded', ({ firstRecordTime }) => {
    const periodEnd = getPeriodEnd();
    // The cloud may count a record under the previous day, for example after a change of the time zone.
    if (periodEnd && firstRecordTime >= addDays(periodEnd, 1).getTime()) return;
    isOutdated = true;
    reloadInForeground();
  });
  const subscription = AppState.addEventListener('change', reloadInForeground);
  screen.addCleanup(() => subscription.remove());
}
