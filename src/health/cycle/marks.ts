import type { TranslationKey } from '../../i18n/registers';
import { daysBetween, isSameDay, moveDays } from '../../platform/dates/calendar';

/** A period that the user has marked: its first and its last day, both at midnight. */
export interface MarkDuration {
  startDate: Date;
  endDate: Date;
}

/** In order, and never touching each other's days. */
export type Marks = readonly MarkDuration[];

/** So many unmarked days part two periods. Whatever lies closer belongs to the same one. */
const DAYS_APART = 5;

export const holds = ({ startDate, endDate }: MarkDuration, day: Date) => startDate <= day && day <= endDate;

export const isSameMark = (one: MarkDuration | undefined, other: MarkDuration | undefined) =>
  one === other || (isSameDay(one?.startDate, other?.startDate) && isSameDay(one?.endDate, other?.endDate));

export const inOrder = (marks: Marks): Marks =>
  [...marks].sort((one, other) => one.startDate.getTime() - other.startDate.getTime());

interface MarkButton {
  text: Extract<TranslationKey, 'record_cycles_start' | 'record_cycles_end' | 'imagePiker_cancel'>;
  /** The marks after a tap. */
  marks: Marks;
}

/** What the button under the calendar offers for a day, at midnight. */
export function markButton(day: Date, marks: Marks, period: number): MarkButton {
  const before = marks.filter(({ startDate }) => startDate <= day);
  const after = marks.slice(before.length);
  const mark = before.pop();
  const next = after[0];
  const replaced = (...changed: Marks) => [...before, ...changed, ...after];

  if (mark && holds(mark, day)) {
    if (isSameDay(day, mark.startDate)) return { text: 'imagePiker_cancel', marks: replaced() };
    if (isSameDay(day, mark.endDate)) {
      return { text: 'imagePiker_cancel', marks: replaced({ ...mark, endDate: moveDays(day, -1) }) };
    }
    return { text: 'record_cycles_end', marks: replaced({ ...mark, endDate: day }) };
  }

  const daysToNext = next ? daysBetween(day, next.startDate) : Number.POSITIVE_INFINITY;
  if (mark && daysBetween(mark.endDate, day) <= DAYS_APART) {
    const isOneWithNext = next && daysToNext <= DAYS_APART;
    if (!isOneWithNext) return { text: 'record_cycles_end', marks: replaced({ ...mark, endDate: day }) };
    const both = { ...mark, endDate: next.endDate };
    return { text: 'record_cycles_end', marks: [...before, both, ...after.slice(1)] };
  }

  const kept = mark ? [...before, mark] : before;
  const started =
    next && daysToNext - period < DAYS_APART
      ? [{ ...next, startDate: day }, ...after.slice(1)]
      : [{ startDate: day, endDate: moveDays(day, period - 1) }, ...after];
  return { text: 'record_cycles_start', marks: [...kept, ...started] };
}

/**
 * A tap on that button, as a change of whatever is marked by the time it is made: it does what the user has seen on
 * the button, or nothing when the watch has changed the mark of that day meanwhile.
 */
export function tapOn(day: Date, seen: Marks, period: number): (marks: Marks) => Marks {
  const markOfDay = (marks: Marks) => marks.find((mark) => holds(mark, day));
  const meant = markOfDay(seen);
  return (marks) => (isSameMark(markOfDay(marks), meant) ? markButton(day, marks, period).marks : marks);
}

/** Adds a period. With those that it touches it becomes one, so that no marked day is lost. */
export function withMark(marks: Marks, mark: MarkDuration): Marks {
  const apart = marks.filter(
    ({ startDate, endDate }) => endDate < mark.startDate || startDate > mark.endDate,
  );
  const days = [mark, ...marks.filter((each) => !apart.includes(each))].flatMap(({ startDate, endDate }) => [
    startDate.getTime(),
    endDate.getTime(),
  ]);
  const whole = { startDate: new Date(Math.min(...days)), endDate: new Date(Math.max(...days)) };
  return inOrder([...apart, whole]);
}

/** The one mark that a watch knows, if any. */
export interface WatchMark {
  mark?: MarkDuration;
}

/**
 * The phone's marks after a watch has told its own. A watch knows only the latest: what it has changed since the
 * last exchange counts, but as long as it has not heard of the phone's latest mark, it can only add to them.
 */
export function marksAfter(marks: Marks, exchanged: WatchMark | undefined, told: WatchMark): Marks {
  if (exchanged && isSameMark(exchanged.mark, told.mark)) return marks;
  const { mark } = told;
  const knewLatest = exchanged && isSameMark(exchanged.mark, marks.at(-1));
  if (!knewLatest) return mark ? withMark(marks, mark) : marks;
  return mark ? [...marks.filter(({ endDate }) => endDate < mark.startDate), mark] : [];
}
