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

export const isSameMark = (first: MarkDuration | undefined, second: MarkDuration | undefined) =>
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
  const earlierMarks = marks.filter(({ startDate }) => startDate <= day);
  const laterMarks = marks.slice(earlierMarks.length);
  const currentMark = earlierMarks.pop();
  const nextMark = laterMarks[0];
  const replaceCurrentMark = (...newMarks: CycleMarks) => [...earlierMarks, ...newMarks, ...laterMarks];

  if (currentMark && isInMark(currentMark, day)) {
    if (day === currentMark.startDate)
      return { textKey: 'imagePiker_cancel', marksAfterPress: replaceCurrentMark() };
    if (day === currentMark.endDate) {
      return {
        textKey: 'imagePiker_cancel',
        marksAfterPress: replaceCurrentMark({ ...currentMark, endDate: day - 1 }),
      };
    }
    return {
      textKey: 'record_cycles_end',
      marksAfterPress: replaceCurrentMark({ ...currentMark, endDate: day }),
    };
  }

  const daysToNext = nextMark ? nextMark.startDate - day : Number.POSITIVE_INFINITY;
  if (currentMark && day - currentMark.endDate <= MIN_GAP_DAYS) {
    const isCloseToNext = nextMark && daysToNext <= MIN_GAP_DAYS;
    if (!isCloseToNext)
      return {
        textKey: 'record_cycles_end',
        marksAfterPress: replaceCurrentMark({ ...currentMark, endDate: day }),
      };
    const mergedMark = { ...currentMark, endDate: nextMark.endDate };
    return {
      textKey: 'record_cycles_end',
      marksAfterPress: [...earlierMarks, mergedMark, ...laterMarks.slice(1)],
    };
  }

  const keptMarks = currentMark ? [...earlierMarks, currentMark] : earlierMarks;
  const newMarks =
    nextMark && daysToNext - periodLength < MIN_GAP_DAYS
      ? [{ ...nextMark, startDate: day }, ...laterMarks.slice(1)]
      : [{ startDate: day, endDate: day + periodLength - 1 }, ...laterMarks];
  return { textKey: 'record_cycles_start', marksAfterPress: [...keptMarks, ...newMarks] };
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

/** Applies the difference between `previousMarks` and `newMarks` to other marks, and keeps the rest of them. */
export function applyMarkChanges(
  marks: CycleMarks,
  previousMarks: CycleMarks,
  newMarks: CycleMarks,
): CycleMarks {
  const includesMark = (markList: CycleMarks, mark: MarkDuration) =>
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
