import { DataCache } from './DataCache';
import { formatTwelveHour, getAmPmLabel } from './dates/timeFormats';
import { HourTimeUnit } from './units';

/** Whether the user reads times on the clock of twelve hours. */
export const usesTwelveHourClock = () =>
  DataCache.getInstance().unitProps.hourTimeUnit === HourTimeUnit.HourTime12;

/** "HH:mm" as the user reads it. */
export const formatTimeForUser = (time: string) =>
  usesTwelveHourClock() ? `${formatTwelveHour(time)}${getAmPmLabel(time)}` : time;
