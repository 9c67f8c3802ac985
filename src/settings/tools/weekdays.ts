import { Strings } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';

/**
 * Days of the week are numbers from 0, Sunday, to 6, Saturday. The watch writes them as `repeatPriod`: seven
 * characters "0" or "1", Sunday first, and then backwards from Saturday.
 */
const WEEK = [0, 1, 2, 3, 4, 5, 6];

const placeOf = (day: number) => (7 - day) % 7;

export const daysOf = (repeatPriod: string): number[] =>
  WEEK.filter((day) => repeatPriod[placeOf(day)] === '1');

export function repeatPriodOf(days: readonly number[]): string {
  const places = days.map(placeOf);
  return WEEK.map((place) => (places.includes(place) ? '1' : '0')).join('');
}

export const weekdayName = (day: number) => Strings(DateTimeChangeTool.instance._onChangeWeekday(day));

/** As a list from the watch is described. Empty without a day. */
export const daysInWords = (repeatPriod: string) => inWords(repeatPriod, weekdayName, '、');

/** As a choice of the user is described. Empty without a day. */
export const chosenDaysInWords = (repeatPriod: string) =>
  inWords(repeatPriod, (day) => weekdayName(day).replace('.', ''), ',');

function inWords(repeatPriod: string, nameOf: (day: number) => string, separator: string): string {
  const days = daysOf(repeatPriod);
  return days.length === WEEK.length ? Strings('repeat_everyDay') : days.map(nameOf).join(separator);
}
