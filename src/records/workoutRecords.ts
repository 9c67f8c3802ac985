import type { LoginInfo } from '../cloud/loginInfo';
import { translated } from '../i18n/lookup';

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
  total: Totals;
  data: MotionRecordingItem[];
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
    exerciseType: translated(type),
    sportType: type,
    index: item.index,
    exerciseTimeDate: startTime,
    exerciseMonthday: startTime.slice(5, 10),
    exerciseValue: distance / 1000,
    exerciseSpendTime: item.duration,
    exerciseKcal: item.calories,
    identifier: item.id,
    movementTrack: item.movementTrack,
  };
}

const sum = (one: Totals, other: Totals): Totals => ({
  totalDistance: one.totalDistance + other.totalDistance,
  totalCount: one.totalCount + other.totalCount,
  totalCalories: one.totalCalories + other.totalCalories,
});

/** The months with those of another page behind them. A month that the page goes on with grows. */
export function withPage(
  sections: readonly ExerciseHistorySection[],
  page: readonly MotionRecordingMonth[],
  sport: string,
): ExerciseHistorySection[] {
  const merged = [...sections];
  for (const { date, total, data } of page.filter((month) => month.data.length > 0)) {
    const last = merged.at(-1);
    const rows = data.map(rowOf);
    if (last?.timeData === date) {
      merged[merged.length - 1] = {
        ...last,
        totalData: sum(last.totalData, total),
        data: [...last.data, ...rows],
      };
    } else merged.push({ key: sport + merged.length, timeData: date, totalData: total, data: rows });
  }
  return merged;
}
