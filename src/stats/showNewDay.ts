import type { ScreenModel } from '../platform/ScreenModel';
import { getStartOfToday } from '../platform/today';

/**
 * A page on today turns to the next one with it, and asks once more when the cloud has got what the watch knows of the
 * new day.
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
