import { getList } from '../cloud/callCloud';
import type { LoginInfo } from '../cloud/loginInfo';
import { toNumber } from '../cloud/toNumber';
import { translateIfKey } from '../i18n/lookup';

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
  /** The sums of these workouts. */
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

const calculateTotals = (rows: readonly ExerciseHistoryItem[]): MonthTotals => ({
  totalDistance: rows.reduce((sum, { exerciseValue }) => sum + exerciseValue, 0),
  totalCount: rows.length,
  totalCalories: rows.reduce((sum, { exerciseKcal }) => sum + exerciseKcal, 0),
});

const addTotals = (first: MonthTotals | undefined, second: MonthTotals): MonthTotals => ({
  totalDistance: toNumber(first?.totalDistance) + toNumber(second.totalDistance),
  totalCount: toNumber(first?.totalCount) + toNumber(second.totalCount),
  totalCalories: toNumber(first?.totalCalories) + toNumber(second.totalCalories),
});

/**
 * Adds the next page to the months. Its first month may continue the last one. If a new workout has been uploaded since
 * the previous page was loaded, the next page repeats a workout, which is left out.
 */
export function appendPage(
  sections: readonly ExerciseHistorySection[],
  page: readonly MotionRecordingMonth[],
): ExerciseHistorySection[] {
  const mergedSections = [...sections];
  const listedIds = new Set(sections.flatMap(({ data }) => data.map(({ identifier }) => identifier)));
  for (const { date, data, total } of page) {
    const newRows = data.filter(({ id }) => !listedIds.has(id)).map(createWorkoutRow);
    if (newRows.length === 0) continue;
    const lastMonth = mergedSections.at(-1)?.timeData === date ? mergedSections.pop() : undefined;
    const isComplete = newRows.length === data.length;
    mergedSections.push({
      key: `${date} ${mergedSections.length}`,
      timeData: date,
      totalData: addTotals(lastMonth?.totalData, isComplete && total ? total : calculateTotals(newRows)),
      data: [...(lastMonth?.data ?? []), ...newRows],
    });
  }
  return mergedSections;
}
