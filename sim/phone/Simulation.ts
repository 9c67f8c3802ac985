import type { MaybeJson } from '../../src/platform/native/nativeResults';
import type { Phone } from '../../src/platform/PhoneApi';
import { DEMO_WATCHES } from '../watch/demoWatches';
import { Kept } from '../watch/Kept';
import { WATCH_MODELS } from '../watch/models';
import { SimulatedWatch } from '../watch/SimulatedWatch';
import type { Failing } from './failures';
import { inOtherForm } from './otherForms';
import { newPhone, type PhoneState, type RecordShelf } from './state';
import type { Surroundings } from './surroundings';
import { WatchLinks } from './WatchLinks';

/** One phone with the watches around it. */
export class Simulation {
  readonly phone: Kept<PhoneState>;
  readonly shelf: Kept<RecordShelf>;
  readonly watches: readonly SimulatedWatch[];
  readonly links: WatchLinks;
  readonly isReady: Promise<void>;
  /** What the panel lets go wrong with the phone's operations. */
  readonly faults = { delay: 0, failing: new Map<string, Failing>() };
  /** Whether answers and events come in the other form where there are two. */
  usesOtherForms = false;
  readonly around: Surroundings;

  constructor(
    readonly kind: Phone['kind'],
    around: Surroundings,
  ) {
    const { storage, clock } = around;
    this.around = { ...around, emit: (event, payload) => around.emit(event, this.say(event, payload)) };
    // Where nobody can steer the phone, it is where it is.
    const journey = around.hasPanel ? 'as the workout' : 'with this machine';
    this.phone = new Kept(storage, 'simulation/phone', newPhone(around.newId(), journey));
    this.shelf = new Kept<RecordShelf>(storage, 'simulation/shelf', { nextId: 1, batches: [] });
    this.watches = [...WATCH_MODELS, ...DEMO_WATCHES].map(
      (model) => new SimulatedWatch(model, storage, clock.now),
    );
    this.links = new WatchLinks(this.around);
    this.isReady = this.load();
  }

  /** An answer in the form that the phone's kind gives it. */
  form<Value>(value: Value): MaybeJson<Value> {
    return this.kind === 'android' ? JSON.stringify(value) : value;
  }

  /** What the operation or event of that name tells, or how a connection fails, as the app gets it. */
  say<Value>(name: string, value: Value): Value {
    return this.usesOtherForms ? (inOtherForm(name, value) as Value) : value;
  }

  watchNamed(mac: string): SimulatedWatch | undefined {
    return this.watches.find((watch) => watch.mac === mac.toLowerCase());
  }

  private async load(): Promise<void> {
    await Promise.all([this.phone, this.shelf, ...this.watches].map((part) => part.load()));
    // The phone keeps the name that it started with. Whoever starts the app has unlocked it.
    this.phone.change({ isLocked: false });
  }
}
