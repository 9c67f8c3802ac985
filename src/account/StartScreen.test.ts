import AsyncStorage from '@react-native-async-storage/async-storage';
import { createTestNavigation } from '../app/navigation/testing';
import { toastShort } from '../app/widgets/toast';
import type { OnFailure, OnResponse } from '../cloud/access/requestHelpers';
import { CloudFailure } from '../cloud/http';
import type { LoginInfo } from '../cloud/loginInfo';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { recordStore } from '../platform/storage/RecordStore';
import { StartScreen } from './StartScreen';
import { login, preparePhone } from './testing';

type Answer = (params: object, ok: OnResponse<LoginInfo>, err: OnFailure) => void;
const mockLogin = jest.fn<void, Parameters<Answer>>();

jest.mock('../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onLoginWatchUrl = mockLogin;
  },
}));
jest.mock('../app/widgets/toast', () => ({ toastShort: jest.fn() }));

const FIFTEEN_DAYS = 15 * 86_400_000;
const SPLASH = 1500;
const NOW = Date.UTC(2026, 4, 1);
const account = { account: '<ada@example.com>', password: '<Pass4word>', isAes: true };

const accept: Answer = (_, ok) => ok({ code: 2000, message: '', data: login });
const refuse: Answer = (_, _ok, err) => err(new CloudFailure({ code: 1003, message: 'wrong password' }));
const silence: Answer = (_, _ok, err) => err(new CloudFailure({ message: 'no network' }));

const home = (type: string, requests: number) => ({ place: 'Home', type, requests, told: undefined });
const signIn = (requests: number) => ({ place: 'Login', type: undefined, requests, told: undefined });

beforeEach(async () => {
  await preparePhone();
  jest.clearAllMocks();
  jest.useFakeTimers({ now: NOW });
});

afterEach(() => jest.useRealTimers());

interface Past {
  type?: string;
  age?: number;
  account?: object;
  third_token?: string;
}

async function start({ type, age = FIFTEEN_DAYS + 1, account, third_token }: Past) {
  if (type) await recordStore.save('LOGINTYPE', type);
  if (account) await recordStore.save('ACCOUNTINFO', account);
  Object.assign(DataCache.getInstance().autoLoginCache, { timeStamp: NOW + SPLASH - age, third_token });
  const navigation = createTestNavigation();
  const screen = new StartScreen(navigation);
  screen.onMount();
  await jest.advanceTimersByTimeAsync(20_000);
  screen.onUnmount();
  return {
    place: navigation.navigate.mock.calls.flat()[0],
    type: await recordStore.load('LOGINTYPE').catch(() => undefined),
    requests: mockLogin.mock.calls.length,
    told: jest.mocked(toastShort).mock.calls.flat()[0],
  };
}

const half = { ...account, password: '' };

it.each<[string, Past, Answer, object]>([
  ['a recent session', { type: 'google', age: FIFTEEN_DAYS }, silence, home('google', 0)],
  ['an old session', { type: 'email', account }, accept, home('email', 1)],
  ['an old session of another service', { type: 'apple', third_token: 't' }, accept, home('apple', 1)],
  ['a changed password', { type: 'email', account }, refuse, signIn(1)],
  [
    'a silent cloud',
    { type: 'email', account },
    silence,
    { ...signIn(1), type: 'email', told: 'no network' },
  ],
  ['a lost account', { type: 'email' }, accept, signIn(0)],
  ['half an account', { type: 'email', account: half }, accept, signIn(0)],
  ['a logout', { age: 0 }, accept, signIn(0)],
])('starts after %s', async (_, past, answer, outcome) => {
  mockLogin.mockImplementation(answer);
  expect(await start(past)).toEqual(outcome);
});

const untold = (type: string) => ({ ...signIn(0), type, told: 'Request failed' });
const takes = (ms: number) => async (text: string) => {
  await new Promise((resolve) => setTimeout(resolve, ms));
  return text.slice(1, -1);
};

it.each<[string, (text: string) => Promise<string>, object]>([
  ['needs 5 s to decipher', takes(5000), home('email', 1)],
  ['never deciphers', () => new Promise(() => {}), untold('email')],
  ['cannot decipher', () => Promise.reject(new Error()), untold('email')],
  ['gives the cipher text back', async (text) => text, untold('email')],
])('forgets nobody on a phone that %s', async (_, decrypt, outcome) => {
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(decrypt);
  mockLogin.mockImplementation(accept);
  expect(await start({ type: 'email', account })).toEqual(outcome);
});

it.each([
  ['LOGINTYPE', { type: 'email', age: 0, account }],
  ['ACCOUNTINFO', { type: 'email', account }],
  ['autoLoginConfig', { type: 'google' }],
])('forgets nobody while "%s" cannot be read', async (key, past) => {
  const read = AsyncStorage.getItem;
  const store = jest.spyOn(AsyncStorage, 'getItem').mockImplementation(async (name, ...rest) => {
    if (name.endsWith(key)) throw new Error('The phone is locked.');
    return read(name, ...rest);
  });
  const started = await start(past);
  store.mockRestore();
  const logged = jest.mocked(Iot.appManager.reactLog).mock.calls.join('\n');
  expect(logged).toContain('The phone is locked.');
  expect({ ...started, type: await recordStore.load('LOGINTYPE') }).toEqual(untold(past.type));
});

it('logs that the stored account is damaged, but nothing from it', async () => {
  const load = jest.spyOn(recordStore, 'load').mockImplementation(async (key) => {
    if (key === 'ACCOUNTINFO') throw new SyntaxError('"Pass4word}" is not valid JSON');
    return 'email';
  });
  await start({});
  load.mockRestore();
  const logged = jest.mocked(Iot.appManager.reactLog).mock.calls.join('\n');
  expect(logged).toContain('SyntaxError');
  expect(logged).not.toContain('Pass4word');
});

it('signs in nobody but the last user', async () => {
  await recordStore.save('USERINFO', { userVO: { userId: 7 } });
  mockLogin.mockImplementation((_, ok) =>
    ok({ code: 2000, message: '', data: { ...login, userVO: { ...login.userVO, userId: 8 } } }),
  );
  expect(await start({ type: 'email', account })).toEqual(signIn(1));
  expect(DataCache.getInstance().autoLoginCache.jwtToken).toBe('');
});

it('keeps the token of another service for the next silent login', async () => {
  mockLogin.mockImplementation(accept);
  await start({ type: 'google', third_token: 'theirs' });
  expect(DataCache.getInstance().autoLoginCache).toMatchObject({ jwtToken: 'j', third_token: 'theirs' });
});

it.each([
  ['refuses to tell', () => Promise.reject(new Error())],
  ['never tells', () => new Promise<string>(() => {})],
])('asks again next time when the phone %s who it is', async (_, tell) => {
  jest.spyOn(Iot.appManager, 'getIMEI').mockImplementation(tell);
  expect(await start({ type: 'email', age: 0 })).toMatchObject({ place: 'Login', type: 'email' });
});
