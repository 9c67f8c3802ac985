/*
 * Checks when `SessionMonitor` logs the user out, renews the session or leaves it alone, and what
 * it sends for push messages. `mockRequest` sets the response to each cloud request, as a plain
 * value or a promise, so the tests advance the fake time asynchronously to let responses arrive.
 * The results are read from the navigation to `Auth`, the removed settings and the
 * `LoginOutEvent`. The test home screen unmounts as soon as the login opens, which is how repeated
 * logouts are told from the first.
 */
import { showSystemScreen } from '../../../sim/phone/showSystemScreen';
import { CloudFailure } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { type Phone, phone } from '../../platform/phone';
import { StorageUtils } from '../../platform/StorageUtils';
import { createTestHomeScreen } from '../testing';
import { SessionMonitor } from './SessionMonitor';

type MockCatalogueCheck = (onSuccess: () => void, onFailure: (code?: number) => void) => void;

const mockCheckCatalogue = jest.fn<void, Parameters<MockCatalogueCheck>>();

jest.mock('../../cloud/VmWatchFetchAccess');
const logOut = mockRequest('_onUserLogOut', () => {});

jest.mock('../../cloud/ProductInfoManager', () => ({
  ProductInfoManager: {
    // The wrapper reads `mockCheckCatalogue` only when it's called. Jest runs this factory while
    // the imports load, when the constant isn't initialized yet.
    _checkLocalProductInfoData: (...args: Parameters<MockCatalogueCheck>) => mockCheckCatalogue(...args),
  },
}));

/**
 * Returns a function, so that the rejected promise is created only when the request is made.
 * Without a code, it stands for a failure that doesn't tell anything about the session.
 */
const rejectWith = (code?: number) => () => Promise.reject(new CloudFailure({ code, message: '' }));
/**
 * The asynchronous variant also runs promise callbacks. Even `advanceTime(0)` therefore delivers a
 * response that is ready, without reaching any later timer.
 */
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

let onLogoutReason: jest.Mock;
let subscription: { remove(): void };
let removeSetting: jest.SpyInstance;
let releaseWatches: jest.SpyInstance;

beforeEach(async () => {
  // The cache must be loaded before the fake timers are installed, in case loading depends on real
  // ones.
  await DataCache.getInstance().whenLoaded;
  startUserSession();
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.devicesManager, 'cancelSppUpdate').mockResolvedValue(undefined);
  jest.spyOn(Iot.devicesManager, 'cancelAddTask').mockResolvedValue(undefined);
  jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
  releaseWatches = jest.spyOn(Iot.devicesManager, 'onDestory').mockResolvedValue(undefined);
  removeSetting = jest.spyOn(StorageUtils.getInstance(), '_remove').mockImplementation();
  onLogoutReason = jest.fn();
  subscription = appEvents.addListener('LoginOutEvent', onLogoutReason);
});

// Otherwise, the listener of a finished test would stay registered for the following ones.
afterEach(() => subscription.remove());

function createSessionMonitor(homeScreen = createTestHomeScreen()) {
  // Opening the login closes the home tab.
  homeScreen.navigation.navigate.mockImplementation(() => homeScreen.onUnmount());
  return { homeScreen, sessionMonitor: new SessionMonitor(homeScreen) };
}

// The columns are the response to the check, the response to the logout, and whether the user ends
// up logged out. Null and missing data count as `false` here, unlike a failed request, which
// leaves the user logged in. A logout that fails with 1004 still ends the session, but 500
// doesn't. The casts to `never` allow values that the type of the response excludes.
it.each([
  ['active on this phone', () => true, () => {}, false],
  ['active on another phone', () => false, () => {}, true],
  ['active on another phone, which the cloud reports with null', () => null as never, () => {}, true],
  ['active on another phone, which the cloud reports without data', () => undefined as never, () => {}, true],
  ['not checked, because the request fails', rejectWith(), () => {}, false],
  ['active on another phone, and whose session has ended already', () => false, rejectWith(1004), true],
  ['active on another phone, but whose logout fails', () => false, rejectWith(500), false],
])(
  'logs the user out only if necessary, for an account that is %s',
  async (_, checkClientId, respondToLogout, hasEnded) => {
    mockRequest('_onCheckClientIdUrl', checkClientId);
    logOut.mockImplementation(respondToLogout);
    const { homeScreen, sessionMonitor } = createSessionMonitor();
    sessionMonitor._onCheckClientIdIsNew();
    // Delivers the responses to the check and the logout, but leaves the 200 ms timer of the
    // reason pending.
    await advanceTime(0);
    expect(homeScreen.isUnmounted).toBe(hasEnded);
    expect(homeScreen.navigation.navigate.mock.calls).toEqual(hasEnded ? [['Auth']] : []);
    expect(removeSetting.mock.calls.flat().includes('LOGINTYPE')).toBe(hasEnded);
    jest.advanceTimersByTime(199);
    expect(onLogoutReason).not.toHaveBeenCalled();
    // The reason is due exactly 200 ms after the login screen opens: 199 ms have passed without
    // it, and this is the last one.
    jest.advanceTimersByTime(1);
    expect(onLogoutReason.mock.calls).toEqual(hasEnded ? [[{ loginOut: true }]] : []);
  },
);

it('does not log out the next user if the response to a check arrives after a logout', async () => {
  const { homeScreen, sessionMonitor } = createSessionMonitor();
  mockRequest('_onCheckClientIdUrl', () => {
    // Unmounting inside the request simulates a logout between the request and its response. The
    // response `false` would log the user out if the home screen were still open.
    homeScreen.onUnmount();
    return false;
  });
  sessionMonitor._onCheckClientIdIsNew();
  await advanceTime(0);
  expect(logOut).not.toHaveBeenCalled();
});

it('renews a session that the cloud rejects, unless a push message has given a reason for its end', async () => {
  jest.spyOn(Iot.appManager, 'refreshStravaToken').mockResolvedValue(undefined);
  mockRequest('_onCheckClientIdUrl', rejectWith(401));
  mockRequest('_onRefreshToken', rejectWith(1005));
  const { homeScreen, sessionMonitor } = createSessionMonitor();
  sessionMonitor._onCheckClientIdIsNew();
  // The 401 arrives here and starts the renewal. Its rejection with 1005 opens the login only
  // later, so the home screen is still there.
  await advanceTime(0);
  expect(homeScreen.isUnmounted).toBe(false);
  await advanceTime(3000);
  expect(homeScreen.navigation.navigate.mock.calls).toEqual([['Auth']]);

  startUserSession();
  const secondSession = createSessionMonitor();
  secondSession.sessionMonitor._onCheckClientIdIsNew();
  // The renewal must be under way before the push message arrives, because the test is about which
  // of the two decides.
  await advanceTime(0);
  // The logout takes 6000 ms. After 5000 ms, the login must still be closed, although the renewal
  // alone would have opened it within 3000 ms. The last 1000 ms complete the logout.
  logOut.mockReturnValue(new Promise((resolve) => setTimeout(resolve, 6000)));
  secondSession.sessionMonitor._onLogoutFuc({ psdOut: true });
  await advanceTime(5000);
  expect(secondSession.homeScreen.navigation.navigate).not.toHaveBeenCalled();
  await advanceTime(1000);
  expect(secondSession.homeScreen.navigation.navigate.mock.calls).toEqual([['Auth']]);
});

it('repeats a failed logout only in the foreground, until the cloud is reachable', async () => {
  const { homeScreen, sessionMonitor } = createSessionMonitor();
  logOut.mockImplementation(rejectWith());
  sessionMonitor._onLogoutFuc({ loginOut: true });
  // The first attempt fails at once and the second after 60 seconds, which makes two calls and
  // schedules a third.
  await advanceTime(60_000);
  expect(logOut).toHaveBeenCalledTimes(2);
  // Showing a system screen puts the app in the background. An hour is enough for 60 retries, but
  // the count must stay at two.
  showSystemScreen({ title: 'Home screen', text: '' }, () => {});
  await advanceTime(3_600_000);
  expect(logOut).toHaveBeenCalledTimes(2);
  expect(homeScreen.isUnmounted).toBe(false);
  logOut.mockImplementation(rejectWith(401));
  showSystemScreen(undefined, () => {});
  // The overdue retry must start as soon as the app is back, because these 200 ms are only just
  // enough for the delay of the reason. Code 401 ends the logout like a success.
  await advanceTime(200);
  expect(homeScreen.navigation.navigate.mock.calls).toEqual([['Auth']]);
  expect(onLogoutReason.mock.calls).toEqual([[{ loginOut: true }]]);
});

it('disconnects the watches once after several logout notices, and shows each reason once', async () => {
  const { sessionMonitor } = createSessionMonitor();
  // The three notices come before any response. The duplicate reason must be dropped, while
  // `psdOut` is shown even though the login is already open.
  sessionMonitor._onLogoutFuc({ loginOut: true });
  sessionMonitor._onLogoutFuc({ loginOut: true });
  sessionMonitor._onLogoutFuc({ psdOut: true });
  await jest.runAllTimersAsync();
  expect(releaseWatches).toHaveBeenCalledTimes(1);
  expect(onLogoutReason.mock.calls.flat()).toEqual([{ loginOut: true }, { psdOut: true }]);
});

it.each([
  [undefined, false],
  [500, false],
  [1004, true],
  [2002, true],
])('logs the user out if the product catalogue fails with %s: %s', (code, hasEnded) => {
  mockCheckCatalogue.mockImplementation((_, onFailure) => onFailure(code));
  const { homeScreen, sessionMonitor } = createSessionMonitor();
  sessionMonitor._onCheckProductInfo();
  // Also runs timers for a delayed reason, so the check below that none was shown is meaningful.
  jest.runAllTimers();
  expect(homeScreen.navigation.navigate.mock.calls).toEqual(hasEnded ? [['Auth']] : []);
  expect(removeSetting.mock.calls.flat().includes('DIAL')).toBe(hasEnded);
  // This logout has no reason, so the login type is kept, although other settings such as `DIAL`
  // are removed.
  expect(removeSetting).not.toHaveBeenCalledWith('LOGINTYPE');
  expect(onLogoutReason).not.toHaveBeenCalled();
});

it('opens the push connection with the IDs from the login', () => {
  const openPushConnection = jest.spyOn(Iot.mqttManager, 'initMqttSDK').mockResolvedValue(undefined);
  const { homeScreen, sessionMonitor } = createSessionMonitor();
  homeScreen.loginInfo = {
    userVO: { userId: 7, placeId: 9, token: 'secret', appMqUrl: 'broker' },
  } as LoginInfo;
  sessionMonitor._onMqttInit();
  // `userName` repeats the numeric place ID, and only `userId` is converted to a string. The login
  // has no `groupId`, so the JSON string has none either.
  expect(JSON.parse(openPushConnection.mock.calls[0]?.[0] ?? '')).toEqual({
    clientId: homeScreen.state.clientId,
    mqttUrl: 'broker',
    userName: 9,
    psdToken: 'secret',
    placeId: 9,
    userId: '7',
  });
});

it.each<[Phone['os'], string]>([
  ['android', 'android'],
  ['ios', 'IOS'],
])('registers the push token of a phone with %s for the platform %s', (os, platform) => {
  const osMock = jest.replaceProperty(phone, 'os', os);
  const registerPushToken = mockRequest('_onDevicePush', () => {});
  createSessionMonitor().sessionMonitor._onDevicePush(7, 'token');
  // Restored before the expectation, so that a failure can't leave the changed system to later
  // tests.
  osMock.restore();
  expect(registerPushToken.mock.lastCall?.[0]).toMatchObject({ userId: 7, deviceToken: 'token', platform });
});
