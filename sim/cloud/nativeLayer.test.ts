/*
 * Runs the simulated phone's cloud link and push connection against a cloud that listens on a real
 * port. A new cloud is started before each test, and fetch is replaced so that requests to the
 * host in the build settings reach it. The tests therefore share no accounts, but they do share
 * the global fetch, which has to be restored afterwards.
 */
import type { AddressInfo } from 'node:net';
import { gzipSync } from 'node:zlib';
import mqtt from 'mqtt';
import { buildSettings } from '../../src/platform/buildSettings';
import { createCloudLink } from '../phone/cloudLink';
import { PushConnection } from '../phone/PushConnection';
import type { Simulation } from '../phone/Simulation';
import { WATCH_MODELS, type WatchModel } from '../watch/models';
import { serviceDigest } from './ciphers/signatures';
import { keys } from './keys';
import { TestCloud, type TestPhone } from './testing/phone';

const [model] = WATCH_MODELS as [WatchModel];
/**
 * Kept from before the replacement: the substitute calls it, and calling globalThis.fetch there
 * would recurse without end.
 */
const realFetch = globalThis.fetch;
let cloud: TestCloud;
let host: string;

beforeEach(async () => {
  cloud = await TestCloud.start();
  // Port 0 lets the system choose a free port, so the host can be read only once the server is
  // listening.
  await cloud.app.listen({ port: 0, host: 'localhost' });
  host = `localhost:${(cloud.app.server.address() as AddressInfo).port}`;
  // The build knows the cloud by its usual port.
  globalThis.fetch = (address, request) =>
    realFetch(String(address).replace(buildSettings.cloudHost, host), request);
});
afterEach(async () => {
  globalThis.fetch = realFetch;
  await cloud.end();
});

/**
 * The base URL deliberately names the host of the build settings, since the replaced fetch looks
 * for exactly that text.
 */
const paramsOf = ({ tokens, clientId }: TestPhone) => ({
  jwtToken: tokens.jwtToken,
  vmtoken: tokens.jwtToken,
  vmKeyId: keys.id,
  pid: model.pid,
  type: 'WATCH_BAND',
  clientId,
  placeId: '1',
  userId: '1',
  color: model.color,
  isBound: false,
  baseUrl: `http://${buildSettings.cloudHost}`,
});

it('binds a watch, and learns that another account has it', async () => {
  const link = createCloudLink(() => 'request');
  const owner = await cloud.signedInPhone('owner@example.com');
  await link.bindWatch(model, paramsOf(owner));
  expect((await owner.call('GET', `/vm/v4/watch/user/devices?placeId=${owner.userId}`)).data).toMatchObject([
    { mac: model.mac, pid: Number(model.pid), color: model.color, nickName: model.name },
  ]);

  // The second account sends the same watch with its own token, so the owner is the only thing
  // that differs.
  const other = await cloud.signedInPhone('other@example.com');
  await expect(link.bindWatch(model, paramsOf(other))).rejects.toThrow('device_bound');
});

it('tells the time, and delivers an activation report only with the right key', async () => {
  const link = createCloudLink(() => 'request');
  const timestamp = String(await link.networkTime());
  expect(Number(timestamp)).toBe(cloud.clock.time);

  const report = new Uint8Array(gzipSync(JSON.stringify({ user_pseudo_id: 'watch' })));
  // The digest has to be made from the same timestamp that is sent along with it.
  await link.reportActivation(report, { timestamp, auth: serviceDigest(keys.activation, timestamp) });
  await expect(link.reportActivation(report, { timestamp, auth: 'wrong' })).rejects.toThrow('wrong auth');
});

it('hears at once that the account has signed in on another phone', async () => {
  const phone = await cloud.signedInPhone('owner@example.com');
  const account = cloud.cloud.accounts.withEmail('owner@example.com');
  const id = String(account?.id);
  const intents: string[] = [];
  let tellNext: () => void = () => undefined;
  // Intents are collected from login events, but any event wakes the waiting loop, which then
  // checks the list again.
  const emit = (event: string, payload: { value: string }) => {
    if (event === 'LoginEvent') intents.push(JSON.parse(payload.value).intent);
    tellNext();
  };
  const until = async (intent: string) => {
    // The list is checked before waiting, so an intent that has already arrived isn't missed.
    while (!intents.includes(intent)) await new Promise<void>((resolve) => (tellNext = resolve));
  };

  // A stub with the platform, an event sink and a real MQTT connection takes the place of a whole
  // simulation.
  const push = new PushConnection({
    kind: 'android',
    around: {
      emit,
      connectPush: async (...target: Parameters<typeof mqtt.connect>) => mqtt.connect(...target),
    },
  } as unknown as Simulation);
  // The real host is given here because the WebSocket connection doesn't go through the replaced
  // fetch.
  await push.open({
    clientId: phone.clientId,
    mqttUrl: `ws://${host}/mqtt`,
    userName: id,
    psdToken: account?.pushToken ?? '',
    groupId: id,
    placeId: id,
    userId: id,
  });
  // The second sign-in waits for this intent, so the connection has already reported something by
  // then.
  await until('MQTT_STATUS');
  if (account) cloud.cloud.signIn(account, 'another phone');
  await until('REPEAT_LOGIN');
  push.close();
});
