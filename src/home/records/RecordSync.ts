import type { RecordReport } from '../../cloud/access/VmMotionMonitoringAccess';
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

const MAX_REFRESH_MS = 5000;
const FAILED_REFRESH_MS = 1000;

/** Keeps the cards in step with the watch, and has the cloud asked for what the watch does not tell. */
export class RecordSync {
  /** Whose records an account without a watch sees. */
  private lastUploadDeviceId = Promise.resolve('');
  private cancelEndTimer = () => {};
  private refreshDeadline = 0;
  /** Who pulls or brings a watch while the cards refresh has another refresh follow: this one may lack his records. */
  private isAnotherRefreshPending = false;
  /** The user has pulled, and wants to know what the cloud fails to tell. */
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

  /** Its cards are there before it tells what belongs on them. */
  onWatchConnected(): void {
    const { currentMac } = ConnectDevicePresence.getInstance();
    if (currentMac) this.services.cardQueries._onGetCardData(currentMac);
    this.refreshOrQueue();
  }

  private refreshOrQueue(): void {
    if (this.homeScreen.state.isRefreshing) this.isAnotherRefreshPending = true;
    else this._onLoadMoreBleData();
  }

  /** Asks the watch for the records that it has not reported yet. What waits on the phone goes up without one. */
  _onLoadMoreBleData(): void {
    // Timers stand still while the app is away, and leave a refresh of hours ago as it was.
    const isOverdue = this.homeScreen.clock.now() > this.refreshDeadline;
    if (isOverdue || !this.homeScreen.state.isRefreshing) this.startRefreshing();
  }

  private startRefreshing(): void {
    this.homeScreen.setState({ isRefreshing: true });
    this.refreshDeadline = this.homeScreen.clock.now() + MAX_REFRESH_MS;
    this.endRefreshingAfter(MAX_REFRESH_MS);
    Iot.devicesManager.queryDataNotUpload('').catch(() => {
      this.endRefreshingAfter(FAILED_REFRESH_MS);
      void this.uploadRecords();
    });
  }

  private endRefreshingAfter(ms: number): void {
    this.cancelEndTimer();
    this.cancelEndTimer = this.homeScreen.runAfter(ms, () => this.endRefreshing());
  }

  /** Two in a row leave no gap: whoever waits for the radio would begin in it. */
  private endRefreshing(): void {
    this.cancelEndTimer();
    const { isAnotherRefreshPending } = this;
    this.isAnotherRefreshPending = false;
    if (isAnotherRefreshPending) this.startRefreshing();
    else this.homeScreen.setState({ isRefreshing: false });
  }

  /** Brings to the cloud what waits on the phone, and only then asks for what the cards still lack. */
  async uploadRecords(): Promise<void> {
    const { homeScreen, services } = this;
    await services.recordUploader._onUploadExerciseData(
      homeScreen.loginInfo,
      homeScreen.languageId,
      false,
      (_, uploadedReports, isComplete) => this._onRefreshAfterUpload(uploadedReports, isComplete),
    );
    if (homeScreen.isUnmounted) return;
    services.cardQueries.requestMissing(this.shouldShowErrors);
    this.shouldShowErrors = false;
    await this.uploadTimeZone();
  }

  /**
   * As a rule the cards have taken what the watch reported, but for the night and the score. The cloud has the tracks
   * of workouts last; until then it can't tell all.
   */
  _onRefreshAfterUpload(uploadedReports: readonly RecordReport[], isComplete: boolean): void {
    const { homeScreen, services } = this;
    if (homeScreen.isUnmounted) return;
    services.cardRecords.onUploaded(uploadedReports);
    appEvents.emit('RecordsUploaded');
    const recordTypes = uploadedReports.flatMap(({ stateList }) =>
      stateList.map(({ functionId }) => functionId),
    );
    const dataTypes: CardDataType[] = [RecordType.sleep];
    if (recordTypes.includes(RecordType.vitalityScore)) dataTypes.push(RecordType.vitalityScore);
    else void services.cardRecords._onRequestCurrentVitalityScore(homeScreen.getCardDataDeviceId);
    if (recordTypes.includes(RecordType.workout)) dataTypes.push('training load');
    if (!isComplete) {
      services.cardQueries.refresh(dataTypes);
      return;
    }
    this.endRefreshing();
    // After a week away more records wait.
    if (recordTypes.length >= MAX_BATCH_SIZE) void this.uploadRecords();
    // The user may have put on another watch meanwhile.
    const mac = ConnectDevicePresence.getInstance().currentMac || homeScreen.getCardDataDeviceId;
    services.cardQueries._onGetCardData(mac, undefined, () => {
      if (services.cardRecords.areAllShown(uploadedReports)) services.cardQueries.refresh(dataTypes);
      else services.cardQueries._onGetNetServerData();
    });
  }

  /** What the cloud has made of days is of others in another time zone. */
  private async uploadTimeZone(): Promise<void> {
    const { homeScreen, services } = this;
    const timeZone = await Iot.appManager.getTimeZone().catch(() => undefined);
    const isUnchanged =
      timeZone === undefined || timeZone === DataCache.getInstance().timeZones.timeZoneString;
    if (isUnchanged || homeScreen.isUnmounted) return;
    if (await services.watchSettingsSync._onSetTimeZone(timeZone)) services.cardQueries._onGetNetServerData();
  }

  // The card watch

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

  _onCheckIsRefreshCardData(isStartConnect: boolean): void {
    const presence = ConnectDevicePresence.getInstance();
    presence._startConnect(isStartConnect, (_, mac) => void this.selectCardWatch(mac));
  }

  /** Without an address there is no watch, or nobody has told yet which. */
  private async selectCardWatch(mac: string): Promise<void> {
    const { homeScreen, services } = this;
    const presence = ConnectDevicePresence.getInstance();
    if (homeScreen.isUnmounted) return;
    // Its model's cards, also while the watch itself is still being looked for.
    if (mac) homeScreen.setState({ pid: presence.pid });
    const { cardWatchMac } = homeScreen.state;
    const selectedMac = mac || (presence.isWatchListLoaded ? await this.lastUploadDeviceId : cardWatchMac);
    if (homeScreen.isUnmounted) return;
    homeScreen.showInitialConnectState(presence.connectState);
    // Another watch may have come meanwhile.
    if (selectedMac !== undefined && homeScreen.state.cardWatchMac === cardWatchMac)
      services.cardQueries._onGetCardData(selectedMac);
  }

  async _onGetAllConnectDevice(): Promise<void> {
    const { homeScreen, services } = this;
    const [mac] = await getConnectedMacs();
    if (homeScreen.isUnmounted) return;
    const presence = ConnectDevicePresence.getInstance();
    if (!mac || !presence.isBleOpen) {
      // Nobody has been able to look for the account's watch yet: no network at the start, or none in the account.
      this._onCheckIsRefreshCardData(!presence.isWatchListLoaded || presence.accountDeviceLists.length === 0);
      return;
    }
    services.cardQueries._onGetCardData(mac);
    if (!homeScreen.state.newVersionFlag)
      services.watchSettingsSync._onGetFirmwareVersion(homeScreen.getCardDataDeviceId);
  }
}
