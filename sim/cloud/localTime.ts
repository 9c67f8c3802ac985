const DAY_MS = 24 * 60 * 60 * 1000;

/**
 * Converts between timestamps and the local times that the app uses ("YYYY-MM-DD HH:mm:ss"), in the time zone of the
 * account.
 */
export class LocalTimeConverter {
  private readonly formatter: Intl.DateTimeFormat;

  constructor(timeZone: string | null) {
    // Swedish has the date format that the app uses.
    this.formatter = new Intl.DateTimeFormat('sv-SE', {
      timeZone: timeZone ?? undefined,
      dateStyle: 'short',
      timeStyle: 'medium',
    });
  }

  static isTimeZone(text: string): boolean {
    try {
      new Intl.DateTimeFormat('sv-SE', { timeZone: text });
      return true;
    } catch {
      return false;
    }
  }

  format(timestamp: number): string {
    return this.formatter.format(timestamp);
  }

  formatDate(timestamp: number): string {
    return this.format(timestamp).slice(0, 10);
  }

  /** Returns the timestamp of a local time, or NaN if the text isn't a time. */
  parse(text: string): number {
    const utcTimestamp = Date.parse(`${text.replace(' ', 'T')}Z`);
    if (Number.isNaN(utcTimestamp)) return Number.NaN;
    const firstGuess = utcTimestamp - this.getUtcOffset(utcTimestamp);
    return utcTimestamp - this.getUtcOffset(firstGuess);
  }

  getMidnight(date: string): number {
    return this.parse(`${date} 00:00:00`);
  }

  private getUtcOffset(timestamp: number): number {
    const wholeSecond = Math.floor(timestamp / 1000) * 1000;
    return Date.parse(`${this.format(wholeSecond).replace(' ', 'T')}Z`) - wholeSecond;
  }
}

/** Adds days to a date ("YYYY-MM-DD"). It's independent of time zones, which could shift the day. */
export function addDays(date: string, days: number): string {
  return new Date(Date.parse(date) + days * DAY_MS).toISOString().slice(0, 10);
}

/** The earliest and the latest supported time. All local dates in between can be calculated and formatted. */
const MIN_TIMESTAMP = Date.UTC(1970, 0, 2);
const MAX_TIMESTAMP = Date.UTC(2999, 0);

export function isSupportedTime(time: number): boolean {
  return time >= MIN_TIMESTAMP && time <= MAX_TIMESTAMP;
}

export function isDateString(text: string): boolean {
  return /^\d{4}-\d{2}-\d{2}$/.test(text) && isSupportedTime(Date.parse(text));
}

export interface DateRange {
  index: number;
  /** `from` is the first day, `to` the day after the last one. */
  from: string;
  to: string;
}

function getMonthStart(year: number, month: number): string {
  return new Date(Date.UTC(year, month, 1)).toISOString().slice(0, 10);
}

/**
 * Splits the period around a date into its parts: the days of the week (from Monday), the days of the month, or the
 * months of the year.
 */
export function getDateRanges(periodType: string, date: string): DateRange[] | undefined {
  const year = Number(date.slice(0, 4));
  const month = Number(date.slice(5, 7)) - 1;
  const createDayRange = (from: string, index: number): DateRange => ({ index, from, to: addDays(from, 1) });

  switch (periodType) {
    case 'days':
      return [createDayRange(date, 1)];
    case 'weeks': {
      const daysSinceMonday = (new Date(date).getUTCDay() + 6) % 7;
      const monday = addDays(date, -daysSinceMonday);
      return Array.from({ length: 7 }, (_, day) => createDayRange(addDays(monday, day), day + 1));
    }
    case 'months': {
      const monthStart = getMonthStart(year, month);
      const dayCount = Math.round(
        (Date.parse(getMonthStart(year, month + 1)) - Date.parse(monthStart)) / DAY_MS,
      );
      return Array.from({ length: dayCount }, (_, day) => createDayRange(addDays(monthStart, day), day + 1));
    }
    case 'years':
      return Array.from({ length: 12 }, (_, index) => ({
        index: index + 1,
        from: getMonthStart(year, index),
        to: getMonthStart(year, index + 1),
      }));
    default:
      return undefined;
  }
}
