import type { MaybeJson } from '../../src/platform/native/nativeResults';
import type { Phone } from '../../src/platform/PhoneApi';
import { DEMO_WATCHES } from '../watch/demoWatches';
import { PersistentState } from '../watch/PersistentState';
import { SimulatedWatch } from '../watch/SimulatedWatch';
import { NEW_WATCHES } from '../watch/watchInfo';
import { toAlternativeFormat } from './alternativeFormats';
import type { SimulationEnvironment } from './environment';
import type { FailureMode } from './failures';
import { createDefaultPhoneState, type PendingRecordsState, type PhoneState } from './state';
import { WatchConnections } from './WatchConnections';

/** A simulated phone and the watches around it. */
export class Simulation {
  readonly phoneState: PersistentState<PhoneState>;
  readonly pendingRecordsState: PersistentState<PendingRecordsState>;
  readonly watches: readonly SimulatedWatch[];
  readonly connections: WatchConnections;
  readonly whenReady: Promise<void>;
  /** Delays and failures of the phone's operations, as set on the panel. */
  readonly faults = { delayMs: 0, failureModes: new Map<string, FailureMode>() };
  /** Whether results and events are sent in their alternative format, if they have one. */
  usesAlternativeFormats = false;
  readonly environment: SimulationEnvironment;

  constructor(
    readonly os: Phone['os'],
    environment: SimulationEnvironment,
  ) {
    const { storage, clock } = environment;
    this.environment = {
      ...environment,
      emit: (event, payload) => environment.emit(event, this.toSelectedFormat(event, payload)),
    };
    // The panel exists only in a browser. On a real phone, use the phone's own position.
    const movement = environment.hasPanel ? 'as the workout' : 'with this machine';
    this.phoneState = new PersistentState(
      storage,
      'simulation/phone',
      createDefaultPhoneState(environment.createId(), movement),
    );
    this.pendingRecordsState = new PersistentState<PendingRecordsState>(storage, 'simulation/shelf', {
      nextId: 1,
      batches: [],
    });
    this.watches = [...NEW_WATCHES, ...DEMO_WATCHES].map(
      (watchInfo) => new SimulatedWatch(watchInfo, storage, clock.now),
    );
    this.connections = new WatchConnections(this.environment);
    this.whenReady = this.loadStates();
  }

  /**
   * Returns a result in the format of the phone's native modules: a JSON string on Android, the value itself on iOS.
   */
  toMaybeJson<Value>(value: Value): MaybeJson<Value> {
    return this.os === 'android' ? JSON.stringify(value) : value;
  }

  /** Converts a result, an event or a failure to its alternative format, if that is switched on. */
  toSelectedFormat<Value>(name: string, value: Value): Value {
    return this.usesAlternativeFormats ? (toAlternativeFormat(name, value) as Value) : value;
  }

  findWatch(mac: string): SimulatedWatch | undefined {
    return this.watches.find((watch) => watch.mac === mac.toLowerCase());
  }

  private async loadStates(): Promise<void> {
    await Promise.all(
      [this.phoneState, this.pendingRecordsState, ...this.watches].map((state) => state.load()),
    );
    // If the app starts, the phone must be unlocked. At the first start, this also saves the phone's new ID.
    this.phoneState.update({ isLocked: false });
  }
}
