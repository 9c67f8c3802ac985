/*
 * Turns the cloud's answer for one sport and period into the figures that the headline, the chart
 * and the total cards show. The sport decides between kilometres and calories, and the headline
 * and bars both follow that choice. Miles play no part here: the code that draws the figures
 * converts them.
 */
import { toNumber } from '../../cloud/toNumber';
import { SportTypeKey } from '../../device/sportTypes';
import type { ChartPart } from '../../stats/chart/labels';
import { PACE_SPORTS } from '../distanceSports';
import { exactSum } from '../distances';

interface PeriodEntry {
  index: number;
  startTime: string;
  /** Metres. */
  distance: number;
  calories: number;
}

/**
 * Either field may be missing. exerciseFigures needs both, and at least one entry.
 */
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

export interface ExerciseFigures {
  /** What the bars and the headline tell: kilometres, or else calories. */
  isDistance: boolean;
  headline: number;
  /**
   * One for each entry, in the cloud's order; value is in kilometres or calories, as isDistance
   * says.
   */
  bars: (ChartPart & { startTime: string; value: number })[];
  total: NonNullable<MotionStatisticData['total']>;
}

/** Cyclists see what they burned, as those do who stay in one place. */
const isCountedInKilometres = (sport: string) =>
  sport === SportTypeKey.all || sport === SportTypeKey.mountaineering || PACE_SPORTS.includes(sport);

/** Nothing for a period without workouts. */
export function exerciseFigures(
  data: MotionStatisticData | undefined,
  sport: string,
): ExerciseFigures | undefined {
  // Without data both defaults apply, and the next line returns.
  const { sport: entries = [], total } = data ?? {};
  if (!total || entries.length === 0) return undefined;
  const isDistance = isCountedInKilometres(sport);
  // The entries are in metres but totalDistance is in kilometres, so they are converted before
  // exactSum gets both: 5,250 becomes 5.25.
  const kilometres = entries.map(({ distance }) => toNumber(distance) / 1000);
  return {
    isDistance,
    headline: isDistance
      ? exactSum(toNumber(total.totalDistance), kilometres)
      : toNumber(total.totalCalories),
    bars: entries.map(({ index, startTime, distance, calories }) => ({
      index,
      startTime,
      value: isDistance ? toNumber(distance) / 1000 : toNumber(calories),
    })),
    total,
  };
}
