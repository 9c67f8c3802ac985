import { Strings, StringsWithParams } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import type { Month } from '../../stats/calendar/monthGrid';
import { type Day, dateToDay, dayToDate, today } from './days';
import { holds, type Marks } from './marks';
import { type Phase, phaseOf } from './phases';

/** What the calendar draws its days from. */
export interface CycleRules {
  isPredictionOpen: boolean;
  /** Days. */
  period: number;
  cyclePeriod: number;
  /** Begins the count as long as nothing is marked. */
  startDay: Day;
  marks: Marks;
}

/** A cell of the calendar. */
export interface DayItem {
  day: Day;
  /** A period is predicted as long as the day has not come. */
  type: 'none' | 'predicted' | Phase;
  isToday: boolean;
  /** Today or earlier: only such a day can be marked. */
  isEnable: boolean;
  cycleStatusTips: string;
}

/** What a day is: marked by the user, or else predicted from the latest mark on. */
export function getDayItem(day: Day, rules: CycleRules): DayItem {
  const item = { day, isToday: day === today(), isEnable: day <= today() };
  const { marks, period, cyclePeriod: cycle } = rules;
  const mark = marks.find((each) => holds(each, day));
  if (mark) {
    const length = mark.endDate - mark.startDate + 1;
    const cycleStatusTips = _getCycleStatusTips(day - mark.startDate, length);
    return { ...item, type: item.isEnable ? 'period' : 'predicted', cycleStatusTips };
  }

  const age = day - (marks.at(-1)?.startDate ?? rules.startDay);
  const phase = rules.isPredictionOpen && age >= 0 ? phaseOf(age, { period, cycle }) : undefined;
  if (!phase) return { ...item, type: 'none', cycleStatusTips: Strings('no_data') };
  if (phase !== 'period') return { ...item, type: phase, cycleStatusTips: '' };
  return { ...item, type: 'predicted', cycleStatusTips: _getCycleStatusTips(age % cycle, period) };
}

/** What a day of a period is called, counted from 0. */
export function _getCycleStatusTips(day: number, length: number): string {
  return day === length - 1 ? Strings('period_day_15') : StringsWithParams('period_day_1', { s: day + 1 });
}

/** The days of a month's calendar: whole weeks from Monday on, which begin and end in the months beside it. */
export function calendarDays({ year, month }: Month): Day[] {
  const before = (DateTimeChangeTool._getFirstDayOfWeekInMonth(year, month) + 6) % 7;
  const weeks = Math.ceil((before + DateTimeChangeTool._getDaysInMonth(year, month)) / 7);
  const first = dateToDay(new Date(year, month)) - before;
  return Array.from({ length: weeks * 7 }, (_, place) => first + place);
}

export function monthBeside({ year, month }: Month, steps: number): Month {
  const first = new Date(year, month + steps);
  return { year: first.getFullYear(), month: first.getMonth() };
}

/** The same day of another month, or its last one. */
export function sameDayIn({ year, month }: Month, day: Day): Day {
  const place = Math.min(dayToDate(day).getDate(), DateTimeChangeTool._getDaysInMonth(year, month));
  return dateToDay(new Date(year, month, place));
}
