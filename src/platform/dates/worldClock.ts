import { Strings } from '../../i18n/lookup';
import { isolateLeftToRight } from '../../i18n/rightToLeft';
import { capitalizeFirstLetter } from '../texts';
import { type DateInput, padTwoDigits, startOfDay, toDate } from './calendar';

const MS_PER_HOUR = 3_600_000;

const timeFormatters = new Map<string, Intl.DateTimeFormat>();

/** Creating a formatter takes long on phones. So each time zone has one, which is used again. */
function getTimeFormatter(zoneName: string): Intl.DateTimeFormat {
  let formatter = timeFormatters.get(zoneName);
  if (!formatter) {
    formatter = new Intl.DateTimeFormat('en-US', { timeZone: zoneName, hour: 'numeric', minute: 'numeric' });
    timeFormatters.set(zoneName, formatter);
  }
  return formatter;
}

/**
 * Returns how many hours a time zone such as "Europe/Berlin" is ahead of UTC at this time. If the phone doesn't know
 * the time zone, returns `standardOffsetHours`, its offset without daylight saving time.
 */
export function getOffsetHours(zoneName: string, standardOffsetHours: number, date: DateInput): number {
  let zoneTime: string;
  try {
    zoneTime = getTimeFormatter(zoneName).format(toDate(date));
  } catch {
    return standardOffsetHours;
  }
  const [hours = 0, minutes = 0] = (zoneTime.match(/\d+/g) ?? []).map(Number);
  const standardTime = getZoneTimeInUtcFields(standardOffsetHours, date);
  const difference = (hours - standardTime.getUTCHours()) * 60 + minutes - standardTime.getUTCMinutes();
  // Depending on the phone's settings, the hours are in 12-hour or 24-hour format. So ignore multiples of 12 hours.
  return standardOffsetHours + (difference - Math.round(difference / 720) * 720) / 60;
}

/** Returns a date whose UTC methods return the time in the time zone. */
function getZoneTimeInUtcFields(offsetHours: number, date: DateInput): Date {
  return new Date(toDate(date).getTime() + offsetHours * MS_PER_HOUR);
}

/** Returns a date whose local methods, such as `getHours`, return the time in the time zone. */
export function getZoneTime(offsetHours: number, date: DateInput): Date {
  const zoneTime = getZoneTimeInUtcFields(offsetHours, date);
  return new Date(
    zoneTime.getUTCFullYear(),
    zoneTime.getUTCMonth(),
    zoneTime.getUTCDate(),
    zoneTime.getUTCHours(),
    zoneTime.getUTCMinutes(),
    zoneTime.getUTCSeconds(),
    zoneTime.getUTCMilliseconds(),
  );
}

export function formatZoneTime(offsetHours: number, date: DateInput): string {
  const zoneTime = getZoneTimeInUtcFields(offsetHours, date);
  return `${padTwoDigits(zoneTime.getUTCHours())}:${padTwoDigits(zoneTime.getUTCMinutes())}`;
}

/** Returns the label of a world clock: the day and the time difference, such as "Today -3.5hrs". */
export function formatZoneDifference(offsetHours: number, languageId: string): string {
  const now = new Date();
  const dayLabel = getDayLabel(getZoneTime(offsetHours, now), now, languageId);
  const differenceHours = offsetHours + now.getTimezoneOffset() / 60;
  if (differenceHours === 0) return dayLabel;
  return `${dayLabel} ${isolateLeftToRight(`${differenceHours > 0 ? '+' : ''}${differenceHours}hrs`)}`;
}

/** Returns "Today", "Tomorrow" or "Yesterday", depending on the date in the time zone. */
function getDayLabel(zoneTime: Date, localTime: Date, languageId: string): string {
  const differenceMs = startOfDay(zoneTime).getTime() - startOfDay(localTime).getTime();
  if (differenceMs > 0) return Strings('tomorrow');
  if (differenceMs < 0) return Strings('yesterday');
  const today = Strings('today');
  return languageId.startsWith('zh') ? today.slice(0, 2) : capitalizeFirstLetter(today);
}
