/*
 * Checks the month grid and the step to the previous month with a fixed clock. The grid tests
 * flatten the weeks into one row of cells and look at the numbers or flags in it.
 */
import { createMonthGrid, getPreviousMonth } from './monthGrid';

// "Today" is February 10, 2024, at noon, which the test of selectable days relies on.
beforeEach(() => jest.useFakeTimers({ now: new Date(2024, 1, 10, 12) }));

// Each row has the month, blanks before the first day, number of days and blanks after the last.
// October 2023 starts on a Sunday, the last column: 6 + 31 + 5 = 42 cells, or six weeks.
it.each([
  ['that starts on a Sunday', { year: 2023, month: 9 }, 6, 31, 5],
  ['that starts on a Monday and ends on a Sunday', { year: 2027, month: 1 }, 0, 28, 0],
  ['of a leap year', { year: 2024, month: 1 }, 3, 29, 3],
  ['that ends on a Monday', { year: 2023, month: 6 }, 5, 31, 6],
])('arranges a month %s in weeks', (_, month, leadingBlanks, days, trailingBlanks) => {
  const grid = createMonthGrid(month);
  expect(grid.every((week) => week.length === 7)).toBe(true);
  const cells = grid.flat().map(({ day }) => day);
  const createBlanks = (count: number) => Array(count).fill(-1);
  const dayNumbers = Array.from({ length: days }, (_, index) => index + 1);
  expect(cells).toEqual([...createBlanks(leadingBlanks), ...dayNumbers, ...createBlanks(trailingBlanks)]);
});

it('lets the user select only days up to today', () => {
  const days = createMonthGrid({ year: 2024, month: 1 }).flat();
  expect(days.filter(({ isEnable }) => isEnable).map(({ day }) => day)).toEqual([
    1, 2, 3, 4, 5, 6, 7, 8, 9, 10,
  ]);
  expect(days.find(({ isToday }) => isToday)?.day).toBe(10);
});

it('returns no month before January 2023', () => {
  expect(getPreviousMonth({ year: 2024, month: 0 })).toEqual({ year: 2023, month: 11 });
  expect(getPreviousMonth({ year: 2023, month: 1 })).toEqual({ year: 2023, month: 0 });
  expect(getPreviousMonth({ year: 2023, month: 0 })).toBeUndefined();
});
