import { getList } from '../cloud/callCloud';
import type { LoginInfo } from '../cloud/loginInfo';
import { toNumber } from '../cloud/toNumber';
import { translateIfKey } from '../i18n/lookup';
import { exactSum } from './distances';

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

const isText = (value: unknown) => typeof value === 'string';

/** A page of the list. The cloud may have left out the start of a workout: nobody can say where that one belongs. */
export function monthsIn(page: { list?: MotionRecordingMonth[] } | undefined): MotionRecordingMonth[] {
  return getList(page)
    .filter(({ date, data }) => isText(date) && Array.isArray(data))
    .map((month) => ({ ...month, data: month.data.filter(({ startTime }) => isText(startTime)) }));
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

function rowOf({ type, startTime, distance, ...item }: MotionRecordingItem): ExerciseHistoryItem {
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

const nothing: Totals = { totalDistance: 0, totalCount: 0, totalCalories: 0 };

const sum = (one: Totals, other: Totals): Totals => ({
  totalDistance: toNumber(one.totalDistance) + toNumber(other.totalDistance),
  totalCount: toNumber(one.totalCount) + toNumber(other.totalCount),
  totalCalories: toNumber(one.totalCalories) + toNumber(other.totalCalories),
});

const totalsOf = (rows: readonly ExerciseHistoryItem[]): Totals =>
  rows.reduce(
    (total, { exerciseValue: totalDistance, exerciseKcal: totalCalories }) =>
      sum(total, { totalDistance, totalCalories, totalCount: 1 }),
    nothing,
  );

const exactly = (total: Totals, rows: readonly ExerciseHistoryItem[]): Totals => ({
  ...total,
  totalDistance: exactSum(
    toNumber(total.totalDistance),
    rows.map(({ exerciseValue }) => exerciseValue),
  ),
});

export const countOf = (sections: readonly { data: readonly unknown[] }[]) =>
  sections.reduce((count, { data }) => count + data.length, 0);

const newSection = (key: string, timeData: string): ExerciseHistorySection => ({
  key,
  timeData,
  totalData: nothing,
  data: [],
});

/** Picks the workouts of a month that aren't listed yet. */
function notListed(sections: readonly ExerciseHistorySection[]) {
  const listed = new Set(sections.flatMap(({ data }) => data.map(({ identifier }) => identifier)));
  return ({ data }: MotionRecordingMonth) => data.filter(({ id }) => !listed.has(id)).map(rowOf);
}

/**
 * The months with those of the next page behind them. A month that the page goes on with grows. What the page has in
 * common with those before it stays as it is.
 */
export function withPage(
  sections: readonly ExerciseHistorySection[],
  page: readonly MotionRecordingMonth[],
  sport: string,
): ExerciseHistorySection[] {
  const merged = [...sections];
  const pick = notListed(sections);
  for (const month of page) {
    const rows = pick(month);
    if (rows.length === 0) continue;
    const place = merged.at(-1)?.timeData === month.date ? merged.length - 1 : merged.length;
    const section = merged[place] ?? newSection(sport + place, month.date);
    const isWhole = rows.length === month.data.length;
    const total = isWhole && month.total ? exactly(month.total, rows) : totalsOf(rows);
    merged[place] = {
      ...section,
      totalData: sum(section.totalData, total),
      data: [...section.data, ...rows],
    };
  }
  return merged;
}

/** The months with what has come to an earlier page since it was read: each workout in its place, the newest first. */
export function withNews(
  sections: readonly ExerciseHistorySection[],
  page: readonly MotionRecordingMonth[],
  sport: string,
): ExerciseHistorySection[] {
  const merged = [...sections];
  const pick = notListed(sections);
  for (const month of page) {
    const rows = pick(month);
    if (rows.length === 0) continue;
    const older = merged.findIndex(({ timeData }) => timeData <= month.date);
    const place = older < 0 ? merged.length : older;
    const there = merged[place];
    const isThere = there?.timeData === month.date;
    const section = isThere ? there : newSection(sport + merged.length, month.date);
    merged.splice(place, isThere ? 1 : 0, {
      ...section,
      totalData: sum(section.totalData, totalsOf(rows)),
      data: [...section.data, ...rows].sort((one, other) =>
        other.exerciseTimeDate.localeCompare(one.exerciseTimeDate),
      ),
    });
  }
  return merged;
}
