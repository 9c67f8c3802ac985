import { DataCache } from './DataCache';
import { dayHalf, twelveHourTime } from './dates/clockTexts';
import { HourTimeUnit } from './units';

/** Whether the user reads times on the clock of twelve hours. */
export const isTwelveHourClock = () =>
  DataCache.getInstance().unitProps.hourTimeUnit === HourTimeUnit.HourTime12;

/** "HH:mm" as the user reads it. */
export const timeForUser = (time: string) =>
  isTwelveHourClock() ? `${twelveHourTime(time)}${dayHalf(time)}` : time;
