import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { getConnectedMacs } from '../../device/presence/connectedWatches';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { RecordType } from './cardDataTypes';

/** Selects the watch whose records the cards show. */
export class CardWatchSelector {
  /**
   * Resolves to the MAC address of the watch with the latest records in the cloud. If the account has no watch, the
   * cards show these records.
   */
  private lastUploadDeviceId = Promise.resolve('');

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<HomeServices, 'cardQueries' | 'firmwareNotifier'>,
  ) {}

  /** Requests the MAC address of the watch with the latest records in the cloud. */
  _getLastUploadDeviceId(): void {
    const dateTool = DateTimeChangeTool.instance;
    const query = {
      functionId: String(RecordType.steps),
      deviceId: '',
      startTime: `${dateTool._onGetLastMonthsDate()} 00:00:00`,
      endTime: `${dateTool._onGetCUrrentDate()} 23:59:59`,
    };
    this.lastUploadDeviceId = callCloud(new VmWatchFetchAccess()._onQueryUserExeciseDatas, query).then(
      (response) => response?.list?.[0]?.deviceId ?? '',
      () => '',
    );
  }

  /** Selects the connected watch, or else the account's watch. */
  async _onGetAllConnectDevice(): Promise<void> {
    const { homeScreen, services } = this;
    const [mac] = await getConnectedMacs();
    if (homeScreen.isUnmounted) return;
    const presence = ConnectDevicePresence.getInstance();
    if (!mac || !presence.isBleOpen) {
      // The account's watch is still unknown: there was no network at the start, or no watch in the account.
      this._onCheckIsRefreshCardData(!presence.isWatchListLoaded || presence.accountDeviceLists.length === 0);
      return;
    }
    services.cardQueries._onGetCardData(mac);
    if (!homeScreen.state.newVersionFlag)
      void services.firmwareNotifier._onGetFirmwareVersion(homeScreen.getCardDataDeviceId);
  }

  /** Selects the account's watch, and connects it if `isStartConnect` is true. */
  _onCheckIsRefreshCardData(isStartConnect: boolean): void {
    const { homeScreen, services } = this;
    const presence = ConnectDevicePresence.getInstance();
    presence._startConnect(isStartConnect, async (_, mac) => {
      // Show the cards of its model, even while the phone is still searching for the watch.
      if (mac) homeScreen.setState({ pid: presence.pid });
      homeScreen.showInitialConnectState(presence.connectState);
      if (mac) services.cardQueries._onGetCardData(mac);
      else if (presence.isWatchListLoaded) services.cardQueries._onGetCardData(await this.lastUploadDeviceId);
    });
  }
}
