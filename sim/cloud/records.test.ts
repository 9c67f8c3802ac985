import { encryptPersonalValue } from './ciphers/personalData';
import { TestCloud, type TestPhone } from './testing/phone';

const MAC = 'a1b2c3d4e5f6';
const MINUTE = 60;

let server: TestCloud;
let phone: TestPhone;

beforeEach(async () => {
  server = await TestCloud.start();
  phone = await server.signedInPhone('ann@example.org');
  await phone.bind(MAC);
});
afterEach(() => server.end());

function pulse(minute: number, rate: number): string {
  const bytes = Buffer.alloc(8);
  bytes.writeUInt32LE(Date.parse('2026-03-10T09:00:00Z') / 1000 + minute * MINUTE);
  bytes.writeUInt32LE(rate, 4);
  return bytes.toString('hex');
}

function upload(from: TestPhone, mac: string, ...data: string[]) {
  const stateList = data.map((text) => ({ functionId: 83, identifier: '0053', data: text }));
  return from.call('POST', '/vm/v4/watch/device/function/batchReport', [{ deviceId: mac, stateList }]);
}

async function pulses(from: TestPhone, query: Record<string, string> = {}): Promise<string[]> {
  const search = new URLSearchParams({
    deviceId: '',
    startTime: '2026-03-10 00:00:00',
    endTime: '2026-03-10 23:59:59',
    ...query,
  });
  const reply = await from.call<{ list: { functionData: string }[] }>(
    'GET',
    `/vm/v4/watch/user/function/83/log?${search}`,
  );
  return reply.data.list.map(({ functionData }) => functionData);
}

test('records are stored once, come back newest first, and outlive a restart', async () => {
  const [first, second, third] = [pulse(0, 60), pulse(5, 61), pulse(10, 62)];
  await upload(phone, MAC, first, second);
  await upload(phone, MAC, second, third);
  await server.restart();

  expect(await pulses(phone)).toEqual([third, second, first]);
  expect(await pulses(phone, { pageSize: '2', pageNum: '2' })).toEqual([first]);
  expect(await pulses(phone, { deviceId: MAC.toUpperCase() })).toHaveLength(3);
  expect(await pulses(phone, { deviceId: 'ffffffffffff' })).toEqual([]);
});

test('a window is read in the zone of the phone', async () => {
  await upload(phone, MAC, pulse(0, 60));
  await phone.call('POST', '/vm/v4/watch/user/timezone?timezone=Asia/Tokyo');
  const hour = (start: string) =>
    pulses(phone, { startTime: `2026-03-10 ${start}`, endTime: '2026-03-10 18:00:00' });
  expect(await hour('18:00:00')).toHaveLength(1);
  expect(await hour('18:00:01')).toEqual([]);
  expect(await phone.call('POST', '/vm/v4/watch/user/timezone?timezone=Nowhere')).toMatchObject({
    code: 2002,
  });
});

test('a watch has one owner; who had it before may still hand in records', async () => {
  const stranger = await server.signedInPhone('eve@example.org');
  const owner = async (asking: TestPhone) =>
    (
      await asking.call(
        'GET',
        `/vm/v4/watch/device-user/check?deviceId=${MAC}&userId=${asking.userId}`,
        undefined,
        {
          'x-vm-jwttoken': asking.tokens.jwtToken,
        },
      )
    ).data;
  const remove = (from: TestPhone, placeId = from.userId) =>
    from.call('DELETE', `/vm/v4/watch/user/device/remove?placeId=${placeId}&deviceId=${MAC}`);

  expect([await owner(phone), await owner(stranger)]).toEqual([1, 2]);
  expect(await stranger.bind(MAC)).toMatchObject({ code: 3003 });
  expect(await remove(stranger)).toMatchObject({ code: 1012 });
  expect(await upload(stranger, MAC, pulse(0, 60))).toMatchObject({ code: 1012 });
  const firmware = [{ pid: 2195045234, deviceId: MAC, sessionId: '1234', swVersion: '1.0.0' }];
  expect(await stranger.call('POST', '/vm/v4/watch/device/ota', firmware)).toMatchObject({ code: 1012 });

  expect(await remove(phone, stranger.userId)).toMatchObject({ code: 1012 });
  expect(await remove(phone)).toMatchObject({ code: 2000 });
  expect([await owner(phone), await owner(stranger)]).toEqual([0, 0]);
  expect(await stranger.bind(MAC)).toMatchObject({ code: 2000 });
  expect(await upload(phone, MAC, pulse(1, 61))).toMatchObject({ code: 2000 });
  expect(await pulses(phone)).toHaveLength(1);
  expect(await pulses(stranger)).toEqual([]);
  expect(await stranger.call('GET', `/vm/v4/watch/user/devices?placeId=${stranger.userId}`)).toMatchObject({
    data: [{ mac: MAC }],
  });
});

test('one profile stands behind both pairs of endpoints and is merged field by field', async () => {
  const [info, personal] = ['/vm/v4/watch/user/info', '/vm/v4/watch/user/personal/config'];
  const read = (path: string) => phone.call<Record<string, unknown>>('GET', path);
  expect((await read(personal)).data).toMatchObject({ unitLength: 0, unitTime: 0 });
  expect((await read(personal)).data).not.toHaveProperty('exercisePlan.step');

  const { userId } = phone;
  const height = encryptPersonalValue('180');
  await phone.call('PUT', `${info}/update`, { userId, gender: 1, unitTime: 1, exercisePlan: { step: 5000 } });
  await phone.call('PUT', personal, { userId, height, exercisePlan: {} });

  const { data } = await read(info);
  expect(data).toMatchObject({ height, unitTime: 1, unitLength: 0 });
  const { step } = data.exercisePlan as { step: string };
  // Plain values leave as cipher texts, as the app expects them.
  expect(step).not.toContain('5000');
  expect((await read(personal)).data).toMatchObject({ exercisePlan: { step } });
  expect(data.gender).toBe(1);
  expect(typeof (await read(personal)).data.gender).toBe('string');
});

test.each([
  ['a record that is no record', [{ deviceId: MAC, stateList: [{ functionId: 83, data: 'x' }] }]],
  ['a list that is none', { deviceId: MAC }],
  ['a group without records', [{ deviceId: MAC }]],
  ['broken JSON', '{"deviceId":'],
])('refuses %s', async (_name, body) => {
  const reply = await phone.call('POST', '/vm/v4/watch/device/function/batchReport', body, {
    'content-type': 'application/json',
  });
  expect(reply.code).toBe(2002);
});
