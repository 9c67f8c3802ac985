import { AppState, type AppStateStatus } from 'react-native';
import { createTestNavigation } from '../app/navigation/testing';
import { TouchFilter } from '../app/widgets/TouchFilter';
import { DataCache } from '../platform/DataCache';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { type Phone, phone } from '../platform/phone';
import { StorageUtils } from '../platform/StorageUtils';
import { recordStore } from '../platform/storage/RecordStore';
import { systemServices } from '../platform/systemServices';
import type { HomeParts } from './HomeParts';
import { HomeScreen } from './HomeScreen';
import { mockedParts, testLogin } from './testing';

const mockPresence = {
  isActive: true,
  initConnectPrescnce: jest.fn(),
  _connectPresenceRelease: jest.fn(),
  reconnectOwn: jest.fn(),
  confirmOwner: jest.fn(),
};

jest.mock('../device/ConnectDevicePresence', () => ({
  ConnectDevicePresence: { getInstance: () => mockPresence },
}));

const partNames: readonly (keyof HomeParts)[] = [
  'session',
  'profile',
  'cards',
  'days',
  'records',
  'queries',
  'uploader',
  'connection',
  'weather',
  'upkeep',
  'firmware',
  'services',
  'guide',
];

let appStateHandlers: ((state: AppStateStatus) => void)[];
const changeAppState = (state: AppStateStatus) => {
  for (const handler of appStateHandlers) handler(state);
};
let home: HomeScreen | undefined;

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
  jest.spyOn(StorageUtils.getInstance(), '_load').mockImplementation((key, ok, err) => {
    if (key === 'USERINFO') ok(testLogin);
    else err('NotFoundError', '');
  });
  mockPresence.isActive = true;
});

afterEach(() => {
  home?.onUnmount();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

function openHome() {
  const navigation = createTestNavigation({ clientId: 'phone' });
  home = new HomeScreen(navigation, 'en');
  const parts = mockedParts();
  Object.assign(home, Object.fromEntries(partNames.map((name) => [name, parts[name]])));
  home.onMount();
  return { home, navigation, parts };
}

const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

it('starts the session half a second after it knows who is signed in', async () => {
  const { home, parts } = openHome();
  await pass(499);
  expect(parts.upkeep._onSetTimeZone.mock.calls).toEqual([['GMT+1']]);
  expect(parts.profile._getGuideUserInfo).not.toHaveBeenCalled();
  await pass(1);
  expect(home.state.clientId).toBe('imei');
  expect(parts.session._onCheckClientIdIsNew).toHaveBeenCalledTimes(1);
  expect(parts.session._onMqttInit).toHaveBeenCalledTimes(1);

  expect(parts.records._onCheckIsRefreshCardData).not.toHaveBeenCalled();
  parts.profile._getGuideUserInfo.mock.calls[0]?.[0]?.({ height: '170' });
  expect(mockPresence.initConnectPrescnce).toHaveBeenCalledWith(testLogin, { height: '170' }, 'en');
  expect(parts.records._onCheckIsRefreshCardData.mock.calls).toEqual([[true]]);

  await pass(19_500);
  expect(parts.session._isCheckToken).toHaveBeenCalledTimes(1);
});

it('connects the watch with the first profile there is, and only once', async () => {
  const { navigation, parts } = openHome();
  await pass(500);
  navigation.emit('didFocus');
  navigation.emit('didFocus');
  // The first query found the cloud silent and nothing stored.
  for (const [onProfile] of parts.profile._getGuideUserInfo.mock.calls.slice(1)) onProfile?.({});
  expect(parts.records._onCheckIsRefreshCardData.mock.calls).toEqual([[true]]);
});

it.each([
  ['at once while the user is signed in', { userId: 7, watches: [] }, 7, 1, 1],
  ['once the user has come back', { watches: [] }, 7, 0, 1],
  ['to nobody else', { watches: [] }, 8, 0, 0],
])("shows the last watch's offer of firmware %s", async (_, ownWatches, userId, atOnce, times) => {
  const cache = DataCache.getInstance();
  const offered = { deviceId: 'aa:bb', oldVersion: '1.0.0.0', newVersion: '1.0.1.0' };
  jest.replaceProperty(cache, 'offeredFirmware', offered);
  jest.replaceProperty(cache, 'accountWatches', ownWatches);
  const last = { deviceId: 'AA:BB', totalNumber: 1, pid: '', userId };
  jest.replaceProperty(cache, 'lastTimeDeviceInfo', last);
  const { home, parts } = openHome();
  expect(home.state.updateAnimateState).toBe(atOnce);
  await pass(0);
  expect(parts.firmware.recall).toHaveBeenCalledTimes(times);
});

it('starts no push link for a phone without an identifier', async () => {
  jest.spyOn(Iot.appManager, 'getIMEI').mockRejectedValue(new Error());
  const { parts } = openHome();
  await pass(500);
  expect(parts.session._onMqttInit).not.toHaveBeenCalled();
  expect(parts.profile._getGuideUserInfo).toHaveBeenCalled();
});

it('starts nothing any more once it is closed, whatever is still to answer', async () => {
  let tellIdentifier: (imei: string) => void = () => {};
  const { home, navigation, parts } = openHome();
  await pass(0);
  jest.spyOn(Iot.appManager, 'getIMEI').mockReturnValue(new Promise((resolve) => (tellIdentifier = resolve)));
  await pass(500);
  home.onUnmount();
  tellIdentifier('imei');
  navigation.emit('didFocus');
  await pass(60_000);
  expect(parts.session._onMqttInit).not.toHaveBeenCalled();
  expect(parts.session._isCheckToken).not.toHaveBeenCalled();
  expect(jest.getTimerCount()).toBe(0);
  expect(mockPresence._connectPresenceRelease).toHaveBeenCalled();
});

it('asks the watch for news whenever the tab comes into view', async () => {
  const { home, navigation, parts } = openHome();
  navigation.emit('didBlur');
  expect(home.homeFlag).toBe(false);
  navigation.emit('didFocus');
  expect(home.homeFlag).toBe(true);
  expect(parts.records._onLoadMoreBleData).toHaveBeenCalledTimes(1);
  expect(parts.weather._getCurrentMotionPoint.mock.calls).toEqual([[true], [false]]);
});

it('makes up for what was missed when the network is back, and asks for news with the new day', async () => {
  const networks = jest.spyOn(systemServices, 'onBackOnline');
  const { parts } = openHome();
  await pass(500);
  parts.records.upload.mockClear();
  mockPresence.confirmOwner.mockClear();
  networks.mock.lastCall?.[0]();
  expect(parts.records.upload).toHaveBeenCalledTimes(1);
  expect(mockPresence.confirmOwner).toHaveBeenCalledTimes(1);
  appEvents.emit('NewDay', { before: 0 });
  expect(parts.records._onLoadMoreBleData).toHaveBeenCalledTimes(1);
});

it('looks after the session and for the watch, too, when the cards are pulled down', () => {
  const { home, parts } = openHome();
  home.refresh();
  // Nobody has told the profile yet, without which no watch is connected.
  const { _getGuideUserInfo } = parts.profile;
  _getGuideUserInfo.mock.lastCall?.[0]?.({});
  expect(mockPresence.initConnectPrescnce).toHaveBeenCalled();
  expect(parts.session._isCheckToken).toHaveBeenCalledTimes(1);
  expect(parts.session._onCheckClientIdIsNew).toHaveBeenCalledTimes(1);
  expect(parts.records.pull).toHaveBeenCalledTimes(1);
  expect(parts.records._onGetAllConnectDevice).toHaveBeenCalledTimes(1);
  expect(mockPresence.reconnectOwn).toHaveBeenCalledTimes(1);
});

it.each<[string, () => Promise<string>, boolean]>([
  ['a watch is connected', async () => '["aa:bb"]', true],
  ['no watch is connected', async () => '[]', false],
  ['nobody knows the watches', () => Promise.reject(new Error()), false],
])('asks the watch or the cloud for news when the user comes back and %s', async (_, connected, isPulled) => {
  jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice').mockImplementation(connected);
  jest.spyOn(Iot.devicesManager, 'sendCurrentTime').mockResolvedValue(undefined);
  const { parts } = openHome();
  parts.records.upload.mockClear();
  TouchFilter.filter();
  changeAppState('background');
  expect(mockPresence.isActive).toBe(false);
  changeAppState('active');
  await pass(0);
  expect(mockPresence.isActive).toBe(true);
  expect(TouchFilter.timeMap.size).toBe(0);
  expect(parts.records._onLoadMoreBleData).toHaveBeenCalledTimes(isPulled ? 1 : 0);
  expect(parts.records.upload).toHaveBeenCalledTimes(isPulled ? 0 : 1);
});

it('checks nothing when the user comes back from a question of the system', () => {
  const { parts } = openHome();
  jest.spyOn(systemServices, 'isPermissionPromptOpen').mockReturnValue(true);
  changeAppState('background');
  changeAppState('active');
  expect(mockPresence.isActive).toBe(true);
  expect(parts.session._onCheckClientIdIsNew).not.toHaveBeenCalled();
});

it.each<[Phone['kind'], number]>([
  ['android', 0],
  ['ios', 1],
])('lets go of the watches at the end on %s: %i', (kind, times) => {
  jest.replaceProperty(phone, 'kind', kind);
  const dropped = jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
  jest.spyOn(Iot.devicesManager, 'onDestory').mockResolvedValue(undefined);
  openHome().home.onUnmount();
  expect(dropped).toHaveBeenCalledTimes(times);
});

it('reads the login record again, then signs in silently, and only then gives the session up', async () => {
  jest
    .spyOn(StorageUtils.getInstance(), '_load')
    .mockImplementation((_key, _ok, err) => err('Error', 'busy'));
  const read = jest.spyOn(recordStore, 'load').mockRejectedValue(new Error('busy'));
  const { parts } = openHome();
  await pass(500);
  expect(parts.session.endUnknown).toHaveBeenCalledTimes(1);

  read.mockResolvedValue(testLogin);
  const { home } = openHome();
  await pass(0);
  expect(home.loginInfo).toBe(testLogin);
});

it('takes a login record without its user for none', async () => {
  const damaged = { ...testLogin, userVO: undefined };
  jest.spyOn(StorageUtils.getInstance(), '_load').mockImplementation((_key, ok) => ok(damaged as never));
  jest.spyOn(recordStore, 'load').mockResolvedValueOnce(damaged).mockResolvedValue(testLogin);
  const { home } = openHome();
  await pass(0);
  expect(home.loginInfo).toBe(testLogin);
});
