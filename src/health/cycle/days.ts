import { ONE_DAY_MILLISECONDS } from '../../platform/dates/calendar';

/** A day of the calendar, counted from 1 January 1970. It stays the same one wherever the phone travels. */
export type DayNumber = number;

export const dateToDay = (date: Date): DayNumber =>
  Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / ONE_DAY_MILLISECONDS;

/** The day's first moment here: at midnight, unless the clocks skip that. */
export function dayToDate(day: DayNumber): Date {
  const date = new Date(day * ONE_DAY_MILLISECONDS);
  return new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate());
}

export const getToday = (): DayNumber => dateToDay(new Date());

/** All time zones are whole quarters of an hour apart. */
const QUARTER_HOUR_MS = 900_000;

/**
 * The day that a moment of the watch or the cloud stands for. A midnight may have been another time zone's, so it
 * belongs to the nearest day here; any other moment belongs to its own.
 */
export function timestampToDay(timestamp: number): DayNumber {
  const isMidnightSomewhere = timestamp % QUARTER_HOUR_MS === 0;
  return dateToDay(new Date(isMidnightSomewhere ? timestamp + ONE_DAY_MILLISECONDS / 2 : timestamp));
}
