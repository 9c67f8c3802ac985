import { toastShort } from '../../../app/widgets/toast';
import { ConfigDeviceEpoPresence } from '../../../device/ConfigDeviceEpoPresence';
import { type AccountDeviceItem, ConnectState, isSameWatch } from '../../../device/ConnectDevicePresence';
import { BindOwner, watchOwnership } from '../../../device/presence/watchOwnership';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { phone } from '../../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import type { DeviceScreenBase } from './DeviceScreenBase';
import type { DeviceTabServices } from './DeviceTabServices';
import { UNKNOWN_BATTERY } from './deviceScreenState';

/** Pause between disconnecting one watch and connecting the next. */
const CONNECT_DELAY_MS = 100;
/**
 * After a tap, the app doesn't wait longer than this for the cloud, because it asks the cloud again while the watch
 * connects.
 */
const OWNER_CHECK_TIMEOUT_MS = 1000;

const { devicesManager } = Iot;

/** Connects the shown watch, and makes it the one that the app keeps connected. */
export class WatchConnector {
  constructor(
    private readonly deviceScreen: DeviceScreenBase,
    private readonly services: Pick<DeviceTabServices, 'watches'>,
  ) {}

  /** Called when the user taps the card of the watch. */
  readonly _onClickTopWatchView = async (): Promise<void> => {
    const { deviceScreen } = this;
    const { presence } = deviceScreen;
    const watch = deviceScreen.state.currentItem;
    if (!watch) return;
    const isConnected = await this.requestConnectionState(watch);
    if (isConnected === undefined) return;
    const isRemoved = !isConnected && (await this.isRemovedFromAccount(watch));
    if (!this.isStillListed(watch)) return;
    if (isRemoved) {
      presence.removeAccountWatch(watch.mac);
      return this.services.watches._onRefreshDeviceLists(0);
    }
    const isConnecting =
      presence.connectState === ConnectState.connecting && isSameWatch(watch.mac, presence.currentMac);
    presence.setCurrentWatch(watch);
    if (isConnected) {
      this.services.watches._onChangeDeviceItemState(ConnectState.connected, watch.mac);
    } else if (isConnecting) {
      toastShort(Strings('device_connecting'));
    } else {
      await this.disconnectAllWatches();
      deviceScreen.runAfter(CONNECT_DELAY_MS, () => this.isStillListed(watch) && this.connect(watch));
    }
  };

  /**
   * Asks the phone whether the watch is connected. Returns undefined if the request fails, and the state that the app
   * last knew if the phone doesn't respond.
   */
  private requestConnectionState(watch: AccountDeviceItem): Promise<boolean | undefined> {
    const responsePromise = devicesManager.isDeviceConnect(watch.mac).catch(() => undefined);
    return withTimeout(DEFAULT_TIMEOUT_MS, responsePromise).catch(() => watch.isConnect);
  }

  /** Whether the watch is still in the list. The user may have removed it before the phone responded. */
  private isStillListed({ mac }: AccountDeviceItem): boolean {
    const { state, isUnmounted } = this.deviceScreen;
    return !isUnmounted && state.listData.some((item) => isSameWatch(item.mac, mac));
  }

  /**
   * Whether the watch has been removed from the account since the list was loaded. If so, the current watch must stay
   * connected.
   */
  private async isRemovedFromAccount({ mac }: AccountDeviceItem): Promise<boolean> {
    const { loginInfo, presence } = this.deviceScreen;
    if (!loginInfo || presence.connectState !== ConnectState.connected) return false;
    const ownerPromise = withTimeout(OWNER_CHECK_TIMEOUT_MS, watchOwnership.requestOwner(mac, loginInfo));
    return (await ownerPromise.catch(() => BindOwner.self)) !== BindOwner.self;
  }

  /** Disconnects all watches, and stops all attempts to reconnect them. */
  private async disconnectAllWatches(): Promise<void> {
    const { presence } = this.deviceScreen;
    presence._onCloseConnectInterval();
    presence._onCloseConnectIntervalStart();
    ConfigDeviceEpoPresence.getInstance()._onCloseDelayEpoInterval();
    if (!(await withTimeout(DEFAULT_TIMEOUT_MS, devicesManager.isDeviceConnecting()).catch(() => false)))
      return;
    presence.isActiveDisConnnect = true;
    devicesManager.disConnectAllDevice().catch(() => {});
  }

  private connect({ mac, color, pid }: AccountDeviceItem): void {
    const { deviceScreen } = this;
    deviceScreen.setState({
      battery: UNKNOWN_BATTERY,
      // On Android, the animation starts only once the phone has found the watch.
      ...(phone.os === 'ios' && { deviceConnectState: ConnectState.clickAnunated }),
    });
    deviceScreen.presence._onReconnectWithMac(mac, color, pid);
  }
}
