import { systemClock } from '../../src/platform/clock';
import type { Phone } from '../../src/platform/phone';
import type { FileStoreApi } from '../../src/platform/storage/FileStoreApi';
import type { Storage } from '../watch/Kept';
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
  const files = new Map<string, string | Uint8Array>();
  const bindWatch = jest.fn(async () => undefined);
  const simulation = new Simulation(kind, {
    storage,
    clock: systemClock,
    files: {
      documents: '/documents',
      write: async (path, content) => void files.set(path, content),
      exists: async (path) => files.has(path),
    } as FileStoreApi,
    cloud: { bindWatch },
    emit: (name, payload) => events.push({ name, payload: payload as Record<string, unknown> }),
  });
  const services = createServices(simulation);
  return { services, simulation, events, files, bindWatch, modules: createModules(services) };
}

export type TestPhone = ReturnType<typeof startPhone>;
