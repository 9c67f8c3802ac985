/*
 * Tests the alarm list and its editor together against a simulated watch. `openAlarms` renders the
 * list, and `openEditor` taps a row or button and renders the editor with the parameters that the
 * list passed on. Saving goes back through the list to the watch, so the tests compare both the
 * screen text and the alarms read from the watch. Before each test, the clock is set to 07:25 and
 * the watch gets one alarm, at 07:00 on working days.
 */
import { cleanup, fireEvent } from '@testing-library/react';
import { showSystemScreen } from '../../../../sim/phone/showSystemScreen';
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
  dismissWatchNotice,
  FakeWatchCloud,
  pressControl,
  pressOnWatch,
  resetWatches,
  WATCH,
} from '../../../device/testing';
import { DataCache } from '../../../platform/DataCache';
import { appEvents } from '../../../platform/events';
import { Iot } from '../../../platform/native/Iot';
import { HourTimeUnit } from '../../../platform/units';
import { deleteRow } from '../testing';
import { AlarmListScreenView } from './AlarmListScreenView';
import { parseAlarms } from './alarms';
import { CreateNewAlarmScreenView } from './CreateNewAlarmScreenView';

/**
 * Collects the messages of the current test. It is emptied in place before each one.
 */
const toasts: string[] = [];

let testCount = 0;

beforeEach(async () => {
  // The simulated watch can't go back in time. Start each test a day later, five minutes before the suggested alarm.
  testCount++;
  // Hours above 23 roll over into later days. For the first test, 1 * 24 + 7 = 31 hours gives
  // 07:25 on the next day.
  jest.useFakeTimers({ now: new Date().setHours(testCount * 24 + 7, 25, 0, 0) });
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  toasts.length = 0;
  onToast((text) => toasts.push(text));
  await resetWatches();
  await addConnectedWatch(WATCH);
  await setWatchAlarms('07:00');
});
// Runs even if a test fails halfway, so that a command set to fail doesn't affect the next test.
afterEach(() => pressControl('Phone settings', 'Command that fails', 'none'));

/**
 * Removes the rendered screens first, so a second call within a test shows a list that was read
 * from the watch again.
 */
async function openAlarms() {
  cleanup();
  const navigation = renderScreen(AlarmListScreenView, { mac: WATCH.mac });
  // The loading text can only be seen before time advances, because the read hasn't finished yet.
  expect(getScreenText()).toBe('(loading) | Loading...');
  await advanceTime();
  /** Opens the editor for the alarm whose time is tapped, or for a new one. */
  const openEditor = async (button = 'New alarm') => {
    await tap(button);
    return openNextScreen(CreateNewAlarmScreenView, navigation);
  };
  return { navigation, openEditor };
}

async function enterLabel(label: string) {
  await tap('Label');
  await enterText(label);
  await tap('CONFIRM');
}

/**
 * Uses the parser of the list, so expectations can name fields such as `title` and `isOpen`
 * instead of those of the platform.
 */
const getWatchAlarms = async () => parseAlarms(await Iot.devicesManager.getAlarmClock(WATCH.mac));

/** Replaces the alarms of the watch with alarms for working days. */
const setWatchAlarms = (...times: string[]) =>
  Iot.devicesManager.setAlarmClock(
    WATCH.mac,
    times.map((time) => ({
      time,
      id: '',
      switcher: true,
      repeatPriod: '0011111',
      reserved: '',
      label: '',
    })),
  );

const HEADING = 'Alarm | Alarms set in the app will sync with alarms on the watch';
/**
 * Text for the mask '0011111'. The first digit stands for Sunday, the second for Saturday, and so
 * on back to Monday as the last one.
 */
const WORKING_DAYS = 'Mon.、Tue.、Wed.、Thu.、Fri.';

/** Returns the texts of the alarms in the list. */
const getShownAlarms = () => getScreenText().slice(`${HEADING} | `.length, -' | New alarm'.length);

it('shows a one-time alarm as off after it has rung', async () => {
  const { openEditor } = await openAlarms();
  await openEditor();
  expect(getScreenText()).toBe(
    'Create alarm | Time | 07:30 | Repeat | Only once | Label | Alarms | SAVE ALARM',
  );
  await tap('Time');
  turnWheel('min', '31');
  await tap('CONFIRM');
  await enterLabel('Tea');
  expect(getScreenText()).toBe('Create alarm | Time | 07:31 | Repeat | Only once | Label | Tea | SAVE ALARM');
  // The button is clicked twice without a pause in between. The list below must still contain only
  // one alarm for 07:31.
  const saveButton = findElement('SAVE ALARM');
  fireEvent.click(saveButton);
  fireEvent.click(saveButton);
  await advanceTime();
  expect(getScreenText()).toBe(
    `${HEADING} | 07:00 | ${WORKING_DAYS} | on | 07:31 | Tea Only once | on | New alarm`,
  );
  dismissWatchNotice();
  // Three minutes after 07:25 the alarm for 07:31 must not have rung yet. Three more minutes take
  // the clock to 07:31, when the watch shows its label.
  await advanceTime(3 * 60_000);
  expect(dismissWatchNotice()).toBeUndefined();
  await advanceTime(3 * 60_000);
  expect(dismissWatchNotice()).toBe('Tea');
  // The watch has switched the alarm off by itself, so the list must be read again to show this.
  await openAlarms();
  expect(getShownAlarms()).toBe(`07:00 | ${WORKING_DAYS} | on | 07:31 | Tea Only once | off`);
});

function leaveAndReturnToApp() {
  showSystemScreen({ title: 'Home screen', text: '' }, () => {});
  showSystemScreen(undefined, () => {});
}
/**
 * Only emits the event. The connection of the simulated watch stays as it is.
 */
const reportConnection = () => appEvents.emit('ConnectEvent', { mac: WATCH.mac, connected: true });

it.each([
  ['the user returns to the app', leaveAndReturnToApp],
  ['the watch is connected again', reportConnection],
])('when %s, shows that a one-time alarm has rung, and keeps it off', async (_, triggerRead) => {
  const { openEditor } = await openAlarms();
  await openEditor();
  await tap('SAVE ALARM');
  // The new alarm has the suggested time 07:30, so it rings within these six minutes. The list
  // still shows it as on, because nothing has made it read the watch again.
  await advanceTime(6 * 60_000);
  expect(getShownAlarms()).toMatch(/07:30 .* on$/);
  triggerRead();
  await advanceTime();
  expect(getShownAlarms()).toMatch(/07:30 .* off$/);
  // Switching one alarm sends the whole list to the watch. If the list still had 07:30 as on, this
  // tap would switch the alarm that has rung on again.
  await tap(`07:00 ${WORKING_DAYS}`);
  expect((await getWatchAlarms()).map(({ isOpen }) => isOpen)).toEqual([false, false]);
});

// The content of the alarms can't tell them apart here, so the label must reach the second one by
// its position.
it('edits the selected one of two identical alarms, even if the list was read again meanwhile', async () => {
  await setWatchAlarms('07:00', '07:00');
  const { openEditor } = await openAlarms();
  // This taps the last one.
  await openEditor('07:00');
  // Makes the list read the alarms again while the editor is open, which replaces the items that
  // the editor was opened from.
  reportConnection();
  await advanceTime();
  await enterLabel('Tea');
  await tap('SAVE ALARM');
  expect((await getWatchAlarms()).map(({ alarmName }) => alarmName)).toEqual(['', 'Tea']);
});

it('switches the alarm that was tapped, even if another one is identical', async () => {
  await setWatchAlarms('07:00', '07:00');
  await openAlarms();
  // After the first tap the two alarms differ only in `isOpen`, which `getAlarmKey` leaves out, so
  // they still have the same key. Each further tap must change the same row again.
  for (const state of ['off', 'on', 'off']) {
    // This taps the last one.
    await tap(`07:00 ${WORKING_DAYS}`);
    expect(getShownAlarms()).toBe(`07:00 | ${WORKING_DAYS} | on | 07:00 | ${WORKING_DAYS} | ${state}`);
  }
});

it('edits, switches and deletes one alarm among others', async () => {
  const { openEditor } = await openAlarms();
  await openEditor('07:00');
  expect(getScreenText()).toBe(`Edit alarm | Time | 07:00 | Repeat | ${WORKING_DAYS} | Label | SAVE ALARM`);
  // Tapping the five selected days clears them. The empty selection has no text of its own, so the
  // editor shows "Only once".
  await tap('Repeat', 'Mon.', 'Tue.', 'Wed.', 'Thu.', 'Fri.', 'CONFIRM');
  expect(getScreenText()).toContain('Repeat | Only once');
  await tap('Repeat', 'Mon.', 'Sun.', 'CONFIRM', 'SAVE ALARM');
  // This text was made by the editor, which formats weekdays differently from `parseAlarms`. That
  // is why it isn't "Mon.、" as in alarms read from the watch.
  expect(getShownAlarms()).toBe('07:00 | Sun,Mon | on');
  expect(await getWatchAlarms()).toMatchObject([{ title: '07:00', selectDay: '1000001', isOpen: true }]);

  await setWatchAlarms('06:00', '07:00', '08:00');
  await openAlarms();
  // One alarm is switched off before another is deleted, to check that the deletion keeps the
  // state of the remaining ones.
  await tap(`08:00 ${WORKING_DAYS}`);
  await deleteRow(`07:00 ${WORKING_DAYS}`);
  expect(await getWatchAlarms()).toMatchObject([
    { title: '06:00', isOpen: true },
    { title: '08:00', isOpen: false },
  ]);
  for (const time of ['06:00', '08:00']) await deleteRow(`${time} ${WORKING_DAYS}`);
  expect(getShownAlarms()).toBe('No alarm set');
});

it('does not overwrite alarms that could not be read', async () => {
  pressControl('Phone settings', 'Command that fails', 'getAlarmClock');
  const { navigation, openEditor } = await openAlarms();
  expect(getShownAlarms()).toBe('Operation failed. Please try again.');
  // Both taps try to read the alarms again. Together with the first attempt that makes three
  // messages, and the editor must not open while the existing alarms are unknown.
  await tap('Operation failed. Please try again.', 'New alarm');
  expect([navigation.navigate.mock.calls, toasts]).toEqual([[], Array(3).fill('Syncing failed')]);
  pressControl('Phone settings', 'Command that fails', 'none');
  await openEditor();
  await tap('SAVE ALARM');
  // The alarm for 07:00 is still there, so the new one was added to the alarms on the watch
  // instead of replacing them.
  expect((await getWatchAlarms()).map(({ title }) => title)).toEqual(['07:00', '07:30']);
});

it('allows no more than five alarms', async () => {
  await setWatchAlarms('06:00', '07:00', '08:00', '09:00');
  const { navigation, openEditor } = await openAlarms();
  await openEditor();
  // Saving brings the number of alarms from four to five, so the second tap on the button shows a
  // message instead of opening the editor.
  await tap('SAVE ALARM', 'New alarm');
  expect(navigation.navigate).toHaveBeenCalledTimes(1);
  expect(toasts).toEqual(['You can only create up to five alarms']);
});

it('shows times in the 12-hour format if the user has selected it', async () => {
  const { unitProps } = DataCache.getInstance();
  unitProps.hourTimeUnit = HourTimeUnit.HourTime12;
  await setWatchAlarms('00:05', '19:30');
  await openAlarms();
  // The list is already rendered, so the setting can be restored before the check. A failing check
  // then doesn't leave the 12-hour format to later tests.
  unitProps.hourTimeUnit = HourTimeUnit.HourTime24;
  expect(getShownAlarms()).toBe(`12:05 AM | ${WORKING_DAYS} | on | 7:30 PM | ${WORKING_DAYS} | on`);
});

it('limits the length of labels, ignoring surrounding spaces', async () => {
  const { openEditor } = await openAlarms();
  await openEditor();
  await tap('Label');
  expect(getScreenText()).toBe('Edit label | Alarms | CANCEL | CONFIRM');
  // Eleven characters are one too many, so the dialog stays open with the text.
  await enterText('12345678901');
  await tap('CONFIRM');
  expect(getScreenText()).toBe('Edit label | 12345678901 | CANCEL | CONFIRM');
  // Twelve characters, but ten without the spaces, so the label is accepted. It is saved with its
  // spaces, as the last check shows.
  await enterText(' 1234567890 ');
  await tap('CONFIRM', 'Label');
  // This label is cancelled and must not replace the one confirmed before.
  await enterText('Tea');
  await tap('CANCEL', 'SAVE ALARM');
  expect((await getWatchAlarms())[1]).toMatchObject({ alarmName: ' 1234567890 ' });
});

// The first two rows have the fields of Android, the last two those of iOS, recognized by `onOff`.
// A missing label leaves only the repeat text, while an empty one still adds the separating space,
// as in the last row.
it.each([
  [{ switcher: true, repeatPriod: '0000000', label: 'Gym' }, 'Gym Only once'],
  [{ switcher: true, repeatPriod: '1111111' }, 'Every day'],
  [{ onOff: true, repeat: '0100000' }, 'Sat.'],
  [{ onOff: true, repeat: '1000010', label: '' }, ' Sun.、Tue.'],
])('describes the alarm %j from Android or iOS', (fields, detailTitle) => {
  expect(parseAlarms(JSON.stringify([{ time: '07:00', ...fields }]))).toMatchObject([
    { isOpen: true, detailTitle },
  ]);
});

// A failed read after returning must be silent and must keep the alarms that are already shown.
it('shows no message if the user returns to the app while the watch is out of range', async () => {
  await openAlarms();
  pressOnWatch(WATCH, 'In range', 'off');
  await advanceTime();
  leaveAndReturnToApp();
  await advanceTime();
  expect(toasts).toEqual([]);
  expect(getScreenText()).toContain('07:00');
});
