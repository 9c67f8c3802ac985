import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';

export interface Month {
  year: number;
  /** From 0. */
  month: number;
}

export const monthKey = ({ year, month }: Month) => `${year}-${month}`;

/** A cell of a month's calendar. */
export interface DayItem extends Month {
  /** -1 for a blank cell, whose other fields tell nothing. */
  day: number;
  isToday: boolean;
  /** Today or earlier. */
  isEnable: boolean;
}

const DAYS_A_WEEK = 7;
const blank: DayItem = { year: 0, month: 0, day: -1, isToday: false, isEnable: false };

/** The weeks of a month, each from Monday to Sunday. */
export function monthGrid({ year, month }: Month): DayItem[][] {
  const days = DateTimeChangeTool._getDaysInMonth(year, month);
  const blanksBefore = (DateTimeChangeTool._getFirstDayOfWeekInMonth(year, month) + 6) % DAYS_A_WEEK;
  const weeks = Math.ceil((blanksBefore + days) / DAYS_A_WEEK);
  const cell = (place: number): DayItem => {
    const day = place - blanksBefore + 1;
    if (day < 1 || day > days) return blank;
    return {
      year,
      month,
      day,
      isToday: DateTimeChangeTool._isToday(year, month, day),
      isEnable: DateTimeChangeTool._isDateTodayOrBefore(year, month, day),
    };
  };
  return Array.from({ length: weeks }, (_, week) =>
    Array.from({ length: DAYS_A_WEEK }, (_, weekday) => cell(week * DAYS_A_WEEK + weekday)),
  );
}

export function currentMonth(): Month {
  const today = new Date();
  return { year: today.getFullYear(), month: today.getMonth() };
}

const FIRST_YEAR = 2023;

/** Calendars go back to January 2023. */
export function monthBefore({ year, month }: Month): Month | undefined {
  if (month > 0) return { year, month: month - 1 };
  return year > FIRST_YEAR ? { year: year - 1, month: 11 } : undefined;
}
