const DAY = 24 * 60 * 60 * 1000;

/** Times as the person's phone writes them ("YYYY-MM-DD HH:mm:ss"), in the zone of the account. */
export class LocalTime {
  private readonly format: Intl.DateTimeFormat;

  constructor(timeZone: string | null) {
    // Swedish writes dates the way the app does.
    this.format = new Intl.DateTimeFormat('sv-SE', {
      timeZone: timeZone ?? undefined,
      dateStyle: 'short',
      timeStyle: 'medium',
    });
  }

  static isZone(text: string): boolean {
    try {
      new Intl.DateTimeFormat('sv-SE', { timeZone: text });
      return true;
    } catch {
      return false;
    }
  }

  text(instant: number): string {
    return this.format.format(instant);
  }

  date(instant: number): string {
    return this.text(instant).slice(0, 10);
  }

  /** The instant of a local time text; NaN for a text that is none. */
  instant(text: string): number {
    const asUtc = Date.parse(`${text.replace(' ', 'T')}Z`);
    if (Number.isNaN(asUtc)) return Number.NaN;
    const firstGuess = asUtc - this.offset(asUtc);
    return asUtc - this.offset(firstGuess);
  }

  midnight(date: string): number {
    return this.instant(`${date} 00:00:00`);
  }

  private offset(instant: number): number {
    const wholeSecond = Math.floor(instant / 1000) * 1000;
    return Date.parse(`${this.text(wholeSecond).replace(' ', 'T')}Z`) - wholeSecond;
  }
}

/** Calendar arithmetic on "YYYY-MM-DD" texts, where no zone can shift the day. */
export function addDays(date: string, days: number): string {
  return new Date(Date.parse(date) + days * DAY).toISOString().slice(0, 10);
}

/** Between them, every local day can be worked out and written. */
const EARLIEST = Date.UTC(1970, 0, 2);
const LATEST = Date.UTC(2999, 0);

export function isInstant(time: number): boolean {
  return time >= EARLIEST && time <= LATEST;
}

export function isDate(text: string): boolean {
  return /^\d{4}-\d{2}-\d{2}$/.test(text) && isInstant(Date.parse(text));
}

export interface DatePart {
  index: number;
  /** First day, and the day after the last. */
  from: string;
  to: string;
}

function monthStart(year: number, month: number): string {
  return new Date(Date.UTC(year, month, 1)).toISOString().slice(0, 10);
}

/** The parts of the period that holds the date: weekdays from Monday, days of the month, or months. */
export function partsOfPeriod(condition: string, date: string): DatePart[] | undefined {
  const year = Number(date.slice(0, 4));
  const month = Number(date.slice(5, 7)) - 1;
  const single = (from: string, index: number): DatePart => ({ index, from, to: addDays(from, 1) });

  switch (condition) {
    case 'days':
      return [single(date, 1)];
    case 'weeks': {
      const sinceMonday = (new Date(date).getUTCDay() + 6) % 7;
      const monday = addDays(date, -sinceMonday);
      return Array.from({ length: 7 }, (_, day) => single(addDays(monday, day), day + 1));
    }
    case 'months': {
      const first = monthStart(year, month);
      const length = Math.round((Date.parse(monthStart(year, month + 1)) - Date.parse(first)) / DAY);
      return Array.from({ length }, (_, day) => single(addDays(first, day), day + 1));
    }
    case 'years':
      return Array.from({ length: 12 }, (_, index) => ({
        index: index + 1,
        from: monthStart(year, index),
        to: monthStart(year, index + 1),
      }));
    default:
      return undefined;
  }
}
