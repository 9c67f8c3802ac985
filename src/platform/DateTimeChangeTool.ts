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
import * as clock from './dates/timeFormats';
import * as world from './dates/worldClock';
import { capitalizeFirstLetter } from './texts';

export { type DateRange, ONE_DAY_MILLISECONDS } from './dates/calendar';

export const LanguageType = { English: 0, Chinese: 1 } as const;
export type LanguageType = (typeof LanguageType)[keyof typeof LanguageType];

const WEEKDAYS = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday'] as const;
const MONTHS = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'july', 'aug', 'sep', 'oct', 'nov', 'dec'] as const;
const TOKEN_DAYS = 15;

const DATE_PATTERN = 'YYYY-MM-DD';

/** Turns moments into the dates and times that people read and the cloud is asked for. */
export class DateTimeChangeTool {
  static readonly instance = new DateTimeChangeTool();

  static getInstance(): DateTimeChangeTool {
    return DateTimeChangeTool.instance;
  }

  _onTransTimeStamp(date: DateInput): number {
    return Math.floor(toDate(date).getTime() / 1000) * 1000;
  }

  _onTransformStringFromDate(date: DateInput | null | undefined, pattern = DATE_PATTERN): string {
    return date ? formatDate(date, pattern) : '';
  }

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

  /** Today, else a weekday within the last seven days, else the date. */
  _onGetHomeCardTimeDisplayText(milliseconds: number, languageType: LanguageType): string {
    const isChinese = languageType === LanguageType.Chinese;
    const date = new Date(milliseconds);
    if (Date.now() - milliseconds > 7 * ONE_DAY_MILLISECONDS) {
      return isChinese
        ? formatDate(date, 'MM/DD')
        : `${date.getDate()} ${translateIfKey(this._onChangeMonths(date.getMonth() + 1))}`;
    }
    if (isSameDay(date, Date.now())) {
      return isChinese ? '今日' : capitalizeFirstLetter(Strings('today'));
    }
    return Strings(this._onChangeWeekday(date.getDay()));
  }

  _onGetCUrrentDate(): string {
    return formatDate(Date.now(), DATE_PATTERN);
  }

  _onGetLastMonthsDate(days = 30): string {
    return formatDate(addDays(Date.now(), -days), DATE_PATTERN);
  }

  _onGetLastDayDate(): string {
    return this._onGetLastMonthsDate(1);
  }

  _onGetHourTimes(): string {
    return formatDate(Date.now(), 'HH:mm:ss');
  }

  _onChangeHourTimeToSecondTime = clock.parseSleepDuration;
  _onChangeTotalMinToHourMin = clock.formatHoursAndMinutes;
  _onChangeDateTimeToDateObj = clock.parseDateTime;

  _onGetCurrentTimeStamp(): number {
    return Date.now();
  }

  _onFromWeekToChangeDate(date: DateInput, weekday: number): string {
    return formatDate(addDays(date, weekday - toDate(date).getDay()), 'YYYY/MM/DD');
  }

  _onChangeWeekday(weekday: number) {
    return WEEKDAYS[weekday] ?? 'sunday';
  }

  _onChangeMonths(month: number) {
    return MONTHS[month - 1] ?? 'none';
  }

  _onGetTimeHourIndex(dateTime: string): string {
    return dateTime.slice(11, 13);
  }

  _onChangeTimes(dateTime: string): string {
    return dateTime.slice(11, 16);
  }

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
  static _getCurrentDateStartTimeAndEndTime = periods.getLastSevenDays;

  static _getTodayStartAndEndTimeStamp(start: DateInput, end: DateInput) {
    return { startStamp: String(toDate(start).getTime()), endStamp: String(toDate(end).getTime()) };
  }

  static _isTodayText(milliseconds: number): boolean {
    return isSameDay(milliseconds, Date.now());
  }

  static _isTimestampTodayOrBefore(milliseconds: number): boolean {
    return startOfDay(milliseconds) <= startOfDay(Date.now());
  }

  static _isDateTodayOrBefore(year: number, month: number, day: number): boolean {
    return new Date(year, month, day) <= startOfDay(Date.now());
  }

  static _getDaysInMonth(year: number, month: number): number {
    return new Date(year, month + 1, 0).getDate();
  }

  static _getFirstDayOfWeekInMonth(year: number, month: number, day = 1): number {
    return new Date(year, month, day).getDay();
  }

  static getDaysBetweenDates = getDaysBetween;

  static _isToday(year: number, month: number, day: number): boolean {
    return DateTimeChangeTool._isCurrentMonth(year, month) && new Date().getDate() === day;
  }

  static _isSameDay = isSameDay;

  static _isCurrentMonth(year: number, month: number): boolean {
    const now = new Date();
    return now.getFullYear() === year && now.getMonth() === month;
  }

  /** Reads milliseconds; a text that can't be any means now. */
  static _onFormatTimeStampWithValue(text?: string): number {
    return text?.length === 13 ? Number(text) : Date.now();
  }

  static _onGetTimeZoneTimeTips = world.formatZoneLabel;
  static _getZoneTimes = world.formatZoneTime;
  static _getZoneTime = world.getZoneTime;

  static _addZero(text: string): string {
    return text.length === 1 ? `0${text}` : text;
  }

  static _onConvertTimeToAMPMTime = clock.formatTwelveHour;
  static _onConvertTimeToAMPMTips = clock.formatTwelveHour;
  static _onConvertTimeToAMPM = clock.formatTwelveHourWithAmPm;
  static _onConvertTimeToAMPMToShow = clock.getAmPmLabel;
  static _isPM = clock.isPM;
  static _onConvert12HourTo24Hour = clock.toAfternoonHour;
  static _onDealTimeDisplayText = clock.formatWrappedHour;

  static _onGetDateAndTimeText(milliseconds: number) {
    return { dateString: formatDate(milliseconds, DATE_PATTERN), hour: new Date(milliseconds).getHours() };
  }

  static _onGetYyMmDdDate(milliseconds: number): string {
    return formatDate(milliseconds, DATE_PATTERN);
  }

  static _onGetCurrentDateTaskDate(): Date {
    return startOfDay(Date.now());
  }

  static _onGetCurrentDateTask(): string {
    return formatDate(Date.now(), 'YYYY/MM/DD');
  }

  static _getTrainingTime(milliseconds: number): string {
    return formatDate(milliseconds, 'MM/DD');
  }

  static _getFormatMmDdDate(date: DateInput): string {
    return formatDate(date, 'MM/DD');
  }

  /** Whether a session's token is still young enough to go on with. */
  static _onCheckAutoLoginTokenAvailable(timeStamp: number, days = TOKEN_DAYS): boolean {
    return Date.now() - timeStamp <= days * ONE_DAY_MILLISECONDS;
  }

  static _onLanguageChangeMonths(month: number, languageType: LanguageType): string {
    const key = MONTHS[month - 1];
    if (languageType === LanguageType.Chinese) return key ? String(month) : '12';
    return key ? capitalizeFirstLetter(key.slice(0, 3)) : 'none';
  }

  static _onFormatDateWithOutTime(date: DateInput, separator = '/'): string {
    return ['YYYY', 'MM', 'DD'].map((field) => formatDate(date, field)).join(separator);
  }

  static _onFormatDateWithTimeStamp(milliseconds: number, separator = '/'): string {
    return DateTimeChangeTool._onFormatDateWithOutTime(milliseconds, separator);
  }

  static _onFormatDateWithCN(milliseconds: number): string {
    return formatDate(milliseconds, 'YYYY年MM月DD日');
  }

  static _onConvertTimeStamp2Date(milliseconds: number): Date {
    return new Date(milliseconds);
  }

  static _onFormatMonth(milliseconds: number): string {
    return formatDate(milliseconds, 'MM');
  }

  static _onFormatDay(milliseconds: number): string {
    return formatDate(milliseconds, 'DD');
  }

  static _onGetCurrentDate(): Date {
    return new Date();
  }
}
