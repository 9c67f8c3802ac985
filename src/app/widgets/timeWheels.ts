import { Strings } from '../../i18n/lookup';
import { padTwoDigits } from '../../platform/dates/calendar';
import { afternoonHour, formatTwelveHour, getAmPmLabel } from '../../platform/dates/timeFormats';
import type { Wheel } from './WheelGroup';

const numbers = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => padTwoDigits(first + index));

/** The wheels that show a time ("HH:mm"): hours and minutes, and on the clock of twelve hours the half of the day. */
export function timeWheels(time: string, isTwelveHourClock: boolean): Wheel[] {
  const [hours = '', minutes = ''] = (isTwelveHourClock ? formatTwelveHour(time) : time).split(':');
  const hourWheel = {
    label: Strings('hour'),
    rows: isTwelveHourClock ? numbers(1, 12) : numbers(0, 23),
    start: hours,
  };
  const minuteWheel = { label: Strings('minute'), rows: numbers(0, 59), start: minutes };
  if (!isTwelveHourClock) return [hourWheel, minuteWheel];
  const halves = [getAmPmLabel('00:00'), getAmPmLabel('12:00')];
  return [hourWheel, minuteWheel, { label: halves.join(' /'), rows: halves, start: getAmPmLabel(time) }];
}

/** The time ("HH:mm") that stands on such wheels. */
export function timeOnWheels([hours = '', minutes = '', half]: readonly string[]): string {
  if (half === undefined) return `${hours}:${minutes}`;
  const isAfternoon = half === getAmPmLabel('12:00');
  const hour = isAfternoon ? afternoonHour(Number(hours)) : Number(hours) % 12;
  return `${padTwoDigits(hour)}:${minutes}`;
}
