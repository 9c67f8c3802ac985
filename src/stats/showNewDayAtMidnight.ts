import type { ScreenModel } from '../platform/ScreenModel';
import { getStartOfToday } from '../platform/today';

/**
 * If a screen shows today, it moves on to the new day at midnight. It loads that day again once the watch's first
 * records of it have been uploaded.
 */
export function showNewDayAtMidnight(
  screen: ScreenModel<object>,
  getShownDay: () => Date,
  showDay: (day: Date) => void,
): void {
  let isNewDayShown = false;
  screen.listen('NewDay', ({ previousDayStart }) => {
    isNewDayShown = getShownDay().getTime() === previousDayStart;
    if (isNewDayShown) showDay(new Date(getStartOfToday()));
  });
  screen.listen('RecordsUploaded', () => {
    if (isNewDayShown && getShownDay().getTime() === getStartOfToday()) showDay(getShownDay());
    isNewDayShown = false;
  });
}
