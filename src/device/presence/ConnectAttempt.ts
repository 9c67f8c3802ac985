import type { ExtendEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import type { NativeFailure } from '../../platform/native/nativeResults';
import { phone } from '../../platform/phone';
import { withTimeout } from '../../platform/withTimeout';
import { DeviceBindPresence } from '../DeviceBindPresence';
import type { Obstacle } from '../permissions/bluetoothPermission';
import { reconnectParams } from './bindParams';
import type { WatchIdentity } from './connectTypes';
import type { OwnWatches } from './OwnWatches';
import type { PresenceCore } from './PresenceCore';
import { TimerSlot } from './TimerSlot';
import { BindOwner, watchAccount } from './watchAccount';

const START_DELAY_MS = 400;
/** A slow watch takes 14 s for each of its answers, and a link needs several. */
const LONGEST_REACH_MS = 120_000;

/**
 * Why a watch is to be connected: the user wants his own one, or it follows by itself; or he has picked one, from a scan
 * or by its code.
 */
export type AttemptCause = 'wish' | 'retry' | 'found' | 'code';

/** What an attempt comes to. A cancelled one tells nothing more. */
export interface AttemptEvents {
  /** The phone does not let the app reach any watch. */
  onObstacle(attempt: ConnectAttempt, obstacle: Obstacle): void;
  onNotFound(attempt: ConnectAttempt): void;
  onOwnerUnknown(attempt: ConnectAttempt): void;
  /** The watch is the account's own, and on its way to be connected. */
  onConnecting(attempt: ConnectAttempt): void;
  /** The watch is not the account's, or (`isBound`) has forgotten it. */
  onHasToBeBound(attempt: ConnectAttempt, isBound: boolean): void;
  /** The watch is linked and has got the time. */
  onComplete(attempt: ConnectAttempt): void;
  onLinked(attempt: ConnectAttempt): void;
  onRefused(attempt: ConnectAttempt, failure: NativeFailure): void;
}

/** One try to connect a watch: may the phone, is the watch near, whose is it, and then the link. */
export class ConnectAttempt {
  stage: 'checking' | 'reaching' | 'linked' = 'checking';
  private isCancelled = false;
  private readonly startDelay: TimerSlot;

  constructor(
    public watch: WatchIdentity,
    private readonly cause: AttemptCause,
    private readonly presence: PresenceCore,
    private readonly own: OwnWatches,
    /** Finds a watch by its radio; nothing when it does not answer. */
    private readonly search: (mac: string) => Promise<WatchIdentity | undefined>,
    private readonly events: AttemptEvents,
  ) {
    this.startDelay = new TimerSlot(presence.clock, START_DELAY_MS);
  }

  /** Not a watch that the user has picked just now. */
  get isReconnect(): boolean {
    return this.cause === 'wish' || this.cause === 'retry';
  }

  private get isLinked(): boolean {
    return this.stage === 'linked';
  }

  async run(): Promise<void> {
    if (this.isReconnect && !(await this.isAllowed())) return;
    // iOS connects only what a scan has just found.
    if (this.cause !== 'found' && phone.kind === 'ios' && !(await this.isNear())) return;
    if (!(await this.isOwn())) return;
    this.events.onConnecting(this);
    this.startDelay.start(() => this.reach());
  }

  cancel(): void {
    this.isCancelled = true;
    this.startDelay.stop();
    if (this.stage !== 'reaching') return;
    DeviceBindPresence.getInstance()._removeConnectLister();
    Iot.devicesManager.cancelConnectProgress(this.watch.mac).catch(() => {});
  }

  /** Whether it was waiting for its turn: then it can be called off without a trace. */
  stopStart(): boolean {
    return this.startDelay.stop();
  }

  private async isAllowed(): Promise<boolean> {
    const obstacle = await this.presence.findObstacle(this.cause === 'wish');
    if (this.isCancelled) return false;
    if (obstacle) this.events.onObstacle(this, obstacle);
    return !obstacle;
  }

  private async isNear(): Promise<boolean> {
    const found = await this.search(this.watch.mac);
    if (this.isCancelled) return false;
    if (found) this.watch = found;
    else this.events.onNotFound(this);
    return found !== undefined;
  }

  private async isOwn(): Promise<boolean> {
    // A watch that was picked, or whose binding was given up, may be anybody's.
    if (this.isReconnect && this.own.has(this.watch.mac)) {
      void this.own.confirm(this.watch.mac);
      return true;
    }
    const { loginInfo } = this.presence;
    const owner = loginInfo && (await watchAccount.ownerOf(this.watch.mac, loginInfo).catch(() => undefined));
    if (this.isCancelled) return false;
    if (owner === BindOwner.none || owner === BindOwner.others) this.events.onHasToBeBound(this, false);
    else if (owner !== BindOwner.self) this.events.onOwnerUnknown(this);
    return owner === BindOwner.self;
  }

  private async reach(): Promise<void> {
    const { loginInfo } = this.presence;
    if (!loginInfo) return;
    this.stage = 'reaching';
    try {
      const answer = DeviceBindPresence.getInstance()._startReconnectDevicePresence(
        this.watch.mac,
        reconnectParams(this.watch, loginInfo),
        (step) => this.onStep(step),
      );
      await withTimeout(LONGEST_REACH_MS, answer);
      if (!this.isCancelled) this.events.onLinked(this);
    } catch (error) {
      const failure = error as NativeFailure;
      // The link may stand although the phone has not answered. What it refuses has a code.
      const isSilent = failure.code === undefined;
      if (this.isCancelled || (isSilent && this.isLinked)) return;
      this.events.onRefused(this, failure);
    }
  }

  private onStep({ category, pid, color }: ExtendEvent): void {
    if (this.isCancelled) return;
    if (category === 'startAnimate') this.events.onConnecting(this);
    if (category === 'syncTime') this.events.onComplete(this);
    if (category === 'pushAddScreen') {
      this.watch = { ...this.watch, ...(pid && { pid }), ...(color && { color }) };
      this.events.onHasToBeBound(this, true);
    }
  }
}
