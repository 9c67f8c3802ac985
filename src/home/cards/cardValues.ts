import { _onNumberWithCommas } from '../../platform/texts';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import type { IllustrationSlot } from '../../stats/daySlots';
import { loadLevel } from '../../stats/trainingLoad/trainingLoad';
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
export function workoutDistance(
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

export function workoutMinutes(workout: HomeExerciseData | undefined): number {
  return Math.round((workout?.exerciseSpendTime ?? 0) / 60);
}

const lowestRate = 40;
const highestRate = 180;

/** Where an hour's heart rates stand on the chart, as shares of its height; none for an hour without a range. */
export function heartRateBar({ minValue, maxValue }: IllustrationSlot) {
  const bottom = Math.max(minValue, lowestRate);
  const height = (Math.min(maxValue, highestRate) - bottom) / (highestRate - lowestRate);
  if (height <= 0) return undefined;
  return { height, bottom: (bottom - lowestRate) / (highestRate - lowestRate) };
}

/** The filled share of the bar for the score of seven days, in thousandths of a point; 100 points fill it. */
export function vitalityShare(score: number | undefined): number {
  if (!score) return 0;
  const share = score / 100_000;
  return share >= 0.01 ? Math.min(share, 1) : 0.05;
}

/** That score in points. */
export const vitalityPoints = (score: number | undefined): string =>
  score === undefined ? '' : String(score / 1000);

/** How many of the four marks a training load lights. */
export function trainLoadLevel(load = 0): number {
  return load > 0 ? 1 + loadLevel(load) : 0;
}
