/*
 * Tests the simulated phone's cloud client and push connection over real network connections.
 * Before each test, a new cloud starts on a free port and the global fetch is redirected to it;
 * afterwards, fetch is restored and the cloud stopped. Bindings and activation reports travel by
 * HTTP through that fetch, whereas the push test opens a WebSocket directly and listens for the
 * events that the connection emits.
 */
import type { AddressInfo } from 'node:net';
import { gzipSync } from 'node:zlib';
import mqtt from 'mqtt';
import { buildSettings } from '../../src/platform/buildSettings';
import { createCloudClient } from '../phone/cloudClient';
import { PushConnection } from '../phone/PushConnection';
import type { Simulation } from '../phone/Simulation';
import { NEW_WATCHES, type WatchInfo } from '../watch/watchInfo';
import { createServiceDigest } from './ciphers/signatures';
import { keys } from './keys';
import { TestCloud, type TestPhone } from './testing/TestCloud';

const [watchInfo] = NEW_WATCHES as [WatchInfo];
/**
 * The redirecting function below needs the original, and so does the cleanup that puts it back.
 */
const realFetch = globalThis.fetch;
let cloud: TestCloud;
let host: string;

beforeEach(async () => {
  cloud = await TestCloud.start();
  // The system assigns a free port for 0. The address is known only after listening has begun,
  // hence the order of these two lines.
  await cloud.app.listen({ port: 0, host: 'localhost' });
  host = `localhost:${(cloud.app.server.address() as AddressInfo).port}`;
  // The build settings contain the default port of the cloud.
  globalThis.fetch = (address, request) =>
    realFetch(String(address).replace(buildSettings.cloudHost, host), request);
});
afterEach(async () => {
  globalThis.fetch = realFetch;
  await cloud.stop();
});

/**
 * Token and client ID come from the given phone while the watch stays the same, so two phones
 * compete for one watch. The base URL must contain the host of the build settings, or fetch
 * wouldn't redirect it.
 */
const createBindingParams = ({ tokens, clientId }: TestPhone) => ({
  jwtToken: tokens.jwtToken,
  vmtoken: tokens.jwtToken,
  vmKeyId: keys.id,
  pid: watchInfo.pid,
  type: 'WATCH_BAND',
  clientId,
  placeId: '1',
  userId: '1',
  color: watchInfo.color,
  isBound: false,
  baseUrl: `http://${buildSettings.cloudHost}`,
});

it('adds a watch to the account, unless it belongs to another account', async () => {
  const client = createCloudClient(() => 'request');
  const owner = await cloud.createLoggedInPhone('owner@example.com');
  // The binding goes through the client, but the check below asks the cloud's device list as the
  // owner, which shows that the watch was really stored.
  await client.bindWatch(watchInfo, createBindingParams(owner));
  expect(
    (await owner.sendRequest('GET', `/vm/v4/watch/user/devices?placeId=${owner.userId}`)).data,
  ).toMatchObject([
    { mac: watchInfo.mac, pid: Number(watchInfo.pid), color: watchInfo.color, nickName: watchInfo.name },
  ]);

  const otherPhone = await cloud.createLoggedInPhone('other@example.com');
  await expect(client.bindWatch(watchInfo, createBindingParams(otherPhone))).rejects.toThrow('device_bound');
});

it('returns the network time, and accepts an activation report only with the right key', async () => {
  const client = createCloudClient(() => 'request');
  const timestamp = String(await client.getNetworkTime());
  expect(Number(timestamp)).toBe(cloud.clock.time);

  const report = new Uint8Array(gzipSync(JSON.stringify({ user_pseudo_id: 'watch' })));
  // The digest covers the timestamp, so the report has to carry the same one. The second report
  // differs only in its digest.
  await client.reportActivation(report, { timestamp, auth: createServiceDigest(keys.activation, timestamp) });
  await expect(client.reportActivation(report, { timestamp, auth: 'wrong' })).rejects.toThrow('wrong auth');
});

it('notifies a phone at once when the user signs in on another phone', async () => {
  const phone = await cloud.createLoggedInPhone('owner@example.com');
  const account = cloud.cloud.accounts.findByEmail('owner@example.com');
  const id = String(account?.id);
  const intents: string[] = [];
  // Does nothing until waitForIntent replaces it with the resolver of its current promise.
  let onNextEvent: () => void = () => undefined;
  const emit = (event: string, payload: { value: string }) => {
    if (event === 'LoginEvent') intents.push(JSON.parse(payload.value).intent);
    onNextEvent();
  };
  const waitForIntent = async (intent: string) => {
    // An intent that came earlier ends the loop without waiting. Otherwise, each event resolves
    // one promise, and the loop looks again.
    while (!intents.includes(intent)) await new Promise<void>((resolve) => (onNextEvent = resolve));
  };

  // The connection gets a small substitute for the simulation, with an emit function that records
  // intents and an MQTT client that really connects.
  const connection = new PushConnection({
    os: 'android',
    environment: {
      emit,
      connectPush: async (...target: Parameters<typeof mqtt.connect>) => mqtt.connect(...target),
    },
  } as unknown as Simulation);
  await connection.connect({
    clientId: phone.clientId,
    mqttUrl: `ws://${host}/mqtt`,
    userName: id,
    psdToken: account?.pushToken ?? '',
    groupId: id,
    placeId: id,
    userId: id,
  });
  // Logging in elsewhere only after this intent makes the test follow a fixed order: first the
  // connection reports, then the account changes phones.
  await waitForIntent('MQTT_STATUS');
  if (account) cloud.cloud.logIn(account, 'another phone');
  await waitForIntent('REPEAT_LOGIN');
  connection.disconnect();
});
