/*
 * Checks when alarms, tasks and reminders to drink fall due in the 35 hours from a Monday at
 * midnight. Each row replaces only some of the default lists and settings, and the results are
 * compared as weekday and hour.
 */
import { createDefaultLists } from './lists';
import { getRemindersBetween } from './reminders';
import { createDefaultSettings } from './settings';

const MONDAY = new Date(2026, 2, 9).getTime();
const HOUR_MS = 60 * 60 * 1000;
/**
 * The mask runs backwards from Sunday, so the sixth digit in "0000010" is Tuesday.
 */
const createListsWithAlarm = (repeat: string) => ({
  alarms: [{ time: '07:00', isOn: true, repeat, label: 'Run' }],
});
const createListsWithTask = (repeatType: string, selectDate = '2026-03-09 10:00:00', repeatPriod = '') => ({
  alarms: [],
  tasks: [
    { id: '1', switcher: true, isComplete: false, taskMsg: 'Bins', selectDate, repeatType, repeatPriod },
  ],
});
/**
 * The break is in seconds from midnight, the interval in minutes. The expected times lack 12 but
 * include 14, so the end of the break is no longer part of it.
 */
const drinkReminder = { isOn: true, interval: 120, breakStart: 12 * 3600, breakEnd: 14 * 3600 };

it.each([
  ['an alarm on one weekday', createListsWithAlarm('0000010'), {}, ['Tue 07']],
  ['an alarm without days', createListsWithAlarm('0000000'), {}, ['Mon 07', 'Tue 07']],
  ['a task on one day', createListsWithTask('0'), {}, ['Mon 10']],
  ['a daily task that starts tomorrow', createListsWithTask('1', '2026-03-10 10:00:00'), {}, ['Tue 10']],
  ['a task on selected days', createListsWithTask('5', undefined, '0000010'), {}, ['Tue 10']],
  ['a yearly task on another date', createListsWithTask('4', '2025-03-11 10:00:00'), {}, []],
  ['a task in "do not disturb" mode', createListsWithTask('0'), { switches: { disturbMode: true } }, []],
  [
    'a reminder to drink, with a break at noon',
    { alarms: [] },
    { reminders: { waterRemind: drinkReminder } },
    ['Mon 08', 'Mon 10', 'Mon 14', 'Mon 16', 'Mon 18', 'Mon 20', 'Mon 22', 'Tue 08', 'Tue 10'],
  ],
])('returns the due times of %s', (_name, lists, settings, expectedTimes) => {
  // The span ends on Tuesday at 11:00, which lets daily entries show up twice but stops the
  // drinking times after 10.
  const dueReminders = getRemindersBetween(
    { ...createDefaultLists(), ...lists },
    { ...createDefaultSettings(), ...settings },
    MONDAY,
    MONDAY + 35 * HOUR_MS,
  );
  // Minutes are dropped here, so a row can't tell 10:00 from 10:30.
  const reminderTimes = dueReminders.map(({ time }) =>
    new Date(time).toLocaleString('en-GB', { weekday: 'short', hour: '2-digit' }).replace(',', ''),
  );
  expect(reminderTimes).toEqual(expectedTimes);
});
