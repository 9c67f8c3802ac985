import type { ScreenNavigation } from '../../app/navigation/types';
import type { DayItem } from './monthGrid';

export interface DaySelectionParams {
  /** Called with the selected day at midnight. */
  dateSelectCallBack: (date: Date) => void;
}

/** Passes the day to the screen that opened the calendar, and closes the calendar. */
export function returnSelectedDay(
  navigation: ScreenNavigation<DaySelectionParams>,
  { year, month, day }: DayItem,
): void {
  navigation.getParam('dateSelectCallBack')(new Date(year, month, day));
  navigation.pop();
}
