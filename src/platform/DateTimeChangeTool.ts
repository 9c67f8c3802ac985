import { Strings, translateIfKey } from '../i18n/lookup';
import {
  addDays,
  type DateInput,
  formatDate,
  getDaysBetween,
  isSameDay,
  ONE_DAY_MILLISECONDS,
  startOfDay,
  toDate,
} from './dates/calendar';
import * as periods from './dates/periods';
import * as timeFormats from './dates/timeFormats';
import * as worldClock from './dates/worldClock';
import { capitalizeFirstLetter } from './texts';

export { type DateRange, ONE_DAY_MILLISECONDS } from './dates/calendar';

export const LanguageType = { English: 0, Chinese: 1 } as const;
export type LanguageType = (typeof LanguageType)[keyof typeof LanguageType];

const WEEKDAYS = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday'] as const;
const MONTHS = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'july', 'aug', 'sep', 'oct', 'nov', 'dec'] as const;
const MAX_TOKEN_AGE_DAYS = 15;

const DATE_PATTERN = 'YYYY-MM-DD';

/** Converts times to texts for the user and for requests to the cloud. */
export class DateTimeChangeTool {
  static readonly instance = new DateTimeChangeTool();

  static getInstance(): DateTimeChangeTool {
    return DateTimeChangeTool.instance;
  }

  /** Returns the time in milliseconds, rounded down to the second. */
  _onTransTimeStamp(date: DateInput): number {
    return Math.floor(toDate(date).getTime() / 1000) * 1000;
  }

  /** Formats a date. Returns an empty text if there is none. */
  _onTransformStringFromDate(date: DateInput | null | undefined, pattern = DATE_PATTERN): string {
    return date ? formatDate(date, pattern) : '';
  }

  /** Returns a time in several formats. Without an argument, it's the current time. */
  _onChangeDateToString(milliseconds?: number) {
    const date = new Date(milliseconds || Date.now());
    return {
      time: formatDate(date, 'HH:mm'),
      dateTime: formatDate(date, DATE_PATTERN),
      year_month: formatDate(date, 'YYYY-MM'),
      month_day: formatDate(date, 'MM/DD'),
      dateTimeDetail: formatDate(date, `${DATE_PATTERN} HH:mm:ss`),
      weeks: Strings(this._onChangeWeekday(date.getDay())),
    };
  }

  /**
   * Returns "Today", the weekday if the time is within the last seven days, or the date. `isMonthFirst` is the order of
   * the date.
   */
  _onGetHomeCardTimeDisplayText(
    milliseconds: number,
    languageType: LanguageType,
    isMonthFirst = languageType === LanguageType.Chinese,
  ): string {
    const date = new Date(milliseconds);
    if (Date.now() - milliseconds > 7 * ONE_DAY_MILLISECONDS) {
      return isMonthFirst
        ? formatDate(date, 'MM/DD')
        : `${date.getDate()} ${translateIfKey(this._onChangeMonths(date.getMonth() + 1))}`;
    }
    if (isSameDay(date, Date.now())) {
      return languageType === LanguageType.Chinese ? '今日' : capitalizeFirstLetter(Strings('today'));
    }
    return Strings(this._onChangeWeekday(date.getDay()));
  }

  /** Returns today's date as "YYYY-MM-DD". */
  _onGetCUrrentDate(): string {
    return formatDate(Date.now(), DATE_PATTERN);
  }

  /** Returns the date of the given number of days ago as "YYYY-MM-DD". */
  _onGetLastMonthsDate(daysAgo = 30): string {
    return formatDate(addDays(Date.now(), -daysAgo), DATE_PATTERN);
  }

  /** Returns yesterday's date as "YYYY-MM-DD". */
  _onGetLastDayDate(): string {
    return this._onGetLastMonthsDate(1);
  }

  /** Returns the current time as "HH:mm:ss". */
  _onGetHourTimes(): string {
    return formatDate(Date.now(), 'HH:mm:ss');
  }

  /** Parses the duration of a sleep, such as "7时30分". */
  _onChangeHourTimeToSecondTime = timeFormats.parseSleepDuration;
  /** Formats a number of minutes as hours and minutes. */
  _onChangeTotalMinToHourMin = timeFormats.formatHoursAndMinutes;
  /** Splits "YYYY-MM-DD HH:mm:ss" into its parts. */
  _onChangeDateTimeToDateObj = timeFormats.parseDateTime;

  /** Returns the current time in milliseconds. */
  _onGetCurrentTimeStamp(): number {
    return Date.now();
  }

  /** Returns the date of a weekday in the same week as "YYYY/MM/DD". Weeks start with Sunday, which is 0. */
  _onFromWeekToChangeDate(date: DateInput, weekday: number): string {
    return formatDate(addDays(date, weekday - toDate(date).getDay()), 'YYYY/MM/DD');
  }

  /** Returns the translation key of a weekday. Sunday is 0. */
  _onChangeWeekday(weekday: number) {
    return WEEKDAYS[weekday] ?? 'sunday';
  }

  /** Returns the translation key of a month. January is 1. */
  _onChangeMonths(month: number) {
    return MONTHS[month - 1] ?? 'none';
  }

  /** Returns "HH" from a text such as "YYYY-MM-DD HH:mm:ss". */
  _onGetTimeHourIndex(dateTime: string): string {
    return dateTime.slice(11, 13);
  }

  /** Returns "HH:mm" from a text such as "YYYY-MM-DD HH:mm:ss". */
  _onChangeTimes(dateTime: string): string {
    return dateTime.slice(11, 16);
  }

  /** Returns "HH:mm:ss" from a text such as "YYYY-MM-DD HH:mm:ss". */
  _onChangeSeconds(dateTime: string): string {
    return dateTime.slice(11, 19);
  }

  static _getWeekStartAndEndDates = periods.getWeekOf;
  static _getNextWeekStartAndEndDates = periods.getNextWeek;
  static _getPrevWeekStartAndEndDates = periods.getPreviousWeek;
  static _getPrevMonthStartAndEndDates = periods.getPreviousMonth;
  static _getNextMonthStartAndEndDates = periods.getNextMonth;
  static _getPreviousYearStartAndEndDates = periods.getPreviousYear;
  static _getNextYearStartAndEndDates = periods.getNextYear;
  static _getPreviousDayStartAndEndDates = periods.getPreviousDay;
  static _getNextDayStartAndEndDates = periods.getNextDay;
  /** Returns the seven days that end with the given date. */
  static _getCurrentDateStartTimeAndEndTime = periods.getLastSevenDays;

  /** Returns both times as texts of milliseconds. */
  static _getTodayStartAndEndTimeStamp(start: DateInput, end: DateInput) {
    return { startStamp: String(toDate(start).getTime()), endStamp: String(toDate(end).getTime()) };
  }

  /** Whether the time is today. */
  static _isTodayText(milliseconds: number): boolean {
    return isSameDay(milliseconds, Date.now());
  }

  static _isTimestampTodayOrBefore(milliseconds: number): boolean {
    return startOfDay(milliseconds) <= startOfDay(Date.now());
  }

  /** Whether the date is today or earlier. January is 0. */
  static _isDateTodayOrBefore(year: number, month: number, day: number): boolean {
    return new Date(year, month, day) <= startOfDay(Date.now());
  }

  /** Returns the number of days in a month. January is 0. */
  static _getDaysInMonth(year: number, month: number): number {
    return new Date(year, month + 1, 0).getDate();
  }

  /** Returns the weekday of a date, by default of the first day in the month. Sunday and January are 0. */
  static _getFirstDayOfWeekInMonth(year: number, month: number, day = 1): number {
    return new Date(year, month, day).getDay();
  }

  static getDaysBetweenDates = getDaysBetween;

  /** Whether the date is today. January is 0. */
  static _isToday(year: number, month: number, day: number): boolean {
    return DateTimeChangeTool._isCurrentMonth(year, month) && new Date().getDate() === day;
  }

  static _isSameDay = isSameDay;

  /** Whether today is in this month. January is 0. */
  static _isCurrentMonth(year: number, month: number): boolean {
    const now = new Date();
    return now.getFullYear() === year && now.getMonth() === month;
  }

  /** Parses a text that contains milliseconds. Returns the current time for any other text. */
  static _onFormatTimeStampWithValue(text?: string): number {
    return text?.length === 13 ? Number(text) : Date.now();
  }

  /** Returns the label of a world clock, such as "Today -3.5hrs". */
  static _onGetTimeZoneTimeTips = worldClock.formatZoneDifference;
  /** Returns the time in another time zone as "HH:mm". */
  static _getZoneTimes = worldClock.formatZoneTime;
  /** Returns a date whose local time is the time in another time zone. */
  static _getZoneTime = worldClock.getZoneTime;

  /** Adds a leading zero to a single digit. */
  static _addZero(text: string): string {
    return text.length === 1 ? `0${text}` : text;
  }

  /** Formats "HH:mm" in 12-hour format, without AM or PM. */
  static _onConvertTimeToAMPMTime = timeFormats.formatTwelveHourTime;
  /** Does the same as `_onConvertTimeToAMPMTime`. */
  static _onConvertTimeToAMPMTips = timeFormats.formatTwelveHourTime;
  /** Formats "HH:mm" in 12-hour format, with AM or PM. */
  static _onConvertTimeToAMPM = timeFormats.formatTimeWithAmPm;
  /** Returns the user's word for AM or PM. */
  static _onConvertTimeToAMPMToShow = timeFormats.getAmPmLabel;
  static _isPM = timeFormats.isPM;
  /** Converts a PM hour to the 24-hour format. */
  static _onConvert12HourTo24Hour = timeFormats.toAfternoonHour;
  /** Returns an hour as two digits. -1 becomes "23", and 24 becomes "00". */
  static _onDealTimeDisplayText = timeFormats.formatWrappedHour;

  /** Returns the date as "YYYY-MM-DD", and the hour. */
  static _onGetDateAndTimeText(milliseconds: number) {
    return { dateString: formatDate(milliseconds, DATE_PATTERN), hour: new Date(milliseconds).getHours() };
  }

  /** Formats a time as "YYYY-MM-DD". */
  static _onGetYyMmDdDate(milliseconds: number): string {
    return formatDate(milliseconds, DATE_PATTERN);
  }

  /** Returns the time at which today began. */
  static _onGetCurrentDateTaskDate(): Date {
    return startOfDay(Date.now());
  }

  /** Returns today's date as "YYYY/MM/DD". */
  static _onGetCurrentDateTask(): string {
    return formatDate(Date.now(), 'YYYY/MM/DD');
  }

  /** Formats a time as "MM/DD". */
  static _getTrainingTime(milliseconds: number): string {
    return formatDate(milliseconds, 'MM/DD');
  }

  /** Formats a date as "MM/DD". */
  static _getFormatMmDdDate(date: DateInput): string {
    return formatDate(date, 'MM/DD');
  }

  /** Whether tokens that were stored at this time are recent enough to be used. */
  static _onCheckAutoLoginTokenAvailable(timeStamp: number, maxTokenAgeDays = MAX_TOKEN_AGE_DAYS): boolean {
    return Date.now() - timeStamp <= maxTokenAgeDays * ONE_DAY_MILLISECONDS;
  }

  /** Returns the short name of a month. In Chinese, it's the number. January is 1. */
  static _onLanguageChangeMonths(month: number, languageType: LanguageType): string {
    const key = MONTHS[month - 1];
    if (languageType === LanguageType.Chinese) return key ? String(month) : '12';
    return key ? capitalizeFirstLetter(key.slice(0, 3)) : 'none';
  }

  /** Formats a date as "YYYY/MM/DD", or with another separator. */
  static _onFormatDateWithOutTime(date: DateInput, separator = '/'): string {
    return ['YYYY', 'MM', 'DD'].map((field) => formatDate(date, field)).join(separator);
  }

  /** Formats a time as "YYYY/MM/DD", or with another separator. */
  static _onFormatDateWithTimeStamp(milliseconds: number, separator = '/'): string {
    return DateTimeChangeTool._onFormatDateWithOutTime(milliseconds, separator);
  }

  /** Formats a time as a Chinese date. */
  static _onFormatDateWithCN(milliseconds: number): string {
    return formatDate(milliseconds, 'YYYY年MM月DD日');
  }

  /** Converts milliseconds to a date. */
  static _onConvertTimeStamp2Date(milliseconds: number): Date {
    return new Date(milliseconds);
  }

  /** Returns the month as two digits. */
  static _onFormatMonth(milliseconds: number): string {
    return formatDate(milliseconds, 'MM');
  }

  /** Returns the day of the month as two digits. */
  static _onFormatDay(milliseconds: number): string {
    return formatDate(milliseconds, 'DD');
  }

  /** Returns the current time. */
  static _onGetCurrentDate(): Date {
    return new Date();
  }
}
