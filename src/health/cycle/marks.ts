import type { TranslationKey } from '../../i18n/registers';
import { type DayNumber, getToday } from './days';

/** A period that the user has marked, with its first and last day. */
export interface MarkDuration {
  startDate: DayNumber;
  endDate: DayNumber;
}

/** Sorted by date. Marks never overlap or touch. */
export type Marks = readonly MarkDuration[];

/** Periods are separated by at least this many unmarked days. Days that are closer belong to the same period. */
const MIN_GAP_DAYS = 5;

export const isInMark = ({ startDate, endDate }: MarkDuration, day: DayNumber) =>
  startDate <= day && day <= endDate;

export const isSameMark = (first: MarkDuration | undefined, second: MarkDuration | undefined) =>
  first?.startDate === second?.startDate && first?.endDate === second?.endDate;

export const sortMarks = (marks: Marks): Marks =>
  [...marks].sort((first, second) => first.startDate - second.startDate);

interface MarkButton {
  text: Extract<TranslationKey, 'record_cycles_start' | 'record_cycles_end' | 'imagePiker_cancel'>;
  /** The marks after the user has tapped the button. */
  marks: Marks;
}

/** Returns the text of the button below the calendar for a day, and the marks after a tap on it. */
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
 * Returns the change that a tap on the button of `getMarkButton` makes to the current marks, which may be newer than
 * the shown ones. If the watch has changed the mark of this day meanwhile, nothing happens, because the button showed
 * something else.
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
 * Adds the latest period that the user has entered in the setup. Changes nothing if there are no marks yet: the
 * prediction is then based on the entered day alone.
 */
export function addLatestPeriod(marks: Marks, day: DayNumber, periodLength: number): Marks {
  const button = getMarkButton(day, marks, periodLength);
  const isNewPeriod = marks.length > 0 && day <= getToday() && button.text === 'record_cycles_start';
  return isNewPeriod ? button.marks : marks;
}

/** Adds a period, and merges it with those that it touches, so that no marked day is lost. */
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

/** Applies the difference between `previousMarks` and `newMarks` to other marks, and keeps the rest of them. */
export function applyMarkChanges(marks: Marks, previousMarks: Marks, newMarks: Marks): Marks {
  const includesMark = (markList: Marks, mark: MarkDuration) =>
    markList.some((otherMark) => isSameMark(otherMark, mark));
  const keptMarks = marks.filter(
    (mark) => includesMark(newMarks, mark) || !includesMark(previousMarks, mark),
  );
  return newMarks.filter((mark) => !includesMark(previousMarks, mark)).reduce(addMark, keptMarks);
}

/** The only mark that a watch stores: the latest one. */
export interface WatchMark {
  mark?: MarkDuration;
}

/**
 * Merges the mark that a watch reports into the phone's marks. If it is a later period, it is added. Any other
 * difference means that the last synced mark was changed or removed on the watch.
 */
export function mergeWatchMark(marks: Marks, lastSynced: WatchMark | undefined, reported: WatchMark): Marks {
  const [lastSyncedMark, reportedMark] = [lastSynced?.mark, reported.mark];
  if (isSameMark(lastSyncedMark, reportedMark)) return marks;
  const isNewPeriod =
    lastSyncedMark && reportedMark && reportedMark.startDate - lastSyncedMark.endDate > MIN_GAP_DAYS;
  const keptMarks = isNewPeriod ? marks : marks.filter((mark) => !isSameMark(mark, lastSyncedMark));
  return reportedMark ? addMark(keptMarks, reportedMark) : keptMarks;
}
