import { onToast } from '../../app/widgets/testing';
import { WatchSettings } from '../../device/enumerations';
import {
  addConnectedWatch,
  FakeWatchCloud,
  pressControl,
  pressOnWatch,
  resetWatches,
  WATCH,
} from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { parseSwitchResponse } from './parseSwitchResponse';
import { openSwitchScreen, SwitchScreen } from './SwitchScreen';
import { sendUserSwitches } from './sendUserSwitches';
import { type SwitchName, watchSwitches } from './watchSwitches';

const { incall_remind, disturb_mode, bright_screen, call_switch } = WatchSettings;
const { mac } = WATCH;
const toasts: string[] = [];
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const readWatchSwitch = async (key: string) =>
  JSON.parse((await Iot.devicesManager.getParamSetting(key)) as string)[0] === '01';

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  await resetWatches();
  await addConnectedWatch(WATCH);
  await Iot.devicesManager.switchDisturbMode(mac, disturb_mode, false);
  toasts.length = 0;
  onToast((text) => toasts.push(text));
});

async function openScreen(type: SwitchName, toggle: boolean) {
  const screen = new SwitchScreen({ mac, userId: '7', type, toggle });
  screen.onMount();
  await advanceTime(0);
  return screen;
}

it.each([
  [incall_remind, { category: 'disturb', result: '01' }, false],
  [disturb_mode, { category: 'disturb', result: '01' }, true],
  [bright_screen, { category: 'bright', result: '01' }, true],
  [bright_screen, { category: 'bright', result: '02' }, false],
] as const)('updates the switch %s only after its own events: %j', async (type, event, isOn) => {
  const screen = await openScreen(type, false);
  appEvents.emit('DeviceBaseEvent', event);
  expect(screen.state.isOn).toBe(isOn);
  appEvents.emit('DeviceBaseEvent', { category: event.category });
  expect(screen.state.isOn).toBe(false);
});

function getPanelSwitches() {
  const controls = globalThis.simulationPanel?.find(({ title }) => title === 'On the watch')?.controls;
  const list = controls?.find(({ label }) => label === 'Switches');
  return list?.kind === 'list' ? list.lines()?.map(({ text, isOn }) => `${text}: ${isOn}`) : undefined;
}

it.each(Object.keys(watchSwitches) as SwitchName[])(
  'changes the switch %s on the watch, and reads it when the screen is opened again',
  async (name) => {
    const navigate = jest.fn();
    await openSwitchScreen({ navigate }, name, { mac, userId: '7' });
    const { toggle } = navigate.mock.lastCall[1];
    const previousSwitches = getPanelSwitches();
    await (await openScreen(name, toggle)).changeSwitch(!toggle);
    expect(getPanelSwitches()).not.toEqual(previousSwitches);
    await openSwitchScreen({ navigate }, name, { mac, userId: '7' });
    expect(navigate.mock.lastCall[1].toggle).toBe(!toggle);
  },
);

it('sends the setting to the watch, and to watches that the user adds later', async () => {
  const screen = await openScreen(incall_remind, true);
  await screen.changeSwitch(false);
  expect(await readWatchSwitch(call_switch)).toBe(false);

  await Iot.devicesManager.setCallSwitch(mac, true);
  await sendUserSwitches(mac, '7');
  expect(await readWatchSwitch(call_switch)).toBe(false);
});

it.each([
  ['is disconnected', () => pressOnWatch(WATCH, 'In range', 'off'), 'Please connect the device first'],
  [
    'rejects it',
    () => pressControl('Phone settings', 'Command that fails', 'switchDisturbMode'),
    'Failed to turn on Do Not Disturb Mode',
  ],
])('shows the previous value again if the watch %s', async (_, simulateFailure, expectedToast) => {
  await Iot.devicesManager.updateUserConfig(disturb_mode, false, '7');
  const screen = await openScreen(disturb_mode, false);
  simulateFailure();
  const changePromise = screen.changeSwitch(true);
  expect(screen.state.isOn).toBe(true);
  await advanceTime(0);
  pressControl('Phone settings', 'Command that fails', 'none');
  pressOnWatch(WATCH, 'In range', 'on');
  expect([await changePromise, screen.state.isOn, toasts]).toEqual([false, false, [expectedToast]]);

  // A watch that is added later doesn't get the rejected value either.
  await addConnectedWatch(WATCH);
  await sendUserSwitches(mac, '7');
  expect(await readWatchSwitch(disturb_mode)).toBe(false);
});

it('waits for both responses when call reminders are switched on', async () => {
  const screen = await openScreen(incall_remind, false);
  pressControl('Phone settings', 'Response delay (ms)', '14000');
  void screen.changeSwitch(true);
  await advanceTime(3 * 14_000);
  pressControl('Phone settings', 'Response delay (ms)', '0');
  expect([await readWatchSwitch(call_switch), toasts]).toEqual([true, []]);
});

it.each([
  [['01'], true],
  ['["00"]', false],
  [null, false],
  [undefined, false],
  ['null', false],
  [['07'], undefined],
])('parses the response %j as %s', async (response, expected) => {
  expect(await parseSwitchResponse(Promise.resolve(response)).catch(() => undefined)).toBe(expected);
});
