/*
 * Tests the watch, record and profile endpoints through phones that send requests to a TestCloud.
 * Before each test a server is started, one phone is logged in and one watch is added to its
 * account. Heart rates are built as hex strings, uploaded in a batch and read back through the log
 * endpoint, so the expectations compare the very strings that were sent.
 */
import { encryptPersonalValue } from './ciphers/personalData';
import { TestCloud, type TestPhone } from './testing/TestCloud';

const MAC = 'a1b2c3d4e5f6';
const MINUTE_SECONDS = 60;

let server: TestCloud;
let phone: TestPhone;

beforeEach(async () => {
  server = await TestCloud.start();
  phone = await server.createLoggedInPhone('ann@example.org');
  await phone.addWatch(MAC);
});
afterEach(() => server.stop());

/**
 * Builds an 8-byte record: the time in seconds since 1970 as a little-endian number in bytes 0 to
 * 3, and the rate in bytes 4 to 7. createHeartRate(5, 61) lies 300 seconds after 09:00 UTC, and
 * its second half reads 3d000000.
 */
function createHeartRate(minute: number, rate: number): string {
  const bytes = Buffer.alloc(8);
  bytes.writeUInt32LE(Date.parse('2026-03-10T09:00:00Z') / 1000 + minute * MINUTE_SECONDS);
  bytes.writeUInt32LE(rate, 4);
  return bytes.toString('hex');
}

function uploadHeartRates(phone: TestPhone, mac: string, ...data: string[]) {
  const stateList = data.map((text) => ({ functionId: 83, identifier: '0053', data: text }));
  return phone.sendRequest('POST', '/vm/v4/watch/device/function/batchReport', [
    { deviceId: mac, stateList },
  ]);
}

/**
 * The default period is one whole day. The entries of query are spread last, so they replace
 * defaults of the same name.
 */
async function loadHeartRates(phone: TestPhone, query: Record<string, string> = {}): Promise<string[]> {
  const search = new URLSearchParams({
    deviceId: '',
    startTime: '2026-03-10 00:00:00',
    endTime: '2026-03-10 23:59:59',
    ...query,
  });
  const reply = await phone.sendRequest<{ list: { functionData: string }[] }>(
    'GET',
    `/vm/v4/watch/user/function/83/log?${search}`,
  );
  return reply.data.list.map(({ functionData }) => functionData);
}

test('stores each record once, returns the newest first, and keeps them after a restart', async () => {
  const [first, second, third] = [createHeartRate(0, 60), createHeartRate(5, 61), createHeartRate(10, 62)];
  // The second record is part of both uploads, so a result of three records shows that the
  // repeated one was not stored twice.
  await uploadHeartRates(phone, MAC, first, second);
  await uploadHeartRates(phone, MAC, second, third);
  await server.restart();

  expect(await loadHeartRates(phone)).toEqual([third, second, first]);
  // With two records per page, page 1 holds third and second, which leaves first for page 2.
  expect(await loadHeartRates(phone, { pageSize: '2', pageNum: '2' })).toEqual([first]);
  expect(await loadHeartRates(phone, { deviceId: MAC.toUpperCase() })).toHaveLength(3);
  expect(await loadHeartRates(phone, { deviceId: 'ffffffffffff' })).toEqual([]);
});

test('reads the requested period in the time zone of the phone', async () => {
  await uploadHeartRates(phone, MAC, createHeartRate(0, 60));
  await phone.sendRequest('POST', '/vm/v4/watch/user/timezone?timezone=Asia/Tokyo');
  const loadFrom = (start: string) =>
    loadHeartRates(phone, { startTime: `2026-03-10 ${start}`, endTime: '2026-03-10 18:00:00' });
  // The record was taken at 09:00 UTC, which is 18:00 in Tokyo. The period starts and ends at
  // 18:00:00 here, so finding the record shows that both limits are inclusive; a start one second
  // later leaves it out.
  expect(await loadFrom('18:00:00')).toHaveLength(1);
  expect(await loadFrom('18:00:01')).toEqual([]);
  expect(await phone.sendRequest('POST', '/vm/v4/watch/user/timezone?timezone=Nowhere')).toMatchObject({
    code: 2002,
  });
});

test('allows one owner per watch, but accepts records from the previous owner', async () => {
  const otherPhone = await server.createLoggedInPhone('eve@example.org');
  const getOwnerCode = async (askingPhone: TestPhone) =>
    (
      await askingPhone.sendRequest(
        'GET',
        `/vm/v4/watch/device-user/check?deviceId=${MAC}&userId=${askingPhone.userId}`,
        undefined,
        {
          'x-vm-jwttoken': askingPhone.tokens.jwtToken,
        },
      )
    ).data;
  const removeWatch = (askingPhone: TestPhone, placeId = askingPhone.userId) =>
    askingPhone.sendRequest('DELETE', `/vm/v4/watch/user/device/remove?placeId=${placeId}&deviceId=${MAC}`);

  // The check answers 1 to the owner and 2 to another account while the watch is owned. Once the
  // owner has removed it, both accounts get 0.
  expect([await getOwnerCode(phone), await getOwnerCode(otherPhone)]).toEqual([1, 2]);
  expect(await otherPhone.addWatch(MAC)).toMatchObject({ code: 3003 });
  expect(await removeWatch(otherPhone)).toMatchObject({ code: 1012 });
  expect(await uploadHeartRates(otherPhone, MAC, createHeartRate(0, 60))).toMatchObject({ code: 1012 });
  const firmware = [{ pid: 2195045234, deviceId: MAC, sessionId: '1234', swVersion: '1.0.0' }];
  expect(await otherPhone.sendRequest('POST', '/vm/v4/watch/device/ota', firmware)).toMatchObject({
    code: 1012,
  });

  // The session of the owner is not enough: a placeId that names a different account is refused as
  // well.
  expect(await removeWatch(phone, otherPhone.userId)).toMatchObject({ code: 1012 });
  expect(await removeWatch(phone)).toMatchObject({ code: 2000 });
  expect([await getOwnerCode(phone), await getOwnerCode(otherPhone)]).toEqual([0, 0]);
  expect(await otherPhone.addWatch(MAC)).toMatchObject({ code: 2000 });
  // At this point the watch belongs to otherPhone, yet the upload from its previous owner
  // succeeds. The two lists below show that the record lands in the account that sent it, not in
  // that of the current owner.
  expect(await uploadHeartRates(phone, MAC, createHeartRate(1, 61))).toMatchObject({ code: 2000 });
  expect(await loadHeartRates(phone)).toHaveLength(1);
  expect(await loadHeartRates(otherPhone)).toEqual([]);
  expect(
    await otherPhone.sendRequest('GET', `/vm/v4/watch/user/devices?placeId=${otherPhone.userId}`),
  ).toMatchObject({
    data: [{ mac: MAC }],
  });
});

test('merges the profile field by field, and returns it from both pairs of endpoints', async () => {
  const [info, personal] = ['/vm/v4/watch/user/info', '/vm/v4/watch/user/personal/config'];
  const loadProfile = (path: string) => phone.sendRequest<Record<string, unknown>>('GET', path);
  expect((await loadProfile(personal)).data).toMatchObject({ unitLength: 0, unitTime: 0 });
  expect((await loadProfile(personal)).data).not.toHaveProperty('exercisePlan.step');

  const { userId } = phone;
  // The height is encrypted before it is sent and must come back unchanged, whereas the step count
  // below is sent as a plain number.
  const height = encryptPersonalValue('180');
  await phone.sendRequest('PUT', `${info}/update`, {
    userId,
    gender: 1,
    unitTime: 1,
    exercisePlan: { step: 5000 },
  });
  // This update leaves out gender and unitTime and sends an empty exercisePlan. If it replaced the
  // profile or the nested plan instead of merging them, the values from the first update would be
  // missing below.
  await phone.sendRequest('PUT', personal, { userId, height, exercisePlan: {} });

  const { data } = await loadProfile(info);
  expect(data).toMatchObject({ height, unitTime: 1, unitLength: 0 });
  const { step } = data.exercisePlan as { step: string };
  // Values that were sent unencrypted are returned encrypted, as the app expects them.
  expect(step).not.toContain('5000');
  expect((await loadProfile(personal)).data).toMatchObject({ exercisePlan: { step } });
  // The two endpoints differ in the type of gender: info returns the number that was sent,
  // personal returns a string.
  expect(data.gender).toBe(1);
  expect(typeof (await loadProfile(personal)).data.gender).toBe('string');
});

test.each([
  ['an invalid record', [{ deviceId: MAC, stateList: [{ functionId: 83, data: 'x' }] }]],
  ['an object instead of a list', { deviceId: MAC }],
  ['a watch without records', [{ deviceId: MAC }]],
  ['invalid JSON', '{"deviceId":'],
])('rejects %s', async (_name, body) => {
  // Each case must end in the same code, even a body that cannot be parsed. The truncated JSON is
  // passed as a string, with the content type stated explicitly.
  const reply = await phone.sendRequest('POST', '/vm/v4/watch/device/function/batchReport', body, {
    'content-type': 'application/json',
  });
  expect(reply.code).toBe(2002);
});
