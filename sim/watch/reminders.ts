import { WatchSettings } from '../../src/device/enumerations';
import { addDays, formatDate, isSameDay, startOfDay, toDate } from '../../src/platform/dates/calendar';
import type { TaskReminderRecord } from '../../src/platform/native/watchLists';
import { type Alarm, isDaySelected, type ListsState } from './lists';
import type { ReminderSettings, SettingsState } from './settings';

/** A message that covers the watch face until the wearer closes it. */
export interface WatchNotice {
  title: string;
  text: string;
}

export interface DueReminder extends WatchNotice {
  time: number;
  /** The alarm that is due, or undefined for other reminders. Alarms ring even in "do not disturb" mode. */
  alarm?: Alarm;
}

const MINUTE_MS = 60_000;
/** There are no reminders at night. */
const FIRST_REMINDER_MINUTE = 8 * 60;
const LAST_REMINDER_MINUTE = 22 * 60;

/** The rules in the order of their codes: once, daily, weekly, monthly, yearly, on selected days. */
const REPEAT_RULES: readonly ((start: Date, day: Date, dayMask: string) => boolean)[] = [
  isSameDay,
  () => true,
  (start, day, dayMask) =>
    dayMask.includes('1') ? isDaySelected(dayMask, day) : start.getDay() === day.getDay(),
  (start, day) => start.getDate() === day.getDate(),
  (start, day) => formatDate(start, 'MM-DD') === formatDate(day, 'MM-DD'),
  (_start, day, dayMask) => isDaySelected(dayMask, day),
];

function getDueAlarms(day: Date, alarm: Alarm): DueReminder[] {
  const { time, isOn, repeat, label } = alarm;
  if (!isOn || (repeat.includes('1') && !isDaySelected(repeat, day))) return [];
  return [
    {
      time: toDate(`${formatDate(day, 'YYYY-MM-DD')} ${time}`).getTime(),
      title: time,
      text: label || 'Alarm',
      alarm,
    },
  ];
}

function getDueTasks(day: Date, task: TaskReminderRecord): DueReminder[] {
  const start = toDate(task.selectDate);
  const isRepeatedOn = REPEAT_RULES[Number(task.repeatType)];
  if (!task.switcher || task.isComplete || day < startOfDay(start)) return [];
  if (!isRepeatedOn?.(start, day, task.repeatPriod)) return [];
  const time = toDate(`${formatDate(day, 'YYYY-MM-DD')} ${formatDate(start, 'HH:mm')}`);
  return [{ time: time.getTime(), title: 'To do', text: task.taskMsg }];
}

function getDueIntervalReminders(
  day: Date,
  text: string,
  reminderSettings: ReminderSettings | undefined,
): DueReminder[] {
  const dueReminders: DueReminder[] = [];
  if (!reminderSettings?.isOn || reminderSettings.interval <= 0) return dueReminders;
  for (
    let minute = FIRST_REMINDER_MINUTE;
    minute <= LAST_REMINDER_MINUTE;
    minute += reminderSettings.interval
  ) {
    const isBreak = minute * 60 >= reminderSettings.breakStart && minute * 60 < reminderSettings.breakEnd;
    if (!isBreak) dueReminders.push({ time: day.getTime() + minute * MINUTE_MS, title: 'Reminder', text });
  }
  return dueReminders;
}

/** Returns the alarms, tasks and reminders that are due after `from` and up to `to`, in order of time. */
export function getRemindersBetween(
  lists: ListsState,
  settings: SettingsState,
  from: number,
  to: number,
): DueReminder[] {
  const { reminders, switches } = settings;
  const dueReminders: DueReminder[] = [];
  for (let day = startOfDay(from); day.getTime() <= to; day = addDays(day, 1)) {
    dueReminders.push(...lists.alarms.flatMap((alarm) => getDueAlarms(day, alarm)));
    if (switches[WatchSettings.disturb_mode]) continue;
    dueReminders.push(...lists.tasks.flatMap((task) => getDueTasks(day, task)));
    dueReminders.push(
      ...getDueIntervalReminders(day, 'Time to stand up', reminders[WatchSettings.sedentary_remind]),
    );
    dueReminders.push(
      ...getDueIntervalReminders(day, 'Time to drink', reminders[WatchSettings.water_remind]),
    );
  }
  return dueReminders
    .filter(({ time }) => time > from && time <= to)
    .sort((first, second) => first.time - second.time);
}
