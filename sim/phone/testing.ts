/*
 * Builds a simulated phone whose cloud, speech and device calls are stubs, and offers the steps
 * that tests repeat on it. The services, modules and panel actions work on one simulation, so an
 * action in a test shows up in what the modules answer and in `events`. Waits run on Jest's fake
 * timers: `bindWatch` and `reconnectWatch` start an operation, advance the time by a fixed amount,
 * and then hand over its result. To simulate an app restart, pass the same storage to a second
 * phone.
 */
import { systemClock } from '../../src/platform/clock';
import type { Phone } from '../../src/platform/PhoneApi';
import { createTestFileStore } from '../../src/platform/storage/testing';
import type { KeyValueStorage } from '../watch/PersistentState';
import type { WatchInfo } from '../watch/watchInfo';
import { createModules } from './modules';
import { createPanelActions } from './panelActions';
import { Simulation } from './Simulation';
import { createServices } from './services';

/** Storage that survives a restart of the simulated phone. */
export class TestStorage implements KeyValueStorage {
  private readonly values = new Map<string, string>();

  async getItem(key: string) {
    return this.values.get(key) ?? null;
  }

  async setItem(key: string, value: string) {
    this.values.set(key, value);
  }
}

/** Creates a simulated phone that uses the test's timers. */
export function createTestPhone(os: Phone['os'], storage = new TestStorage()) {
  const events: { name: string; payload: Record<string, unknown> }[] = [];
  const cloud = {
    bindWatch: jest.fn(async () => undefined),
    isReachable: jest.fn(async () => true),
    getNetworkTime: jest.fn(async () => Date.now()),
    reportActivation: jest.fn(async () => undefined),
    uploadImage: jest.fn(async () => true),
    requestIdentityToken: jest.fn(async () => 'token'),
    sendTime: jest.fn(async () => undefined),
  };
  const simulation = new Simulation(os, {
    storage,
    clock: systemClock,
    files: createTestFileStore(),
    cloud,
    speech: { speak: jest.fn(), stop: jest.fn() },
    hasPanel: true,
    createId: () => `id-${Math.random()}`,
    // Copies the top level of the payload, so that a later change to the emitted object does not
    // alter the recorded event. Nested objects are still shared.
    emit: (name, payload) => events.push({ name, payload: { ...payload } }),
    connectPush: () => Promise.reject(new Error('Tests have no push connection.')),
    getDevicePosition: async () => undefined,
    showSystemScreen: jest.fn(),
    setKeepScreenOn: async () => undefined,
    downloadFile: jest.fn(),
    shrinkImage: async () => 'data:image/jpeg;base64,',
    readQrCode: async () => '',
  });
  const services = createServices(simulation);
  return {
    services,
    simulation,
    events,
    cloud,
    files: simulation.environment.files,
    modules: createModules(services),
    actions: createPanelActions(services),
  };
}

export type TestPhone = ReturnType<typeof createTestPhone>;

const BINDING_PARAMS = {
  jwtToken: 'j',
  vmtoken: 'j',
  vmKeyId: 'k',
  userId: '7',
  color: '01',
  baseUrl: 'http://cloud',
};

/**
 * Starts a binding without waiting for its end, so that the caller can answer the pairing request
 * in between. `userId` also serves as `placeId`, so another user gets another place, too.
 */
export function startBinding(
  { modules }: TestPhone,
  { mac, pid }: WatchInfo,
  userId = BINDING_PARAMS.userId,
) {
  return modules.RNIotDevicesManager.bindDevicePresence(mac, {
    ...BINDING_PARAMS,
    userId,
    pid,
    type: 'WATCH_BAND',
    clientId: 'phone',
    placeId: userId,
    isBound: false,
  });
}

/** Adds a watch to the account and connects it. The test must use fake timers. */
export async function bindWatch(phone: TestPhone, watchInfo: WatchInfo, userId?: string): Promise<void> {
  // Awaiting the promise here would block, because the steps below advance the fake time and give
  // the wearer's answer.
  const bindingPromise = startBinding(phone, watchInfo, userId);
  await jest.advanceTimersByTimeAsync(3000);
  phone.services.connector.answerPairingRequest(true);
  await jest.advanceTimersByTimeAsync(1000);
  await bindingPromise;
}

export async function reconnectWatch(
  { modules }: TestPhone,
  { mac, pid }: WatchInfo,
  userId = BINDING_PARAMS.userId,
) {
  const connectionPromise = modules.RNIotDevicesManager.reConnectDevicePresence(mac, {
    ...BINDING_PARAMS,
    userId,
    pid,
  });
  // The test handles a failure later.
  connectionPromise.catch(() => undefined);
  // The attempt may fail within these seven seconds. The original promise is returned, so the
  // caller still gets the rejection.
  await jest.advanceTimersByTimeAsync(7000);
  return connectionPromise;
}
