/*
 * Checks when FirmwareNotifier shows, hides or suppresses its notice, what it does after an
 * update, and how device details are saved. The cloud's answer is set per test with
 * setAvailableVersion, and checkAndGetNotice runs one check and reads the result from the home
 * screen's state. The closed notice and the device details live in the shared DataCache, so they
 * are reset before each test.
 */
import { mockRequest } from '../../cloud/testing';
import { getDeviceInfo, saveAboutDevicesInfo } from '../../device/deviceInfo';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { settingStore } from '../../platform/storage/RecordStore';
import type { FirmwareUpdateParams } from '../../settings/device/firmware/openUpdateScreen';
import { createTestHomeScreen } from '../testing';
import { FirmwareNotifier } from './FirmwareNotifier';

jest.mock('../../cloud/VmWatchFetchAccess');

let homeScreen: ReturnType<typeof createTestHomeScreen>;
let firmwareNotifier: FirmwareNotifier;

/**
 * Without a version the cloud returns an empty list, meaning no update. The mock is returned so
 * that a test can override single responses.
 */
const setAvailableVersion = (newVersion?: string) =>
  mockRequest('_onCheckOtaAvailable', () => (newVersion ? [{ newVersion }] : []));

/** Checks for new firmware, and returns whether the notice is shown. */
async function checkAndGetNotice(mac: string, version = '1.0.0.0'): Promise<boolean> {
  await firmwareNotifier._onCheckOtaAvailable(mac, version);
  // The flag and the animation state are set by separate calls, so each check also makes sure that
  // they agree.
  expect(homeScreen.state.newVersionFlag).toBe(homeScreen.state.updateAnimateState === 1);
  return homeScreen.state.newVersionFlag;
}

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  DataCache.getInstance().saveNewVersion({ newVersion: '', deviceId: '' });
  DataCache.getInstance().aboutDevicesInfo = [];
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  homeScreen = createTestHomeScreen();
  firmwareNotifier = new FirmwareNotifier(homeScreen);
});

it('does not show a closed notice again for the same watch and version', async () => {
  setAvailableVersion('1.0.1.0');
  expect(await checkAndGetNotice('aa:bb')).toBe(true);
  firmwareNotifier._onCloseOtaView();
  expect(await checkAndGetNotice('AA:BB')).toBe(false);
  expect(await checkAndGetNotice('cc:dd')).toBe(true);
  setAvailableVersion();
  expect(await checkAndGetNotice('aa:bb')).toBe(false);
  setAvailableVersion('1.0.2.0');
  expect(await checkAndGetNotice('aa:bb')).toBe(true);
  // The installed version equals the offered one despite its leading V, so there is nothing to
  // install.
  expect(await checkAndGetNotice('aa:bb', 'V1.0.2.0')).toBe(false);
});

it('shows no notice if the watch disconnects before the cloud responds', async () => {
  setAvailableVersion('2.0.0.0');
  // Not awaited, so that the disconnection comes while the request is pending. cancelNotice clears
  // the remembered MAC address, which then no longer matches when the response arrives.
  const checkPromise = firmwareNotifier._onCheckOtaAvailable('aa:bb', '1.0.0.0');
  firmwareNotifier.cancelNotice();
  await checkPromise;
  expect(homeScreen.state).toMatchObject({ newVersionFlag: false, updateAnimateState: 0 });
});

it('ignores the response for a watch if another one was checked later', async () => {
  const lateResponse = new Promise<object[]>((resolve) =>
    setTimeout(() => resolve([{ newVersion: '2.0.0.0' }]), 20),
  );
  setAvailableVersion().mockReturnValueOnce(lateResponse);
  const checks = ['aa:bb', 'cc:dd'].map((mac) => firmwareNotifier._onCheckOtaAvailable(mac, '1.0.0.0'));
  await Promise.all(checks);
  expect(homeScreen.state.newVersionFlag).toBe(false);
});

it.each([
  [true, false, 1],
  [true, true, 0],
  [false, false, 0],
])(
  'closes the old connection only if the watch has restarted and not connected again (updated %s, connected %s)',
  async (success, hasReconnected, disconnectCount) => {
    // The update screen opens only for a connected watch, and the callback under test is taken
    // from the parameters of that navigation.
    jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
    const disconnect = jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
    await firmwareNotifier._onPushToOtaScreen();
    const [, params] = homeScreen.navigation.navigate.mock.lastCall ?? [];
    (params as FirmwareUpdateParams).otaCallback?.('aa:bb', '1', success, hasReconnected);
    expect(disconnect).toHaveBeenCalledTimes(disconnectCount);
  },
);

it('saves the version and the serial number of the watch for the screens that show them', async () => {
  setAvailableVersion();
  jest.spyOn(Iot.devicesManager, 'getFirmwareVersion').mockResolvedValue('1.0.0.0');
  jest.spyOn(Iot.devicesManager, 'getSnNumber').mockResolvedValue('QIVA01');
  // Resolves after the serial number has been read and saved, but doesn't wait for the firmware
  // check that it starts.
  await firmwareNotifier._onGetFirmwareVersion('aa:bb');
  expect(getDeviceInfo('aa:bb')).toMatchObject({ sn: 'QIVA01', softVersion: '1.0.0.0' });
});

it('saves one entry per watch, whether its MAC address is in upper or lower case', async () => {
  const cache = DataCache.getInstance();
  cache.saveAboutDeviceInfo([{ key: 'AA11', sn: 'old', softVersion: '1' }]);
  // Saving 'aa11' replaces the old 'AA11' entry and moves it to the end, behind 'BB22'. An empty
  // MAC address adds no entry.
  saveAboutDevicesInfo('bb22', 'B', '1');
  saveAboutDevicesInfo('aa11', 'A', '2');
  saveAboutDevicesInfo('', 'nobody', '2');
  expect(cache.aboutDevicesInfo).toEqual([
    { key: 'BB22', sn: 'B', softVersion: '1' },
    { key: 'AA11', sn: 'A', softVersion: '2' },
  ]);
  // The list must also reach the storage, not just the copy in memory.
  expect(await settingStore.load('aboutDevicesInfo')).toEqual(cache.aboutDevicesInfo);
});
