import { DataCache } from './DataCache';
import { formatTwelveHourTime, getAmPmLabel } from './dates/timeFormats';
import { HourTimeUnit } from './units';

/** Whether the user has chosen the 12-hour format. */
export const usesTwelveHourClock = () =>
  DataCache.getInstance().unitProps.hourTimeUnit === HourTimeUnit.HourTime12;

/** Formats "HH:mm" in the 12-hour or 24-hour format that the user has chosen. */
export const formatTimeForUser = (time: string) =>
  usesTwelveHourClock() ? `${formatTwelveHourTime(time)}${getAmPmLabel(time)}` : time;
