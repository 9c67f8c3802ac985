/*
 * Tests how `CommonUtils` and the session functions keep a user logged in, and how they avoid
 * mixing up two users. A refresh request that the cloud rejects leads to an automatic login, whose
 * outcome renews the tokens, keeps the session or ends it. The cloud access is mocked, so the
 * tests answer the requests themselves, often late or after the next user's session has begun.
 * Storage, cache and session are shared, which is why they are set up again before each test. The
 * rest covers the saved login and account, activation reports and the Strava token.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { setConfirmHandler, showConfirmDialog } from '../platform/confirmDialog';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { phone } from '../platform/phone';
import { recordStore } from '../platform/storage/RecordStore';
import { CLOCKCONFIGS, DIAL, LOGIN_TYPE, QUICKREPLYCONFIGS, TASKCONFIGS } from '../platform/storageKeys';
import { setAppState } from '../platform/testing';
import { CommonUtils } from './CommonUtils';
import { endSession } from './endSession';
import { CloudFailure } from './http';
import { loadCredentials } from './loadCredentials';
import type { LoginInfo } from './loginInfo';
import { getCurrentSession, LoggedOutFailure, startUserSession } from './UserSession';

type LoginMock = (onSuccess: (reply: object) => void, onFailure: (failure: CloudFailure) => void) => void;

/**
 * The prefix "mock" is required: Jest moves `jest.mock` above the imports and lets its factory
 * refer only to outer variables with such names.
 */
const mockRefresh = jest.fn();
const mockLogin = jest.fn<void, [object, ...Parameters<LoginMock>]>();

jest.mock('./VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    /**
     * The fields read the mocks when an instance is created. The factory itself can run while the
     * imports are loaded, when the constants above have no value yet.
     */
    _onRefreshToken = mockRefresh;
    _onLoginWatchUrl = mockLogin;
  },
}));

const DAY = 86_400_000;
/** Records that the next user must not see. */
const userRecordKeys = [DIAL, CLOCKCONFIGS, TASKCONFIGS, QUICKREPLYCONFIGS];
const cache = DataCache.getInstance();
/**
 * The name is part of each token, so an assertion shows which response or session it came from:
 * "new" gives "j-new", "v-new" and "r-new".
 */
const createTokens = (name: string) => ({
  jwtToken: `j-${name}`,
  vmtoken: `v-${name}`,
  refreshToken: `r-${name}`,
});
/** Each test has its own session, because a renewal keeps running until the cloud has responded. */
let sessionCount = 0;
/**
 * The default age of 11 days is above the limit of 10 days that `refreshToken` passes, so a test
 * gets a refresh request unless it chooses another age.
 */
const createSession = (age = 11 * DAY) => ({
  ...createTokens(`old${sessionCount}`),
  timeStamp: Date.now() - age,
  clientId: 'phone',
  third_token: 'google',
});

/**
 * `setTimeout` is looked up at the time of the call, so the delay follows the fake clock in tests
 * that have installed one.
 */
const resolveAfter = <Result>(ms: number, result: Result) =>
  new Promise<Result>((resolve) => setTimeout(resolve, ms, result));

/** Returns functions to respond to each refresh request so far. */
const getRefreshRequests = () =>
  mockRefresh.mock.calls.map(([, succeed, fail]) => ({
    // The code 2000 marks a successful reply. The mock only records the callbacks, so a request
    // stays unanswered until a test calls `renew` or `reject`.
    renew: (name: string) => succeed({ code: 2000, data: createTokens(name) }),
    // An undefined code stands for a request that got no response, in contrast to a rejection by
    // the cloud.
    reject: (code: number | undefined) => fail(new CloudFailure({ code, message: '' })),
  }));

/**
 * Each call gets its own callbacks, so that simultaneous callers can be told apart.
 */
function refreshToken(days = 10) {
  const onSuccess = jest.fn();
  const onFailure = jest.fn();
  CommonUtils._onGetRefreshToken(days, onSuccess, onFailure);
  return { onSuccess, onFailure };
}

/**
 * The tests of the refresh count these calls to see whether a rejected login has ended the
 * session.
 */
let disconnectSpy: jest.SpyInstance;

beforeEach(async () => {
  // The cache has to finish its first load before the storage is cleared and the cache is filled
  // below, so that the load can't interfere with either.
  await cache.whenLoaded;
  await AsyncStorage.clear();
  jest.spyOn(console, 'debug').mockImplementation();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.appManager, 'aesEncrypt').mockImplementation(async (text) => `<${text}>`);
  // The decrypted text ends with a null character, which the code under test has to remove: "<pw>"
  // is decrypted to "pw\0", but the tests expect "pw".
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(async (text) => `${text.slice(1, -1)}\0`);
  jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
  disconnectSpy = jest.spyOn(Iot.devicesManager, 'onDestory').mockResolvedValue(undefined);
  jest.spyOn(Iot.appManager, 'getSystemModel').mockResolvedValue('model');
  jest.spyOn(Iot.appManager, 'getNTPTimeStamp').mockResolvedValue('1000');
  mockLogin.mockReset();
  // The counter makes the tokens unique to a test: a session in the third test has "j-old3". A
  // token left over from an earlier test would not match.
  sessionCount++;
  startUserSession();
  cache.autoLoginCache = createSession();
});

describe('refreshing the tokens', () => {
  // This runs after the outer setup, which therefore still works with real timers.
  beforeEach(() => jest.useFakeTimers());

  it.each([
    ['10 days', 10 * DAY, 10, 0],
    ['slightly more than 10 days', 10 * DAY + 1, 10, 1],
    ['a minute, if forced', 60_000, 0, 1],
  ])('requests new tokens only if the age is above the limit: %s', (_, age, days, requests) => {
    // The session is created again because the fake clock stands still now. Its age is thus exact,
    // and 10 days can be told from 10 days and 1 ms: only the latter is above the limit.
    cache.autoLoginCache = createSession(age);
    refreshToken(days);
    expect(mockRefresh).toHaveBeenCalledTimes(requests);
  });

  it('uses a late response, and keeps the token from Google', async () => {
    const { onSuccess, onFailure } = refreshToken();
    // After 12 s the caller has been told about a timeout, but the request isn't given up. The
    // reply that follows still stores its tokens and calls `onSuccess`, so one caller can get both
    // callbacks.
    jest.advanceTimersByTime(12_000);
    expect(onFailure).toHaveBeenCalledWith('requestTimeout');
    getRefreshRequests()[0]?.renew('new');
    await jest.advanceTimersByTimeAsync(0);
    expect(onSuccess).toHaveBeenCalled();
    // The reply contains neither `clientId` nor `third_token`, so both must be taken over from the
    // old session.
    expect(cache.autoLoginCache).toMatchObject({
      ...createTokens('new'),
      clientId: 'phone',
      third_token: 'google',
    });
  });

  describe('after a rejected refresh', () => {
    // The automatic login returns user 7. Tests with another stored user rely on this number.
    const acceptLogin: LoginMock = (onSuccess) =>
      onSuccess({ code: 2000, data: { ...createTokens('again'), userVO: { userId: 7 } } });
    // Called without a code, this imitates a login that got no response.
    const rejectLogin =
      (code?: number): LoginMock =>
      (_, onFailure) =>
        onFailure(new CloudFailure({ code, message: '' }));

    // The automatic login needs a saved login type. "google" fits the `third_token` of the test
    // session, so no account or password has to be saved.
    beforeEach(() => recordStore.save('LOGINTYPE', 'google'));

    // The columns are the title, the code with which the refresh is rejected, the reply to the
    // automatic login, the expected number of disconnections and the expected failures. Only a
    // login that the cloud rejects ends the session. A server error or a missing response says
    // nothing about the user's credentials, so the old tokens must survive it.
    it.each<[string, number | undefined, LoginMock, number, unknown[]]>([
      ['goes on if the automatic login succeeds', 2004, acceptLogin, 0, []],
      [
        'ends the session if the automatic login is rejected, too',
        1005,
        rejectLogin(2003),
        1,
        [expect.any(LoggedOutFailure)],
      ],
      [
        'keeps the session if the automatic login fails with a server error',
        401,
        rejectLogin(500),
        0,
        ['requestTimeout'],
      ],
      [
        'keeps the session if the automatic login gets no response',
        401,
        rejectLogin(),
        0,
        ['requestTimeout'],
      ],
      ['keeps the session if the refresh got no response', undefined, acceptLogin, 0, ['requestTimeout']],
    ])('%s', async (_, code, login, disconnects, failures) => {
      mockLogin.mockImplementation((_params, onSuccess, onFailure) => login(onSuccess, onFailure));
      const { onFailure } = refreshToken();
      getRefreshRequests()[0]?.reject(code);
      await jest.advanceTimersByTimeAsync(20_000);
      expect(disconnectSpy).toHaveBeenCalledTimes(disconnects);
      expect(onFailure.mock.calls.flat()).toEqual(failures);
      // Looks up the token by the number of disconnections. An ended session (1) has an empty
      // token. Otherwise (0), a reported failure means that the old token is still there, and no
      // failure means that the login has replaced it with "j-again".
      const expectedToken = { 0: failures.length ? `j-old${sessionCount}` : 'j-again', 1: '' }[disconnects];
      expect(cache.autoLoginCache).toMatchObject({ jwtToken: expectedToken, clientId: 'phone' });
    });

    it.each(['getSystemModel', 'getNTPTimeStamp'] as const)(
      'can refresh again after the phone has not responded to %s',
      async (method) => {
        // Only the first call hangs. The second pass gets the normal answer from the setup.
        jest.spyOn(Iot.appManager, method).mockReturnValueOnce(new Promise(() => {}));
        mockLogin.mockImplementation((_params, onSuccess, onFailure) => acceptLogin(onSuccess, onFailure));
        // The number serves as the index of the refresh request and as the expected number of
        // successes. In pass 0 the phone doesn't respond and nothing succeeds. In pass 1 a second
        // request must exist and succeed, which shows that the hanging attempt no longer blocks
        // new ones.
        for (const renewals of [0, 1]) {
          const { onSuccess } = refreshToken();
          getRefreshRequests()[renewals]?.reject(1005);
          await jest.advanceTimersByTimeAsync(20_000);
          expect(onSuccess).toHaveBeenCalledTimes(renewals);
        }
      },
    );

    it.each([
      ['the push connection reports a login on another phone', () => getCurrentSession().revoke()],
      ['the user logs out', () => getCurrentSession().end()],
    ])('does not log in again if %s', async (_, endOrRevoke) => {
      refreshToken();
      getRefreshRequests()[0]?.reject(1005);
      // The automatic login doesn't follow the rejection at once. At 2.9 s it's still waiting, so
      // the session ends just before the login would be sent, and the next second shows that it
      // isn't.
      await jest.advanceTimersByTimeAsync(2900);
      endOrRevoke();
      await jest.advanceTimersByTimeAsync(1000);
      expect(mockLogin).not.toHaveBeenCalled();
      expect(disconnectSpy).not.toHaveBeenCalled();
    });

    it("ends the session and deletes the user's data if the automatic login returns another user", async () => {
      // The stored user is 8, but the login returns user 7. Continuing would show the data of one
      // user to the other, so the session has to end instead.
      await recordStore.save('USERINFO', { userVO: { userId: 8 } });
      for (const key of userRecordKeys) await recordStore.save(key, 'of user 8');
      cache.saveDailyTargetToQIV('dailyTarget', { ...cache.dailyTargetCache, step: '9,000' });
      mockLogin.mockImplementation((_params, onSuccess, onFailure) => acceptLogin(onSuccess, onFailure));
      refreshToken();
      getRefreshRequests()[0]?.reject(1005);
      await jest.advanceTimersByTimeAsync(4000);
      expect(disconnectSpy).toHaveBeenCalledTimes(1);
      expect(cache.autoLoginCache.jwtToken).toBe('');
      // The login type is deleted here along with the user's records, although an ordinary end of
      // the session keeps it for the next start.
      for (const key of [...userRecordKeys, LOGIN_TYPE])
        await expect(recordStore.load(key)).rejects.toThrow();
      // The cache must be reset as well as the storage: the target goes from 9,000 back to the
      // default of 5,000.
      expect(cache.dailyTargetCache.step).toBe('5,000');
    });

    it.each([
      ['the account', 4000],
      ['the nickname', 10_000],
    ])("keeps the next user's session if the phone is slow to decrypt %s", async (_, loginTime) => {
      await recordStore.save('LOGINTYPE', 'email');
      await recordStore.save('ACCOUNTINFO', { account: '<a@b.c>', password: '<pw>', isAes: true });
      // Each decryption takes 5 s. With a wait of about 3 s before the login, the account is
      // readable after about 8 s and the nickname after about 13 s. The next session therefore
      // starts during the first decryption at 4 s, and during the second at 10 s.
      jest
        .spyOn(Iot.appManager, 'aesDecrypt')
        .mockImplementation((text) => resolveAfter(5000, text.slice(1, -1)));
      const userVO = { userId: 7, nickName: '<Zoë>' };
      mockLogin.mockImplementation((_params, onSuccess) =>
        onSuccess({ code: 2000, data: { ...createTokens('late'), userVO } }),
      );
      const { onSuccess, onFailure } = refreshToken();
      getRefreshRequests()[0]?.reject(1005);
      await jest.advanceTimersByTimeAsync(loginTime);
      startUserSession();
      cache.autoLoginCache = { ...createSession(), ...createTokens('next') };
      await jest.advanceTimersByTimeAsync(30_000);
      const loginParams = mockLogin.mock.calls.map(([params]) => params);
      // The password is checked only by its length of 172 characters, which already shows that it
      // isn't sent as the plain "pw".
      const expectedParams = { type: 'email', user: 'a@b.c', password: expect.stringMatching(/^.{172}$/) };
      // At 4 s the login hasn't been sent yet and must not be sent any more. At 10 s it has been
      // sent, so only its result can be dropped.
      expect(loginParams).toMatchObject(loginTime > 8000 ? [expectedParams] : []);
      expect(cache.autoLoginCache.jwtToken).toBe('j-next');
      // No user information may be saved, because the late login belongs to the previous user.
      // Loading a missing record rejects.
      await expect(recordStore.load('USERINFO')).rejects.toThrow();
      expect(onSuccess).not.toHaveBeenCalled();
      expect(onFailure.mock.calls.flat()).toEqual(['requestTimeout']);
    });

    // The columns after the title are the time until the phone's model is known, the reply to the
    // login and the expected number of logins. In the first two cases the login is sent before the
    // next session starts at 4 s, and its reply comes 5 s after it was sent. In the third case the
    // model is known only at 5 s, so the login must not be sent at all.
    it.each([
      ['the cloud is slow to reject the previous user', 0, rejectLogin(1003), 1],
      ['the cloud is slow to accept the previous user', 0, acceptLogin, 1],
      ['the phone is slow to identify itself', 5000, acceptLogin, 0],
    ])("keeps the next user's login type if %s", async (_, identifiedAfterMs, login, logins) => {
      const phoneModel = new Promise<string>((resolve) => setTimeout(resolve, identifiedAfterMs, 'model'));
      jest.spyOn(Iot.appManager, 'getSystemModel').mockReturnValueOnce(phoneModel);
      mockLogin.mockImplementation((_params, onSuccess, onFailure) =>
        setTimeout(login, 5000, onSuccess, onFailure),
      );
      refreshToken();
      getRefreshRequests()[0]?.reject(1005);
      await jest.advanceTimersByTimeAsync(4000);
      startUserSession();
      // The next user's records are written while the old login is still in progress. Neither its
      // success nor its rejection may replace or delete them.
      await recordStore.save('LOGINTYPE', 'email');
      await recordStore.save('USERINFO', { userVO: { userId: 8 } });
      await jest.advanceTimersByTimeAsync(30_000);
      expect(mockLogin).toHaveBeenCalledTimes(logins);
      await expect(recordStore.load('LOGINTYPE')).resolves.toBe('email');
    });

    it('logs in again only when the user has opened the app', async () => {
      setAppState('background');
      refreshToken();
      getRefreshRequests()[0]?.reject(1005);
      // A minute in the background is far longer than the usual wait, so a login that only waited
      // for time to pass would show up here. The missing login must not end the session either.
      await jest.advanceTimersByTimeAsync(60_000);
      expect(mockLogin).not.toHaveBeenCalled();
      expect(disconnectSpy).not.toHaveBeenCalled();
      setAppState('active');
      await jest.advanceTimersByTimeAsync(4000);
      expect(mockLogin).toHaveBeenCalledTimes(1);
    });
  });

  it('sends one request for several simultaneous callers', async () => {
    const refreshes = [refreshToken(), refreshToken(), refreshToken()];
    expect(mockRefresh).toHaveBeenCalledTimes(1);
    getRefreshRequests()[0]?.renew('new');
    // The 20 s go beyond the timeout, which proves that a caller who has been served isn't also
    // told about a failure later.
    await jest.advanceTimersByTimeAsync(20_000);
    expect(
      refreshes.map(({ onSuccess, onFailure }) => [onSuccess.mock.calls.length, onFailure.mock.calls.length]),
    ).toEqual(refreshes.map(() => [1, 0]));
  });

  it.each([
    ['a late rejection', false],
    ['late new tokens', true],
  ])("keeps the next user's session after %s", async (_, renews) => {
    // The request belongs to the previous session. Its answer arrives after the next user's tokens
    // are in the cache, and must neither replace them nor disconnect the watch.
    refreshToken();
    startUserSession();
    cache.autoLoginCache = { ...createSession(), ...createTokens('next') };
    if (renews) getRefreshRequests()[0]?.renew('late');
    else getRefreshRequests()[0]?.reject(401);
    await jest.advanceTimersByTimeAsync(0);
    expect(disconnectSpy).not.toHaveBeenCalled();
    expect(cache.autoLoginCache.refreshToken).toBe('r-next');
  });

  it.each(['jwtToken', 'vmtoken', 'refreshToken'])(
    'keeps the old tokens if the response lacks "%s"',
    async (missingToken) => {
      refreshToken();
      // The callback is called directly because `renew` sends complete tokens. The null comes
      // after the spread and so replaces one of them. The other two must not be stored either, or
      // the cache would hold a mix of old and new tokens.
      mockRefresh.mock.calls[0][1]({ code: 2000, data: { ...createTokens('new'), [missingToken]: null } });
      await jest.advanceTimersByTimeAsync(0);
      expect(cache.autoLoginCache).toMatchObject(createTokens(`old${sessionCount}`));
    },
  );
});

it.each([
  [
    'keeps the Google login for the next start if the session ends',
    {},
    { type: 'google', third_token: 'google' },
  ],
  ['forgets the Google login if the user logs out', { forgetLoginType: true }, undefined],
])('%s', async (_, options, expectedCredentials) => {
  await recordStore.save(LOGIN_TYPE, 'google');
  // Without options, the login type and the Google token stay available to `loadCredentials`. With
  // `forgetLoginType`, it finds nothing and resolves to undefined.
  endSession(options);
  await expect(loadCredentials()).resolves.toEqual(expectedCredentials);
});

it("closes the user's open dialogs if the session ends", () => {
  const closeDialog = jest.fn();
  // The handler shows no dialog and only listens to the signal. It has to run before `endSession`,
  // because a listener that is added after the abort is never called.
  setConfirmHandler(async (_, sessionEndSignal) => {
    sessionEndSignal.addEventListener('abort', closeDialog);
    return false;
  });
  void showConfirmDialog({ content: 'Update the watch?', leftTitle: 'NO', rightTitle: 'YES' });
  expect(closeDialog).not.toHaveBeenCalled();
  endSession();
  expect(closeDialog).toHaveBeenCalledTimes(1);
});

describe('saving a login', () => {
  const login = { ...createTokens('new'), userVO: { nickName: '<Zoë>', host: 'eu.example' } } as LoginInfo;

  // The second column replaces the decryption, and undefined keeps the one from the setup. A
  // nickname that can't be read becomes an empty string, since it must not make the login fail.
  it.each([
    ['a readable nickname', undefined, 'Zoë'],
    ['a nickname that is not encrypted', async () => Promise.reject(new Error()), ''],
    ['a nickname that is never decrypted', () => new Promise<string>(() => {}), ''],
    ['a nickname that takes 5 s to decrypt', () => resolveAfter(5000, 'Zoë'), 'Zoë'],
  ])('succeeds with %s', async (_, decrypt, nickName) => {
    if (decrypt) jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(decrypt);
    jest.useFakeTimers();
    const savePromise = new Promise<void>((onSuccess, onFailure) =>
      CommonUtils.loginSuccessSaveUserInfo(login, 'phone', onSuccess, onFailure),
    );
    // 15 s cover the slow decryption of 5 s and also the time after which a decryption that never
    // ends is given up.
    await jest.advanceTimersByTimeAsync(15_000);
    // The real timers are restored before the promise is awaited, so nothing after this depends on
    // a clock that stands still.
    jest.useRealTimers();
    await savePromise;
    await expect(recordStore.load('USERINFO')).resolves.toMatchObject({ userVO: { nickName } });
    expect(cache.autoLoginCache).toMatchObject({ ...createTokens('new'), clientId: 'phone' });
    expect(cache.loginHost).toBe('eu.example');
  });
});

describe('the saved account', () => {
  // Turns the two callbacks into a promise. A missing account becomes the error "none".
  const readAccount = () =>
    new Promise((resolve, reject) => CommonUtils._onGetAccountInfo(resolve, () => reject(new Error('none'))));

  it('is encrypted, even if an older version saved it in plain text', async () => {
    await expect(readAccount()).rejects.toThrow('none');
    await recordStore.save('ACCOUNTINFO', { account: 'a@b.c', password: 'pw' });
    await expect(readAccount()).resolves.toEqual({ account: 'a@b.c', password: 'pw', isAes: false });
    // The first read returns the plain text and encrypts the saved record only afterwards, without
    // making the caller wait. The short pause lets that finish, and the second read then reports
    // `isAes: true`.
    await new Promise((resolve) => setTimeout(resolve, 20));
    await expect(recordStore.load('ACCOUNTINFO')).resolves.toEqual({
      account: '<a@b.c>',
      password: '<pw>',
      isAes: true,
    });
    await expect(readAccount()).resolves.toEqual({ account: 'a@b.c', password: 'pw', isAes: true });
  });

  it('is saved only if complete, and loaded with an empty string for an unreadable part', async () => {
    // An empty password makes the account incomplete, so nothing is written.
    await CommonUtils._onSetAesAccountInfo('a@b.c', '');
    await expect(recordStore.load('ACCOUNTINFO')).rejects.toThrow();

    await CommonUtils._onSetAesAccountInfo('a@b.c', 'pw');
    jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(async (text) => {
      // Only the password fails to decrypt. The account name is still returned, with an empty
      // string in place of the password, and the read as a whole succeeds.
      if (text === '<pw>') throw new Error();
      return 'a@b.c';
    });
    await expect(readAccount()).resolves.toEqual({ account: 'a@b.c', password: '', isAes: true });
  });
});

it('sends activation reports again after half an hour, and keeps those that fail', async () => {
  const entry = (mac: string, minutes: number) => ({
    mac,
    timeString: Date.now() - minutes * 60_000,
    need_upload: true,
    vm_device_upload_head: { auth: 'old', timestamp: '1' },
    vm_device_upload_body: { mac },
  });
  // 30 minutes are already enough, 29 are not. Of the two entries that are due, "sent" is removed
  // and "failing" stays for another attempt, so it remains together with "young" in the original
  // order.
  cache.deviceUploadArray = [entry('sent', 30), entry('failing', 40), entry('young', 29)];
  const send = jest.spyOn(Iot.appManager, 'gzipCompressUploadInfo').mockImplementation(async (body) => {
    if ((body as { mac: string }).mac === 'failing') throw new Error('offline');
  });
  await CommonUtils._uploadDeviceMsg();
  expect(send).toHaveBeenCalledTimes(2);
  // The saved header has the outdated `auth` value "old". The pattern of 32 hexadecimal digits
  // shows that a new one is created for the repeated report.
  expect(send.mock.calls[0]?.[1]).toMatchObject({ auth: expect.stringMatching(/^[\da-f]{32}$/) });
  expect(cache.deviceUploadArray.map(({ mac }) => mac)).toEqual(['failing', 'young']);
});

// Both conditions are needed: the app runs on Android, and the current user owns the connection.
// The second and third cases each break one of them, and no renewal may follow.
it.each([
  ['on an Android phone', 'android', true, 1],
  ['on an Android phone on which another user has connected Strava', 'android', false, 0],
  ['on an iPhone', 'ios', true, 0],
] as const)('renews the token for Strava only if it is needed: %s', (_, os, ownsConnection, renewals) => {
  jest.replaceProperty(phone, 'os', os);
  // `ownsStravaConnection` is a getter, so the spy needs the argument "get" to replace what it
  // returns.
  jest.spyOn(cache, 'ownsStravaConnection', 'get').mockReturnValue(ownsConnection);
  const renewToken = jest.spyOn(Iot.appManager, 'refreshStravaToken').mockResolvedValue(undefined);
  CommonUtils._refreshStravaToken();
  expect(renewToken).toHaveBeenCalledTimes(renewals);
});
