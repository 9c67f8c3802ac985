/*
 * Checks that the shown parts always give a day within the span, and which numbers the wheels
 * offer for a date.
 */
import { dateWheelLimits, dateWithin } from './dateWheelRows';

const span = { earliest: new Date(1923, 2, 10), latest: new Date(2026, 4, 20) };

// The month is settled before the day: January 5, 1923 first becomes March 5, then March 10,
// because the span starts there.
it.each([
  [{ year: 2024, month: 2, day: 31 }, new Date(2024, 1, 29)],
  [{ year: 2025, month: 2, day: 29 }, new Date(2025, 1, 28)],
  [{ year: 2026, month: 11, day: 5 }, new Date(2026, 4, 5)],
  [{ year: 2026, month: 11, day: 25 }, span.latest],
  [{ year: 1923, month: 1, day: 5 }, span.earliest],
])('stays on a day that there is: %p', (shown, date) => {
  expect(dateWithin(shown, span)).toEqual(date);
});

it('offers only days within the span', () => {
  expect(dateWheelLimits(new Date(2026, 4, 1), span)).toEqual({
    year: [1923, 2026],
    month: [1, 5],
    day: [1, 20],
  });
  expect(dateWheelLimits(new Date(1923, 2, 12), span)).toMatchObject({ month: [3, 12], day: [10, 31] });
  expect(dateWheelLimits(new Date(2024, 1, 1), span)).toMatchObject({ month: [1, 12], day: [1, 29] });
});
