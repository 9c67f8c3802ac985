import type { LoginInfo } from '../cloud/loginInfo';
import type { UserProfile } from '../cloud/userProfile';
import { appEvents, type EventSubscription } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { phone } from '../platform/phone';
import { systemServices } from '../platform/systemServices';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { WatchAppearanceType } from './enumerations';
import { AccountWatchStore } from './presence/AccountWatchStore';
import { ConnectionManager } from './presence/ConnectionManager';
import { loadColorImages } from './presence/colorImages';
import {
  type AccountDeviceItem,
  type AddDeviceType,
  ConnectState,
  isSameWatch,
  type WatchIdentity,
} from './presence/connectTypes';
import { PresenceCore } from './presence/PresenceCore';
import { setUpWatch } from './presence/setUpWatch';
import { WatchRemovals } from './presence/WatchRemovals';
import { WatchScanner } from './presence/WatchScanner';
import { WatchSelector } from './presence/WatchSelector';
import { parseWatchCode } from './presence/watchCode';
import { sharedWorkout } from './sharedWorkout';

export * from './presence/connectTypes';

/** Lets the sheet or the scanner that the user comes from go away first. */
const QR_CODE_DELAY_MS = 800;

/**
 * Decides which watch is the current one and keeps it connected. Screens read its fields and hear of every change
 * as "ConnectPresenceEvent".
 */
export class ConnectDevicePresence extends PresenceCore {
  private static instance: ConnectDevicePresence | undefined;
  private listeners: EventSubscription[] = [];

  private readonly accountWatches = new AccountWatchStore(this, (mac) =>
    this.connectionManager.onRemovedFromAccount(mac),
  );
  private readonly connectionManager: ConnectionManager = new ConnectionManager(this, this.accountWatches, {
    selectWatch: () => this._startConnect(true),
    scheduleListRefresh: () => this.watchSelector.scheduleRefresh(),
    findNearbyWatch: (mac) => this.scanner.findNearbyWatch(mac),
    setUpWatch: (mac, pid) => this._onDeviceConnected(mac, pid),
  });
  readonly watchRemovals = new WatchRemovals(this, this.accountWatches, this.connectionManager, () =>
    this._startConnect(true),
  );
  private readonly watchSelector = new WatchSelector(this, this.accountWatches, this.connectionManager);
  private readonly scanner = new WatchScanner(this, (state, mac) => this.refreshConnectState(state, mac));

  static getInstance(): ConnectDevicePresence {
    ConnectDevicePresence.instance ??= new ConnectDevicePresence();
    return ConnectDevicePresence.instance;
  }

  // The session

  initConnectPrescnce(loginInfo: LoginInfo, userInfo: Partial<UserProfile>, languageId: string): void {
    this.removeListeners();
    this.connectionManager.onLogin();
    this.connectState = ConnectState.disConnect;
    this.loginInfo = loginInfo;
    this.userInfo = userInfo;
    this.languageId = languageId;
    this.listeners = [
      appEvents.addListener('ConnectEvent', (event) => this.connectionManager.onConnectEvent(event)),
      appEvents.addListener('BlueToothEvent', (event) => this.connectionManager.onBluetoothEvent(event)),
      appEvents.addListener(
        'SportLinkDataEvent',
        (event) => void sharedWorkout.onWatchButton(event, this.currentMac),
      ),
    ];
    Iot.devicesManager.getBleSwitchStatus().then(
      (isOn) => {
        this.isBleOpen = isOn;
      },
      () => {},
    );
    this.watchRemovals.resumeAll(loginInfo);
    void loadColorImages(this);
  }

  /** At logout. What was asked before it has no effect any more. */
  _connectPresenceRelease(): void {
    this.sessionMarker = {};
    // Another body than the next user's.
    this.userInfo = undefined;
    this.removeListeners();
    this.connectionManager.onLogout();
    this.watchSelector.stopTimers();
    this.accountWatches.clear();
    this.hasRequestedBluetooth = false;
    this.scanner.stopListening();
    this.expectedDisconnects.clear();
    this.pendingMacs.clear();
    this.accountDeviceLists = [];
    this.isWatchListLoaded = false;
    this.setCurrentWatch({ mac: '', pid: WatchAppearanceType.square1, color: '' });
    this.refreshConnectState(ConnectState.disConnect, '');
  }

  _setLoginInfo(loginInfo: LoginInfo): void {
    this.loginInfo = loginInfo;
  }

  private removeListeners(): void {
    for (const listener of this.listeners) listener.remove();
    this.listeners = [];
  }

  // The current watch

  _startConnect(isStartConnect: boolean, onDone?: (items: AccountDeviceItem[], mac: string) => void): void {
    void this.watchSelector.selectWatch(isStartConnect, onDone);
  }

  _getSortDeviceList(delaySeconds: number, onList: (items: AccountDeviceItem[]) => void): void {
    void this.watchSelector.loadSortedList(delaySeconds, onList);
  }

  _onReconnectWithMac(mac: string, color: string, pid: string): void {
    this.connectionManager.reconnect({ mac, pid: String(pid), color }, 'user');
  }

  /**
   * The user wants news of the watch. After a refused permission or a removed pairing no retry follows by itself,
   * though the user may have put it right in the phone's settings since.
   */
  reconnectCurrentWatch(): void {
    const isInAccount = this.accountDeviceLists.some(({ mac }) => isSameWatch(mac, this.currentMac));
    const isDisconnected = this.connectState !== ConnectState.connected;
    if (isInAccount && isDisconnected && this.isBleOpen && !this.isAddingOrConnecting)
      this.connectionManager.retryCurrentWatch('user');
  }

  /** The network or the user is back: the watch may have gone to another account meanwhile. */
  verifyOwner(): void {
    this.connectionManager.verifyOwner();
  }

  /** The account has got it. */
  addAccountWatch(watch: WatchIdentity): void {
    this.watchRemovals.cancelRemoval(watch.mac, this.loginInfo);
    this.accountWatches.add(watch);
  }

  /** The account has lost it. */
  removeAccountWatch(mac: string): void {
    this.accountWatches.remove(mac);
    this.accountDeviceLists = this.accountDeviceLists.filter((item) => !isSameWatch(item.mac, mac));
  }

  refreshConnectState(deviceState: ConnectState, mac: string): void {
    this.connectionManager.refreshConnectState(deviceState, mac);
  }

  /**
   * Screens call it before they drop or change the watch, which ends the attempts by itself. But they also do when
   * the user has only looked for other watches: that must not cost him the one he has.
   */
  _onCloseConnectInterval(): void {
    this.connectionManager.postponeRetry();
  }

  _onCloseConnectIntervalStart(): void {
    this.connectionManager.cancelPendingStart();
  }

  // New watches

  _onStartScanDeviceList(
    _addType: AddDeviceType,
    onFound: (item: AccountDeviceItem) => void,
    onEnd: () => void = () => {},
  ): void {
    void this.scanner.scanForUser(onFound).finally(onEnd);
  }

  _onScanEventEmitterRelease(): void {
    this.scanner.stopListening();
  }

  /** The user picked a watch from the list of a scan. */
  _onDeviceBounded(mac: string, pid: string, color: string): void {
    this.connectionManager.onWatchSelected({ mac, pid: String(pid), color }, true);
  }

  /** The user showed the phone the code of a watch. */
  async _onQrcodeAddDevice(qrText: string): Promise<void> {
    const isSameSession = this.createSessionCheck();
    if (phone.os === 'android') {
      const { CAMERA } = await systemServices
        .requestPermissions(['CAMERA'])
        .catch(() => ({ CAMERA: 'denied' }));
      if (CAMERA !== 'granted') return;
    }
    const watch = this.isBleOpen ? parseWatchCode(qrText) : undefined;
    if (!watch) {
      this.reportFailure(qrText, 'qr_code_illegal');
      this.showFailure(this.isBleOpen ? 'qr_code_illegal' : 'turnon_bluetooth');
      return;
    }
    const isConnectedPromise = Iot.devicesManager.isDeviceConnect(watch.mac).catch(() => undefined);
    const isConnected = await withTimeout(DEFAULT_TIMEOUT_MS, isConnectedPromise).catch(() => false);
    if (isConnected === undefined || !isSameSession()) return;
    if (isConnected) {
      this.reportFailure(watch.mac, 'device_has_connected');
      this.showFailure('device_has_connected');
      return;
    }
    await new Promise<void>((resolve) => this.clock.setTimeout(resolve, QR_CODE_DELAY_MS));
    const blocker = await this.findBluetoothBlocker();
    if (!isSameSession()) return;
    if (blocker) {
      this.reportFailure(watch.mac, blocker);
      this.showFailure(blocker);
    } else {
      this.connectionManager.onWatchSelected(watch, false);
    }
  }

  /** The add screen binds a watch: no other one is connected until it has ended. */
  onBindingStarted(mac: string): void {
    this.connectionManager.onBindingStarted(mac);
  }

  onBindingEnded(isBound: boolean): void {
    this.connectionManager.onBindingEnded(isBound);
  }

  get isAddingOrConnecting(): boolean {
    return this.connectionManager.isAddingOrConnecting;
  }

  /** A newly connected or bound watch is told what it has to know. */
  _onDeviceConnected(mac: string, pid: string): void {
    setUpWatch(this, mac, pid);
  }
}
