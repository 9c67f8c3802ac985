/*
 * Checks the estimates from body measurements and the texts for pace, speed and duration, in
 * kilometres and in miles.
 */
import { DataCache } from '../../platform/DataCache';
import { LengthUnit } from '../../platform/units';
import {
  type BodyMeasurements,
  cyclingKmToCalories,
  formatDuration,
  formatPace,
  formatSpeed,
  formatWatchSpeed,
  getPace,
  getStepLengthCm,
  stepsToCalories,
  stepsToKm,
  UNKNOWN_BODY,
} from './workoutValues';

/**
 * Formats inside the callback, while the unit is replaced. The unit is put back before returning,
 * since the rows after it in the table expect kilometres.
 */
function formatInMiles(format: () => string): string {
  const { unitProps } = DataCache.getInstance();
  jest.replaceProperty(unitProps, 'lengthUnitType', LengthUnit.IN_MI);
  const text = format();
  jest.restoreAllMocks();
  return text;
}

const man: BodyMeasurements = { gender: 0, height: 170, weight: 70 };

// Without a height or weight the defaults of 0.6 m and 50 kg apply: 1000 * 0.6 * 50 * 1.036 / 1000
// = 31.08.
it.each([
  ['the stride of a man', getStepLengthCm(man), 70.08],
  ['the stride of a woman', getStepLengthCm({ ...man, gender: 1 }), 67.28],
  ['his way', stepsToKm(10_000, man), 7.01],
  ['the way of a stranger', stepsToKm(1000, UNKNOWN_BODY), 0.6],
  ['the calories of a stranger', stepsToCalories(1000, UNKNOWN_BODY), 31.08],
  ['his calories', stepsToCalories(10_000, man), 402.93],
  ['the calories of his ride', cyclingKmToCalories(10, man), 422.94],
  ["the calories of a stranger's ride", cyclingKmToCalories(10, UNKNOWN_BODY), 302.1],
])('%s', (_, value, expected) => {
  expect(value).toBeCloseTo(expected, 2);
});

// The watch sends 20,000 metres per hour, which is 20 km/h or 12.43 mph. Minutes and hours may
// outgrow their usual range: 3725 s become 62 minutes and 5 seconds, and 360,000 s become 100
// hours.
it.each([
  [formatPace(getPace(1, 330)), `5'30"`],
  [formatPace(getPace(2, 720)), `6'00"`],
  [formatPace(getPace(0, 330)), '0'],
  [formatInMiles(() => formatPace(getPace(1, 330))), `8'51"`],
  [formatInMiles(() => formatSpeed(20, 3600)), '12.43'],
  [formatInMiles(() => formatWatchSpeed(330, true)), `08'51''`],
  [formatInMiles(() => formatWatchSpeed(20_000, false)), '12.43'],
  [formatWatchSpeed(330, true), `05'30''`],
  [formatWatchSpeed(3725, true), `62'05''`],
  [formatWatchSpeed(12_345, false), '12.345'],
  [formatDuration(59), '00:00:59'],
  [formatDuration(360_000), '100:00:00'],
])('writes %s', (text, expected) => {
  expect(text).toBe(expected);
});
