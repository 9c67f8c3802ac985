import type { Clock } from '../../src/platform/clock';
import type { PlatformForm } from '../../src/platform/native/conventions';
import type { Phone } from '../../src/platform/phone';
import type { FileStoreApi } from '../../src/platform/storage/FileStoreApi';
import { Kept, type Storage } from '../watch/Kept';
import { WATCH_MODELS } from '../watch/models';
import { SimulatedWatch } from '../watch/SimulatedWatch';
import type { CloudLink } from './cloudLink';
import { newPhone, type PhoneState, type RecordShelf } from './state';
import { WatchLinks } from './WatchLinks';

/** What the simulation borrows from the place where it runs. */
export interface Surroundings {
  storage: Storage;
  clock: Clock;
  files: FileStoreApi;
  cloud: CloudLink;
  emit(event: string, payload: unknown): void;
}

/** One phone with the watches around it. */
export class Simulation {
  readonly phone: Kept<PhoneState>;
  readonly shelf: Kept<RecordShelf>;
  readonly watches: readonly SimulatedWatch[];
  readonly links: WatchLinks;
  readonly isReady: Promise<void>;
  /** What the panel lets go wrong with the phone's operations. */
  readonly faults = { delay: 0, failing: new Set<string>() };

  constructor(
    readonly kind: Phone['kind'],
    readonly around: Surroundings,
  ) {
    const { storage, clock } = around;
    this.phone = new Kept(storage, 'simulation/phone', newPhone());
    this.shelf = new Kept<RecordShelf>(storage, 'simulation/shelf', { nextId: 1, records: [] });
    this.watches = WATCH_MODELS.map((model) => new SimulatedWatch(model, storage, clock.now));
    this.links = new WatchLinks(this);
    this.isReady = this.load();
  }

  /** An answer in the form that the phone's kind gives it. */
  form<Value>(value: Value): PlatformForm<Value> {
    return this.kind === 'android' ? JSON.stringify(value) : value;
  }

  watchNamed(mac: string): SimulatedWatch | undefined {
    return this.watches.find((watch) => watch.mac === mac.toLowerCase());
  }

  private async load(): Promise<void> {
    await Promise.all([this.phone, this.shelf, ...this.watches].map((part) => part.load()));
  }
}
