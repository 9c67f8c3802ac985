/*
 * Checks the arithmetic and the names of periods with dates at the edges, where mistakes would
 * show: ends of months and years, changes of the clocks, and the minute before a week begins.
 * Expected dates are compared in local time. Language and time zone are global state, so tests
 * that change them rely on the reset after each test.
 */
import { setLanguage } from '../../i18n/testing/setLanguage';
import { formatDate } from '../../platform/dates/calendar';
import { defaultTimeZone, setTimeZone } from '../../platform/testing';
import { DateType } from './DateType';
import { findAdjacentPeriodStart, findNextPeriodStart, formatMonthTitle, formatPeriod } from './periods';

const { dateType_day: day, dateType_week: week, dateType_month: month, dateType_year: year } = DateType;

afterEach(() => {
  setLanguage('en');
  setTimeZone(defaultTimeZone);
});

// Weeks start on Monday. 1 January 2023 is a Sunday and still belongs to the week from 26
// December, so the next one starts a day later. 31 January must lead to 1 February, although
// February has no 31st.
it.each([
  [day, '2024-03-01', '2024-02-29', '2024-03-02'],
  [week, '2023-01-01', '2022-12-19', '2023-01-02'],
  [week, '2023-01-04', '2022-12-26', '2023-01-09'],
  [month, '2024-01-31', '2023-12-01', '2024-02-01'],
  [year, '2024-12-31', '2023-01-01', '2025-01-01'],
])('finds the previous and the next period (DateType %i, %s)', (type, date, previous, next) => {
  const adjacentPeriods = (['previous', 'next'] as const).map((direction) =>
    findAdjacentPeriodStart(type, date, direction),
  );
  expect(adjacentPeriods.map((start) => start && formatDate(start, 'YYYY-MM-DD'))).toEqual([previous, next]);
});

// In Berlin, 31 March 2024 has 23 hours and 27 October has 25. Steps of 24 hours would miss
// midnight: counted back from 00:30 on 28 October, they end at 01:30 on the 27th.
it('finds the previous and the next day when the clocks change', () => {
  setTimeZone('Europe/Berlin');
  const lateOnClockChangeDay = new Date(2024, 2, 31, 23, 30);
  expect(findAdjacentPeriodStart(day, lateOnClockChangeDay, 'next')).toEqual(new Date(2024, 3, 1));
  expect(findAdjacentPeriodStart(day, new Date(2024, 9, 28, 0, 30), 'previous')).toEqual(
    new Date(2024, 9, 27),
  );
});

it('finds the next week only after it has started', () => {
  const sunday = new Date(2023, 0, 1);
  // One minute before Monday the next week is still in the future. At midnight exactly it counts
  // as started.
  jest.useFakeTimers({ now: new Date(2023, 0, 1, 23, 59) });
  expect(findNextPeriodStart(week, sunday)).toBeUndefined();
  jest.setSystemTime(new Date(2023, 0, 2));
  expect(findNextPeriodStart(week, sunday)).toEqual(new Date(2023, 0, 2));
});

// The week around 1 January spans two years, so both ends must show their own. Joining the parts
// also checks the space between them.
it.each([
  [day, 'en', 'Jan 01 2023'],
  [week, 'en', 'Dec 26,2022 - Jan 01,2023'],
  [month, 'en', 'Jan 2023'],
  [year, 'en', '2023'],
  [day, 'zh-CN', '2023年01月01日'],
  [week, 'zh-CN', '2022/12/26 - 2023/01/01'],
  [month, 'zh-HK', '2023年01月'],
  [year, 'zh-CN', '2023年'],
  [day, 'ja', '2023/01/01'],
  [week, 'ko', '2022/12/26 - 2023/01/01'],
  [month, 'ko', '2023/01'],
])('formats the date of a period (DateType %i) in %s', (type, languageId, label) => {
  expect(formatPeriod(type, '2023-01-01', { languageId }).join('')).toBe(label);
});

it.each([
  ['de', 'Dez,2026'],
  ['ja', '2026/12'],
  ['ko', '2026/12'],
  ['zh-CN', '2026 年 12 月'],
  ['zh-HK', '2026 年 12 月'],
])('formats the title of a month in %s', (languageId, title) => {
  // The name of the month comes from the app's current language, not from the `languageId` passed
  // below, so "Dez" needs both.
  setLanguage(languageId);
  // Months count from 0 here, so 11 is December.
  expect(formatMonthTitle({ year: 2026, month: 11 }, { languageId })).toBe(title);
});
