import AsyncStorage from '@react-native-async-storage/async-storage';
import { AppState } from 'react-native';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { phone } from '../platform/phone';
import { recordStore } from '../platform/storage/RecordStore';
import { CommonUtils } from './CommonUtils';
import { CloudFailure } from './http';
import { setBackgroundUseCheck } from './logInAgain';
import type { LoginInfo } from './loginInfo';
import { getCurrentSession, SignedOutFailure, startUserSession } from './UserSession';

type LoginMock = (onSuccess: (reply: object) => void, onFailure: (failure: CloudFailure) => void) => void;

const mockRefresh = jest.fn();
const mockLogin = jest.fn<void, [object, ...Parameters<LoginMock>]>();

jest.mock('./VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onRefreshToken = mockRefresh;
    _onLoginWatchUrl = mockLogin;
  },
}));

const DAY = 86_400_000;
const cache = DataCache.getInstance();
const createTokens = (name: string) => ({
  jwtToken: `j-${name}`,
  vmtoken: `v-${name}`,
  refreshToken: `r-${name}`,
});
/** Each test has a session of its own, since a renewal lasts until the cloud has answered. */
let sessionCount = 0;
const createSession = (age = 11 * DAY) => ({
  ...createTokens(`old${sessionCount}`),
  timeStamp: Date.now() - age,
  clientId: 'phone',
  third_token: 'google',
});

const resolveAfter = <Result>(ms: number, result: Result) =>
  new Promise<Result>((resolve) => setTimeout(resolve, ms, result));

/** The answers of the cloud to each refresh so far. */
const getRefreshRequests = () =>
  mockRefresh.mock.calls.map(([, succeed, fail]) => ({
    renew: (name: string) => succeed({ code: 2000, data: createTokens(name) }),
    reject: (code: number | undefined) => fail(new CloudFailure({ code, message: '' })),
  }));

function refreshToken(days = 10) {
  const onSuccess = jest.fn();
  const onFailure = jest.fn();
  CommonUtils._onGetRefreshToken(days, onSuccess, onFailure);
  return { onSuccess, onFailure };
}

let disconnectSpy: jest.SpyInstance;

beforeEach(async () => {
  await cache.whenLoaded;
  await AsyncStorage.clear();
  jest.spyOn(console, 'debug').mockImplementation();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.appManager, 'aesEncrypt').mockImplementation(async (text) => `<${text}>`);
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(async (text) => `${text.slice(1, -1)}\0`);
  jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
  disconnectSpy = jest.spyOn(Iot.devicesManager, 'onDestory').mockResolvedValue(undefined);
  disconnectSpy.mockClear();
  jest.spyOn(Iot.appManager, 'getSystemModel').mockResolvedValue('model');
  jest.spyOn(Iot.appManager, 'getNTPTimeStamp').mockResolvedValue('1000');
  mockRefresh.mockClear();
  mockLogin.mockReset();
  sessionCount++;
  startUserSession();
  cache.autoLoginCache = createSession();
});

describe('the refresh of the session', () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  it.each([
    ['10 days', 10 * DAY, 10, 0],
    ['10 days and a moment', 10 * DAY + 1, 10, 1],
    ['a minute, when forced', 60_000, 0, 1],
  ])('with tokens as old as %s', (_, age, days, requests) => {
    cache.autoLoginCache = createSession(age);
    refreshToken(days);
    expect(mockRefresh).toHaveBeenCalledTimes(requests);
  });

  it('keeps the sign-in token, and takes an answer that comes late', async () => {
    const { onSuccess, onFailure } = refreshToken();
    jest.advanceTimersByTime(12_000);
    expect(onFailure).toHaveBeenCalledWith('requestTimeout');
    getRefreshRequests()[0]?.renew('new');
    await jest.advanceTimersByTimeAsync(0);
    expect(onSuccess).toHaveBeenCalled();
    expect(cache.autoLoginCache).toMatchObject({
      ...createTokens('new'),
      clientId: 'phone',
      third_token: 'google',
    });
  });

  describe('refused', () => {
    const acceptLogin: LoginMock = (onSuccess) =>
      onSuccess({ code: 2000, data: { ...createTokens('again'), userVO: { userId: 7 } } });
    const rejectLogin =
      (code?: number): LoginMock =>
      (_, onFailure) =>
        onFailure(new CloudFailure({ code, message: '' }));

    beforeEach(() => recordStore.save('LOGINTYPE', 'google'));

    it.each<[string, number | undefined, LoginMock, number, unknown[]]>([
      ['and the last user signed in again', 2004, acceptLogin, 0, []],
      ['as is the silent login', 1005, rejectLogin(2003), 1, [expect.any(SignedOutFailure)]],
      ['by a cloud that is out of order then', 401, rejectLogin(500), 0, ['requestTimeout']],
      ['and nobody answers the silent login', 401, rejectLogin(), 0, ['requestTimeout']],
      ['by nobody: there was no answer', undefined, acceptLogin, 0, ['requestTimeout']],
    ])('%s', async (_, code, login, disconnects, failures) => {
      mockLogin.mockImplementation((_params, onSuccess, onFailure) => login(onSuccess, onFailure));
      const { onFailure } = refreshToken();
      getRefreshRequests()[0]?.reject(code);
      await jest.advanceTimersByTimeAsync(20_000);
      expect(disconnectSpy).toHaveBeenCalledTimes(disconnects);
      expect(onFailure.mock.calls.flat()).toEqual(failures);
      const expectedToken = { 0: failures.length ? `j-old${sessionCount}` : 'j-again', 1: '' }[disconnects];
      expect(cache.autoLoginCache).toMatchObject({ jwtToken: expectedToken, clientId: 'phone' });
    });

    it.each(['getSystemModel', 'getNTPTimeStamp'] as const)(
      'holds nobody up for good when the phone never answers %s',
      async (method) => {
        jest.spyOn(Iot.appManager, method).mockReturnValueOnce(new Promise(() => {}));
        mockLogin.mockImplementation((_params, onSuccess, onFailure) => acceptLogin(onSuccess, onFailure));
        for (const renewals of [0, 1]) {
          const { onSuccess } = refreshToken();
          getRefreshRequests()[renewals]?.reject(1005);
          await jest.advanceTimersByTimeAsync(20_000);
          expect(onSuccess).toHaveBeenCalledTimes(renewals);
        }
      },
    );

    it.each([
      ['keeps the session when the cloud misses the time', 2003, 0],
      ['tries a wrong password only once', 1003, 1],
    ])('%s that an iPhone has not told', async (_, code, disconnects) => {
      const replaced = jest.replaceProperty(phone, 'os', 'ios');
      jest.spyOn(Iot.appManager, 'getNTPTimeStamp').mockReturnValueOnce(new Promise(() => {}));
      mockLogin.mockImplementation((_params, onSuccess, onFailure) =>
        rejectLogin(code)(onSuccess, onFailure),
      );
      refreshToken();
      getRefreshRequests()[0]?.reject(1005);
      await jest.advanceTimersByTimeAsync(20_000);
      expect(mockLogin).toHaveBeenCalledTimes(1);
      expect(disconnectSpy).toHaveBeenCalledTimes(disconnects);
      replaced.restore();
    });

    it.each([
      ['the push link tells that the account is elsewhere', () => getCurrentSession().revoke()],
      ['the user signs out', () => getCurrentSession().end()],
    ])('takes no account back when %s', async (_, endOrRevoke) => {
      refreshToken();
      getRefreshRequests()[0]?.reject(1005);
      await jest.advanceTimersByTimeAsync(2900);
      endOrRevoke();
      await jest.advanceTimersByTimeAsync(1000);
      expect(mockLogin).not.toHaveBeenCalled();
      expect(disconnectSpy).not.toHaveBeenCalled();
    });

    it('ends when the phone remembers another account', async () => {
      await recordStore.save('USERINFO', { userVO: { userId: 8 } });
      mockLogin.mockImplementation((_params, onSuccess, onFailure) => acceptLogin(onSuccess, onFailure));
      refreshToken();
      getRefreshRequests()[0]?.reject(1005);
      await jest.advanceTimersByTimeAsync(4000);
      expect(disconnectSpy).toHaveBeenCalledTimes(1);
      expect(cache.autoLoginCache.jwtToken).toBe('');
    });

    it.each([
      ['the account', 4000],
      ['the name', 10_000],
    ])('leaves the next login alone when the phone is slow to decipher %s', async (_, loginTime) => {
      await recordStore.save('LOGINTYPE', 'email');
      await recordStore.save('ACCOUNTINFO', { account: '<a@b.c>', password: '<pw>', isAes: true });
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
      expect(mockLogin).toHaveBeenCalledTimes(loginTime > 8000 ? 1 : 0);
      expect(cache.autoLoginCache.jwtToken).toBe('j-next');
      await expect(recordStore.load('USERINFO')).rejects.toThrow();
      expect(onSuccess).not.toHaveBeenCalled();
      expect(onFailure.mock.calls.flat()).toEqual(['requestTimeout']);
    });

    it.each([
      ['the cloud is slow to refuse the previous user', 0, 1],
      ['the phone is slow to identify itself', 5000, 0],
    ])("keeps the next user's login type when %s", async (_, identifiedAfterMs, logins) => {
      const phoneModel = new Promise<string>((resolve) => setTimeout(resolve, identifiedAfterMs, 'model'));
      jest.spyOn(Iot.appManager, 'getSystemModel').mockReturnValueOnce(phoneModel);
      mockLogin.mockImplementation((_params, onSuccess, onFailure) =>
        setTimeout(rejectLogin(1003), 5000, onSuccess, onFailure),
      );
      refreshToken();
      getRefreshRequests()[0]?.reject(1005);
      await jest.advanceTimersByTimeAsync(4000);
      startUserSession();
      await recordStore.save('LOGINTYPE', 'email');
      await jest.advanceTimersByTimeAsync(30_000);
      expect(mockLogin).toHaveBeenCalledTimes(logins);
      await expect(recordStore.load('LOGINTYPE')).resolves.toBe('email');
    });

    it('waits for its user while the app lies in the background, unless a workout runs', async () => {
      const appState = jest.spyOn(AppState, 'currentState', 'get').mockReturnValue('background');
      refreshToken();
      getRefreshRequests()[0]?.reject(1005);
      await jest.advanceTimersByTimeAsync(60_000);
      expect(mockLogin).not.toHaveBeenCalled();

      startUserSession();
      setBackgroundUseCheck(() => true);
      refreshToken();
      getRefreshRequests()[1]?.reject(1005);
      await jest.advanceTimersByTimeAsync(4000);
      expect(mockLogin).toHaveBeenCalledTimes(1);
      setBackgroundUseCheck(() => false);
      appState.mockRestore();
    });
  });

  it('is asked for once by all who need it at the same time', async () => {
    const refreshes = [refreshToken(), refreshToken(), refreshToken()];
    expect(mockRefresh).toHaveBeenCalledTimes(1);
    getRefreshRequests()[0]?.renew('new');
    await jest.advanceTimersByTimeAsync(20_000);
    expect(
      refreshes.map(({ onSuccess, onFailure }) => [onSuccess.mock.calls.length, onFailure.mock.calls.length]),
    ).toEqual(refreshes.map(() => [1, 0]));
  });

  it.each([
    ['a refusal', false],
    ['new tokens', true],
  ])('leaves the next login alone when %s comes late', async (_, renews) => {
    refreshToken();
    startUserSession();
    cache.autoLoginCache = { ...createSession(), ...createTokens('next') };
    if (renews) getRefreshRequests()[0]?.renew('late');
    else getRefreshRequests()[0]?.reject(401);
    await jest.advanceTimersByTimeAsync(0);
    expect(disconnectSpy).not.toHaveBeenCalled();
    expect(cache.autoLoginCache.refreshToken).toBe('r-next');
  });

  it('keeps its tokens when the reply has none', async () => {
    refreshToken();
    mockRefresh.mock.calls[0][1]({ code: 2000, data: {} });
    await jest.advanceTimersByTimeAsync(0);
    expect(cache.autoLoginCache).toMatchObject(createTokens(`old${sessionCount}`));
  });
});

describe('a login', () => {
  const login = { ...createTokens('new'), userVO: { nickName: '<Zoë>', host: 'eu.example' } } as LoginInfo;

  it.each([
    ['a readable name', undefined, 'Zoë'],
    ['a name that is no cipher text', async () => Promise.reject(new Error()), ''],
    ['a name without an answer', () => new Promise<string>(() => {}), ''],
    ['a name that a slow phone reads', () => resolveAfter(5000, 'Zoë'), 'Zoë'],
  ])('is saved with %s', async (_, decrypt, nickName) => {
    if (decrypt) jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(decrypt);
    jest.useFakeTimers();
    const saved = new Promise<void>((onSuccess, onFailure) =>
      CommonUtils.loginSuccessSaveUserInfo(login, 'phone', onSuccess, onFailure),
    );
    await jest.advanceTimersByTimeAsync(15_000);
    jest.useRealTimers();
    await saved;
    await expect(recordStore.load('USERINFO')).resolves.toMatchObject({ userVO: { nickName } });
    expect(cache.autoLoginCache).toMatchObject({ ...createTokens('new'), clientId: 'phone' });
    expect(cache.loginHost).toBe('eu.example');
  });
});

describe('the remembered account', () => {
  const readAccount = () =>
    new Promise((resolve, reject) => CommonUtils._onGetAccountInfo(resolve, () => reject(new Error('none'))));

  it('is enciphered, also when an older app stored it plainly', async () => {
    await expect(readAccount()).rejects.toThrow('none');
    await recordStore.save('ACCOUNTINFO', { account: 'a@b.c', password: 'pw' });
    await expect(readAccount()).resolves.toEqual({ account: 'a@b.c', password: 'pw', isAes: false });
    await new Promise((resolve) => setTimeout(resolve, 20));
    await expect(recordStore.load('ACCOUNTINFO')).resolves.toEqual({
      account: '<a@b.c>',
      password: '<pw>',
      isAes: true,
    });
    await expect(readAccount()).resolves.toEqual({ account: 'a@b.c', password: 'pw', isAes: true });
  });

  it('is never half stored, and an unreadable part is empty', async () => {
    await CommonUtils._onSetAesAccountInfo('a@b.c', '');
    await expect(recordStore.load('ACCOUNTINFO')).rejects.toThrow();

    await CommonUtils._onSetAesAccountInfo('a@b.c', 'pw');
    jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(async (text) => {
      if (text === '<pw>') throw new Error();
      return 'a@b.c';
    });
    await expect(readAccount()).resolves.toEqual({ account: 'a@b.c', password: '', isAes: true });
  });
});

it('sends a waiting activation report again after half an hour, and keeps what fails', async () => {
  const entry = (mac: string, minutes: number) => ({
    mac,
    timeString: Date.now() - minutes * 60_000,
    need_upload: true,
    vm_device_upload_head: { auth: 'old', timestamp: '1' },
    vm_device_upload_body: { mac },
  });
  cache.deviceUploadArray = [entry('sent', 30), entry('failing', 40), entry('young', 29)];
  const send = jest.spyOn(Iot.appManager, 'gzipCompressUploadInfo').mockImplementation(async (body) => {
    if ((body as { mac: string }).mac === 'failing') throw new Error('offline');
  });
  await CommonUtils._uploadDeviceMsg();
  expect(send).toHaveBeenCalledTimes(2);
  expect(send.mock.calls[0]?.[1]).toMatchObject({ auth: expect.stringMatching(/^[\da-f]{32}$/) });
  expect(cache.deviceUploadArray.map(({ mac }) => mac)).toEqual(['failing', 'young']);
});
