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
import { WatchScanner } from './presence/WatchScanner';
import { WatchSelector } from './presence/WatchSelector';
import { parseWatchCode } from './presence/watchCode';

export * from './presence/connectTypes';

/** Time for the sheet or the scanner to close before the connection starts. */
const QR_CODE_DELAY_MS = 800;

/**
 * Selects the current watch and keeps it connected. Screens read the fields of this class and listen to
 * "ConnectPresenceEvent" for changes.
 */
export class ConnectDevicePresence extends PresenceCore {
  private static instance: ConnectDevicePresence | undefined;
  private listeners: EventSubscription[] = [];

  readonly accountWatches = new AccountWatchStore(this, (mac) =>
    this.connectionManager.onRemovedFromAccount(mac),
  );
  private readonly connectionManager: ConnectionManager = new ConnectionManager(this, this.accountWatches, {
    selectWatch: () => this._startConnect(true),
    scheduleListRefresh: () => this.watchSelector.scheduleRefresh(),
    findNearbyWatch: (mac) => this.scanner.findNearbyWatch(mac),
  });
  private readonly watchSelector = new WatchSelector(this, this.accountWatches, this.connectionManager);
  private readonly scanner = new WatchScanner(this, (state, mac) => this.refreshConnectState(state, mac));

  static getInstance(): ConnectDevicePresence {
    ConnectDevicePresence.instance ??= new ConnectDevicePresence();
    return ConnectDevicePresence.instance;
  }

  // Session

  /** Call this after the login, once the profile is available. */
  initConnectPrescnce(loginInfo: LoginInfo, userInfo: Partial<UserProfile>, languageId: string): void {
    this.removeListeners();
    this.connectState = ConnectState.disConnect;
    this.loginInfo = loginInfo;
    this.userInfo = userInfo;
    this.languageId = languageId;
    this.listeners = [
      appEvents.addListener('ConnectEvent', (event) => this.connectionManager.onConnectEvent(event)),
      appEvents.addListener('BlueToothEvent', (event) => this.connectionManager.onBluetoothEvent(event)),
    ];
    Iot.devicesManager.getBleSwitchStatus().then(
      (isOn) => {
        this.isBleOpen = isOn;
      },
      () => {},
    );
    void loadColorImages(this);
  }

  /** Call this at the logout. Responses to earlier requests have no effect after this. */
  _connectPresenceRelease(): void {
    this.sessionMarker = {};
    this.loginInfo = undefined;
    // Height and weight must not be used for the next user.
    this.userInfo = undefined;
    this.removeListeners();
    this.connectionManager.onLogout();
    this.watchSelector.stopTimers();
    this.accountWatches.clear();
    this.hasRequestedBluetooth = false;
    this.scanner.stopListening();
    this.expectedDisconnects.clear();
    this.accountDeviceLists = [];
    this.isWatchListLoaded = false;
    this.setCurrentWatch({ mac: '', pid: WatchAppearanceType.square1, color: '' });
    this.refreshConnectState(ConnectState.disConnect, '');
  }

  /** Call this after loading the login again, because its tokens may have been renewed. */
  _setLoginInfo(loginInfo: LoginInfo): void {
    this.loginInfo = loginInfo;
  }

  private removeListeners(): void {
    for (const listener of this.listeners) listener.remove();
    this.listeners = [];
  }

  // Current watch

  /** Selects the current watch and, if `shouldConnect` is true, connects it. */
  _startConnect(
    shouldConnect: boolean,
    onSelected?: (items: AccountDeviceItem[], mac: string) => void,
  ): void {
    void this.watchSelector.selectWatch(shouldConnect, onSelected);
  }

  /** Waits for the delay, then requests the user's watches. The current one comes first in the list. */
  _getSortDeviceList(delaySeconds: number, onListLoaded: (items: AccountDeviceItem[]) => void): void {
    void this.watchSelector.loadSortedList(delaySeconds, onListLoaded);
  }

  /** Connects one of the user's watches. */
  _onReconnectWithMac(mac: string, color: string, pid: string): void {
    this.connectionManager.connect({ mac, pid: String(pid), color }, 'user');
  }

  /**
   * Connects the current watch, because the user wants to see its latest data. After a denied permission or a removed
   * pairing, the app doesn't retry by itself, but the user may have fixed the problem since then.
   */
  reconnectCurrentWatch(): void {
    const isDisconnected = this.connectState !== ConnectState.connected;
    if (isDisconnected && this.isBleOpen && this.accountWatches.has(this.currentMac))
      this.connectionManager.connectCurrentWatch('user');
  }

  /** Call this after a watch has been added to the account. */
  addAccountWatch(watch: WatchIdentity): void {
    this.accountWatches.add(watch);
  }

  /** Call this after a watch has been removed from the account. It isn't connected again. */
  removeAccountWatch(mac: string): void {
    this.accountWatches.remove(mac);
    this.connectionManager.releaseWatch(mac);
    this.accountDeviceLists = this.accountDeviceLists.filter((item) => !isSameWatch(item.mac, mac));
  }

  /** Changes the state of the connection and notifies the screens. Doesn't ask the watch for its state. */
  refreshConnectState(deviceState: ConnectState, mac: string): void {
    this.connectionManager.refreshConnectState(deviceState, mac);
  }

  // New watches

  /** Searches for watches nearby. */
  _onStartScanDeviceList(
    _addType: AddDeviceType,
    onWatchFound: (item: AccountDeviceItem) => void,
    onEnd: () => void = () => {},
  ): void {
    void this.scanner.scanForUser(onWatchFound).finally(onEnd);
  }

  /** Stops reporting watches that are found. */
  _onScanEventEmitterRelease(): void {
    this.scanner.stopListening();
  }

  /** Connects a watch that the user has selected from the search results. */
  _onDeviceBounded(mac: string, pid: string, color: string): void {
    this.connectionManager.connectSelectedWatch({ mac, pid: String(pid), color }, true);
  }

  /** Connects the watch whose QR code the user has scanned. */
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
    const blocker = await this.checkOrRequestBluetooth();
    if (!isSameSession()) return;
    if (blocker) {
      this.reportFailure(watch.mac, blocker);
      this.showFailure(blocker);
    } else {
      this.connectionManager.connectSelectedWatch(watch, false);
    }
  }

  /**
   * Call this when the add screen starts to bind a watch. No other watch is connected until `onBindingEnded` is called.
   */
  onBindingStarted(mac: string): void {
    this.connectionManager.onBindingStarted(mac);
  }

  onBindingEnded(isBound: boolean): void {
    this.connectionManager.onBindingEnded(isBound);
  }

  /** Sends the user's data and settings to a newly connected or bound watch. */
  _onDeviceConnected(mac: string, pid: string): void {
    setUpWatch(this, mac, pid);
  }
}
