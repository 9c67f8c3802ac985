import { WatchSettings } from '../../src/device/enumerations';
import { addDays, formatDate, isSameDay, startOfDay, toDate } from '../../src/platform/dates/calendar';
import type { TaskReminderRecord } from '../../src/platform/native/watchLists';
import { type Alarm, type ListsState, ringsOn } from './lists';
import type { Reminder, SettingsState } from './settings';

/** What lies over the watch's face until its wearer takes it away. */
export interface WatchNotice {
  title: string;
  text: string;
}

export interface Due extends WatchNotice {
  time: number;
  /** An alarm is heard even when nothing else may disturb. */
  alarm?: Alarm;
}

const MINUTE = 60_000;
/** Nobody is told to drink at night. */
const FIRST_REMINDER = 8 * 60;
const LAST_REMINDER = 22 * 60;

/** By their numbers: once, daily, weekly, monthly, yearly, on chosen days. */
const REPEATS: readonly ((start: Date, day: Date, mask: string) => boolean)[] = [
  isSameDay,
  () => true,
  (start, day, mask) => (mask.includes('1') ? ringsOn(mask, day) : start.getDay() === day.getDay()),
  (start, day) => start.getDate() === day.getDate(),
  (start, day) => formatDate(start, 'MM-DD') === formatDate(day, 'MM-DD'),
  (_start, day, mask) => ringsOn(mask, day),
];

function alarmOn(day: Date, alarm: Alarm): Due[] {
  const { time, isOn, repeat, label } = alarm;
  if (!isOn || (repeat.includes('1') && !ringsOn(repeat, day))) return [];
  return [
    {
      time: toDate(`${formatDate(day, 'YYYY-MM-DD')} ${time}`).getTime(),
      title: time,
      text: label || 'Alarm',
      alarm,
    },
  ];
}

function taskOn(day: Date, task: TaskReminderRecord): Due[] {
  const start = toDate(task.selectDate);
  const repeats = REPEATS[Number(task.repeatType)];
  if (!task.switcher || task.isComplete || day < startOfDay(start)) return [];
  if (!repeats?.(start, day, task.repeatPriod)) return [];
  const time = toDate(`${formatDate(day, 'YYYY-MM-DD')} ${formatDate(start, 'HH:mm')}`);
  return [{ time: time.getTime(), title: 'To do', text: task.taskMsg }];
}

function remindersOn(day: Date, text: string, reminder: Reminder | undefined): Due[] {
  const due: Due[] = [];
  if (!reminder?.isOn || reminder.interval <= 0) return due;
  for (let minute = FIRST_REMINDER; minute <= LAST_REMINDER; minute += reminder.interval) {
    const isBreak = minute * 60 >= reminder.breakStart && minute * 60 < reminder.breakEnd;
    if (!isBreak) due.push({ time: day.getTime() + minute * MINUTE, title: 'Reminder', text });
  }
  return due;
}

/** Everything that a watch has to tell its wearer after the one instant and up to the other, in order. */
export function dueBetween(lists: ListsState, settings: SettingsState, from: number, to: number): Due[] {
  const { reminders, switches } = settings;
  const due: Due[] = [];
  for (let day = startOfDay(from); day.getTime() <= to; day = addDays(day, 1)) {
    due.push(...lists.alarms.flatMap((alarm) => alarmOn(day, alarm)));
    if (switches[WatchSettings.disturb_mode]) continue;
    due.push(...lists.tasks.flatMap((task) => taskOn(day, task)));
    due.push(...remindersOn(day, 'Time to stand up', reminders[WatchSettings.sedentary_remind]));
    due.push(...remindersOn(day, 'Time to drink', reminders[WatchSettings.water_remind]));
  }
  return due.filter(({ time }) => time > from && time <= to).sort((one, other) => one.time - other.time);
}
