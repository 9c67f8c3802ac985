import type { LoginInfo } from '../../cloud/loginInfo';
import type { UserProfile } from '../../cloud/userProfile';
import { translateIfKey } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { backgroundClock, type Clock } from '../../platform/clock';
import type { ConnectPresenceEvent } from '../../platform/eventPayloads';
import { appEvents } from '../../platform/events';
import { showToast } from '../../platform/showToast';
import { systemServices } from '../../platform/systemServices';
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

/** What the parts of the presence share, and what screens read of it. */
export class PresenceCore {
  /** The current watch; an empty MAC address while there is none. */
  currentMac = '';
  pid: string = WatchAppearanceType.square1;
  color = '';
  /** The watches of the account, the current one first. */
  accountDeviceLists: AccountDeviceItem[] = [];
  /** Whether that list has been told in this session. */
  isWatchListLoaded = false;
  watchColorData: ColorImage[] = [];
  connectState = ConnectState.disConnect;

  isBleOpen = true;
  /** A screen sets it ahead of a disconnect that the user asked for: no reconnect follows. */
  isActiveDisConnnect = false;
  /** The app is in the foreground, as the home tab says. */
  isActive = true;

  languageId = '';
  loginInfo: LoginInfo | undefined;
  userInfo: Partial<UserProfile> | undefined;

  protected hasRequestedBluetooth = false;
  private pendingBluetoothRequest: Promise<BluetoothBlocker | undefined> | undefined;

  /** Another one after each logout: answers to questions of an earlier session are of no interest. */
  protected sessionMarker = {};
  /** Watches that were dropped because another one is connected: nobody has lost them. */
  readonly expectedDisconnects = new Set<string>();
  /**
   * Watches that the cloud may list, though the user has them not yet, or no longer: their binding or their removal
   * has not come to its end.
   */
  readonly pendingMacs = new Set<string>();

  constructor(readonly clock: Clock = backgroundClock) {}

  get currentWatch(): WatchIdentity {
    return { mac: this.currentMac, pid: this.pid, color: this.color };
  }

  setCurrentWatch({ mac, pid, color }: WatchIdentity): void {
    this.currentMac = mac;
    this.pid = pid;
    this.color = color;
  }

  /** As the account has the watch, else as it was last named. */
  getWatchIdentity(mac: string): WatchIdentity {
    const accountWatch = this.accountDeviceLists.find((item) => isSameWatch(item.mac, mac));
    const { pid, color } = accountWatch ?? this.currentWatch;
    return { mac, pid, color };
  }

  /** A test whether the session that is on now still is. */
  createSessionCheck(): () => boolean {
    const { sessionMarker } = this;
    return () => this.sessionMarker === sessionMarker;
  }

  /**
   * What keeps the app from its watches. The user is asked for what is missing when he waits for it, and once after a
   * start, with the app in front. Who comes meanwhile waits for the same answer.
   */
  findBluetoothBlocker(isUserWaiting = true): Promise<BluetoothBlocker | undefined> {
    const isInForeground = this.isActive || systemServices.isPermissionPromptOpen();
    if (!isUserWaiting && (this.hasRequestedBluetooth || !isInForeground)) return checkBluetoothAccess();
    this.pendingBluetoothRequest ??= requestBluetoothAccess().finally(() => {
      this.hasRequestedBluetooth = true;
      this.pendingBluetoothRequest = undefined;
    });
    return this.pendingBluetoothRequest;
  }

  emit(category: ConnectListerType, event: ConnectEventDetails): void {
    appEvents.emit('ConnectPresenceEvent', { category, event });
  }

  /** Tells listeners why a watch was not found, bound or connected. */
  reportFailure(mac: string, errorInfo: ConnectEventDetails['errorInfo']): void {
    this.log(`failed: ${JSON.stringify(errorInfo)}`);
    this.emit(ConnectListerType.boundFail, { mac, errorInfo });
  }

  /** Tabs tell only of the current watch. Who has just picked another one waits for an answer, too. */
  showFailure(reason: ConnectEventDetails['errorInfo']): void {
    if (typeof reason === 'string') showToast(translateIfKey(reason));
  }

  log(message: string): void {
    ConsoleLog._onConsoleLog('ConnectDevicePresence', message);
  }
}
