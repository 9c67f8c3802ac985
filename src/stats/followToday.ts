import type { ScreenModel } from '../platform/ScreenModel';
import { startOfToday } from '../platform/today';

/**
 * A page on today turns to the next one with it, and asks once more when the cloud has got what the watch knows of the
 * new day.
 */
export function followToday(
  screen: ScreenModel<object>,
  shownDay: () => Date,
  show: (day: Date) => void,
): void {
  let isNew = false;
  screen.listen('NewDay', ({ before }) => {
    isNew = shownDay().getTime() === before;
    if (isNew) show(new Date(startOfToday()));
  });
  screen.listen('RecordsUploaded', () => {
    if (isNew && shownDay().getTime() === startOfToday()) show(shownDay());
    isNew = false;
  });
}
