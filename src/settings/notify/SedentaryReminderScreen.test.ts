import { createTestNavigation } from '../../app/navigation/testing';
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
import { applyWatchResponse, defaultReminder } from './reminderSetting';
import { SedentaryReminderScreen } from './SedentaryReminderScreen';

const HOUR_MS = 60 * 60 * 1000;
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const toasts: string[] = [];
onToast((text) => toasts.push(text));

beforeEach(async () => {
  // The simulated watch already has records up to now. Start tomorrow.
  jest.useFakeTimers({ now: new Date().setHours(24 + 8, 30, 0, 0) });
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  toasts.length = 0;
  await resetWatches();
  await addConnectedWatch(WATCH);
  // Neither the watch nor the phone has a reminder yet.
  pressControl('Phone settings', 'Command that fails', 'none');
  const disabledBreak = { startTime: '0', endTime: '0' };
  await Iot.devicesManager.sendSedenWaterReminder(WATCH.mac, water_remind, false, '60', disabledBreak);
  const { drinkWaterReminderCache, standUpReminderCache } = new CachedRecords();
  Object.assign(DataCache.getInstance(), { drinkWaterReminderCache, standUpReminderCache });
});

const { water_remind, sedentary_remind } = WatchSettings;

async function openReminder(type: ReminderName = water_remind, knownParams: object = { toggle: true }) {
  const detectionCallback = jest.fn();
  const params = { mac: WATCH.mac, type, title: '', detectionCallback, ...knownParams };
  const screen = new SedentaryReminderScreen(createTestNavigation(params) as never);
  screen.onMount();
  await advanceTime(0);
  return { screen, detectionCallback };
}

it('reminds at the selected times, but not during the lunch break', async () => {
  const { screen, detectionCallback } = await openReminder();
  expect(screen.state.reminder.isOn).toBe(false);
  screen._onToggleChange(true);
  await advanceTime(500);
  screen._distancePickScroll('1.5');
  screen._onSelectStartEndTime('startTime', '10:30');
  await advanceTime(500);
  expect(detectionCallback).toHaveBeenLastCalledWith(true, 3);

  dismissWatchNotice();
  const reminderTimes: string[] = [];
  for (let hour = 9; hour < 17; hour += 0.5) {
    await advanceTime(HOUR_MS / 2);
    if (dismissWatchNotice()) reminderTimes.push(new Date().toTimeString().slice(0, 5));
  }
  expect(reminderTimes).toEqual(['09:30', '14:00', '15:30']);
});

it('shows an error if a change is invalid or rejected', async () => {
  const lunchBreak = { startTime: '46800', endTime: '50400' };
  await Iot.devicesManager.sendSedenWaterReminder(WATCH.mac, 'waterRemind', true, '90', lunchBreak);
  const { screen } = await openReminder();
  const expectedReminder = {
    isOn: true,
    intervalMinutes: 90,
    hasBreak: true,
    startTime: '13:00',
    endTime: '14:00',
  };
  expect(screen.state.reminder).toEqual(expectedReminder);

  screen._onSelectStartEndTime('startTime', '14:01');
  expect(toasts).toEqual(['The start time should be earlier than the end time']);
  pressControl('Phone settings', 'Command that fails', 'sendSedenWaterReminder');
  screen.setBreakEnabled(false);
  await advanceTime(500);
  expect(toasts.at(-1)).toBe('Other errors');
  expect(screen.state.reminder).toEqual(expectedReminder);
});

it.each([['[]'], ['["00"]']])(
  'shows the previous values after a rejected change if the watch only responds with %s',
  async (response) => {
    const readSpy = jest.spyOn(Iot.devicesManager, 'getParamSetting').mockResolvedValue(response);
    const { screen } = await openReminder(water_remind, { toggle: false });
    pressControl('Phone settings', 'Command that fails', 'sendSedenWaterReminder');
    screen._distancePickScroll('1.5');
    await advanceTime(500);
    readSpy.mockRestore();
    expect(toasts).toEqual(['Other errors']);
    expect(screen.state.reminder).toEqual(defaultReminder);
  },
);

it('shows the value of the previous screen if reading fails', async () => {
  (await openReminder()).screen._onToggleChange(false);
  await advanceTime(500);
  pressControl('Phone settings', 'Command that fails', 'getParamSetting');
  const { screen } = await openReminder(sedentary_remind);
  expect(screen.state.reminder.isOn).toBe(true);
  screen._onSelectStartEndTime('startTime', '00:00');
  await advanceTime(500);
  expect(toasts.at(-1)).toBe('Other errors');
  pressControl('Phone settings', 'Command that fails', 'none');
  screen._onSelectStartEndTime('startTime', '00:00');
  await advanceTime(500);
  expect(screen.state.reminder).toMatchObject({ isOn: true, hasBreak: true, startTime: '00:01' });
  expect(JSON.parse((await Iot.devicesManager.getParamSetting(sedentary_remind)) as string)).toEqual([
    '01',
    '3c',
    '60',
    '50400',
  ]);
});

const getWatchSetting = async () =>
  JSON.parse((await Iot.devicesManager.getParamSetting(water_remind)) as string) as string[];

it('adds the default lunch break when the reminder is first switched on', async () => {
  const knownParams = { toggle: false, noonBreakValue: false };
  (await openReminder(water_remind, knownParams)).screen.onUnmount();
  const { screen } = await openReminder(water_remind, knownParams);
  screen._onToggleChange(true);
  await advanceTime(500);
  expect(await getWatchSetting()).toEqual(['01', '3c', '43200', '50400']);
});

it('keeps the times of a break that is switched off and on again', async () => {
  const { screen } = await openReminder();
  screen._onSelectStartEndTime('startTime', '13:00');
  for (const hasBreak of [false, true]) {
    await advanceTime(500);
    screen.setBreakEnabled(hasBreak);
  }
  await advanceTime(500);
  expect(await getWatchSetting()).toEqual(['01', '3c', '46800', '50400']);
});

it.each([
  ['keeps', 'the same user', { userId: '7' }, ['01', '5a', '46800', '50400']],
  ["doesn't keep", 'the next user', { userId: '8' }, ['01', '3c', '43200', '50400']],
  ["doesn't keep", 'another watch', { userId: '7', mac: OTHER_WATCH.mac }, ['01', '3c', '43200', '50400']],
])(
  '%s the interval and the break of a reminder that is off, for %s',
  async (_, __, params, expectedSetting) => {
    const { screen } = await openReminder(water_remind, { toggle: true, userId: '7' });
    screen._onSelectStartEndTime('startTime', '13:00');
    await advanceTime(500);
    screen._distancePickScroll('1.5');
    screen._onToggleChange(false);
    screen.onUnmount();
    await advanceTime(500);
    if ('mac' in params) await addConnectedWatch(OTHER_WATCH);

    const reopenedScreen = (await openReminder(water_remind, { toggle: false, ...params })).screen;
    reopenedScreen._onToggleChange(true);
    await advanceTime(500);
    expect(await getWatchSetting()).toEqual(expectedSetting);
  },
);

it('keeps what is shown and saved if the watch returns an empty list', async () => {
  const { screen, detectionCallback } = await openReminder();
  screen._distancePickScroll('1.5');
  await advanceTime(500);
  detectionCallback.mockClear();
  jest.spyOn(Iot.devicesManager, 'getParamSetting').mockResolvedValueOnce('[]');
  const reopened = await openReminder();
  expect(reopened.screen.state.reminder).toMatchObject({ isOn: true, intervalMinutes: 90 });
  reopened.screen.onUnmount();
  expect(reopened.detectionCallback).not.toHaveBeenCalled();
  expect(DataCache.getInstance().drinkWaterReminderCache).toMatchObject({ open: '01', times: 90 });
});

it('sends a change without waiting for another watch', async () => {
  await addConnectedWatch(OTHER_WATCH);
  const writeSpy = jest.spyOn(Iot.devicesManager, 'sendSedenWaterReminder');
  writeSpy.mockReturnValueOnce(new Promise(() => {}));
  for (const { mac } of [WATCH, OTHER_WATCH]) {
    (await openReminder(water_remind, { toggle: true, mac })).screen.setBreakEnabled(false);
    await advanceTime(500);
    expect(writeSpy.mock.lastCall?.[0]).toBe(mac);
  }
  await advanceTime(15_000);
});

it('notifies the previous screen only of known values', async () => {
  const detectionCallback = jest.fn();
  const params = { mac: WATCH.mac, type: water_remind, toggle: false, title: '', detectionCallback };
  const openScreen = () => {
    const screen = new SedentaryReminderScreen(createTestNavigation(params) as never);
    screen.onMount();
    return screen;
  };
  openScreen().onUnmount();
  expect(detectionCallback).not.toHaveBeenCalled();
  const screen = openScreen();
  screen._onToggleChange(true);
  expect(screen.state.reminder.isOn).toBe(true);
  screen.onUnmount();
  await advanceTime(500);
  expect([detectionCallback.mock.lastCall, (await getWatchSetting())[0]]).toEqual([[true, 3], '01']);
});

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
