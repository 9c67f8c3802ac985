import type { ScreenModel } from '../platform/ScreenModel';
import { getStartOfToday } from '../platform/today';

/** If a screen shows today, it moves on to the new day at midnight. */
export function showNewDayAtMidnight(
  screen: ScreenModel<object>,
  getShownDay: () => Date,
  showDay: (day: Date) => void,
): void {
  screen.listen('NewDay', ({ previousDayStart }) => {
    if (getShownDay().getTime() === previousDayStart) showDay(new Date(getStartOfToday()));
  });
}
