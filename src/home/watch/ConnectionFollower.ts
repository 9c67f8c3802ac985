import { openWhenIdle } from '../../app/navigation/openWhenIdle';
import { toastShort } from '../../app/widgets/toast';
import {
  ConnectDevicePresence,
  ConnectState,
  isSameWatch,
  PEER_REMOVED,
} from '../../device/ConnectDevicePresence';
import { getConnectedMacs } from '../../device/presence/links';
import { translateIfKey } from '../../i18n/lookup';
import type { ConnectPresenceEvent } from '../../platform/eventPayloads';
import { appEvents } from '../../platform/events';
import { bringPickedGoals } from '../../profile/tab/toWatch';
import type { HomeCore } from '../HomeCore';
import type { HomeParts } from '../HomeParts';

type Details = ConnectPresenceEvent['event'];

const PAIRING_TIP_DELAY = 500;
/** One connection is told as several: the link is up, the watch has the time, all is done. */
const SETTLING_TIME = 300;

/** Does on the home tab what each change of the connection asks for. */
export class ConnectionFollower {
  private readonly presence = ConnectDevicePresence.getInstance();
  private cancelUpkeep = () => {};
  /** The watch has removed its pairing, and only the user can have the phone forget it, too. */
  private isPairingGone = false;

  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'access' | 'firmware' | 'records' | 'upkeep'>,
  ) {}

  _devicePresenceLister(): void {
    this.home.listen('ConnectPresenceEvent', ({ category, event }) => {
      if (category === 'boundSuccess') this.onBound(event);
      if (category === 'boundFail') this.onFailure(event);
      if (category === 'deviceConnectState') this.onConnectState(event);
      if (category === 'pushAddScreen') this._onAddDeviceScreen(event);
    });
  }

  /** Nothing tells the home tab of what changed while the app lay in the background. */
  async _onGetDeviceConnectState(): Promise<void> {
    const { home, presence } = this;
    if (presence.currentMac) home.setState({ pid: presence.pid });
    if (presence.connectState === ConnectState.connecting) return;
    const isConnected = (await getConnectedMacs()).length > 0;
    if (home.isUnmounted) return;
    home._setNaviConnectStateTitle(isConnected ? ConnectState.connected : ConnectState.disConnect);
  }

  private onBound({ mac = '' }: Details): void {
    this.home.setState({ newVersionFlag: false });
    this.home.log(`bound ${mac}`);
    this.parts.records.onConnected();
    this.parts.upkeep._getFemaleConfig(mac);
  }

  /** Only the current watch's own failures are the home tab's to tell, and only while somebody looks. */
  private onFailure({ mac, errorInfo }: Details): void {
    const { home, presence } = this;
    home.log(`boundFail ${mac}: ${JSON.stringify(errorInfo)}`);
    if (!mac || !isSameWatch(mac, presence.currentMac)) return;
    if (errorInfo === PEER_REMOVED) {
      this.isPairingGone = true;
      void home
        .when(({ homeFlag }) => homeFlag)
        .then(() =>
          home.runAfter(PAIRING_TIP_DELAY, () => home.setState({ showUnbindTip: this.isPairingGone })),
        );
    } else if (home.homeFlag && presence.isActive && typeof errorInfo === 'string') {
      toastShort(translateIfKey(errorInfo));
    }
  }

  /** The phone may have forgotten the watch by now: one more try tells. */
  onReturn(): void {
    if (this.isPairingGone) this.presence.reconnectOwn();
    this.isPairingGone = false;
  }

  private onConnectState({ mac = '', deviceState = ConnectState.disConnect }: Details): void {
    const { home, presence } = this;
    home.log(`deviceConnectState ${mac}: ${deviceState}, current ${presence.currentMac} ${presence.pid}`);
    home.setState({ pid: presence.pid });
    const watch = mac || presence.currentMac;
    if (!watch) return;
    home._setNaviConnectStateTitle(deviceState);
    if (deviceState === ConnectState.connecting) return;
    this.cancelUpkeep();
    if (deviceState === ConnectState.connected) {
      this.isPairingGone = false;
      home.setState({ newVersionFlag: false });
      this.cancelUpkeep = home.runAfter(SETTLING_TIME, () => this.lookAfter(watch));
    } else this.parts.firmware.withdraw();
  }

  private lookAfter(mac: string): void {
    const { home, parts } = this;
    parts.upkeep._onSetUserConfig(mac);
    void parts.access.onConnected(mac, this.presence.pid);
    parts.upkeep._onGetFirmwareVersion(mac.toLowerCase());
    parts.upkeep._onSendChangedTimeZone(mac);
    parts.upkeep._getFemaleConfig(mac);
    if (home.loginInfo) void bringPickedGoals(home.loginInfo.userVO.userId);
  }

  // A watch that is new to the account

  private _onAddDeviceScreen({ mac, pid, color = '', isBound = false }: Details): void {
    const { home } = this;
    const { loginInfo } = home;
    home.log(`_onAddDeviceScreen mac:${mac}`);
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

/** The device tab waits for the outcome, whichever tab the watch was added from. */
function _addDeviceCallBack(
  mac: string,
  isBound: boolean,
  pid: string,
  isConnected: boolean,
  message?: string,
): void {
  appEvents.emit('AddDeviceFinish', { mac, isBound, pid, isConnected, message });
}
