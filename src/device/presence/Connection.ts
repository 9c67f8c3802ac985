import type { BlueToothEvent, ConnectEvent, ExtendEvent } from '../../platform/eventPayloads';
import type { NativeFailure } from '../../platform/native/conventions';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { DeviceBindPresence } from '../DeviceBindPresence';
import type { Obstacle } from '../permissions/bluetoothPermission';
import { _openNotification } from '../permissions/notificationPrompt';
import { reconnectParams } from './bindParams';
import {
  AddDeviceType,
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
import { BindOwner, watchAccount } from './watchAccount';

const RETRY_MS = 8000;
const START_DELAY_MS = 400;
const ADAPTER_OFF = 10;
const ADAPTER_ON = 12;

/** One try to connect a watch, from the first check to the end of its link. */
interface Attempt extends WatchIdentity {
  /** The native layer reaches for the watch once the checks are done. */
  stage: 'checking' | 'reaching' | 'linked';
}

/** What the connection asks of its neighbours. */
interface Neighbours {
  /** Chooses a current watch where there is none, and connects it. */
  choose(): void;
  /** The list of the account's watches may have changed. */
  refreshLater(): void;
  /** Finds a watch by its radio; nothing when it does not answer. */
  search(mac: string): Promise<WatchIdentity | undefined>;
  /** A newly connected watch is told what it has to know. */
  provision(mac: string, pid: string): void;
}

/**
 * The link to the current watch. Every method is something that happens; together they make these changes:
 *
 *   disConnect → connecting   the cloud says that the watch is the account's own
 *   any state  → connected    a link is up
 *   any state  → disConnect   the link is down, the attempt failed, Bluetooth is off, the session is over
 *
 * Only the latest attempt counts: what older ones still bring is ignored. When the link breaks or an attempt
 * fails, one timer waits for the next try. None follows a disconnect that the user asked for, while Bluetooth is
 * off, or when the watch has removed its pairing. While a watch is being bound, every attempt is held back.
 */
export class Connection {
  private attempt: Attempt | undefined;
  private readonly retry: TimerSlot;
  /** The watch that the retry timer is for. */
  private retried: WatchIdentity | undefined;
  private readonly startDelay: TimerSlot;
  private isBinding = false;
  /** Gives way to a watch that the user is adding, and has its turn again when that comes to nothing. */
  private heldBack: WatchIdentity | undefined;

  constructor(
    private readonly presence: PresenceCore,
    private readonly neighbours: Neighbours,
  ) {
    this.retry = new TimerSlot(presence.clock, RETRY_MS);
    this.startDelay = new TimerSlot(presence.clock, START_DELAY_MS);
  }

  // The watch and the phone

  /** "ConnectEvent": a link is up or down. */
  onLink({ mac, connected }: ConnectEvent): void {
    this.presence.log(`link of ${mac}: ${connected}`);
    if (connected && connected !== 'false') this.onLinkUp(mac);
    else if (!this.presence.surplus.delete(mac.toLowerCase())) this.onLinkDown(mac);
  }

  private onLinkUp(mac: string): void {
    this.presence.isActiveDisConnnect = false;
    this.presence.surplus.delete(mac.toLowerCase());
    this.refreshConnectState(ConnectState.connected, mac);
  }

  private onLinkDown(mac: string): void {
    const { presence } = this;
    const isWanted = presence.isActiveDisConnnect;
    presence.isActiveDisConnnect = false;
    if (this.attempt?.stage === 'linked' && isSameWatch(this.attempt.mac, mac)) this.attempt = undefined;
    this.refreshConnectState(ConnectState.disConnect, mac);
    if (!isWanted && isSameWatch(mac, presence.currentMac)) this.retryLater(presence.identityOf(mac));
  }

  /** "BlueToothEvent": the phone's Bluetooth was switched. */
  onAdapter({ stateCode, address = '' }: BlueToothEvent): void {
    const { presence } = this;
    presence.log(`Bluetooth: ${stateCode}`);
    if (stateCode === ADAPTER_OFF) {
      presence.isBleOpen = false;
      presence.fail('', 'turnon_bluetooth');
      this.stopRetry();
      this.abandon();
      this.refreshConnectState(ConnectState.disConnect, address);
    } else if (stateCode === ADAPTER_ON) {
      presence.isBleOpen = true;
      void this.checkIsStartConnect(() => {
        if (presence.currentMac) this.reconnect(presence.identityOf(presence.currentMac));
        else this.neighbours.choose();
      });
    }
  }

  // Attempts

  /** A watch of the account is to be connected: the start of the session, a retry or the user says so. */
  async reconnect(watch: WatchIdentity): Promise<void> {
    if (this.isBinding) {
      this.heldBack = watch;
      return;
    }
    const attempt = this.begin(watch);
    this.presence.makeCurrent(watch);
    const obstacle = await this.presence.findObstacle();
    if (this.isOutdated(attempt)) return;
    if (obstacle) this.onObstacle(attempt, obstacle);
    else await this.search(attempt, AddDeviceType.autoConnect);
  }

  private onObstacle({ mac }: Attempt, obstacle: Obstacle): void {
    this.attempt = undefined;
    this.presence.fail(mac, obstacle);
    this.refreshConnectState(ConnectState.disConnect, mac);
    if (phone.kind === 'android' && obstacle === 'turnon_bluetooth') drop(mac);
  }

  /** iOS connects only what a scan has just found. */
  async search(watch: WatchIdentity, reason: AddDeviceType): Promise<void> {
    if (phone.kind === 'android') return this.checkOwner(watch);
    const attempt = this.begin(watch);
    const found = await this.neighbours.search(watch.mac);
    if (this.isOutdated(attempt)) return;
    if (found) return this.checkOwner(found);
    const isRetried = reason === AddDeviceType.autoConnect;
    this.onFailure(attempt, isRetried);
    if (!isRetried) this.resume();
  }

  /** Whose the watch is decides: the account's own is connected, any other has to be bound. */
  async checkOwner(watch: WatchIdentity): Promise<void> {
    const { presence } = this;
    const attempt = this.begin(watch);
    try {
      if (!presence.loginInfo) throw new Error('nobody is signed in');
      const owner = await watchAccount.ownerOf(watch.mac, presence.loginInfo);
      if (this.isOutdated(attempt)) return;
      if (owner === BindOwner.self) {
        this.refreshConnectState(ConnectState.connecting, watch.mac);
        this.startDelay.start(() => this.reach(attempt));
      } else if (owner === BindOwner.none || owner === BindOwner.others) {
        if (presence.currentMac) drop(presence.currentMac);
        this.handOver(watch, false);
      } else {
        this.end(attempt);
      }
    } catch (error) {
      if (this.isOutdated(attempt)) return;
      presence.log(`the owner of ${watch.mac} is not known: ${(error as Error).message}`);
      this.onFailure(attempt);
      presence.fail(watch.mac, 'network_error');
    }
  }

  private async reach(attempt: Attempt): Promise<void> {
    const { loginInfo } = this.presence;
    if (!loginInfo) return;
    attempt.stage = 'reaching';
    try {
      const params = reconnectParams(attempt, loginInfo);
      await DeviceBindPresence.getInstance()._startReconnectDevicePresence(attempt.mac, params, (step) =>
        this.onStep(attempt, step),
      );
      if (!this.isOutdated(attempt)) this.refreshConnectState(ConnectState.connected, attempt.mac);
    } catch (error) {
      if (!this.isOutdated(attempt)) this.onRefusal(attempt, error as NativeFailure);
    }
  }

  private onStep(attempt: Attempt, { category, pid, color }: ExtendEvent): void {
    const { mac } = attempt;
    if (category === 'pushAddScreen') {
      this.handOver({ mac, pid: pid ?? attempt.pid, color: color ?? attempt.color }, true);
    } else if (this.isOutdated(attempt)) {
      return;
    } else if (category === 'startAnimate') {
      this.refreshConnectState(ConnectState.connecting, mac);
    } else if (category === 'syncTime') {
      this.neighbours.provision(mac, attempt.pid);
      this.refreshConnectState(ConnectState.connected, mac);
      this.presence.emit(ConnectListerType.boundSuccess, { mac });
      void _openNotification();
    }
  }

  private onRefusal(attempt: Attempt, { code, message }: NativeFailure): void {
    const { mac } = attempt;
    this.presence.log(`${mac} was not connected: ${code} ${message}`);
    const isForgotten = Number.parseInt(code, 10) === BindFailType.peerRemove && message === PEER_REMOVED;
    this.onFailure(attempt, !isForgotten);
    if (isForgotten) this.presence.fail(mac, PEER_REMOVED);
  }

  private onFailure(attempt: Attempt, isRetried = true): void {
    void _openNotification();
    this.attempt = undefined;
    // Another watch is connected, or this one after all.
    if (this.presence.connectState === ConnectState.connected) return;
    this.refreshConnectState(ConnectState.disConnect, attempt.mac);
    if (isRetried) this.retryLater(attempt);
  }

  /** The add screen takes over: the watch has to be bound. */
  private handOver(watch: WatchIdentity, isBound: boolean): void {
    if (this.attempt) this.end(this.attempt);
    const { mac, pid, color } = watch;
    this.presence.emit(ConnectListerType.pushAddScreen, { mac, pid, color, isBound });
    if (!isBound) DeviceBindPresence.getInstance()._removeConnectLister();
  }

  // Binding

  /** The user picked a watch, from the list of a scan or by its code. */
  async onWatchPicked(watch: WatchIdentity, reason: AddDeviceType): Promise<void> {
    const other = this.isUnderWay ? this.attempt : this.retried;
    this.heldBack = other && !isSameWatch(other.mac, watch.mac) ? other : undefined;
    await (reason === AddDeviceType.scanDeviceList ? this.checkOwner(watch) : this.search(watch, reason));
  }

  onBindingBegun(): void {
    this.isBinding = true;
    if (this.isUnderWay) this.heldBack = this.attempt;
    this.abandon();
    DeviceBindPresence.getInstance()._removeConnectLister();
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

  // The session

  onLogout(): void {
    this.stopRetry();
    this.abandon();
    this.isBinding = false;
    this.heldBack = undefined;
    DeviceBindPresence.getInstance()._removeConnectLister();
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

  stopRetry(): void {
    this.retry.stop();
    this.retried = undefined;
  }

  /** A watch whose turn had not come yet will not be connected. */
  stopStart(): void {
    if (this.startDelay.stop() && this.attempt) this.end(this.attempt);
  }

  private retryLater(watch: WatchIdentity): void {
    if (!this.presence.isBleOpen) return;
    this.retried = watch;
    this.retry.start(() => {
      this.retried = undefined;
      void this.checkIsStartConnect(() => this.reconnect(watch));
    });
  }

  private begin({ mac, pid, color }: WatchIdentity): Attempt {
    this.stopRetry();
    this.abandon();
    this.attempt = { mac, pid: String(pid), color, stage: 'checking' };
    return this.attempt;
  }

  private get isUnderWay(): boolean {
    return this.attempt !== undefined && this.attempt.stage !== 'linked';
  }

  /** With a link up there is nothing left to do for an attempt that the native layer has not begun. */
  private settleAttempt(mac: string): void {
    const { attempt } = this;
    if (attempt?.stage === 'checking') this.abandon();
    else if (attempt && isSameWatch(attempt.mac, mac)) attempt.stage = 'linked';
  }

  private resume(): void {
    const watch = this.heldBack;
    this.heldBack = undefined;
    if (watch) void this.checkIsStartConnect(() => this.reconnect(watch));
  }

  private isOutdated(attempt: Attempt): boolean {
    return this.attempt !== attempt;
  }

  private abandon(): void {
    const { attempt } = this;
    this.startDelay.stop();
    this.attempt = undefined;
    if (attempt?.stage === 'reaching') Iot.devicesManager.cancelConnectProgress(attempt.mac).catch(() => {});
  }

  /** Ends an attempt that has brought no link. */
  private end({ mac }: Attempt): void {
    this.abandon();
    if (this.presence.connectState === ConnectState.connecting) {
      this.refreshConnectState(ConnectState.disConnect, mac);
    }
  }
}
