import type { LanguageContextValue } from '../../app/context/language';
import { translateIfKey } from '../../i18n/lookup';
import { usesYearFirst } from '../../i18n/usesYearFirst';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import {
  type DateInput,
  type DateRange,
  formatDate,
  startOfDay,
  toDate,
} from '../../platform/dates/calendar';
import {
  getNextDay,
  getNextMonth,
  getNextWeek,
  getNextYear,
  getPreviousDay,
  getPreviousMonth,
  getPreviousWeek,
  getPreviousYear,
  getWeekOf,
} from '../../platform/dates/periods';
import type { Month } from '../calendar/monthGrid';
import { DateType } from './DateType';

type GetPeriod = (date: DateInput) => DateRange;

const periodGetters: Partial<Record<DateType, { previous: GetPeriod; next: GetPeriod }>> = {
  [DateType.dateType_day]: { previous: getPreviousDay, next: getNextDay },
  [DateType.dateType_week]: { previous: getPreviousWeek, next: getNextWeek },
  [DateType.dateType_month]: { previous: getPreviousMonth, next: getNextMonth },
  [DateType.dateType_year]: { previous: getPreviousYear, next: getNextYear },
};

/**
 * Returns the first day of the previous or next period. `dateInput` is any time in the current one. Returns undefined
 * if the type covers all records.
 */
export function findAdjacentPeriodStart(
  type: DateType,
  dateInput: DateInput,
  direction: 'previous' | 'next',
): Date | undefined {
  const getPeriod = periodGetters[type]?.[direction];
  return getPeriod && startOfDay(getPeriod(dateInput).start);
}

/** Returns the first day of the next period, or undefined if it's still in the future. */
export function findNextPeriodStart(type: DateType, dateInput: DateInput): Date | undefined {
  const nextStart = findAdjacentPeriodStart(type, dateInput, 'next');
  return nextStart && DateTimeChangeTool._isTimestampTodayOrBefore(nextStart.getTime())
    ? nextStart
    : undefined;
}

type Language = Pick<LanguageContextValue, 'languageId'>;

export const isChinese = ({ languageId }: Language) => languageId.startsWith('zh');

export const getMonthName = (date: Date) =>
  translateIfKey(DateTimeChangeTool.instance._onChangeMonths(date.getMonth() + 1));

/**
 * Returns the name of the period that contains `dateInput`, in two parts. The first part can be shown in larger type.
 */
export function formatPeriod(type: DateType, dateInput: DateInput, language: Language): [string, string] {
  const date = toDate(dateInput);
  const year = formatDate(date, 'YYYY');
  if (type === DateType.dateType_week) return ['', formatWeek(date, language)];
  if (usesYearFirst(language.languageId)) {
    const patterns = isChinese(language) ? chineseDatePatterns : numericDatePatterns;
    return ['', formatDate(date, patterns[type] ?? '')];
  }
  if (type === DateType.dateType_day) {
    return [`${getMonthName(date)} ${formatDate(date, 'DD')}`, ` ${year}`];
  }
  return type === DateType.dateType_month ? [getMonthName(date), ` ${year}`] : ['', year];
}

const chineseDatePatterns: Partial<Record<DateType, string>> = {
  [DateType.dateType_day]: 'YYYY年MM月DD日',
  [DateType.dateType_month]: 'YYYY年MM月',
  [DateType.dateType_year]: 'YYYY年',
};

const numericDatePatterns: Partial<Record<DateType, string>> = {
  [DateType.dateType_day]: 'YYYY/MM/DD',
  [DateType.dateType_month]: 'YYYY/MM',
  [DateType.dateType_year]: 'YYYY',
};

function formatWeek(date: Date, language: Language): string {
  const { start, end } = getWeekOf(date);
  const formatDay = (day: Date) =>
    usesYearFirst(language.languageId)
      ? formatDate(day, 'YYYY/MM/DD')
      : `${getMonthName(day)} ${formatDate(day, 'DD,YYYY')}`;
  return `${formatDay(start)} - ${formatDay(end)}`;
}

/** Returns the title of a month in a calendar, such as "Jan,2024". */
export function formatMonthTitle({ year, month }: Month, language: Language): string {
  const date = new Date(year, month);
  // The name of the month would be a word in Traditional Chinese ("2026 年 十二月").
  if (isChinese(language)) return formatDate(date, 'YYYY 年 M 月');
  if (usesYearFirst(language.languageId)) return formatDate(date, 'YYYY/MM');
  return `${getMonthName(date)},${year}`;
}
