import type { TranslationKey } from '../../i18n/registers';
import { type DayNumber, getToday } from './days';

/** A period that the user has marked: its first and its last day. */
export interface MarkDuration {
  startDate: DayNumber;
  endDate: DayNumber;
}

/** In order, and never touching each other's days. */
export type Marks = readonly MarkDuration[];

/** So many unmarked days part two periods. Whatever lies closer belongs to the same one. */
const MIN_GAP_DAYS = 5;

export const isInMark = ({ startDate, endDate }: MarkDuration, day: DayNumber) =>
  startDate <= day && day <= endDate;

export const isSameMark = (first: MarkDuration | undefined, second: MarkDuration | undefined) =>
  first?.startDate === second?.startDate && first?.endDate === second?.endDate;

export const sortMarks = (marks: Marks): Marks =>
  [...marks].sort((first, second) => first.startDate - second.startDate);

interface MarkButton {
  text: Extract<TranslationKey, 'record_cycles_start' | 'record_cycles_end' | 'imagePiker_cancel'>;
  /** The marks after a tap. */
  marks: Marks;
}

/** What the button under the calendar offers for a day. */
export function getMarkButton(day: DayNumber, marks: Marks, periodLength: number): MarkButton {
  const earlierMarks = marks.filter(({ startDate }) => startDate <= day);
  const laterMarks = marks.slice(earlierMarks.length);
  const currentMark = earlierMarks.pop();
  const nextMark = laterMarks[0];
  const replaceCurrentMark = (...newMarks: Marks) => [...earlierMarks, ...newMarks, ...laterMarks];

  if (currentMark && isInMark(currentMark, day)) {
    if (day === currentMark.startDate) return { text: 'imagePiker_cancel', marks: replaceCurrentMark() };
    if (day === currentMark.endDate) {
      return { text: 'imagePiker_cancel', marks: replaceCurrentMark({ ...currentMark, endDate: day - 1 }) };
    }
    return { text: 'record_cycles_end', marks: replaceCurrentMark({ ...currentMark, endDate: day }) };
  }

  const daysToNext = nextMark ? nextMark.startDate - day : Number.POSITIVE_INFINITY;
  if (currentMark && day - currentMark.endDate <= MIN_GAP_DAYS) {
    const isCloseToNext = nextMark && daysToNext <= MIN_GAP_DAYS;
    if (!isCloseToNext)
      return { text: 'record_cycles_end', marks: replaceCurrentMark({ ...currentMark, endDate: day }) };
    const mergedMark = { ...currentMark, endDate: nextMark.endDate };
    return { text: 'record_cycles_end', marks: [...earlierMarks, mergedMark, ...laterMarks.slice(1)] };
  }

  const keptMarks = currentMark ? [...earlierMarks, currentMark] : earlierMarks;
  const newMarks =
    nextMark && daysToNext - periodLength < MIN_GAP_DAYS
      ? [{ ...nextMark, startDate: day }, ...laterMarks.slice(1)]
      : [{ startDate: day, endDate: day + periodLength - 1 }, ...laterMarks];
  return { text: 'record_cycles_start', marks: [...keptMarks, ...newMarks] };
}

/**
 * A tap on that button, as a change of whatever is marked by the time it is made: it does what the user has seen on
 * the button, or nothing when the watch has changed the mark of that day meanwhile.
 */
export function createMarkToggle(
  day: DayNumber,
  shownMarks: Marks,
  periodLength: number,
): (marks: Marks) => Marks {
  const findMark = (marks: Marks) => marks.find((mark) => isInMark(mark, day));
  const shownMark = findMark(shownMarks);
  return (marks) =>
    isSameMark(findMark(marks), shownMark) ? getMarkButton(day, marks, periodLength).marks : marks;
}

/**
 * The marks after the user has told on which day her latest period began. As long as there is none, that day alone is
 * what the prediction rests on.
 */
export function addLatestPeriod(marks: Marks, day: DayNumber, periodLength: number): Marks {
  const button = getMarkButton(day, marks, periodLength);
  const isNewPeriod = marks.length > 0 && day <= getToday() && button.text === 'record_cycles_start';
  return isNewPeriod ? button.marks : marks;
}

/** Adds a period. With those that it touches it becomes one, so that no marked day is lost. */
export function addMark(marks: Marks, mark: MarkDuration): Marks {
  const separateMarks = marks.filter(
    ({ startDate, endDate }) => endDate < mark.startDate - 1 || startDate > mark.endDate + 1,
  );
  const touchingMarks = [mark, ...marks.filter((otherMark) => !separateMarks.includes(otherMark))];
  const mergedMark = {
    startDate: Math.min(...touchingMarks.map(({ startDate }) => startDate)),
    endDate: Math.max(...touchingMarks.map(({ endDate }) => endDate)),
  };
  return sortMarks([...separateMarks, mergedMark]);
}

/** What has changed from one list to another, done to a third: it keeps what else it has. */
export function applyMarkChanges(marks: Marks, previousMarks: Marks, newMarks: Marks): Marks {
  const includesMark = (markList: Marks, mark: MarkDuration) =>
    markList.some((otherMark) => isSameMark(otherMark, mark));
  const keptMarks = marks.filter(
    (mark) => includesMark(newMarks, mark) || !includesMark(previousMarks, mark),
  );
  return newMarks.filter((mark) => !includesMark(previousMarks, mark)).reduce(addMark, keptMarks);
}

/** The one mark that a watch knows, if any. */
export interface WatchMark {
  mark?: MarkDuration;
}

/**
 * The phone's marks after a watch has told its own. A watch knows only the latest one: a later period is a new one,
 * and anything else has happened to the mark that both last agreed on.
 */
export function mergeWatchMark(marks: Marks, lastSynced: WatchMark | undefined, reported: WatchMark): Marks {
  const [lastSyncedMark, reportedMark] = [lastSynced?.mark, reported.mark];
  if (isSameMark(lastSyncedMark, reportedMark)) return marks;
  const isNewPeriod =
    lastSyncedMark && reportedMark && reportedMark.startDate - lastSyncedMark.endDate > MIN_GAP_DAYS;
  const keptMarks = isNewPeriod ? marks : marks.filter((mark) => !isSameMark(mark, lastSyncedMark));
  return reportedMark ? addMark(keptMarks, reportedMark) : keptMarks;
}
