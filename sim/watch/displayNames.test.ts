/*
 * Checks a city's time in winter and summer; the clock is faked because `formatCityTime` reads
 * `Date.now()`.
 */
import { formatCityTime } from './displayNames';

it.each([
  ['2026-01-15T12:00Z', 'Berlin 13:00'],
  ['2026-07-15T12:00Z', 'Berlin 14:00'],
])('shows the time of a world clock at %s, including daylight saving time', (now, text) => {
  jest.useFakeTimers({ now: new Date(now) });
  expect(formatCityTime(18)).toBe(text);
});
