/*
 * Calculates the days, weeks, months and years next to a date, in local time, for example to page
 * through them. The exported functions pass an offset to a shared function for each kind of
 * period. Only the day ranges reach to the end of their last day. Months and years end at midnight
 * at the start of it.
 */
import { addDays, type DateInput, type DateRange, endOfDay, startOfDay, toDate } from './calendar';

/**
 * Returns the week, from Monday to Sunday, that is `weekOffset` weeks after the week of the date. Both days keep the
 * time of the given date.
 */
function createWeek(input: DateInput, weekOffset: number): DateRange {
  const date = toDate(input);
  // `getDay` returns 0 for Sunday, which becomes 6 here, so a Sunday belongs to the week that
  // began six days earlier.
  const daysSinceMonday = (date.getDay() + 6) % 7;
  const start = addDays(date, weekOffset * 7 - daysSinceMonday);
  return { start, end: addDays(start, 6) };
}

export const getWeekOf = (date: DateInput) => createWeek(date, 0);
export const getNextWeek = (date: DateInput) => createWeek(date, 1);
export const getPreviousWeek = (date: DateInput) => createWeek(date, -1);

function createMonth(input: DateInput, monthOffset: number): DateRange {
  const date = toDate(input);
  // Can be -1 or 12, which `Date` moves into the previous or next year. Day 0 of the following
  // month is the last day of this one.
  const monthIndex = date.getMonth() + monthOffset;
  return {
    start: new Date(date.getFullYear(), monthIndex, 1),
    end: new Date(date.getFullYear(), monthIndex + 1, 0),
  };
}

export const getNextMonth = (date: DateInput) => createMonth(date, 1);
export const getPreviousMonth = (date: DateInput) => createMonth(date, -1);

function createYear(input: DateInput, yearOffset: number): DateRange {
  const targetYear = toDate(input).getFullYear() + yearOffset;
  return { start: new Date(targetYear, 0, 1), end: new Date(targetYear, 11, 31) };
}

export const getNextYear = (date: DateInput) => createYear(date, 1);
export const getPreviousYear = (date: DateInput) => createYear(date, -1);

function createDayRange(first: Date, last: DateInput): DateRange {
  return { start: startOfDay(first), end: endOfDay(last) };
}

export const getNextDay = (date: DateInput) => createDayRange(addDays(date, 1), addDays(date, 1));
export const getPreviousDay = (date: DateInput) => createDayRange(addDays(date, -1), addDays(date, -1));
/**
 * The given day is the seventh, so the range starts only six days earlier.
 */
export const getLastSevenDays = (date: DateInput) => createDayRange(addDays(date, -6), date);
