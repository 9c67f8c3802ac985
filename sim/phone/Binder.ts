/*
 * Runs each attempt to bind or reconnect a watch as a task that can be broken off, and reports its
 * steps to the app as events. Both ways first reach the watch and end by opening its link. Binding
 * also needs a yes from the wearer and then from the cloud, in this order, before anything is
 * paired. Problems on the way reject the returned promise with a reason.
 */
import { DeviceEvents } from '../../src/device/enumerations';
import type { ExtendEvent } from '../../src/platform/eventPayloads';
import type { DeviceBindParams, ReconnectParams } from '../../src/platform/native/watchConnection';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { bluetoothOff, LinkFailure, Refusal, unreachable } from './failures';
import { pair } from './pairing';
import type { Simulation } from './Simulation';
import { Task } from './Task';

const REACH_TIME = 700;
/**
 * Comes on top of REACH_TIME, so a missing watch is reported after 5700 ms.
 */
const GIVE_UP_TIME = 5000;
/** After this time the wearer answers without a press on the panel, which not every phone has beside it. */
const WEARER_TIME = 8000;
const STEP_TIME = 350;
/** At this percentage the wearer has to say yes on the watch. */
const WAITING = 65;

/** Binds new watches and connects bound ones. */
export class Binder {
  /**
   * The keys are lower-case addresses, so the spelling of an address doesn't matter for finding
   * its attempt.
   */
  private readonly attempts = new Map<string, Task>();
  /**
   * Set just while askWearer waits. An answer at another time has no effect.
   */
  private question: { mac: string; answer(isWelcome: boolean): void } | undefined;

  constructor(private readonly simulation: Simulation) {}

  /** The watch that asks its wearer whether to join the phone. */
  get asking(): string | undefined {
    return this.question?.mac;
  }

  answerOnWatch(isWelcome: boolean): void {
    this.question?.answer(isWelcome);
  }

  cancel(mac: string, reason = new Refusal(LinkFailure.other, 'Cancelled')): void {
    this.attempts.get(mac.toLowerCase())?.breakOff(reason);
  }

  cancelAll(reason?: Refusal): void {
    // Loops over a copy of the keys, because ending attempts remove themselves from the map. An
    // undefined reason becomes the default of cancel.
    for (const mac of [...this.attempts.keys()]) this.cancel(mac, reason);
  }

  bind(mac: string, params: DeviceBindParams): Promise<void> {
    return this.attempt(mac, async (attempt) => {
      this.tellProgress(10);
      const watch = await this.reach(attempt, mac);
      for (const progress of [25, 40, 55]) {
        this.tellProgress(progress);
        await attempt.wait(STEP_TIME);
      }
      this.tellProgress(WAITING);
      await this.askWearer(attempt, watch);
      this.tellProgress(75);
      await this.bindAtCloud(watch, params);
      // What the cloud has accepted holds, also for somebody who cancels now.
      pair(this.simulation, watch);
      watch.state.change({ boundTo: String(params.userId) });
      this.tellProgress(90);
      // If the attempt is broken off here, the watch stays paired and bound, but its link isn't
      // opened. A later reconnect by the same user passes the check of boundTo.
      await attempt.wait(STEP_TIME);
      this.complete(watch, params);
    });
  }

  reconnect(mac: string, params: ReconnectParams): Promise<void> {
    if (this.question) return Promise.reject(new Refusal(LinkFailure.other, 'Another watch is being added'));
    return this.attempt(mac, async (attempt) => {
      this.tellStep({ category: 'startAnimate' });
      const watch = await this.reach(attempt, mac);
      const { boundTo } = watch.state.value;
      // Compares as text, since boundTo is stored as a string: "7" matches the user ID 7. A watch
      // of another user isn't an error: the app is told to show the screen for adding it, and the
      // promise resolves without a link.
      if (boundTo !== null && boundTo !== String(params.userId)) {
        const { pid, color } = watch.model;
        this.tellStep({ category: 'pushAddScreen', pid, color });
        return;
      }
      pair(this.simulation, watch);
      watch.state.change({ boundTo: String(params.userId) });
      this.complete(watch, params);
    });
  }

  private async attempt(mac: string, run: (attempt: Task) => Promise<void>): Promise<void> {
    const name = mac.toLowerCase();
    // A new attempt for a watch replaces the one that is still running.
    this.cancel(name);
    const attempt = new Task(this.simulation.around.clock);
    this.attempts.set(name, attempt);
    try {
      await run(attempt);
    } finally {
      // A replaced attempt can end after its successor was registered. Without this comparison it
      // would remove the successor, which then couldn't be cancelled.
      if (this.attempts.get(name) === attempt) this.attempts.delete(name);
    }
  }

  private async reach(attempt: Task, mac: string): Promise<SimulatedWatch> {
    const { phone } = this.simulation;
    if (!phone.value.isBluetoothOn) throw bluetoothOff();
    await attempt.wait(REACH_TIME);
    // Looked up after the wait, so a watch that comes near in the meantime is still found.
    const watch = this.simulation.watchNamed(mac);
    if (!watch?.isThere) {
      await attempt.wait(GIVE_UP_TIME);
      throw unreachable();
    }
    // The phone remembers the pairing but the watch doesn't. If neither knows of it, the attempt
    // goes on and pairs them.
    if (phone.value.pairedWatches.includes(watch.mac) && !watch.state.value.isPaired) {
      throw new Refusal(LinkFailure.pairingRemoved, 'Peer_removed_pairing_information');
    }
    return watch;
  }

  private async askWearer(attempt: Task, watch: SimulatedWatch): Promise<void> {
    const { clock } = this.simulation.around;
    try {
      // The press on the panel and the timer share one callback. The timer reads isWilling when it
      // fires, so a change during the 8 s counts.
      const isWelcome = await attempt.until<boolean>((answer) => {
        const timer = clock.setTimeout(() => answer(this.simulation.phone.value.isWilling), WEARER_TIME);
        this.question = { mac: watch.mac, answer };
        return () => clock.clearTimeout(timer);
      });
      if (!isWelcome) throw new Refusal(LinkFailure.other, 'user_disagreen');
    } finally {
      // Also runs after a refusal or a cancelled attempt. A question left here would make
      // reconnect reject every watch.
      this.question = undefined;
    }
  }

  private async bindAtCloud(watch: SimulatedWatch, params: DeviceBindParams): Promise<void> {
    try {
      await this.simulation.around.cloud.bindWatch(watch.model, params);
    } catch (error) {
      throw new Refusal(LinkFailure.other, error instanceof Error ? error.message : String(error));
    }
  }

  private complete(watch: SimulatedWatch, { userId }: ReconnectParams): void {
    this.simulation.phone.change({ userId: String(userId) });
    this.simulation.links.open(watch);
    this.tellStep({ category: 'syncTime' });
  }

  private tellProgress(progress: number): void {
    this.simulation.around.emit(DeviceEvents.bindDevice_progress_event, { progress, category: 'bind' });
  }

  private tellStep(step: ExtendEvent): void {
    this.simulation.around.emit(DeviceEvents.extend_event, step);
  }
}
