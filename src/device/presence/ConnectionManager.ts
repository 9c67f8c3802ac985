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
const BLUETOOTH_OFF = 10;
const BLUETOOTH_ON = 12;

/** What the connection asks of its neighbours. */
interface ConnectionCallbacks {
  /** Chooses a current watch where there is none, and connects it. */
  selectWatch(): void;
  /** The list of the account's watches may have changed. */
  scheduleListRefresh(): void;
  findNearbyWatch(mac: string): Promise<WatchIdentity | undefined>;
  /** A newly connected watch is told what it has to know. */
  setUpWatch(mac: string, pid: string): void;
}

/**
 * Links the watch that is wanted. Every method with "on" is something that happens, and may change which one that is:
 *
 *   the user or the session names a watch          → this watch
 *   a link comes up while no attempt is under way  → the linked watch
 *   the wanted watch cannot be connected as it is  → the user's own one, if it is another
 *   the user lets go of the wanted watch           → none
 *
 * The rest follows: until the wanted watch is linked, there is one attempt, or one timer that waits for the next.
 * Neither exists while Bluetooth is off or forbidden, or the user adds a watch.
 */
export class ConnectionManager implements AttemptHandlers {
  private targetWatch: WatchIdentity | undefined;
  private currentAttempt: ConnectAttempt | undefined;
  private readonly retryTimer: RestartableTimer;
  private mode: 'normal' | 'binding' | 'signed out' = 'normal';
  /** The MAC address of the watch that the user adds, or has added last. */
  private addedMac = '';
  /** The user knows that the cloud does not answer: the retries need not repeat it. */
  private isNetworkErrorReported = false;

  constructor(
    private readonly presence: PresenceCore,
    private readonly accountWatches: AccountWatchStore,
    private readonly callbacks: ConnectionCallbacks,
  ) {
    this.retryTimer = new RestartableTimer(presence.clock, RETRY_DELAY_MS);
  }

  // The watch and the phone

  /** "ConnectEvent". */
  onConnectEvent(event: ConnectEvent): void {
    const { presence } = this;
    const { mac } = event;
    const isConnected = isConnectedEvent(event);
    const isInUse = isSameWatch(mac, presence.currentMac) || isSameWatch(mac, lastConnection.mac);
    const isExpected = presence.expectedDisconnects.delete(mac.toLowerCase()) && !isInUse;
    presence.log(`the link of ${mac} is ${isConnected ? 'up' : 'down'}`);
    if (isConnected) {
      presence.isActiveDisConnnect = false;
      this.refreshConnectState(ConnectState.connected, mac);
    } else if (!isExpected) {
      this.onDisconnected(mac);
    }
  }

  private onDisconnected(mac: string): void {
    const { presence } = this;
    // Who has picked the linked watch anew has let go of its old link only.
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

  /** "BlueToothEvent": the phone's Bluetooth was switched. */
  onBluetoothEvent({ stateCode, address = '' }: BlueToothEvent): void {
    const { presence } = this;
    presence.log(`Bluetooth: ${stateCode}`);
    if (stateCode === BLUETOOTH_OFF) {
      presence.isBleOpen = false;
      presence.reportFailure('', 'turnon_bluetooth');
      lastConnection.mac = '';
      this.retryTimer.stop();
      this.cancelAttempt();
      this.refreshConnectState(ConnectState.disConnect, address);
    } else if (stateCode === BLUETOOTH_ON) {
      presence.isBleOpen = true;
      this.retryCurrentWatch();
    }
  }

  // The user and the session

  /** A watch of the account is to be connected. */
  reconnect(watch: WatchIdentity, trigger: AttemptTrigger = 'retry'): void {
    if (this.mode === 'signed out') return;
    this.presence.setCurrentWatch(watch);
    this.setTarget(watch);
    this.startAttempt(trigger);
  }

  /** Whatever has kept the current watch away may be put right by now. */
  retryCurrentWatch(trigger?: AttemptTrigger): void {
    const { presence } = this;
    void this.checkIsStartConnect(() => {
      const { currentMac } = presence;
      const canReconnect = currentMac !== '' && !presence.pendingMacs.has(currentMac.toLowerCase());
      if (canReconnect) this.reconnect(presence.getWatchIdentity(currentMac), trigger);
      else this.callbacks.selectWatch();
    });
  }

  /** The user has no use for the watch any more. */
  releaseWatch(mac: string): void {
    if (isSameWatch(mac, this.presence.currentMac)) this.presence.currentMac = '';
    if (!this.isTarget(mac)) return;
    this.abortAttempt();
    this.clearTarget();
  }

  /** The account has the watch no more. */
  onRemovedFromAccount(mac: string): void {
    const { presence } = this;
    if (!this.isTarget(mac) && !isSameWatch(mac, lastConnection.mac)) return;
    presence.log(`${mac} is no longer the user's`);
    this.accountWatches.remove(mac);
    this.releaseWatch(mac);
    if (isSameWatch(mac, lastConnection.mac)) {
      lastConnection.mac = '';
      presence.expectedDisconnects.add(mac.toLowerCase());
      disconnectWatch(mac);
      this.refreshConnectState(ConnectState.disConnect, mac);
    }
    this.callbacks.selectWatch();
  }

  /** The network is back, or the user: whose the watch in use is may be known anew. */
  verifyOwner(): void {
    this.accountWatches.resetOwnerCheck();
    // The cloud is being asked about a watch that was picked just now: the account need not have it.
    const isNewWatch = this.isConnecting && !this.currentAttempt?.isReconnect;
    if (this.targetWatch && !isNewWatch) void this.accountWatches.verifyOwner(this.targetWatch.mac);
  }

  /** The user picked a watch, found by a scan or named by its code. */
  onWatchSelected(watch: WatchIdentity, isFromScan: boolean): void {
    if (this.mode !== 'normal') return;
    this.setTarget(watch);
    this.startAttempt(isFromScan ? 'scan' : 'qrCode');
  }

  onBindingStarted(mac: string): void {
    if (this.mode === 'signed out') return;
    this.mode = 'binding';
    this.addedMac = mac;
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
    this.mode = 'signed out';
    lastConnection.mac = '';
    this.clearTarget();
  }

  // The attempt

  onBlocked({ watch }: ConnectAttempt, blocker: BluetoothBlocker): void {
    this.cancelAttempt();
    this.presence.reportFailure(watch.mac, blocker);
    this.refreshConnectState(ConnectState.disConnect, watch.mac);
    if (phone.os === 'android' && blocker === 'turnon_bluetooth') disconnectWatch(watch.mac);
  }

  onNotFound({ watch, isReconnect }: ConnectAttempt): void {
    this.endFailedAttempt(watch);
    if (!isReconnect) this.presence.showFailure('find_not_device');
    // The user's own one may come back, also after its code was shown.
    if (isReconnect || isSameWatch(watch.mac, this.presence.currentMac)) this.scheduleRetry();
    else this.abandonWatch(watch);
  }

  onOwnerUnknown({ watch, isReconnect }: ConnectAttempt): void {
    this.endFailedAttempt(watch);
    if (!this.isNetworkErrorReported) this.presence.reportFailure(watch.mac, 'network_error');
    this.isNetworkErrorReported = true;
    if (!isReconnect) this.presence.showFailure('network_error');
    if (isReconnect || this.accountWatches.has(watch.mac)) this.scheduleRetry();
    else this.abandonWatch(watch);
  }

  onConnecting({ watch, isReconnect }: ConnectAttempt): void {
    this.isNetworkErrorReported = false;
    // The user has chosen it over the one that is linked.
    if (!isReconnect) void disconnectOtherWatches(this.presence, watch.mac);
    this.refreshConnectState(ConnectState.connecting, watch.mac);
  }

  /** The add screen takes over. */
  onBindingRequired({ watch }: ConnectAttempt, isBound: boolean): void {
    const { mac, pid, color } = watch;
    if (!isBound && this.presence.currentMac) disconnectWatch(this.presence.currentMac);
    this.abortAttempt();
    this.resetTarget(watch);
    this.presence.emit(ConnectListerType.pushAddScreen, { mac, pid, color, isBound });
  }

  onTimeSynced({ watch }: ConnectAttempt): void {
    const { mac, pid } = watch;
    // Steps don't say whose they are: this one may come from an attempt that was cancelled too late.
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
    this.presence.log(`${watch.mac} was not connected: ${code} ${message}`);
    this.endFailedAttempt(watch);
    if (Number.parseInt(code, 10) === BindFailType.peerRemove && message === PEER_REMOVED) {
      this.presence.reportFailure(watch.mac, PEER_REMOVED);
      if (!isSameWatch(watch.mac, this.presence.currentMac)) this.presence.showFailure(PEER_REMOVED);
      this.abandonWatch(watch);
    } else {
      this.scheduleRetry();
    }
  }

  // What the events above are made of

  /** Everybody who shows the connection hears of every change here. */
  refreshConnectState(deviceState: ConnectState, mac: string): void {
    const { presence } = this;
    presence.connectState = deviceState;
    if (deviceState === ConnectState.connected) {
      // The model goes with the watch.
      if (!isSameWatch(mac, presence.currentMac)) presence.setCurrentWatch(presence.getWatchIdentity(mac));
      presence.currentMac = mac;
      this.markAsConnected(mac);
      this.callbacks.scheduleListRefresh();
    }
    presence.emit(ConnectListerType.deviceConnectState, { mac, deviceState });
  }

  /** Lets an automatic attempt go on only where nothing is linked or on its way. */
  async checkIsStartConnect(startConnecting: () => void): Promise<void> {
    const { presence } = this;
    const isSameSession = presence.createSessionCheck();
    const isAnyConnected = await withTimeout(
      DEFAULT_TIMEOUT_MS,
      Iot.devicesManager.isDeviceConnecting(),
    ).catch(() => undefined);
    const [connectedMac] = isAnyConnected === false ? [] : await getConnectedMacs();
    if (this.isConnecting || this.mode === 'signed out' || !isSameSession()) return;
    // A failed attempt at another watch may have hidden this one.
    if (connectedMac) this.refreshConnectState(ConnectState.connected, connectedMac);
    else if (presence.connectState !== ConnectState.disConnect) return;
    else if (isAnyConnected === false) startConnecting();
    else if (isAnyConnected === undefined && this.mode === 'normal' && presence.isBleOpen) {
      this.retryTimer.start(() => void this.checkIsStartConnect(startConnecting));
    }
  }

  /** The next attempt waits its full time anew. */
  postponeRetry(): void {
    this.retryTimer.restart();
  }

  /** Without a network at the start, nobody knows yet which watch to connect. */
  scheduleSelection(selectWatch: () => void): void {
    this.retryTimer.start(selectWatch);
  }

  /** A watch that still waits for its turn will not be connected. */
  cancelPendingStart(): void {
    if (!this.currentAttempt?.cancelPendingStart()) return;
    this.abortAttempt();
    this.clearTarget();
  }

  /** A watch is being added or connected. */
  get isAddingOrConnecting(): boolean {
    return this.mode === 'binding' || this.isConnecting;
  }

  /** While the user adds a watch, he can want another one, to which he comes back when that fails. */
  canConnect(mac: string): boolean {
    return !this.isConnecting && !(this.mode === 'binding' && isSameWatch(mac, this.addedMac));
  }

  private get isConnecting(): boolean {
    return this.currentAttempt !== undefined && this.currentAttempt.stage !== 'connected';
  }

  // The wanted watch

  private isTarget(mac: string): boolean {
    return this.targetWatch !== undefined && isSameWatch(mac, this.targetWatch.mac);
  }

  private setTarget(watch: WatchIdentity): void {
    this.targetWatch = watch;
    this.isNetworkErrorReported = false;
  }

  /** The current watch stays the user's own one until another is linked. */
  private resetTarget(failedWatch: WatchIdentity): void {
    const { accountDeviceLists, currentMac } = this.presence;
    const currentWatch = accountDeviceLists.find(({ mac }) => isSameWatch(mac, currentMac));
    this.targetWatch =
      currentWatch && !isSameWatch(currentWatch.mac, failedWatch.mac) ? currentWatch : undefined;
  }

  private abandonWatch(watch: WatchIdentity): void {
    this.resetTarget(watch);
    this.resumeConnecting();
  }

  private clearTarget(): void {
    this.targetWatch = undefined;
    this.retryTimer.stop();
    this.cancelAttempt();
  }

  /** A watch that is still on its way will take the place of this one. */
  private markAsConnected(mac: string): void {
    const { currentAttempt } = this;
    lastConnection.mac = mac;
    if (currentAttempt?.stage === 'connecting' && isSameWatch(currentAttempt.watch.mac, mac))
      currentAttempt.stage = 'connected';
    if (this.isAddingOrConnecting) return;
    this.retryTimer.stop();
    this.targetWatch = this.presence.getWatchIdentity(mac);
  }

  // The way to it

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
      // Without a network at the start, nobody knows yet which watches the account has.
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
    // Another watch may be connected, or this one after all.
    if (this.presence.connectState !== ConnectState.connected) {
      this.refreshConnectState(ConnectState.disConnect, mac);
    }
  }

  private cancelAttempt(): void {
    this.currentAttempt?.cancel();
    this.currentAttempt = undefined;
  }

  /** Ends an attempt that brings no link. */
  private abortAttempt(): void {
    const mac = this.currentAttempt?.watch.mac ?? '';
    this.cancelAttempt();
    if (this.presence.connectState === ConnectState.connecting) {
      this.refreshConnectState(ConnectState.disConnect, mac);
    }
  }
}
