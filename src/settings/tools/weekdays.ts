import { Strings } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';

/**
 * Days of the week are numbers from 0 (Sunday) to 6 (Saturday). The watch uses a mask instead: seven characters "0" or
 * "1", with Sunday first, followed by Saturday back to Monday.
 */
const WEEKDAYS = [0, 1, 2, 3, 4, 5, 6];

const getMaskIndex = (day: number) => (7 - day) % 7;

export const parseWeekdays = (weekdayMask: string): number[] =>
  WEEKDAYS.filter((day) => weekdayMask[getMaskIndex(day)] === '1');

export function encodeWeekdays(days: readonly number[]): string {
  const maskIndexes = days.map(getMaskIndex);
  return WEEKDAYS.map((index) => (maskIndexes.includes(index) ? '1' : '0')).join('');
}

export const getWeekdayName = (day: number) => Strings(DateTimeChangeTool.instance._onChangeWeekday(day));

/** Describes the weekdays of an entry that was read from the watch, such as "Mon.、Tue.". Empty if there are none. */
export const formatWatchWeekdays = (weekdayMask: string) => formatWeekdays(weekdayMask, getWeekdayName, '、');

/** Describes weekdays that the user has selected, such as "Mon,Tue". Empty if there are none. */
export const formatSelectedWeekdays = (weekdayMask: string) =>
  formatWeekdays(weekdayMask, (day) => getWeekdayName(day).replace('.', ''), ',');

function formatWeekdays(weekdayMask: string, getName: (day: number) => string, separator: string): string {
  const days = parseWeekdays(weekdayMask);
  return days.length === WEEKDAYS.length ? Strings('repeat_everyDay') : days.map(getName).join(separator);
}
