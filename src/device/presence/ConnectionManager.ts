import type { BlueToothEvent, ConnectEvent } from '../../platform/eventPayloads';
import type { AccountWatchStore } from './AccountWatchStore';
import { type AttemptTrigger, ConnectAttempt } from './ConnectAttempt';
import { disconnectWatch, lastConnection, requestConnectedMacs } from './connectedWatches';
import {
  ConnectListerType,
  ConnectState,
  isConnectedEvent,
  isSameWatch,
  type WatchIdentity,
} from './connectTypes';
import type { PresenceCore } from './PresenceCore';
import { RestartableTimer } from './RestartableTimer';

const RETRY_DELAY_MS = 8000;
const BLUETOOTH_OFF_CODE = 10;
const BLUETOOTH_ON_CODE = 12;

/** Functions of other classes that the connection needs. */
interface ConnectionCallbacks {
  /** Selects the current watch and connects it. */
  selectWatch(): void;
  /** Loads the list of the user's watches again after a delay. */
  scheduleListRefresh(): void;
  /** Searches for a watch by Bluetooth. Returns undefined if it isn't found. */
  findNearbyWatch(mac: string): Promise<WatchIdentity | undefined>;
}

/**
 * Keeps the current watch connected. While it's disconnected, there is either one attempt to connect it, or a timer for
 * the next attempt. There is neither if the user has disconnected it, if Bluetooth is off or not allowed, and while a
 * watch is being added.
 *
 * A new watch that the user selects becomes the current one when the cloud has confirmed that it belongs to the user.
 */
export class ConnectionManager {
  /** The latest attempt. After it has ended, it still handles the watch's events. */
  private attempt: ConnectAttempt | undefined;
  private readonly retryTimer: RestartableTimer;
  /** MAC address of the watch that is being added. No other watch is connected in the meantime. */
  private bindingMac: string | undefined;

  constructor(
    private readonly presence: PresenceCore,
    private readonly accountWatches: AccountWatchStore,
    private readonly callbacks: ConnectionCallbacks,
  ) {
    this.retryTimer = new RestartableTimer(presence.clock, RETRY_DELAY_MS);
  }

  private get isConnecting(): boolean {
    return this.attempt?.isRunning ?? false;
  }

  /** Whether a watch is being added or connected. */
  get isAddingOrConnecting(): boolean {
    return this.bindingMac !== undefined || this.isConnecting;
  }

  // Connecting

  /** Makes one of the user's watches the current one, and connects it. */
  connect(watch: WatchIdentity, trigger: AttemptTrigger = 'retry'): void {
    // A slow phone may have responded only after the user has logged out or removed the watch.
    if (!this.presence.loginInfo || this.accountWatches.isRemoved(watch.mac)) return;
    this.presence.setCurrentWatch(watch);
    this.startAttempt(watch, trigger);
  }

  /** Connects the current watch unless a watch is connected. If there is no current watch, selects one. */
  connectCurrentWatch(trigger?: AttemptTrigger): void {
    void this.checkIsStartConnect(() => {
      const { currentWatch } = this.presence;
      if (currentWatch.mac) this.connect(currentWatch, trigger);
      else this.callbacks.selectWatch();
    });
  }

  /** Connects a watch that the user has selected, from a scan or by its QR code. It may belong to nobody yet. */
  connectSelectedWatch(watch: WatchIdentity, isFromScan: boolean): void {
    this.accountWatches.allowWatch(watch.mac);
    this.startAttempt(watch, isFromScan ? 'scan' : 'qrCode');
  }

  /** Tries to connect the current watch after a delay. */
  scheduleRetry(): void {
    const { loginInfo, isBleOpen } = this.presence;
    if (loginInfo && isBleOpen && !this.bindingMac) this.retryTimer.start(() => this.connectCurrentWatch());
  }

  /** Gives up a watch that the user has selected, and connects the one that was connected last. */
  returnToLastWatch(): void {
    this.presence.currentMac = '';
    this.callbacks.selectWatch();
  }

  /** Call this when the user no longer wants to use the watch. */
  releaseWatch(mac: string): void {
    if (this.attempt && isSameWatch(mac, this.attempt.mac)) this.attempt.stop();
    if (!isSameWatch(mac, this.presence.currentMac)) return;
    this.presence.currentMac = '';
    lastConnection.mac = '';
    this.retryTimer.stop();
    this.refreshConnectState(ConnectState.disConnect, mac);
  }

  /**
   * Calls `startConnecting` unless a watch is connected or an attempt is running. If the phone doesn't respond, tries
   * again later.
   */
  private async checkIsStartConnect(startConnecting: () => void): Promise<void> {
    const isSameSession = this.presence.createSessionCheck();
    const connectedMacs = await requestConnectedMacs().catch(() => undefined);
    if (this.isConnecting || !isSameSession()) return;
    const [connectedMac] = connectedMacs ?? [];
    if (connectedMac) this.refreshConnectState(ConnectState.connected, connectedMac);
    else if (connectedMacs) startConnecting();
    else this.scheduleRetry();
  }

  private startAttempt(watch: WatchIdentity, trigger: AttemptTrigger): void {
    const { presence, accountWatches } = this;
    const { loginInfo } = presence;
    const { findNearbyWatch } = this.callbacks;
    if (!loginInfo || this.bindingMac) return;
    this.retryTimer.stop();
    this.attempt?.cancel();
    // If this attempt fails, the app has to try again.
    presence.isActiveDisConnnect = false;
    this.attempt = new ConnectAttempt(watch, trigger, this, presence, accountWatches, findNearbyWatch);
    void this.attempt.run(loginInfo);
  }

  // Events of the phone, the session and the add screen

  /** Handles a "ConnectEvent". */
  onConnectEvent(event: ConnectEvent): void {
    const { presence } = this;
    const { mac } = event;
    const isConnected = isConnectedEvent(event);
    presence.log(`${mac} was ${isConnected ? 'connected' : 'disconnected'}`);
    if (isConnected) {
      this.refreshConnectState(ConnectState.connected, mac);
      return;
    }
    const isExpected = presence.expectedDisconnects.delete(mac.toLowerCase());
    // A slow phone may disconnect a watch only after it has become the current one again.
    if (!isExpected || isSameWatch(mac, presence.currentMac)) this.onDisconnected(mac);
  }

  private onDisconnected(mac: string): void {
    const { presence } = this;
    const isDisconnectedByUser = presence.isActiveDisConnnect;
    presence.isActiveDisConnnect = false;
    if (isSameWatch(mac, lastConnection.mac)) lastConnection.mac = '';
    this.refreshConnectState(ConnectState.disConnect, mac);
    // The next watch is already being connected, or the same one again.
    if (this.isConnecting) return;
    if (isSameWatch(mac, presence.currentMac)) this.attempt?.cancel();
    if (isDisconnectedByUser) this.retryTimer.stop();
    else this.scheduleRetry();
  }

  /** Handles a "BlueToothEvent", which reports that Bluetooth has been turned on or off. */
  onBluetoothEvent({ stateCode, address = '' }: BlueToothEvent): void {
    const { presence } = this;
    presence.log(`Bluetooth: ${stateCode}`);
    if (stateCode === BLUETOOTH_OFF_CODE) {
      presence.isBleOpen = false;
      presence.reportFailure('', 'turnon_bluetooth');
      lastConnection.mac = '';
      this.retryTimer.stop();
      this.attempt?.cancel();
      this.refreshConnectState(ConnectState.disConnect, address);
    } else if (stateCode === BLUETOOTH_ON_CODE) {
      presence.isBleOpen = true;
      this.connectCurrentWatch();
    }
  }

  /** Disconnects a watch that no longer belongs to the account, and selects another one. */
  onRemovedFromAccount(mac: string): void {
    const { presence } = this;
    presence.log(`${mac} no longer belongs to the user`);
    this.accountWatches.remove(mac);
    this.releaseWatch(mac);
    presence.expectedDisconnects.add(mac.toLowerCase());
    disconnectWatch(mac);
    this.callbacks.selectWatch();
  }

  onBindingStarted(mac: string): void {
    this.bindingMac = mac;
    this.retryTimer.stop();
    this.attempt?.cancel();
  }

  /** If adding a new watch has failed, connects the current one again. */
  onBindingEnded(isBound: boolean): void {
    const { presence, bindingMac } = this;
    if (!bindingMac) return;
    this.bindingMac = undefined;
    if (isBound) return;
    presence.connectState = ConnectState.disConnect;
    void this.checkIsStartConnect(() => {
      const { currentWatch } = presence;
      // If the current watch was reset, connecting it would open the add screen again.
      if (currentWatch.mac && !isSameWatch(currentWatch.mac, bindingMac)) this.connect(currentWatch);
    });
  }

  onLogout(): void {
    lastConnection.mac = '';
    this.bindingMac = undefined;
    this.retryTimer.stop();
    this.attempt?.cancel();
  }

  // State of the connection

  /** Changes the state of the connection. All screens that show it are notified. */
  refreshConnectState(deviceState: ConnectState, mac: string): void {
    const isConnected = deviceState === ConnectState.connected;
    // A slow phone may still connect a watch that the user has just removed from the account.
    if (isConnected && this.accountWatches.isRemoved(mac)) return;
    this.presence.connectState = deviceState;
    if (isConnected) this.markAsConnected(mac);
    this.presence.emit(ConnectListerType.deviceConnectState, { mac, deviceState });
  }

  /** Makes the connected watch the current one. */
  private markAsConnected(mac: string): void {
    const { presence, attempt } = this;
    // The watch may be another model, so update that, too.
    if (!isSameWatch(mac, presence.currentMac)) presence.setCurrentWatch(presence.getWatchIdentity(mac));
    presence.currentMac = mac;
    lastConnection.mac = mac;
    // The next disconnect is neither caused by the user nor by the app.
    presence.isActiveDisConnnect = false;
    presence.expectedDisconnects.delete(mac.toLowerCase());
    if (attempt && isSameWatch(attempt.mac, mac)) attempt.onConnected();
    this.retryTimer.stop();
    this.callbacks.scheduleListRefresh();
  }
}
