import type { BlueToothEvent, ConnectEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import type { NativeFailure } from '../../platform/native/nativeResults';
import { phone } from '../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import type { BluetoothBlocker } from '../permissions/bluetoothAccess';
import { _openNotification } from '../permissions/notificationPrompt';
import type { AccountWatchStore } from './AccountWatchStore';
import { type AttemptHandlers, type AttemptTrigger, ConnectAttempt } from './ConnectAttempt';
import { disconnectWatch, getConnectedMacs, lastConnection } from './connectedWatches';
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
 * Keeps the target watch connected. The methods that start with "on" handle events, which can change the target:
 *
 *   the user or the app selects a watch              → this watch
 *   a watch connects while no attempt is running     → the connected watch
 *   the target watch can't be connected              → the user's current watch, if it's another one
 *   the user stops using the target watch            → none
 *
 * Until the target watch is connected, there is either one attempt, or one timer for the next attempt. There is neither
 * while Bluetooth is off or not allowed, or while the user is adding a watch.
 */
export class ConnectionManager implements AttemptHandlers {
  private targetWatch: WatchIdentity | undefined;
  private currentAttempt: ConnectAttempt | undefined;
  private readonly retryTimer: RestartableTimer;
  private mode: 'normal' | 'binding' | 'logged out' = 'normal';
  /** MAC address of the watch that is being added, or was added last. */
  private bindingMac = '';

  constructor(
    private readonly presence: PresenceCore,
    private readonly accountWatches: AccountWatchStore,
    private readonly callbacks: ConnectionCallbacks,
  ) {
    this.retryTimer = new RestartableTimer(presence.clock, RETRY_DELAY_MS);
  }

  // Events of the watch and the phone

  /** Handles a "ConnectEvent". */
  onConnectEvent(event: ConnectEvent): void {
    const { presence } = this;
    const { mac } = event;
    const isConnected = isConnectedEvent(event);
    const isInUse = isSameWatch(mac, presence.currentMac) || isSameWatch(mac, lastConnection.mac);
    const isExpectedDisconnect = presence.expectedDisconnects.delete(mac.toLowerCase()) && !isInUse;
    presence.log(`${mac} was ${isConnected ? 'connected' : 'disconnected'}`);
    if (isConnected) {
      presence.isActiveDisConnnect = false;
      this.refreshConnectState(ConnectState.connected, mac);
    } else if (!isExpectedDisconnect) {
      this.onDisconnected(mac);
    }
  }

  private onDisconnected(mac: string): void {
    const { presence } = this;
    // If the user has selected the connected watch again, only its previous connection has ended.
    const isReconnecting = this.isConnecting && isSameWatch(mac, lastConnection.mac);
    const isDisconnectedByUser = presence.isActiveDisConnnect && !isReconnecting;
    presence.isActiveDisConnnect = false;
    if (isSameWatch(mac, lastConnection.mac)) lastConnection.mac = '';
    if (this.isTarget(mac)) {
      if (isDisconnectedByUser) this.clearTarget();
      else if (!this.isConnecting) this.cancelAttempt();
    }
    this.refreshConnectState(ConnectState.disConnect, mac);
    if (!this.isConnecting) this.scheduleRetry();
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
      this.retryCurrentWatch();
    }
  }

  // Events of the user and the session

  /** Connects one of the user's watches. */
  reconnect(watch: WatchIdentity, trigger: AttemptTrigger = 'retry'): void {
    if (this.mode === 'logged out') return;
    this.presence.setCurrentWatch(watch);
    this.targetWatch = watch;
    this.startAttempt(trigger);
  }

  /** Tries to connect the current watch again, because the reason for the last failure may no longer exist. */
  retryCurrentWatch(trigger?: AttemptTrigger): void {
    const { presence } = this;
    void this.checkIsStartConnect(() => {
      const { currentMac } = presence;
      const canReconnect = currentMac !== '' && !this.accountWatches.isRemoved(currentMac);
      if (canReconnect) this.reconnect(presence.getWatchIdentity(currentMac), trigger);
      else this.callbacks.selectWatch();
    });
  }

  /** Call this when the user no longer wants to use the watch. */
  releaseWatch(mac: string): void {
    if (isSameWatch(mac, this.presence.currentMac)) this.presence.currentMac = '';
    if (!this.isTarget(mac)) return;
    this.stopConnecting();
    this.clearTarget();
  }

  /** Disconnects a watch that no longer belongs to the account, and selects another one. */
  onRemovedFromAccount(mac: string): void {
    const { presence } = this;
    presence.log(`${mac} no longer belongs to the user`);
    this.accountWatches.remove(mac);
    this.releaseWatch(mac);
    lastConnection.mac = '';
    presence.expectedDisconnects.add(mac.toLowerCase());
    disconnectWatch(mac);
    this.refreshConnectState(ConnectState.disConnect, mac);
    this.callbacks.selectWatch();
  }

  /** Connects a watch that the user has selected, from a scan or by its QR code. */
  onWatchSelected(watch: WatchIdentity, isFromScan: boolean): void {
    if (this.mode !== 'normal') return;
    this.accountWatches.allowWatch(watch.mac);
    this.targetWatch = watch;
    this.startAttempt(isFromScan ? 'scan' : 'qrCode');
  }

  onBindingStarted(mac: string): void {
    if (this.mode === 'logged out') return;
    this.mode = 'binding';
    this.bindingMac = mac;
    this.retryTimer.stop();
    this.cancelAttempt();
  }

  onBindingEnded(isBound: boolean): void {
    if (this.mode !== 'binding') return;
    this.mode = 'normal';
    if (isBound) return;
    this.presence.connectState = ConnectState.disConnect;
    this.resumeConnecting();
  }

  onLogin(): void {
    this.mode = 'normal';
  }

  onLogout(): void {
    this.mode = 'logged out';
    lastConnection.mac = '';
    this.clearTarget();
  }

  // Events of the connection attempt

  onBlocked({ watch }: ConnectAttempt, blocker: BluetoothBlocker): void {
    this.cancelAttempt();
    this.presence.reportFailure(watch.mac, blocker);
    this.refreshConnectState(ConnectState.disConnect, watch.mac);
    if (phone.os === 'android' && blocker === 'turnon_bluetooth') disconnectWatch(watch.mac);
  }

  onNotFound({ watch, isReconnect }: ConnectAttempt): void {
    this.endFailedAttempt(watch);
    if (!isReconnect) this.presence.showFailure('find_not_device');
    // Keep trying to connect the user's current watch, even if its QR code was scanned.
    if (isReconnect || isSameWatch(watch.mac, this.presence.currentMac)) this.scheduleRetry();
    else this.returnToCurrentWatch(watch);
  }

  onOwnerUnknown({ watch, trigger, isReconnect }: ConnectAttempt): void {
    this.endFailedAttempt(watch);
    if (trigger !== 'retry') this.presence.reportFailure(watch.mac, 'network_error');
    if (!isReconnect) this.presence.showFailure('network_error');
    if (isReconnect || this.accountWatches.has(watch.mac)) this.scheduleRetry();
    else this.returnToCurrentWatch(watch);
  }

  onConnecting({ watch, isReconnect }: ConnectAttempt): void {
    // The user has selected this watch instead of the connected one.
    if (!isReconnect) void disconnectOtherWatches(this.presence, watch.mac);
    this.refreshConnectState(ConnectState.connecting, watch.mac);
  }

  /** Opens the add screen for the watch. */
  onBindingRequired({ watch }: ConnectAttempt, isBound: boolean): void {
    const { mac, pid, color } = watch;
    if (!isBound && this.presence.currentMac) disconnectWatch(this.presence.currentMac);
    this.stopConnecting();
    this.resetTargetToCurrent(watch);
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

  onRejected({ watch }: ConnectAttempt, { code, message }: NativeFailure): void {
    this.presence.log(`connecting ${watch.mac} failed: ${code} ${message}`);
    this.endFailedAttempt(watch);
    if (Number.parseInt(code, 10) === BindFailType.peerRemove && message === PEER_REMOVED) {
      this.presence.reportFailure(watch.mac, PEER_REMOVED);
      if (!isSameWatch(watch.mac, this.presence.currentMac)) this.presence.showFailure(PEER_REMOVED);
      this.returnToCurrentWatch(watch);
    } else {
      this.scheduleRetry();
    }
  }

  // State of the connection

  /** Changes the state of the connection. All screens that show it are notified. */
  refreshConnectState(deviceState: ConnectState, mac: string): void {
    const { presence } = this;
    // A slow phone may still connect a watch that the user has removed, until it's told to remove it, too.
    if (deviceState === ConnectState.connected && this.accountWatches.isRemoved(mac)) return;
    presence.connectState = deviceState;
    if (deviceState === ConnectState.connected) {
      // The watch may be another model, so update that, too.
      if (!isSameWatch(mac, presence.currentMac)) presence.setCurrentWatch(presence.getWatchIdentity(mac));
      presence.currentMac = mac;
      this.markAsConnected(mac);
      this.callbacks.scheduleListRefresh();
    }
    presence.emit(ConnectListerType.deviceConnectState, { mac, deviceState });
  }

  /**
   * Calls `startConnecting` unless a watch is connected or an attempt is running. If the phone doesn't respond, checks
   * this again later.
   */
  async checkIsStartConnect(startConnecting: () => void): Promise<void> {
    const { presence } = this;
    const isSameSession = presence.createSessionCheck();
    const isAnyConnected = await withTimeout(
      DEFAULT_TIMEOUT_MS,
      Iot.devicesManager.isDeviceConnecting(),
    ).catch(() => undefined);
    const [connectedMac] = isAnyConnected === false ? [] : await getConnectedMacs();
    if (this.isConnecting || this.mode === 'logged out' || !isSameSession()) return;
    // After a failed attempt with another watch, the state may be "disconnected" although this watch is connected.
    if (connectedMac) {
      this.refreshConnectState(ConnectState.connected, connectedMac);
      return;
    }
    if (presence.connectState !== ConnectState.disConnect) return;
    const hasPhoneResponded = isAnyConnected !== undefined;
    if (isAnyConnected === false) startConnecting();
    else if (!hasPhoneResponded && this.mode === 'normal' && presence.isBleOpen)
      this.retryTimer.start(() => void this.checkIsStartConnect(startConnecting));
  }

  /** Restarts the delay before the next attempt. */
  postponeRetry(): void {
    this.retryTimer.restart();
  }

  /**
   * Schedules the selection of a watch. This is needed if the app was started without a network, because the user's
   * watches aren't known then.
   */
  scheduleSelection(selectWatch: () => void): void {
    this.retryTimer.start(selectWatch);
  }

  /** Cancels an attempt that hasn't started to connect yet. */
  cancelPendingStart(): void {
    if (!this.currentAttempt?.cancelPendingStart()) return;
    this.stopConnecting();
    this.clearTarget();
  }

  /** Whether a watch is being added or connected. */
  get isAddingOrConnecting(): boolean {
    return this.mode === 'binding' || this.isConnecting;
  }

  /**
   * Whether the given watch may be connected or selected now. While one watch is being added, another one can be
   * selected. It is connected if adding fails.
   */
  canConnect(mac: string): boolean {
    return !this.isConnecting && !this.isAdding(mac);
  }

  /** Whether the add screen is open for the given watch. */
  private isAdding(mac: string): boolean {
    return this.mode === 'binding' && isSameWatch(mac, this.bindingMac);
  }

  /** Whether the given watch is being added or connected. */
  isBusyWith(mac: string): boolean {
    return this.isAdding(mac) || (this.isConnecting && this.isTarget(mac));
  }

  private get isConnecting(): boolean {
    return this.currentAttempt !== undefined && this.currentAttempt.stage !== 'connected';
  }

  /** MAC address of the user's watch that is being connected, or undefined. */
  get reconnectingMac(): string | undefined {
    return this.isConnecting && this.currentAttempt?.isReconnect ? this.currentAttempt.watch.mac : undefined;
  }

  // The watch to connect

  private isTarget(mac: string): boolean {
    return this.targetWatch !== undefined && isSameWatch(mac, this.targetWatch.mac);
  }

  /** Sets the watch to connect back to the current one, which stays the same until another watch is connected. */
  private resetTargetToCurrent(failedWatch: WatchIdentity): void {
    const { accountDeviceLists, currentMac } = this.presence;
    const currentWatch = accountDeviceLists.find(({ mac }) => isSameWatch(mac, currentMac));
    this.targetWatch =
      currentWatch && !isSameWatch(currentWatch.mac, failedWatch.mac) ? currentWatch : undefined;
  }

  /** Gives up a watch that can't be connected, and connects the current watch again. */
  private returnToCurrentWatch(failedWatch: WatchIdentity): void {
    this.resetTargetToCurrent(failedWatch);
    this.resumeConnecting();
  }

  private clearTarget(): void {
    this.targetWatch = undefined;
    this.retryTimer.stop();
    this.cancelAttempt();
  }

  /**
   * Saves that the watch is connected, and makes it the target. While another watch is being added or connected, the
   * target stays the same, because that watch will replace this one.
   */
  private markAsConnected(mac: string): void {
    const { currentAttempt } = this;
    lastConnection.mac = mac;
    if (currentAttempt?.stage === 'connecting' && isSameWatch(currentAttempt.watch.mac, mac))
      currentAttempt.stage = 'connected';
    if (this.isAddingOrConnecting) return;
    this.retryTimer.stop();
    this.targetWatch = this.presence.getWatchIdentity(mac);
  }

  // Attempts and retries

  private startAttempt(trigger: AttemptTrigger): void {
    if (!this.targetWatch || this.mode !== 'normal') return;
    this.retryTimer.stop();
    this.cancelAttempt();
    const { presence, accountWatches, callbacks } = this;
    this.currentAttempt = new ConnectAttempt(
      this.targetWatch,
      trigger,
      presence,
      accountWatches,
      callbacks.findNearbyWatch,
      this,
    );
    void this.currentAttempt.run();
  }

  private resumeConnecting(): void {
    void this.checkIsStartConnect(() => {
      // If the app was started without a network, the user's watches may not be known yet.
      if (this.targetWatch || this.presence.isWatchListLoaded) this.startAttempt('retry');
      else this.callbacks.selectWatch();
    });
  }

  private scheduleRetry(): void {
    if (this.targetWatch && this.mode === 'normal' && this.presence.isBleOpen)
      this.retryTimer.start(() => this.resumeConnecting());
  }

  private endFailedAttempt({ mac }: WatchIdentity): void {
    void _openNotification();
    this.currentAttempt = undefined;
    // If another watch is connected, or this one in spite of the error, the state stays "connected".
    if (this.presence.connectState !== ConnectState.connected) {
      this.refreshConnectState(ConnectState.disConnect, mac);
    }
  }

  private cancelAttempt(): void {
    this.currentAttempt?.cancel();
    this.currentAttempt = undefined;
  }

  /** Cancels the attempt and changes the state from "connecting" to "disconnected". */
  private stopConnecting(): void {
    const mac = this.currentAttempt?.watch.mac ?? '';
    this.cancelAttempt();
    if (this.presence.connectState === ConnectState.connecting) {
      this.refreshConnectState(ConnectState.disConnect, mac);
    }
  }
}
