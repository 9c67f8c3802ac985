import { showSystemScreen } from '../../../../sim/phone/showSystemScreen';
import { createTestNavigation } from '../../../app/navigation/testing';
import { onToast } from '../../../app/widgets/testing';
import {
  addConnectedWatch,
  dismissWatchNotice,
  FakeWatchCloud,
  pressControl,
  resetWatches,
  WATCH,
} from '../../../device/testing';
import { appEvents } from '../../../platform/events';
import { Iot } from '../../../platform/native/Iot';
import { AlarmListScreen } from './AlarmListScreen';
import { type AlarmListItem, parseAlarms } from './alarms';
import { type CreateNewAlarmParams, CreateNewAlarmScreen } from './CreateNewAlarmScreen';

const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const toasts: string[] = [];
onToast((text) => toasts.push(text));

beforeEach(async () => {
  // The simulated watch already has records up to now. Start tomorrow.
  jest.useFakeTimers({ now: new Date().setHours(24 + 8, 0, 0, 0) });
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  toasts.length = 0;
  await resetWatches();
  await addConnectedWatch(WATCH);
  await setWatchAlarms('07:00');
});
afterEach(() => pressControl('Phone settings', 'Command that fails', 'none'));

async function openAlarms() {
  const navigation = createTestNavigation({ mac: WATCH.mac });
  const screen = new AlarmListScreen(navigation as never);
  screen.onMount();
  await advanceTime(1000);
  const getAlarm = (index: number) => screen.state.alarmDataList?.[index] as AlarmListItem;
  const openEditor = () => {
    const [, params] = navigation.navigate.mock.lastCall ?? [];
    return new CreateNewAlarmScreen(createTestNavigation(params as CreateNewAlarmParams));
  };
  return { screen, navigation, openEditor, getAlarm };
}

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

it('shows a one-time alarm as off after it has rung', async () => {
  const { screen, openEditor } = await openAlarms();
  await screen.addAlarm();
  const newAlarmEditor = openEditor();
  newAlarmEditor.setTime('08:05');
  newAlarmEditor.setLabel('Tea');
  newAlarmEditor._onSaveAlarmClick();
  newAlarmEditor._onSaveAlarmClick();
  await advanceTime(1000);
  const tea = { title: '08:05', detailTitle: 'Tea Only once', isOpen: true, alarmName: 'Tea' };
  expect(screen.state.alarmDataList).toEqual([expect.anything(), expect.objectContaining(tea)]);
  dismissWatchNotice();
  await advanceTime(3 * 60_000);
  expect(dismissWatchNotice()).toBeUndefined();
  await advanceTime(2 * 60_000);
  expect(dismissWatchNotice()).toBe('Tea');
  const reopenedList = await openAlarms();
  expect(reopenedList.screen.state.alarmDataList?.[1]).toMatchObject({ ...tea, isOpen: false });
});

function leaveAndReturnToApp() {
  showSystemScreen({ title: 'Home screen', text: '' }, () => {});
  showSystemScreen(undefined, () => {});
}
const reportConnection = () => appEvents.emit('ConnectEvent', { mac: WATCH.mac, connected: true });

it.each([
  ['the user returns to the app', leaveAndReturnToApp],
  ['the watch is connected again', reportConnection],
])('when %s, shows that a one-time alarm has rung, and keeps it off', async (_, triggerRead) => {
  const { screen, openEditor, getAlarm } = await openAlarms();
  await screen.addAlarm();
  const newAlarmEditor = openEditor();
  newAlarmEditor.setTime('08:05');
  newAlarmEditor._onSaveAlarmClick();
  await advanceTime(6 * 60_000);
  expect(getAlarm(1).isOpen).toBe(true);
  triggerRead();
  await advanceTime(1000);
  expect(getAlarm(1).isOpen).toBe(false);
  screen._onChangeItemValue(getAlarm(0), false);
  await advanceTime(1000);
  expect((await getWatchAlarms()).map(({ isOpen }) => isOpen)).toEqual([false, false]);
});

it('edits the selected one of two identical alarms, even if the list was read again meanwhile', async () => {
  await setWatchAlarms('07:00', '07:00');
  const { screen, openEditor, getAlarm } = await openAlarms();
  screen.editAlarm(getAlarm(1));
  const alarmEditor = openEditor();
  reportConnection();
  await advanceTime(1000);
  alarmEditor.setTime('08:00');
  alarmEditor._onSaveAlarmClick();
  await advanceTime(1000);
  expect((await getWatchAlarms()).map(({ title }) => title)).toEqual(['07:00', '08:00']);
});

it('edits, switches and deletes one alarm among others', async () => {
  const { screen, openEditor, getAlarm } = await openAlarms();
  screen.editAlarm(getAlarm(0));
  const alarmEditor = openEditor();
  expect(alarmEditor.state.timeRepeat).toBe('Mon.、Tue.、Wed.、Thu.、Fri.');
  alarmEditor.setWeekdays('1000001');
  alarmEditor._onSaveAlarmClick();
  await advanceTime(1000);
  expect(screen.state.alarmDataList).toMatchObject([{ detailTitle: ' Sun,Mon', isOpen: true }]);

  await setWatchAlarms('06:00', '07:00', '08:00');
  const reopenedList = await openAlarms();
  reopenedList.screen._onChangeItemValue(reopenedList.getAlarm(2), false);
  reopenedList.screen.onDelete(reopenedList.getAlarm(0));
  await advanceTime(1000);
  expect(await getWatchAlarms()).toMatchObject([
    { title: '07:00', isOpen: true },
    { title: '08:00', isOpen: false },
  ]);
});

it('does not overwrite alarms that could not be read', async () => {
  pressControl('Phone settings', 'Command that fails', 'getAlarmClock');
  const { screen, navigation, openEditor } = await openAlarms();
  await Promise.all([screen.addAlarm(), advanceTime(1000)]);
  expect([navigation.navigate.mock.calls, toasts]).toEqual([[], ['Syncing failed', 'Syncing failed']]);
  pressControl('Phone settings', 'Command that fails', 'none');
  await Promise.all([screen.addAlarm(), advanceTime(1000)]);
  openEditor()._onSaveAlarmClick();
  await advanceTime(1000);
  expect((await getWatchAlarms()).map(({ title }) => title)).toEqual(['07:00', '07:30']);
});

it('allows no more than five alarms', async () => {
  await setWatchAlarms('06:00', '07:00', '08:00', '09:00');
  const { screen, navigation, openEditor } = await openAlarms();
  await screen.addAlarm();
  expect(navigation.navigate).toHaveBeenCalledTimes(1);
  openEditor()._onSaveAlarmClick();
  await advanceTime(1000);
  await screen.addAlarm();
  expect(navigation.navigate).toHaveBeenCalledTimes(1);
  expect(toasts).toEqual(['You can only create up to five alarms']);
});

it('limits the length of labels, ignoring surrounding spaces', async () => {
  const { screen, openEditor } = await openAlarms();
  await screen.addAlarm();
  const newAlarmEditor = openEditor();
  newAlarmEditor.openPicker('label');
  newAlarmEditor.setLabel('12345678901');
  expect(newAlarmEditor.state).toMatchObject({ alarmTag: 'Alarms', picker: 'label' });
  newAlarmEditor.setLabel(' 1234567890 ');
  expect(newAlarmEditor.state).toMatchObject({ alarmTag: ' 1234567890 ', picker: undefined });
});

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
