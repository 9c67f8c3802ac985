import type { ScreenModel } from '../platform/ScreenModel';
import { getStartOfToday } from '../platform/today';

/**
 * If a screen shows today, it moves on to the new day at midnight. It loads that day again once the watch's first
 * records of it have been uploaded.
 */
export function showNewDay(
  screen: ScreenModel<object>,
  getShownDay: () => Date,
  showDay: (day: Date) => void,
): void {
  let showsNewDay = false;
  screen.listen('NewDay', ({ previousDayStart }) => {
    showsNewDay = getShownDay().getTime() === previousDayStart;
    if (showsNewDay) showDay(new Date(getStartOfToday()));
  });
  screen.listen('RecordsUploaded', () => {
    if (showsNewDay && getShownDay().getTime() === getStartOfToday()) showDay(getShownDay());
    showsNewDay = false;
  });
}
