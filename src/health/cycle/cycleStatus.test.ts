/*
 * Checks the text and the colours of the cycle card against a fixed today, 15 May 2024.
 * `createCycle` places a marked period relative to that day, so a case reads as "began so many
 * days ago".
 */
import { LightColorTheme } from '../../app/theme/colorTheme';
import { addDays, startOfDay } from '../../platform/dates/calendar';
import { _getColorByDate, _getTodayCycleStatus } from './cycleStatus';
import { dateToEpochDay } from './epochDays';
import type { HomeCycleData } from './homeCycleData';

/**
 * The table below calls `createCycle` while Jest collects the tests, before `beforeEach` sets the
 * clock, so dates must come from this constant.
 */
const today = new Date(2024, 4, 15, 12);
beforeEach(() => void jest.useFakeTimers({ now: today }));

/** Creates a marked period that began `daysAgo` days before today. */
function createCycle(daysAgo: number, markedDays = 5, changes: Partial<HomeCycleData> = {}): HomeCycleData {
  // A negative `daysAgo` gives a start in the future, which must count as no data.
  const start = startOfDay(addDays(today, -daysAgo));
  return {
    startTime: String(start.getTime()),
    endTime: String(addDays(start, markedDays - 1).getTime()),
    femalePeriod: '5',
    femaleCycle: '28',
    ...changes,
  };
}

// With 3 marked days, the fourth day has no phase although the usual length is 5. After 32 days,
// 32 % 28 = 4 is the fifth day of the next cycle, so the usual length decides that it's the last.
it.each([
  [createCycle(0), 'Period day 1'],
  [createCycle(3), 'Period day 4'],
  [createCycle(4), 'Period day end'],
  [createCycle(-1), 'No data'],
  [createCycle(7), 'No data'],
  [createCycle(9), 'Fertile'],
  [createCycle(14), 'Ovulation'],
  [createCycle(18), 'Fertile'],
  [createCycle(19), 'No data'],
  [createCycle(28), 'Period day 1'],
  [createCycle(3, 3), 'No data'],
  [createCycle(32, 3), 'Period day end'],
  [createCycle(0, 5, { startTime: '0' }), 'No data'],
  [createCycle(0, 5, { femaleCycle: 0 }), 'No data'],
])("shows today's cycle status (case %#)", (cycleData, status) => {
  expect(_getTodayCycleStatus(cycleData)).toBe(status);
});

it('colours days by cycle phase, and predicted periods differently', () => {
  const colors = LightColorTheme();
  // The lookup works only while these five colours differ, because an equal key would replace an
  // earlier phase.
  const phaseByColor = new Map([
    [colors.accentColor, 'period'],
    [colors.cyclePredictionColor, 'predicted'],
    [colors.femaleOvulationColor, 'ovulation'],
    [colors.femaleFertileColor, 'fertile'],
    [colors.tabCommonBackgroundColor, '-'],
  ]);
  const getPhasesAroundToday = (cycleData: HomeCycleData) =>
    [-3, -2, -1, 0, 1, 2, 3].map((dayOffset) =>
      phaseByColor.get(_getColorByDate(cycleData, dateToEpochDay(today) + dayOffset, colors)),
    );
  // Days 2 to 4 are marked too, but they lie in the future and so get the predicted colour.
  expect(getPhasesAroundToday(createCycle(0))).toEqual([
    '-',
    '-',
    '-',
    'period',
    'predicted',
    'predicted',
    'predicted',
  ]);
  expect(getPhasesAroundToday(createCycle(4, 3))).toEqual(['period', 'period', '-', '-', '-', '-', '-']);
  expect(getPhasesAroundToday(createCycle(13)).slice(3)).toEqual([
    'fertile',
    'ovulation',
    'fertile',
    'fertile',
  ]);
});
