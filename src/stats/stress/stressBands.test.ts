/*
 * Checks the borders of the stress bands and the percentages calculated from them, including
 * values that belong to no band.
 */
import { findStressBand, getBandPercentages } from './stressBands';

it.each([
  [2, 'relax', 'Relax'],
  [29, 'relax', 'Relax'],
  [29.5, 'normal', 'Normal'],
  [59, 'normal', 'Normal'],
  [60, 'medium', 'Medium'],
  [80, 'high', 'High'],
  [99, 'high', 'High'],
])('a stress of %s belongs to the band "%s"', (value, name, iconSuffix) => {
  expect(findStressBand(value)).toMatchObject({ nameKey: name, iconKey: `homeCardStress${iconSuffix}Icon` });
});

it.each([undefined, 0, 1, 100])('finds no band for a stress of %s', (value) => {
  expect(findStressBand(value)).toBeUndefined();
});

it('calculates the percentage of values in each band, without missing and unreliable values', () => {
  const formatPercentages = (...values: (number | undefined)[]) =>
    getBandPercentages(values)
      .map((percentage) => percentage.toFixed(1))
      .join(' ');
  // The 100 belongs to no band, so six values count. Two of them are high, which gives 33.3%.
  expect(formatPercentages(20, 35, 45, 65, 85, 95, 100)).toBe('33.3 16.7 33.3 16.7');
  // The 1 and the missing value are ignored, which leaves one relaxed and one normal value.
  expect(formatPercentages(2, 1, 29.5, undefined)).toBe('0.0 0.0 50.0 50.0');
  expect(formatPercentages()).toBe('0.0 0.0 0.0 0.0');
});
