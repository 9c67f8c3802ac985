/*
 * Tests the "More" page and the page for finding a watch through what the user sees and taps. The
 * screens are rendered with faked native calls, and the visible text is compared as one string
 * joined with " | ", in which a toast comes last. Opened routes are compared with their full
 * params. Fake timers are on in every test, so waiting means advancing the clock.
 */
import { act, cleanup, fireEvent } from '@testing-library/react';
import {
  advanceTime,
  findElement,
  getScreenText,
  renderScreen,
  tap,
} from '../../../app/navigation/screenTesting';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { onToast } from '../../../app/widgets/testing';
import { WatchAppearanceType } from '../../../device/enumerations';
import { LOGIN_INFO } from '../../../device/testing';
import { appEvents } from '../../../platform/events';
import { Iot } from '../../../platform/native/Iot';
import { FindDeviceScreenView } from './FindDeviceScreenView';
import { MoreSettingScreenView } from './MoreSettingScreenView';

const { devicesManager } = Iot;

const { square1, square2 } = WatchAppearanceType;

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
});

/**
 * The login data is needed because the rows' params take their user id from it.
 */
const openMoreSettings = (pid: string) =>
  renderScreen(MoreSettingScreenView, { mac: 'aa11', pid, loginInfo: LOGIN_INFO });

const RINGING_TEXT = 'Watch is ringing, please listen out for the sound.';
/**
 * Shared by the expected params of the switch screens. The user id is text because
 * createRowContext converts it with String.
 */
const switchParams = { mac: 'aa11', userId: '7' };

// Each case gives the model, the title to tap, the native call with its response, the expected
// routes and the expected toast. For getParamSetting, "01" opens the screen as on, null opens it
// as off, and "07" opens nothing but shows an error. For queryWorkoutDetect, "07" simply counts as
// off.
it.each([
  ['the first watch model rings immediately', square1, 'Find device', 'findDevice', '1', [], RINGING_TEXT],
  [
    'the first watch model does not respond',
    square1,
    'Find device',
    'findDevice',
    undefined,
    [],
    'Other errors',
  ],
  [
    'the second watch model has a screen for ringing',
    square2,
    'Find device',
    'findDevice',
    '1',
    [['findDeviceScreen', { mac: 'aa11', pid: square2 }]],
    undefined,
  ],
  [
    'an unknown value is not shown as "off"',
    square2,
    'Wake on wrist raise',
    'getParamSetting',
    '["07"]',
    [],
    'Other errors',
  ],
  [
    'a setting without a value is off',
    square2,
    'Wake on wrist raise',
    'getParamSetting',
    'null',
    [['brightScreen', { ...switchParams, type: 'brightScreen', toggle: false }]],
    undefined,
  ],
  [
    'the mode without disturbances is on',
    square2,
    'Do not disturb',
    'getParamSetting',
    '["01"]',
    [['callRemindScreen', { ...switchParams, type: 'disturbMode', toggle: true }]],
    undefined,
  ],
  [
    'workout detection is off for every value except "on"',
    square2,
    'Workout detection',
    'queryWorkoutDetect',
    '["07"]',
    [['workoutDetectScreen', { ...switchParams, type: 'workout_detect', toggle: false }]],
    undefined,
  ],
] as const)(
  'handles a tap on a row under "More": %s',
  async (_, pid, title, operation, response, expectedScreens, expectedToast) => {
    jest.spyOn(devicesManager, operation).mockImplementation(async () => {
      // An undefined response stands for a watch that doesn't answer. Throwing inside the call
      // makes the promise reject only once the row is tapped, where openSetting catches it.
      if (response === undefined) throw new Error('no response');
      return response as never;
    });
    const { navigate } = openMoreSettings(pid);
    const rows = ['More', 'Find device', 'Do not disturb', 'Wake on wrist raise'];
    // getAdditionalSettingRows leaves this row out for square1, so that model shows three settings
    // and square2 four.
    if (pid === square2) rows.push('Workout detection');
    expect(getScreenText()).toBe(rows.join(' | '));
    await tap(title);
    expect(navigate.mock.calls).toEqual(expectedScreens);
    // The rows must still be there unchanged; without an expected toast, nothing may follow them.
    expect(getScreenText()).toBe([...rows, ...(expectedToast ? [expectedToast] : [])].join(' | '));
  },
);

it('opens only the first of two rows that are tapped at the same time', async () => {
  jest.spyOn(devicesManager, 'getParamSetting').mockResolvedValue('["01"]');
  const { navigate } = openMoreSettings(square2);
  // fireEvent returns without waiting, so both clicks happen at the same fake time. That is less
  // than the 400 ms openSetting asks for between taps, so the second is ignored.
  for (const title of ['Find device', 'Wake on wrist raise']) fireEvent.click(findElement(title));
  await advanceTime(0);
  expect(navigate.mock.calls.map(([route]) => route)).toEqual(['findDeviceScreen']);
  // The opened screen accepts the next tap at once.
  expect(TouchFilter.filter()).toBe(true);
});

/**
 * The page's heading ends in the last four characters of this address, b3c2.
 */
const openFindDevice = () => renderScreen(FindDeviceScreenView, { mac: 'c4de7f20b3c2', pid: square2 });

it('starts and stops the ringing', async () => {
  const startSpy = jest.spyOn(devicesManager, 'findDevice').mockResolvedValue(1);
  const stopSpy = jest.spyOn(devicesManager, 'stopFindDevice').mockResolvedValue(1);
  openFindDevice();
  expect(getScreenText()).toBe('Find device | Watch Kesto 2_b3c2 | Ring');
  await tap('Ring');
  expect(getScreenText()).toBe(`Find device | Watch Kesto 2_b3c2 | Turn off ringing | ${RINGING_TEXT}`);
  expect([startSpy.mock.calls, stopSpy.mock.calls]).toEqual([[['c4de7f20b3c2']], []]);
  await tap('Turn off ringing');
  expect(getScreenText()).toContain('| Ring |');
  // Stopping must not send a second start, and the stop has to name the same watch.
  expect([startSpy.mock.calls.length, stopSpy.mock.calls]).toEqual([1, [['c4de7f20b3c2']]]);

  // Rings again, so that the event below has something to end.
  await tap('Ring');
  // The user stops the ringing on the watch.
  act(() => appEvents.emit('DeviceBaseEvent', { category: 'findWatch' }));
  expect(getScreenText()).toContain('| Ring |');
});

it('stops the ringing when the screen closes, even if it has not started yet', async () => {
  jest.spyOn(devicesManager, 'findDevice').mockResolvedValue(1);
  const stopSpy = jest.spyOn(devicesManager, 'stopFindDevice').mockResolvedValue(1);
  // Covers both moments of closing: after the watch has had time to answer, and right after the
  // tap.
  for (const waitForWatch of [advanceTime, async () => {}]) {
    openFindDevice();
    fireEvent.click(findElement('Ring'));
    await waitForWatch();
    // Unmounts the screen, which is what has to trigger the stop.
    cleanup();
    // Gives a delayed stop time to go out before the next round starts or the calls are counted.
    await advanceTime();
  }
  expect(stopSpy).toHaveBeenCalledTimes(2);
});

it('shows an error after closing if the watch may still be ringing', async () => {
  jest.spyOn(devicesManager, 'findDevice').mockResolvedValue(1);
  // The stop is never answered, so the app can't know whether the watch has gone quiet.
  jest.spyOn(devicesManager, 'stopFindDevice').mockReturnValue(new Promise(() => {}));
  openFindDevice();
  await tap('Ring');
  cleanup();
  const showToast = jest.fn();
  // Registered only after closing, so the message that ringing began isn't recorded.
  onToast(showToast);
  // Long enough for the wait for the unanswered stop to run out.
  await advanceTime(20_000);
  expect(showToast.mock.calls).toEqual([['Other errors']]);
});
