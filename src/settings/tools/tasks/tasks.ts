import { Strings, StringsWithParams, translateIfKey } from '../../../i18n/lookup';
import type { TranslationKey } from '../../../i18n/registers';
import { usesYearFirst } from '../../../i18n/usesYearFirst';
import { DateTimeChangeTool } from '../../../platform/DateTimeChangeTool';
import { formatDate, toDate } from '../../../platform/dates/calendar';
import type { TaskReminderRecord } from '../../../platform/native/watchLists';
import { formatTimeForUser } from '../../../platform/userTimeFormat';
import { formatWatchWeekdays, parseWeekdays } from '../weekdays';

/** A task as the list shows it. */
export interface TaskReminderItem {
  /** Empty until a new task is saved. */
  id: string;
  taskMsg: string;
  isComplete: boolean;
  /** Whether the watch reminds the user of the task. If not, the fields below are empty. */
  isOpen: boolean;
  /** Time of the first reminder ("YYYY-MM-DD HH:mm:00"). */
  selectDate: string;
  /** Index in `repeatTypes`. */
  repeatType: string;
  /** Weekdays in the format of the watch (see `weekdays.ts`). */
  selectDay: string;
  /** Text that says when the task repeats. */
  detailTitle: string;
}

/** How a reminder can repeat. The watch uses the index, so don't change the order. */
export const repeatTypes = [
  'one_time',
  'daily',
  'weekly',
  'monthly',
  'yearly',
  'custom',
] as const satisfies readonly TranslationKey[];

export type Repeat = (typeof repeatTypes)[number];

export const getRepeat = (repeatType: string): Repeat => repeatTypes[Number(repeatType)] ?? 'one_time';

export function parseTask(record: TaskReminderRecord): TaskReminderItem {
  const { id, taskMsg, isComplete, switcher, selectDate, repeatType, repeatPriod } = record;
  return {
    id,
    taskMsg,
    isComplete,
    isOpen: switcher,
    selectDate,
    repeatType: String(repeatType),
    selectDay: repeatPriod,
    detailTitle: formatWatchRepeat(getRepeat(repeatType), selectDate, repeatPriod),
  };
}

function formatWatchRepeat(repeat: Repeat, firstDate: string, weekdayMask: string): string {
  const days = formatRepeatDate(repeat, firstDate) || formatWatchWeekdays(weekdayMask);
  const repeatsOnSomeDays = days !== '' && parseWeekdays(weekdayMask).length < 7;
  return repeat === 'custom' && repeatsOnSomeDays ? days : `${Strings(repeat)} ${days}`;
}

/** Returns the day of a monthly task, or the month and the day of a yearly one. Returns "" for other tasks. */
export function formatRepeatDate(repeat: Repeat, firstDate: string): string {
  if (!firstDate) return '';
  if (repeat === 'monthly') return StringsWithParams('day_of_month', { s: formatDate(firstDate, 'DD') });
  return repeat === 'yearly' ? formatDate(firstDate, 'MM/DD') : '';
}

/** Converts tasks to the format of the watch, with the incomplete ones first. */
export const createTaskRecords = (tasks: readonly TaskReminderItem[]): TaskReminderRecord[] =>
  [...getIncompleteTasks(tasks), ...getCompletedTasks(tasks)].map((task) => ({
    id: task.id,
    switcher: task.isOpen,
    selectDate: task.selectDate,
    isComplete: task.isComplete,
    repeatPriod: task.selectDay,
    taskMsg: task.taskMsg,
    repeatType: task.repeatType,
  }));

export const getIncompleteTasks = (tasks: readonly TaskReminderItem[] = []) =>
  tasks.filter(({ isComplete }) => !isComplete);
export const getCompletedTasks = (tasks: readonly TaskReminderItem[] = []) =>
  tasks.filter(({ isComplete }) => isComplete);

export const MAX_TASKS = 20;

/** Removes one completed task if there are too many of them for the watch. */
export function removeSurplusTask(tasks: readonly TaskReminderItem[]): TaskReminderItem[] {
  const surplusTask =
    getCompletedTasks(tasks).length > MAX_TASKS ? _completedListDelete(getCompletedTasks(tasks)) : undefined;
  return tasks.filter((task) => task !== surplusTask);
}

/**
 * Returns the completed task that can be deleted: one without a reminder, otherwise the one with the oldest reminder.
 */
export function _completedListDelete(tasks: readonly TaskReminderItem[]): TaskReminderItem | undefined {
  return (
    tasks.find(({ isOpen }) => !isOpen) ??
    tasks.reduce((oldest, task) => (task.selectDate <= oldest.selectDate ? task : oldest))
  );
}

/** Returns the first free ID. */
export function _onGetListId(usedIds: ReadonlySet<number>): string {
  let id = 1;
  while (usedIds.has(id)) id++;
  return String(id);
}

/** Describes when the watch reminds the user of a task. For a completed task, describes when it did. */
export function formatReminder(task: TaskReminderItem, languageId: string): string {
  const { selectDate, isComplete, detailTitle } = task;
  if (!selectDate) return isComplete ? Strings('completed') : detailTitle;
  const time = formatTimeForUser(formatDate(selectDate, 'HH:mm'));
  if (!isComplete) return StringsWithParams('date_at_time', { s1: detailTitle, s2: time });
  const month = translateIfKey(
    DateTimeChangeTool.instance._onChangeMonths(toDate(selectDate).getMonth() + 1),
  );
  const date = usesYearFirst(languageId)
    ? formatDate(selectDate, 'YYYY/MM/DD')
    : `${month} ${formatDate(selectDate, 'DD YYYY')}`;
  return `${StringsWithParams('date_at_time', { s1: date, s2: time })} ${Strings('completed')}`;
}
