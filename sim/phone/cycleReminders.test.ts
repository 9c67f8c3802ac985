import { factoryLists } from '../watch/lists';
import { nextCycleReminder } from './cycleReminders';

const march = (day: number, hour = 0) => new Date(2026, 2, day, hour).getTime();
const task = {
  ...factoryLists().cycle,
  cycleStartSwitch: true,
  ovulationStartSwitch: true,
  fertileStartSwitch: true,
  cycleStartDate: String(march(1) / 1000),
};

it.each([
  [march(2), 'fertile days', march(7, 9)],
  [march(7, 10), 'ovulation', march(12, 9)],
  [march(13), 'period', march(26, 9)],
  [march(26, 10), 'fertile days', march(28 + 7, 9)],
])('reminds of each part of the cycle in time (%#)', (now, about, time) => {
  expect(nextCycleReminder(task, now)).toEqual({ time, about, days: 3 });
});

it('counts from the latest marked period', () => {
  const marked = { ...task, cycleMarkStartDate: String(march(5) / 1000) };
  expect(nextCycleReminder(marked, march(13))?.time).toBe(march(16, 9));
});

it('reminds of nothing before the first period is known', () => {
  expect(nextCycleReminder({ ...task, cycleStartDate: '0' }, march(2))).toBeUndefined();
});
