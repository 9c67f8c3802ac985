import { createTestNavigation } from '../../../app/navigation/testing';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { onToast } from '../../../app/widgets/testing';
import { addConnectedWatch, FakeAccount, OTHER_WATCH, resetWatches } from '../../../device/testing';
import { Iot } from '../../../platform/native/Iot';
import type { TaskReminderRecord } from '../../../platform/native/watchLists';
import {
  type AddNewTaskReminderParams,
  AddNewTaskReminderScreen,
  repeatInWords,
} from './AddNewTaskReminderScreen';
import { TaskRemindersScreen } from './TaskRemindersScreen';
import { reminderInWords, type TaskReminderItem, taskOf, withoutSurplus } from './tasks';

const { mac } = OTHER_WATCH;
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const told: string[] = [];
onToast((text) => told.push(text));

const record = (id: number, more: Partial<TaskReminderRecord> = {}): TaskReminderRecord => ({
  id: String(id),
  switcher: false,
  selectDate: '',
  isComplete: false,
  repeatPriod: '',
  taskMsg: `Task ${id}`,
  repeatType: '0',
  ...more,
});

const records = (first: number, last: number, more?: Partial<TaskReminderRecord>) =>
  Array.from({ length: last - first + 1 }, (_, index) => record(first + index, more));

const reminding = { switcher: true, selectDate: '2024-05-01 09:00:00' };

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeAccount().fetch as never;
  told.length = 0;
  TouchFilter.timeMap.clear();
  await resetWatches();
  await addConnectedWatch(OTHER_WATCH);
});

async function openTasks(...onWatchNow: TaskReminderRecord[]) {
  if (onWatchNow.length > 0) await Iot.devicesManager.setTaskReminder(mac, onWatchNow);
  const navigation = createTestNavigation({ mac });
  const screen = new TaskRemindersScreen(navigation);
  screen.onMount();
  await wait(1000);
  const create = async (taskMsg: string) => {
    await screen.add();
    const [, params] = navigation.navigate.mock.lastCall ?? [];
    const { editor, save } = edit(params as AddNewTaskReminderParams);
    editor._onGetTaskMsg(taskMsg);
    save();
    await wait(1000);
  };
  const task = (id: number) => screen.state.tasks?.find((each) => each.id === String(id)) as TaskReminderItem;
  return { screen, navigation, create, task };
}

function edit(params: AddNewTaskReminderParams) {
  const navigation = createTestNavigation(params);
  const editor = new AddNewTaskReminderScreen(navigation);
  editor.onMount();
  return { editor, navigation, save: () => navigation.params.save?.() };
}

const onWatch = async () =>
  JSON.parse((await Iot.devicesManager.getTaskReminder(mac)) as string) as TaskReminderRecord[];
const idsOnWatch = async () => (await onWatch()).map(({ id }) => id);

it('gives a number again only after the list was left', async () => {
  const { screen, create, task } = await openTasks(...records(1, 3));
  screen.onDelete(task(2));
  await wait(1000);
  await create('Milk');
  expect(await idsOnWatch()).toEqual(['1', '3', '4']);
  await (await openTasks()).create('Bread');
  expect(await idsOnWatch()).toEqual(['1', '3', '4', '2']);
});

it('moves a task among those that are done, and back, with its reminder', async () => {
  const { screen, task } = await openTasks(
    record(1, { ...reminding, repeatType: '1' }),
    record(2),
    record(3, { isComplete: true }),
  );
  screen._onPressItem(task(1));
  screen._onPressItem(task(2));
  await wait(1500);
  expect(told).toEqual(['Tapping too fast']);
  expect(await idsOnWatch()).toEqual(['2', '3', '1']);
  screen._onPressItem(task(1));
  await wait(1000);
  expect(await onWatch()).toEqual([
    record(2),
    record(1, { ...reminding, repeatType: '1' }),
    record(3, { isComplete: true }),
  ]);
});

it('has room for twenty tasks that are still to do', async () => {
  const { screen, navigation, task } = await openTasks(...records(1, 20), record(21, { isComplete: true }));
  await screen.add();
  screen._onPressItem(task(21));
  await wait(1000);
  expect(navigation.navigate).not.toHaveBeenCalled();
  const full = 'You can only create up to twenty task reminders';
  expect([told, (await onWatch())[20]?.isComplete]).toEqual([[full, full], true]);
});

const doneOn = (selectDate: string) => ({ isComplete: true, switcher: true, selectDate });

it.each([
  [
    'the first without a reminder',
    [record(20, { isComplete: true }), record(21, { isComplete: true })],
    '20',
  ],
  [
    'else the oldest',
    [record(20, doneOn('2024-01-02 09:00:00')), record(21, doneOn('2024-01-01 09:00:00'))],
    '21',
  ],
  ['the later one of two as old', records(20, 21, doneOn('2024-01-01 09:00:00')), '21'],
])('gives up one of 21 tasks that are done: %s', (_, last, id) => {
  const tasks = [...records(1, 19, doneOn('2024-05-01 09:00:00')), ...last].map(taskOf);
  const newest = tasks.pop() as TaskReminderItem;
  const left = withoutSurplus([...tasks, newest]);
  expect([...tasks, newest].filter((task) => !left.includes(task)).map((task) => task.id)).toEqual([id]);
});

it('proposes the next full hour of today', () => {
  jest.setSystemTime(new Date(2024, 4, 3, 23, 40));
  const created = jest.fn(async () => true);
  const { editor, save } = edit({ title: '', createAlarmCallback: created });
  editor._onGetTaskMsg('  ');
  save();
  expect(created).not.toHaveBeenCalled();
  editor._onGetTaskMsg('Milk');
  editor._onChangeItemValue(true);
  editor._onSureRepeat('monthly');
  save();
  save();
  const milk = {
    taskMsg: 'Milk',
    selectDate: '2024-05-03 00:00:00',
    repeatType: '3',
    detailTitle: 'Monthly 03',
  };
  expect(created.mock.calls).toEqual([[expect.objectContaining(milk)]]);
});

const MONDAY = '0000001';
const MONDAY_AND_WEDNESDAY = '0000101';
type Editor = AddNewTaskReminderScreen;

it.each<[string, (editor: Editor) => void, string, string, string, string]>([
  ['on one day', (editor) => editor.chooseDays(MONDAY), '06', '5', MONDAY, 'Mon'],
  [
    'on several',
    (editor) => editor.chooseDays(MONDAY_AND_WEDNESDAY),
    '06',
    '5',
    MONDAY_AND_WEDNESDAY,
    'Mon,Wed',
  ],
  [
    'on chosen days from a later date on',
    (editor) => {
      editor.chooseDays(MONDAY_AND_WEDNESDAY);
      editor.chooseDate('2024-05-07');
    },
    '08',
    '5',
    MONDAY_AND_WEDNESDAY,
    'Mon,Wed',
  ],
  ['once, since no day was chosen', (editor) => editor.chooseDays('0000000'), '03', '0', '', 'Only once'],
  [
    'daily, although days were chosen before',
    (editor) => {
      editor.chooseDays('0100000');
      editor._onSureRepeat('daily');
    },
    '04',
    '1',
    '',
    'Daily',
  ],
])('reminds %s', (_, choose, day, repeatType, selectDay, inWords) => {
  const friday = taskOf(record(1, { ...reminding, selectDate: '2024-05-03 09:00:00' }));
  const updateAlarmCallback = jest.fn(async () => true);
  const { editor, save } = edit({ title: '', alarmItem: friday, updateAlarmCallback });
  choose(editor);
  expect([editor.state.day, repeatInWords(editor.state)]).toEqual([`2024-05-${day}`, inWords]);
  save();
  expect(updateAlarmCallback).toHaveBeenCalledWith(
    expect.objectContaining({ id: '1', selectDate: `2024-05-${day} 09:00:00`, repeatType, selectDay }),
  );
});

it.each(['', 'soon', null as never])(
  'proposes the next hour for a reminder whose date says "%s"',
  async (selectDate) => {
    jest.setSystemTime(new Date(2024, 4, 3, 8, 20));
    const updateAlarmCallback = jest.fn(async () => true);
    const alarmItem = taskOf(record(1, { switcher: true, selectDate }));
    edit({ title: '', alarmItem, updateAlarmCallback }).save();
    expect(updateAlarmCallback).toHaveBeenCalledWith(
      expect.objectContaining({ isOpen: true, selectDate: '2024-05-03 09:00:00' }),
    );
  },
);

it('asks before leaving only when something differs', async () => {
  const editTask = (changes: Partial<TaskReminderRecord>) => {
    const alarmItem = taskOf(record(1, { ...reminding, ...changes }));
    return edit({ title: '', alarmItem, updateAlarmCallback: async () => true });
  };
  const daily = editTask({ repeatType: '1', repeatPriod: '0000000' });
  daily.navigation.params.back?.();
  await wait(0);
  expect(daily.navigation.pop).toHaveBeenCalled();

  const { editor, navigation } = editTask({ repeatType: '5', repeatPriod: '1111111' });
  editor.chooseDays(editor.state.selectDay);
  expect(repeatInWords(editor.state)).toBe('Every day');
  editor.chooseTime('10:00');
  navigation.params.back?.();
  await wait(0);
  expect(navigation.pop).not.toHaveBeenCalled();
  editor.chooseTime('09:00');
  navigation.params.back?.();
  await wait(0);
  expect(navigation.pop).toHaveBeenCalled();
});

it.each([
  [{ repeatType: '2' }, 'en', 'Weekly  at 09:00'],
  [{ repeatType: 5 as never, repeatPriod: '1000001' }, 'en', 'Sun.、Mon. at 09:00'],
  [{ repeatType: '5', repeatPriod: '1111111' }, 'en', 'Custom Every day at 09:00'],
  [{ isComplete: true }, 'en', 'May 01 2024 at 09:00 Completed'],
  [{ isComplete: true }, 'zh-CN', '2024/05/01 at 09:00 Completed'],
  [{ isComplete: true, selectDate: '' }, 'en', 'Completed'],
])('says when a task from the watch reminds: %j', (fields, languageId, text) => {
  expect(reminderInWords(taskOf(record(1, { ...reminding, ...fields })), languageId)).toBe(text);
});
