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
import { BindOwner, watchOwnership } from './watchOwnership';

const START_DELAY_MS = 400;
/** A slow watch needs up to 14 s for each response, and connecting takes several of them. */
const CONNECT_TIMEOUT_MS = 120_000;

/**
 * The reason for a connection attempt.
 *
 * - "user": the user wants to use one of their watches.
 * - "retry": the app tries again by itself.
 * - "scan", "qrCode": the user has selected a new watch, from a search or by its QR code.
 */
export type AttemptTrigger = 'user' | 'retry' | 'scan' | 'qrCode';

/** Called with the results of an attempt, unless it has been cancelled. */
export interface AttemptHandlers {
  /** Bluetooth is off, or permissions are missing. */
  onBlocked(attempt: ConnectAttempt, blocker: BluetoothBlocker): void;
  onNotFound(attempt: ConnectAttempt): void;
  onOwnerUnknown(attempt: ConnectAttempt): void;
  /** The watch belongs to the user, and the connection is starting. */
  onConnecting(attempt: ConnectAttempt): void;
  /** The watch has to be added first. If `isBound` is true, it belongs to the account, but has been reset. */
  onBindingRequired(attempt: ConnectAttempt, isBound: boolean): void;
  /** The watch is connected and has received the current time. */
  onTimeSynced(attempt: ConnectAttempt): void;
  onConnected(attempt: ConnectAttempt): void;
  onRejected(attempt: ConnectAttempt, failure: NativeFailure): void;
}

/**
 * One attempt to connect a watch. It checks the permissions, whether the watch is nearby and who owns it, and then
 * connects it.
 */
export class ConnectAttempt {
  /** An attempt has ended when the watch is connected or the attempt has failed. */
  stage: 'checking' | 'connecting' | 'ended' = 'checking';
  private isCancelled = false;

  constructor(
    public watch: WatchIdentity,
    readonly trigger: AttemptTrigger,
    private readonly presence: PresenceCore,
    private readonly accountWatches: AccountWatchStore,
    /** Searches for the watch by Bluetooth. Returns undefined if it isn't found. */
    private readonly findNearbyWatch: (mac: string) => Promise<WatchIdentity | undefined>,
    private readonly handlers: AttemptHandlers,
  ) {}

  /** Whether the watch was in use before. False if the user has just selected a new one. */
  get isReconnect(): boolean {
    return this.trigger === 'user' || this.trigger === 'retry';
  }

  get hasEnded(): boolean {
    return this.stage === 'ended';
  }

  async run(): Promise<void> {
    if (this.isReconnect && !(await this.checkBluetooth())) return;
    // iOS can connect only to a watch that a scan has just found.
    if (this.trigger !== 'scan' && phone.os === 'ios' && !(await this.scanForWatch())) return;
    if (!(await this.checkOwner())) return;
    this.handlers.onConnecting(this);
    await new Promise<void>((resolve) => this.presence.clock.setTimeout(resolve, START_DELAY_MS));
    if (!this.isCancelled) await this.connect();
  }

  cancel(): void {
    this.isCancelled = true;
    if (this.stage !== 'connecting') return;
    DeviceBindPresence.getInstance()._removeConnectLister();
    Iot.devicesManager.cancelConnectProgress(this.watch.mac).catch(() => {});
  }

  private async checkBluetooth(): Promise<boolean> {
    const blocker = await this.presence.checkOrRequestBluetooth(this.trigger === 'user');
    if (this.isCancelled) return false;
    if (blocker) this.handlers.onBlocked(this, blocker);
    return !blocker;
  }

  private async scanForWatch(): Promise<boolean> {
    const foundWatch = await this.findNearbyWatch(this.watch.mac);
    if (this.isCancelled) return false;
    if (foundWatch) this.watch = foundWatch;
    else this.handlers.onNotFound(this);
    return foundWatch !== undefined;
  }

  private async checkOwner(): Promise<boolean> {
    // Ask the cloud about all other watches: a newly selected one, or one that wasn't bound completely, may belong to
    // somebody else.
    if (this.isReconnect && this.accountWatches.has(this.watch.mac)) return true;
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
      // After a timeout, which has no error code, the watch may be connected anyway.
      const isConnected = failure.code === undefined && this.hasEnded;
      if (!this.isCancelled && !isConnected) this.handlers.onRejected(this, failure);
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
