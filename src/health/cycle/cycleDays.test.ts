/*
 * Tests the status text and the day colours against a clock that stands still at noon on 15 May
 * 2024. The records differ in how long ago the period began and how many days were marked.
 */
import { LightColorTheme } from '../../app/theme/colorTheme';
import { addDays, startOfDay } from '../../platform/dates/calendar';
import { _getColorByDate, _getTodayCycleStatus } from './cycleDays';
import type { HomeCycleData } from './cycleRecord';
import { dateToDay } from './days';

const today = new Date(2024, 4, 15, 12);
beforeAll(() => void jest.useFakeTimers({ now: today }));

/** A marked period that began so many days ago. */
function cycle(daysAgo: number, markedDays = 5, changes: Partial<HomeCycleData> = {}): HomeCycleData {
  // A negative `daysAgo` puts the start in the future, so `cycle(-1)` begins tomorrow.
  const start = startOfDay(addDays(today, -daysAgo));
  return {
    startTime: String(start.getTime()),
    endTime: String(addDays(start, markedDays - 1).getTime()),
    femalePeriod: '5',
    femaleCycle: '28',
    ...changes,
  };
}

// With `cycle(3, 3)`, today is the first day after a period that ended early. With `cycle(32, 3)`,
// 32 % 28 = 4, so today is day 5 of a predicted period, which has the usual length again.
it.each([
  [cycle(0), 'Period day 1'],
  [cycle(3), 'Period day 4'],
  [cycle(4), 'Period day end'],
  [cycle(-1), 'No data'],
  [cycle(7), 'No data'],
  [cycle(9), 'Fertile'],
  [cycle(14), 'Ovulation'],
  [cycle(18), 'Fertile'],
  [cycle(19), 'No data'],
  [cycle(28), 'Period day 1'],
  [cycle(3, 3), 'No data'],
  [cycle(32, 3), 'Period day end'],
  [cycle(0, 5, { startTime: '0' }), 'No data'],
  [cycle(0, 5, { femaleCycle: 0 }), 'No data'],
])('tells where in the cycle today is: %#', (record, status) => {
  expect(_getTodayCycleStatus(record)).toBe(status);
});

it('marks the days by what they are, and predicted ones apart', () => {
  const colors = LightColorTheme();
  // The colours must all differ, or a later entry would replace the name of an earlier one.
  const names = new Map([
    [colors.accentColor, 'period'],
    [colors.cyclePredictionColor, 'predicted'],
    [colors.femaleOvulationColor, 'ovulation'],
    [colors.femaleFertileColor, 'fertile'],
    [colors.tabCommonBackgroundColor, '-'],
  ]);
  const strip = (record: HomeCycleData) =>
    [-3, -2, -1, 0, 1, 2, 3].map((days) =>
      names.get(_getColorByDate(record, dateToDay(today) + days, colors)),
    );
  expect(strip(cycle(0))).toEqual(['-', '-', '-', 'period', 'predicted', 'predicted', 'predicted']);
  expect(strip(cycle(4, 3))).toEqual(['period', 'period', '-', '-', '-', '-', '-']);
  // Index 3 is today, so the slice drops the three days before it.
  expect(strip(cycle(13)).slice(3)).toEqual(['fertile', 'ovulation', 'fertile', 'fertile']);
});
