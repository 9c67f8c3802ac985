import { AppState, type AppStateStatus } from 'react-native';
import { createTestNavigation } from '../app/navigation/testing';
import { TouchFilter } from '../app/widgets/TouchFilter';
import { startActivity } from '../device/activities';
import * as cycleServices from '../health/cycle/cycleServices';
import { DataCache } from '../platform/DataCache';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { type Phone, phone } from '../platform/phone';
import { StorageUtils } from '../platform/StorageUtils';
import { systemServices } from '../platform/systemServices';
import { setAppState } from '../platform/testing';
import { HomeScreen } from './HomeScreen';
import type { HomeServices } from './HomeServices';
import { createMockServices, testLoginInfo } from './testing';

const mockPresence = {
  isActive: true,
  initConnectPrescnce: jest.fn(),
  _connectPresenceRelease: jest.fn(),
  reconnectCurrentWatch: jest.fn(),
};

jest.mock('../device/ConnectDevicePresence', () => ({
  ConnectDevicePresence: { getInstance: () => mockPresence },
}));

const serviceNames: readonly (keyof HomeServices)[] = [
  'sessionMonitor',
  'profileLoader',
  'cardRecords',
  'heartRateSync',
  'recordSync',
  'cardWatchSelector',
  'cardQueries',
  'recordUploader',
  'connectionObserver',
  'weatherSync',
  'cycleCardSync',
  'timeSync',
  'notificationAccess',
  'firmwareNotifier',
  'backgroundTasks',
  'profileGuide',
];

let appStateHandlers: ((state: AppStateStatus) => void)[];
const changeAppState = (state: AppStateStatus) => {
  for (const handler of appStateHandlers) handler(state);
};
let homeScreen: HomeScreen | undefined;

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.appManager, 'getIMEI').mockResolvedValue('imei');
  jest.spyOn(Iot.appManager, 'getTimeZone').mockResolvedValue('GMT+1');
  jest.spyOn(Iot.mqttManager, 'disConnectMqtt').mockResolvedValue(undefined);
  appStateHandlers = [];
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, handler) => {
    appStateHandlers.push(handler);
    return { remove: () => {} };
  });
  jest.spyOn(StorageUtils.getInstance(), '_load').mockImplementation((key, onSuccess, onFailure) => {
    if (key === 'USERINFO') onSuccess(testLoginInfo);
    else onFailure('NotFoundError', '');
  });
  mockPresence.isActive = true;
});

afterEach(() => {
  homeScreen?.onUnmount();
});

function openHomeScreen() {
  const navigation = createTestNavigation({ clientId: 'phone' });
  homeScreen = new HomeScreen(navigation, 'en');
  const services = createMockServices();
  Object.assign(homeScreen, Object.fromEntries(serviceNames.map((name) => [name, services[name]])));
  homeScreen.onMount();
  return { homeScreen, navigation, services };
}

const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

it('starts the session half a second after the login info is loaded', async () => {
  const { homeScreen, services } = openHomeScreen();
  await advanceTime(499);
  expect(services.timeSync._onSetTimeZone.mock.calls).toEqual([['GMT+1']]);
  expect(services.notificationAccess.addListeners).toHaveBeenCalledTimes(1);
  expect(services.profileLoader._getGuideUserInfo).not.toHaveBeenCalled();
  await advanceTime(1);
  expect(homeScreen.state.clientId).toBe('imei');
  expect(services.sessionMonitor._onCheckClientIdIsNew).toHaveBeenCalledTimes(1);
  expect(services.sessionMonitor._onMqttInit).toHaveBeenCalledTimes(1);
  expect(services.sessionMonitor._onCheckProductInfo).toHaveBeenCalledTimes(1);
  expect(services.recordSync.uploadRecords).toHaveBeenCalledTimes(1);
  expect(services.backgroundTasks._onDownLoadEpoFile).toHaveBeenCalledTimes(1);

  expect(services.cardWatchSelector._onCheckIsRefreshCardData).not.toHaveBeenCalled();
  services.profileLoader._getGuideUserInfo.mock.calls[0]?.[0]?.({ height: '170' });
  expect(mockPresence.initConnectPrescnce).toHaveBeenCalledWith(testLoginInfo, { height: '170' }, 'en');
  expect(services.cardWatchSelector._onCheckIsRefreshCardData.mock.calls).toEqual([[true]]);

  await advanceTime(19_500);
  expect(services.sessionMonitor._isCheckToken).toHaveBeenCalledTimes(1);
});

it('connects the watch once, as soon as a profile is available', async () => {
  const { navigation, services } = openHomeScreen();
  await advanceTime(500);
  navigation.emit('didFocus');
  navigation.emit('didFocus');
  // The first request got no response, and no profile was stored.
  for (const [onProfileLoaded] of services.profileLoader._getGuideUserInfo.mock.calls.slice(1))
    onProfileLoaded?.({});
  expect(services.cardWatchSelector._onCheckIsRefreshCardData.mock.calls).toEqual([[true]]);
});

it.each([
  [7, [['AA:BB']]],
  [8, []],
])("shows the records of the last watch at once if it was user 7's: %i", async (userId, expectedCalls) => {
  const lastWatch = { deviceId: 'AA:BB', totalNumber: 1, pid: '', userId };
  jest.replaceProperty(DataCache.getInstance(), 'lastTimeDeviceInfo', lastWatch);
  const { services } = openHomeScreen();
  await advanceTime(500);
  expect(services.cardQueries._onGetCardData.mock.calls).toEqual(expectedCalls);
});

it('does not open the push connection if the phone has no ID', async () => {
  jest.spyOn(Iot.appManager, 'getIMEI').mockRejectedValue(new Error());
  const { services } = openHomeScreen();
  await advanceTime(500);
  expect(services.sessionMonitor._onMqttInit).not.toHaveBeenCalled();
  expect(services.profileLoader._getGuideUserInfo).toHaveBeenCalled();
});

it('starts nothing after it is closed, even if responses arrive later', async () => {
  let resolveImei: (imei: string) => void = () => {};
  const { homeScreen, navigation, services } = openHomeScreen();
  await advanceTime(0);
  jest.spyOn(Iot.appManager, 'getIMEI').mockReturnValue(new Promise((resolve) => (resolveImei = resolve)));
  await advanceTime(500);
  homeScreen.onUnmount();
  resolveImei('imei');
  navigation.emit('didFocus');
  await advanceTime(60_000);
  expect(services.sessionMonitor._onMqttInit).not.toHaveBeenCalled();
  expect(services.sessionMonitor._isCheckToken).not.toHaveBeenCalled();
  expect(jest.getTimerCount()).toBe(0);
  expect(mockPresence._connectPresenceRelease).toHaveBeenCalled();
});

it('requests new records from the watch when the tab gets the focus', async () => {
  const { homeScreen, navigation, services } = openHomeScreen();
  navigation.emit('didBlur');
  expect(homeScreen.homeFlag).toBe(false);
  navigation.emit('didFocus');
  expect(homeScreen.homeFlag).toBe(true);
  expect(services.recordSync._onLoadMoreBleData).toHaveBeenCalledTimes(1);
  expect(services.connectionObserver._onGetDeviceConnectState).toHaveBeenCalledTimes(1);
  expect(services.weatherSync._getCurrentMotionPoint.mock.calls).toEqual([[true], [false]]);
});

it('uploads pending data when the network returns, and requests new records on a new day', async () => {
  const onBackOnline = jest.spyOn(systemServices, 'onBackOnline');
  const uploadPendingCycle = jest.spyOn(cycleServices, 'uploadPendingCycle').mockResolvedValue(undefined);
  const { services } = openHomeScreen();
  await advanceTime(500);
  services.recordSync.uploadRecords.mockClear();
  onBackOnline.mock.lastCall?.[0]();
  expect(services.recordSync.uploadRecords).toHaveBeenCalledTimes(1);
  expect(uploadPendingCycle).toHaveBeenCalledTimes(1);
  expect(services.cardWatchSelector._onGetAllConnectDevice).toHaveBeenCalledTimes(1);
  appEvents.emit('NewDay', { previousDay: '2026-03-09' });
  expect(services.recordSync._onLoadMoreBleData).toHaveBeenCalledTimes(1);
});

it('checks the session and connects the watch when the user pulls to refresh', () => {
  const { homeScreen, services } = openHomeScreen();
  homeScreen.refresh();
  // There is no profile yet, and without one, no watch is connected.
  const { _getGuideUserInfo } = services.profileLoader;
  _getGuideUserInfo.mock.lastCall?.[0]?.({});
  expect(mockPresence.initConnectPrescnce).toHaveBeenCalled();
  expect(services.sessionMonitor._isCheckToken).toHaveBeenCalledTimes(1);
  expect(services.sessionMonitor._onCheckClientIdIsNew).toHaveBeenCalledTimes(1);
  expect(services.recordSync.onPullToRefresh).toHaveBeenCalledTimes(1);
  expect(services.cardWatchSelector._onGetAllConnectDevice).toHaveBeenCalledTimes(1);
  expect(mockPresence.reconnectCurrentWatch).toHaveBeenCalledTimes(1);
});

it.each<[string, () => Promise<string>, boolean]>([
  ['a watch is connected', async () => '["aa:bb"]', true],
  ['no watch is connected', async () => '[]', false],
  ['the connected watches are unknown', () => Promise.reject(new Error()), false],
])(
  'checks the session, and requests records from the watch or uploads pending ones, when the user returns and %s',
  async (_, getConnectedDevices, shouldQueryWatch) => {
    jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice').mockImplementation(getConnectedDevices);
    jest.spyOn(Iot.devicesManager, 'sendCurrentTime').mockResolvedValue(undefined);
    const { services } = openHomeScreen();
    services.recordSync.uploadRecords.mockClear();
    TouchFilter.filter();
    changeAppState('background');
    expect(mockPresence.isActive).toBe(false);
    changeAppState('active');
    await advanceTime(0);
    expect(mockPresence.isActive).toBe(true);
    expect(TouchFilter.timeMap.size).toBe(0);
    expect(services.connectionObserver.onAppResume).toHaveBeenCalledTimes(1);
    expect(services.sessionMonitor._onCheckClientIdIsNew).toHaveBeenCalledTimes(1);
    expect(services.sessionMonitor._isCheckToken).toHaveBeenCalledTimes(1);
    expect(services.recordSync._onLoadMoreBleData).toHaveBeenCalledTimes(shouldQueryWatch ? 1 : 0);
    expect(services.recordSync.uploadRecords).toHaveBeenCalledTimes(shouldQueryWatch ? 0 : 1);
  },
);

it('requests no records if the user logs out before the phone reports the connected watches', async () => {
  const { homeScreen, services } = openHomeScreen();
  jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice').mockImplementation(async () => {
    homeScreen.onUnmount();
    return '["aa:bb"]';
  });
  changeAppState('background');
  changeAppState('active');
  await advanceTime(0);
  expect(services.recordSync._onLoadMoreBleData).not.toHaveBeenCalled();
});

it('sends the time to the watch when the user returns, but not while the watch is receiving a file', async () => {
  const sendCurrentTime = jest.spyOn(Iot.devicesManager, 'sendCurrentTime').mockResolvedValue(undefined);
  openHomeScreen();
  const endTransfer = startActivity('transfer');
  changeAppState('background');
  changeAppState('active');
  await advanceTime(1000);
  expect(sendCurrentTime).not.toHaveBeenCalled();
  endTransfer();
  await advanceTime(0);
  expect(sendCurrentTime).toHaveBeenCalledTimes(1);
});

it('requests permissions only after the return of a user who has left before the tab opened', async () => {
  jest.spyOn(StorageUtils.getInstance(), '_load').mockImplementation((key, onSuccess) => {
    onSuccess((key === 'USERINFO' ? testLoginInfo : { totalToggle: true }) as never);
  });
  const requestPermissions = jest.spyOn(systemServices, 'requestPermissions');
  setAppState('background');
  openHomeScreen();
  await advanceTime(1000);
  expect(mockPresence.isActive).toBe(false);
  expect(requestPermissions).not.toHaveBeenCalled();

  setAppState('active');
  changeAppState('active');
  await advanceTime(0);
  expect(mockPresence.isActive).toBe(true);
  expect(requestPermissions).toHaveBeenCalledWith(['READ_SMS', 'RECEIVE_SMS']);
});

it.each([true, false])(
  'writes records to the health platform only if the user wants this: %s',
  (healthAuth) => {
    jest.replaceProperty(DataCache.getInstance(), 'healthProps', { healthAuth } as never);
    const { services } = openHomeScreen();
    expect(services.backgroundTasks._onCheckRoom).toHaveBeenCalledTimes(healthAuth ? 1 : 0);
  },
);

it('passes a new name of the user to the next screens', async () => {
  const { homeScreen } = openHomeScreen();
  await advanceTime(0);
  appEvents.emit('UserChanged', { nickName: 'Grace' });
  expect(homeScreen.loginInfo?.userVO).toEqual({ ...testLoginInfo.userVO, nickName: 'Grace' });
});

it('asks for the location on an iPhone until the user allows it, and then loads the weather', async () => {
  jest.replaceProperty(phone, 'os', 'ios');
  const requestPermissions = jest
    .spyOn(systemServices, 'requestPermissions')
    .mockResolvedValueOnce({ LOCATION_WHEN_IN_USE: 'denied', LOCATION_ALWAYS: 'denied' })
    .mockResolvedValue({ LOCATION_WHEN_IN_USE: 'granted', LOCATION_ALWAYS: 'denied' });
  requestPermissions.mockClear();
  const { services } = openHomeScreen();
  const { _getCurrentMotionPoint } = services.weatherSync;
  _getCurrentMotionPoint.mockClear();
  await advanceTime(4999);
  expect(_getCurrentMotionPoint).not.toHaveBeenCalled();
  await advanceTime(1);
  expect(_getCurrentMotionPoint.mock.calls).toEqual([[true]]);
  await advanceTime(60_000);
  expect(requestPermissions).toHaveBeenCalledTimes(2);
});

it('does not check the session when the user returns from a permission prompt', () => {
  const { services } = openHomeScreen();
  jest.spyOn(systemServices, 'isPermissionPromptOpen').mockReturnValue(true);
  changeAppState('background');
  changeAppState('active');
  expect(mockPresence.isActive).toBe(true);
  expect(services.sessionMonitor._onCheckClientIdIsNew).not.toHaveBeenCalled();
});

it.each<[Phone['os'], number]>([
  ['android', 0],
  ['ios', 1],
])('disconnects the watches when the home tab is closed on %s: %i', (os, disconnectCount) => {
  jest.replaceProperty(phone, 'os', os);
  const disconnectAll = jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
  jest.spyOn(Iot.devicesManager, 'onDestory').mockResolvedValue(undefined);
  openHomeScreen().homeScreen.onUnmount();
  expect(disconnectAll).toHaveBeenCalledTimes(disconnectCount);
});

it.each<[string, StorageUtils['_load']]>([
  ['cannot be read', (_key, _onSuccess, onFailure) => onFailure('Error', 'busy')],
  ['has no user', (_key, onSuccess) => onSuccess({ ...testLoginInfo, userVO: undefined } as never)],
])('ends the session if the stored login info %s', (_, load) => {
  jest.spyOn(StorageUtils.getInstance(), '_load').mockImplementation(load);
  const { services } = openHomeScreen();
  expect(services.sessionMonitor.endSessionWithoutUser).toHaveBeenCalledTimes(1);
});
