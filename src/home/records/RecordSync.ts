import type { RecordUpload } from '../../cloud/access/VmMotionMonitoringAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { type CardDataType, RecordType } from './cardDataTypes';

const MAX_REFRESH_DURATION_MS = 5000;
const FAILED_REFRESH_DURATION_MS = 1000;

/**
 * Brings the records from the watch to the cards and the cloud, in three steps:
 *
 * 1. `_onLoadMoreBleData` requests new records from the watch. `CardRecords` shows them as soon as they arrive.
 * 2. When the watch has sent all of them, `WatchEventHandler` calls `uploadRecords`.
 * 3. `_onRefreshAfterUpload` requests from the cloud what the watch doesn't send.
 */
export class RecordSync {
  private cancelRefreshTimer = () => {};
  private refreshDeadline = 0;
  /** Whether to show errors from the cloud, because the user has pulled to refresh. */
  private shouldShowErrors = false;

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<
      HomeServices,
      'cardRecords' | 'cardQueries' | 'recordUploader' | 'timeSync'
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
    this.homeScreen.setState({ isRefreshing: false });
  }

  /** Uploads the records that are stored on the phone, and then requests the data that the cards still lack. */
  async uploadRecords(): Promise<void> {
    const { homeScreen, services } = this;
    // The phone may respond only after a logout. This user's workouts must not get into the next user's account.
    if (homeScreen.isUnmounted) return;
    await services.recordUploader._onUploadExerciseData(
      homeScreen.loginInfo,
      homeScreen.languageId,
      false,
      (_, finishedUploads) => this._onRefreshAfterUpload(finishedUploads),
    );
    services.cardQueries.requestMissingData(this.shouldShowErrors);
    this.shouldShowErrors = false;
    await services.timeSync.uploadChangedTimeZone();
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
}

/** Returns the data that the cards need from the cloud after records of these types have been uploaded. */
function getCloudDataTypes(recordTypes: readonly number[]): CardDataType[] {
  const dataTypes: CardDataType[] = [RecordType.sleep];
  if (recordTypes.includes(RecordType.vitalityScore)) dataTypes.push(RecordType.vitalityScore);
  if (recordTypes.includes(RecordType.workout)) dataTypes.push('training load');
  return dataTypes;
}
