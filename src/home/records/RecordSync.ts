import type { RecordUpload } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { getConnectedMacs } from '../../device/presence/connectedWatches';
import { DataCache } from '../../platform/DataCache';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { createHourlySlots } from '../../stats/daySlots';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { type CardDataType, RecordType } from './cardDataTypes';

const MAX_REFRESH_DURATION_MS = 5000;
const FAILED_REFRESH_DURATION_MS = 1000;

/** Keeps the cards in sync with the watch, and requests from the cloud what the watch doesn't send. */
export class RecordSync {
  /**
   * Resolves to the MAC address of the watch with the latest records in the cloud. If the account has no watch, the
   * cards show these records.
   */
  private lastUploadDeviceId = Promise.resolve('');
  private cancelRefreshTimer = () => {};
  private refreshDeadline = 0;
  /** Whether to show errors from the cloud, because the user has pulled to refresh. */
  private shouldShowErrors = false;

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<
      HomeServices,
      'cardRecords' | 'cardQueries' | 'recordUploader' | 'watchSettingsSync'
    >,
  ) {}

  onPullToRefresh(): void {
    this.shouldShowErrors = true;
    this._onLoadMoreBleData();
  }

  /** Selects the watch before it sends its records, so that they appear on the right cards. */
  onWatchConnected(): void {
    const { currentMac } = ConnectDevicePresence.getInstance();
    if (currentMac) this.services.cardQueries._onGetCardData(currentMac);
    // A refresh that is still running has started before the watch was connected.
    this.startRefreshing();
  }

  /**
   * Requests new records from the watch, unless it is sending some already. If there is no watch, uploads the records
   * that are stored on the phone.
   */
  _onLoadMoreBleData(): void {
    // Timers pause while the system suspends the app, so a refresh from hours ago may not have ended.
    const isOverdue = this.homeScreen.clock.now() > this.refreshDeadline;
    if (isOverdue || !this.homeScreen.state.isRefreshing) this.startRefreshing();
  }

  private startRefreshing(): void {
    this.homeScreen.setState({ isRefreshing: true });
    this.refreshDeadline = this.homeScreen.clock.now() + MAX_REFRESH_DURATION_MS;
    this.endRefreshingAfter(MAX_REFRESH_DURATION_MS);
    Iot.devicesManager.queryDataNotUpload('').catch(() => {
      this.endRefreshingAfter(FAILED_REFRESH_DURATION_MS);
      void this.uploadRecords();
    });
  }

  private endRefreshingAfter(delayMs: number): void {
    this.cancelRefreshTimer();
    this.cancelRefreshTimer = this.homeScreen.runAfter(delayMs, () => this.endRefreshing());
  }

  private endRefreshing(): void {
    this.cancelRefreshTimer();
    this.homeScreen.setState({ isRefreshing: false });
  }

  /** Uploads the records that are stored on the phone, and then requests the data that the cards still lack. */
  async uploadRecords(): Promise<void> {
    const { homeScreen, services } = this;
    await services.recordUploader._onUploadExerciseData(
      homeScreen.loginInfo,
      homeScreen.languageId,
      false,
      (_, finishedUploads) => this._onRefreshAfterUpload(finishedUploads),
    );
    if (homeScreen.isUnmounted) return;
    services.cardQueries.requestMissingData(this.shouldShowErrors);
    this.shouldShowErrors = false;
    await this.uploadTimeZone();
  }

  /**
   * Updates the cards after an upload. Most records from the watch are shown already, except the night and the vitality
   * score.
   */
  _onRefreshAfterUpload(finishedUploads: readonly RecordUpload[]): void {
    const { homeScreen, services } = this;
    if (homeScreen.isUnmounted) return;
    this.endRefreshing();
    appEvents.emit('RecordsUploaded');
    const recordTypes = finishedUploads.flatMap(({ stateList }) =>
      stateList.map(({ functionId }) => functionId),
    );
    // The user may have switched to another watch meanwhile.
    const mac = ConnectDevicePresence.getInstance().currentMac || homeScreen.getCardDataDeviceId;
    services.cardQueries._onGetCardData(mac);
    services.cardQueries.refreshCards(getCloudDataTypes(recordTypes));
    services.cardRecords.showUploadedRecords(finishedUploads);
    if (!recordTypes.includes(RecordType.vitalityScore))
      void services.cardRecords._onRequestCurrentVitalityScore(homeScreen.getCardDataDeviceId);
  }

  /** Uploads a changed time zone, and reloads the cards, because the cloud then counts the records under other days. */
  private async uploadTimeZone(): Promise<void> {
    const { homeScreen, services } = this;
    const timeZone = await Iot.appManager.getTimeZone().catch(() => undefined);
    const isTimeZoneUnchanged =
      timeZone === undefined || timeZone === DataCache.getInstance().timeZones.timeZoneString;
    if (isTimeZoneUnchanged || homeScreen.isUnmounted) return;
    if (!(await services.watchSettingsSync._onSetTimeZone(timeZone))) return;
    // The hours of the chart are those of the previous time zone.
    homeScreen.setState({ heartRateIllustrationDetail: createHourlySlots() });
    services.cardQueries._onGetNetServerData();
  }

  // The watch whose records the cards show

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

  /** Selects the account's watch for the cards, and connects it if `isStartConnect` is true. */
  _onCheckIsRefreshCardData(isStartConnect: boolean): void {
    const presence = ConnectDevicePresence.getInstance();
    presence._startConnect(isStartConnect, (_, mac) => void this.selectCardWatch(mac));
  }

  /**
   * Selects the watch whose records the cards show. An empty MAC address means that there is none, or that it isn't
   * known yet.
   */
  private async selectCardWatch(mac: string): Promise<void> {
    const { homeScreen, services } = this;
    const presence = ConnectDevicePresence.getInstance();
    if (homeScreen.isUnmounted) return;
    // Show the cards of its model, even while the phone is still searching for the watch.
    if (mac) homeScreen.setState({ pid: presence.pid });
    homeScreen.showInitialConnectState(presence.connectState);
    if (mac) services.cardQueries._onGetCardData(mac);
    else if (presence.isWatchListLoaded) services.cardQueries._onGetCardData(await this.lastUploadDeviceId);
  }

  /** Selects the connected watch for the cards, or else the account's watch. */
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
      services.watchSettingsSync._onGetFirmwareVersion(homeScreen.getCardDataDeviceId);
  }
}

/** Returns the data that the cards need from the cloud after records of these types have been uploaded. */
function getCloudDataTypes(recordTypes: readonly number[]): CardDataType[] {
  const dataTypes: CardDataType[] = [RecordType.sleep];
  if (recordTypes.includes(RecordType.vitalityScore)) dataTypes.push(RecordType.vitalityScore);
  if (recordTypes.includes(RecordType.workout)) dataTypes.push('training load');
  return dataTypes;
}
