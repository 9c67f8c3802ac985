import { type AccountDeviceItem, ConnectState, isSameWatch } from '../../../device/ConnectDevicePresence';
import { getConnectedMacs } from '../../../device/presence/links';
import type { DeviceCore } from './DeviceCore';
import type { DeviceParts } from './DeviceParts';
import { UNKNOWN_BATTERY } from './deviceState';

const LONGEST_LOADING_MS = 10_000;

/** The account's watches, and which of them the tab shows. */
export class BoundWatches {
  private stopLoading = () => {};

  constructor(
    private readonly core: DeviceCore,
    private readonly parts: Pick<DeviceParts, 'facts'>,
  ) {}

  /** What the connection layer knows already, with the watch first that is connected or was so last. */
  _onGetFirstDeviceList(): void {
    this.take(this.core.presence.accountDeviceLists);
  }

  /** Shows the first watch of the fresh list, also when the user had switched to another. */
  _onRefreshDeviceLists(delaySeconds: number, showLoading = false): void {
    const { core } = this;
    if (core.presence.connectState === ConnectState.connecting) return;
    if (showLoading) {
      if (core.state.loading) return;
      this.startLoading();
    }
    core.presence._getSortDeviceList(delaySeconds, (list) => {
      if (core.isUnmounted) return;
      if (showLoading) this.endLoading();
      this.take(list);
    });
  }

  /** The connection layer knows other watches than the tab shows, as after one was added on the home tab. */
  get isOutdated(): boolean {
    const { presence, state } = this.core;
    const known = presence.accountDeviceLists;
    const isShown = ({ mac }: AccountDeviceItem) => state.listData.some((item) => isSameWatch(item.mac, mac));
    return known.length === 0 || known.length !== state.listData.length || !known.every(isShown);
  }

  _switchDevice(item: AccountDeviceItem): void {
    this.core.setState({ dialog: undefined });
    this.show(item);
  }

  /** An update has ended. After a failure its page is still open. */
  readonly _otaCallback = (mac: string, _pid: string, success: boolean): void => {
    const { core } = this;
    core.log(`_otaCallback mac:${mac} success:${success}`);
    if (core.presence.accountDeviceLists.length > 0) this._onRefreshDeviceLists(0.5, true);
  };

  // The links

  /** Asks the phone which watch is linked, unless one is on its way. */
  async _onGetDeviceConnectState(): Promise<void> {
    const { core } = this;
    if (core.presence.connectState === ConnectState.connecting) return;
    const [linked] = await getConnectedMacs();
    if (core.isUnmounted) return;
    this._onChangeDeviceItemState(linked ? ConnectState.connected : ConnectState.disConnect, linked);
  }

  /** No more than one watch is connected. */
  _onChangeDeviceItemState(state: ConnectState, mac = ''): void {
    const { core } = this;
    const isConnected = state === ConnectState.connected;
    const mark = (item: AccountDeviceItem) => ({
      ...item,
      isConnect: isConnected && isSameWatch(item.mac, mac),
    });
    const { listData, currentItem } = core.state;
    core.setState({
      listData: listData.map(mark),
      currentItem: currentItem && mark(currentItem),
      // Another watch's way to the phone is not this one's.
      deviceConnectState: isSameWatch(mac, core.connectMac) ? state : ConnectState.disConnect,
    });
    if (isConnected) void this.parts.facts._onGetBattery(mac);
  }

  take(listData: readonly AccountDeviceItem[]): void {
    const { core } = this;
    const { askedAbout } = core.state;
    const isGone = askedAbout && !listData.some(({ mac }) => isSameWatch(mac, askedAbout.mac));
    core.setState({ listData, ...(isGone && { dialog: undefined, askedAbout: undefined }) });
    this.show(listData[0]);
  }

  private show(currentItem: AccountDeviceItem | undefined): void {
    const { core } = this;
    const isOther = !isSameWatch(currentItem?.mac ?? '', core.connectMac);
    core.setState({
      currentItem,
      deviceConnectState: currentItem?.isConnect ? ConnectState.connected : ConnectState.disConnect,
      ...(isOther && { battery: UNKNOWN_BATTERY, firmwareVersion: '', newVersionFlag: false }),
    });
    if (currentItem) this.parts.facts._onGetBatteryAndVersion(currentItem);
  }

  // The user waits

  startLoading(): void {
    this.endLoading();
    this.core.setState({ loading: true });
    this.stopLoading = this.core.runAfter(LONGEST_LOADING_MS, () => this.endLoading());
  }

  endLoading(): void {
    this.stopLoading();
    this.core.setState({ loading: false });
  }
}
