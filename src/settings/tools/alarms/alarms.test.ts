import { createTestNavigation } from '../../../app/navigation/testing';
import { onToast } from '../../../app/widgets/testing';
import {
  addConnectedWatch,
  FakeAccount,
  pressControl,
  resetWatches,
  takeNotice,
  WATCH,
} from '../../../device/testing';
import { Iot } from '../../../platform/native/Iot';
import { AlarmListScreen } from './AlarmListScreen';
import { type AlarmListItem, alarmsIn } from './alarms';
import { type CreateNewAlarmParams, CreateNewAlarmScreen } from './CreateNewAlarmScreen';

const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const told: string[] = [];
onToast((text) => told.push(text));

beforeEach(async () => {
  // The simulated watch has lived up to now.
  jest.useFakeTimers({ now: new Date().setHours(24 + 8, 0, 0, 0) });
  globalThis.fetch = new FakeAccount().fetch as never;
  told.length = 0;
  await resetWatches();
  await addConnectedWatch(WATCH);
  await putOnWatch('07:00');
});
afterEach(() => pressControl('Phone settings', 'Fails to do', 'nothing'));

async function openAlarms() {
  const navigation = createTestNavigation({ mac: WATCH.mac });
  const screen = new AlarmListScreen(navigation as never);
  screen.onMount();
  await wait(1000);
  const at = (place: number) => screen.state.alarmDataList?.[place] as AlarmListItem;
  const editor = () => {
    const [, params] = navigation.navigate.mock.lastCall ?? [];
    return new CreateNewAlarmScreen(createTestNavigation(params as CreateNewAlarmParams));
  };
  return { screen, navigation, editor, at };
}

const onWatch = async () => alarmsIn(await Iot.devicesManager.getAlarmClock(WATCH.mac));

/** Alarms for working days. */
const putOnWatch = (...times: string[]) =>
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

it('rings once at the chosen time, and is off when the list is opened again', async () => {
  const { screen, editor } = await openAlarms();
  await screen.add();
  const creating = editor();
  creating.chooseTime('08:05');
  creating.chooseLabel('Tea');
  creating._onSaveAlarmClick();
  creating._onSaveAlarmClick();
  await wait(1000);
  const tea = { title: '08:05', detailTitle: 'Tea Only once', isOpen: true, alarmName: 'Tea' };
  expect(screen.state.alarmDataList).toEqual([expect.anything(), expect.objectContaining(tea)]);
  takeNotice();
  await wait(3 * 60_000);
  expect(takeNotice()).toBeUndefined();
  await wait(2 * 60_000);
  expect(takeNotice()).toBe('Tea');
  const reopened = await openAlarms();
  expect(reopened.screen.state.alarmDataList?.[1]).toMatchObject({ ...tea, isOpen: false });
});

it('leaves an alarm off that has rung while the list was open', async () => {
  const { screen, editor, at } = await openAlarms();
  await screen.add();
  const creating = editor();
  creating.chooseTime('08:05');
  creating._onSaveAlarmClick();
  await wait(6 * 60_000);
  screen._onChangeItemValue(at(0), false);
  await wait(1000);
  expect((await onWatch()).map(({ isOpen }) => isOpen)).toEqual([false, false]);
});

it('edits, switches and deletes one alarm among others', async () => {
  const { screen, editor, at } = await openAlarms();
  screen.edit(at(0));
  const editing = editor();
  expect(editing.state.timeRepeat).toBe('Mon.、Tue.、Wed.、Thu.、Fri.');
  editing.chooseDays('1000001');
  editing._onSaveAlarmClick();
  await wait(1000);
  expect(screen.state.alarmDataList).toMatchObject([{ detailTitle: ' Sun,Mon', isOpen: true }]);

  await putOnWatch('06:00', '07:00', '08:00');
  const three = await openAlarms();
  three.screen._onChangeItemValue(three.at(2), false);
  three.screen.onDelete(three.at(0));
  await wait(1000);
  expect(await onWatch()).toMatchObject([
    { title: '07:00', isOpen: true },
    { title: '08:00', isOpen: false },
  ]);
});

it('never writes over alarms that it could not read', async () => {
  pressControl('Phone settings', 'Fails to do', 'getAlarmClock');
  const { screen, navigation, editor } = await openAlarms();
  await Promise.all([screen.add(), wait(1000)]);
  expect([navigation.navigate.mock.calls, told]).toEqual([[], ['Syncing failed', 'Syncing failed']]);
  pressControl('Phone settings', 'Fails to do', 'nothing');
  await Promise.all([screen.add(), wait(1000)]);
  editor()._onSaveAlarmClick();
  await wait(1000);
  expect((await onWatch()).map(({ title }) => title)).toEqual(['07:00', '07:30']);
});

it('offers no sixth alarm', async () => {
  await putOnWatch('06:00', '07:00', '08:00', '09:00');
  const { screen, navigation, editor } = await openAlarms();
  await screen.add();
  expect(navigation.navigate).toHaveBeenCalledTimes(1);
  editor()._onSaveAlarmClick();
  await wait(1000);
  await screen.add();
  expect(navigation.navigate).toHaveBeenCalledTimes(1);
  expect(told).toEqual(['You can only create up to five alarms']);
});

it('keeps labels short, but for the blanks around them', async () => {
  const { screen, editor } = await openAlarms();
  await screen.add();
  const creating = editor();
  creating.openPicker('label');
  creating.chooseLabel('12345678901');
  expect(creating.state).toMatchObject({ alarmTag: 'Alarms', picker: 'label' });
  creating.chooseLabel(' 1234567890 ');
  expect(creating.state).toMatchObject({ alarmTag: ' 1234567890 ', picker: undefined });
});

it.each([
  [{ switcher: true, repeatPriod: '0000000', label: 'Gym' }, 'Gym Only once'],
  [{ switcher: true, repeatPriod: '1111111' }, 'Every day'],
  [{ onOff: true, repeat: '0100000' }, 'Sat.'],
  [{ onOff: true, repeat: '1000010', label: '' }, ' Sun.、Tue.'],
])('describes the alarm %j of either phone', (fields, detailTitle) => {
  expect(alarmsIn(JSON.stringify([{ time: '07:00', ...fields }]))).toMatchObject([
    { isOpen: true, detailTitle },
  ]);
});
