import type { AddressInfo } from 'node:net';
import { connectAsync, type MqttClient } from 'mqtt';
import { PASSWORD, TestCloud, TestPhone } from './testing/phone';

const EMAIL = 'ann@example.org';

let server: TestCloud;
const clients: MqttClient[] = [];

beforeEach(async () => {
  server = await TestCloud.start();
  await server.app.listen({ port: 0, host: 'localhost' });
});
afterEach(async () => {
  for (const client of clients.splice(0)) client.end(true);
  await server.end();
});

async function connect(placeId: string, password: string): Promise<MqttClient> {
  const { port } = server.app.server.address() as AddressInfo;
  const options = { username: placeId, password, reconnectPeriod: 0 };
  const client = await connectAsync(`ws://localhost:${port}/mqtt`, options);
  clients.push(client);
  return client;
}

const nextMessage = (link: MqttClient) =>
  new Promise((resolve) => link.once('message', (_topic, payload) => resolve(String(payload))));

test('a phone hears at once that another one has taken the account, and nobody else listens', async () => {
  const phone = new TestPhone(server, 'first');
  await phone.register(EMAIL);
  const { userVO } = (await phone.signIn(EMAIL, PASSWORD)).data;
  const placeId = String(userVO.placeId);

  await expect(connect(placeId, 'guess')).rejects.toThrow();

  const stranger = new TestPhone(server, 'stranger');
  await stranger.register('eve@example.org');
  const eve = (await stranger.signIn('eve@example.org')).data.userVO;
  const eavesdropper = await connect(String(eve.placeId), String(eve.token));
  await expect(eavesdropper.subscribeAsync(`phones/${placeId}/first`)).rejects.toThrow();

  const link = await connect(placeId, String(userVO.token));
  await link.subscribeAsync(`phones/${placeId}/first`);
  const heard = nextMessage(link);
  await new TestPhone(server, 'second').signIn(EMAIL);
  expect(await heard).toBe('{"intent":"REPEAT_LOGIN"}');
});

test('a phone that was not listening hears why its session is over as soon as it listens', async () => {
  const phone = await server.signedInPhone(EMAIL);
  const { userVO } = (await phone.signIn(EMAIL)).data;
  const listen = async () => {
    const link = await connect(String(userVO.placeId), String(userVO.token));
    const heard = nextMessage(link);
    await link.subscribeAsync(`phones/${userVO.placeId}/${phone.clientId}`);
    return heard;
  };
  server.cloud.sessions.closeAll(Number(userVO.userId));
  expect(await listen()).toBe('{"tag":"change_password"}');
  await new TestPhone(server, 'second').signIn(EMAIL);
  expect(await listen()).toBe('{"intent":"REPEAT_LOGIN"}');
});
