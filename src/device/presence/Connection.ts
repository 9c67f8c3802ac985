import type { BlueToothEvent, ConnectEvent } from '../../platform/eventPayloads';
import type { NativeFailure } from '../../platform/native/conventions';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import type { Obstacle } from '../permissions/bluetoothPermission';
import { _openNotification } from '../permissions/notificationPrompt';
import { type AttemptEvents, ConnectAttempt } from './ConnectAttempt';
import {
  BindFailType,
  ConnectListerType,
  ConnectState,
  isSameWatch,
  PEER_REMOVED,
  type WatchIdentity,
} from './connectTypes';
import { drop, linkedWatches } from './links';
import type { PresenceCore } from './PresenceCore';
import { TimerSlot } from './TimerSlot';

const RETRY_MS = 8000;
const ADAPTER_OFF = 10;
const ADAPTER_ON = 12;

/** What the connection asks of its neighbours. */
interface Neighbours {
  /** Chooses a current watch where there is none, and connects it. */
  choose(): void;
  /** The list of the account's watches may have changed. */
  refreshLater(): void;
  search(mac: string): Promise<WatchIdentity | undefined>;
  /** A newly connected watch is told what it has to know. */
  provision(mac: string, pid: string): void;
}

/**
 * The link to the current watch. Every method with "on" is something that happens; together they make these
 * changes:
 *
 *   disConnect → connecting   an attempt has found that the watch is the account's own
 *   any state  → connected    a link is up
 *   any state  → disConnect   the link is down, the attempt failed, Bluetooth is off, the session is over
 *
 * There is one attempt at a time; a new one cancels the one before. When the link breaks or an attempt fails, one
 * timer waits for the next. None follows a disconnect that the user asked for, while Bluetooth is off, or when the
 * watch has removed its pairing. While the user adds a watch, the others are held back.
 */
export class Connection implements AttemptEvents {
  private attempt: ConnectAttempt | undefined;
  private readonly retry: TimerSlot;
  /** The watch that the retry timer is for. */
  private retried: WatchIdentity | undefined;
  private isBinding = false;
  /** Nobody is signed in any more. What a screen still asks for comes too late. */
  private isOver = false;
  /** The user's own watch. Has its turn again when the one that he adds comes to nothing. */
  private heldBack: WatchIdentity | undefined;
  /** The watch that the user has picked since they let go of a link. That link's end is still to come. */
  private next: WatchIdentity | undefined;
  /** The user knows that the cloud does not answer: the retries need not repeat it. */
  private isSilenceTold = false;

  constructor(
    private readonly presence: PresenceCore,
    private readonly neighbours: Neighbours,
  ) {
    this.retry = new TimerSlot(presence.clock, RETRY_MS);
  }

  // The watch and the phone

  /** "ConnectEvent". */
  onLink({ mac, connected }: ConnectEvent): void {
    const { presence } = this;
    const isUp = Boolean(connected) && connected !== 'false';
    const isSurplus = presence.surplus.delete(mac.toLowerCase()) && !isSameWatch(mac, presence.currentMac);
    presence.log(`the link of ${mac} is ${isUp ? 'up' : 'down'}`);
    if (isUp) {
      presence.isActiveDisConnnect = false;
      this.next = undefined;
      this.refreshConnectState(ConnectState.connected, mac);
    } else if (!isSurplus) {
      this.onLinkDown(mac);
    }
  }

  private onLinkDown(mac: string): void {
    const { presence, attempt, next } = this;
    const isFinal = presence.isActiveDisConnnect && !next;
    presence.isActiveDisConnnect = false;
    this.next = undefined;
    const isOwnEnd = isFinal || attempt?.stage === 'linked';
    if (attempt && isOwnEnd && isSameWatch(attempt.watch.mac, mac)) this.cancelAttempt();
    this.refreshConnectState(ConnectState.disConnect, mac);
    const lost = isSameWatch(mac, presence.currentMac) ? presence.identityOf(mac) : undefined;
    const wanted = next ?? lost;
    if (isFinal) this.stopRetry();
    else if (wanted && !this.isUnderWay) this.retryLater(wanted);
  }

  /** "BlueToothEvent": the phone's Bluetooth was switched. */
  onAdapter({ stateCode, address = '' }: BlueToothEvent): void {
    const { presence } = this;
    presence.log(`Bluetooth: ${stateCode}`);
    if (stateCode === ADAPTER_OFF) {
      presence.isBleOpen = false;
      presence.fail('', 'turnon_bluetooth');
      this.stopRetry();
      this.cancelAttempt();
      this.refreshConnectState(ConnectState.disConnect, address);
    } else if (stateCode === ADAPTER_ON) {
      presence.isBleOpen = true;
      void this.checkIsStartConnect(() => {
        if (presence.currentMac) this.reconnect(presence.identityOf(presence.currentMac));
        else this.neighbours.choose();
      });
    }
  }

  // The user and the session

  /** A watch of the account is to be connected: the start of the session, a retry or the user says so. */
  reconnect(watch: WatchIdentity): void {
    this.isSilenceTold = false;
    this.connect(watch);
  }

  private connect(watch: WatchIdentity): void {
    if (this.isOver) return;
    if (this.isBinding) {
      this.heldBack = watch;
      return;
    }
    this.presence.makeCurrent(watch);
    this.begin(watch, 'permission');
  }

  /** The user picked a watch, found by a scan or named by its code. */
  onWatchPicked(watch: WatchIdentity, isFound: boolean): void {
    if (this.isBinding || this.isOver) return;
    this.isSilenceTold = false;
    this.heldBack = this.presence.accountDeviceLists.find(
      ({ mac }) => isSameWatch(mac, this.presence.currentMac) && !isSameWatch(mac, watch.mac),
    );
    this.begin(watch, isFound ? 'owner' : 'search');
  }

  onBindingBegun(): void {
    this.isBinding = true;
    if (this.isUnderWay) this.heldBack = this.attempt?.watch;
    this.cancelAttempt();
  }

  onBindingEnded(isBound: boolean): void {
    if (!this.isBinding) return;
    this.isBinding = false;
    if (isBound) {
      this.heldBack = undefined;
    } else {
      this.presence.connectState = ConnectState.disConnect;
      this.resume();
    }
  }

  onLogin(): void {
    this.isOver = false;
  }

  onLogout(): void {
    this.isOver = true;
    this.stopRetry();
    this.cancelAttempt();
    this.isBinding = false;
    this.next = undefined;
    this.heldBack = undefined;
  }

  // The attempt

  onObstacle({ watch }: ConnectAttempt, obstacle: Obstacle): void {
    this.next = undefined;
    this.cancelAttempt();
    this.presence.fail(watch.mac, obstacle);
    this.refreshConnectState(ConnectState.disConnect, watch.mac);
    if (phone.kind === 'android' && obstacle === 'turnon_bluetooth') drop(watch.mac);
  }

  onNotFound({ watch, isReconnect }: ConnectAttempt): void {
    this.fail(watch, isReconnect);
    if (isReconnect) return;
    this.presence.tellUser('find_not_device');
    this.resume();
  }

  onOwnerUnknown({ watch, isReconnect }: ConnectAttempt): void {
    this.fail(watch, true);
    if (!this.isSilenceTold) this.presence.fail(watch.mac, 'network_error');
    this.isSilenceTold = true;
    if (!isReconnect) this.presence.tellUser('network_error');
  }

  onConnecting({ watch }: ConnectAttempt): void {
    this.isSilenceTold = false;
    this.refreshConnectState(ConnectState.connecting, watch.mac);
  }

  /** The add screen takes over. */
  onHasToBeBound({ watch }: ConnectAttempt, isBound: boolean): void {
    const { mac, pid, color } = watch;
    if (!isBound && this.presence.currentMac) drop(this.presence.currentMac);
    this.callOff();
    this.presence.emit(ConnectListerType.pushAddScreen, { mac, pid, color, isBound });
  }

  onComplete({ watch }: ConnectAttempt): void {
    const { mac, pid } = watch;
    this.neighbours.provision(mac, pid);
    this.refreshConnectState(ConnectState.connected, mac);
    this.presence.emit(ConnectListerType.boundSuccess, { mac });
    void _openNotification();
  }

  onLinked({ watch }: ConnectAttempt): void {
    this.refreshConnectState(ConnectState.connected, watch.mac);
  }

  onRefused({ watch }: ConnectAttempt, { code, message }: NativeFailure): void {
    this.presence.log(`${watch.mac} was not connected: ${code} ${message}`);
    const isForgotten = Number.parseInt(code, 10) === BindFailType.peerRemove && message === PEER_REMOVED;
    this.fail(watch, !isForgotten);
    if (!isForgotten) return;
    this.presence.fail(watch.mac, PEER_REMOVED);
    if (!isSameWatch(watch.mac, this.presence.currentMac)) this.presence.tellUser(PEER_REMOVED);
    this.resume();
  }

  // What the events above are made of

  /** Everybody who shows the connection hears of every change here. */
  refreshConnectState(deviceState: ConnectState, mac: string): void {
    const { presence } = this;
    presence.connectState = deviceState;
    if (deviceState === ConnectState.connected) {
      // The model goes with the watch.
      if (!isSameWatch(mac, presence.currentMac)) presence.makeCurrent(presence.identityOf(mac));
      presence.currentMac = mac;
      this.stopRetry();
      this.settleAttempt(mac);
      if (!this.isBinding) this.heldBack = undefined;
      this.neighbours.refreshLater();
    }
    presence.emit(ConnectListerType.deviceConnectState, { mac, deviceState });
  }

  /** Lets an automatic attempt go on only where nothing is linked or on its way. */
  async checkIsStartConnect(start: () => void): Promise<void> {
    const { presence } = this;
    const isSameSession = presence.untilLogout();
    const isLinked = await Iot.devicesManager.isDeviceConnecting().catch(() => true);
    const [linked] = isLinked ? await linkedWatches() : [];
    if (this.isUnderWay || !isSameSession() || presence.connectState !== ConnectState.disConnect) return;
    if (!isLinked) start();
    // A failed attempt at another watch has hidden this one.
    else if (linked) this.refreshConnectState(ConnectState.connected, linked);
  }

  /** The next attempt waits its full time anew. */
  postponeRetry(): void {
    if (this.retried) this.retryLater(this.retried);
  }

  /** Without a network at the start, nobody knows yet which watch to connect. */
  tryLater(choose: () => void): void {
    this.retry.start(choose);
  }

  private stopRetry(): void {
    this.retry.stop();
    this.retried = undefined;
  }

  /** A watch that still waits for its turn will not be connected. */
  stopStart(): void {
    if (this.attempt?.stopStart()) this.callOff();
  }

  private begin(watch: WatchIdentity, from: 'permission' | 'search' | 'owner'): void {
    const { isActiveDisConnnect, connectState } = this.presence;
    if (this.next || (isActiveDisConnnect && connectState === ConnectState.connected)) this.next = watch;
    this.stopRetry();
    if (this.isUnderWay) this.cancelAttempt();
    this.attempt = new ConnectAttempt(watch, from, this.presence, this.neighbours.search, this);
    void this.attempt.run();
  }

  private fail(watch: WatchIdentity, isRetried: boolean): void {
    void _openNotification();
    this.attempt = undefined;
    // Another watch is connected, or this one after all.
    if (this.presence.connectState === ConnectState.connected) return;
    this.refreshConnectState(ConnectState.disConnect, watch.mac);
    if (isRetried) this.retryLater(watch);
  }

  private retryLater(watch: WatchIdentity): void {
    if (!this.presence.isBleOpen) return;
    this.retried = watch;
    this.retry.start(() => {
      this.retried = undefined;
      void this.checkIsStartConnect(() => this.connect(watch));
    });
  }

  private resume(): void {
    const watch = this.heldBack;
    this.heldBack = undefined;
    void this.checkIsStartConnect(() => watch && this.reconnect(watch));
  }

  /** A watch is being added or connected. */
  get isTrying(): boolean {
    return this.isBinding || this.isUnderWay;
  }

  private get isUnderWay(): boolean {
    return this.attempt !== undefined && this.attempt.stage !== 'linked';
  }

  /** With a link up, nothing is left to do for an attempt that was still at its checks. */
  private settleAttempt(mac: string): void {
    const { attempt } = this;
    if (attempt?.stage === 'checking') this.cancelAttempt();
    else if (attempt && isSameWatch(attempt.watch.mac, mac)) attempt.stage = 'linked';
  }

  private cancelAttempt(): void {
    this.attempt?.cancel();
    this.attempt = undefined;
  }

  /** Ends an attempt that brings no link, and is not to be repeated. */
  private callOff(): void {
    const mac = this.attempt?.watch.mac ?? '';
    this.next = undefined;
    this.cancelAttempt();
    if (this.presence.connectState === ConnectState.connecting) {
      this.refreshConnectState(ConnectState.disConnect, mac);
    }
  }
}
