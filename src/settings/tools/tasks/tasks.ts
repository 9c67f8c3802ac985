import { Strings, translateIfKey } from '../../../i18n/lookup';
import type { TranslationKey } from '../../../i18n/registers';
import { DateTimeChangeTool } from '../../../platform/DateTimeChangeTool';
import { formatDate, toDate } from '../../../platform/dates/calendar';
import type { TaskReminderRecord } from '../../../platform/native/watchLists';
import { formatTimeForUser } from '../../../platform/userTimeFormat';
import { formatWatchWeekdays, parseWeekdays } from '../weekdays';

/** Something to do, as the list shows it. */
export interface TaskReminderItem {
  /** Empty until the list has chosen one. */
  id: string;
  taskMsg: string;
  isComplete: boolean;
  /** Whether the watch reminds of it. If not, the fields below are empty. */
  isOpen: boolean;
  /** "YYYY-MM-DD HH:mm:00": when it reminds for the first time. */
  selectDate: string;
  /** A place in `repeats`. */
  repeatType: string;
  /** As the watch writes weekdays. */
  selectDay: string;
  /** When it repeats, in words. */
  detailTitle: string;
}

/** How a reminder can repeat. The watch knows each by its place. */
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
    detailTitle: formatRepeat(getRepeat(repeatType), repeatPriod),
  };
}

function formatRepeat(repeat: Repeat, repeatPriod: string): string {
  const days = formatWatchWeekdays(repeatPriod);
  const repeatsOnSomeDays = days !== '' && parseWeekdays(repeatPriod).length < 7;
  return repeat === 'custom' && repeatsOnSomeDays ? days : `${Strings(repeat)} ${days}`;
}

/** The watch gets what is still to do first. */
export const createTaskRecords = (tasks: readonly TaskReminderItem[]): TaskReminderRecord[] =>
  [...getOpenTasks(tasks), ...getCompletedTasks(tasks)].map((task) => ({
    id: task.id,
    switcher: task.isOpen,
    selectDate: task.selectDate,
    isComplete: task.isComplete,
    repeatPriod: task.selectDay,
    taskMsg: task.taskMsg,
    repeatType: task.repeatType,
  }));

export const getOpenTasks = (tasks: readonly TaskReminderItem[] = []) =>
  tasks.filter(({ isComplete }) => !isComplete);
export const getCompletedTasks = (tasks: readonly TaskReminderItem[] = []) =>
  tasks.filter(({ isComplete }) => isComplete);

export const MAX_TASKS = 20;

/** The watch has no room for many that are done: one of them makes place. */
export function removeSurplusTask(tasks: readonly TaskReminderItem[]): TaskReminderItem[] {
  const surplusTask =
    getCompletedTasks(tasks).length > MAX_TASKS ? _completedListDelete(getCompletedTasks(tasks)) : undefined;
  return tasks.filter((task) => task !== surplusTask);
}

/** The task that is missed least: one without a reminder, else the one whose reminder is oldest. */
export function _completedListDelete(tasks: readonly TaskReminderItem[]): TaskReminderItem | undefined {
  return (
    tasks.find(({ isOpen }) => !isOpen) ??
    tasks.reduce((oldest, task) => (task.selectDate <= oldest.selectDate ? task : oldest))
  );
}

/** The first number that is free. */
export function _onGetListId(usedIds: ReadonlySet<number>): string {
  let id = 1;
  while (usedIds.has(id)) id++;
  return String(id);
}

/** When the task reminds; once it is done, when it did. */
export function formatReminder(task: TaskReminderItem, languageId: string): string {
  const { selectDate, isComplete, detailTitle } = task;
  if (!selectDate) return isComplete ? Strings('completed') : detailTitle;
  const time = formatTimeForUser(formatDate(selectDate, 'HH:mm'));
  if (!isComplete) return `${detailTitle} at ${time}`;
  const month = translateIfKey(
    DateTimeChangeTool.instance._onChangeMonths(toDate(selectDate).getMonth() + 1),
  );
  const date = languageId.startsWith('zh')
    ? formatDate(selectDate, 'YYYY/MM/DD')
    : `${month} ${formatDate(selectDate, 'DD YYYY')}`;
  return `${date} at ${time} ${Strings('completed')}`;
}
