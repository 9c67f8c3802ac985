import { systemClock } from '../../src/platform/clock';
import type { Phone } from '../../src/platform/PhoneApi';
import { testFiles } from '../../src/platform/storage/testing';
import type { Storage } from '../watch/Kept';
import type { WatchModel } from '../watch/models';
import { createHappenings } from './happenings';
import { createModules } from './modules';
import { Simulation } from './Simulation';
import { createServices } from './services';

/** What stays when the app is started anew. */
export class TestStorage implements Storage {
  private readonly texts = new Map<string, string>();

  async getItem(key: string) {
    return this.texts.get(key) ?? null;
  }

  async setItem(key: string, text: string) {
    this.texts.set(key, text);
  }
}

/** A phone in a test, which turns the time itself. */
export function startPhone(kind: Phone['kind'], storage = new TestStorage()) {
  const events: { name: string; payload: Record<string, unknown> }[] = [];
  const cloud = {
    bindWatch: jest.fn(async () => undefined),
    isReachable: jest.fn(async () => true),
    networkTime: jest.fn(async () => Date.now()),
    reportActivation: jest.fn(async () => undefined),
    uploadPicture: jest.fn(async () => true),
    identityToken: jest.fn(async () => 'token'),
    tellTime: jest.fn(async () => undefined),
  };
  const simulation = new Simulation(kind, {
    storage,
    clock: systemClock,
    files: testFiles(),
    cloud,
    voice: { speak: jest.fn(), stop: jest.fn() },
    hasPanel: true,
    newId: () => `id-${Math.random()}`,
    emit: (name, payload) => events.push({ name, payload: { ...payload } }),
    connectPush: () => Promise.reject(new Error('No test needs this.')),
    position: async () => undefined,
    showInsteadOfApp: jest.fn(),
    keepScreenOn: async () => undefined,
    offerFile: jest.fn(),
    shrinkPicture: async () => 'data:image/jpeg;base64,',
    readQrCode: async () => '',
  });
  const services = createServices(simulation);
  return {
    services,
    simulation,
    events,
    cloud,
    files: simulation.around.files,
    modules: createModules(services),
    happenings: createHappenings(services),
  };
}

export type TestPhone = ReturnType<typeof startPhone>;

const USER = { jwtToken: 'j', vmtoken: 'j', vmKeyId: 'k', userId: '7', color: '01', baseUrl: 'http://cloud' };

export function startBinding({ modules }: TestPhone, { mac, pid }: WatchModel, userId = USER.userId) {
  return modules.RNIotDevicesManager.bindDevicePresence(mac, {
    ...USER,
    userId,
    pid,
    type: 'WATCH_BAND',
    clientId: 'phone',
    placeId: userId,
    isBound: false,
  });
}

/** Binds the watch, with the fake timers of the test. */
export async function bind(phone: TestPhone, model: WatchModel, userId?: string): Promise<void> {
  const bound = startBinding(phone, model, userId);
  await jest.advanceTimersByTimeAsync(3000);
  phone.services.binder.answerOnWatch(true);
  await jest.advanceTimersByTimeAsync(1000);
  await bound;
}

export async function reconnect({ modules }: TestPhone, { mac, pid }: WatchModel, userId = USER.userId) {
  const connected = modules.RNIotDevicesManager.reConnectDevicePresence(mac, { ...USER, userId, pid });
  // The test looks at the outcome later.
  connected.catch(() => undefined);
  await jest.advanceTimersByTimeAsync(7000);
  return connected;
}
