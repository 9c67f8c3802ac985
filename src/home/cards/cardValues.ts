import { _onNumberWithCommas } from '../../platform/texts';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import type { IllustrationSlot } from '../../stats/daySlots';
import { getLoadLevel } from '../../stats/trainingLoad/trainingLevels';
import type { HomeExerciseData } from '../homeState';

/** The sports that cover ground. */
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

/** The number of the distance line; none for a workout that went nowhere. */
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

/** Where an hour's heart rates stand on the chart, as shares of its height; none for an hour without a range. */
export function getHeartRateBar({ minValue, maxValue }: IllustrationSlot) {
  const bottom = Math.max(minValue, MIN_CHART_HEART_RATE);
  const height =
    (Math.min(maxValue, MAX_CHART_HEART_RATE) - bottom) / (MAX_CHART_HEART_RATE - MIN_CHART_HEART_RATE);
  if (height <= 0) return undefined;
  return { height, bottom: (bottom - MIN_CHART_HEART_RATE) / (MAX_CHART_HEART_RATE - MIN_CHART_HEART_RATE) };
}

/** The filled share of the bar for the score of seven days, in thousandths of a point; 100 points fill it. */
export function getVitalityProgress(score: number | undefined): number {
  if (!score) return 0;
  const progress = score / 100_000;
  return progress >= 0.01 ? Math.min(progress, 1) : 0.05;
}

/** That score in points. */
export const formatVitalityPoints = (score: number | undefined): string =>
  score === undefined ? '' : String(score / 1000);

/** How many of the four marks a training load lights. */
export function getTrainingLoadLevel(trainingLoad = 0): number {
  return trainingLoad > 0 ? 1 + getLoadLevel(trainingLoad) : 0;
}
