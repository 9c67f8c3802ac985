/*
 * Checks which reminder comes next as time passes through a cycle that starts on 1 March 2026,
 * with all three kinds of reminder switched on.
 */
import { createDefaultLists } from '../watch/lists';
import { getNextCycleReminder } from './cycleReminders';

const getMarchTime = (day: number, hour = 0) => new Date(2026, 2, day, hour).getTime();
const cycle = {
  ...createDefaultLists().cycle,
  cycleStartSwitch: true,
  ovulationStartSwitch: true,
  fertileStartSwitch: true,
  cycleStartDate: String(getMarchTime(1) / 1000),
};

// The next period is due on 1 + 28 = 29 March, so its reminder comes on the 26th. In the last row,
// day 35 of March rolls over to 4 April.
it.each([
  [getMarchTime(2), 'fertile days', getMarchTime(7, 9)],
  [getMarchTime(7, 10), 'ovulation', getMarchTime(12, 9)],
  [getMarchTime(13), 'period', getMarchTime(26, 9)],
  [getMarchTime(26, 10), 'fertile days', getMarchTime(28 + 7, 9)],
])('reminds the user three days before each part of the cycle (%#)', (now, event, time) => {
  expect(getNextCycleReminder(cycle, now)).toEqual({ time, event, daysAhead: 3 });
});

it('calculates the dates from the latest marked period', () => {
  // The marked date wins over the start date: 5 + 28 − 14 − 3 = 16 March for ovulation.
  const markedCycle = { ...cycle, cycleMarkStartDate: String(getMarchTime(5) / 1000) };
  expect(getNextCycleReminder(markedCycle, getMarchTime(13))?.time).toBe(getMarchTime(16, 9));
});

it('returns no reminder until a period is known', () => {
  expect(getNextCycleReminder({ ...cycle, cycleStartDate: '0' }, getMarchTime(2))).toBeUndefined();
});
