import { factoryLists } from './lists';
import { dueBetween } from './reminders';
import { factorySettings } from './settings';

const MONDAY = new Date(2026, 2, 9).getTime();
const HOUR = 60 * 60 * 1000;
const alarm = (repeat: string) => ({ alarms: [{ time: '07:00', isOn: true, repeat, label: 'Run' }] });
const task = (repeatType: string, selectDate = '2026-03-09 10:00:00', repeatPriod = '') => ({
  alarms: [],
  tasks: [
    { id: '1', switcher: true, isComplete: false, taskMsg: 'Bins', selectDate, repeatType, repeatPriod },
  ],
});
const drink = { isOn: true, interval: 120, breakStart: 12 * 3600, breakEnd: 14 * 3600 };

it.each([
  ['an alarm on one weekday', alarm('0000010'), {}, ['Tue 07']],
  ['an alarm without days', alarm('0000000'), {}, ['Mon 07', 'Tue 07']],
  ['a task of one day', task('0'), {}, ['Mon 10']],
  ['a daily task that has not begun yet', task('1', '2026-03-10 10:00:00'), {}, ['Tue 10']],
  ['a task on chosen days', task('5', undefined, '0000010'), {}, ['Tue 10']],
  ['a yearly task of another day', task('4', '2025-03-11 10:00:00'), {}, []],
  ['nothing but alarms when it must not disturb', task('0'), { switches: { disturbMode: true } }, []],
  [
    'to drink by day, but not at noon',
    { alarms: [] },
    { reminders: { waterRemind: drink } },
    ['Mon 08', 'Mon 10', 'Mon 14', 'Mon 16', 'Mon 18', 'Mon 20', 'Mon 22', 'Tue 08', 'Tue 10'],
  ],
])('tells of %s', (_name, lists, settings, times) => {
  const due = dueBetween(
    { ...factoryLists(), ...lists },
    { ...factorySettings(), ...settings },
    MONDAY,
    MONDAY + 35 * HOUR,
  );
  const told = due.map(({ time }) =>
    new Date(time).toLocaleString('en-GB', { weekday: 'short', hour: '2-digit' }).replace(',', ''),
  );
  expect(told).toEqual(times);
});
