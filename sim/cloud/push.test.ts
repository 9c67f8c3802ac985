/*
 * Tests push messages with real MQTT clients over WebSocket. Phones register and log in through
 * the test cloud, and the place ID and token from the login response then serve as user name and
 * password for the broker. Clients are collected in a shared list so that they can be closed
 * before the server stops.
 */
import type { AddressInfo } from 'node:net';
import { connectAsync, type MqttClient } from 'mqtt';
import { PASSWORD, TestCloud, TestPhone } from './testing/TestCloud';

const EMAIL = 'ann@example.org';

let server: TestCloud;
const clients: MqttClient[] = [];

beforeEach(async () => {
  server = await TestCloud.start();
  await server.app.listen({ port: 0, host: 'localhost' });
});
afterEach(async () => {
  // splice(0) also empties the list, so the next test doesn't close these clients again.
  for (const client of clients.splice(0)) client.end(true);
  await server.stop();
});

async function connect(placeId: string, password: string): Promise<MqttClient> {
  const { port } = server.app.server.address() as AddressInfo;
  // Without reconnecting, a refused login fails at once instead of being retried.
  const options = { username: placeId, password, reconnectPeriod: 0 };
  const client = await connectAsync(`ws://localhost:${port}/mqtt`, options);
  clients.push(client);
  return client;
}

/**
 * Must be called before the message can arrive, because earlier messages aren't kept.
 */
const nextMessage = (client: MqttClient) =>
  new Promise((resolve) => client.once('message', (_topic, payload) => resolve(String(payload))));

test('notifies a phone when another one signs in to its account, and rejects other listeners', async () => {
  const phone = new TestPhone(server, 'first');
  await phone.register(EMAIL);
  const { userVO } = (await phone.logIn(EMAIL, PASSWORD)).data;
  const placeId = String(userVO.placeId);

  await expect(connect(placeId, 'guess')).rejects.toThrow();

  const otherPhone = new TestPhone(server, 'stranger');
  await otherPhone.register('eve@example.org');
  const otherUser = (await otherPhone.logIn('eve@example.org')).data.userVO;
  // This client's own login is valid, so the rejection below concerns the topic of the other
  // account.
  const otherClient = await connect(String(otherUser.placeId), String(otherUser.token));
  await expect(otherClient.subscribeAsync(`phones/${placeId}/first`)).rejects.toThrow();

  const client = await connect(placeId, String(userVO.token));
  await client.subscribeAsync(`phones/${placeId}/first`);
  const messagePromise = nextMessage(client);
  await new TestPhone(server, 'second').logIn(EMAIL);
  expect(await messagePromise).toBe('{"intent":"REPEAT_LOGIN"}');
});

test('sends the missed message as soon as the phone subscribes', async () => {
  const phone = await server.createLoggedInPhone(EMAIL);
  const { userVO } = (await phone.logIn(EMAIL)).data;
  // Opens a new connection for each call. It listens before subscribing, since the missed message
  // may follow the subscription immediately.
  const waitForMessage = async () => {
    const client = await connect(String(userVO.placeId), String(userVO.token));
    const messagePromise = nextMessage(client);
    await client.subscribeAsync(`phones/${userVO.placeId}/${phone.clientId}`);
    return messagePromise;
  };
  // No client is connected yet, so the message can reach the phone only through its later
  // subscription.
  server.cloud.sessions.endAllSessions(Number(userVO.userId));
  expect(await waitForMessage()).toBe('{"tag":"change_password"}');
  await new TestPhone(server, 'second').logIn(EMAIL);
  expect(await waitForMessage()).toBe('{"intent":"REPEAT_LOGIN"}');
});
