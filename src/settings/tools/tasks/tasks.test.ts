import { createTestNavigation } from '../../../app/navigation/testing';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { onToast } from '../../../app/widgets/testing';
import { addConnectedWatch, FakeWatchCloud, OTHER_WATCH, resetWatches } from '../../../device/testing';
import { setLanguage } from '../../../i18n/testing/setLanguage';
import { Iot } from '../../../platform/native/Iot';
import type { TaskReminderRecord } from '../../../platform/native/watchLists';
import {
  type AddNewTaskReminderParams,
  AddNewTaskReminderScreen,
  formatSelectedRepeat,
  getFirstDay,
} from './AddNewTaskReminderScreen';
import { TaskRemindersScreen } from './TaskRemindersScreen';
import { formatReminder, parseTask, removeSurplusTask, type TaskReminderItem } from './tasks';

const { mac } = OTHER_WATCH;
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const toasts: string[] = [];
onToast((text) => toasts.push(text));

const createRecord = (id: number, changes: Partial<TaskReminderRecord> = {}): TaskReminderRecord => ({
  id: String(id),
  switcher: false,
  selectDate: '',
  isComplete: false,
  repeatPriod: '',
  taskMsg: `Task ${id}`,
  repeatType: '0',
  ...changes,
});

const createRecords = (first: number, last: number, changes?: Partial<TaskReminderRecord>) =>
  Array.from({ length: last - first + 1 }, (_, index) => createRecord(first + index, changes));

const reminderFields = { switcher: true, selectDate: '2024-05-01 09:00:00' };

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  toasts.length = 0;
  TouchFilter.timeMap.clear();
  await resetWatches();
  await addConnectedWatch(OTHER_WATCH);
});
afterEach(() => setLanguage('en'));

async function openTasks(...watchTasks: TaskReminderRecord[]) {
  if (watchTasks.length > 0) await Iot.devicesManager.setTaskReminder(mac, watchTasks);
  const navigation = createTestNavigation({ mac });
  const screen = new TaskRemindersScreen(navigation);
  screen.onMount();
  await advanceTime(1000);
  const createTask = async (taskMsg: string) => {
    await screen.addTask();
    const [, params] = navigation.navigate.mock.lastCall ?? [];
    const { editor, save } = openEditor(params as AddNewTaskReminderParams);
    editor._onGetTaskMsg(taskMsg);
    save();
    await advanceTime(1000);
  };
  const getTask = (id: number) =>
    screen.state.tasks?.find((listedTask) => listedTask.id === String(id)) as TaskReminderItem;
  return { screen, navigation, createTask, getTask };
}

function openEditor(params: AddNewTaskReminderParams) {
  const navigation = createTestNavigation(params);
  const editor = new AddNewTaskReminderScreen(navigation);
  editor.onMount();
  return { editor, navigation, save: () => navigation.params.save?.() };
}

const getWatchTasks = async () =>
  JSON.parse((await Iot.devicesManager.getTaskReminder(mac)) as string) as TaskReminderRecord[];
const getWatchTaskIds = async () => (await getWatchTasks()).map(({ id }) => id);

it('reuses the ID of a deleted task only after the screen was closed', async () => {
  const { screen, createTask, getTask } = await openTasks(...createRecords(1, 3));
  screen.onDelete(getTask(2));
  await advanceTime(1000);
  await createTask('Milk');
  expect(await getWatchTaskIds()).toEqual(['1', '3', '4']);
  await (await openTasks()).createTask('Bread');
  expect(await getWatchTaskIds()).toEqual(['1', '3', '4', '2']);
});

it('keeps the reminder of a task that is completed and reopened', async () => {
  const { screen, getTask } = await openTasks(
    createRecord(1, { ...reminderFields, repeatType: '1' }),
    createRecord(2),
    createRecord(3, { isComplete: true }),
  );
  screen._onPressItem(getTask(1));
  screen._onPressItem(getTask(2));
  await advanceTime(1500);
  expect(toasts).toEqual(['Tapping too fast']);
  expect(await getWatchTaskIds()).toEqual(['2', '3', '1']);
  screen._onPressItem(getTask(1));
  await advanceTime(1000);
  expect(await getWatchTasks()).toEqual([
    createRecord(2),
    createRecord(1, { ...reminderFields, repeatType: '1' }),
    createRecord(3, { isComplete: true }),
  ]);
});

it('allows no more than 20 open tasks', async () => {
  const { screen, navigation, getTask } = await openTasks(
    ...createRecords(1, 20),
    createRecord(21, { isComplete: true }),
  );
  await screen.addTask();
  screen._onPressItem(getTask(21));
  await advanceTime(1000);
  expect(navigation.navigate).not.toHaveBeenCalled();
  const limitToast = 'You can only create up to twenty task reminders';
  expect([toasts, (await getWatchTasks())[20]?.isComplete]).toEqual([[limitToast, limitToast], true]);
});

const createCompletedFields = (selectDate: string) => ({ isComplete: true, switcher: true, selectDate });

it.each([
  [
    'the first without a reminder',
    [createRecord(20, { isComplete: true }), createRecord(21, { isComplete: true })],
    '20',
  ],
  [
    'otherwise the one with the oldest reminder',
    [
      createRecord(20, createCompletedFields('2024-01-02 09:00:00')),
      createRecord(21, createCompletedFields('2024-01-01 09:00:00')),
    ],
    '21',
  ],
  [
    'the later one of two that are equally old',
    createRecords(20, 21, createCompletedFields('2024-01-01 09:00:00')),
    '21',
  ],
])('deletes one of 21 completed tasks: %s', (_, last, id) => {
  const tasks = [...createRecords(1, 19, createCompletedFields('2024-05-01 09:00:00')), ...last].map(
    parseTask,
  );
  const newest = tasks.pop() as TaskReminderItem;
  const remainingTasks = removeSurplusTask([...tasks, newest]);
  expect([...tasks, newest].filter((task) => !remainingTasks.includes(task)).map((task) => task.id)).toEqual([
    id,
  ]);
});

it('suggests the next full hour, even if it is tomorrow', () => {
  jest.setSystemTime(new Date(2024, 4, 3, 23, 40));
  const onCreate = jest.fn(async () => true);
  const { editor, save } = openEditor({ title: '', createAlarmCallback: onCreate });
  editor._onGetTaskMsg('  ');
  save();
  expect(onCreate).not.toHaveBeenCalled();
  editor._onGetTaskMsg('Milk');
  editor._onChangeItemValue(true);
  editor._onSureRepeat('monthly');
  save();
  save();
  const milk = {
    taskMsg: 'Milk',
    selectDate: '2024-05-04 00:00:00',
    repeatType: '3',
    detailTitle: 'Monthly 04',
  };
  expect(onCreate.mock.calls).toEqual([[expect.objectContaining(milk)]]);
});

const MONDAY = '0000001';
const MONDAY_AND_WEDNESDAY = '0000101';
type Editor = AddNewTaskReminderScreen;

it.each<[string, (editor: Editor) => void, string, string, string, string]>([
  ['on one weekday', (editor) => editor.setWeekdays(MONDAY), '06', '5', MONDAY, 'Mon'],
  [
    'on several weekdays',
    (editor) => editor.setWeekdays(MONDAY_AND_WEDNESDAY),
    '06',
    '5',
    MONDAY_AND_WEDNESDAY,
    'Mon,Wed',
  ],
  [
    'on selected weekdays from a later date on',
    (editor) => {
      editor.setWeekdays(MONDAY_AND_WEDNESDAY);
      editor.setDate('2024-05-07');
    },
    '08',
    '5',
    MONDAY_AND_WEDNESDAY,
    'Mon,Wed',
  ],
  [
    'once, because no weekday was selected',
    (editor) => editor.setWeekdays('0000000'),
    '03',
    '0',
    '',
    'Only once',
  ],
  [
    'daily, although weekdays were selected before',
    (editor) => {
      editor.setWeekdays('0100000');
      editor._onSureRepeat('daily');
    },
    '03',
    '1',
    '',
    'Daily',
  ],
])('reminds %s', (_, changeRepeat, day, repeatType, selectDay, inWords) => {
  const friday = parseTask(createRecord(1, { ...reminderFields, selectDate: '2024-05-03 09:00:00' }));
  const updateAlarmCallback = jest.fn(async () => true);
  const { editor, save } = openEditor({ title: '', alarmItem: friday, updateAlarmCallback });
  changeRepeat(editor);
  expect([getFirstDay(editor.state), formatSelectedRepeat(editor.state)]).toEqual([
    `2024-05-${day}`,
    inWords,
  ]);
  save();
  expect(updateAlarmCallback).toHaveBeenCalledWith(
    expect.objectContaining({ id: '1', selectDate: `2024-05-${day} 09:00:00`, repeatType, selectDay }),
  );
});

it.each(['', 'soon', null as never])(
  'suggests the next hour for a reminder whose date is "%s"',
  async (selectDate) => {
    jest.setSystemTime(new Date(2024, 4, 3, 8, 20));
    const updateAlarmCallback = jest.fn(async () => true);
    const alarmItem = parseTask(createRecord(1, { switcher: true, selectDate }));
    openEditor({ title: '', alarmItem, updateAlarmCallback }).save();
    expect(updateAlarmCallback).toHaveBeenCalledWith(
      expect.objectContaining({ isOpen: true, selectDate: '2024-05-03 09:00:00' }),
    );
  },
);

it('asks for confirmation only if the task has been changed', async () => {
  const openTask = (changes: Partial<TaskReminderRecord>) => {
    const alarmItem = parseTask(createRecord(1, { ...reminderFields, ...changes }));
    return openEditor({ title: '', alarmItem, updateAlarmCallback: async () => true });
  };
  const dailyTask = openTask({ repeatType: '1', repeatPriod: '0000000' });
  dailyTask.navigation.params.back?.();
  await advanceTime(0);
  expect(dailyTask.navigation.pop).toHaveBeenCalled();

  const { editor, navigation } = openTask({ repeatType: '5', repeatPriod: '1111111' });
  editor.setWeekdays(editor.state.selectDay);
  expect(formatSelectedRepeat(editor.state)).toBe('Every day');
  editor.setTime('10:00');
  navigation.params.back?.();
  await advanceTime(0);
  expect(navigation.pop).not.toHaveBeenCalled();
  editor.setTime('09:00');
  navigation.params.back?.();
  await advanceTime(0);
  expect(navigation.pop).toHaveBeenCalled();
});

it.each([
  [{ repeatType: '2' }, 'en', 'Weekly  at 09:00'],
  [{ repeatType: '3' }, 'en', 'Monthly 01 at 09:00'],
  [{ repeatType: '4', repeatPriod: '0000000' }, 'en', 'Yearly 05/01 at 09:00'],
  [{ repeatType: 5 as never, repeatPriod: '1000001' }, 'en', 'Sun.、Mon. at 09:00'],
  [{ repeatType: '5', repeatPriod: '1111111' }, 'en', 'Custom Every day at 09:00'],
  [{ isComplete: true }, 'en', 'May 01 2024 at 09:00 Completed'],
  [{ isComplete: true }, 'zh-CN', '2024/05/01 at 09:00 Completed'],
  [{ isComplete: true, selectDate: '' }, 'en', 'Completed'],
])('describes when a task reminds the user: %j', (fields, languageId, text) => {
  expect(formatReminder(parseTask(createRecord(1, { ...reminderFields, ...fields })), languageId)).toBe(text);
});

it.each([
  ['de', 'Monatlich am 01. um 09:00'],
  ['ja', '毎月 01 日 09:00'],
])(
  'adds the word for "day" to the date of a monthly task if the language needs it: %s',
  (languageId, text) => {
    setLanguage(languageId);
    const task = parseTask(createRecord(1, { ...reminderFields, repeatType: '3' }));
    expect(formatReminder(task, languageId)).toBe(text);
  },
);
