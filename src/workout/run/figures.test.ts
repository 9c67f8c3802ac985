/*
 * Checks the formulas for distance and calories against worked values, with and without a known
 * body, and then the texts for pace, speed and duration. The texts depend on a shared unit
 * setting, which `inMiles` switches for a single call.
 */
import { DataCache } from '../../platform/DataCache';
import { LengthUnit } from '../../platform/units';
import {
  type Body,
  durationText,
  paceOf,
  paceText,
  rideToCalories,
  speedText,
  stepsToCalories,
  stepsToKm,
  stride,
  UNKNOWN_BODY,
  watchSpeedText,
} from './figures';

/**
 * Takes a function because the unit is read during the conversion. It is restored at once, so
 * later rows of the table are in kilometres again.
 */
function inMiles(text: () => string): string {
  const { unitProps } = DataCache.getInstance();
  jest.replaceProperty(unitProps, 'lengthUnitType', LengthUnit.IN_MI);
  const read = text();
  jest.restoreAllMocks();
  return read;
}

const man: Body = { gender: 0, height: 170, weight: 70 };

// Without a height, a step counts as 0.6 m, and without a weight, 50 kg are assumed: a stranger's
// ride of 10 km gives 0.6042 * 10 * 50 = 302.1.
it.each([
  ['the stride of a man', stride(man), 70.08],
  ['the stride of a woman', stride({ ...man, gender: 1 }), 67.28],
  ['his way', stepsToKm(10_000, man), 7.01],
  ['the way of a stranger', stepsToKm(1000, UNKNOWN_BODY), 0.6],
  ['the calories of a stranger', stepsToCalories(1000, UNKNOWN_BODY), 31.08],
  ['his calories', stepsToCalories(10_000, man), 402.93],
  ['the calories of his ride', rideToCalories(10, man), 422.94],
  ["the calories of a stranger's ride", rideToCalories(10, UNKNOWN_BODY), 302.1],
])('%s', (_, value, expected) => {
  expect(value).toBeCloseTo(expected, 2);
});

// Minutes of a pace never turn into hours, so 3725 seconds read 62'05''. Without a distance there
// is no pace, and the text is '0'.
it.each([
  [paceText(paceOf(1, 330)), `5'30"`],
  [paceText(paceOf(2, 720)), `6'00"`],
  [paceText(paceOf(0, 330)), '0'],
  [inMiles(() => paceText(paceOf(1, 330))), `8'51"`],
  [inMiles(() => speedText(20, 3600)), '12.43'],
  [inMiles(() => watchSpeedText(330, true)), `08'51''`],
  [inMiles(() => watchSpeedText(20_000, false)), '12.43'],
  [watchSpeedText(330, true), `05'30''`],
  [watchSpeedText(3725, true), `62'05''`],
  [watchSpeedText(12_345, false), '12.345'],
  [durationText(59), '00:00:59'],
  [durationText(360_000), '100:00:00'],
])('writes %s', (text, expected) => {
  expect(text).toBe(expected);
});
