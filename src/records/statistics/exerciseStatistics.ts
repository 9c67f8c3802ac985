/*
 * Derives a headline and bars from the cloud's statistics for one sport, in kilometres or in
 * calories depending on that sport. The totals pass through unchanged beside them. In kilometres
 * the headline is the sum of the entries where that agrees with the cloud's rounded total.
 */
import { toNumber } from '../../cloud/toNumber';
import { SportTypeKey } from '../../device/sportTypes';
import type { ChartInterval } from '../../stats/chart/chartLabels';
import { PACE_SPORTS } from '../distanceSports';
import { getExactSum } from '../workoutFormats';

interface PeriodEntry {
  index: number;
  startTime: string;
  /** Metres. */
  distance: number;
  calories: number;
}

export interface MotionStatisticData {
  sport?: PeriodEntry[];
  total?: {
    /** Kilometres. */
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
  /** What the bars and the headline tell: kilometres, or else calories. */
  isInKilometres: boolean;
  /**
   * In the same unit as the bars, but calories come straight from the total and are not summed
   * from the entries.
   */
  headline: number;
  bars: (ChartInterval & { startTime: string; value: number })[];
  total: NonNullable<MotionStatisticData['total']>;
}

/** Cyclists see what they burned, as those do who stay in one place. */
const usesKilometres = (sport: string) =>
  sport === SportTypeKey.all || sport === SportTypeKey.mountaineering || PACE_SPORTS.includes(sport);

/** Nothing for a period without workouts. */
export function createExerciseStatistics(
  data: MotionStatisticData | undefined,
  sport: string,
): ExerciseStatistics | undefined {
  const { sport: entries = [], total } = data ?? {};
  // Totals alone are not enough: without entries there are no figures, even if the cloud sent a
  // total.
  if (!total || entries.length === 0) return undefined;
  const isInKilometres = usesKilometres(sport);
  const kilometres = entries.map(({ distance }) => toNumber(distance) / 1000);
  // Two entries of 3,333 metres add up to 6.666. A total of 6.67 is less than 0.01 away, so the
  // headline becomes 6.666. Were the total 7, it would stay 7, as the entries don't explain it.
  return {
    isInKilometres,
    headline: isInKilometres
      ? getExactSum(toNumber(total.totalDistance), kilometres)
      : toNumber(total.totalCalories),
    bars: entries.map(({ index, startTime, distance, calories }) => ({
      index,
      startTime,
      value: isInKilometres ? toNumber(distance) / 1000 : toNumber(calories),
    })),
    total,
  };
}
