/*
 * Checks how WatchSettingsSync moves the cycle settings, the time zone and the clock time between
 * watch, phone and cloud, with spies for the native calls and mocks for the cloud requests.
 * DataCache and ConnectDevicePresence are singletons shared by the tests, so a test sets the
 * cached zone or the current MAC address itself before it depends on it. Much of the work is
 * started without being awaited, so tests wait for a moment, or move a fake clock, before they
 * check the result.
 */
import { onToast } from '../../app/widgets/testing';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { startActivity } from '../../device/activities';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { saveAboutDevicesInfo } from '../../device/deviceInfo';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { defaultTimeZone, setTimeZone as setPhoneTimeZone } from '../../platform/testing';
import { createMockServices, createTestHomeScreen } from '../testing';
import { WatchSettingsSync } from './WatchSettingsSync';

jest.mock('../../cloud/VmWatchFetchAccess');
const setTimeZone = mockRequest('_setTimeZone', () => {});
const uploadCycle = mockRequest('_onUpdateWomenHealthData', () => {});

/**
 * Months count from 0, so this is midnight on 22 December 2026, local time. The watch's settings
 * hold seconds, but the card and the upload use milliseconds, hence the `000` appended in the
 * expectations.
 */
const startSeconds = new Date(2026, 11, 22).getTime() / 1000;

const cycleConfig = {
  notifySwitch: true,
  period: 5,
  cyclePeriod: 30,
  cycleStartDate: String(startSeconds),
  cycleMarkStartDate: '0',
  cycleMarkEndDate: '0',
} as FemaleCycleConfig;

/**
 * Real time must pass here, because the refresh after a new configuration is started with `void`
 * and gives the test no promise to await.
 */
const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve, 50));

let reactLog: jest.SpyInstance;

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  reactLog = jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
});

afterEach(() => {
  setPhoneTimeZone(defaultTimeZone);
  // `waitForUpdates` would not finish while timers are fake, so a test that replaces them must not
  // leave them to the next one.
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('shows the cycle from the watch, and writes no dates to the log', async () => {
  const homeScreen = createTestHomeScreen();
  const watchSettingsSync = new WatchSettingsSync(homeScreen, createMockServices());
  const getCycleConfig = jest.spyOn(Iot.devicesManager, 'getFemaleCycleConfig');
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);

  // Notifications off together with a start of `0` counts as unconfigured. The address is then
  // remembered and the method stops before it subscribes, so nothing is uploaded.
  getCycleConfig.mockResolvedValue({ ...cycleConfig, notifySwitch: false, cycleStartDate: '0' });
  await watchSettingsSync._getFemaleConfig('aa');
  expect(watchSettingsSync.isFirstUseFemaleHealth('AA')).toBe(true);
  expect(uploadCycle).not.toHaveBeenCalled();

  getCycleConfig.mockResolvedValue(cycleConfig);
  await watchSettingsSync._getFemaleConfig('aa');
  await waitForUpdates();
  expect(watchSettingsSync.isFirstUseFemaleHealth('aa')).toBe(false);
  expect(homeScreen.state.cycleData.startTime).toBe(`${startSeconds}000`);

  ConnectDevicePresence.getInstance().currentMac = 'aa';
  watchSettingsSync._onWatchConfigChangeListener();
  // The event's settings only decide whether the watch counts as configured; `refresh` does not
  // receive them, so the mocked read has to return the same change. With notifications on, a start
  // of `0` is a value to show, not a missing setup.
  getCycleConfig.mockResolvedValue({ ...cycleConfig, cycleStartDate: '0' });
  appEvents.emit('FemaleConfigEvent', { ...cycleConfig, cycleStartDate: '0' });
  await waitForUpdates();
  expect(homeScreen.state.cycleData.startTime).toBe('0');
  expect(uploadCycle.mock.calls.map(([{ femaleRecentTime }]) => femaleRecentTime)).toEqual([
    `${startSeconds}000`,
    '0',
  ]);
  homeScreen.onUnmount();
  // The seconds are also the leading digits of the millisecond value, so this one search finds the
  // date in either form.
  expect(JSON.stringify(reactLog.mock.calls)).not.toContain(String(startSeconds));
});

it('shows no error if the watch does not return its cycle settings after it has connected', async () => {
  const showMessage = jest.fn();
  onToast(showMessage);
  const watchSettingsSync = new WatchSettingsSync(createTestHomeScreen(), createMockServices());
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  const getCycleConfig = jest.spyOn(Iot.devicesManager, 'getFemaleCycleConfig');
  // The first answer is for `_getFemaleConfig` itself, the second for the refresh that it starts.
  getCycleConfig.mockResolvedValueOnce(cycleConfig).mockRejectedValueOnce(new Error());
  await watchSettingsSync._getFemaleConfig('silent');
  await waitForUpdates();
  expect(getCycleConfig).toHaveBeenCalledTimes(2);
  expect(showMessage).not.toHaveBeenCalled();
});

it('asks for the first setup of the cycle only for watches that have reported no settings', async () => {
  const watchSettingsSync = new WatchSettingsSync(createTestHomeScreen(), createMockServices());
  const respondFunctions = new Map<string, (config: FemaleCycleConfig) => void>();
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  // A read stays open until the test calls the stored function, so the test decides in which order
  // the watches answer.
  jest
    .spyOn(Iot.devicesManager, 'getFemaleCycleConfig')
    .mockImplementation((mac) => new Promise((resolve) => respondFunctions.set(mac, resolve)));
  const getFirstUses = () =>
    ['new', 'configured'].map((mac) => watchSettingsSync.isFirstUseFemaleHealth(mac));

  void watchSettingsSync._getFemaleConfig('new');
  void watchSettingsSync._getFemaleConfig('configured');
  // Both reads have to be registered by now. Otherwise, the optional calls below would silently do
  // nothing.
  await waitForUpdates();
  expect(getFirstUses()).toEqual([false, false]);
  // The previous watch responds last.
  respondFunctions.get('configured')?.(cycleConfig);
  await waitForUpdates();
  respondFunctions.get('new')?.({ ...cycleConfig, notifySwitch: false, cycleStartDate: '0' });
  await waitForUpdates();
  expect(getFirstUses()).toEqual([true, false]);

  watchSettingsSync.onCycleSetUp('new');
  expect(getFirstUses()).toEqual([false, false]);
});

it('saves one entry per watch, whether its MAC address is in upper or lower case', () => {
  const cache = DataCache.getInstance();
  cache.saveAboutDeviceInfo([{ key: 'AA11', sn: 'old', softVersion: '1' }]);
  saveAboutDevicesInfo('bb22', 'B', '1');
  saveAboutDevicesInfo('aa11', 'A', '2');
  saveAboutDevicesInfo('', 'nobody', '2');
  expect(cache.aboutDevicesInfo).toEqual([
    { key: 'BB22', sn: 'B', softVersion: '1' },
    { key: 'AA11', sn: 'A', softVersion: '2' },
  ]);
});

it('sends the time to the connected watch until the cloud has stored the new time zone', async () => {
  DataCache.getInstance().saveTimeZone('GMT+1');
  jest.spyOn(Iot.appManager, 'getTimeZone').mockResolvedValue('GMT+2');
  const sendCurrentTime = jest.spyOn(Iot.devicesManager, 'sendCurrentTime').mockResolvedValue(undefined);
  const watchSettingsSync = new WatchSettingsSync(createTestHomeScreen(), createMockServices());

  // A refused upload leaves `GMT+1` in the cache. The phone reports `GMT+2`, so the zones differ
  // and the time is sent. After the second upload the cache holds `GMT+2` too, and nothing more is
  // sent.
  setTimeZone.mockRejectedValueOnce(new CloudFailure({ message: 'refused' }));
  await watchSettingsSync._onSetTimeZone('GMT+2');
  await watchSettingsSync._onSendChangedTimeZone('aa');
  expect(sendCurrentTime.mock.calls).toEqual([['aa', false]]);

  await watchSettingsSync._onSetTimeZone('GMT+2');
  await watchSettingsSync._onSendChangedTimeZone('aa');
  expect(sendCurrentTime).toHaveBeenCalledTimes(1);
});

// Berlin goes from UTC+1 to UTC+2 at 01:00 UTC that night, so `getTimezoneOffset` changes from -60
// to -120. Tokyo gives -540.
it.each([
  ['the night in which the clocks change', 'Europe/Berlin', '2026-03-29T01:01:00Z'],
  ['a flight', 'Asia/Tokyo', '2026-03-28T23:00:00Z'],
])(
  'sends the time to the connected watch once after %s, and repeats a failed attempt',
  async (_, zone, time) => {
    // Zone and clock are set before the constructor runs, because it stores the current offset as
    // the one the watch already has.
    setPhoneTimeZone('Europe/Berlin');
    jest.useFakeTimers({ now: new Date('2026-03-28T22:00:00Z') });
    ConnectDevicePresence.getInstance().currentMac = 'aa';
    const sendCurrentTime = jest.spyOn(Iot.devicesManager, 'sendCurrentTime').mockResolvedValue(undefined);
    const watchSettingsSync = new WatchSettingsSync(createTestHomeScreen(), createMockServices());
    await watchSettingsSync.sendTimeAfterClockChange();
    expect(sendCurrentTime).not.toHaveBeenCalled();

    setPhoneTimeZone(zone);
    jest.setSystemTime(new Date(time));
    // This attempt hangs until the timeout rejects it, which puts the previous offset back. Of the
    // two calls in the loop, the first therefore sends again, and the second finds nothing
    // changed.
    sendCurrentTime.mockReturnValueOnce(new Promise(() => {}));
    void watchSettingsSync.sendTimeAfterClockChange();
    await jest.advanceTimersByTimeAsync(15_000);
    for (let i = 0; i < 2; i++) await watchSettingsSync.sendTimeAfterClockChange();
    expect(sendCurrentTime.mock.calls).toEqual([
      ['aa', false],
      ['aa', false],
    ]);
  },
);

it('sends the time to the connected watch only when it has received a file, even if the clock changes twice', async () => {
  setPhoneTimeZone('Europe/Berlin');
  const sendCurrentTime = jest.spyOn(Iot.devicesManager, 'sendCurrentTime').mockResolvedValue(undefined);
  const watchSettingsSync = new WatchSettingsSync(createTestHomeScreen(), createMockServices());
  ConnectDevicePresence.getInstance().currentMac = 'aa';
  // The workout is still going when the time is sent, which shows that just the transfer holds it
  // back.
  const endWorkout = startActivity('workout');
  const endTransfer = startActivity('transfer');

  // Both calls wait for the transfer and read the offset afterwards. The first to continue stores
  // New York's offset before it sends, so the second sees no difference and returns. Tokyo's time
  // is not sent.
  for (const timeZone of ['Asia/Tokyo', 'America/New_York']) {
    setPhoneTimeZone(timeZone);
    void watchSettingsSync.sendTimeAfterClockChange();
    await waitForUpdates();
  }
  expect(sendCurrentTime).not.toHaveBeenCalled();
  // Meanwhile, the user has connected another watch.
  ConnectDevicePresence.getInstance().currentMac = 'bb';
  endTransfer();
  await waitForUpdates();
  expect(sendCurrentTime.mock.calls).toEqual([['bb', false]]);
  endWorkout();
});
