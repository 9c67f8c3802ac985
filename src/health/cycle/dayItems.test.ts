/*
 * Checks how calendar days are classified, numbered and arranged in weeks. The classification
 * tests turn 36 consecutive days into a string with a letter for each type, so a shift by a day is
 * visible at once. Their range, 28 February to 4 April 2026, crosses the start of daylight saving
 * time, where a day has 23 hours.
 */
import { formatDate } from '../../platform/dates/calendar';
import { defaultTimeZone, setTimeZone } from '../../platform/testing';
import { type CalendarCycleData, getCalendarDays, getDayItem, getSameDayInMonth } from './dayItems';
import { dateToEpochDay, type EpochDay, epochDayToDate } from './epochDays';

// Set the time zone before any day is calculated. Daylight saving time starts on 29 March.
setTimeZone('Europe/Berlin');

const cycleData: CalendarCycleData = {
  isPredictionOpen: true,
  period: 5,
  cyclePeriod: 28,
  startDay: dateToEpochDay(new Date(2026, 2, 1)),
  marks: [],
};
/**
 * Day 0 is 28 February and day 32 is 1 April, because `Date` carries such values over into the
 * neighbouring month.
 */
const getMarchDay = (day: number) => dateToEpochDay(new Date(2026, 2, day));
const createMark = (first: number, last: number) => ({
  startDate: getMarchDay(first),
  endDate: getMarchDay(last),
});
/**
 * Capitals stand for marked days up to today and for ovulation; a small p also covers marked days
 * in the future.
 */
const letterByType = { none: '.', period: 'P', predicted: 'p', fertile: 'f', ovulation: 'O' };

const renderDays = (changes: Partial<CalendarCycleData>) =>
  Array.from(
    { length: 36 },
    (_, day) => letterByType[getDayItem(getMarchDay(day), { ...cycleData, ...changes }).type],
  ).join('');

// Today is 20 March, so the mark from 18 to 22 March appears as `PPPpp`.
beforeEach(() => void jest.useFakeTimers({ now: new Date(2026, 2, 20, 12) }));
afterAll(() => setTimeZone(defaultTimeZone));

// With a mark from 3 March on, ovulation falls on 3 + 14 = 17 March. The mark has 3 days and the
// usual length is 5, so 6 and 7 March are still predicted.
it.each([
  // Each string starts with the last day of February.
  ['predicted periods from the start day on', {}, '.ppppp....fffffOffff.........ppppp..'],
  [
    'predicted periods from the latest mark on',
    { marks: [createMark(3, 5)] },
    '...PPPpp....fffffOffff.........ppppp',
  ],
  ['marks that end in the future', { marks: [createMark(18, 22)] }, '..................PPPpp....fffffOfff'],
  [
    'only marks while the prediction is off',
    { marks: [createMark(3, 5)], isPredictionOpen: false },
    '...PPP..............................',
  ],
  [
    'no fertile days in a very short cycle',
    { cyclePeriod: 17, period: 15 },
    '.ppppppppppppppp..ppppppppppppppp..p',
  ],
])('shows %s', (_, changes, expectedDays) => {
  expect(renderDays(changes)).toBe(expectedDays);
});

// 'Period day end' appears twice: on 5 March as the last of 3 marked days, and on 7 March as the
// fifth day by the usual length.
it('numbers the days of a marked period, and then those up to the usual length', () => {
  const getStatusText = (day: number) =>
    getDayItem(getMarchDay(day), { ...cycleData, marks: [createMark(3, 5)] }).cycleStatusTips;
  expect([2, 3, 4, 5, 6, 7, 8].map(getStatusText)).toEqual([
    'No data',
    'Period day 1',
    'Period day 2',
    'Period day end',
    'Period day 4',
    'Period day end',
    'No data',
  ]);
});

// The months count from 0. February 2026 begins on a Sunday, so 6 leading days + 28 = 34 days need
// 5 weeks; December 2029 has 5 + 31 = 36 and needs 6.
it.each([
  ['begins on a Monday and ends on a Sunday', 2027, 1, 28, '1.2.2027', '28.2.2027'],
  ['begins on a Sunday', 2026, 1, 35, '26.1.2026', '1.3.2026'],
  ['ends on a Monday at the end of the year', 2029, 11, 42, '26.11.2029', '6.1.2030'],
])('shows complete weeks for a month that %s', (_, year, month, dayCount, firstDay, lastDay) => {
  const formatDay = (day?: EpochDay) => day && formatDate(epochDayToDate(day), 'D.M.YYYY');
  const cells = getCalendarDays({ year, month });
  expect([cells.length, formatDay(cells[0]), formatDay(cells.at(-1))]).toEqual([dayCount, firstDay, lastDay]);
});

it('selects the same day of another month, or its last day', () => {
  const february = getSameDayInMonth({ year: 2028, month: 1 }, dateToEpochDay(new Date(2028, 0, 31)));
  expect(epochDayToDate(february)).toEqual(new Date(2028, 1, 29));
  // The result is 29 March and not 31, because the day is taken from the February date and the
  // original 31 isn't remembered.
  expect(epochDayToDate(getSameDayInMonth({ year: 2028, month: 2 }, february))).toEqual(
    new Date(2028, 2, 29),
  );
});
