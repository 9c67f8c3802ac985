import type { ScreenModel } from '../platform/ScreenModel';
import { getToday } from '../platform/today';

/** If a screen shows today, it moves on to the new day at midnight. Days have the format YYYY-MM-DD. */
export function showNewDayAtMidnight(
  screen: ScreenModel<object>,
  getShownDay: () => string,
  showDay: (day: string) => void,
): void {
  screen.listen('NewDay', ({ previousDay }) => {
    if (getShownDay() === previousDay) showDay(getToday());
  });
}
