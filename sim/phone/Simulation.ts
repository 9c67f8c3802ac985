import type { MaybeJson } from '../../src/platform/native/nativeResults';
import type { Phone } from '../../src/platform/PhoneApi';
import { DEMO_WATCHES } from '../watch/demoWatches';
import { PersistentState } from '../watch/PersistentState';
import { SimulatedWatch } from '../watch/SimulatedWatch';
import { NEW_WATCHES } from '../watch/watchInfo';
import type { SimulationEnvironment } from './environment';
import type { FailureMode } from './failures';
import { toOtherFormat } from './otherFormats';
import { createPhoneState, type PendingRecordsState, type PhoneState } from './state';
import { WatchConnections } from './WatchConnections';

/** One phone with the watches around it. */
export class Simulation {
  readonly phoneState: PersistentState<PhoneState>;
  readonly pendingRecordsState: PersistentState<PendingRecordsState>;
  readonly watches: readonly SimulatedWatch[];
  readonly connections: WatchConnections;
  readonly whenReady: Promise<void>;
  /** What the panel lets go wrong with the phone's operations. */
  readonly faults = { delayMs: 0, failureModes: new Map<string, FailureMode>() };
  /** Whether answers and events come in the other form where there are two. */
  usesOtherFormats = false;
  readonly environment: SimulationEnvironment;

  constructor(
    readonly os: Phone['os'],
    environment: SimulationEnvironment,
  ) {
    const { storage, clock } = environment;
    this.environment = {
      ...environment,
      emit: (event, payload) => environment.emit(event, this.applyOtherFormat(event, payload)),
    };
    // Where nobody can steer the phone, it is where it is.
    const movement = environment.hasPanel ? 'as the workout' : 'with this machine';
    this.phoneState = new PersistentState(
      storage,
      'simulation/phone',
      createPhoneState(environment.createId(), movement),
    );
    this.pendingRecordsState = new PersistentState<PendingRecordsState>(storage, 'simulation/shelf', {
      nextId: 1,
      batches: [],
    });
    this.watches = [...NEW_WATCHES, ...DEMO_WATCHES].map(
      (model) => new SimulatedWatch(model, storage, clock.now),
    );
    this.connections = new WatchConnections(this.environment);
    this.whenReady = this.load();
  }

  /** An answer in the form that the phone's kind gives it. */
  toMaybeJson<Value>(value: Value): MaybeJson<Value> {
    return this.os === 'android' ? JSON.stringify(value) : value;
  }

  /** What the operation or event of that name tells, or how a connection fails, as the app gets it. */
  applyOtherFormat<Value>(name: string, value: Value): Value {
    return this.usesOtherFormats ? (toOtherFormat(name, value) as Value) : value;
  }

  findWatch(mac: string): SimulatedWatch | undefined {
    return this.watches.find((watch) => watch.mac === mac.toLowerCase());
  }

  private async load(): Promise<void> {
    await Promise.all(
      [this.phoneState, this.pendingRecordsState, ...this.watches].map((state) => state.load()),
    );
    // The phone keeps the name that it started with. Whoever starts the app has unlocked it.
    this.phoneState.update({ isLocked: false });
  }
}
