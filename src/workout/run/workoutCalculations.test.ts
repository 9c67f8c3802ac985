/*
 * Checks the body-based estimates, the texts for pace, speed and duration, and the progress
 * towards a target. The cases are tables whose values are mostly computed while the file loads,
 * before the first test runs.
 */
import { DataCache } from '../../platform/DataCache';
import { LengthUnit } from '../../platform/units';
import { SetTargetType } from '../SetTargetType';
import { DEFAULT_TARGET } from '../target/targetStorage';
import { getTargetProgress } from './view/getTargetProgress';
import {
  type BodyMeasurements,
  cyclingKmToCalories,
  formatAverageSpeed,
  formatDuration,
  formatPace,
  formatSpeed,
  formatWatchSpeed,
  getPace,
  getStepLengthCm,
  stepsToCalories,
  stepsToKm,
  UNKNOWN_BODY_MEASUREMENTS,
} from './workoutCalculations';

/**
 * Takes a callback because the unit must be replaced before the formatting happens. The unit is
 * restored here and not in a hook after each test, because the table rows are evaluated one after
 * another at load time: otherwise the rows below would be in miles too.
 */
function formatInMiles(format: () => string): string {
  const { unitProps } = DataCache.getInstance();
  jest.replaceProperty(unitProps, 'lengthUnitType', LengthUnit.IN_MI);
  const text = format();
  jest.restoreAllMocks();
  return text;
}

const man: BodyMeasurements = { gender: 0, height: 170, weight: 70 };

it.each([
  ["a man's step length", getStepLengthCm(man), 70.08],
  ["a woman's step length", getStepLengthCm({ ...man, gender: 1 }), 67.28],
  ["a man's distance", stepsToKm(10_000, man), 7.01],
  ['the distance without body measurements', stepsToKm(1000, UNKNOWN_BODY_MEASUREMENTS), 0.6],
  ['the calories without body measurements', stepsToCalories(1000, UNKNOWN_BODY_MEASUREMENTS), 31.08],
  ["a man's calories", stepsToCalories(10_000, man), 402.93],
  ["a man's calories on a bike", cyclingKmToCalories(10, man), 422.94],
  [
    'the calories on a bike without body measurements',
    cyclingKmToCalories(10, UNKNOWN_BODY_MEASUREMENTS),
    302.1,
  ],
])('calculates %s', (_, value, expected) => {
  // Two digits allow a difference below 0.005. The man's step, for example, is (0.71672 - 1.4365 +
  // 1.132) * 170 = 70.077, which passes as 70.08.
  expect(value).toBeCloseTo(expected, 2);
});

// The rows with 0.0099 and 0.01 km sit on either side of `MIN_DISTANCE_KM`. At the limit itself a
// pace is shown: 30 s / 0.01 km = 3000 s, or 50 minutes.
it.each([
  [formatPace(getPace(1, 330)), `5'30"`],
  [formatPace(getPace(2, 720)), `6'00"`],
  [formatPace(getPace(0, 330)), '0'],
  [formatAverageSpeed('walk', 0.0099, 30), '0'],
  [formatAverageSpeed('walk', 0.01, 30), `50'00"`],
  [formatInMiles(() => formatPace(getPace(1, 330))), `8'51"`],
  [formatInMiles(() => formatSpeed(20, 3600)), '12.43'],
  [formatInMiles(() => formatWatchSpeed(330, true)), `08'51''`],
  [formatInMiles(() => formatWatchSpeed(20_000, false)), '12.43'],
  [formatWatchSpeed(330, true), `05'30''`],
  [formatWatchSpeed(3725, true), `62'05''`],
  [formatWatchSpeed(12_345, false), '12.345'],
  [formatDuration(59), '00:00:59'],
  [formatDuration(360_000), '100:00:00'],
])('formats pace, speed and duration: %s', (text, expected) => {
  expect(text).toBe(expected);
});

it.each([
  [SetTargetType.distanceTarget, { distanceValue: '10.0' }, 30],
  [SetTargetType.distanceTarget, { distanceValue: '2.0' }, 100],
  [SetTargetType.timeTarget, { timValue: '2.0' }, 25],
  [SetTargetType.caloryTarget, { caloryValue: '1,000' }, 50],
])('calculates the progress towards a target of type %i: %j', (topSelectType, value, expectedPercent) => {
  // Half an hour is 25% of the time target, so '2.0' counts as hours. The 3 km exceed the target
  // of 2 km, where progress stops at 100.
  const measuredValues = { distanceKm: 3, sportTimes: 1800, calory: 500 };
  expect(getTargetProgress({ ...DEFAULT_TARGET, topSelectType, ...value }, measuredValues)).toBe(
    expectedPercent,
  );
});
