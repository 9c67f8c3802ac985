import { Strings } from '../../i18n/lookup';
import { isolateLeftToRight } from '../../i18n/rightToLeft';
import { capitalizeFirstLetter } from '../texts';
import { type DateInput, padTwoDigits, startOfDay, toDate } from './calendar';

const MS_PER_HOUR = 3_600_000;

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
