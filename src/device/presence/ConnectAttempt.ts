import type { ExtendEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import type { NativeFailure } from '../../platform/native/nativeResults';
import { phone } from '../../platform/phone';
import { withTimeout } from '../../platform/withTimeout';
import { DeviceBindPresence } from '../DeviceBindPresence';
import type { BluetoothBlocker } from '../permissions/bluetoothAccess';
import type { AccountWatchStore } from './AccountWatchStore';
import { createReconnectParams } from './connectParams';
import type { WatchIdentity } from './connectTypes';
import type { PresenceCore } from './PresenceCore';
import { RestartableTimer } from './RestartableTimer';
import { BindOwner, watchOwnership } from './watchOwnership';

const START_DELAY_MS = 400;
/** A slow watch takes 14 s for each of its answers, and a link needs several. */
const CONNECT_TIMEOUT_MS = 120_000;

/**
 * Why a watch is to be connected: the user wants his own one, or it follows by itself; or he has picked one, from a scan
 * or by its code.
 */
export type AttemptTrigger = 'user' | 'retry' | 'scan' | 'qrCode';

/** What an attempt comes to. A cancelled one tells nothing more. */
export interface AttemptHandlers {
  /** The phone does not let the app reach any watch. */
  onBlocked(attempt: ConnectAttempt, blocker: BluetoothBlocker): void;
  onNotFound(attempt: ConnectAttempt): void;
  onOwnerUnknown(attempt: ConnectAttempt): void;
  /** The watch is the account's own, and on its way to be connected. */
  onConnecting(attempt: ConnectAttempt): void;
  /** The watch is not the account's, or (`isBound`) has forgotten it. */
  onBindingRequired(attempt: ConnectAttempt, isBound: boolean): void;
  /** The watch is linked and has got the time. */
  onTimeSynced(attempt: ConnectAttempt): void;
  onConnected(attempt: ConnectAttempt): void;
  onRejected(attempt: ConnectAttempt, failure: NativeFailure): void;
}

/** One try to connect a watch: may the phone, is the watch near, whose is it, and then the link. */
export class ConnectAttempt {
  stage: 'checking' | 'connecting' | 'connected' = 'checking';
  private isCancelled = false;
  private readonly startTimer: RestartableTimer;

  constructor(
    public watch: WatchIdentity,
    private readonly trigger: AttemptTrigger,
    private readonly presence: PresenceCore,
    private readonly accountWatches: AccountWatchStore,
    /** Finds a watch by its radio; nothing when it does not answer. */
    private readonly findNearbyWatch: (mac: string) => Promise<WatchIdentity | undefined>,
    private readonly handlers: AttemptHandlers,
  ) {
    this.startTimer = new RestartableTimer(presence.clock, START_DELAY_MS);
  }

  /** Not a watch that the user has picked just now. */
  get isReconnect(): boolean {
    return this.trigger === 'user' || this.trigger === 'retry';
  }

  private get isConnected(): boolean {
    return this.stage === 'connected';
  }

  async run(): Promise<void> {
    if (this.isReconnect && !(await this.checkBluetooth())) return;
    // iOS connects only what a scan has just found.
    if (this.trigger !== 'scan' && phone.os === 'ios' && !(await this.checkIsNearby())) return;
    if (!(await this.checkOwner())) return;
    this.handlers.onConnecting(this);
    this.startTimer.start(() => this.connect());
  }

  cancel(): void {
    this.isCancelled = true;
    this.startTimer.stop();
    if (this.stage !== 'connecting') return;
    DeviceBindPresence.getInstance()._removeConnectLister();
    Iot.devicesManager.cancelConnectProgress(this.watch.mac).catch(() => {});
  }

  /** Whether it was waiting for its turn: then it can be called off without a trace. */
  cancelPendingStart(): boolean {
    return this.startTimer.stop();
  }

  private async checkBluetooth(): Promise<boolean> {
    const blocker = await this.presence.findBluetoothBlocker(this.trigger === 'user');
    if (this.isCancelled) return false;
    if (blocker) this.handlers.onBlocked(this, blocker);
    return !blocker;
  }

  private async checkIsNearby(): Promise<boolean> {
    const foundWatch = await this.findNearbyWatch(this.watch.mac);
    if (this.isCancelled) return false;
    if (foundWatch) this.watch = foundWatch;
    else this.handlers.onNotFound(this);
    return foundWatch !== undefined;
  }

  private async checkOwner(): Promise<boolean> {
    // A watch that was picked, or whose binding was given up, may be anybody's.
    if (this.isReconnect && this.accountWatches.has(this.watch.mac)) {
      void this.accountWatches.verifyOwner(this.watch.mac);
      return true;
    }
    const { loginInfo } = this.presence;
    const owner =
      loginInfo && (await watchOwnership.requestOwner(this.watch.mac, loginInfo).catch(() => undefined));
    if (this.isCancelled) return false;
    if (owner === BindOwner.none || owner === BindOwner.others) this.handlers.onBindingRequired(this, false);
    else if (owner !== BindOwner.self) this.handlers.onOwnerUnknown(this);
    return owner === BindOwner.self;
  }

  private async connect(): Promise<void> {
    const { loginInfo } = this.presence;
    if (!loginInfo) return;
    this.stage = 'connecting';
    try {
      const connectPromise = DeviceBindPresence.getInstance()._startReconnectDevicePresence(
        this.watch.mac,
        createReconnectParams(this.watch, loginInfo),
        (step) => this.onStep(step),
      );
      await withTimeout(CONNECT_TIMEOUT_MS, connectPromise);
      if (!this.isCancelled) this.handlers.onConnected(this);
    } catch (error) {
      const failure = error as NativeFailure;
      // The link may stand although the phone has not answered. What it refuses has a code.
      const isTimeout = failure.code === undefined;
      if (this.isCancelled || (isTimeout && this.isConnected)) return;
      this.handlers.onRejected(this, failure);
    }
  }

  private onStep({ category, pid, color }: ExtendEvent): void {
    if (this.isCancelled) return;
    if (category === 'startAnimate') this.handlers.onConnecting(this);
    if (category === 'syncTime') this.handlers.onTimeSynced(this);
    if (category === 'pushAddScreen') {
      this.watch = { ...this.watch, ...(pid && { pid }), ...(color && { color }) };
      this.handlers.onBindingRequired(this, true);
    }
  }
}
