import { Strings } from '../../i18n/lookup';
import { isolateLeftToRight } from '../../i18n/rightToLeft';
import { capitalizeFirstLetter } from '../texts';
import { type DateInput, padTwoDigits, startOfDay, toDate } from './calendar';

const HOUR_MILLISECONDS = 3_600_000;

/** A date whose UTC fields show the clock on the wall of the zone. */
function zoneClock(offsetHours: number, moment: DateInput): Date {
  return new Date(toDate(moment).getTime() + offsetHours * HOUR_MILLISECONDS);
}

/** A date whose local fields show the clock on the wall of the zone. */
export function zoneTime(offsetHours: number, moment: DateInput): Date {
  const clock = zoneClock(offsetHours, moment);
  return new Date(
    clock.getUTCFullYear(),
    clock.getUTCMonth(),
    clock.getUTCDate(),
    clock.getUTCHours(),
    clock.getUTCMinutes(),
    clock.getUTCSeconds(),
    clock.getUTCMilliseconds(),
  );
}

export function formatZoneTime(offsetHours: number, moment: DateInput): string {
  const clock = zoneClock(offsetHours, moment);
  return `${padTwoDigits(clock.getUTCHours())}:${padTwoDigits(clock.getUTCMinutes())}`;
}

/** What a world clock says of its zone: "Today -3.5hrs". */
export function zoneLabel(offsetHours: number, languageId: string): string {
  const now = new Date();
  const day = zoneDay(zoneTime(offsetHours, now), now, languageId);
  const difference = offsetHours + now.getTimezoneOffset() / 60;
  if (difference === 0) return day;
  return `${day} ${isolateLeftToRight(`${difference > 0 ? '+' : ''}${difference}hrs`)}`;
}

function zoneDay(there: Date, here: Date, languageId: string): string {
  const days = startOfDay(there).getTime() - startOfDay(here).getTime();
  if (days > 0) return Strings('tomorrow');
  if (days < 0) return Strings('yesterday');
  const today = Strings('today');
  return languageId.startsWith('zh') ? today.slice(0, 2) : capitalizeFirstLetter(today);
}
