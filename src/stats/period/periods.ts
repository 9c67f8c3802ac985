import type { LanguageContextValue } from '../../app/context/language';
import { translateIfKey } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import {
  type DateInput,
  type DateRange,
  formatDate,
  startOfDay,
  toDate,
} from '../../platform/dates/calendar';
import {
  nextDay,
  nextMonth,
  nextWeek,
  nextYear,
  previousDay,
  previousMonth,
  previousWeek,
  previousYear,
  weekOf,
} from '../../platform/dates/periods';
import { DateType } from './DateType';

type Move = (from: DateInput) => DateRange;

const moves: Partial<Record<DateType, { previous: Move; next: Move }>> = {
  [DateType.dateType_day]: { previous: previousDay, next: nextDay },
  [DateType.dateType_week]: { previous: previousWeek, next: nextWeek },
  [DateType.dateType_month]: { previous: previousMonth, next: nextMonth },
  [DateType.dateType_year]: { previous: previousYear, next: nextYear },
};

/** The first day of the period beside the one that holds the moment. Nothing lies beside the whole time. */
export function neighbour(type: DateType, moment: DateInput, side: 'previous' | 'next'): Date | undefined {
  const move = moves[type]?.[side];
  return move && startOfDay(move(moment).start);
}

/** The first day of the next period, once that has begun. */
export function nextBegun(type: DateType, moment: DateInput): Date | undefined {
  const next = neighbour(type, moment, 'next');
  return next && DateTimeChangeTool._isTimestampTodayOrBefore(next.getTime()) ? next : undefined;
}

type Language = Pick<LanguageContextValue, 'languageId'>;

export const isChinese = ({ languageId }: Language) => languageId.startsWith('zh');

export const monthName = (date: Date) =>
  translateIfKey(DateTimeChangeTool.instance._onChangeMonths(date.getMonth() + 1));

/** How the period that holds the moment is called, in two parts that differ in weight. */
export function periodLabel(type: DateType, moment: DateInput, language: Language): [string, string] {
  const date = toDate(moment);
  const year = formatDate(date, 'YYYY');
  if (type === DateType.dateType_week) return ['', weekLabel(date, language)];
  if (isChinese(language)) return ['', formatDate(date, chinesePatterns[type] ?? '')];
  if (type === DateType.dateType_day) {
    return [`${monthName(date)} ${formatDate(date, 'DD')}`, ` ${year}`];
  }
  return type === DateType.dateType_month ? [monthName(date), ` ${year}`] : ['', year];
}

const chinesePatterns: Partial<Record<DateType, string>> = {
  [DateType.dateType_day]: 'YYYY年MM月DD日',
  [DateType.dateType_month]: 'YYYY年MM月',
  [DateType.dateType_year]: 'YYYY年',
};

function weekLabel(moment: Date, language: Language): string {
  const { start, end } = weekOf(moment);
  const dayLabel = (day: Date) =>
    isChinese(language) ? formatDate(day, 'YYYY/MM/DD') : `${monthName(day)} ${formatDate(day, 'DD,YYYY')}`;
  return `${dayLabel(start)} - ${dayLabel(end)}`;
}
