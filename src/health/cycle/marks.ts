import type { TranslationKey } from '../../i18n/registers';
import { type Day, today } from './days';

/** A period that the user has marked: its first and its last day. */
export interface MarkDuration {
  startDate: Day;
  endDate: Day;
}

/** In order, and never touching each other's days. */
export type Marks = readonly MarkDuration[];

/** So many unmarked days part two periods. Whatever lies closer belongs to the same one. */
const DAYS_APART = 5;

export const holds = ({ startDate, endDate }: MarkDuration, day: Day) => startDate <= day && day <= endDate;

export const isSameMark = (one: MarkDuration | undefined, other: MarkDuration | undefined) =>
  one?.startDate === other?.startDate && one?.endDate === other?.endDate;

export const sortMarks = (marks: Marks): Marks =>
  [...marks].sort((one, other) => one.startDate - other.startDate);

interface MarkButton {
  text: Extract<TranslationKey, 'record_cycles_start' | 'record_cycles_end' | 'imagePiker_cancel'>;
  /** The marks after a tap. */
  marks: Marks;
}

/** What the button under the calendar offers for a day. */
export function markButton(day: Day, marks: Marks, period: number): MarkButton {
  const before = marks.filter(({ startDate }) => startDate <= day);
  const after = marks.slice(before.length);
  const mark = before.pop();
  const next = after[0];
  const replaced = (...changed: Marks) => [...before, ...changed, ...after];

  if (mark && holds(mark, day)) {
    if (day === mark.startDate) return { text: 'imagePiker_cancel', marks: replaced() };
    if (day === mark.endDate) {
      return { text: 'imagePiker_cancel', marks: replaced({ ...mark, endDate: day - 1 }) };
    }
    return { text: 'record_cycles_end', marks: replaced({ ...mark, endDate: day }) };
  }

  const daysToNext = next ? next.startDate - day : Number.POSITIVE_INFINITY;
  if (mark && day - mark.endDate <= DAYS_APART) {
    const isOneWithNext = next && daysToNext <= DAYS_APART;
    if (!isOneWithNext) return { text: 'record_cycles_end', marks: replaced({ ...mark, endDate: day }) };
    const both = { ...mark, endDate: next.endDate };
    return { text: 'record_cycles_end', marks: [...before, both, ...after.slice(1)] };
  }

  const kept = mark ? [...before, mark] : before;
  const started =
    next && daysToNext - period < DAYS_APART
      ? [{ ...next, startDate: day }, ...after.slice(1)]
      : [{ startDate: day, endDate: day + period - 1 }, ...after];
  return { text: 'record_cycles_start', marks: [...kept, ...started] };
}

/**
 * A tap on that button, as a change of whatever is marked by the time it is made: it does what the user has seen on
 * the button, or nothing when the watch has changed the mark of that day meanwhile.
 */
export function tapOn(day: Day, seen: Marks, period: number): (marks: Marks) => Marks {
  const markOfDay = (marks: Marks) => marks.find((mark) => holds(mark, day));
  const meant = markOfDay(seen);
  return (marks) => (isSameMark(markOfDay(marks), meant) ? markButton(day, marks, period).marks : marks);
}

/**
 * The marks after the user has told on which day her latest period began. As long as there is none, that day alone is
 * what the prediction rests on.
 */
export function withFirstDay(marks: Marks, day: Day, period: number): Marks {
  const tapped = markButton(day, marks, period);
  const beginsOne = marks.length > 0 && day <= today() && tapped.text === 'record_cycles_start';
  return beginsOne ? tapped.marks : marks;
}

/** Adds a period. With those that it touches it becomes one, so that no marked day is lost. */
export function withMark(marks: Marks, mark: MarkDuration): Marks {
  const apart = marks.filter(
    ({ startDate, endDate }) => endDate < mark.startDate - 1 || startDate > mark.endDate + 1,
  );
  const joined = [mark, ...marks.filter((each) => !apart.includes(each))];
  const whole = {
    startDate: Math.min(...joined.map(({ startDate }) => startDate)),
    endDate: Math.max(...joined.map(({ endDate }) => endDate)),
  };
  return sortMarks([...apart, whole]);
}

/** What has changed from one list to another, done to a third: it keeps what else it has. */
export function withChange(marks: Marks, from: Marks, to: Marks): Marks {
  const isIn = (list: Marks, mark: MarkDuration) => list.some((each) => isSameMark(each, mark));
  const kept = marks.filter((mark) => isIn(to, mark) || !isIn(from, mark));
  return to.filter((mark) => !isIn(from, mark)).reduce(withMark, kept);
}

/** The one mark that a watch knows, if any. */
export interface WatchMark {
  mark?: MarkDuration;
}

/**
 * The phone's marks after a watch has told its own. A watch knows only the latest one: a later period is a new one,
 * and anything else has happened to the mark that both last agreed on.
 */
export function marksAfter(marks: Marks, exchanged: WatchMark | undefined, told: WatchMark): Marks {
  const [agreed, mark] = [exchanged?.mark, told.mark];
  if (isSameMark(agreed, mark)) return marks;
  const isNew = agreed && mark && mark.startDate - agreed.endDate > DAYS_APART;
  const kept = isNew ? marks : marks.filter((each) => !isSameMark(each, agreed));
  return mark ? withMark(kept, mark) : kept;
}
