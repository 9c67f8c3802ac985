import { Strings, StringsWithParams } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import type { Month } from '../../stats/calendar/monthGrid';
import { type CycleMarks, isInMark } from './cycleMarks';
import { dateToEpochDay, type EpochDay, epochDayToDate, getCurrentEpochDay } from './epochDays';
import { type CyclePhase, getCyclePhase } from './phases';

/** The data from which the calendar calculates its days. */
export interface CalendarCycleData {
  isPredictionOpen: boolean;
  /** Lengths of the period and of the whole cycle in days. */
  period: number;
  cyclePeriod: number;
  /** The prediction starts on this day if nothing is marked. */
  startDay: EpochDay;
  marks: CycleMarks;
}

/** A day in the calendar. */
export interface DayItem {
  day: EpochDay;
  /** `predicted` includes marked days in the future. */
  type: 'none' | 'predicted' | CyclePhase;
  isToday: boolean;
  /** Whether the day can be marked, i.e. isn't in the future. */
  isEnable: boolean;
  cycleStatusTips: string;
}

/** Returns what a day is: marked by the user, or else predicted from the latest mark. */
export function getDayItem(day: EpochDay, cycleData: CalendarCycleData): DayItem {
  const baseItem = { day, isToday: day === getCurrentEpochDay(), isEnable: day <= getCurrentEpochDay() };
  const { marks, period: periodLength, cyclePeriod: cycleLength } = cycleData;
  const mark = marks.find((otherMark) => isInMark(otherMark, day));
  if (mark) {
    const periodLength = mark.endDate - mark.startDate + 1;
    const cycleStatusTips = _getCycleStatusTips(day - mark.startDate, periodLength);
    return { ...baseItem, type: baseItem.isEnable ? 'period' : 'predicted', cycleStatusTips };
  }

  const daysSinceStart = day - (marks.at(-1)?.startDate ?? cycleData.startDay);
  const phase =
    cycleData.isPredictionOpen && daysSinceStart >= 0
      ? getCyclePhase(daysSinceStart, { periodLength, cycleLength })
      : undefined;
  if (!phase) return { ...baseItem, type: 'none', cycleStatusTips: Strings('no_data') };
  if (phase !== 'period') return { ...baseItem, type: phase, cycleStatusTips: '' };
  return {
    ...baseItem,
    type: 'predicted',
    cycleStatusTips: _getCycleStatusTips(daysSinceStart % cycleLength, periodLength),
  };
}

/** Returns the text for a day of a period, e.g. "Period day 1" for day 0. */
export function _getCycleStatusTips(dayIndex: number, periodLength: number): string {
  return dayIndex === periodLength - 1
    ? Strings('period_day_15')
    : StringsWithParams('period_day_1', { s: dayIndex + 1 });
}

/**
 * Returns the days that the calendar shows for a month: complete weeks from Monday on, including days of the previous
 * and next month.
 */
export function getCalendarDays({ year, month }: Month): EpochDay[] {
  const leadingDays = (DateTimeChangeTool._getFirstDayOfWeekInMonth(year, month) + 6) % 7;
  const weeks = Math.ceil((leadingDays + DateTimeChangeTool._getDaysInMonth(year, month)) / 7);
  const firstDay = dateToEpochDay(new Date(year, month)) - leadingDays;
  return Array.from({ length: weeks * 7 }, (_, index) => firstDay + index);
}

export function addMonths({ year, month }: Month, monthCount: number): Month {
  const firstDay = new Date(year, month + monthCount);
  return { year: firstDay.getFullYear(), month: firstDay.getMonth() };
}

/** Returns the same day of another month, or its last day if the month is shorter. */
export function getSameDayInMonth({ year, month }: Month, day: EpochDay): EpochDay {
  const dayOfMonth = Math.min(epochDayToDate(day).getDate(), DateTimeChangeTool._getDaysInMonth(year, month));
  return dateToEpochDay(new Date(year, month, dayOfMonth));
}
