import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';

export interface Month {
  year: number;
  /** Starts at 0 for January. */
  month: number;
}

export const getMonthKey = ({ year, month }: Month) => `${year}-${month}`;

/** One cell in the calendar of a month. */
export interface DayItem extends Month {
  /** Day of the month. An empty cell has -1, and its other fields mean nothing. */
  day: number;
  isToday: boolean;
  /** Whether the day can be selected, because it isn't in the future. */
  isEnable: boolean;
}

const DAYS_PER_WEEK = 7;
const blankDay: DayItem = { year: 0, month: 0, day: -1, isToday: false, isEnable: false };

/** Returns the weeks of a month. Each has seven cells, from Monday to Sunday. */
export function createMonthGrid({ year, month }: Month): DayItem[][] {
  const dayCount = DateTimeChangeTool._getDaysInMonth(year, month);
  const leadingBlankCount = (DateTimeChangeTool._getFirstDayOfWeekInMonth(year, month) + 6) % DAYS_PER_WEEK;
  const weekCount = Math.ceil((leadingBlankCount + dayCount) / DAYS_PER_WEEK);
  const createDay = (index: number): DayItem => {
    const day = index - leadingBlankCount + 1;
    if (day < 1 || day > dayCount) return blankDay;
    return {
      year,
      month,
      day,
      isToday: DateTimeChangeTool._isToday(year, month, day),
      isEnable: DateTimeChangeTool._isDateTodayOrBefore(year, month, day),
    };
  };
  return Array.from({ length: weekCount }, (_, weekIndex) =>
    Array.from({ length: DAYS_PER_WEEK }, (_, weekdayIndex) =>
      createDay(weekIndex * DAYS_PER_WEEK + weekdayIndex),
    ),
  );
}

export function getCurrentMonth(): Month {
  const today = new Date();
  return { year: today.getFullYear(), month: today.getMonth() };
}

const FIRST_YEAR = 2023;

/** Returns undefined for January 2023, the first month that calendars show. */
export function getPreviousMonth({ year, month }: Month): Month | undefined {
  if (month > 0) return { year, month: month - 1 };
  return year > FIRST_YEAR ? { year: year - 1, month: 11 } : undefined;
}
