import { toastShort } from '../../../app/widgets/toast';
import { ConfigDeviceEpoPresence } from '../../../device/ConfigDeviceEpoPresence';
import { type AccountDeviceItem, ConnectState, isSameWatch } from '../../../device/ConnectDevicePresence';
import { BindOwner, watchOwnership } from '../../../device/presence/watchOwnership';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { phone } from '../../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import type { DeviceCore } from './DeviceCore';
import type { DeviceTabServices } from './DeviceTabServices';
import { UNKNOWN_BATTERY } from './deviceState';

/** Between letting go of one watch and reaching for the next. */
const CONNECT_DELAY_MS = 100;
/** A tap waits no longer for the cloud, which is asked again beside the try. */
const OWNER_CHECK_TIMEOUT_MS = 1000;

const { devicesManager } = Iot;

/** Makes the shown watch the one that the app keeps connected. */
export class WatchConnector {
  constructor(
    private readonly core: DeviceCore,
    private readonly services: Pick<DeviceTabServices, 'watches'>,
  ) {}

  /** The user has tapped its card. */
  readonly _onClickTopWatchView = async (): Promise<void> => {
    const { core } = this;
    const { presence } = core;
    const watch = core.state.currentItem;
    if (!watch) return;
    const connectionCheck = devicesManager.isDeviceConnect(watch.mac).catch(() => undefined);
    const isConnected = await withTimeout(DEFAULT_TIMEOUT_MS, connectionCheck).catch(() => watch.isConnect);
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
      await this.disconnectOthers();
      core.runAfter(CONNECT_DELAY_MS, () => this.isStillListed(watch) && this.connect(watch));
    }
  };

  /** The user may have removed it while the phone took its time. */
  private isStillListed({ mac }: AccountDeviceItem): boolean {
    const { presence, state, isUnmounted } = this.core;
    const isInList = state.listData.some((item) => isSameWatch(item.mac, mac));
    return !isUnmounted && isInList && !presence.pendingMacs.has(mac.toLowerCase());
  }

  /** The account may have lost it since the list came: that must not cost the user the watch in use. */
  private async isRemovedFromAccount({ mac }: AccountDeviceItem): Promise<boolean> {
    const { loginInfo, presence } = this.core;
    if (!loginInfo || presence.connectState !== ConnectState.connected) return false;
    const ownerCheck = withTimeout(OWNER_CHECK_TIMEOUT_MS, watchOwnership.requestOwner(mac, loginInfo));
    return (await ownerCheck.catch(() => BindOwner.self)) !== BindOwner.self;
  }

  /** Their links end because the user wants it so: nothing brings them back. */
  private async disconnectOthers(): Promise<void> {
    const { presence } = this.core;
    presence._onCloseConnectInterval();
    presence._onCloseConnectIntervalStart();
    ConfigDeviceEpoPresence.getInstance()._onCloseDelayEpoInterval();
    if (!(await withTimeout(DEFAULT_TIMEOUT_MS, devicesManager.isDeviceConnecting()).catch(() => false)))
      return;
    presence.isActiveDisConnnect = true;
    devicesManager.disConnectAllDevice().catch(() => {});
  }

  private connect({ mac, color, pid }: AccountDeviceItem): void {
    const { core } = this;
    core.setState({
      battery: UNKNOWN_BATTERY,
      // Android's card moves once the phone has found the watch.
      ...(phone.os === 'ios' && { deviceConnectState: ConnectState.clickAnunated }),
    });
    core.presence._onReconnectWithMac(mac, color, pid);
  }
}
