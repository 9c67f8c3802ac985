import { type AccountDeviceItem, ConnectState, isSameWatch } from '../../../device/ConnectDevicePresence';
import { getConnectedMacs } from '../../../device/presence/connectedWatches';
import type { DeviceScreenBase } from './DeviceScreenBase';
import type { DeviceTabServices } from './DeviceTabServices';
import { UNKNOWN_BATTERY } from './deviceScreenState';

/** Manages the account's watches on the device tab, and which of them is shown. */
export class AccountWatches {
  constructor(
    private readonly deviceScreen: DeviceScreenBase,
    private readonly services: Pick<DeviceTabServices, 'watchInfo'>,
  ) {}

  /** Shows the watches that the connection layer already knows. The connected or last connected watch comes first. */
  _onGetFirstDeviceList(): void {
    this.setWatches(this.deviceScreen.presence.accountDeviceLists);
  }

  /**
   * Loads the list again and shows its first watch, even if the user had switched to another one. But if the user
   * selects a watch while the list is loading, the tab keeps showing this watch.
   */
  _onRefreshDeviceLists(delaySeconds: number, showLoading = false): void {
    const { deviceScreen } = this;
    if (deviceScreen.presence.connectState === ConnectState.connecting) return;
    if (showLoading) {
      if (deviceScreen.state.loading) return;
      deviceScreen.setState({ loading: true });
    }
    const { connectMac: previousMac } = deviceScreen;
    deviceScreen.presence._getSortDeviceList(delaySeconds, (list) => {
      if (deviceScreen.isUnmounted) return;
      deviceScreen.setState({ loading: false, isListLoaded: true });
      const { connectMac } = deviceScreen;
      this.setWatches(list, connectMac === previousMac ? undefined : connectMac);
    });
  }

  /** Whether the tab's list is outdated, e.g. because a watch was added on the home tab. */
  get isListOutdated(): boolean {
    const { presence, state } = this.deviceScreen;
    const accountWatches = presence.accountDeviceLists;
    const isListed = ({ mac }: AccountDeviceItem) =>
      state.listData.some((item) => isSameWatch(item.mac, mac));
    return (
      accountWatches.length === 0 ||
      accountWatches.length !== state.listData.length ||
      !accountWatches.every(isListed)
    );
  }

  /** Shows another watch, without connecting it. */
  _switchDevice(item: AccountDeviceItem): void {
    this.deviceScreen.setState({ dialog: undefined });
    this.showWatch(item);
  }

  /** Called after a firmware update. If it failed, the update screen is still open. */
  readonly _otaCallback = (mac: string, _pid: string, success: boolean): void => {
    const { deviceScreen } = this;
    deviceScreen.log(`_otaCallback mac:${mac} success:${success}`);
    if (deviceScreen.presence.accountDeviceLists.length > 0) this._onRefreshDeviceLists(0.5);
  };

  /** Asks the phone which watch is connected, unless a watch is connecting at the moment. */
  async _onGetDeviceConnectState(): Promise<void> {
    const { deviceScreen } = this;
    if (deviceScreen.presence.connectState === ConnectState.connecting) return;
    const [connectedMac] = await getConnectedMacs();
    if (deviceScreen.isUnmounted) return;
    this._onChangeDeviceItemState(
      connectedMac ? ConnectState.connected : ConnectState.disConnect,
      connectedMac,
    );
  }

  /** Updates the connection state of all watches. At most one watch is connected. */
  _onChangeDeviceItemState(state: ConnectState, mac = ''): void {
    const { deviceScreen } = this;
    const isConnected = state === ConnectState.connected;
    const updateConnection = (item: AccountDeviceItem) => ({
      ...item,
      isConnect: isConnected && isSameWatch(item.mac, mac),
    });
    const { listData, currentItem } = deviceScreen.state;
    deviceScreen.setState({
      listData: listData.map(updateConnection),
      currentItem: currentItem && updateConnection(currentItem),
      // This doesn't apply to the shown watch if another one is connecting.
      deviceConnectState: isSameWatch(mac, deviceScreen.connectMac) ? state : ConnectState.disConnect,
    });
    if (isConnected) void this.services.watchInfo._onGetBattery(mac);
  }

  /** Updates the list. Shows the given watch, or the first one if the list doesn't contain it. */
  setWatches(listData: readonly AccountDeviceItem[], shownMac = ''): void {
    const { deviceScreen } = this;
    const { dialogWatch } = deviceScreen.state;
    const isRemoved = dialogWatch && !listData.some(({ mac }) => isSameWatch(mac, dialogWatch.mac));
    deviceScreen.setState({ listData, ...(isRemoved && { dialog: undefined, dialogWatch: undefined }) });
    this.showWatch(listData.find(({ mac }) => isSameWatch(mac, shownMac)) ?? listData[0]);
  }

  private showWatch(currentItem: AccountDeviceItem | undefined): void {
    const { deviceScreen } = this;
    const { connected, disConnect, connecting, clickAnunated } = ConnectState;
    const { deviceConnectState } = deviceScreen.state;
    const isAnotherWatch = !isSameWatch(currentItem?.mac ?? '', deviceScreen.connectMac);
    // Events report the end of the connection attempt, so don't stop the animation before.
    const isConnecting = !isAnotherWatch && [connecting, clickAnunated].includes(deviceConnectState);
    const unconnectedState = isConnecting ? deviceConnectState : disConnect;
    deviceScreen.setState({
      currentItem,
      deviceConnectState: currentItem?.isConnect ? connected : unconnectedState,
      ...(isAnotherWatch && { battery: UNKNOWN_BATTERY, firmwareVersion: '', newVersionFlag: false }),
    });
    if (currentItem) this.services.watchInfo._onGetBatteryAndVersion(currentItem);
  }
}
