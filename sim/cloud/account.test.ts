/*
 * Runs the cloud's account endpoints against a test server and checks the codes that a phone gets
 * back. The hooks give each test a new server and a phone that is already logged in as EMAIL, so a
 * test may lock the account or change its password without affecting the next one. Expiry is
 * tested by adding to `server.clock.time` instead of waiting. Where a request is expected to fail,
 * a similar one that succeeds often follows, which shows that the refusal had the intended cause.
 */
import { encryptPersonalValue } from './ciphers/personalData';
import { createLoginSignature } from './ciphers/signatures';
import { keys } from './keys';
import { DAY_MS, encryptPassword, TestCloud, TestPhone } from './testing/TestCloud';

const EMAIL = 'ann@example.org';
const MINUTE_MS = 60_000;
const PROFILE = '/vm/v4/watch/user/info';

let server: TestCloud;
let phone: TestPhone;

beforeEach(async () => {
  server = await TestCloud.start();
  phone = await server.createLoggedInPhone(EMAIL);
});
afterEach(() => server.stop());

/** Returns all endpoints of the cloud, as "METHOD /path". */
function listEndpoints(): string[] {
  const parents: string[] = [];
  const tree = server.app.printRoutes({ commonPrefix: false });
  // The first group holds the indentation and the branch character, four characters per level. A
  // top-level line has "├", so floor(1 / 4) gives depth 0. A line below it has "│   ├", so floor(5
  // / 4) gives depth 1.
  return [...tree.matchAll(/^(.*)── (\S+) \((.+)\)$/gm)].flatMap(([, indent = '', part, methods = '']) => {
    const depth = Math.floor(indent.length / 4);
    // A parent is printed before its children, so `parents[depth - 1]` already holds the full path
    // of the branch. Entries of a finished branch are overwritten when the next one starts.
    parents[depth] = `${depth > 0 ? parents[depth - 1] : ''}${part}`;
    return methods.split(', ').map((method) => `${method} ${parents[depth]}`);
  });
}

const getCode = async (reply: Promise<{ code: number }>) => (await reply).code;

test('rejects a login without a recent signature for its own time stamp', async () => {
  const now = server.clock.time;
  // One minute more than the 15 minutes that `CloudClock.isRecent` accepts.
  const oldTimeStamp = String(now - 16 * MINUTE_MS);
  const sign = (timeStamp: string) => createLoginSignature(keys.id, keys.secret, timeStamp);

  const attemptLogin = (headers: Record<string, string>) => getCode(phone.logIn(EMAIL, undefined, headers));
  // The signature is correct for the time stamp "1", but the phone sends a different time stamp,
  // so the two don't match.
  expect(await attemptLogin({ 'x-vm-signature': sign('1') })).toBe(1012);
  expect(await attemptLogin({ 'time-stamp': oldTimeStamp, 'x-vm-signature': sign(oldTimeStamp) })).toBe(2003);
  // The signature fits the empty time stamp, so only the age check can refuse it: `isRecent` turns
  // an empty text into NaN, and no comparison with NaN is true.
  expect(await attemptLogin({ 'time-stamp': '', 'x-vm-signature': sign('') })).toBe(2003);
  expect(await attemptLogin({ 'x-vm-keyid': 'other' })).toBe(1012);
  expect(await attemptLogin({})).toBe(2000);
});

test('locks the account for ten minutes after five wrong passwords', async () => {
  expect(await getCode(phone.logIn('nobody@example.org'))).toBe(1000);
  // Attempts 1 to 4 report a wrong password. The fifth, below, already gets the code of a locked
  // account.
  for (let attempt = 1; attempt < 5; attempt++)
    expect(await getCode(phone.logIn(EMAIL, 'Wrong1234'))).toBe(1003);
  const lockedResponse = await phone.logIn(EMAIL, 'Wrong1234');
  // `msg` carries the time at which the lock ends, in milliseconds, instead of a text.
  expect(lockedResponse).toMatchObject({ code: 1014, msg: server.clock.time + 10 * MINUTE_MS });
  // During the lock, even the right password is refused.
  expect(await getCode(phone.logIn(EMAIL))).toBe(1014);

  server.clock.time += 11 * MINUTE_MS;
  expect(await getCode(phone.logIn(EMAIL))).toBe(2000);
});

test('registers an address once, with a verification code that is at most ten minutes old', async () => {
  const newcomer = new TestPhone(server, 'new phone');
  expect(await getCode(newcomer.register(EMAIL))).toBe(1002);

  const user = encryptPersonalValue('Bob@Example.org ');
  const password = encryptPassword('Battery9Staple');
  const requestCode = () =>
    getCode(newcomer.sendRequest('POST', '/vm/v4/watch/user/verificationCode', { user }));
  const register = (code: string) =>
    getCode(newcomer.sendRequest('POST', '/vm/v4/watch/user/regular/register', { user, password, code }));
  const getMailedCode = () => server.cloud.mails.findLatestMail('bob@example.org', 'code')?.secret ?? '';

  expect(await register('123456')).toBe(1007);
  expect(await requestCode()).toBe(2000);
  // A second code is refused directly after the first. The request after the 11 minutes has to
  // work again, because the last registration needs its code.
  expect(await requestCode()).toBe(1018);
  expect(await register('no code')).toBe(1007);
  server.clock.time += 11 * MINUTE_MS;
  // An expired code gets a different answer (1016) than a wrong one (1007).
  expect(await register(getMailedCode())).toBe(1016);
  await requestCode();
  expect(await register(getMailedCode())).toBe(2000);
  expect(await getCode(newcomer.logIn('bob@example.org', 'Battery9Staple'))).toBe(2000);
});

test('renews expired tokens, even if two screens request it at the same time', async () => {
  const { vmtoken, refreshToken } = phone.tokens;
  // After 16 days, the session has expired, but the refresh token is still accepted.
  server.clock.time += 16 * DAY_MS;
  expect(await getCode(phone.sendRequest('GET', PROFILE))).toBe(401);

  // The session token is left empty, so the expired `vmtoken` and the refresh token have to be
  // enough. Both are the ones from before the renewal, even in the later calls.
  const renewTokens = (headers = { 'x-jwttoken': '', 'x-vm-jwttoken': vmtoken }) =>
    phone.sendRequest<TestPhone['tokens']>(
      'GET',
      `/vm/v4/watch/user/refreshtoken?refreshToken=${refreshToken}`,
      undefined,
      headers,
    );
  // Two screens may renew the tokens at the same time.
  const [first, second] = await Promise.all([renewTokens(), renewTokens()]);
  expect([first.code, second.code]).toEqual([2000, 2000]);
  phone.tokens = first.data;
  expect(await getCode(phone.sendRequest('GET', PROFILE))).toBe(2000);
  // A minute later, the used refresh token no longer works. The refused attempt must not end the
  // session that the first renewal created.
  server.clock.time += MINUTE_MS;
  expect((await renewTokens()).code).toBe(1005);
  expect(await getCode(phone.sendRequest('GET', PROFILE))).toBe(2000);

  const otherPhone = await server.createLoggedInPhone('eve@example.org');
  expect((await renewTokens({ 'x-jwttoken': '', 'x-vm-jwttoken': otherPhone.tokens.vmtoken })).code).toBe(
    1005,
  );
  server.clock.time += 31 * DAY_MS;
  expect((await renewTokens()).code).toBe(1005);
});

test('rejects tokens of different accounts or of the wrong type', async () => {
  const otherPhone = await server.createLoggedInPhone('eve@example.org');
  const { jwtToken, refreshToken } = phone.tokens;
  // The session token stays valid, and only the second header changes: a token of another account,
  // two tokens of the wrong type, and none.
  for (const second of [otherPhone.tokens.vmtoken, jwtToken, refreshToken, '']) {
    const headers = { 'x-vm-jwttoken': second };
    expect(await getCode(phone.sendRequest('GET', PROFILE, undefined, headers))).toBe(401);
    expect(await getCode(phone.sendRequest('DELETE', '/vm/v4/watch/user/session', undefined, headers))).toBe(
      401,
    );
  }
  // None of the refused logout requests may have ended the session.
  expect(await getCode(phone.sendRequest('GET', PROFILE))).toBe(2000);
});

test('requires a valid session for all endpoints with account data', async () => {
  // With expired tokens, an endpoint that checks the session answers 401. Any other code counts as
  // open, so the check has to come before complaints about the missing body or parameters.
  server.clock.time += 16 * DAY_MS;
  const protectedEndpoints = listEndpoints().filter((endpoint) =>
    /^(GET|POST|PUT|DELETE) \/(vm|quorvan)\//.test(endpoint),
  );
  const openEndpoints: string[] = [];
  for (const endpoint of protectedEndpoints) {
    const [method, url = ''] = endpoint.split(' ');
    if ((await getCode(phone.sendRequest(method as 'GET', url))) !== 401)
      openEndpoints.push(url.replace(/.*\/user\//, ''));
  }
  // Without this, the test could pass with an empty list if the printed route tree could no longer
  // be parsed.
  expect(protectedEndpoints.length).toBeGreaterThan(50);
  const beforeLogin = [
    'regular/login',
    'regular/register',
    'refreshPassword',
    'verificationCode',
    'currentTime',
  ];
  // These two answer something other than 401 because they have to work with expired tokens: one
  // renews them, the other logs out.
  expect(openEndpoints.sort()).toEqual([...beforeLogin, 'refreshtoken', 'session'].sort());
});

test('assigns the account to the phone that signed in last', async () => {
  const checkClient = (askingPhone: TestPhone) =>
    askingPhone.sendRequest('GET', `/vm/v4/watch/user/client/check?pid=1&userId=${askingPhone.userId}`);
  expect(await checkClient(phone)).toMatchObject({ code: 2000, data: true });

  const otherPhone = new TestPhone(server, 'other phone');
  await otherPhone.logIn(EMAIL);
  expect(await checkClient(phone)).toMatchObject({ code: 2000, data: false });
  // The logout of the first phone must not take the account away from the phone that signed in
  // after it.
  expect(await getCode(phone.sendRequest('DELETE', '/vm/v4/watch/user/session'))).toBe(2000);
  expect(await checkClient(otherPhone)).toMatchObject({ code: 2000, data: true });
  expect(await getCode(phone.sendRequest('GET', PROFILE))).toBe(401);
});

test('ends only the session that a delayed logout request belongs to', async () => {
  const { jwtToken, vmtoken } = phone.tokens;
  // Puts the second login one millisecond after the first, so that the two sessions don't start at
  // the same time.
  server.clock.time += 1;
  await phone.logIn(EMAIL);
  const headers = { 'x-jwttoken': jwtToken, 'x-vm-jwttoken': vmtoken };
  expect(await getCode(phone.sendRequest('DELETE', '/vm/v4/watch/user/session', undefined, headers))).toBe(
    2000,
  );
  expect(await getCode(phone.sendRequest('GET', PROFILE, undefined, headers))).toBe(401);
  expect(await getCode(phone.sendRequest('GET', PROFILE))).toBe(2000);
  const checkPath = `/vm/v4/watch/user/client/check?pid=1&userId=${phone.userId}`;
  expect(await phone.sendRequest('GET', checkPath)).toMatchObject({ data: true });
});

test('sets a new password once through the link in the reset mail, and ends all sessions', async () => {
  const requestResetMail = async () => {
    await phone.sendRequest('POST', '/vm/v4/watch/user/refreshPassword', {
      user: encryptPersonalValue(EMAIL),
    });
    return `/reset/${server.cloud.mails.findLatestMail(EMAIL, 'reset')?.secret}`;
  };
  // Requesting a second mail makes the link in the first one invalid.
  const olderUrl = await requestResetMail();
  const url = await requestResetMail();
  const sendPassword = async (password: string) => {
    const headers = { 'content-type': 'application/x-www-form-urlencoded' };
    const payload = new URLSearchParams({ password }).toString();
    return (await server.app.inject({ method: 'POST', url, headers, payload })).body;
  };

  expect((await server.app.inject(olderUrl)).body).toContain('no longer works');
  // A refused password doesn't use up the link, so the next attempt still succeeds.
  expect(await sendPassword('short')).toContain('8 to 16 characters');
  expect(await sendPassword('Fresh1Start')).toContain('has been changed');
  expect(await sendPassword('Other1Start')).toContain('no longer works');
  expect(await getCode(phone.sendRequest('GET', PROFILE))).toBe(401);
  // Logging out succeeds even though the password change has already ended the session.
  expect(await getCode(phone.sendRequest('DELETE', '/vm/v4/watch/user/session'))).toBe(2000);
  expect(await getCode(phone.logIn(EMAIL))).toBe(1003);
  expect(await getCode(phone.logIn(EMAIL, 'Fresh1Start'))).toBe(2000);
});
