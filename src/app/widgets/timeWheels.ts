/*
 * Turns a time into the wheels of a picker and the selected rows back into a time. Both directions
 * take the am/pm labels from `getAmPmLabel`, so that the selected label can be recognized again.
 */
import { Strings } from '../../i18n/lookup';
import { padTwoDigits } from '../../platform/dates/calendar';
import { formatTwelveHourTime, getAmPmLabel, toAfternoonHour } from '../../platform/dates/timeFormats';
import type { Wheel } from './WheelGroup';

const createTwoDigitRows = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => padTwoDigits(first + index));

/** Creates the wheels for a time (HH:mm): hours, minutes, and am/pm in 12-hour format. */
export function createTimeWheels(time: string, isTwelveHourClock: boolean): Wheel[] {
  const [hours = '', minutes = ''] = (isTwelveHourClock ? formatTwelveHourTime(time) : time).split(':');
  const hourWheel = {
    label: Strings('hour'),
    rows: isTwelveHourClock ? createTwoDigitRows(1, 12) : createTwoDigitRows(0, 23),
    initialValue: hours,
  };
  const minuteWheel = { label: Strings('minute'), rows: createTwoDigitRows(0, 59), initialValue: minutes };
  if (!isTwelveHourClock) return [hourWheel, minuteWheel];
  // Midnight and noon serve as samples to get the two labels.
  const amPmLabels = [getAmPmLabel('00:00'), getAmPmLabel('12:00')];
  return [
    hourWheel,
    minuteWheel,
    { label: amPmLabels.join(' /'), rows: amPmLabels, initialValue: getAmPmLabel(time) },
  ];
}

/** Returns the time (HH:mm) that the wheels show. */
export function getTimeFromWheels([hours = '', minutes = '', amPmLabel]: readonly string[]): string {
  // Without a third wheel, the hours are already in 24-hour format.
  if (amPmLabel === undefined) return `${hours}:${minutes}`;
  const isAfternoon = amPmLabel === getAmPmLabel('12:00');
  // The remainder turns 12 AM into 0, so 12:15 AM becomes 00:15, while 7 AM stays 7.
  const hour = isAfternoon ? toAfternoonHour(Number(hours)) : Number(hours) % 12;
  return `${padTwoDigits(hour)}:${minutes}`;
}
