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
import { markWatchAsAdded, markWatchAsReset, saveSwitch, sendMissingSwitches } from './storedSwitches';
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
  await markWatchAsAdded(mac);
  await sendMissingSwitches(mac, '7');
  expect(await readWatchSwitch(call_switch)).toBe(false);
});

it.each([
  ['is disconnected', () => pressOnWatch(WATCH, 'In range', 'off'), 'Please connect the device first'],
  [
    'rejects it',
    () => pressControl('Phone settings', 'Command that fails', 'switchDisturbMode'),
    'Failed to turn on Do Not Disturb Mode',
  ],
])('sends the setting later if the watch %s', async (_, simulateFailure, expectedToast) => {
  const screen = await openScreen(disturb_mode, false);
  simulateFailure();
  void screen.changeSwitch(true);
  await advanceTime(0);
  pressControl('Phone settings', 'Command that fails', 'none');
  expect([screen.state.isOn, toasts]).toEqual([true, [expectedToast]]);

  pressOnWatch(WATCH, 'In range', 'on');
  await Iot.devicesManager.disConnectDevice(mac);
  await addConnectedWatch(WATCH);
  expect(await readWatchSwitch(disturb_mode)).toBe(false);
  await sendMissingSwitches(mac, '7');
  expect(await readWatchSwitch(disturb_mode)).toBe(true);
});

it("doesn't send a rejected setting later if the user has seen the watch's own value since", async () => {
  const screen = await openScreen(disturb_mode, false);
  pressControl('Phone settings', 'Command that fails', 'switchDisturbMode');
  await screen.changeSwitch(true);
  pressControl('Phone settings', 'Command that fails', 'none');
  const navigate = jest.fn();
  await openSwitchScreen({ navigate }, disturb_mode, { mac, userId: '7' });
  await openScreen(disturb_mode, navigate.mock.lastCall[1].toggle);
  await sendMissingSwitches(mac, '7');
  expect(await readWatchSwitch(disturb_mode)).toBe(false);
});

it.each([
  ['the user has reopened the screen', () => openScreen(disturb_mode, false)],
  [
    'the setting was changed on the watch',
    async () => {
      appEvents.emit('DeviceBaseEvent', { category: 'disturb', result: '00' });
      await saveSwitch(mac, disturb_mode, false);
    },
  ],
])("doesn't send a setting again if %s before it was rejected", async (_, showWatchValue) => {
  const screen = await openScreen(disturb_mode, false);
  pressControl('Phone settings', 'Command that fails', 'switchDisturbMode');
  pressControl('Phone settings', 'Response delay (ms)', '5000');
  const changePromise = screen.changeSwitch(true);
  await advanceTime(0);
  pressControl('Phone settings', 'Response delay (ms)', '0');
  const openedScreen = (await showWatchValue()) ?? screen;
  await advanceTime(5000);
  await changePromise;
  pressControl('Phone settings', 'Command that fails', 'none');
  await sendMissingSwitches(mac, '7');
  expect([toasts.length, openedScreen.state.isOn, await readWatchSwitch(disturb_mode)]).toEqual([
    1,
    false,
    false,
  ]);
});

it("doesn't send a rejected setting if the user opens its screen while another one is being sent", async () => {
  pressControl('Phone settings', 'Command that fails', 'switchDisturbMode');
  for (const type of [bright_screen, disturb_mode]) await (await openScreen(type, false)).changeSwitch(true);
  pressControl('Phone settings', 'Command that fails', 'none');
  pressControl('Phone settings', 'Response delay (ms)', '1000');
  const sendPromise = sendMissingSwitches(mac, '7');
  await openScreen(disturb_mode, false);
  await advanceTime(2000);
  await sendPromise;
  pressControl('Phone settings', 'Response delay (ms)', '0');
  expect([await readWatchSwitch(bright_screen), await readWatchSwitch(disturb_mode)]).toEqual([true, false]);
});

it.each([
  ['always rejects another one', 'switchDisturbMode', 'error'],
  ['never responds to another one', 'switchDisturbMode', 'no response'],
  ["always rejects the record of the user's settings", 'setAllMsgSwitch', 'error'],
])('sends a missing setting even if the watch %s', async (_, command, failureType) => {
  await markWatchAsAdded(mac);
  pressOnWatch(WATCH, 'In range', 'off');
  for (const type of [disturb_mode, incall_remind]) await (await openScreen(type, false)).changeSwitch(true);
  pressOnWatch(WATCH, 'In range', 'on');
  await addConnectedWatch(WATCH);
  await Iot.devicesManager.setCallSwitch(mac, false);
  pressControl('Phone settings', 'Type of failure', failureType);
  pressControl('Phone settings', 'Command that fails', command);
  void sendMissingSwitches(mac, '7');
  await advanceTime(15_000);
  pressControl('Phone settings', 'Command that fails', 'none');
  expect(await readWatchSwitch(call_switch)).toBe(true);
});

it('still sends a rejected setting if the user has left before its screen could open', async () => {
  const screen = await openScreen(disturb_mode, false);
  pressControl('Phone settings', 'Command that fails', 'switchDisturbMode');
  await screen.changeSwitch(true);
  pressControl('Phone settings', 'Command that fails', 'none');
  await openSwitchScreen({ navigate: () => {} }, disturb_mode, { mac, userId: '7' });
  await sendMissingSwitches(mac, '7');
  expect(await readWatchSwitch(disturb_mode)).toBe(true);
});

it('waits for both responses when call reminders are switched on', async () => {
  const screen = await openScreen(incall_remind, false);
  pressControl('Phone settings', 'Response delay (ms)', '14000');
  void screen.changeSwitch(true);
  await advanceTime(3 * 14_000);
  pressControl('Phone settings', 'Response delay (ms)', '0');
  expect([await readWatchSwitch(call_switch), toasts]).toEqual([true, []]);
});

it('keeps a setting that was changed on the watch, even after a reset', async () => {
  await (await openScreen(disturb_mode, true)).changeSwitch(false);
  await Iot.devicesManager.switchDisturbMode(mac, disturb_mode, true);
  await saveSwitch(mac, disturb_mode, true);
  await sendMissingSwitches(mac, '7');
  expect(await readWatchSwitch(disturb_mode)).toBe(true);

  await Iot.devicesManager.switchDisturbMode(mac, disturb_mode, false);
  await markWatchAsReset(mac);
  await sendMissingSwitches(mac, '7');
  expect(await readWatchSwitch(disturb_mode)).toBe(true);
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
