import type { BlueToothEvent, ConnectEvent } from '../../platform/eventPayloads';
import type { NativeFailure } from '../../platform/native/nativeResults';
import { phone } from '../../platform/phone';
import type { BluetoothBlocker } from '../permissions/bluetoothAccess';
import { _openNotification } from '../permissions/notificationPrompt';
import type { AccountWatchStore } from './AccountWatchStore';
import { type AttemptHandlers, type AttemptTrigger, ConnectAttempt } from './ConnectAttempt';
import { disconnectWatch, lastConnection, requestConnectedMacs } from './connectedWatches';
import {
  BindFailType,
  ConnectListerType,
  ConnectState,
  isConnectedEvent,
  isSameWatch,
  PEER_REMOVED,
  type WatchIdentity,
} from './connectTypes';
import type { PresenceCore } from './PresenceCore';
import { RestartableTimer } from './RestartableTimer';
import { disconnectOtherWatches } from './setUpWatch';

const RETRY_DELAY_MS = 8000;
const BLUETOOTH_OFF_CODE = 10;
const BLUETOOTH_ON_CODE = 12;

/** Functions of other classes that the connection needs. */
interface ConnectionCallbacks {
  /** Selects the current watch and connects it. */
  selectWatch(): void;
  /** Loads the list of the user's watches again after a delay. */
  scheduleListRefresh(): void;
  findNearbyWatch(mac: string): Promise<WatchIdentity | undefined>;
  /** Sends the user's data and settings to a newly connected watch. */
  setUpWatch(mac: string, pid: string): void;
}

/**
 * Keeps the current watch connected. While it's disconnected, there is either one attempt to connect it, or a timer for
 * the next attempt. There is neither if the user has disconnected it, if Bluetooth is off or not allowed, and while a
 * watch is being added.
 *
 * A new watch that the user selects becomes the current one when the cloud has confirmed that it belongs to the user.
 */
export class ConnectionManager implements AttemptHandlers {
  /** The latest attempt. It also handles the watch's events after it has ended. */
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
    return this.attempt !== undefined && !this.attempt.hasEnded;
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

  /** Call this when the user no longer wants to use the watch. */
  releaseWatch(mac: string): void {
    if (this.attempt && isSameWatch(mac, this.attempt.watch.mac)) this.stopConnecting();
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
    const { presence, accountWatches, callbacks } = this;
    if (!presence.loginInfo || this.bindingMac) return;
    this.retryTimer.stop();
    this.cancelAttempt();
    // If this attempt fails, the app has to try again.
    presence.isActiveDisConnnect = false;
    const { findNearbyWatch } = callbacks;
    this.attempt = new ConnectAttempt(watch, trigger, presence, accountWatches, findNearbyWatch, this);
    void this.attempt.run();
  }

  private cancelAttempt(): void {
    this.attempt?.cancel();
    this.attempt = undefined;
  }

  /** Cancels the attempt and changes the state from "connecting" to "disconnected". */
  private stopConnecting(): void {
    const mac = this.attempt?.watch.mac ?? '';
    this.cancelAttempt();
    if (this.presence.connectState === ConnectState.connecting) {
      this.refreshConnectState(ConnectState.disConnect, mac);
    }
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
    if (isSameWatch(mac, presence.currentMac)) this.cancelAttempt();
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
      this.cancelAttempt();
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
    this.cancelAttempt();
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
    this.cancelAttempt();
  }

  // Events of the connection attempt

  onBlocked({ watch }: ConnectAttempt, blocker: BluetoothBlocker): void {
    this.cancelAttempt();
    this.presence.reportFailure(watch.mac, blocker);
    this.refreshConnectState(ConnectState.disConnect, watch.mac);
    if (phone.os === 'android' && blocker === 'turnon_bluetooth') disconnectWatch(watch.mac);
  }

  onNotFound(attempt: ConnectAttempt): void {
    this.endFailedAttempt(attempt);
    this.reconnectAfterFailure(attempt, 'find_not_device');
  }

  onOwnerUnknown(attempt: ConnectAttempt): void {
    this.endFailedAttempt(attempt);
    if (attempt.trigger !== 'retry') this.presence.reportFailure(attempt.watch.mac, 'network_error');
    this.reconnectAfterFailure(attempt, 'network_error');
  }

  onConnecting({ watch, trigger }: ConnectAttempt): void {
    this.presence.setCurrentWatch(watch);
    // The user may have selected this watch instead of the connected one.
    if (trigger !== 'retry') void disconnectOtherWatches(this.presence, watch.mac);
    this.refreshConnectState(ConnectState.connecting, watch.mac);
  }

  /** Opens the add screen for the watch. */
  onBindingRequired({ watch }: ConnectAttempt, isBound: boolean): void {
    const { mac, pid, color } = watch;
    if (!isBound && this.presence.currentMac) disconnectWatch(this.presence.currentMac);
    this.stopConnecting();
    this.presence.emit(ConnectListerType.pushAddScreen, { mac, pid, color, isBound });
  }

  onTimeSynced({ watch }: ConnectAttempt): void {
    const { mac, pid } = watch;
    // The event has no MAC address. It may be from an attempt that was cancelled too late.
    if (lastConnection.mac && !isSameWatch(mac, lastConnection.mac)) return;
    this.callbacks.setUpWatch(mac, pid);
    this.refreshConnectState(ConnectState.connected, mac);
    this.presence.emit(ConnectListerType.boundSuccess, { mac });
    void _openNotification();
  }

  onConnected({ watch }: ConnectAttempt): void {
    this.refreshConnectState(ConnectState.connected, watch.mac);
  }

  onRejected(attempt: ConnectAttempt, { code, message }: NativeFailure): void {
    const { mac } = attempt.watch;
    this.presence.log(`connecting ${mac} failed: ${code} ${message}`);
    this.endFailedAttempt(attempt);
    const isPairingRemoved =
      Number.parseInt(code, 10) === BindFailType.peerRemove && message === PEER_REMOVED;
    if (isPairingRemoved) {
      // If the phone reports only now that the connection has ended, don't connect the watch again.
      this.presence.isActiveDisConnnect = true;
      this.presence.reportFailure(mac, PEER_REMOVED);
      if (!attempt.isReconnect) this.returnToLastWatch();
    } else {
      this.scheduleRetry();
    }
  }

  /** Tries again later to connect the user's watch. A newly selected one is given up, with a message. */
  private reconnectAfterFailure({ isReconnect }: ConnectAttempt, message: string): void {
    if (isReconnect) {
      this.scheduleRetry();
    } else {
      this.presence.showFailure(message);
      this.returnToLastWatch();
    }
  }

  private endFailedAttempt(attempt: ConnectAttempt): void {
    void _openNotification();
    attempt.stage = 'ended';
    // If another watch is connected, or this one in spite of the error, the state stays "connected".
    if (this.presence.connectState !== ConnectState.connected) {
      this.refreshConnectState(ConnectState.disConnect, attempt.watch.mac);
    }
  }

  /** Gives up a watch that the user has selected, and connects the one that was connected last. */
  private returnToLastWatch(): void {
    this.presence.currentMac = '';
    this.callbacks.selectWatch();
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
    if (attempt?.stage === 'connecting' && isSameWatch(attempt.watch.mac, mac)) attempt.stage = 'ended';
    this.retryTimer.stop();
    this.callbacks.scheduleListRefresh();
  }
}
