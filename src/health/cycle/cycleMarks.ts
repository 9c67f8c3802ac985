import type { TranslationKey } from '../../i18n/registers';
import { type EpochDay, getCurrentEpochDay } from './epochDays';

/** A period that the user has marked, with its first and last day. */
export interface MarkDuration {
  startDate: EpochDay;
  endDate: EpochDay;
}

/** Sorted by date. Marks never overlap or touch. */
export type CycleMarks = readonly MarkDuration[];

/** Periods are separated by at least this many unmarked days. Days that are closer belong to the same period. */
const MIN_GAP_DAYS = 5;

export const isInMark = ({ startDate, endDate }: MarkDuration, day: EpochDay) =>
  startDate <= day && day <= endDate;

const isSameMark = (first: MarkDuration | undefined, second: MarkDuration | undefined) =>
  first?.startDate === second?.startDate && first?.endDate === second?.endDate;

export const sortMarks = (marks: CycleMarks): CycleMarks =>
  [...marks].sort((first, second) => first.startDate - second.startDate);

interface MarkButton {
  textKey: Extract<TranslationKey, 'record_cycles_start' | 'record_cycles_end' | 'imagePiker_cancel'>;
  /** The marks after the user has tapped the button. */
  marksAfterPress: CycleMarks;
}

/** Returns the text of the button below the calendar for a day, and the marks after a tap on it. */
export function getMarkButton(day: EpochDay, marks: CycleMarks, periodLength: number): MarkButton {
  const currentMark = marks.findLast(({ startDate }) => startDate <= day);
  const nextMark = marks.find(({ startDate }) => startDate > day);
  const replaceMarks = (replacedMarks: CycleMarks, ...newMarks: CycleMarks) =>
    sortMarks([...marks.filter((mark) => !replacedMarks.includes(mark)), ...newMarks]);

  if (currentMark && isInMark(currentMark, day)) {
    if (day === currentMark.startDate)
      return { textKey: 'imagePiker_cancel', marksAfterPress: replaceMarks([currentMark]) };
    if (day === currentMark.endDate) {
      const shortenedMark = { ...currentMark, endDate: day - 1 };
      return { textKey: 'imagePiker_cancel', marksAfterPress: replaceMarks([currentMark], shortenedMark) };
    }
    const endedMark = { ...currentMark, endDate: day };
    return { textKey: 'record_cycles_end', marksAfterPress: replaceMarks([currentMark], endedMark) };
  }

  const daysToNext = nextMark ? nextMark.startDate - day : Number.POSITIVE_INFINITY;
  if (currentMark && day - currentMark.endDate <= MIN_GAP_DAYS) {
    const marksAfterPress =
      nextMark && daysToNext <= MIN_GAP_DAYS
        ? replaceMarks([currentMark, nextMark], { ...currentMark, endDate: nextMark.endDate })
        : replaceMarks([currentMark], { ...currentMark, endDate: day });
    return { textKey: 'record_cycles_end', marksAfterPress };
  }

  const marksAfterPress =
    nextMark && daysToNext - periodLength < MIN_GAP_DAYS
      ? replaceMarks([nextMark], { ...nextMark, startDate: day })
      : replaceMarks([], { startDate: day, endDate: day + periodLength - 1 });
  return { textKey: 'record_cycles_start', marksAfterPress };
}

/**
 * Returns the change that a tap on the button of `getMarkButton` makes to the current marks, which may be newer than
 * the shown ones. If the watch has changed the mark of this day meanwhile, nothing happens, because the button showed
 * something else.
 */
export function createMarkToggle(
  day: EpochDay,
  shownMarks: CycleMarks,
  periodLength: number,
): (marks: CycleMarks) => CycleMarks {
  const findMark = (marks: CycleMarks) => marks.find((mark) => isInMark(mark, day));
  const shownMark = findMark(shownMarks);
  return (marks) =>
    isSameMark(findMark(marks), shownMark) ? getMarkButton(day, marks, periodLength).marksAfterPress : marks;
}

/**
 * Adds the latest period that the user has entered in the setup. Changes nothing if there are no marks yet: the
 * prediction is then based on the entered day alone.
 */
export function addLatestPeriod(marks: CycleMarks, day: EpochDay, periodLength: number): CycleMarks {
  const button = getMarkButton(day, marks, periodLength);
  const isNewPeriod =
    marks.length > 0 && day <= getCurrentEpochDay() && button.textKey === 'record_cycles_start';
  return isNewPeriod ? button.marksAfterPress : marks;
}

/** Adds a period, and merges it with those that it touches, so that no marked day is lost. */
export function addMark(marks: CycleMarks, mark: MarkDuration): CycleMarks {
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

/** The only mark that a watch stores: the latest one. */
interface WatchMark {
  mark?: MarkDuration;
}

/**
 * Merges the mark that a watch reports into the phone's marks. If it is a later period, it is added. Any other
 * difference means that the last synced mark was changed or removed on the watch.
 */
export function mergeWatchMark(
  marks: CycleMarks,
  lastSyncedState: WatchMark | undefined,
  reportedState: WatchMark,
): CycleMarks {
  const [lastSyncedMark, reportedMark] = [lastSyncedState?.mark, reportedState.mark];
  if (isSameMark(lastSyncedMark, reportedMark)) return marks;
  const isNewPeriod =
    lastSyncedMark && reportedMark && reportedMark.startDate - lastSyncedMark.endDate > MIN_GAP_DAYS;
  const keptMarks = isNewPeriod ? marks : marks.filter((mark) => !isSameMark(mark, lastSyncedMark));
  return reportedMark ? addMark(keptMarks, reportedMark) : keptMarks;
}
