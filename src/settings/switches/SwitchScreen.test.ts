import { onToast } from '../../app/widgets/testing';
import { WatchSettings } from '../../device/enumerations';
import {
  addConnectedWatch,
  FakeAccount,
  pressControl,
  pressOnWatch,
  resetWatches,
  WATCH,
} from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { bringSwitches, keepSwitch, onWatchAdded, onWatchReset } from './keptSwitches';
import { readSwitch } from './readSwitch';
import { SwitchScreen } from './SwitchScreen';
import type { SwitchName } from './watchSwitches';

const { incall_remind, disturb_mode, bright_screen, call_switch } = WatchSettings;
const { mac } = WATCH;
const told: string[] = [];
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const onWatch = async (key: string) =>
  JSON.parse((await Iot.devicesManager.getParamSetting(key)) as string)[0] === '01';

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeAccount().fetch as never;
  await resetWatches();
  await addConnectedWatch(WATCH);
  await Iot.devicesManager.switchDisturbMode(mac, disturb_mode, false);
  told.length = 0;
  onToast((text) => told.push(text));
});

async function openSwitch(type: SwitchName, toggle: boolean) {
  const screen = new SwitchScreen({ mac, userId: '7', type, toggle });
  screen.onMount();
  await wait(0);
  return screen;
}

it.each([
  [incall_remind, { category: 'disturb', result: '01' }, false],
  [disturb_mode, { category: 'disturb', result: '01' }, true],
  [bright_screen, { category: 'bright', result: '01' }, true],
  [bright_screen, { category: 'bright', result: '02' }, false],
] as const)('%s follows the watch that reports %j', async (type, report, isOn) => {
  const screen = await openSwitch(type, false);
  appEvents.emit('DeviceBaseEvent', report);
  expect(screen.state.isOn).toBe(isOn);
  appEvents.emit('DeviceBaseEvent', { category: report.category });
  expect(screen.state.isOn).toBe(false);
});

it('brings the switch to the watch, and to the watches that the user adds later', async () => {
  const screen = await openSwitch(incall_remind, true);
  await screen.turn(false);
  expect(await onWatch(call_switch)).toBe(false);

  await Iot.devicesManager.setCallSwitch(mac, true);
  await onWatchAdded(mac);
  await bringSwitches(mac, '7');
  expect(await onWatch(call_switch)).toBe(false);
});

it.each([
  ['is away', () => pressOnWatch(WATCH, 'In reach', 'off'), 'Please connect the device first'],
  [
    'refuses',
    () => pressControl('Phone settings', 'Fails to do', 'switchDisturbMode'),
    'Failed to turn on Do Not Disturb Mode',
  ],
])('says so when the watch %s, and brings it the switch when it is there again', async (_, prepare, text) => {
  const screen = await openSwitch(disturb_mode, false);
  prepare();
  void screen.turn(true);
  await wait(0);
  pressControl('Phone settings', 'Fails to do', 'nothing');
  expect([screen.state.isOn, told]).toEqual([true, [text]]);

  pressOnWatch(WATCH, 'In reach', 'on');
  await Iot.devicesManager.disConnectDevice(mac);
  await addConnectedWatch(WATCH);
  expect(await onWatch(disturb_mode)).toBe(false);
  await bringSwitches(mac, '7');
  expect(await onWatch(disturb_mode)).toBe(true);
});

it('waits for both answers of a slow watch to the switch for calls', async () => {
  const screen = await openSwitch(incall_remind, false);
  pressControl('Phone settings', 'Answers after (ms)', '14000');
  void screen.turn(true);
  await wait(3 * 14_000);
  pressControl('Phone settings', 'Answers after (ms)', '0');
  expect([await onWatch(call_switch), told]).toEqual([true, []]);
});

it("leaves the wearer's own choice alone, and gives it back to a watch that was reset", async () => {
  await (await openSwitch(disturb_mode, true)).turn(false);
  await Iot.devicesManager.switchDisturbMode(mac, disturb_mode, true);
  await keepSwitch(mac, disturb_mode, true);
  await bringSwitches(mac, '7');
  expect(await onWatch(disturb_mode)).toBe(true);

  await Iot.devicesManager.switchDisturbMode(mac, disturb_mode, false);
  await onWatchReset(mac);
  await bringSwitches(mac, '7');
  expect(await onWatch(disturb_mode)).toBe(true);
});

it.each([
  [['01'], true],
  ['["00"]', false],
  [null, false],
  [undefined, false],
  ['null', false],
  [['07'], undefined],
])('reads %j as %s', async (answer, expected) => {
  expect(await readSwitch(Promise.resolve(answer)).catch(() => undefined)).toBe(expected);
});
