import type { BlueToothEvent, ConnectEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import type { NativeFailure } from '../../platform/native/nativeResults';
import { phone } from '../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import type { Obstacle } from '../permissions/bluetoothPermission';
import { _openNotification } from '../permissions/notificationPrompt';
import { type AttemptCause, type AttemptEvents, ConnectAttempt } from './ConnectAttempt';
import {
  BindFailType,
  ConnectListerType,
  ConnectState,
  isConnectedEvent,
  isSameWatch,
  PEER_REMOVED,
  type WatchIdentity,
} from './connectTypes';
import { drop, getConnectedMacs, lastLink } from './links';
import type { OwnWatches } from './OwnWatches';
import type { PresenceCore } from './PresenceCore';
import { keepOnly } from './provisioning';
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
export class Connection implements AttemptEvents {
  private wanted: WatchIdentity | undefined;
  private attempt: ConnectAttempt | undefined;
  private readonly retry: TimerSlot;
  private phase: 'free' | 'binding' | 'signed out' = 'free';
  /** The MAC address of the watch that the user adds, or has added last. */
  private added = '';
  /** The user knows that the cloud does not answer: the retries need not repeat it. */
  private isSilenceTold = false;

  constructor(
    private readonly presence: PresenceCore,
    private readonly own: OwnWatches,
    private readonly neighbours: Neighbours,
  ) {
    this.retry = new TimerSlot(presence.clock, RETRY_MS);
  }

  // The watch and the phone

  /** "ConnectEvent". */
  onLink(event: ConnectEvent): void {
    const { presence } = this;
    const { mac } = event;
    const isUp = isConnectedEvent(event);
    const isInUse = isSameWatch(mac, presence.currentMac) || isSameWatch(mac, lastLink.mac);
    const isSurplus = presence.surplus.delete(mac.toLowerCase()) && !isInUse;
    presence.log(`the link of ${mac} is ${isUp ? 'up' : 'down'}`);
    if (isUp) {
      presence.isActiveDisConnnect = false;
      this.refreshConnectState(ConnectState.connected, mac);
    } else if (!isSurplus) {
      this.onLinkDown(mac);
    }
  }

  private onLinkDown(mac: string): void {
    const { presence } = this;
    // Who has picked the linked watch anew has let go of its old link only.
    const isRenewed = this.isUnderWay && isSameWatch(mac, lastLink.mac);
    const isLetGo = presence.isActiveDisConnnect && !isRenewed;
    presence.isActiveDisConnnect = false;
    if (isSameWatch(mac, lastLink.mac)) lastLink.mac = '';
    if (this.isWanted(mac)) {
      if (isLetGo) this.letGo();
      else if (!this.isUnderWay) this.cancelAttempt();
    }
    this.refreshConnectState(ConnectState.disConnect, mac);
    if (!this.isUnderWay) this.retryLater();
  }

  /** "BlueToothEvent": the phone's Bluetooth was switched. */
  onAdapter({ stateCode, address = '' }: BlueToothEvent): void {
    const { presence } = this;
    presence.log(`Bluetooth: ${stateCode}`);
    if (stateCode === ADAPTER_OFF) {
      presence.isBleOpen = false;
      presence.fail('', 'turnon_bluetooth');
      lastLink.mac = '';
      this.retry.stop();
      this.cancelAttempt();
      this.refreshConnectState(ConnectState.disConnect, address);
    } else if (stateCode === ADAPTER_ON) {
      presence.isBleOpen = true;
      this.tryAgain();
    }
  }

  // The user and the session

  /** A watch of the account is to be connected. */
  reconnect(watch: WatchIdentity, cause: AttemptCause = 'retry'): void {
    if (this.phase === 'signed out') return;
    this.presence.makeCurrent(watch);
    this.want(watch);
    this.begin(cause);
  }

  /** Whatever has kept the current watch away may be put right by now. */
  tryAgain(cause?: AttemptCause): void {
    const { presence } = this;
    void this.checkIsStartConnect(() => {
      const { currentMac } = presence;
      const isOwn = currentMac !== '' && !presence.unfinished.has(currentMac.toLowerCase());
      if (isOwn) this.reconnect(presence.identityOf(currentMac), cause);
      else this.neighbours.choose();
    });
  }

  /** The user has no use for the watch any more. */
  dismiss(mac: string): void {
    if (isSameWatch(mac, this.presence.currentMac)) this.presence.currentMac = '';
    if (!this.isWanted(mac)) return;
    this.callOff();
    this.letGo();
  }

  /** The account has the watch no more. */
  onLost(mac: string): void {
    const { presence } = this;
    if (!this.isWanted(mac) && !isSameWatch(mac, lastLink.mac)) return;
    presence.log(`${mac} is no longer the user's`);
    this.own.forget(mac);
    this.dismiss(mac);
    if (isSameWatch(mac, lastLink.mac)) {
      lastLink.mac = '';
      presence.surplus.add(mac.toLowerCase());
      drop(mac);
      this.refreshConnectState(ConnectState.disConnect, mac);
    }
    this.neighbours.choose();
  }

  /** The network is back, or the user: whose the watch in use is may be known anew. */
  confirmOwner(): void {
    this.own.outdate();
    // The cloud is being asked about a watch that was picked just now: the account need not have it.
    const isPicked = this.isUnderWay && !this.attempt?.isReconnect;
    if (this.wanted && !isPicked) void this.own.confirm(this.wanted.mac);
  }

  /** The user picked a watch, found by a scan or named by its code. */
  onWatchPicked(watch: WatchIdentity, isFound: boolean): void {
    if (this.phase !== 'free') return;
    this.want(watch);
    this.begin(isFound ? 'found' : 'code');
  }

  onBindingBegun(mac: string): void {
    if (this.phase === 'signed out') return;
    this.phase = 'binding';
    this.added = mac;
    this.retry.stop();
    this.cancelAttempt();
  }

  onBindingEnded(isBound: boolean): void {
    if (this.phase !== 'binding') return;
    this.phase = 'free';
    if (isBound) return;
    this.presence.connectState = ConnectState.disConnect;
    this.resume();
  }

  onLogin(): void {
    this.phase = 'free';
  }

  onLogout(): void {
    this.phase = 'signed out';
    lastLink.mac = '';
    this.letGo();
  }

  // The attempt

  onObstacle({ watch }: ConnectAttempt, obstacle: Obstacle): void {
    this.cancelAttempt();
    this.presence.fail(watch.mac, obstacle);
    this.refreshConnectState(ConnectState.disConnect, watch.mac);
    if (phone.kind === 'android' && obstacle === 'turnon_bluetooth') drop(watch.mac);
  }

  onNotFound({ watch, isReconnect }: ConnectAttempt): void {
    this.fail(watch);
    if (!isReconnect) this.presence.tellUser('find_not_device');
    // The user's own one may come back, also after its code was shown.
    if (isReconnect || isSameWatch(watch.mac, this.presence.currentMac)) this.retryLater();
    else this.giveUp(watch);
  }

  onOwnerUnknown({ watch, isReconnect }: ConnectAttempt): void {
    this.fail(watch);
    if (!this.isSilenceTold) this.presence.fail(watch.mac, 'network_error');
    this.isSilenceTold = true;
    if (!isReconnect) this.presence.tellUser('network_error');
    if (isReconnect || this.own.has(watch.mac)) this.retryLater();
    else this.giveUp(watch);
  }

  onConnecting({ watch, isReconnect }: ConnectAttempt): void {
    this.isSilenceTold = false;
    // The user has chosen it over the one that is linked.
    if (!isReconnect) void keepOnly(this.presence, watch.mac);
    this.refreshConnectState(ConnectState.connecting, watch.mac);
  }

  /** The add screen takes over. */
  onHasToBeBound({ watch }: ConnectAttempt, isBound: boolean): void {
    const { mac, pid, color } = watch;
    if (!isBound && this.presence.currentMac) drop(this.presence.currentMac);
    this.callOff();
    this.wantOwnBesides(watch);
    this.presence.emit(ConnectListerType.pushAddScreen, { mac, pid, color, isBound });
  }

  onComplete({ watch }: ConnectAttempt): void {
    const { mac, pid } = watch;
    // Steps don't say whose they are: this one may come from an attempt that was cancelled too late.
    if (lastLink.mac && !isSameWatch(mac, lastLink.mac)) return;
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
    this.fail(watch);
    if (Number.parseInt(code, 10) === BindFailType.peerRemove && message === PEER_REMOVED) {
      this.presence.fail(watch.mac, PEER_REMOVED);
      if (!isSameWatch(watch.mac, this.presence.currentMac)) this.presence.tellUser(PEER_REMOVED);
      this.giveUp(watch);
    } else {
      this.retryLater();
    }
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
      this.settle(mac);
      this.neighbours.refreshLater();
    }
    presence.emit(ConnectListerType.deviceConnectState, { mac, deviceState });
  }

  /** Lets an automatic attempt go on only where nothing is linked or on its way. */
  async checkIsStartConnect(start: () => void): Promise<void> {
    const { presence } = this;
    const isSameSession = presence.untilLogout();
    const isLinked = await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.isDeviceConnecting()).catch(
      () => undefined,
    );
    const [linked] = isLinked === false ? [] : await getConnectedMacs();
    if (this.isUnderWay || this.phase === 'signed out' || !isSameSession()) return;
    // A failed attempt at another watch may have hidden this one.
    if (linked) this.refreshConnectState(ConnectState.connected, linked);
    else if (presence.connectState !== ConnectState.disConnect) return;
    else if (isLinked === false) start();
    else if (isLinked === undefined && this.phase === 'free' && presence.isBleOpen) {
      this.retry.start(() => void this.checkIsStartConnect(start));
    }
  }

  /** The next attempt waits its full time anew. */
  postponeRetry(): void {
    this.retry.restart();
  }

  /** Without a network at the start, nobody knows yet which watch to connect. */
  tryLater(choose: () => void): void {
    this.retry.start(choose);
  }

  /** A watch that still waits for its turn will not be connected. */
  stopStart(): void {
    if (!this.attempt?.stopStart()) return;
    this.callOff();
    this.letGo();
  }

  /** A watch is being added or connected. */
  get isTrying(): boolean {
    return this.phase === 'binding' || this.isUnderWay;
  }

  /** While the user adds a watch, he can want another one, to which he comes back when that fails. */
  isFreeFor(mac: string): boolean {
    return !this.isUnderWay && !(this.phase === 'binding' && isSameWatch(mac, this.added));
  }

  private get isUnderWay(): boolean {
    return this.attempt !== undefined && this.attempt.stage !== 'linked';
  }

  // The wanted watch

  private isWanted(mac: string): boolean {
    return this.wanted !== undefined && isSameWatch(mac, this.wanted.mac);
  }

  private want(watch: WatchIdentity): void {
    this.wanted = watch;
    this.isSilenceTold = false;
  }

  /** The current watch stays the user's own one until another is linked. */
  private wantOwnBesides(watch: WatchIdentity): void {
    const { accountDeviceLists, currentMac } = this.presence;
    const own = accountDeviceLists.find(({ mac }) => isSameWatch(mac, currentMac));
    this.wanted = own && !isSameWatch(own.mac, watch.mac) ? own : undefined;
  }

  private giveUp(watch: WatchIdentity): void {
    this.wantOwnBesides(watch);
    this.resume();
  }

  private letGo(): void {
    this.wanted = undefined;
    this.retry.stop();
    this.cancelAttempt();
  }

  /** A watch that is still on its way will take the place of this one. */
  private settle(mac: string): void {
    const { attempt } = this;
    lastLink.mac = mac;
    if (attempt?.stage === 'reaching' && isSameWatch(attempt.watch.mac, mac)) attempt.stage = 'linked';
    if (this.isTrying) return;
    this.retry.stop();
    this.wanted = this.presence.identityOf(mac);
  }

  // The way to it

  private begin(cause: AttemptCause): void {
    if (!this.wanted || this.phase !== 'free') return;
    this.retry.stop();
    this.cancelAttempt();
    const { presence, own, neighbours } = this;
    this.attempt = new ConnectAttempt(this.wanted, cause, presence, own, neighbours.search, this);
    void this.attempt.run();
  }

  private resume(): void {
    void this.checkIsStartConnect(() => {
      // Without a network at the start, nobody knows yet which watches the account has.
      if (this.wanted || this.presence.areWatchesKnown) this.begin('retry');
      else this.neighbours.choose();
    });
  }

  private retryLater(): void {
    if (this.wanted && this.phase === 'free' && this.presence.isBleOpen)
      this.retry.start(() => this.resume());
  }

  private fail({ mac }: WatchIdentity): void {
    void _openNotification();
    this.attempt = undefined;
    // Another watch may be connected, or this one after all.
    if (this.presence.connectState !== ConnectState.connected) {
      this.refreshConnectState(ConnectState.disConnect, mac);
    }
  }

  private cancelAttempt(): void {
    this.attempt?.cancel();
    this.attempt = undefined;
  }

  /** Ends an attempt that brings no link. */
  private callOff(): void {
    const mac = this.attempt?.watch.mac ?? '';
    this.cancelAttempt();
    if (this.presence.connectState === ConnectState.connecting) {
      this.refreshConnectState(ConnectState.disConnect, mac);
    }
  }
}
