import { getList } from '../cloud/callCloud';
import type { LoginInfo } from '../cloud/loginInfo';
import { toNumber } from '../cloud/toNumber';
import { translateIfKey } from '../i18n/lookup';
import { getExactTotal } from './workoutFormats';

/** A workout in the cloud's list. */
export interface MotionRecordingItem {
  /** Key of the sport. */
  type: string;
  index: number;
  /** YYYY-MM-DD HH:mm:ss */
  startTime: string;
  /** In metres. */
  distance: number;
  duration: string;
  calories: number;
  id: number | string;
  /** Path of the track file. Empty if the workout has none. */
  movementTrack?: string;
}

interface MonthTotals {
  /** In kilometres. */
  totalDistance: number;
  totalCount: number;
  totalCalories: number;
}

export interface MotionRecordingMonth {
  /** YYYY-MM */
  date: string;
  total?: MonthTotals;
  data: MotionRecordingItem[];
}

const isString = (value: unknown) => typeof value === 'string';

/** Returns the months of a page, without workouts whose start time is missing, because they belong to no month. */
export function getValidMonths(page: { list?: MotionRecordingMonth[] } | undefined): MotionRecordingMonth[] {
  return getList(page)
    .filter(({ date, data }) => isString(date) && Array.isArray(data))
    .map((month) => ({ ...month, data: month.data.filter(({ startTime }) => isString(startTime)) }));
}

/** A row of the list. The detail screens update it with more precise values. */
export interface ExerciseHistoryItem {
  /** Name of the sport in the user's language. */
  exerciseType: string;
  sportType: string;
  index: number;
  /** Start time, as YYYY-MM-DD HH:mm:ss. */
  exerciseTimeDate: string;
  /** MM-DD */
  exerciseMonthday: string;
  /** In kilometres. */
  exerciseValue: number;
  /** Duration, as HH:mm:ss. */
  exerciseSpendTime: string;
  exerciseKcal: number;
  identifier: number | string;
  movementTrack?: string;

  exerciseStep?: number;
  /** In kilometres per hour. */
  avgSpeed?: number;
  /** Time per kilometre, e.g. "5'30". */
  avgPace?: string | number;
  maxHeartRate?: number;
  minHeartRate?: number;
}

/** A month with its workouts. */
export interface ExerciseHistorySection {
  key: string;
  /** Month, as YYYY-MM. */
  timeData: string;
  totalData: MonthTotals;
  data: ExerciseHistoryItem[];
}

export interface WorkoutDetailParams {
  /** The row from the list. There is always exactly one. */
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

const emptyTotals: MonthTotals = { totalDistance: 0, totalCount: 0, totalCalories: 0 };

const addTotals = (first: MonthTotals, second: MonthTotals): MonthTotals => ({
  totalDistance: toNumber(first.totalDistance) + toNumber(second.totalDistance),
  totalCount: toNumber(first.totalCount) + toNumber(second.totalCount),
  totalCalories: toNumber(first.totalCalories) + toNumber(second.totalCalories),
});

const calculateTotals = (rows: readonly ExerciseHistoryItem[]): MonthTotals =>
  rows.reduce(
    (total, { exerciseValue: totalDistance, exerciseKcal: totalCalories }) =>
      addTotals(total, { totalDistance, totalCalories, totalCount: 1 }),
    emptyTotals,
  );

const withExactDistance = (total: MonthTotals, rows: readonly ExerciseHistoryItem[]): MonthTotals => ({
  ...total,
  totalDistance: getExactTotal(
    toNumber(total.totalDistance),
    rows.map(({ exerciseValue }) => exerciseValue),
  ),
});

const getWorkoutIds = (sections: readonly ExerciseHistorySection[]) =>
  new Set(sections.flatMap(({ data }) => data.map(({ identifier }) => identifier)));

/** Returns whether a page has a workout that is already listed. */
export function repeatsWorkout(
  sections: readonly ExerciseHistorySection[],
  page: readonly MotionRecordingMonth[],
): boolean {
  const listedIds = getWorkoutIds(sections);
  return page.some(({ data }) => data.some(({ id }) => listedIds.has(id)));
}

/**
 * Creates a month without workouts. Its key is the same if the months are loaded again, so that an expanded month stays
 * expanded.
 */
const createSection = (
  timeData: string,
  previousSections: readonly ExerciseHistorySection[],
): ExerciseHistorySection => ({
  key: `${timeData} ${previousSections.filter((section) => section.timeData === timeData).length}`,
  timeData,
  totalData: emptyTotals,
  data: [],
});

/**
 * Adds the next page to the months. Its first month may continue the last one. Workouts that are already listed stay as
 * they are.
 */
export function appendPage(
  sections: readonly ExerciseHistorySection[],
  page: readonly MotionRecordingMonth[],
): ExerciseHistorySection[] {
  const mergedSections = [...sections];
  const listedIds = getWorkoutIds(sections);
  for (const month of page) {
    const rows = month.data.filter(({ id }) => !listedIds.has(id)).map(createWorkoutRow);
    if (rows.length === 0) continue;
    const index =
      mergedSections.at(-1)?.timeData === month.date ? mergedSections.length - 1 : mergedSections.length;
    const section = mergedSections[index] ?? createSection(month.date, mergedSections);
    const isComplete = rows.length === month.data.length;
    const total = isComplete && month.total ? withExactDistance(month.total, rows) : calculateTotals(rows);
    mergedSections[index] = {
      ...section,
      totalData: addTotals(section.totalData, total),
      data: [...section.data, ...rows],
    };
  }
  return mergedSections;
}
