import { toNumber } from '../../cloud/toNumber';
import { SportTypeKey } from '../../device/sportTypes';
import type { ChartInterval } from '../../stats/chart/chartLabels';
import { PACE_SPORTS } from '../distanceSports';

interface PeriodEntry {
  index: number;
  startTime: string;
  /** In metres. */
  distance: number;
  calories: number;
}

export interface MotionStatisticData {
  sport?: PeriodEntry[];
  total?: {
    /** In kilometres. */
    totalDistance?: number;
    totalCalories?: number;
    totalSteps?: number;
    totalDuration?: string;
    totalAvgHeartRate?: number;
    totalCount?: number;
    totalAvgSpeed?: string | number;
  };
}

export interface ExerciseStatistics {
  /** Whether the headline and the bars are in kilometres. Otherwise they are in calories. */
  hasDistances: boolean;
  headlineValue: number;
  bars: (ChartInterval & { startTime: string; value: number })[];
  total: NonNullable<MotionStatisticData['total']>;
}

/**
 * Whether the statistics of a sport are in kilometres. They are in calories for cycling and for sports without a
 * distance.
 */
const hasDistanceStatistics = (sport: string) =>
  sport === SportTypeKey.all || sport === SportTypeKey.mountaineering || PACE_SPORTS.includes(sport);

/** Converts the cloud's data. Returns undefined for a period without workouts. */
export function createExerciseStatistics(
  data: MotionStatisticData | undefined,
  sport: string,
): ExerciseStatistics | undefined {
  const { sport: entries = [], total } = data ?? {};
  if (!total || entries.length === 0) return undefined;
  const hasDistances = hasDistanceStatistics(sport);
  return {
    hasDistances,
    headlineValue: toNumber(hasDistances ? total.totalDistance : total.totalCalories),
    bars: entries.map(({ index, startTime, distance, calories }) => ({
      index,
      startTime,
      value: hasDistances ? toNumber(distance) / 1000 : toNumber(calories),
    })),
    total,
  };
}
