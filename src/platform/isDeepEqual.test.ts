/*
 * Compares pairs of nested objects, arrays, dates and other values with `isDeepEqual`.
 */
import { isDeepEqual } from './isDeepEqual';

/**
 * Each call builds new objects, so two equal nights don't pass the identity check and have to be
 * compared by content.
 */
const createNight = () => ({ day: 7, stages: [{ start: 1 }, { start: 2, end: undefined }] });

it.each([
  [createNight(), createNight(), true],
  [createNight(), { ...createNight(), day: 8 }, false],
  [createNight(), { ...createNight(), stages: [{ start: 1 }] }, false],
  [[1, 2], [2, 1], false],
  [{ end: undefined }, { start: undefined }, false],
  [[], {}, false],
  [null, {}, false],
  [Number.NaN, Number.NaN, true],
  [new Date(0), new Date(0), true],
  [new Date(0), new Date(1), false],
  [new Map([[1, 2]]), new Map(), false],
])('returns whether %j equals %j: %s', (first, second, isEqual) => {
  expect(isDeepEqual(first, second)).toBe(isEqual);
});
