import { toastShort } from '../../../app/widgets/toast';
import { ConfigDeviceEpoPresence } from '../../../device/ConfigDeviceEpoPresence';
import { type AccountDeviceItem, ConnectState, isSameWatch } from '../../../device/ConnectDevicePresence';
import { BindOwner, watchAccount } from '../../../device/presence/watchAccount';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { phone } from '../../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import type { DeviceCore } from './DeviceCore';
import type { DeviceParts } from './DeviceParts';
import { UNKNOWN_BATTERY } from './deviceState';

/** Between letting go of one watch and reaching for the next. */
const PAUSE_MS = 100;
/** A tap waits no longer for the cloud, which is asked again beside the try. */
const GLANCE_MS = 1000;

const { devicesManager } = Iot;

/** Makes the shown watch the one that the app keeps connected. */
export class Reconnecting {
  constructor(
    private readonly core: DeviceCore,
    private readonly parts: Pick<DeviceParts, 'watches'>,
  ) {}

  /** The user has tapped its card. */
  readonly _onClickTopWatchView = async (): Promise<void> => {
    const { core } = this;
    const { presence } = core;
    const watch = core.state.currentItem;
    if (!watch) return;
    const answer = devicesManager.isDeviceConnect(watch.mac).catch(() => undefined);
    const isConnected = await withTimeout(DEFAULT_TIMEOUT_MS, answer).catch(() => watch.isConnect);
    if (isConnected === undefined) return;
    const hasLeft = !isConnected && (await this.hasLeft(watch));
    if (!this.isOwn(watch)) return;
    if (hasLeft) {
      presence.forgetOwn(watch.mac);
      return this.parts.watches._onRefreshDeviceLists(0);
    }
    const isOnItsWay =
      presence.connectState === ConnectState.connecting && isSameWatch(watch.mac, presence.currentMac);
    presence.makeCurrent(watch);
    if (isConnected) {
      this.parts.watches._onChangeDeviceItemState(ConnectState.connected, watch.mac);
    } else if (isOnItsWay) {
      toastShort(Strings('device_connecting'));
    } else {
      await this.letGoOfOthers();
      core.runAfter(PAUSE_MS, () => this.isOwn(watch) && this.reach(watch));
    }
  };

  /** The user may have removed it while the phone took its time. */
  private isOwn({ mac }: AccountDeviceItem): boolean {
    const { presence, state, isUnmounted } = this.core;
    const isListed = state.listData.some((item) => isSameWatch(item.mac, mac));
    return !isUnmounted && isListed && !presence.unfinished.has(mac.toLowerCase());
  }

  /** The account may have lost it since the list came: that must not cost the user the watch in use. */
  private async hasLeft({ mac }: AccountDeviceItem): Promise<boolean> {
    const { loginInfo, presence } = this.core;
    if (!loginInfo || presence.connectState !== ConnectState.connected) return false;
    const answer = withTimeout(GLANCE_MS, watchAccount.ownerOf(mac, loginInfo));
    return (await answer.catch(() => BindOwner.self)) !== BindOwner.self;
  }

  /** Their links end because the user wants it so: nothing brings them back. */
  private async letGoOfOthers(): Promise<void> {
    const { presence } = this.core;
    presence._onCloseConnectInterval();
    presence._onCloseConnectIntervalStart();
    ConfigDeviceEpoPresence.getInstance()._onCloseDelayEpoInterval();
    if (!(await withTimeout(DEFAULT_TIMEOUT_MS, devicesManager.isDeviceConnecting()).catch(() => false)))
      return;
    presence.isActiveDisConnnect = true;
    devicesManager.disConnectAllDevice().catch(() => {});
  }

  private reach({ mac, color, pid }: AccountDeviceItem): void {
    const { core } = this;
    core.setState({
      battery: UNKNOWN_BATTERY,
      // Android's card moves once the phone has found the watch.
      ...(phone.kind === 'ios' && { deviceConnectState: ConnectState.clickAnunated }),
    });
    core.presence._onReconnectWithMac(mac, color, pid);
  }
}
