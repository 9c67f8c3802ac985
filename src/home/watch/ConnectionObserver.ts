import { openWhenIdle } from '../../app/navigation/openWhenIdle';
import { toastShort } from '../../app/widgets/toast';
import {
  ConnectDevicePresence,
  ConnectState,
  isSameWatch,
  PEER_REMOVED,
} from '../../device/ConnectDevicePresence';
import { getConnectedMacs } from '../../device/presence/connectedWatches';
import { translateIfKey } from '../../i18n/lookup';
import type { ConnectPresenceEvent } from '../../platform/eventPayloads';
import { appEvents } from '../../platform/events';
import { sendSavedGoals } from '../../profile/tab/sendToWatch';
import { sendUserSwitches } from '../../settings/switches/sendUserSwitches';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';

type EventDetails = ConnectPresenceEvent['event'];

const PAIRING_TIP_DELAY_MS = 500;
/** A connection causes several events in a row. The watch is synced only after the last one. */
const CONNECTION_DEBOUNCE_MS = 300;

/** Updates the home tab and the watch when the connection changes. */
export class ConnectionObserver {
  private readonly presence = ConnectDevicePresence.getInstance();
  private cancelWatchSync = () => {};
  /** Whether the watch has removed its pairing. Only the user can remove it from the phone, too. */
  private isPairingRemoved = false;

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<
      HomeServices,
      'notificationAccess' | 'firmwareNotifier' | 'recordSync' | 'timeSync' | 'cycleCardSync'
    >,
  ) {}

  /** Adds the listeners for connections and for added watches. */
  _devicePresenceLister(): void {
    const { homeScreen } = this;
    homeScreen.listen('ConnectPresenceEvent', ({ category, event }) => {
      if (category === 'boundSuccess') this.onWatchBound(event);
      if (category === 'boundFail') this.onConnectionFailure(event);
      if (category === 'deviceConnectState') this.onConnectStateChange(event);
      if (category === 'pushAddScreen') this._onAddDeviceScreen(event);
    });
    // Send the user's switches to each watch that is added, or added again after a reset.
    homeScreen.listen('AddDeviceFinish', ({ mac, isConnected }) => {
      const { loginInfo } = homeScreen;
      if (isConnected && loginInfo) void sendUserSwitches(mac, String(loginInfo.userVO.userId));
    });
  }

  /** Reads the state of the connection, because changes aren't reported while the app is in the background. */
  async _onGetDeviceConnectState(): Promise<void> {
    const { homeScreen, presence } = this;
    if (presence.currentMac) homeScreen.setState({ pid: presence.pid });
    if (presence.connectState === ConnectState.connecting) return;
    const isConnected = (await getConnectedMacs()).length > 0;
    homeScreen._setNaviConnectStateTitle(isConnected ? ConnectState.connected : ConnectState.disConnect);
  }

  private onWatchBound({ mac = '' }: EventDetails): void {
    this.homeScreen.setState({ newVersionFlag: false });
    this.homeScreen.log(`bound ${mac}`);
    this.services.recordSync.onWatchConnected();
    this.services.cycleCardSync._getFemaleConfig(mac);
  }

  /** Shows an error only for the current watch, and only while the user sees the home tab. */
  private onConnectionFailure({ mac, errorInfo }: EventDetails): void {
    const { homeScreen, presence } = this;
    homeScreen.log(`boundFail ${mac}: ${JSON.stringify(errorInfo)}`);
    if (!mac || !isSameWatch(mac, presence.currentMac)) return;
    if (errorInfo === PEER_REMOVED) {
      this.isPairingRemoved = true;
      void this.showPairingTipOnFocus();
    } else if (homeScreen.homeFlag && presence.isActive && typeof errorInfo === 'string') {
      toastShort(translateIfKey(errorInfo));
    }
  }

  /**
   * Tells the user to remove the pairing from the phone as soon as they see the home tab, unless the watch has
   * connected by then.
   */
  private async showPairingTipOnFocus(): Promise<void> {
    const { homeScreen } = this;
    await homeScreen.waitForState(({ homeFlag }) => homeFlag);
    homeScreen.runInForegroundAfter(PAIRING_TIP_DELAY_MS, () =>
      homeScreen.setState({ showUnbindTip: this.isPairingRemoved }),
    );
  }

  /** The user may have removed the pairing from the phone meanwhile, so try to connect again. */
  onAppResume(): void {
    if (this.isPairingRemoved) this.presence.reconnectCurrentWatch();
    this.isPairingRemoved = false;
  }

  private onConnectStateChange({ mac = '', deviceState = ConnectState.disConnect }: EventDetails): void {
    const { homeScreen, presence } = this;
    homeScreen.log(
      `deviceConnectState ${mac}: ${deviceState}, current ${presence.currentMac} ${presence.pid}`,
    );
    homeScreen.setState({ pid: presence.pid });
    const connectedMac = mac || presence.currentMac;
    if (!connectedMac) return;
    homeScreen._setNaviConnectStateTitle(deviceState);
    if (deviceState === ConnectState.connecting) return;
    this.cancelWatchSync();
    if (deviceState === ConnectState.connected) {
      this.isPairingRemoved = false;
      homeScreen.setState({ newVersionFlag: false });
      this.cancelWatchSync = homeScreen.runAfter(CONNECTION_DEBOUNCE_MS, () => this.syncWatch(connectedMac));
    } else this.services.firmwareNotifier.cancelNotice();
  }

  private syncWatch(mac: string): void {
    const { services } = this;
    services.notificationAccess._onSetUserConfig(mac);
    void services.notificationAccess.onWatchConnected(mac, this.presence.pid);
    services.firmwareNotifier._onGetFirmwareVersion(mac.toLowerCase());
    services.timeSync._onSendChangedTimeZone(mac);
    services.cycleCardSync._getFemaleConfig(mac);
    void sendSavedGoals();
  }

  // Adding a new watch to the account

  /** Opens the screen that adds a watch to the account. */
  private _onAddDeviceScreen({ mac, pid, color = '', isBound = false }: EventDetails): void {
    const { homeScreen } = this;
    const { loginInfo } = homeScreen;
    homeScreen.log(`_onAddDeviceScreen mac:${mac}`);
    if (!mac || !pid || !loginInfo) return;
    openWhenIdle('deviceAddScreen', {
      mac,
      pid,
      color,
      isBound,
      loginInfo,
      connectCallback: _addDeviceCallBack,
    });
  }
}

/** Reports the result of adding a watch. The device tab needs it, even if the watch was added from another tab. */
function _addDeviceCallBack(
  mac: string,
  isBound: boolean,
  pid: string,
  isConnected: boolean,
  message?: string,
): void {
  appEvents.emit('AddDeviceFinish', { mac, isBound, pid, isConnected, message });
}
