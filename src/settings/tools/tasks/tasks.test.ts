/*
 * Tests the task list and the task editor on a simulated watch, and some functions of `tasks.ts`
 * directly. Each test starts with fake timers, no toasts and a newly connected watch. `openTasks`
 * stores records on that watch and opens the list, while `openEditor` opens the editor alone with
 * a mock as its save callback. The tests then use the screen like a user and compare its text, the
 * toasts, the saved task or the records read back from the watch.
 */
import { cleanup, fireEvent, screen } from '@testing-library/react';
import {
  advanceTime,
  enterText,
  findElement,
  getScreenText,
  openNextScreen,
  renderScreen,
  tap,
  turnWheel,
} from '../../../app/navigation/screenTesting';
import { onToast } from '../../../app/widgets/testing';
import {
  addConnectedWatch,
  FakeWatchCloud,
  OTHER_WATCH,
  pressControl,
  resetWatches,
} from '../../../device/testing';
import { Strings } from '../../../i18n/lookup';
import { setLanguage } from '../../../i18n/testing/setLanguage';
import { Iot } from '../../../platform/native/Iot';
import type { TaskReminderRecord } from '../../../platform/native/watchLists';
import { deleteRow } from '../testing';
import { AddNewTaskReminderScreenView } from './AddNewTaskReminderScreenView';
import { TaskRemindersScreenView } from './TaskRemindersScreenView';
import { formatReminder, parseTask, removeSurplusTask, type TaskReminderItem } from './tasks';

const { mac } = OTHER_WATCH;
const toasts: string[] = [];

/**
 * Creates an incomplete task without a reminder. The text contains the ID, so tests can find a row
 * by a name such as "Task 2".
 */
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

/**
 * Both ends are included: 1 and 3 give 3 - 1 + 1 = 3 records.
 */
const createRecords = (first: number, last: number, changes?: Partial<TaskReminderRecord>) =>
  Array.from({ length: last - first + 1 }, (_, index) => createRecord(first + index, changes));

const reminderFields = { switcher: true, selectDate: '2024-05-01 09:00:00' };

// The fake timers and the fake cloud are installed before the watch is added, so that step already
// uses them.
beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  // Emptied and not replaced, because the tests and the toast callback share this array.
  toasts.length = 0;
  onToast((text) => toasts.push(text));
  await resetWatches();
  await addConnectedWatch(OTHER_WATCH);
});
// Language and failing command would otherwise carry over to the next test.
afterEach(() => {
  setLanguage('en');
  pressControl('Phone settings', 'Command that fails', 'none');
});

/**
 * Can be called twice in one test to close and reopen the list, since it first removes what was
 * rendered. Without records it leaves the tasks on the watch as they are, so a test that needs an
 * empty watch has to write an empty list itself.
 */
async function openTasks(...watchTasks: TaskReminderRecord[]) {
  cleanup();
  if (watchTasks.length > 0) await Iot.devicesManager.setTaskReminder(mac, watchTasks);
  const navigation = renderScreen(TaskRemindersScreenView, { mac });
  expect(getScreenText()).toBe('(loading) | Loading...');
  await advanceTime();
  // Goes the whole way from the list to the editor and back, so the ID is chosen by `addTask` and
  // not by the test.
  const createTask = async (taskMsg: string) => {
    await tap('Add');
    await openNextScreen(AddNewTaskReminderScreenView, navigation);
    expect(getScreenText()).toMatch(/^Add reminder/);
    await enterText(taskMsg);
    await tap('CONFIRM');
  };
  return { navigation, createTask };
}

/** Opens the editor for a new task, or for one with a reminder at 09:00. */
async function openEditor(reminder?: Partial<TaskReminderRecord>) {
  cleanup();
  // Resolves to true, as `saveTask` does when saving works.
  const onSave = jest.fn(async (_: TaskReminderItem) => true);
  // Without an argument this stays undefined and the editor gets the callback for a new task. Even
  // an empty object selects editing.
  const alarmItem = reminder && parseTask(createRecord(1, { ...reminderFields, ...reminder }));
  const navigation = renderScreen(AddNewTaskReminderScreenView, {
    title: 'Task',
    ...(alarmItem ? { alarmItem, updateAlarmCallback: onSave } : { createAlarmCallback: onSave }),
  });
  await advanceTime();
  return { navigation, onSave };
}

/**
 * Reads from the watch and not from the screen, so a test notices when a change was shown but not
 * written.
 */
const getWatchTasks = async () =>
  JSON.parse((await Iot.devicesManager.getTaskReminder(mac)) as string) as TaskReminderRecord[];
const getWatchTaskIds = async () => (await getWatchTasks()).map(({ id }) => id);

it('reuses the ID of a deleted task only after the screen was closed', async () => {
  // The screen knows the IDs 1, 2 and 3, so Milk gets 4 although 2 was deleted. After reopening it
  // knows 1, 3 and 4, so Bread gets 2.
  const { createTask } = await openTasks(...createRecords(1, 3));
  await deleteRow('Task 2');
  await createTask('Milk');
  expect(getScreenText()).toBe('Reminder | Not completed | Task 1 | Task 3 | Milk | Add');
  expect(await getWatchTaskIds()).toEqual(['1', '3', '4']);
  await (await openTasks()).createTask('Bread');
  expect(await getWatchTaskIds()).toEqual(['1', '3', '4', '2']);
});

it('reads the tasks again when the user taps the error message', async () => {
  await Iot.devicesManager.setTaskReminder(mac, []);
  // Only reading fails, and only from here on, so the empty list above is still written.
  pressControl('Phone settings', 'Command that fails', 'getTaskReminder');
  await openTasks();
  pressControl('Phone settings', 'Command that fails', 'none');
  await tap('Operation failed. Please try again.');
  expect(getScreenText()).toBe('Reminder | EMPTY | Add');
});

it('gives a new task an unused ID even if reading the tasks failed at first', async () => {
  pressControl('Phone settings', 'Command that fails', 'getTaskReminder');
  // The failed read leaves the list without a value, so adding a task has to read again. Otherwise
  // Milk would also get ID 1.
  const { createTask } = await openTasks(createRecord(1));
  pressControl('Phone settings', 'Command that fails', 'none');
  await createTask('Milk');
  expect(await getWatchTaskIds()).toEqual(['1', '2']);
});

it('edits the task that was tapped, which stays completed', async () => {
  // Two completed tasks, so the test would notice if the wrong one were changed or if editing
  // reset the completion.
  const { navigation } = await openTasks(createRecord(1), ...createRecords(2, 3, { isComplete: true }));
  fireEvent.click(screen.getByText('Task 2'));
  await openNextScreen(AddNewTaskReminderScreenView, navigation);
  expect(getScreenText()).toMatch(/^Edit task \| Task 2 \| /);
  await enterText('Milk');
  await tap('CONFIRM');
  expect(await getWatchTasks()).toEqual([
    createRecord(1),
    createRecord(2, { taskMsg: 'Milk', isComplete: true }),
    createRecord(3, { isComplete: true }),
  ]);
});

it('keeps the reminder of a task that is completed and reopened', async () => {
  await openTasks(
    createRecord(1, { ...reminderFields, repeatType: '1' }),
    createRecord(2),
    createRecord(3, { isComplete: true }),
  );
  expect(getScreenText()).toBe(
    'Reminder | Not completed | Task 1 | Daily  at 09:00 | Task 2 | Completed | Task 3 | Add',
  );
  const checkBoxes = screen.getAllByRole('checkbox');
  expect(checkBoxes.map((checkBox) => checkBox.getAttribute('aria-checked'))).toEqual([
    'false',
    'false',
    'true',
  ]);
  // No time passes between the two taps, so the second is rejected with a toast and Task 2 stays
  // incomplete.
  for (const checkBox of checkBoxes.slice(0, 2)) fireEvent.click(checkBox);
  // Longer than the 1000 passed to the touch filter, so the next tap counts again.
  await advanceTime(1500);
  expect(toasts).toEqual(['Tapping too fast']);
  // The changed task moves to the end of the list, behind Task 3, which was completed before.
  expect(await getWatchTaskIds()).toEqual(['2', '3', '1']);
  // Reopening puts Task 1 at the end again, but the watch receives incomplete tasks first, hence
  // the order 2, 1, 3.
  await tap('Task 1');
  expect(await getWatchTasks()).toEqual([
    createRecord(2),
    createRecord(1, { ...reminderFields, repeatType: '1' }),
    createRecord(3, { isComplete: true }),
  ]);
});

it('does not restore a task that the user has deleted on the watch', async () => {
  await openTasks(...createRecords(1, 2));
  // Changes the watch behind the open screen, which goes on showing Task 1 until the tap.
  await Iot.devicesManager.setTaskReminder(mac, [createRecord(2)]);
  fireEvent.click(screen.getAllByRole('checkbox')[0] as Element);
  await advanceTime();
  expect(await getWatchTasks()).toEqual([createRecord(2)]);
  expect(toasts).toEqual([Strings('entry_is_gone')]);
});

it('allows no more than 20 open tasks', async () => {
  const { navigation } = await openTasks(...createRecords(1, 20), createRecord(21, { isComplete: true }));
  // Adding a task and reopening Task 21 would each make 21 incomplete tasks, so both end with the
  // same toast.
  await tap('Add', 'Task 21');
  expect(navigation.navigate).not.toHaveBeenCalled();
  const limitToast = 'You can only create up to twenty task reminders';
  expect([toasts, (await getWatchTasks())[20]?.isComplete]).toEqual([[limitToast, limitToast], true]);
  // The user can still complete a task.
  await advanceTime();
  // Completing needs no free space: 19 incomplete tasks remain, and 2 are completed.
  await tap('Task 1');
  expect((await getWatchTasks()).filter(({ isComplete }) => isComplete)).toHaveLength(2);
});

const createCompletedFields = (selectDate: string) => ({ isComplete: true, switcher: true, selectDate });

// Each case lists the last two of the 21 tasks and the ID of the one that has to go.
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
  // The first 19 have reminders in May, later than the dates in January below, so the choice falls
  // on one of the last two. When both have the same date, the comparison with `<=` picks the later
  // one.
  const tasks = [...createRecords(1, 19, createCompletedFields('2024-05-01 09:00:00')), ...last].map(
    parseTask,
  );
  const newest = tasks.pop() as TaskReminderItem;
  const remainingTasks = removeSurplusTask([...tasks, newest]);
  // Finds the removed task by object identity, which works because `removeSurplusTask` returns the
  // same objects.
  expect([...tasks, newest].filter((task) => !remainingTasks.includes(task)).map((task) => task.id)).toEqual([
    id,
  ]);
});

it('suggests the next full hour, even if it is tomorrow', async () => {
  // Months count from 0, so this is 3 May at 23:40. The next full hour is 00:00 on 4 May, which
  // also makes the monthly repeat "04".
  jest.setSystemTime(new Date(2024, 4, 3, 23, 40));
  const { onSave } = await openEditor();
  // A text of spaces counts as empty, so the editor must not save it.
  await enterText('  ');
  await tap('CONFIRM');
  expect(onSave).not.toHaveBeenCalled();
  await enterText('Milk');
  await tap('Notify', 'Repeat', 'Monthly', 'CONFIRM');
  expect(getScreenText()).toMatch(
    /Milk .* on \| Date \| 2024\/05\/04 \| Time \| 00:00 \| Repeat \| Monthly 04$/,
  );
  const saveButton = findElement('CONFIRM');
  fireEvent.click(saveButton);
  // The second click comes before the first save has finished, and exactly one call is expected.
  fireEvent.click(saveButton);
  const milk = {
    taskMsg: 'Milk',
    selectDate: '2024-05-04 00:00:00',
    repeatType: '3',
    detailTitle: 'Monthly 04',
  };
  expect(onSave.mock.calls).toEqual([[expect.objectContaining(milk)]]);
});

/**
 * The rightmost digit stands for Monday and the leftmost for Sunday.
 */
const MONDAY = '0000001';
const MONDAY_AND_WEDNESDAY = '0000101';
/**
 * The first CONFIRM accepts the custom repeat, the second the weekdays. Called without days, it
 * confirms an empty selection.
 */
const selectWeekdays = (...days: string[]) => tap('Repeat', 'Custom', 'CONFIRM', ...days, 'CONFIRM');

// The columns after the action are the expected day in May, the repeat type, the weekdays for the
// watch and the text on the screen. The editor starts at 3 May 2024, a Friday, so a reminder on
// Mondays first comes on the 6th.
it.each<[string, () => Promise<void>, string, string, string, string]>([
  ['on one weekday', () => selectWeekdays('Mon.'), '06', '5', MONDAY, 'Mon'],
  ['on several weekdays', () => selectWeekdays('Wed.', 'Mon.'), '06', '5', MONDAY_AND_WEDNESDAY, 'Mon,Wed'],
  [
    'on selected weekdays from a later date on',
    async () => {
      await selectWeekdays('Mon.', 'Wed.');
      await tap('Date');
      // 7 May is a Tuesday, so the first selected weekday from then on is Wednesday, the 8th.
      turnWheel('Day', '07');
      await tap('CONFIRM');
    },
    '08',
    '5',
    MONDAY_AND_WEDNESDAY,
    'Mon,Wed',
  ],
  ['once, because no weekday was selected', () => selectWeekdays(), '03', '0', '', 'Only once'],
  [
    'daily, although weekdays were selected before',
    async () => {
      // Saturday is 4 May, yet the 3rd is expected: changing to daily also brings back the
      // original date.
      await selectWeekdays('Sat.');
      await tap('Repeat', 'Daily', 'CONFIRM');
    },
    '03',
    '1',
    '',
    'Daily',
  ],
])('reminds %s', async (_, changeRepeat, day, repeatType, selectDay, inWords) => {
  const { onSave } = await openEditor({ selectDate: '2024-05-03 09:00:00' });
  await changeRepeat();
  expect(getScreenText()).toContain(`Date | 2024/05/${day} | Time | 09:00 | Repeat | ${inWords}`);
  await tap('CONFIRM');
  expect(onSave).toHaveBeenCalledWith(
    expect.objectContaining({ id: '1', selectDate: `2024-05-${day} 09:00:00`, repeatType, selectDay }),
  );
});

it.each(['', 'soon', null as never])(
  'suggests the next hour for a reminder whose date is "%s"',
  async (selectDate) => {
    // It is 08:20, so the next full hour is 09:00 on the same day.
    jest.setSystemTime(new Date(2024, 4, 3, 8, 20));
    const { onSave } = await openEditor({ selectDate });
    await tap('CONFIRM');
    expect(onSave).toHaveBeenCalledWith(
      expect.objectContaining({ isOpen: true, selectDate: '2024-05-03 09:00:00' }),
    );
  },
);

async function selectMinutes(minutes: string) {
  await tap('Time');
  turnWheel('min', minutes);
  await tap('CONFIRM');
}

it('asks for confirmation only if the task has been changed', async () => {
  // Opening a task and going back at once must not count as a change.
  const dailyTask = await openEditor({ repeatType: '1', repeatPriod: '0000000' });
  await tap('BACK');
  expect(dailyTask.navigation.pop).toHaveBeenCalled();

  const { navigation } = await openEditor({ repeatType: '5', repeatPriod: '1111111' });
  // Confirms the repeat and the weekdays as they were, so only the minutes differ afterwards.
  await tap('Repeat', 'CONFIRM', 'CONFIRM');
  expect(getScreenText()).toMatch(/Every day$/);
  await selectMinutes('30');
  await tap('BACK');
  expect(getScreenText()).toBe('Are you sure you want to discard your changes? | NO | YES');
  await tap('NO');
  expect(navigation.pop).not.toHaveBeenCalled();
  // Restores the original time. The editor then closes without a question, so what matters is a
  // difference in values, not whether something was touched.
  await selectMinutes('00');
  await tap('BACK');
  expect(navigation.pop).toHaveBeenCalled();
});

// Each case gives the changed fields, the language ID and the expected text. The word "Custom" is
// missing when only some weekdays are selected, but stays with all seven. The double space after
// "Weekly" arises because `formatWatchRepeat` adds a space even when no day follows.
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
    // Has to come before `parseTask`, which already translates the repeat text and stores it in
    // the task.
    setLanguage(languageId);
    const task = parseTask(createRecord(1, { ...reminderFields, repeatType: '3' }));
    expect(formatReminder(task, languageId)).toBe(text);
  },
);
