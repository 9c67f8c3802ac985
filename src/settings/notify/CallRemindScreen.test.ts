/*
 * Drives the switch screen against a fake account and a linked test watch, on Jest's fake clock.
 * Watch events, a change by the user and a watch that is away or refuses are each played against
 * an opened screen, and the tests then read the screen's state, the stored settings or the
 * announced text. beforeEach links the watch before openSwitch creates a screen for it.
 */
import { testNavigation } from '../../app/navigation/testing';
import { WatchSettings } from '../../device/enumerations';
import { clearTable, FakeAccount, linkWatch, press, pressOnWatch, WATCH } from '../../device/testing';
import { onAnnouncement } from '../../platform/announce';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { type CallRemindParams, CallRemindScreen } from './CallRemindScreen';

const { incall_remind, disturb_mode, call_switch } = WatchSettings;
const told: string[] = [];
/**
 * Advancing by 0 ms runs the timers that are already due and lets pending promise callbacks
 * settle, so results can be checked without real delay.
 */
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeAccount().fetch as never;
  await clearTable();
  await linkWatch(WATCH);
  // The array is shared by the tests, so it is emptied in place. A message left by an earlier test
  // would break the exact list compared in the last one.
  told.length = 0;
  onAnnouncement((text) => told.push(text));
});

async function openSwitch(type: CallRemindParams['type'], toggle: boolean) {
  const params = { mac: WATCH.mac, userId: '7', type, toggle };
  const screen = new CallRemindScreen(testNavigation(params) as never);
  screen.open();
  await wait(0);
  return screen;
}

it.each([
  [incall_remind, false],
  [disturb_mode, true],
] as const)('%s: the watch itself turns it (%s)', async (type, isTurned) => {
  const screen = await openSwitch(type, false);
  // Both cases start from false. The disturb_mode screen takes '01' as on, while the incall_remind
  // screen ignores the event and stays at false.
  appEvents.emit('DeviceBaseEvent', { category: 'disturb', result: '01' });
  expect(screen.state.callToggle).toBe(isTurned);
});

it('brings the switch to the watch, and to the watches that the user connects later', async () => {
  const screen = await openSwitch(incall_remind, true);
  screen._onToggleChangeCallRemind(false);
  await wait(0);
  expect(JSON.parse((await Iot.devicesManager.getParamSetting(call_switch)) as string)).toEqual(['00']);
  expect(JSON.parse((await Iot.devicesManager.getUserConfig('7')) as string)).toMatchObject({
    callRemind: false,
  });
});

it.each([
  ['is away', () => pressOnWatch(WATCH, 'In reach', 'off'), 'Please connect the device first'],
  [
    'refuses',
    () => press('Phone settings', 'Fails to do', 'switchDisturbMode'),
    'Failed to turn on Do Not Disturb Mode',
  ],
])('says so when the watch %s, and leaves the switch to the user', async (_, prepare, text) => {
  const screen = await openSwitch(disturb_mode, false);
  prepare();
  screen._onToggleChangeCallRemind(true);
  await wait(0);
  press('Phone settings', 'Fails to do', 'nothing');
  // keepsRefused leaves the switch at true although the change failed, and exactly one message is
  // announced.
  expect([screen.state.callToggle, told]).toEqual([true, [text]]);
});
