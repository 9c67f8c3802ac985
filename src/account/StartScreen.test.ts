/*
 * Starts the app with various stored logins and checks where the start screen leads: to the home
 * screen with a recent session or a successful automatic login, otherwise to the login screen. The
 * startApp helper fills the storage and the token cache, renders the screen, lets the fake time
 * pass and returns a summary. The tests compare it with an expected route, stored login type,
 * number of login requests and toast.
 */
import { cleanup } from '@testing-library/react';
import { advanceTime, renderScreen } from '../app/navigation/screenTesting';
import { toastShort } from '../app/widgets/toast';
import { CloudFailure } from '../cloud/http';
import type { LoginInfo } from '../cloud/loginInfo';
import { mockRequest } from '../cloud/testing';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { recordStore } from '../platform/storage/RecordStore';
import { StartScreenView } from './StartScreenView';
import { resetMockPhone, testLoginInfo } from './testing';

jest.mock('../cloud/VmWatchFetchAccess');
jest.mock('../platform/clock');
jest.mock('../app/widgets/toast', () => ({ toastShort: jest.fn() }));

const FIFTEEN_DAYS = 15 * 86_400_000;
/**
 * Milliseconds that startApp adds to the start time, so that the age of a session refers to the
 * end of this span and not to the moment of rendering.
 */
const SPLASH = 1500;
/**
 * Months count from 0 in Date.UTC, so this is 1 May 2026.
 */
const NOW = Date.UTC(2026, 4, 1);
/**
 * The angle brackets mark a text as encrypted. Decryption in these tests means removing them:
 * "<Pass4word>" becomes "Pass4word".
 */
const account = { account: '<ada@example.com>', password: '<Pass4word>', isAes: true };

type LoginMock = () => Promise<LoginInfo>;
const acceptLogin: LoginMock = async () => testLoginInfo;
/**
 * A failure with a code is an answer from the cloud, and the stored login type is expected to be
 * gone afterwards. The failure without a code below means that no answer came, so the type has to
 * stay and the message appears as a toast.
 */
const rejectLogin: LoginMock = () =>
  Promise.reject(new CloudFailure({ code: 1003, message: 'wrong password' }));
const timeOutLogin: LoginMock = () => Promise.reject(new CloudFailure({ message: 'no network' }));
const logIn = mockRequest('_onLoginWatchUrl', acceptLogin);

const createHomeResult = (type: string, requests: number) => ({
  route: 'Home',
  type,
  requests,
  toast: undefined,
});
/**
 * An undefined type means that no login type is stored after the start, either because it was
 * removed or because there never was one.
 */
const createLoginResult = (requests: number) => ({
  route: 'Login',
  type: undefined,
  requests,
  toast: undefined,
});

beforeEach(async () => {
  await resetMockPhone();
  jest.useFakeTimers({ now: NOW });
});

/**
 * What the phone remembers from the last session. The type and the account go to the record store,
 * the other values to the token cache. Without a type or an account, no such record is written.
 */
interface StoredLogin {
  type?: string;
  age?: number;
  account?: object;
  third_token?: string;
  clientId?: string;
}

/**
 * By default, the session is 1 ms older than 15 days and thus just too old to be used without a
 * new login. The 20 s of fake time leave room for the 5 s delays in the tests below and for giving
 * up on calls that never return. Route and toast are those of the first call, or undefined if
 * there was none.
 */
async function startApp({ type, age = FIFTEEN_DAYS + 1, account, ...tokens }: StoredLogin) {
  if (type) await recordStore.save('LOGINTYPE', type);
  if (account) await recordStore.save('ACCOUNTINFO', account);
  Object.assign(DataCache.getInstance().autoLoginCache, { timeStamp: NOW + SPLASH - age, ...tokens });
  const navigation = renderScreen(StartScreenView);
  await advanceTime(20_000);
  cleanup();
  return {
    route: navigation.navigate.mock.calls.flat()[0],
    type: await recordStore.load('LOGINTYPE').catch(() => undefined),
    requests: logIn.mock.calls.length,
    toast: jest.mocked(toastShort).mock.calls.flat()[0],
  };
}

const incompleteAccount = { ...account, password: '' };

// The first row marks the limit: at exactly 15 days the session still counts as recent, so the
// home screen opens without a request, even though a login would fail. In the fourth row the
// tokens are brand new, but their clientId belongs to another phone, so one login request is
// expected nevertheless.
it.each<[string, StoredLogin, LoginMock, object]>([
  ['a recent session', { type: 'google', age: FIFTEEN_DAYS }, timeOutLogin, createHomeResult('google', 0)],
  ['an old session', { type: 'email', account }, acceptLogin, createHomeResult('email', 1)],
  [
    'an old session with an Apple account',
    { type: 'apple', third_token: 't' },
    acceptLogin,
    createHomeResult('apple', 1),
  ],
  [
    'recent tokens from the backup of another phone',
    { type: 'email', age: 0, account, clientId: 'old phone' },
    acceptLogin,
    createHomeResult('email', 1),
  ],
  ['a changed password', { type: 'email', account }, rejectLogin, createLoginResult(1)],
  [
    'no response from the cloud',
    { type: 'email', account },
    timeOutLogin,
    { ...createLoginResult(1), type: 'email', toast: 'no network' },
  ],
  ['no saved account', { type: 'email' }, acceptLogin, createLoginResult(0)],
  [
    'a saved account without a password',
    { type: 'email', account: incompleteAccount },
    acceptLogin,
    createLoginResult(0),
  ],
  ['no saved login type', { age: 0, third_token: 't' }, acceptLogin, createLoginResult(0)],
])('opens the home or login screen after a start with %s', async (_, storedLogin, loginMock, outcome) => {
  logIn.mockImplementation(loginMock);
  expect(await startApp(storedLogin)).toEqual(outcome);
});

/**
 * Simulates a phone that takes the given time to decrypt. Cutting off the first and last character
 * removes the angle brackets of the test account.
 */
const decryptAfter = (ms: number) => async (text: string) => {
  await new Promise((resolve) => setTimeout(resolve, ms));
  return text.slice(1, -1);
};

// A slow decryption still leads to a login, but one that hangs must not block the start forever.
// Text that comes back unchanged counts as a failure, so the encrypted password is never sent:
// zero requests.
it.each<[string, (text: string) => Promise<string>, object]>([
  ['needs 5 s to decrypt the account', decryptAfter(5000), createHomeResult('email', 1)],
  ['never decrypts the account', () => new Promise(() => {}), createLoginResult(0)],
  ['cannot decrypt the account', () => Promise.reject(new Error()), createLoginResult(0)],
  ['returns the encrypted text unchanged', async (text) => text, createLoginResult(0)],
])('opens the home or login screen if the phone %s', async (_, decrypt, outcome) => {
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(decrypt);
  expect(await startApp({ type: 'email', account })).toEqual(outcome);
});

it.each([
  ['LOGINTYPE', { type: 'email', age: 0, account }],
  ['ACCOUNTINFO', { type: 'email', account }],
])('opens the login screen if "%s" is damaged, and logs nothing from it', async (key, storedLogin) => {
  // Keeps the real method, bound to its store, before the spy replaces it. Calling
  // recordStore.load inside the mock would call the mock again without end.
  const originalLoad = recordStore.load.bind(recordStore);
  const load = jest.spyOn(recordStore, 'load').mockImplementation(async (name) => {
    // Errors from JSON.parse can quote the damaged text, which may include a password. The message
    // here contains a part of one, so the last check fails if the error text gets into the log.
    if (name === key) throw new SyntaxError('"Pass4word}" is not valid JSON');
    return originalLoad(name);
  });
  expect(await startApp(storedLogin)).toMatchObject({ route: 'Login', requests: 0, toast: undefined });
  load.mockRestore();
  expect(jest.mocked(Iot.appManager.reactLog).mock.calls.join('\n')).not.toContain('Pass4word');
});

// At first the cache holds the timestamp of an old session, and the recent one arrives only after
// 5 s. A start that didn't wait for whenLoaded would see the old one and not reach the home screen
// with zero requests.
it('waits until a slow phone has loaded the tokens', async () => {
  const cache = DataCache.getInstance();
  const loadTokens = () => void Object.assign(cache.autoLoginCache, { timeStamp: NOW });
  const delay = new Promise((resolve) => setTimeout(resolve, 5000));
  jest.replaceProperty(cache, 'whenLoaded', delay.then(loadTokens));
  expect(await startApp({ type: 'google' })).toEqual(createHomeResult('google', 0));
});

// User 7 is the one stored on the phone. If the login returns user 8, the app must not continue
// with that account: the login screen opens, the login type is removed and the new token stays out
// of the cache.
it.each([
  ['the same user', 7, createHomeResult('email', 1), 'j'],
  ['another user', 8, createLoginResult(1), ''],
])(
  'opens the home or login screen if the automatic login returns %s',
  async (_, userId, outcome, jwtToken) => {
    await recordStore.save('USERINFO', { userVO: { userId: 7 } });
    logIn.mockResolvedValue({ ...testLoginInfo, userVO: { ...testLoginInfo.userVO, userId } });
    expect(await startApp({ type: 'email', account })).toEqual(outcome);
    expect(DataCache.getInstance().autoLoginCache.jwtToken).toBe(jwtToken);
  },
);

// The login replaces the session token, but the third-party token has to survive it, because the
// next automatic login needs it again.
it('saves the Google token for the next automatic login', async () => {
  await startApp({ type: 'google', third_token: 'theirs' });
  expect(DataCache.getInstance().autoLoginCache).toMatchObject({ jwtToken: 'j', third_token: 'theirs' });
});

// Even a session of age 0 isn't used when the phone doesn't provide its ID. The login type stays
// stored, as the failure says nothing about the account.
it.each([
  ['rejects the request for its ID', () => Promise.reject(new Error())],
  ['never returns its ID', () => new Promise<string>(() => {})],
])('opens the login screen but keeps the login type if the phone %s', async (_, getId) => {
  jest.spyOn(Iot.appManager, 'getIMEI').mockImplementation(getId);
  expect(await startApp({ type: 'email', age: 0 })).toMatchObject({ route: 'Login', type: 'email' });
});
