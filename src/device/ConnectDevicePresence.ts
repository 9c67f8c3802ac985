import type { LoginInfo } from '../cloud/loginInfo';
import type { UserProfile } from '../cloud/userProfile';
import { appEvents, type EventSubscription } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { phone } from '../platform/phone';
import { systemServices } from '../platform/systemServices';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { WatchAppearanceType } from './enumerations';
import { Connection } from './presence/Connection';
import { loadColourPictures } from './presence/colourPictures';
import {
  type AccountDeviceItem,
  type AddDeviceType,
  ConnectState,
  isSameWatch,
  type WatchIdentity,
} from './presence/connectTypes';
import { OwnWatches } from './presence/OwnWatches';
import { PresenceCore } from './presence/PresenceCore';
import { provision } from './presence/provisioning';
import { Removals } from './presence/Removals';
import { WatchChoice } from './presence/WatchChoice';
import { WatchScan } from './presence/WatchScan';
import { readWatchCode } from './presence/watchCode';
import { sharedWorkout } from './sharedWorkout';

export * from './presence/connectTypes';

/** Lets the sheet or the scanner that the user comes from go away first. */
const CODE_DELAY_MS = 800;

/**
 * Decides which watch is the current one and keeps it connected. Screens read its fields and hear of every change
 * as "ConnectPresenceEvent".
 */
export class ConnectDevicePresence extends PresenceCore {
  private static instance: ConnectDevicePresence | undefined;
  private listeners: EventSubscription[] = [];

  private readonly own = new OwnWatches(this, (mac) => this.connection.onLost(mac));
  private readonly connection: Connection = new Connection(this, this.own, {
    choose: () => this._startConnect(true),
    refreshLater: () => this.choice.refreshLater(),
    search: (mac) => this.scan.search(mac),
    provision: (mac, pid) => this._onDeviceConnected(mac, pid),
  });
  readonly removals = new Removals(this, this.own, this.connection, () => this._startConnect(true));
  private readonly choice = new WatchChoice(this, this.own, this.connection);
  private readonly scan = new WatchScan(this, (state, mac) => this.refreshConnectState(state, mac));

  static getInstance(): ConnectDevicePresence {
    ConnectDevicePresence.instance ??= new ConnectDevicePresence();
    return ConnectDevicePresence.instance;
  }

  // The session

  initConnectPrescnce(loginInfo: LoginInfo, userInfo: Partial<UserProfile>, languageId: string): void {
    this.stopListening();
    this.connection.onLogin();
    this.connectState = ConnectState.disConnect;
    this.loginInfo = loginInfo;
    this.userInfo = userInfo;
    this.languageId = languageId;
    this.listeners = [
      appEvents.addListener('ConnectEvent', (event) => this.connection.onLink(event)),
      appEvents.addListener('BlueToothEvent', (event) => this.connection.onAdapter(event)),
      appEvents.addListener(
        'SportLinkDataEvent',
        (event) => void sharedWorkout.onWatch(event, this.currentMac),
      ),
    ];
    Iot.devicesManager.getBleSwitchStatus().then(
      (isOn) => {
        this.isBleOpen = isOn;
      },
      () => {},
    );
    this.removals.resume(loginInfo);
    void loadColourPictures(this);
  }

  /** At logout. What was asked before it has no effect any more. */
  _connectPresenceRelease(): void {
    this.session = {};
    // Another body than the next user's.
    this.userInfo = undefined;
    this.stopListening();
    this.connection.onLogout();
    this.choice.release();
    this.own.release();
    this.hasAsked = false;
    this.scan.release();
    this.surplus.clear();
    this.unfinished.clear();
    this.accountDeviceLists = [];
    this.areWatchesKnown = false;
    this.makeCurrent({ mac: '', pid: WatchAppearanceType.square1, color: '' });
    this.refreshConnectState(ConnectState.disConnect, '');
  }

  _setLoginInfo(loginInfo: LoginInfo): void {
    this.loginInfo = loginInfo;
  }

  private stopListening(): void {
    for (const listener of this.listeners) listener.remove();
    this.listeners = [];
  }

  // The current watch

  _startConnect(isStartConnect: boolean, onDone?: (items: AccountDeviceItem[], mac: string) => void): void {
    void this.choice.choose(isStartConnect, onDone);
  }

  _getSortDeviceList(delaySeconds: number, onList: (items: AccountDeviceItem[]) => void): void {
    void this.choice.sort(delaySeconds, onList);
  }

  _onReconnectWithMac(mac: string, color: string, pid: string): void {
    this.connection.reconnect({ mac, pid: String(pid), color }, 'wish');
  }

  /**
   * The user wants news of the watch. After a refused permission or a removed pairing no retry follows by itself,
   * though the user may have put it right in the phone's settings since.
   */
  reconnectOwn(): void {
    const isOwn = this.accountDeviceLists.some(({ mac }) => isSameWatch(mac, this.currentMac));
    const isAway = this.connectState !== ConnectState.connected;
    if (isOwn && isAway && this.isBleOpen && !this.isTrying) this.connection.tryAgain('wish');
  }

  /** The network or the user is back: the watch may have gone to another account meanwhile. */
  confirmOwner(): void {
    this.connection.confirmOwner();
  }

  /** The account has got it. */
  addOwn(watch: WatchIdentity): void {
    this.removals.forget(watch.mac, this.loginInfo);
    this.own.add(watch);
  }

  /** The account has lost it. */
  forgetOwn(mac: string): void {
    this.own.forget(mac);
    this.accountDeviceLists = this.accountDeviceLists.filter((item) => !isSameWatch(item.mac, mac));
  }

  refreshConnectState(deviceState: ConnectState, mac: string): void {
    this.connection.refreshConnectState(deviceState, mac);
  }

  /**
   * Screens call it before they drop or change the watch, which ends the attempts by itself. But they also do when
   * the user has only looked for other watches: that must not cost him the one he has.
   */
  _onCloseConnectInterval(): void {
    this.connection.postponeRetry();
  }

  _onCloseConnectIntervalStart(): void {
    this.connection.stopStart();
  }

  // New watches

  _onStartScanDeviceList(
    _addType: AddDeviceType,
    onFound: (item: AccountDeviceItem) => void,
    onEnd: () => void = () => {},
  ): void {
    void this.scan.listNearby(onFound).finally(onEnd);
  }

  _onScanEventEmitterRelease(): void {
    this.scan.release();
  }

  /** The user picked a watch from the list of a scan. */
  _onDeviceBounded(mac: string, pid: string, color: string): void {
    this.connection.onWatchPicked({ mac, pid: String(pid), color }, true);
  }

  /** The user showed the phone the code of a watch. */
  async _onQrcodeAddDevice(qrText: string): Promise<void> {
    const isSameSession = this.untilLogout();
    if (phone.kind === 'android') {
      const { CAMERA } = await systemServices
        .requestPermissions(['CAMERA'])
        .catch(() => ({ CAMERA: 'denied' }));
      if (CAMERA !== 'granted') return;
    }
    const watch = this.isBleOpen ? readWatchCode(qrText) : undefined;
    if (!watch) {
      this.fail(qrText, 'qr_code_illegal');
      this.tellUser(this.isBleOpen ? 'qr_code_illegal' : 'turnon_bluetooth');
      return;
    }
    const answer = Iot.devicesManager.isDeviceConnect(watch.mac).catch(() => undefined);
    const isLinked = await withTimeout(DEFAULT_TIMEOUT_MS, answer).catch(() => false);
    if (isLinked === undefined || !isSameSession()) return;
    if (isLinked) {
      this.fail(watch.mac, 'device_has_connected');
      this.tellUser('device_has_connected');
      return;
    }
    await new Promise<void>((resolve) => this.clock.setTimeout(resolve, CODE_DELAY_MS));
    const obstacle = await this.findObstacle();
    if (!isSameSession()) return;
    if (obstacle) {
      this.fail(watch.mac, obstacle);
      this.tellUser(obstacle);
    } else {
      this.connection.onWatchPicked(watch, false);
    }
  }

  /** The add screen binds a watch: no other one is connected until it has ended. */
  bindingBegins(mac: string): void {
    this.connection.onBindingBegun(mac);
  }

  bindingEnds(isBound: boolean): void {
    this.connection.onBindingEnded(isBound);
  }

  get isTrying(): boolean {
    return this.connection.isTrying;
  }

  /** A newly connected or bound watch is told what it has to know. */
  _onDeviceConnected(mac: string, pid: string): void {
    provision(this, mac, pid);
  }
}
