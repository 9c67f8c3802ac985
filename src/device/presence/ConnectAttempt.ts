import type { LoginInfo } from '../../cloud/loginInfo';
import type { ExtendEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import type { NativeFailure } from '../../platform/native/nativeResults';
import { phone } from '../../platform/phone';
import { withTimeout } from '../../platform/withTimeout';
import { DeviceBindPresence } from '../DeviceBindPresence';
import { _openNotification } from '../permissions/notificationPrompt';
import type { AccountWatchStore } from './AccountWatchStore';
import type { ConnectionManager } from './ConnectionManager';
import { disconnectWatch, lastConnection } from './connectedWatches';
import { createReconnectParams } from './connectParams';
import {
  BindFailType,
  ConnectListerType,
  ConnectState,
  isSameWatch,
  PEER_REMOVED,
  type WatchIdentity,
} from './connectTypes';
import type { PresenceCore } from './PresenceCore';
import { disconnectOtherWatches, setUpWatch } from './setUpWatch';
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

/**
 * One attempt to connect a watch. It checks the permissions, whether the watch is nearby and who owns it, and then
 * connects it.
 */
export class ConnectAttempt {
  /**
   * An attempt has ended when the watch is connected or the attempt has failed. It still handles the watch's events
   * then, until it's cancelled.
   */
  private stage: 'checking' | 'connecting' | 'ended' | 'cancelled' = 'checking';

  constructor(
    private watch: WatchIdentity,
    private readonly trigger: AttemptTrigger,
    private readonly manager: ConnectionManager,
    private readonly presence: PresenceCore,
    private readonly accountWatches: AccountWatchStore,
    private readonly findNearbyWatch: (mac: string) => Promise<WatchIdentity | undefined>,
  ) {}

  get mac(): string {
    return this.watch.mac;
  }

  get isRunning(): boolean {
    return this.stage === 'checking' || this.stage === 'connecting';
  }

  /** Whether the watch was in use before. False if the user has just selected a new one. */
  private get isReconnect(): boolean {
    return this.trigger === 'user' || this.trigger === 'retry';
  }

  /** Returns early if the attempt is cancelled while it waits for a result. */
  async run(loginInfo: LoginInfo): Promise<void> {
    const { presence, manager, trigger } = this;
    if (this.isReconnect) {
      const blocker = await presence.checkOrRequestBluetooth(trigger === 'user');
      if (!this.isRunning) return;
      if (blocker) {
        this.stage = 'ended';
        presence.reportFailure(this.mac, blocker);
        manager.refreshConnectState(ConnectState.disConnect, this.mac);
        if (phone.os === 'android' && blocker === 'turnon_bluetooth') disconnectWatch(this.mac);
        return;
      }
    }

    // iOS can connect only to a watch that a scan has just found.
    if (trigger !== 'scan' && phone.os === 'ios') {
      const foundWatch = await this.findNearbyWatch(this.mac);
      if (!this.isRunning) return;
      if (!foundWatch) {
        this.endAfterFailure();
        return this.retryOrGiveUp('find_not_device');
      }
      this.watch = foundWatch;
    }

    const owner = await this.requestOwner(loginInfo);
    if (!this.isRunning) return;
    if (owner === undefined) {
      this.endAfterFailure();
      if (trigger !== 'retry') presence.reportFailure(this.mac, 'network_error');
      return this.retryOrGiveUp('network_error');
    }
    if (owner !== BindOwner.self) {
      if (presence.currentMac) disconnectWatch(presence.currentMac);
      return this.openAddScreen(false);
    }

    this.showConnecting();
    await new Promise<void>((resolve) => presence.clock.setTimeout(resolve, START_DELAY_MS));
    if (!this.isRunning) return;
    this.stage = 'connecting';
    await this.connect(loginInfo);
  }

  cancel(): void {
    if (this.stage === 'connecting') {
      DeviceBindPresence.getInstance()._removeConnectLister();
      Iot.devicesManager.cancelConnectProgress(this.mac).catch(() => {});
    }
    this.stage = 'cancelled';
  }

  /** Cancels the attempt and changes the state from "connecting" to "disconnected". */
  stop(): void {
    this.cancel();
    if (this.presence.connectState === ConnectState.connecting)
      this.manager.refreshConnectState(ConnectState.disConnect, this.mac);
  }

  /** Call this when the phone reports that the watch is connected. */
  onConnected(): void {
    if (this.stage === 'connecting') this.stage = 'ended';
  }

  /** Returns undefined if the cloud doesn't respond. */
  private async requestOwner(loginInfo: LoginInfo): Promise<BindOwner | undefined> {
    // Ask the cloud about all other watches: a newly selected one, or one that wasn't bound completely, may belong to
    // somebody else.
    if (this.isReconnect && this.accountWatches.has(this.mac)) return BindOwner.self;
    return watchOwnership.requestOwner(this.mac, loginInfo).catch(() => undefined);
  }

  private async connect(loginInfo: LoginInfo): Promise<void> {
    try {
      const connectPromise = DeviceBindPresence.getInstance()._startReconnectDevicePresence(
        this.mac,
        createReconnectParams(this.watch, loginInfo),
        (step) => this.onStep(step),
      );
      await withTimeout(CONNECT_TIMEOUT_MS, connectPromise);
    } catch (error) {
      return this.onRejected(error as NativeFailure);
    }
    if (this.stage !== 'cancelled') this.manager.refreshConnectState(ConnectState.connected, this.mac);
  }

  private onRejected({ code, message }: NativeFailure): void {
    const { presence, manager, mac } = this;
    // After a timeout, which has no error code, the watch may be connected anyway.
    const isConnected = code === undefined && this.stage === 'ended';
    if (this.stage === 'cancelled' || isConnected) return;
    presence.log(`connecting ${mac} failed: ${code} ${message}`);
    this.endAfterFailure();
    if (Number.parseInt(code, 10) === BindFailType.peerRemove && message === PEER_REMOVED) {
      // If the phone reports only now that the connection has ended, don't connect the watch again.
      presence.isActiveDisConnnect = true;
      presence.reportFailure(mac, PEER_REMOVED);
      if (!this.isReconnect) manager.returnToLastWatch();
    } else {
      manager.scheduleRetry();
    }
  }

  private onStep({ category, pid, color }: ExtendEvent): void {
    if (this.stage === 'cancelled') return;
    if (category === 'startAnimate') this.showConnecting();
    if (category === 'syncTime') this.onTimeSynced();
    if (category === 'pushAddScreen') {
      this.watch = { ...this.watch, ...(pid && { pid }), ...(color && { color }) };
      this.openAddScreen(true);
    }
  }

  /** The watch is connected and has received the current time. */
  private onTimeSynced(): void {
    const { presence, mac } = this;
    // The event has no MAC address. It may be from an attempt that was cancelled too late.
    if (lastConnection.mac && !isSameWatch(mac, lastConnection.mac)) return;
    setUpWatch(presence, mac, this.watch.pid);
    this.manager.refreshConnectState(ConnectState.connected, mac);
    presence.emit(ConnectListerType.boundSuccess, { mac });
    void _openNotification();
  }

  private showConnecting(): void {
    const { presence, mac } = this;
    presence.setCurrentWatch(this.watch);
    // The user may have selected this watch instead of the connected one.
    if (this.trigger !== 'retry') void disconnectOtherWatches(presence, mac);
    this.manager.refreshConnectState(ConnectState.connecting, mac);
  }

  /** Opens the screen that adds the watch. If `isBound` is true, it belongs to the account, but has been reset. */
  private openAddScreen(isBound: boolean): void {
    const { mac, pid, color } = this.watch;
    this.stop();
    this.presence.emit(ConnectListerType.pushAddScreen, { mac, pid, color, isBound });
  }

  private endAfterFailure(): void {
    void _openNotification();
    this.stage = 'ended';
    // If another watch is connected, or this one in spite of the error, the state stays "connected".
    if (this.presence.connectState !== ConnectState.connected)
      this.manager.refreshConnectState(ConnectState.disConnect, this.mac);
  }

  /** Tries again later to connect the user's watch. A newly selected one is given up, with a message. */
  private retryOrGiveUp(message: string): void {
    if (this.isReconnect) {
      this.manager.scheduleRetry();
    } else {
      this.presence.showFailure(message);
      this.manager.returnToLastWatch();
    }
  }
}
