/*
 * Checks that wheel values become existing dates within the range, and that the wheels' limits
 * follow the year and month shown.
 */
import { clampDate, getWheelLimits } from './dateParts';

const range = { minDate: new Date(1923, 2, 10), maxDate: new Date(2026, 4, 20) };

// Wheel months count from 1, but those of `Date` from 0. For November 25, 2026, the month is first
// limited to May, then the day to 20.
it.each([
  [{ year: 2024, month: 2, day: 31 }, new Date(2024, 1, 29)],
  [{ year: 2025, month: 2, day: 29 }, new Date(2025, 1, 28)],
  [{ year: 2026, month: 11, day: 5 }, new Date(2026, 4, 5)],
  [{ year: 2026, month: 11, day: 25 }, range.maxDate],
  [{ year: 1923, month: 1, day: 5 }, range.minDate],
])('returns the nearest existing date for %p', (wheelValues, date) => {
  expect(clampDate(wheelValues, range)).toEqual(date);
});

it('offers only dates within the range', () => {
  expect(getWheelLimits(new Date(2026, 4, 1), range)).toEqual({
    year: [1923, 2026],
    month: [1, 5],
    day: [1, 20],
  });
  expect(getWheelLimits(new Date(1923, 2, 12), range)).toMatchObject({ month: [3, 12], day: [10, 31] });
  expect(getWheelLimits(new Date(2024, 1, 1), range)).toMatchObject({ month: [1, 12], day: [1, 29] });
});
