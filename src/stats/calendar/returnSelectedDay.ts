import type { ScreenNavigation } from '../../app/navigation/types';
import type { DayItem } from './monthGrid';

export interface DaySelectionParams {
  /** Gets the picked day, at midnight. */
  dateSelectCallBack: (date: Date) => void;
}

/** Hands the day to whoever opened the calendar, and closes it. */
export function returnSelectedDay(
  navigation: ScreenNavigation<DaySelectionParams>,
  { year, month, day }: DayItem,
): void {
  navigation.getParam('dateSelectCallBack')(new Date(year, month, day));
  navigation.pop();
}
