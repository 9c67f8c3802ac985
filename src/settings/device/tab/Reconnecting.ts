import { toastShort } from '../../../app/widgets/toast';
import { ConfigDeviceEpoPresence } from '../../../device/ConfigDeviceEpoPresence';
import { type AccountDeviceItem, ConnectState, isSameWatch } from '../../../device/ConnectDevicePresence';
import { Strings } from '../../../i18n/lookup';
import { inTime, PATIENCE } from '../../../platform/inTime';
import { Iot } from '../../../platform/native/Iot';
import { phone } from '../../../platform/phone';
import type { DeviceCore } from './DeviceCore';
import type { DeviceParts } from './DeviceParts';
import { UNKNOWN_BATTERY } from './deviceState';

/** Between letting go of one watch and reaching for the next. */
const PAUSE_MS = 100;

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
    const isConnected = await inTime(PATIENCE, answer).catch(() => watch.isConnect);
    if (isConnected === undefined || !this.isOwn(watch)) return;
    const isOnItsWay =
      presence.connectState === ConnectState.connecting && isSameWatch(watch.mac, presence.currentMac);
    presence.makeCurrent(watch);
    if (isConnected) {
      this.parts.watches._onChangeDeviceItemState(ConnectState.connected, watch.mac);
    } else if (isOnItsWay) {
      toastShort(Strings('device_connecting'));
    } else {
      await this.letGoOfOthers();
      core.after(PAUSE_MS, () => this.isOwn(watch) && this.reach(watch));
    }
  };

  /** The user may have removed it while the phone took its time. */
  private isOwn({ mac }: AccountDeviceItem): boolean {
    const { presence, state, isClosed } = this.core;
    const isListed = state.listData.some((item) => isSameWatch(item.mac, mac));
    return !isClosed && isListed && !presence.unfinished.has(mac.toLowerCase());
  }

  /** Their links end because the user wants it so: nothing brings them back. */
  private async letGoOfOthers(): Promise<void> {
    const { presence } = this.core;
    presence._onCloseConnectInterval();
    presence._onCloseConnectIntervalStart();
    ConfigDeviceEpoPresence.getInstance()._onCloseDelayEpoInterval();
    if (!(await inTime(PATIENCE, devicesManager.isDeviceConnecting()).catch(() => false))) return;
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
