import { addDays, type DateInput, type DateRange, endOfDay, startOfDay, toDate } from './calendar';

/** The week from Monday to Sunday that holds the date, so many weeks on. Its days keep the date's time. */
function week(input: DateInput, weeksOn: number): DateRange {
  const date = toDate(input);
  const daysSinceMonday = (date.getDay() + 6) % 7;
  const start = addDays(date, weeksOn * 7 - daysSinceMonday);
  return { start, end: addDays(start, 6) };
}

export const weekOf = (date: DateInput) => week(date, 0);
export const nextWeek = (date: DateInput) => week(date, 1);
export const previousWeek = (date: DateInput) => week(date, -1);

function month(input: DateInput, monthsOn: number): DateRange {
  const date = toDate(input);
  const index = date.getMonth() + monthsOn;
  return { start: new Date(date.getFullYear(), index, 1), end: new Date(date.getFullYear(), index + 1, 0) };
}

export const nextMonth = (date: DateInput) => month(date, 1);
export const previousMonth = (date: DateInput) => month(date, -1);

function year(input: DateInput, yearsOn: number): DateRange {
  const number = toDate(input).getFullYear() + yearsOn;
  return { start: new Date(number, 0, 1), end: new Date(number, 11, 31) };
}

export const nextYear = (date: DateInput) => year(date, 1);
export const previousYear = (date: DateInput) => year(date, -1);

function days(first: Date, last: DateInput): DateRange {
  return { start: startOfDay(first), end: endOfDay(last) };
}

export const nextDay = (date: DateInput) => days(addDays(date, 1), addDays(date, 1));
export const previousDay = (date: DateInput) => days(addDays(date, -1), addDays(date, -1));
export const sevenDaysUpTo = (date: DateInput) => days(addDays(date, -6), date);
