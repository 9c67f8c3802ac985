import type { LoginInfo } from '../../cloud/loginInfo';
import type { UserProfile } from '../../cloud/userProfile';
import { translateIfKey } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { backgroundClock, type Clock } from '../../platform/clock';
import type { ConnectPresenceEvent } from '../../platform/eventPayloads';
import { appEvents } from '../../platform/events';
import { phone } from '../../platform/phone';
import { showToast } from '../../platform/showToast';
import { WatchAppearanceType } from '../enumerations';
import {
  type BluetoothBlocker,
  checkBluetoothAccess,
  requestBluetoothAccess,
} from '../permissions/bluetoothAccess';
import {
  type AccountDeviceItem,
  type ColorImage,
  ConnectListerType,
  ConnectState,
  isSameWatch,
  type WatchIdentity,
} from './connectTypes';

type ConnectEventDetails = ConnectPresenceEvent['event'];

/** The state of the connection, which the classes of this folder share and the screens read. */
export class PresenceCore {
  /** MAC address of the current watch. Empty if there is none. */
  currentMac = '';
  /** Product ID of the current watch. */
  pid: string = WatchAppearanceType.square1;
  color = '';
  /** The user's watches, with the current one first. */
  accountDeviceLists: AccountDeviceItem[] = [];
  /** Whether `accountDeviceLists` has been loaded in this session. */
  isWatchListLoaded = false;
  watchColorData: ColorImage[] = [];
  connectState = ConnectState.disConnect;

  /** Whether Bluetooth is on. */
  isBleOpen = true;
  /** Screens set this to true before they disconnect the watch for the user. The app then doesn't reconnect it. */
  isActiveDisConnnect = false;
  /** Whether the app is in the foreground. The home tab updates it. */
  isActive = true;

  languageId = '';
  loginInfo: LoginInfo | undefined;
  userInfo: Partial<UserProfile> | undefined;

  protected hasRequestedBluetooth = false;
  private pendingBluetoothRequest: Promise<BluetoothBlocker | undefined> | undefined;

  /** A new object after each logout. Responses that belong to a previous one are ignored. */
  protected sessionMarker = {};
  /**
   * MAC addresses of watches that the app is disconnecting itself, e.g. because another one is connected. These
   * disconnects aren't reported, unless the watch has become the current one in the meantime.
   */
  readonly expectedDisconnects = new Set<string>();

  constructor(readonly clock: Clock = backgroundClock) {}

  get currentWatch(): WatchIdentity {
    return { mac: this.currentMac, pid: this.pid, color: this.color };
  }

  setCurrentWatch({ mac, pid, color }: WatchIdentity): void {
    this.currentMac = mac;
    this.pid = pid;
    this.color = color;
  }

  /**
   * Returns the data of a watch from the user's list. If it isn't there, assumes the model and colour of the current
   * watch.
   */
  getWatchIdentity(mac: string): WatchIdentity {
    const accountWatch = this.accountDeviceLists.find((item) => isSameWatch(item.mac, mac));
    const { pid, color } = accountWatch ?? this.currentWatch;
    return { mac, pid, color };
  }

  /** Returns a function that returns true until the user logs out. */
  createSessionCheck(): () => boolean {
    const { sessionMarker } = this;
    return () => this.sessionMarker === sessionMarker;
  }

  /**
   * Returns what prevents a connection, or undefined. Requests missing permissions if the user is waiting. On Android,
   * also requests them once after the start. Simultaneous calls share the result.
   */
  async checkOrRequestBluetooth(isUserWaiting = true): Promise<BluetoothBlocker | undefined> {
    if (!isUserWaiting && (this.hasRequestedBluetooth || phone.os === 'ios')) return checkBluetoothAccess();
    // In the background, a request for optional permissions would delay the connection until the user returns.
    if (!isUserWaiting && !this.isActive && !(await checkBluetoothAccess())) return undefined;
    this.pendingBluetoothRequest ??= requestBluetoothAccess().finally(() => {
      this.hasRequestedBluetooth = true;
      this.pendingBluetoothRequest = undefined;
    });
    return this.pendingBluetoothRequest;
  }

  emit(category: ConnectListerType, event: ConnectEventDetails): void {
    appEvents.emit('ConnectPresenceEvent', { category, event });
  }

  /** Reports to the screens why a watch wasn't found, bound or connected. */
  reportFailure(mac: string, errorInfo: ConnectEventDetails['errorInfo']): void {
    this.log(`failed: ${JSON.stringify(errorInfo)}`);
    this.emit(ConnectListerType.boundFail, { mac, errorInfo });
  }

  /**
   * Shows a failure to the user. This is needed for a newly selected watch, because the tabs report only failures of
   * the current one.
   */
  showFailure(reason: ConnectEventDetails['errorInfo']): void {
    if (typeof reason === 'string') showToast(translateIfKey(reason));
  }

  log(message: string): void {
    ConsoleLog._onConsoleLog('ConnectDevicePresence', message);
  }
}
