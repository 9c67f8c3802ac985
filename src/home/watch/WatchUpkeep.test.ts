/*
 * Runs WatchUpkeep against spied native calls and a cloud class whose requests answer at once
 * through callbacks. The tests follow the cycle settings from the watch to the card and the
 * upload, check how entries about watches are stored, and compare the cached time zone with the
 * phone's. DataCache and ConnectDevicePresence are singletons shared by the tests, so the cached
 * zone and the current address are set in the test that relies on them.
 */
import { CloudFailure } from '../../cloud/http';
import { saveAboutDevicesInfo } from '../../device/aboutDevices';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { mockedParts, testHome } from '../testing';
import { WatchUpkeep } from './WatchUpkeep';

/**
 * Jest moves `jest.mock` above the other statements and lets its factory use outside variables
 * whose names start with `mock`. The class reads them when it is instantiated, by which time they
 * are assigned.
 */
const mockSetTimeZone = jest.fn();
const mockUploadCycle = jest.fn((_, ok) => ok({ code: 2000 }));
jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _setTimeZone = mockSetTimeZone;
    _onUpdateWomenHealthData = mockUploadCycle;
  },
}));

const start = new Date(2026, 11, 22).getTime() / 1000;

const config = {
  notifySwitch: true,
  period: 5,
  cyclePeriod: 30,
  cycleStartDate: String(start),
  cycleMarkStartDate: '0',
  cycleMarkEndDate: '0',
} as FemaleCycleConfig;

const settled = () => new Promise((resolve) => setTimeout(resolve, 50));

let log: jest.SpyInstance;

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  log = jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
});

afterEach(() => jest.restoreAllMocks());

it('shows the cycle that the watch tells, and leaves no date in the log', async () => {
  const home = testHome();
  const upkeep = new WatchUpkeep(home, mockedParts());
  const read = jest.spyOn(Iot.devicesManager, 'getFemaleCycleConfig');
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);

  // Notifications off and a start of `0` mean that the cycle was never set up, so the flag is set
  // and `followCycle` is not called.
  read.mockResolvedValue({ ...config, notifySwitch: false, cycleStartDate: '0' });
  await upkeep._getFemaleConfig('aa');
  expect(upkeep.isFirstUseFemaleHealth).toBe(true);
  expect(mockUploadCycle).not.toHaveBeenCalled();

  read.mockResolvedValue(config);
  await upkeep._getFemaleConfig('aa');
  await settled();
  expect(upkeep.isFirstUseFemaleHealth).toBe(false);
  expect(home.state.cycleData.startTime).toBe(`${start}000`);

  ConnectDevicePresence.getInstance().currentMac = 'aa';
  upkeep._onWatchConfigChangeListener();
  read.mockResolvedValue({ ...config, cycleStartDate: '0' });
  // The listener takes the address from `currentMac`. A start of `0` with notifications on still
  // counts as set up, so the card and the cloud both get the `0`.
  appEvents.emit('FemaleConfigEvent', { ...config, cycleStartDate: '0' });
  await settled();
  expect(home.state.cycleData.startTime).toBe('0');
  expect(mockUploadCycle.mock.calls.map(([{ femaleRecentTime }]) => femaleRecentTime)).toEqual([
    `${start}000`,
    '0',
  ]);
  home.onUnmount();
  // Searching for the seconds also finds the milliseconds, which begin with the same digits.
  expect(JSON.stringify(log.mock.calls)).not.toContain(String(start));
});

it('keeps one entry for each watch, however its address is written', () => {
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

it('tells a connected watch the time as long as the cloud has not taken the new zone', async () => {
  DataCache.getInstance().saveTimeZone('GMT+1');
  jest.spyOn(Iot.appManager, 'getTimeZone').mockResolvedValue('GMT+2');
  const send = jest.spyOn(Iot.devicesManager, 'sendCurrentTime').mockResolvedValue(undefined);
  const upkeep = new WatchUpkeep(testHome(), mockedParts());

  // The third argument is the failure callback. The cache keeps `GMT+1`, which differs from the
  // phone's `GMT+2`, so the time is sent; after the success below, both are `GMT+2`.
  mockSetTimeZone.mockImplementationOnce((_, __, err) => err(new CloudFailure({ message: 'refused' })));
  await upkeep._onSetTimeZone('GMT+2');
  await upkeep._onSendChangedTimeZone('aa');
  expect(send.mock.calls).toEqual([['aa', false]]);

  mockSetTimeZone.mockImplementationOnce((_, ok) => ok({ code: 2000 }));
  await upkeep._onSetTimeZone('GMT+2');
  await upkeep._onSendChangedTimeZone('aa');
  expect(send).toHaveBeenCalledTimes(1);
});
