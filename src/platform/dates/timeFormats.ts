import { Strings, StringsWithParams } from '../../i18n/lookup';
import { padTwoDigits } from './calendar';

export function isPM(time: string): boolean {
  return Number.parseInt(time, 10) >= 12;
}

/** Converts "HH:mm" to 12-hour format, without AM or PM. */
export function formatTwelveHourTime(time: string): string {
  const [hour = '', minutes = ''] = time.split(':');
  return `${Number(hour) % 12 || 12}:${minutes}`;
}

/** Returns the user's word for AM or PM, after a space. Append it directly to the time. */
export function getAmPmLabel(time: string): string {
  // In Chinese, the text has the word before the time, so the space is at the end.
  return ` ${StringsWithParams(isPM(time) ? 'pm' : 'am', { s: '' }).trim()}`;
}

export function formatTimeWithAmPm(time: string): string {
  return `${formatTwelveHourTime(time)} ${getAmPmLabel(time)}`;
}

/** Converts a PM hour to 24-hour format. */
export function toAfternoonHour(hour: number): number {
  return hour === 12 ? 12 : hour + 12;
}

/** Returns an hour as two digits. Hours below 0 or above 23 continue on the previous or next day. */
export function formatWrappedHour(hour: number): string {
  if (hour < 0) return padTwoDigits(hour + 24);
  return padTwoDigits(hour > 23 ? hour - 24 : hour);
}

export function formatHoursAndMinutes(totalMinutes: number) {
  const hour = padTwoDigits(Math.floor(totalMinutes / 60));
  const min = padTwoDigits(Math.floor(totalMinutes % 60));
  return { hour, min, timeStr: `${hour}${Strings('unit_hour')} ${min}${Strings('minute')}` };
}

/** Parses the duration of a sleep. The cloud sends it as "7时30分". */
export function parseSleepDuration(text: string) {
  const [hours = '', rest = ''] = text.split('时');
  const [minutes = ''] = rest.split('分');
  return { totalSeconds: Number(hours) * 3600 + Number(minutes) * 60, hours, minutes };
}

const EMPTY_DATE_PARTS = { yearStr: '', monthStr: '', dayStr: '', hourStr: '', minStr: '', secondStr: '' };

/** Splits "YYYY-MM-DD HH:mm:ss" into its parts, and rounds the minutes. The result can have 60 minutes. */
export function parseDateTime(text: string) {
  if (text.length < 19) return { totalMin: 0, date: EMPTY_DATE_PARTS };
  const [yearStr = '', monthStr = '', dayStr = '', hourStr = '', minute = '', secondStr = ''] =
    text.split(/[- :]/);
  const roundedMinute = Number(minute) + (Number(secondStr) >= 30 ? 1 : 0);
  return {
    totalMin: Number(hourStr) * 60 + roundedMinute,
    date: { yearStr, monthStr, dayStr, hourStr, minStr: padTwoDigits(roundedMinute), secondStr },
  };
}
