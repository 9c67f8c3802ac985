import type { RecordUpload } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { getConnectedMacs } from '../../device/presence/connectedWatches';
import { DataCache } from '../../platform/DataCache';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { type CardDataType, RecordType } from './cardDataTypes';
import { MAX_BATCH_SIZE } from './WatchDataUpload';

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
  /**
   * Whether to refresh again after the current refresh, which may lack the latest records. This is necessary if the
   * user has pulled to refresh or a watch has connected meanwhile.
   */
  private isAnotherRefreshPending = false;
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
    this.refreshOrQueue();
  }

  /** Selects the watch before it sends its records, so that they appear on the right cards. */
  onWatchConnected(): void {
    const { currentMac } = ConnectDevicePresence.getInstance();
    if (currentMac) this.services.cardQueries._onGetCardData(currentMac);
    this.refreshOrQueue();
  }

  private refreshOrQueue(): void {
    if (this.homeScreen.state.isRefreshing) this.isAnotherRefreshPending = true;
    else this._onLoadMoreBleData();
  }

  /** Requests new records from the watch. If there is no watch, uploads the records that are stored on the phone. */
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

  /**
   * If another refresh is pending, starts it without a gap. Otherwise a waiting search for watches would start in
   * between.
   */
  private endRefreshing(): void {
    this.cancelRefreshTimer();
    const { isAnotherRefreshPending } = this;
    this.isAnotherRefreshPending = false;
    if (isAnotherRefreshPending) this.startRefreshing();
    else this.homeScreen.setState({ isRefreshing: false });
  }

  /** Uploads the records that are stored on the phone, and then requests the data that the cards still lack. */
  async uploadRecords(): Promise<void> {
    const { homeScreen, services } = this;
    await services.recordUploader._onUploadExerciseData(
      homeScreen.loginInfo,
      homeScreen.languageId,
      false,
      (_, finishedUploads, isComplete) => this._onRefreshAfterUpload(finishedUploads, isComplete),
    );
    if (homeScreen.isUnmounted) return;
    services.cardQueries.requestMissingData(this.shouldShowErrors);
    this.shouldShowErrors = false;
    await this.uploadTimeZone();
  }

  /**
   * Updates the cards after an upload. Most records from the watch are shown already, except the night and the vitality
   * score. `isComplete` is false until the tracks of workouts have been uploaded, too.
   */
  _onRefreshAfterUpload(finishedUploads: readonly RecordUpload[], isComplete: boolean): void {
    const { homeScreen, services } = this;
    if (homeScreen.isUnmounted) return;
    services.cardRecords.onRecordsUploaded(finishedUploads);
    appEvents.emit('RecordsUploaded');
    const recordTypes = finishedUploads.flatMap(({ stateList }) =>
      stateList.map(({ functionId }) => functionId),
    );
    if (!recordTypes.includes(RecordType.vitalityScore))
      void services.cardRecords._onRequestCurrentVitalityScore(homeScreen.getCardDataDeviceId);
    const dataTypesToRefresh = getCloudDataTypes(recordTypes);
    if (!isComplete) {
      services.cardQueries.refreshCards(dataTypesToRefresh);
      return;
    }
    this.endRefreshing();
    // There may be more records, e.g. after a week without a connection.
    if (recordTypes.length >= MAX_BATCH_SIZE) void this.uploadRecords();
    // The user may have switched to another watch meanwhile.
    const mac = ConnectDevicePresence.getInstance().currentMac || homeScreen.getCardDataDeviceId;
    services.cardQueries._onGetCardData(mac, undefined, () => {
      // After the cards have switched to another watch, they may show what the previous watch sent last.
      if (finishedUploads.some(({ deviceId }) => deviceId !== homeScreen.getCardDataDeviceId))
        services.cardQueries._onGetNetServerData();
      else services.cardQueries.refreshCards(dataTypesToRefresh);
    });
  }

  /** Uploads a changed time zone, and reloads the cards, because the cloud then counts the records under other days. */
  private async uploadTimeZone(): Promise<void> {
    const { homeScreen, services } = this;
    const timeZone = await Iot.appManager.getTimeZone().catch(() => undefined);
    const isTimeZoneUnchanged =
      timeZone === undefined || timeZone === DataCache.getInstance().timeZones.timeZoneString;
    if (isTimeZoneUnchanged || homeScreen.isUnmounted) return;
    if (await services.watchSettingsSync._onSetTimeZone(timeZone)) services.cardQueries._onGetNetServerData();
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
    const { cardWatchMac } = homeScreen.state;
    let selectedMac = mac || cardWatchMac;
    // The account has no watch.
    if (!mac && presence.isWatchListLoaded) selectedMac = await this.lastUploadDeviceId;
    if (homeScreen.isUnmounted) return;
    homeScreen.showInitialConnectState(presence.connectState);
    // Another watch may have been selected meanwhile.
    if (selectedMac !== undefined && homeScreen.state.cardWatchMac === cardWatchMac)
      services.cardQueries._onGetCardData(selectedMac);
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
