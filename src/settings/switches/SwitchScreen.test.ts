/*
 * Tests the on/off screens against a simulated watch and a fake cloud, from reading a value to
 * writing it and sending the user's switches to a watch. A change is made on the rendered screen
 * and then checked on the simulation panel or by reading the watch's setting. Time is faked, so a
 * test has to advance it before a response arrives. The list of toasts is shared by the tests and
 * emptied before each of them.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen } from '../../app/navigation/screenTesting';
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
import { systemServices } from '../../platform/systemServices';
import { parseSwitchResponse } from './parseSwitchResponse';
import { openSwitchScreen } from './SwitchScreen';
import { SwitchScreenView } from './SwitchScreenView';
import { sendUserSwitches } from './sendUserSwitches';
import { type SwitchName, watchSwitches } from './watchSwitches';

const { incall_remind, disturb_mode, bright_screen, call_switch, workout_detect } = WatchSettings;
const { mac } = WATCH;
const toasts: string[] = [];
/**
 * The setting comes as the JSON text of an array whose first item is the switch, so '["01"]' gives
 * true.
 */
const readWatchSwitch = async (key: string) =>
  JSON.parse((await Iot.devicesManager.getParamSetting(key)) as string)[0] === '01';

beforeEach(async () => {
  jest.useFakeTimers();
  // The fake cloud must be in place before the watches are reset and added.
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  await resetWatches();
  await addConnectedWatch(WATCH);
  await Iot.devicesManager.switchDisturbMode(mac, disturb_mode, false);
  // Emptied in place, because the listener below pushes to this same array.
  toasts.length = 0;
  onToast((text) => toasts.push(text));
});

/**
 * The value shown at first is `toggle` as passed in. It isn't read from the watch, so a test can
 * open the screen with a value that differs from the watch's.
 */
async function openScreen(type: SwitchName, toggle: boolean): Promise<void> {
  renderScreen(SwitchScreenView, { mac, userId: '7', type, toggle });
  await advanceTime(0);
}

const isSwitchOn = () => getScreenText().endsWith(' | on');
const changeSwitch = () => fireEvent.click(screen.getByRole('switch'));

// The call reminder ignores an event of the category "disturb", and the result "02" is neither on
// nor off, so both stay off.
it.each([
  [incall_remind, { category: 'disturb', result: '01' }, false],
  [disturb_mode, { category: 'disturb', result: '01' }, true],
  [bright_screen, { category: 'bright', result: '01' }, true],
  [bright_screen, { category: 'bright', result: '02' }, false],
] as const)('updates the switch %s only after its own events: %j', async (type, event, isOn) => {
  await openScreen(type, false);
  act(() => appEvents.emit('DeviceBaseEvent', event));
  expect(isSwitchOn()).toBe(isOn);
  // An event without a result counts as "00" and turns a matching switch off.
  act(() => appEvents.emit('DeviceBaseEvent', { category: event.category }));
  expect(isSwitchOn()).toBe(false);
});

/**
 * Gives lines such as "Raise to wake: true", or undefined if the panel or its list isn't there.
 */
function getPanelSwitches() {
  const controls = globalThis.simulationPanel?.find(({ title }) => title === 'On the watch')?.controls;
  const list = controls?.find(({ label }) => label === 'Switches');
  return list?.kind === 'list' ? list.lines()?.map(({ text, isOn }) => `${text}: ${isOn}`) : undefined;
}

/** For each switch, the texts on its screen, and the switches that it changes on the watch. */
const expectedSwitches: Record<SwitchName, [screenText: string, ...switchesOnWatch: string[]]> = {
  incall_remind: ['Call reminder | Turn on "Call reminder"?', 'Announces calls', 'Accepts calls'],
  disturbMode: ['Do not disturb | Turn on Do Not Disturb Mode?', 'Do not disturb'],
  brightScreen: ['Wake on wrist raise | Turn on "Wake on wrist raise"?', 'Raise to wake'],
  workout_detect: [
    "Workout detection | Workout detection | Reminds you to record your workout if you're running, walking, or cycling.",
    'Detects workouts',
  ],
};

it.each(Object.keys(watchSwitches) as SwitchName[])(
  'changes the switch %s on the watch, and reads it when the screen is opened again',
  async (name) => {
    const [screenText, ...switchesOnWatch] = expectedSwitches[name];
    const navigate = jest.fn();
    await openSwitchScreen({ navigate }, name, { mac, userId: '7' });
    // The params of the last navigation hold the value that was just read from the watch.
    const { toggle } = navigate.mock.lastCall[1];
    const previousSwitches = getPanelSwitches();
    await openScreen(name, toggle);
    expect(getScreenText()).toBe(`${screenText} | ${toggle ? 'on' : 'off'}`);
    changeSwitch();
    await advanceTime(0);
    expect(getScreenText()).toBe(`${screenText} | ${toggle ? 'off' : 'on'}`);
    // Only the lines of switches that belong to this screen are flipped, and the others must stay
    // as they were. A change that reached a wrong switch would therefore show up. For "Raise to
    // wake: false" the title is the part before the colon.
    const expectedPanelSwitches = previousSwitches?.map((text) => {
      const title = text.replace(/: .*/, '');
      return switchesOnWatch.includes(title) ? `${title}: ${!toggle}` : text;
    });
    expect(getPanelSwitches()).toEqual(expectedPanelSwitches);
    // The new value has to come from the watch, since opening reads it again.
    await openSwitchScreen({ navigate }, name, { mac, userId: '7' });
    expect(navigate.mock.lastCall[1].toggle).toBe(!toggle);
  },
);

it.each([
  [incall_remind, call_switch, () => Iot.devicesManager.setCallSwitch(mac, true)],
  [disturb_mode, disturb_mode, () => Iot.devicesManager.switchDisturbMode(mac, disturb_mode, true)],
  [bright_screen, bright_screen, () => Iot.devicesManager.switchDisturbMode(mac, bright_screen, true)],
] as const)(
  'sends the switch %s to the watch, and to watches that the user adds later',
  async (name, watchSwitch, switchOn) => {
    await openScreen(name, true);
    changeSwitch();
    await advanceTime(0);
    expect(await readWatchSwitch(watchSwitch)).toBe(false);

    // Turns the setting on directly, past the screen. The false expected below can then only come
    // from what the phone has recorded for the user.
    await switchOn();
    await sendUserSwitches(mac, '7');
    expect(await readWatchSwitch(watchSwitch)).toBe(false);
  },
);

it('starts to listen for calls, and sets both switches for calls to the same value', async () => {
  const statuses = { READ_CALL_LOG: 'granted', READ_CONTACTS: 'granted' } as const;
  jest.spyOn(systemServices, 'checkPermissions').mockResolvedValue(statuses);
  const startCallServiceSpy = jest.spyOn(Iot.appManager, 'startCallService');
  // The two switches start out different. Opening the screen with `toggle` false writes the first
  // one, which brings both to false.
  await Iot.devicesManager.setCallRemind(mac, true);
  await Iot.devicesManager.setCallSwitch(mac, false);
  await openScreen(incall_remind, false);
  expect(startCallServiceSpy).toHaveBeenCalledTimes(1);
  expect(getPanelSwitches()).toEqual(
    expect.arrayContaining(['Announces calls: false', 'Accepts calls: false']),
  );
});

it.each([
  ['is disconnected', () => pressOnWatch(WATCH, 'In range', 'off'), 'Please connect the device first'],
  [
    'rejects it',
    () => pressControl('Phone settings', 'Command that fails', 'switchDisturbMode'),
    'Failed to turn on Do Not Disturb Mode',
  ],
])('shows the previous value again if the watch %s', async (_, simulateFailure, expectedToast) => {
  // Records the value that the last check expects, as the rejected change must not replace it.
  await Iot.devicesManager.updateUserConfig(disturb_mode, false, '7');
  await openScreen(disturb_mode, false);
  act(simulateFailure);
  changeSwitch();
  // The screen shows the new value before the watch has answered, and goes back only when the
  // write fails.
  expect(isSwitchOn()).toBe(true);
  await advanceTime(0);
  // The simulated failures are taken back before the watch is used again below.
  pressControl('Phone settings', 'Command that fails', 'none');
  pressOnWatch(WATCH, 'In range', 'on');
  expect([isSwitchOn(), toasts]).toEqual([false, [expectedToast]]);

  // A watch that is added later doesn't get the rejected value either.
  await addConnectedWatch(WATCH);
  await sendUserSwitches(mac, '7');
  expect(await readWatchSwitch(disturb_mode)).toBe(false);
});

it.each([
  [incall_remind, 'setCallSwitch', 'Failed to turn on "Call reminder"'],
  [incall_remind, 'setCallRemind', 'Failed to turn on "Call reminder"'],
  [bright_screen, 'switchDisturbMode', 'Failed to turn on "Wake on wrist raise"'],
  [workout_detect, 'switchWorkoutDetect', 'Other errors'],
] as const)(
  'shows an error, and that the switch is still on, if the watch rejects %s (%s)',
  async (name, operation, expectedToast) => {
    await openScreen(name, true);
    // Installed after the screen is open, because opening the call reminder already calls
    // `setCallRemind` and would use up the single rejection.
    jest.spyOn(Iot.devicesManager, operation).mockRejectedValueOnce(new Error('no'));
    changeSwitch();
    await advanceTime(0);
    expect([isSwitchOn(), toasts]).toEqual([true, [expectedToast]]);
  },
);

it('sends nothing to the watch if the phone has no switches of the user', async () => {
  const sendSpy = jest.spyOn(Iot.devicesManager, 'setAllMsgSwitch');
  await sendUserSwitches(mac, 'new user');
  expect(sendSpy).not.toHaveBeenCalled();
});

// Turning on call reminders takes two writes. With 14 seconds for each response, 42 seconds are
// enough for both in a row, and the absence of toasts shows that the change wasn't given up early.
it('waits for both responses when call reminders are switched on', async () => {
  await openScreen(incall_remind, false);
  pressControl('Phone settings', 'Response delay (ms)', '14000');
  changeSwitch();
  await advanceTime(3 * 14_000);
  // The delay is removed first, since nothing advances the fake clock during the read below.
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
  // A rejection is turned into undefined, so the unknown value "07" can stand in the same table as
  // the others.
  expect(await parseSwitchResponse(Promise.resolve(response)).catch(() => undefined)).toBe(expected);
});
