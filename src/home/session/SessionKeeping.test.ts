/*
 * Runs the session code against callback-style cloud answers and checks its visible effects: the
 * opened login screen, the removed settings and the `LoginOutEvent`. Each test picks the answers
 * of `mockCheck`, `mockLogout`, `mockRefresh` or `mockCatalogue`, builds a home with `sessionOf`
 * and calls one method of `SessionKeeping`. Fake timers then step through the retry delay of a
 * logout and the delay before its reason is announced. The home closes itself when the login
 * opens, so `isUnmounted` tells whether the session has ended.
 */
import { CloudFailure } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { StorageUtils } from '../../platform/StorageUtils';
import { testHome } from '../testing';
import { SessionKeeping } from './SessionKeeping';

type Answer = (params: object, ok: (reply: object) => void, err: (failure: object) => void) => void;
type CatalogueAnswer = (ok: () => void, fail: (code?: number) => void) => void;

const mockCheck = jest.fn<void, Parameters<Answer>>();
const mockLogout = jest.fn<void, Parameters<Answer>>();
const mockCatalogue = jest.fn<void, Parameters<CatalogueAnswer>>();
const mockRefresh = jest.fn<void, Parameters<Answer>>();

// Jest moves this call above the imports, and its factory may only use outer variables whose names
// start with `mock`. The class fields are read for each new instance, so the instances of
// `SessionKeeping` and `Logout` share the same mocks.
jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onCheckClientIdUrl = mockCheck;
    _onUserLogOut = mockLogout;
    _onRefreshToken = mockRefresh;
  },
}));

jest.mock('../../cloud/ProductInfoManager', () => ({
  ProductInfoManager: {
    // The arrow function delays the access to `mockCatalogue`. This object is created while the
    // imports load, before that constant has its value.
    _checkLocalProductInfoData: (...args: Parameters<CatalogueAnswer>) => mockCatalogue(...args),
  },
}));

const answer =
  (data: unknown): Answer =>
  (_, ok) =>
    ok({ code: 2000, data });
/**
 * Without a code, the failure is like that of a cloud that couldn't be reached: it says nothing
 * about the session.
 */
const refuse =
  (code?: number): Answer =>
  (_params, _ok, err) =>
    err(new CloudFailure({ code, message: '' }));

let announced: jest.Mock;
let subscription: { remove(): void };
let removed: jest.SpyInstance;
let released: jest.SpyInstance;

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  // A logout revokes the current session, so each test needs a new one.
  startUserSession();
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.devicesManager, 'cancelSppUpdate').mockResolvedValue(undefined);
  jest.spyOn(Iot.devicesManager, 'cancelAddTask').mockResolvedValue(undefined);
  jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
  released = jest.spyOn(Iot.devicesManager, 'onDestory').mockResolvedValue(undefined);
  removed = jest.spyOn(StorageUtils.getInstance(), '_remove').mockImplementation();
  // `spyOn` returns the existing mock if a method is mocked already, so calls from an earlier test
  // could be counted here.
  released.mockClear();
  removed.mockClear();
  announced = jest.fn();
  subscription = appEvents.addListener('LoginOutEvent', announced);
});

afterEach(() => {
  subscription.remove();
  jest.useRealTimers();
});

function sessionOf(home = testHome()) {
  // Leaving the main part closes the home tab.
  home.navigation.navigate.mockImplementation(() => home.onUnmount());
  return { home, session: new SessionKeeping(home) };
}

// The columns are the answer to the check, the answer to the logout, and whether the session ends.
// Only an explicit `false` starts a logout; a missing value or a failed check doesn't. Code 1004
// from the logout means that the session is over anyway, while 500 leaves the home open and plans
// a retry, which is beyond the 200 ms that pass here.
it.each([
  ['still active here', answer(true), answer(null), false],
  ['active on another phone', answer(false), answer(null), true],
  ['not known', answer(undefined), answer(null), false],
  ['not told', refuse(), answer(null), false],
  ['gone from the cloud already', answer(false), refuse(1004), true],
  ['refused the logout by a broken cloud', answer(false), refuse(500), false],
])('an account that is %s', (_, check, logout, isEnd) => {
  mockCheck.mockImplementation(check);
  mockLogout.mockImplementation(logout);
  const { home, session } = sessionOf();
  session._onCheckClientIdIsNew();
  expect(home.isUnmounted).toBe(isEnd);
  expect(home.navigation.navigate.mock.calls).toEqual(isEnd ? [['Auth']] : []);
  // The login type is forgotten because this logout has a reason.
  expect(removed.mock.calls.flat().includes('LOGINTYPE')).toBe(isEnd);
  // The reason follows 200 ms after the login screen opens, so it must be absent after 199 ms and
  // present after one more.
  jest.advanceTimersByTime(199);
  expect(announced).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1);
  expect(announced.mock.calls).toEqual(isEnd ? [[{ loginOut: true }]] : []);
});

it('renews a session that the cloud no longer knows, unless the push link tells why it has ended', async () => {
  jest.spyOn(Iot.appManager, 'refreshStravaToken').mockResolvedValue(undefined);
  mockCheck.mockImplementation(refuse(401));
  mockRefresh.mockImplementation(refuse(1005));
  const { home, session } = sessionOf();
  session._onCheckClientIdIsNew();
  expect(home.isUnmounted).toBe(false);
  await jest.advanceTimersByTimeAsync(3000);
  expect(home.navigation.navigate.mock.calls).toEqual([['Auth']]);

  // The second half needs its own session, because the first one has ended.
  startUserSession();
  const told = sessionOf();
  told.session._onCheckClientIdIsNew();
  // Without an implementation, the logout stays unanswered, and the cleared calls make `calls[0]`
  // the one from this test. Neither the pending logout nor the refused renewal may open the login
  // in the meantime.
  mockLogout.mockReset();
  told.session._onLogoutFuc({ psdOut: true });
  await jest.advanceTimersByTimeAsync(5000);
  expect(told.home.navigation.navigate).not.toHaveBeenCalled();
  mockLogout.mock.calls[0]?.[1]({ code: 2000 });
  expect(told.home.navigation.navigate.mock.calls).toEqual([['Auth']]);
});

it('ends a session that is over also when the cloud was out of reach at the notice', () => {
  const { home, session } = sessionOf();
  mockLogout.mockImplementation(refuse());
  session._onLogoutFuc({ loginOut: true });
  expect(home.isUnmounted).toBe(false);
  mockLogout.mockImplementation(refuse(401));
  // This covers the 60,000 ms until the retry and the 200 ms until the reason. Code 401 then
  // counts as the end of the session.
  jest.advanceTimersByTime(60_200);
  expect(home.navigation.navigate.mock.calls).toEqual([['Auth']]);
  expect(announced.mock.calls).toEqual([[{ loginOut: true }]]);
});

it('releases the watches once when several notices of the same end come in, and tells each reason once', () => {
  const { session } = sessionOf();
  mockLogout.mockImplementation(() => {});
  session._onLogoutFuc({ loginOut: true });
  session._onLogoutFuc({ loginOut: true });
  session._onLogoutFuc({ psdOut: true });
  // All three requests are answered only after the last notice. The first answer closes the home,
  // so the other two can only add a reason that hasn't been shown.
  for (const [, ok] of mockLogout.mock.calls.slice(-3)) ok({ code: 2000 });
  jest.runAllTimers();
  expect(released).toHaveBeenCalledTimes(1);
  expect(announced.mock.calls.flat()).toEqual([{ loginOut: true }, { psdOut: true }]);
});

it.each([
  [undefined, false],
  [500, false],
  [1004, true],
  [2002, true],
])('a catalogue that fails with %s ends the session: %s', (code, isEnd) => {
  mockCatalogue.mockImplementation((_, fail) => fail(code));
  const { home, session } = sessionOf();
  session._onCheckProductInfo();
  jest.runAllTimers();
  expect(home.navigation.navigate.mock.calls).toEqual(isEnd ? [['Auth']] : []);
  expect(removed.mock.calls.flat().includes('DIAL')).toBe(isEnd);
  // A failed catalogue gives no reason for the logout, so the login type is kept and nothing is
  // announced.
  expect(removed).not.toHaveBeenCalledWith('LOGINTYPE');
  expect(announced).not.toHaveBeenCalled();
});

it('opens the push link with the place and the group as the login gave them', () => {
  const open = jest.spyOn(Iot.mqttManager, 'initMqttSDK').mockResolvedValue(undefined);
  const { home, session } = sessionOf();
  home.loginInfo = { userVO: { userId: 7, placeId: 9, token: 'secret', appMqUrl: 'broker' } } as LoginInfo;
  session._onMqttInit();
  // The user name is the place ID, which stays a number, while the user ID becomes a string.
  // `groupId` is undefined here, so `JSON.stringify` leaves it out.
  expect(JSON.parse(open.mock.calls[0]?.[0] ?? '')).toEqual({
    clientId: home.state.clientId,
    mqttUrl: 'broker',
    userName: 9,
    psdToken: 'secret',
    placeId: 9,
    userId: '7',
  });
});
