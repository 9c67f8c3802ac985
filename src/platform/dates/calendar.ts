/** A date, its milliseconds, a text from the cloud in local time, or a text from storage in UTC. */
export type DateInput = Date | number | string;

export interface DateRange {
  start: Date;
  end: Date;
}

export const ONE_DAY_MILLISECONDS = 86_400_000;

export function toDate(input: DateInput): Date {
  // Dates from storage are in UTC and end with "Z".
  const isLocalText = typeof input === 'string' && !input.endsWith('Z');
  return isLocalText ? parseLocalDate(input) : new Date(input);
}

/**
 * Parses a date in local time. `Date.parse` can't be used, because it treats a date without a time as UTC, and some
 * engines reject a space before the time.
 */
function parseLocalDate(text: string): Date {
  const [year = Number.NaN, month = 1, day = 1, hour = 0, minute = 0, second = 0] = (
    text.match(/\d+/g) ?? []
  ).map(Number);
  return new Date(year, month - 1, day, hour, minute, second);
}

export function padTwoDigits(value: number): string {
  return String(value).padStart(2, '0');
}

/** Formats a date in local time. The pattern can contain YYYY, MM, M, DD, D, HH, H, mm and ss. */
export function formatDate(input: DateInput, pattern: string): string {
  const date = toDate(input);
  const fields: Record<string, string> = {
    YYYY: String(date.getFullYear()),
    M: String(date.getMonth() + 1),
    D: String(date.getDate()),
    H: String(date.getHours()),
    MM: padTwoDigits(date.getMonth() + 1),
    DD: padTwoDigits(date.getDate()),
    HH: padTwoDigits(date.getHours()),
    mm: padTwoDigits(date.getMinutes()),
    ss: padTwoDigits(date.getSeconds()),
  };
  return pattern.replace(/YYYY|MM?|DD?|HH?|mm|ss/g, (field) => fields[field] ?? field);
}

/** Adds calendar days. The time of day stays the same, even if daylight saving time begins or ends in between. */
export function addDays(input: DateInput, days: number): Date {
  const date = toDate(input);
  date.setDate(date.getDate() + days);
  return date;
}

export function startOfDay(input: DateInput): Date {
  const date = toDate(input);
  date.setHours(0, 0, 0, 0);
  return date;
}

export function endOfDay(input: DateInput): Date {
  const date = toDate(input);
  date.setHours(23, 59, 59, 0);
  return date;
}

export function isSameDay(
  first: DateInput | undefined | null,
  second: DateInput | undefined | null,
): boolean {
  return first != null && second != null && startOfDay(first).getTime() === startOfDay(second).getTime();
}

/**
 * Returns the number of complete days between two local times. Changes to or from daylight saving time don't matter.
 */
export function getDaysBetween(from: DateInput, to: DateInput): number {
  return Math.trunc((getWallClockMs(toDate(to)) - getWallClockMs(toDate(from))) / ONE_DAY_MILLISECONDS);
}

/** Returns the local time as if it were in UTC, so that all days have 24 hours. */
function getWallClockMs(date: Date): number {
  return Date.UTC(
    date.getFullYear(),
    date.getMonth(),
    date.getDate(),
    date.getHours(),
    date.getMinutes(),
    date.getSeconds(),
    date.getMilliseconds(),
  );
}
