/*
 * Takes a watch from a MAC address to an open connection, either by adding it to an account or by
 * reconnecting to a known one. Both ways run as an attempt, a cancellable task filed under the
 * lower-case address. The timed waits and the wait for the wearer go through that task, so
 * cancelling it ends the attempt there. Both look for the watch, pair it, note its user and then
 * share the same last step. Adding also needs the wearer's answer and the cloud's consent, in that
 * order, while reconnecting is refused as long as an answer is pending.
 */
import { DeviceEvents } from '../../src/device/enumerations';
import type { ExtendEvent } from '../../src/platform/eventPayloads';
import type { DeviceBindParams, ReconnectParams } from '../../src/platform/native/watchConnection';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { CancellableTask } from './CancellableTask';
import {
  ConnectionFailureCode,
  createBluetoothOffFailure,
  createUnreachableFailure,
  OperationFailure,
} from './failures';
import { pairWatch } from './pairing';
import type { Simulation } from './Simulation';

const CONNECT_DURATION_MS = 700;
/**
 * Comes on top of the 700 ms search, so an attempt for an absent watch fails after 5700 ms.
 */
const UNREACHABLE_DELAY_MS = 5000;
/** After this time, the wearer's response is simulated, because not every phone has a panel. */
const AUTO_CONFIRM_DELAY_MS = 8000;
/**
 * With the 700 ms search and three of these steps, the wearer is asked after 700 + 3 × 350 = 1750
 * ms.
 */
const STEP_DURATION_MS = 350;
/** At this percentage, the wearer has to confirm on the watch. */
const CONFIRMATION_PERCENT = 65;

/** Adds new watches to the account, and connects known ones. */
export class WatchConnector {
  /**
   * Keys are in lower case. An address has at most one entry, that of its latest attempt.
   */
  private readonly attemptsByMac = new Map<string, CancellableTask>();
  /**
   * Set only while an attempt waits for the wearer. Calling `respond` settles that wait.
   */
  private pendingConfirmation: { mac: string; respond(isAccepted: boolean): void } | undefined;

  constructor(private readonly simulation: Simulation) {}

  /** MAC address of the watch that is waiting for its wearer's confirmation. */
  get macAwaitingConfirmation(): string | undefined {
    return this.pendingConfirmation?.mac;
  }

  /**
   * Has no effect when nobody is being asked.
   */
  answerPairingRequest(isAccepted: boolean): void {
    this.pendingConfirmation?.respond(isAccepted);
  }

  /**
   * Does nothing without a running attempt. The entry isn't removed here but by `startAttempt`,
   * once the attempt has ended.
   */
  cancel(mac: string, reason = new OperationFailure(ConnectionFailureCode.other, 'Cancelled')): void {
    this.attemptsByMac.get(mac.toLowerCase())?.cancel(reason);
  }

  /**
   * Loops over a copy of the keys, as ending attempts change the map. Without a reason, the
   * default of `cancel` applies.
   */
  cancelAll(reason?: OperationFailure): void {
    for (const mac of [...this.attemptsByMac.keys()]) this.cancel(mac, reason);
  }

  addWatch(mac: string, params: DeviceBindParams): Promise<void> {
    return this.startAttempt(mac, async (attempt) => {
      this.emitProgress(10);
      const watch = await this.findReachableWatch(attempt, mac);
      for (const progress of [25, 40, 55]) {
        this.emitProgress(progress);
        await attempt.wait(STEP_DURATION_MS);
      }
      this.emitProgress(CONFIRMATION_PERCENT);
      await this.waitForConfirmation(attempt, watch);
      this.emitProgress(75);
      await this.addWatchToAccount(watch, params);
      // The cloud has accepted the watch, so it stays added even if the user cancels now.
      pairWatch(this.simulation, watch);
      watch.state.update({ boundTo: String(params.userId) });
      this.emitProgress(90);
      await attempt.wait(STEP_DURATION_MS);
      this.completeConnection(watch, params);
    });
  }

  reconnect(mac: string, params: ReconnectParams): Promise<void> {
    // This has to come before `startAttempt`, which would cancel the attempt that waits for the
    // wearer if it is for the same address.
    if (this.pendingConfirmation)
      return Promise.reject(
        new OperationFailure(ConnectionFailureCode.other, 'Another watch is being added'),
      );
    return this.startAttempt(mac, async (attempt) => {
      this.emitExtendEvent({ category: 'startAnimate' });
      const watch = await this.findReachableWatch(attempt, mac);
      const { boundTo } = watch.state.value;
      // IDs are compared as strings, so user 7 matches a stored '7'. A watch without a user (null)
      // passes, too. For another user's watch the promise still resolves, but no connection opens:
      // the event sends the app to the add screen.
      if (boundTo !== null && boundTo !== String(params.userId)) {
        const { pid, color } = watch.info;
        this.emitExtendEvent({ category: 'pushAddScreen', pid, color });
        return;
      }
      pairWatch(this.simulation, watch);
      watch.state.update({ boundTo: String(params.userId) });
      this.completeConnection(watch, params);
    });
  }

  private async startAttempt(
    mac: string,
    runAttempt: (attempt: CancellableTask) => Promise<void>,
  ): Promise<void> {
    const normalizedMac = mac.toLowerCase();
    // Cancels the earlier attempt for this address. This must precede the `set` below, or it would
    // hit the new attempt.
    this.cancel(normalizedMac);
    const attempt = new CancellableTask(this.simulation.environment.clock);
    this.attemptsByMac.set(normalizedMac, attempt);
    try {
      await runAttempt(attempt);
    } finally {
      // A replaced attempt gets here after its successor is in the map. Without the comparison it
      // would delete the successor's entry, which could then no longer be cancelled.
      if (this.attemptsByMac.get(normalizedMac) === attempt) this.attemptsByMac.delete(normalizedMac);
    }
  }

  /**
   * Looks at Bluetooth once, before the first wait. If it goes off later, the attempt has to be
   * cancelled from outside.
   */
  private async findReachableWatch(attempt: CancellableTask, mac: string): Promise<SimulatedWatch> {
    const { phoneState } = this.simulation;
    if (!phoneState.value.isBluetoothOn) throw createBluetoothOffFailure();
    await attempt.wait(CONNECT_DURATION_MS);
    const watch = this.simulation.findWatch(mac);
    // Covers both an unknown address and a known watch that is out of range.
    if (!watch?.isReachable) {
      await attempt.wait(UNREACHABLE_DELAY_MS);
      throw createUnreachableFailure();
    }
    // Fails only if the phone remembers the pairing and the watch doesn't. A new watch is in
    // neither list and passes.
    if (phoneState.value.pairedWatches.includes(watch.mac) && !watch.state.value.isPaired) {
      throw new OperationFailure(ConnectionFailureCode.pairingRemoved, 'Peer_removed_pairing_information');
    }
    return watch;
  }

  private async waitForConfirmation(attempt: CancellableTask, watch: SimulatedWatch): Promise<void> {
    const { clock } = this.simulation.environment;
    try {
      // The first answer comes either from `answerPairingRequest` or, after 8 seconds, from the
      // timer, which uses the phone's `isWilling` setting. The returned function lets the task
      // clear that timer.
      const isAccepted = await attempt.waitFor<boolean>((respond) => {
        const timer = clock.setTimeout(
          () => respond(this.simulation.phoneState.value.isWilling),
          AUTO_CONFIRM_DELAY_MS,
        );
        this.pendingConfirmation = { mac: watch.mac, respond };
        return () => clock.clearTimeout(timer);
      });
      if (!isAccepted) throw new OperationFailure(ConnectionFailureCode.other, 'user_disagreen');
    } finally {
      // Runs after a refusal or cancellation as well. A leftover entry would make `reconnect`
      // reject from then on.
      this.pendingConfirmation = undefined;
    }
  }

  /**
   * Turns whatever the cloud throws into an `OperationFailure`, so callers get a code with the
   * original message.
   */
  private async addWatchToAccount(watch: SimulatedWatch, params: DeviceBindParams): Promise<void> {
    try {
      await this.simulation.environment.cloud.bindWatch(watch.info, params);
    } catch (error) {
      throw new OperationFailure(
        ConnectionFailureCode.other,
        error instanceof Error ? error.message : String(error),
      );
    }
  }

  /**
   * The user and the watch's clock are set before `connect` announces the connection, so listeners
   * to that event find both up to date.
   */
  private completeConnection(watch: SimulatedWatch, { userId }: ReconnectParams): void {
    this.simulation.phoneState.update({ userId: String(userId) });
    watch.setClock();
    this.simulation.connections.connect(watch);
    this.emitExtendEvent({ category: 'syncTime' });
  }

  private emitProgress(progress: number): void {
    this.simulation.environment.emit(DeviceEvents.bindDevice_progress_event, { progress, category: 'bind' });
  }

  private emitExtendEvent(event: ExtendEvent): void {
    this.simulation.environment.emit(DeviceEvents.extend_event, event);
  }
}
