/*
 * Tests the reminder screen against a simulated watch, from taps and wheels down to the values
 * that the watch holds. Before each test, the clock, the watch and the phone's stored reminders
 * are set back to a known state. The tests then open the screen with `openReminder`, change
 * settings through the rows, and compare the shown values, the toasts and the watch's own setting.
 * Commands can be made to fail by name, which shows what happens to rejected changes. The last
 * tests call `applyWatchResponse` directly.
 */
import { cleanup, fireEvent } from '@testing-library/react';
import {
  advanceTime,
  findElement,
  getScreenText,
  renderScreen,
  tap,
  turnWheel,
} from '../../app/navigation/screenTesting';
import { onToast } from '../../app/widgets/testing';
import { WatchSettings } from '../../device/enumerations';
import type { ReminderName } from '../../device/reminders';
import {
  addConnectedWatch,
  dismissWatchNotice,
  FakeWatchCloud,
  OTHER_WATCH,
  pressControl,
  resetWatches,
  WATCH,
} from '../../device/testing';
import { CachedRecords } from '../../platform/cache/CachedRecords';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { HourTimeUnit } from '../../platform/units';
import { applyWatchResponse, defaultReminder } from './reminderSetting';
import { SedentaryReminderScreenView } from './SedentaryReminderScreenView';

const HOUR_MS = 60 * 60 * 1000;
/**
 * Filled by the listener that `beforeEach` registers. It is emptied in place, since the listener
 * and the tests share this array.
 */
const toasts: string[] = [];

let testCount = 0;

beforeEach(async () => {
  // The simulated watch can't go back in time, so start each test a day later.
  testCount++;
  // Hours above 23 roll over into later days: in the first test, 1 * 24 + 8 = 32 stands for 08:30
  // on the next day.
  jest.useFakeTimers({ now: new Date().setHours(testCount * 24 + 8, 30, 0, 0) });
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  toasts.length = 0;
  onToast((text) => toasts.push(text));
  await resetWatches();
  await addConnectedWatch(WATCH);
  // Neither the watch nor the phone has a reminder yet.
  pressControl('Phone settings', 'Command that fails', 'none');
  // Has to come after the control is set to "none", or a command that the previous test made fail
  // could fail here too.
  await disableReminders(WATCH);
  const { drinkWaterReminderCache, standUpReminderCache } = new CachedRecords();
  // DataCache is a singleton that outlives a test. Fresh records keep the interval and the break
  // saved by one test out of the next.
  Object.assign(DataCache.getInstance(), { drinkWaterReminderCache, standUpReminderCache });
});

const { water_remind, sedentary_remind } = WatchSettings;

/**
 * Switches both reminders off. A start and an end of 0 mean that there is no break.
 */
async function disableReminders({ mac }: typeof WATCH): Promise<void> {
  const disabledBreak = { startTime: '0', endTime: '0' };
  for (const type of [water_remind, sedentary_remind])
    await Iot.devicesManager.sendSedenWaterReminder(mac, type, false, '60', disabledBreak);
}

/** Switches the reminder on, with a break from 13:00 to 14:00, as the user can do on the watch. */
const enableOnWatch = (intervalMinutes: number) =>
  Iot.devicesManager.sendSedenWaterReminder(WATCH.mac, water_remind, true, String(intervalMinutes), {
    startTime: '46800',
    endTime: '50400',
  });

/**
 * Opens the screen and returns the mock that stands in for the previous screen's callback.
 * `knownParams` is spread last, so a test can also replace `mac` or add a `userId`. By default the
 * previous screen claims that the reminder is on, although the watch has it off after the setup; a
 * successful read corrects this.
 */
async function openReminder(type: ReminderName = water_remind, knownParams: object = { toggle: true }) {
  const detectionCallback = jest.fn();
  renderScreen(SedentaryReminderScreenView, {
    mac: WATCH.mac,
    type,
    title: 'Reminder',
    detectionCallback,
    ...knownParams,
  });
  // The read that starts on mount is asynchronous, so its result isn't on the screen right after
  // rendering.
  await advanceTime(0);
  return detectionCallback;
}

const BREAK_SWITCH = 'Do not disturb during lunch break';

/**
 * `hours` has to be the text of a wheel row, such as "0.5" or "1.5".
 */
async function selectInterval(hours: string): Promise<void> {
  await tap('Reminder interval');
  turnWheel('Hour', hours);
  await tap('CONFIRM');
}

async function selectTime(title: 'Start time' | 'End time', time: string): Promise<void> {
  // The defaults only satisfy the type checker, as each caller passes a time with a colon.
  const [hour = '', minute = ''] = time.split(':');
  await tap(title);
  turnWheel('Hour', hour);
  turnWheel('min', minute);
  await tap('CONFIRM');
}

/** Returns the values of all rows, without their titles. */
const getShownValues = () =>
  getScreenText()
    .split(' | ')
    .filter((text) => /^(on|off|[\d.]+ {2}Hour|\d\d:\d\d)$/.test(text))
    .join(', ');

it('reminds at the selected times, but not during the lunch break', async () => {
  const detectionCallback = await openReminder();
  expect(getScreenText()).toBe(
    'Reminder | Water reminder | Reminds you to drink water at the interval you choose | off',
  );
  await tap('Water reminder');
  await selectInterval('1.5');
  // Moves only the start. The end stays at the default of 14:00, so the break lasts from 10:00 to
  // 14:00.
  await selectTime('Start time', '10:00');
  // The wheels start with the current values, so this changes nothing.
  for (const title of ['Reminder interval', 'Start time', 'End time']) await tap(title, 'CONFIRM');
  expect(detectionCallback).toHaveBeenLastCalledWith(true, 3);
  expect(getScreenText()).toBe(
    'Reminder | Water reminder | Reminds you to drink water at the interval you choose | on | ' +
      'Reminder interval | The reminder will only be activated between 08:00 to 22:00. | 1.5  Hour | ' +
      'Do not disturb during lunch break | on | Start time | 10:00 | End time | 14:00',
  );

  // Clears a notice that may be left from changing the settings, so that the loop counts only what
  // appears during its own steps.
  dismissWatchNotice();
  const reminderTimes: string[] = [];
  // Sixteen steps of half an hour take the clock from 08:30 to 16:30.
  for (let hour = 9; hour < 17; hour += 0.5) {
    await advanceTime(HOUR_MS / 2);
    if (dismissWatchNotice()) reminderTimes.push(new Date().toTimeString().slice(0, 5));
  }
  // Counted from 08:00 in steps of 1.5 hours, the reminders are due at 09:30, 11:00, 12:30, 14:00
  // and 15:30. The break swallows 11:00 and 12:30, but not 14:00, the moment at which it ends.
  expect(reminderTimes).toEqual(['09:30', '14:00', '15:30']);
});

it('shows and changes times in the 12-hour format if the user has selected it', async () => {
  const cache = DataCache.getInstance();
  // Copies the other units, so that only the clock format differs from the user's settings.
  const unitProps = { ...cache.unitProps, hourTimeUnit: HourTimeUnit.HourTime12 };
  const unitsMock = jest.replaceProperty(cache, 'unitProps', unitProps);
  await openReminder();
  await tap('Water reminder');
  expect(getScreenText()).toContain('between 08:00 AM to 10:00 PM');
  expect(getScreenText()).toContain('Start time | 12:00 PM | End time | 2:00 PM');
  await tap('End time');
  // Only the hour wheel is turned. The minutes and the half of the day keep their values, so 2:00
  // PM becomes 3:00 PM.
  turnWheel('Hour', '03');
  await tap('CONFIRM');
  expect(getScreenText()).toContain('End time | 3:00 PM');
  // The clock format affects only what is shown. The watch still gets seconds since midnight, 12 *
  // 3600 = 43200 and 15 * 3600 = 54000, and it reports the interval in hexadecimal: 3c is 60
  // minutes.
  expect(await getWatchSetting()).toEqual(['01', '3c', '43200', '54000']);
  unitsMock.restore();
});

it('shows an error if a change is invalid or rejected', async () => {
  await enableOnWatch(90);
  await openReminder();
  const expectedValues = 'on, 1.5  Hour, on, 13:00, 14:00';
  expect(getShownValues()).toBe(expectedValues);

  // One minute after the end of the break is enough to be refused. This check happens on the
  // phone, before a command is sent.
  await selectTime('Start time', '14:01');
  expect(toasts).toEqual(['The start time should be earlier than the end time']);
  pressControl('Phone settings', 'Command that fails', 'sendSedenWaterReminder');
  for (const changeSetting of [() => tap(BREAK_SWITCH), () => selectInterval('0.5')]) {
    // Emptied for each change, so that the comparison below proves exactly one toast per rejected
    // change.
    toasts.length = 0;
    await changeSetting();
    expect([toasts, getShownValues()]).toEqual([['Other errors'], expectedValues]);
  }
});

// The first response has no fields at all. The second says that the reminder is off, but lacks the
// interval and the break. In both cases the screen has to fall back on the values it already
// knows.
it.each([['[]'], ['["00"]']])(
  'shows the previous values after a rejected change if the watch only responds with %s',
  async (response) => {
    // Stays in force for later reads too, until `mockRestore`, so a read after the rejected change
    // can't supply the missing values either.
    const readSpy = jest.spyOn(Iot.devicesManager, 'getParamSetting').mockResolvedValue(response);
    await openReminder(water_remind, { toggle: false });
    pressControl('Phone settings', 'Command that fails', 'sendSedenWaterReminder');
    await tap('Water reminder');
    expect(toasts).toEqual(['Other errors']);
    expect(getShownValues()).toBe('off');
    // The watch accepts the next change, which includes the previous values.
    pressControl('Phone settings', 'Command that fails', 'none');
    await tap('Water reminder');
    readSpy.mockRestore();
    // These are the default values: an interval of 60 minutes and a break from 12:00 to 14:00.
    expect(getShownValues()).toBe('on, 1  Hour, on, 12:00, 14:00');
  },
);

it('shows the value of the previous screen if reading fails', async () => {
  await openReminder();
  await tap('Water reminder');
  cleanup();
  pressControl('Phone settings', 'Command that fails', 'getParamSetting');
  await openReminder(sedentary_remind);
  // The watch has this reminder off, but the failed read leaves the `toggle` of the previous
  // screen in place. There is no interval among the values, since this type has no such row; the
  // second "on" belongs to the break.
  expect(getShownValues()).toBe('on, on, 12:00, 14:00');
  // Midnight is replaced by 00:01, because a time of 0 would tell the watch that there is no
  // break. The first attempt is rejected, the second one arrives as 60 seconds.
  await selectTime('Start time', '00:00');
  expect(toasts.at(-1)).toBe('Other errors');
  pressControl('Phone settings', 'Command that fails', 'none');
  await selectTime('Start time', '00:00');
  expect(getShownValues()).toBe('on, on, 00:01, 14:00');
  expect(JSON.parse((await Iot.devicesManager.getParamSetting(sedentary_remind)) as string)).toEqual([
    '01',
    '3c',
    '60',
    '50400',
  ]);
});

/**
 * Tests further up use this constant as well. That works because their bodies run only after the
 * whole module has been evaluated.
 */
const getWatchSetting = async () =>
  JSON.parse((await Iot.devicesManager.getParamSetting(water_remind)) as string) as string[];

it('adds the default lunch break when the reminder is first switched on', async () => {
  const knownParams = { toggle: false, noonBreakValue: false };
  // Opens and closes the screen while the reminder is off. This visit must not store the watch's
  // zero times as the break, or the default one would be lost for the next visit.
  await openReminder(water_remind, knownParams);
  cleanup();
  await openReminder(water_remind, knownParams);
  await tap('Water reminder');
  expect(await getWatchSetting()).toEqual(['01', '3c', '43200', '50400']);
});

it('keeps the times of a break that is switched off and on again', async () => {
  await enableOnWatch(60);
  await openReminder();
  await tap(BREAK_SWITCH);
  expect(getShownValues()).toBe('on, 1  Hour, off');
  // Switching the break off sends zeros, so the watch forgets the times. They survive in the
  // reminder that the screen holds, from which the second tap sends them again.
  expect(await getWatchSetting()).toEqual(['01', '3c', '0', '0']);
  await tap(BREAK_SWITCH);
  expect(await getWatchSetting()).toEqual(['01', '3c', '46800', '50400']);
});

// Stored values count only if both the user and the watch match. In the first case, 5a is 90
// minutes and the break starts at 13:00, as set before. In the other two, the defaults return: 3c
// is 60 minutes, and 43200 is 12:00.
it.each([
  ['keeps', 'the same user', { userId: '7' }, ['01', '5a', '46800', '50400']],
  ["doesn't keep", 'the next user', { userId: '8' }, ['01', '3c', '43200', '50400']],
  ["doesn't keep", 'another watch', { userId: '7', mac: OTHER_WATCH.mac }, ['01', '3c', '43200', '50400']],
])(
  '%s the interval and the break of a reminder that is off, for %s',
  async (_, __, params, expectedSetting) => {
    await enableOnWatch(60);
    await openReminder(water_remind, { toggle: true, userId: '7' });
    await selectInterval('1.5');
    // Clicks without waiting and closes the screen at once, so the change has to finish after its
    // screen is gone.
    fireEvent.click(findElement('Water reminder'));
    cleanup();
    await advanceTime();
    if ('mac' in params) {
      await addConnectedWatch(OTHER_WATCH);
      await disableReminders(OTHER_WATCH);
    }

    await openReminder(water_remind, { toggle: false, ...params });
    await tap('Water reminder');
    expect(await getWatchSetting()).toEqual(expectedSetting);
  },
);

it('keeps what is shown and saved if the watch returns an empty list', async () => {
  await openReminder();
  await tap('Water reminder');
  await selectInterval('1.5');
  cleanup();
  // Replaces a single read, the one that the next opening of the screen starts.
  jest.spyOn(Iot.devicesManager, 'getParamSetting').mockResolvedValueOnce('[]');
  const detectionCallback = await openReminder();
  expect(getShownValues()).toBe('on, 1.5  Hour, on, 12:00, 14:00');
  cleanup();
  // An empty list says nothing about the switch, so there is nothing to report to the previous
  // screen.
  expect(detectionCallback).not.toHaveBeenCalled();
  // The phone stores the interval as a plain number of minutes, unlike the hexadecimal text from
  // the watch.
  expect(DataCache.getInstance().drinkWaterReminderCache).toMatchObject({ open: '01', times: 90 });
});

it('sends a change without waiting for another watch', async () => {
  await addConnectedWatch(OTHER_WATCH);
  const writeSpy = jest.spyOn(Iot.devicesManager, 'sendSedenWaterReminder');
  // The write to the first watch never settles. If both watches shared one queue, the command for
  // the second would be stuck behind it.
  writeSpy.mockReturnValueOnce(new Promise(() => {}));
  for (const { mac } of [WATCH, OTHER_WATCH]) {
    await openReminder(water_remind, { toggle: true, mac });
    await tap('Water reminder');
    expect(writeSpy.mock.lastCall?.[0]).toBe(mac);
    cleanup();
  }
  await advanceTime(15_000);
});

it('notifies the previous screen only of known values', async () => {
  const detectionCallback = jest.fn();
  const openScreen = () =>
    renderScreen(SedentaryReminderScreenView, {
      mac: WATCH.mac,
      type: water_remind,
      toggle: false,
      title: '',
      detectionCallback,
    });
  // Closed before the read has returned. Until then, the screen knows only the `toggle` that the
  // previous screen passed, and reporting it back would be no news.
  openScreen();
  cleanup();
  expect(detectionCallback).not.toHaveBeenCalled();
  openScreen();
  // The click comes before the first read has finished. The switch has to show the new value at
  // once, and the change has to reach the watch and the callback even though the screen closes.
  fireEvent.click(findElement('Water reminder'));
  expect(getShownValues()).toMatch(/^on/);
  cleanup();
  await advanceTime(500);
  expect([detectionCallback.mock.lastCall, (await getWatchSetting())[0]]).toEqual([[true, 3], '01']);
  // The watch now has the reminder on, although `toggle` still says false. Waiting for the read
  // makes the next tap switch it off.
  openScreen();
  await advanceTime();
  await tap('Water reminder');
  expect([detectionCallback.mock.lastCall, (await getWatchSetting())[0]]).toEqual([[false, 3], '00']);
});

// Each case lists only the fields that differ from the default reminder. With the reminder off,
// the interval 5a and the zero times are ignored. Where a break is reported, its times are held
// within one day: -60 seconds becomes 00:00, and 90000, which is above 86400, becomes 24:00. The
// interval 2d is hexadecimal for 45.
it.each([
  ['changes only the switch if the reminder is off', ['00', '5a', '0', '0'], { isOn: false }],
  ['keeps the default times if there is no break', ['01', '3c', '0', '0'], { isOn: true, hasBreak: false }],
  [
    'limits times to one day',
    ['01', '2d', '-60', '90000'],
    { isOn: true, intervalMinutes: 45, startTime: '00:00', endTime: '24:00' },
  ],
  ['accepts an incomplete response', ['01'], { isOn: true, hasBreak: false }],
  ['ignores an unknown response', ['07', '2d', '0', '0'], {}],
])('%s', (_, response, expectedChanges) => {
  expect(applyWatchResponse(defaultReminder, response)).toEqual({ ...defaultReminder, ...expectedChanges });
});

it('reads the interval as a decimal number on iPhones', () => {
  const osMock = jest.replaceProperty(phone, 'os', 'ios');
  // Read as hexadecimal, as in the cases above, "90" would give 144 minutes.
  expect(applyWatchResponse(defaultReminder, ['01', '90', '0', '0']).intervalMinutes).toBe(90);
  osMock.restore();
});
