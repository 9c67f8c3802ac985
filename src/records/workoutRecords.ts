import { getList } from '../cloud/callCloud';
import type { LoginInfo } from '../cloud/loginInfo';
import { toNumber } from '../cloud/toNumber';
import { translateIfKey } from '../i18n/lookup';
import { getExactSum } from './workoutFormats';

/** A workout as the cloud lists it. */
export interface MotionRecordingItem {
  /** The sport's key. */
  type: string;
  index: number;
  /** YYYY-MM-DD HH:mm:ss */
  startTime: string;
  /** Metres. */
  distance: number;
  duration: string;
  calories: number;
  id: number | string;
  /** Where its track lies; empty without one. */
  movementTrack?: string;
}

interface Totals {
  /** Kilometres. */
  totalDistance: number;
  totalCount: number;
  totalCalories: number;
}

export interface MotionRecordingMonth {
  /** YYYY-MM */
  date: string;
  total?: Totals;
  data: MotionRecordingItem[];
}

const isString = (value: unknown) => typeof value === 'string';

/** A page of the list. The cloud may have left out the start of a workout: nobody can say where that one belongs. */
export function getValidMonths(page: { list?: MotionRecordingMonth[] } | undefined): MotionRecordingMonth[] {
  return getList(page)
    .filter(({ date, data }) => isString(date) && Array.isArray(data))
    .map((month) => ({ ...month, data: month.data.filter(({ startTime }) => isString(startTime)) }));
}

/** A row of the list. The detail screens write into it what they learn. */
export interface ExerciseHistoryItem {
  /** The sport's name in the user's language. */
  exerciseType: string;
  sportType: string;
  index: number;
  exerciseTimeDate: string;
  /** MM-DD */
  exerciseMonthday: string;
  /** Kilometres. */
  exerciseValue: number;
  exerciseSpendTime: string;
  exerciseKcal: number;
  identifier: number | string;
  movementTrack?: string;

  exerciseStep?: number;
  /** Kilometres an hour. */
  avgSpeed?: number;
  /** Minutes, an apostrophe and seconds for a kilometre. */
  avgPace?: string | number;
  maxHeartRate?: number;
  minHeartRate?: number;
}

/** All workouts of a month. */
export interface ExerciseHistorySection {
  key: string;
  timeData: string;
  totalData: Totals;
  data: ExerciseHistoryItem[];
}

export interface WorkoutDetailParams {
  /** The list's own row, alone. */
  exerciseHistoryData: [ExerciseHistoryItem];
  loginInfo?: LoginInfo;
  sportType: string;
  connectedMac: string;
}

function createWorkoutRow({ type, startTime, distance, ...item }: MotionRecordingItem): ExerciseHistoryItem {
  return {
    exerciseType: translateIfKey(type),
    sportType: type,
    index: item.index,
    exerciseTimeDate: startTime,
    exerciseMonthday: startTime.slice(5, 10),
    exerciseValue: toNumber(distance) / 1000,
    exerciseSpendTime: String(item.duration ?? ''),
    exerciseKcal: toNumber(item.calories),
    identifier: item.id,
    movementTrack: item.movementTrack,
  };
}

const emptyTotals: Totals = { totalDistance: 0, totalCount: 0, totalCalories: 0 };

const addTotals = (first: Totals, second: Totals): Totals => ({
  totalDistance: toNumber(first.totalDistance) + toNumber(second.totalDistance),
  totalCount: toNumber(first.totalCount) + toNumber(second.totalCount),
  totalCalories: toNumber(first.totalCalories) + toNumber(second.totalCalories),
});

const calculateTotals = (rows: readonly ExerciseHistoryItem[]): Totals =>
  rows.reduce(
    (total, { exerciseValue: totalDistance, exerciseKcal: totalCalories }) =>
      addTotals(total, { totalDistance, totalCalories, totalCount: 1 }),
    emptyTotals,
  );

const withExactDistance = (total: Totals, rows: readonly ExerciseHistoryItem[]): Totals => ({
  ...total,
  totalDistance: getExactSum(
    toNumber(total.totalDistance),
    rows.map(({ exerciseValue }) => exerciseValue),
  ),
});

export const countWorkouts = (sections: readonly { data: readonly unknown[] }[]) =>
  sections.reduce((count, { data }) => count + data.length, 0);

const createSection = (key: string, timeData: string): ExerciseHistorySection => ({
  key,
  timeData,
  totalData: emptyTotals,
  data: [],
});

/** Picks the workouts of a month that aren't listed yet. */
function createUnlistedFilter(sections: readonly ExerciseHistorySection[]) {
  const listed = new Set(sections.flatMap(({ data }) => data.map(({ identifier }) => identifier)));
  return ({ data }: MotionRecordingMonth) => data.filter(({ id }) => !listed.has(id)).map(createWorkoutRow);
}

/**
 * The months with those of the next page behind them. A month that the page goes on with grows. What the page has in
 * common with those before it stays as it is.
 */
export function appendPage(
  sections: readonly ExerciseHistorySection[],
  page: readonly MotionRecordingMonth[],
  sport: string,
): ExerciseHistorySection[] {
  const merged = [...sections];
  const pickUnlisted = createUnlistedFilter(sections);
  for (const month of page) {
    const rows = pickUnlisted(month);
    if (rows.length === 0) continue;
    const index = merged.at(-1)?.timeData === month.date ? merged.length - 1 : merged.length;
    const section = merged[index] ?? createSection(sport + index, month.date);
    const isComplete = rows.length === month.data.length;
    const total = isComplete && month.total ? withExactDistance(month.total, rows) : calculateTotals(rows);
    merged[index] = {
      ...section,
      totalData: addTotals(section.totalData, total),
      data: [...section.data, ...rows],
    };
  }
  return merged;
}

/** The months with what has come to an earlier page since it was read: each workout in its place, the newest first. */
export function insertMissedWorkouts(
  sections: readonly ExerciseHistorySection[],
  page: readonly MotionRecordingMonth[],
  sport: string,
): ExerciseHistorySection[] {
  const merged = [...sections];
  const pickUnlisted = createUnlistedFilter(sections);
  for (const month of page) {
    const rows = pickUnlisted(month);
    if (rows.length === 0) continue;
    const olderIndex = merged.findIndex(({ timeData }) => timeData <= month.date);
    const index = olderIndex < 0 ? merged.length : olderIndex;
    const existingSection = merged[index];
    const isExisting = existingSection?.timeData === month.date;
    const section = isExisting ? existingSection : createSection(sport + merged.length, month.date);
    merged.splice(index, isExisting ? 1 : 0, {
      ...section,
      totalData: addTotals(section.totalData, calculateTotals(rows)),
      data: [...section.data, ...rows].sort((first, second) =>
        second.exerciseTimeDate.localeCompare(first.exerciseTimeDate),
      ),
    });
  }
  return merged;
}
