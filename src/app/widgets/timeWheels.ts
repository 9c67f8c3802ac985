import { Strings } from '../../i18n/lookup';
import { twoDigits } from '../../platform/dates/calendar';
import { afternoonHour, dayHalf, twelveHourTime } from '../../platform/dates/clockTexts';
import type { Wheel } from './WheelGroup';

const numbers = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => twoDigits(first + index));

/** The wheels that show a time ("HH:mm"): hours and minutes, and on the clock of twelve hours the half of the day. */
export function timeWheels(time: string, isTwelveHourClock: boolean): Wheel[] {
  const [hours = '', minutes = ''] = (isTwelveHourClock ? twelveHourTime(time) : time).split(':');
  const hourWheel = {
    label: Strings('hour'),
    rows: isTwelveHourClock ? numbers(1, 12) : numbers(0, 23),
    start: hours,
  };
  const minuteWheel = { label: Strings('minute'), rows: numbers(0, 59), start: minutes };
  if (!isTwelveHourClock) return [hourWheel, minuteWheel];
  const halves = [dayHalf('00:00'), dayHalf('12:00')];
  return [hourWheel, minuteWheel, { label: halves.join(' /'), rows: halves, start: dayHalf(time) }];
}

/** The time ("HH:mm") that stands on such wheels. */
export function timeOnWheels([hours = '', minutes = '', half]: readonly string[]): string {
  if (half === undefined) return `${hours}:${minutes}`;
  const isAfternoon = half === dayHalf('12:00');
  const hour = isAfternoon ? afternoonHour(Number(hours)) : Number(hours) % 12;
  return `${twoDigits(hour)}:${minutes}`;
}
