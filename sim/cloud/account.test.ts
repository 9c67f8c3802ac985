import { encryptPersonalValue } from './ciphers/personalData';
import { requestSignature } from './ciphers/signatures';
import { keys } from './keys';
import { DAY, lockPassword, TestCloud, TestPhone } from './testing/phone';

const EMAIL = 'ann@example.org';
const MINUTE = 60_000;
const PROFILE = '/vm/v4/watch/user/info';

let server: TestCloud;
let phone: TestPhone;

beforeEach(async () => {
  server = await TestCloud.start();
  phone = await server.signedInPhone(EMAIL);
});
afterEach(() => server.end());

/** Everything that the cloud answers to, as "GET /path". */
function endpoints(): string[] {
  const parents: string[] = [];
  const tree = server.app.printRoutes({ commonPrefix: false });
  return [...tree.matchAll(/^(.*)── (\S+) \((.+)\)$/gm)].flatMap(([, indent = '', part, methods = '']) => {
    const depth = Math.floor(indent.length / 4);
    parents[depth] = `${depth > 0 ? parents[depth - 1] : ''}${part}`;
    return methods.split(', ').map((method) => `${method} ${parents[depth]}`);
  });
}

const codeOf = async (reply: Promise<{ code: number }>) => (await reply).code;

test('a login is refused without a fresh signature of its own time stamp', async () => {
  const now = server.clock.time;
  const stale = String(now - 16 * MINUTE);
  const signed = (timeStamp: string) => requestSignature(keys.id, keys.secret, timeStamp);

  const attempt = (headers: Record<string, string>) => codeOf(phone.signIn(EMAIL, undefined, headers));
  expect(await attempt({ 'x-vm-signature': signed('1') })).toBe(1012);
  expect(await attempt({ 'time-stamp': stale, 'x-vm-signature': signed(stale) })).toBe(2003);
  expect(await attempt({ 'time-stamp': '', 'x-vm-signature': signed('') })).toBe(2003);
  expect(await attempt({ 'x-vm-keyid': 'other' })).toBe(1012);
  expect(await attempt({})).toBe(2000);
});

test('wrong passwords lock the account for a while', async () => {
  expect(await codeOf(phone.signIn('nobody@example.org'))).toBe(1000);
  for (let tries = 1; tries < 5; tries++) expect(await codeOf(phone.signIn(EMAIL, 'Wrong1234'))).toBe(1003);
  const locked = await phone.signIn(EMAIL, 'Wrong1234');
  expect(locked).toMatchObject({ code: 1014, msg: server.clock.time + 10 * MINUTE });
  expect(await codeOf(phone.signIn(EMAIL))).toBe(1014);

  server.clock.time += 11 * MINUTE;
  expect(await codeOf(phone.signIn(EMAIL))).toBe(2000);
});

test('a code registers one address, once, and not for ever', async () => {
  const newcomer = new TestPhone(server, 'new phone');
  expect(await codeOf(newcomer.register(EMAIL))).toBe(1002);

  const user = encryptPersonalValue('Bob@Example.org ');
  const password = lockPassword('Battery9Staple');
  const ask = () => codeOf(newcomer.call('POST', '/vm/v4/watch/user/verificationCode', { user }));
  const register = (code: string) =>
    codeOf(newcomer.call('POST', '/vm/v4/watch/user/regular/register', { user, password, code }));
  const mailed = () => server.cloud.mails.latest('bob@example.org', 'code')?.secret ?? '';

  expect(await register('123456')).toBe(1007);
  expect(await ask()).toBe(2000);
  expect(await ask()).toBe(1018);
  expect(await register('no code')).toBe(1007);
  server.clock.time += 11 * MINUTE;
  expect(await register(mailed())).toBe(1016);
  await ask();
  expect(await register(mailed())).toBe(2000);
  expect(await codeOf(newcomer.signIn('bob@example.org', 'Battery9Staple'))).toBe(2000);
});

test('tokens age, are renewed, and the renewed ones work', async () => {
  const { vmtoken, refreshToken } = phone.tokens;
  server.clock.time += 16 * DAY;
  expect(await codeOf(phone.call('GET', PROFILE))).toBe(401);

  const renew = (headers = { 'x-jwttoken': '', 'x-vm-jwttoken': vmtoken }) =>
    phone.call<TestPhone['tokens']>(
      'GET',
      `/vm/v4/watch/user/refreshtoken?refreshToken=${refreshToken}`,
      undefined,
      headers,
    );
  // Two screens may ask at the same moment.
  const [first, second] = await Promise.all([renew(), renew()]);
  expect([first.code, second.code]).toEqual([2000, 2000]);
  phone.tokens = first.data;
  expect(await codeOf(phone.call('GET', PROFILE))).toBe(2000);
  server.clock.time += MINUTE;
  expect((await renew()).code).toBe(1005);
  expect(await codeOf(phone.call('GET', PROFILE))).toBe(2000);

  const stranger = await server.signedInPhone('eve@example.org');
  expect((await renew({ 'x-jwttoken': '', 'x-vm-jwttoken': stranger.tokens.vmtoken })).code).toBe(1005);
  server.clock.time += 31 * DAY;
  expect((await renew()).code).toBe(1005);
});

test('tokens of two accounts, or of the wrong kind, open nothing', async () => {
  const stranger = await server.signedInPhone('eve@example.org');
  const { jwtToken, refreshToken } = phone.tokens;
  for (const second of [stranger.tokens.vmtoken, jwtToken, refreshToken, '']) {
    const headers = { 'x-vm-jwttoken': second };
    expect(await codeOf(phone.call('GET', PROFILE, undefined, headers))).toBe(401);
    expect(await codeOf(phone.call('DELETE', '/vm/v4/watch/user/session', undefined, headers))).toBe(401);
  }
  expect(await codeOf(phone.call('GET', PROFILE))).toBe(2000);
});

test('whatever belongs to an account stays closed once the session is too old', async () => {
  server.clock.time += 16 * DAY;
  const asked = endpoints().filter((endpoint) => /^(GET|POST|PUT|DELETE) \/(vm|quorvan)\//.test(endpoint));
  const open: string[] = [];
  for (const endpoint of asked) {
    const [method, url = ''] = endpoint.split(' ');
    if ((await codeOf(phone.call(method as 'GET', url))) !== 401) open.push(url.replace(/.*\/user\//, ''));
  }
  expect(asked.length).toBeGreaterThan(50);
  const beforeLogin = [
    'regular/login',
    'regular/register',
    'refreshPassword',
    'verificationCode',
    'currentTime',
  ];
  expect(open.sort()).toEqual([...beforeLogin, 'refreshtoken', 'session'].sort());
});

test('one phone at a time has the account', async () => {
  const check = (asking: TestPhone) =>
    asking.call('GET', `/vm/v4/watch/user/client/check?pid=1&userId=${asking.userId}`);
  expect(await check(phone)).toMatchObject({ code: 2000, data: true });

  const other = new TestPhone(server, 'other phone');
  await other.signIn(EMAIL);
  expect(await check(phone)).toMatchObject({ code: 2000, data: false });
  expect(await codeOf(phone.call('DELETE', '/vm/v4/watch/user/session'))).toBe(2000);
  expect(await check(other)).toMatchObject({ code: 2000, data: true });
  expect(await codeOf(phone.call('GET', PROFILE))).toBe(401);
});

test('a late sign-out ends only the session that it was meant for', async () => {
  const { jwtToken, vmtoken } = phone.tokens;
  server.clock.time += 1;
  await phone.signIn(EMAIL);
  const headers = { 'x-jwttoken': jwtToken, 'x-vm-jwttoken': vmtoken };
  expect(await codeOf(phone.call('DELETE', '/vm/v4/watch/user/session', undefined, headers))).toBe(2000);
  expect(await codeOf(phone.call('GET', PROFILE, undefined, headers))).toBe(401);
  expect(await codeOf(phone.call('GET', PROFILE))).toBe(2000);
  const check = `/vm/v4/watch/user/client/check?pid=1&userId=${phone.userId}`;
  expect(await phone.call('GET', check)).toMatchObject({ data: true });
});

test('the page behind the reset mail sets the password once and ends every session', async () => {
  const ask = async () => {
    await phone.call('POST', '/vm/v4/watch/user/refreshPassword', { user: encryptPersonalValue(EMAIL) });
    return `/reset/${server.cloud.mails.latest(EMAIL, 'reset')?.secret}`;
  };
  const olderUrl = await ask();
  const url = await ask();
  const send = async (password: string) => {
    const headers = { 'content-type': 'application/x-www-form-urlencoded' };
    const payload = new URLSearchParams({ password }).toString();
    return (await server.app.inject({ method: 'POST', url, headers, payload })).body;
  };

  expect((await server.app.inject(olderUrl)).body).toContain('no longer works');
  expect(await send('short')).toContain('8 to 16 characters');
  expect(await send('Fresh1Start')).toContain('has been changed');
  expect(await send('Other1Start')).toContain('no longer works');
  expect(await codeOf(phone.call('GET', PROFILE))).toBe(401);
  expect(await codeOf(phone.call('DELETE', '/vm/v4/watch/user/session'))).toBe(2000);
  expect(await codeOf(phone.signIn(EMAIL))).toBe(1003);
  expect(await codeOf(phone.signIn(EMAIL, 'Fresh1Start'))).toBe(2000);
});
