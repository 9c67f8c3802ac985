import { ONE_DAY_MILLISECONDS } from '../../platform/dates/calendar';

/** A calendar day as the number of days since 1 January 1970. It stays the same in every time zone. */
export type EpochDay = number;

export const dateToEpochDay = (date: Date): EpochDay =>
  Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / ONE_DAY_MILLISECONDS;

/** Returns the start of the day in the phone's time zone: midnight, unless the clocks skip it. */
export function epochDayToDate(day: EpochDay): Date {
  const date = new Date(day * ONE_DAY_MILLISECONDS);
  return new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate());
}

export const getCurrentEpochDay = (): EpochDay => dateToEpochDay(new Date());

/** Time zones differ by multiples of a quarter of an hour. */
const QUARTER_HOUR_MS = 900_000;

/**
 * Returns the calendar day that a timestamp from the watch or the cloud stands for. If it can be midnight in another
 * time zone, this is the day with the nearest midnight here. Otherwise, it is the day that contains the timestamp.
 */
export function timestampToEpochDay(timestamp: number): EpochDay {
  const isMidnightSomewhere = timestamp % QUARTER_HOUR_MS === 0;
  return dateToEpochDay(new Date(isMidnightSomewhere ? timestamp + ONE_DAY_MILLISECONDS / 2 : timestamp));
}
