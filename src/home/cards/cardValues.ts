import { _onNumberWithCommas } from '../../platform/texts';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import type { IllustrationSlot } from '../../stats/daySlots';
import { getLoadLevelIndex } from '../../stats/trainingLoad/trainingLoadLevels';
import type { HomeExerciseData } from '../homeState';

/** Sports in which the user covers a distance. */
const sportsWithDistance = [
  'outdoor_walking',
  'outdoor_running',
  'indoor_running',
  'mountaineering',
  'outdoor_cycling',
  'indoor_walking',
  'hiking',
  'trail_running',
];

/** Returns the distance as text, or undefined if the workout has none. The card then shows no distance. */
export function formatWorkoutDistance(
  workout: HomeExerciseData | undefined,
  isMetric: boolean,
): string | undefined {
  if (!workout) return '0';
  const { exerciseValue, sportType } = workout;
  if (!exerciseValue) return undefined;
  if (!sportsWithDistance.includes(sportType)) return '0';
  const kilometres = exerciseValue / 1000;
  return _onNumberWithCommas(
    isMetric ? kilometres.toFixed(2) : UnitConvertTool._onConvertKmToMi2Decimal(kilometres),
  );
}

export function getWorkoutMinutes(workout: HomeExerciseData | undefined): number {
  return Math.round((workout?.exerciseSpendTime ?? 0) / 60);
}

const MIN_CHART_HEART_RATE = 40;
const MAX_CHART_HEART_RATE = 180;

/**
 * Returns the height and position of an hour's bar, as fractions of the chart's height. Returns undefined if there is
 * no range to show.
 */
export function getHeartRateBar({ minValue, maxValue }: IllustrationSlot) {
  const lowestHeartRate = Math.max(minValue, MIN_CHART_HEART_RATE);
  const height =
    (Math.min(maxValue, MAX_CHART_HEART_RATE) - lowestHeartRate) /
    (MAX_CHART_HEART_RATE - MIN_CHART_HEART_RATE);
  if (height <= 0) return undefined;
  return {
    height,
    bottom: (lowestHeartRate - MIN_CHART_HEART_RATE) / (MAX_CHART_HEART_RATE - MIN_CHART_HEART_RATE),
  };
}

/**
 * Returns how much of the bar is filled, from 0 to 1. The score is in thousandths of a point, and 100 points fill the
 * bar. Scores below one point fill 5%.
 */
export function getVitalityProgress(score: number | undefined): number {
  if (!score) return 0;
  const progress = score / 100_000;
  return progress >= 0.01 ? Math.min(progress, 1) : 0.05;
}

/** Formats the score in points. */
export const formatVitalityPoints = (score: number | undefined): string =>
  score === undefined ? '' : String(score / 1000);

/** Returns how many of the four pills a training load highlights. */
export function getFilledPillCount(trainingLoad = 0): number {
  return trainingLoad > 0 ? 1 + getLoadLevelIndex(trainingLoad) : 0;
}
