import { toastShort } from '../../app/widgets/toast';
import type { RecordUpload } from '../../cloud/access/VmMotionMonitoringAccess';
import type { FunctionDataRecord } from '../../device/recordTypes';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { Strings } from '../../i18n/lookup';
import { LanguageType } from '../../platform/DateTimeChangeTool';
import { isSameDay } from '../../platform/dates/calendar';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { parseMaybeJson } from '../../platform/native/nativeResults';
import type { CurrentVitalityScore } from '../../platform/native/watchData';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeCardValue } from '../homeState';
import { type CardDataType, RecordType } from './cardDataTypes';
import { emptyStateCreators } from './emptyCardStates';
import { recordParsers, sumTrainingLoad } from './recordParsers';
import { isShownTime, sortRecords } from './recordTimes';

/** The vitality scores of the six days before today, from the cloud. */
interface EarlierScores {
  /** Time of the request. The sum is only valid on the same day. */
  requestedAt: number;
  /** Sum of the scores in thousandths of a point. */
  sum: number;
  /** Time of the newest score. */
  time?: number;
}

const getHexData = ({ functionData }: FunctionDataRecord) => functionData.toLowerCase();

/** Shows records on the cards: new ones from the watch, and older ones from the cloud. */
export class CardRecords {
  todayVitalityProps: CurrentVitalityScore = {};
  private earlierScores: EarlierScores | undefined;
  private readonly protocol = new WatchBleProtocol();
  /** Records that the watch has sent since the cloud last updated their card. */
  private shownWatchRecords: FunctionDataRecord[][] = [];
  /** Records from the watch that haven't been uploaded yet. */
  private pendingRecords: FunctionDataRecord[][] = [];
  /** Data of the uploaded records. It is kept because the phone may report a record after its upload. */
  private readonly uploadedHexData = new Set<string>();
  /** The latest live heart rate. It isn't uploaded, so the cloud never returns it. */
  private liveHeartRate: HomeCardValue = {};

  constructor(private readonly homeScreen: HomeScreenBase) {}

  /** Shows records of one type on their card. */
  _onRefreshWatchData(unsortedRecords: FunctionDataRecord[], isFromCloud: boolean): void {
    const { homeScreen } = this;
    const records = sortRecords(unsortedRecords, isFromCloud);
    const recordType = Number(records[0]?.functionId);
    let newWorkouts: FunctionDataRecord[] = [];
    if (isFromCloud) this.clearShownRecords(recordType);
    else newWorkouts = this.addWatchRecords(recordType, records);
    // The sleep card only shows statistics from the cloud, not the watch's records.
    if (recordType === RecordType.sleep) return;
    if (recordType === RecordType.vitalityScore) {
      if (isFromCloud) this.setEarlierScores(records);
      void this.requestTodayScore();
      return;
    }
    const parseRecords = recordParsers.get(recordType);
    if (!parseRecords) {
      toastShort(Strings('parsed_to_empty_data'));
      return;
    }
    const stateChanges = parseRecords({ records, isFromCloud }, homeScreen.state);
    if (stateChanges) homeScreen.setState(stateChanges);
    else
      homeScreen.log(`none of ${records.length} records of type ${recordType} contains a value for a card`);
    if (newWorkouts.length > 0) this.addTrainingLoad(newWorkouts);
  }

  /** Stores records that the watch has sent. Returns the workouts among them that are reported for the first time. */
  private addWatchRecords(recordType: number, records: FunctionDataRecord[]): FunctionDataRecord[] {
    this.shownWatchRecords.push(records);
    if (recordType !== RecordType.workout) {
      this.pendingRecords.push(records);
      return [];
    }
    const newWorkouts = this.findNewWorkouts(records);
    this.pendingRecords.push(newWorkouts);
    return newWorkouts;
  }

  /** Clears the card of a record type. Call when the cloud has no such records. */
  _onEmptyWatchData(recordType: number): void {
    this.clearShownRecords(recordType);
    const createEmptyState = emptyStateCreators.get(recordType);
    if (createEmptyState) this.homeScreen.setState(createEmptyState());
    if (recordType !== RecordType.vitalityScore) return;
    this.setEarlierScores([]);
    // The watch may still have a score for today.
    void this.requestTodayScore();
  }

  /** Whether a response that the cloud sent some seconds ago may lack records from the watch that the card shows. */
  hasNewerRecords(dataType: CardDataType): boolean {
    if (dataType === 'training load') return true;
    return (
      recordParsers.has(Number(dataType)) &&
      this.shownWatchRecords.some(([firstRecord]) => Number(firstRecord?.functionId) === dataType)
    );
  }

  /** Call after a card has shown a response from the cloud. Adds the watch's records that aren't uploaded yet. */
  restoreWatchRecords(dataType: CardDataType): void {
    const { homeScreen } = this;
    if (dataType === 'training load') this.addTrainingLoad(this.getPendingRecords(RecordType.workout).flat());
    for (const records of this.getPendingRecords(dataType)) {
      this.shownWatchRecords.push(records);
      homeScreen.setState(
        recordParsers.get(Number(dataType))?.({ records, isFromCloud: false }, homeScreen.state) ?? {},
      );
    }
    if (dataType === RecordType.heartRate) this.showLiveHeartRate();
  }

  private showLiveHeartRate(): void {
    const { homeScreen, liveHeartRate } = this;
    const { time = 0 } = homeScreen.state.lastTimeHeartRateData;
    if (liveHeartRate.time && liveHeartRate.time >= time)
      homeScreen.setState({ lastTimeHeartRateData: liveHeartRate });
  }

  private getPendingRecords(dataType: CardDataType): FunctionDataRecord[][] {
    return this.pendingRecords
      .filter(([firstRecord]) => Number(firstRecord?.functionId) === dataType)
      .map((records) => records.filter(this.isUploadPending))
      .filter((records) => records.length > 0);
  }

  private addTrainingLoad(workouts: readonly FunctionDataRecord[]): void {
    this.homeScreen.setState({
      trainingLoad: this.homeScreen.state.trainingLoad + sumTrainingLoad(workouts),
    });
  }

  /**
   * Returns the workouts that are reported for the first time. A watch may report them again, but their training load
   * counts only once.
   */
  private findNewWorkouts(workouts: readonly FunctionDataRecord[]): FunctionDataRecord[] {
    const pendingHexData = new Set(this.getPendingRecords(RecordType.workout).flat().map(getHexData));
    return workouts.filter(
      (workout) => this.isUploadPending(workout) && !pendingHexData.has(getHexData(workout)),
    );
  }

  /** Call when the cloud has stored these records. */
  onRecordsUploaded(finishedUploads: readonly RecordUpload[]): void {
    for (const { stateList } of finishedUploads)
      for (const { data } of stateList) this.uploadedHexData.add(data.toLowerCase());
    this.pendingRecords = this.pendingRecords
      .map((records) => records.filter(this.isUploadPending))
      .filter((records) => records.length > 0);
  }

  private readonly isUploadPending = (record: FunctionDataRecord) =>
    !this.uploadedHexData.has(getHexData(record));

  /** Call when the cards switch to another watch. */
  clearWatchData(): void {
    this.shownWatchRecords = [];
    this.pendingRecords = [];
    this.liveHeartRate = {};
    this.todayVitalityProps = {};
    this.earlierScores = undefined;
  }

  private clearShownRecords(recordType: number): void {
    this.shownWatchRecords = this.shownWatchRecords.filter(
      ([firstRecord]) => Number(firstRecord?.functionId) !== recordType,
    );
  }

  /**
   * Whether the cards show all uploaded records. They don't if the phone received some before the app started, if an
   * incomplete response from the cloud replaced some, or if a watch sent some after the cards had switched to another
   * watch.
   */
  areAllRecordsShown(finishedUploads: readonly RecordUpload[]): boolean {
    const shownHexData = new Set(this.shownWatchRecords.flat().map(getHexData));
    const isShown = ({ functionId, data }: RecordUpload['stateList'][number]) =>
      !recordParsers.has(functionId) || shownHexData.has(data.toLowerCase());
    return finishedUploads.every(
      ({ deviceId, stateList }) =>
        deviceId === this.homeScreen.getCardDataDeviceId && stateList.every(isShown),
    );
  }

  /**
   * Shows a live heart rate. The watch sends 0 if it isn't worn. If the watch has another date, or is far ahead of the
   * phone, the phone's time counts.
   */
  _onGetCurrentHeartValue(hex: string): void {
    const { currentData, currentTimes } = this.protocol._onGetCurrentHeartValue(hex, LanguageType.English);
    const { lastValue } = currentData;
    if (lastValue <= 0) return;
    const now = Date.now();
    const time = isSameDay(currentTimes, now) && isShownTime(currentTimes / 1000) ? currentTimes : now;
    this.liveHeartRate = { lastValue, time };
    this.homeScreen.setState({ lastTimeHeartRateData: this.liveHeartRate });
  }

  // The vitality score. The cloud has the scores of previous days, the watch has today's score.

  private setEarlierScores(records: FunctionDataRecord[]): void {
    const scores = this.protocol._parseVitalityScore(records);
    const latestScore = scores.at(-1);
    this.earlierScores = {
      requestedAt: Date.now(),
      sum: scores.reduce((sum, { lastValue }) => sum + lastValue, 0),
      time: latestScore && latestScore.dateTimes * 1000,
    };
    this.updateVitalityScoreCard();
  }

  private async requestTodayScore(): Promise<void> {
    const mac = this.homeScreen.getCardDataDeviceId;
    const isConnected = await Iot.devicesManager.isDeviceConnect(mac).catch(() => false);
    if (isConnected) await this._onRequestCurrentVitalityScore(mac);
  }

  /** Requests today's score, which only the watch has. */
  async _onRequestCurrentVitalityScore(mac: string): Promise<void> {
    const { homeScreen } = this;
    const score = await Iot.devicesManager
      .getCurrentVitalityScore(mac)
      .then(parseMaybeJson)
      .catch(() => undefined);
    if (!score?.timeStamp || homeScreen.getCardDataDeviceId !== mac) return;
    this.todayVitalityProps = score;
    this.updateVitalityScoreCard();
    appEvents.emit('VitalityScoreReceived', score);
  }

  /**
   * Shows the sum of seven days. If the earlier scores were loaded on another day, the sum would be wrong, so the card
   * waits for the cloud.
   */
  private updateVitalityScoreCard(): void {
    const { earlierScores, todayVitalityProps } = this;
    if (!earlierScores || !isSameDay(earlierScores.requestedAt, Date.now())) return;
    const { timeStamp = 0, currentValue = 0 } = todayVitalityProps;
    const hasTodayScore = isSameDay(timeStamp * 1000, Date.now());
    const time = hasTodayScore ? timeStamp * 1000 : earlierScores.time;
    if (time === undefined) return;
    const lastValue = earlierScores.sum + (hasTodayScore ? currentValue : 0);
    this.homeScreen.setState({ lastVitalityScoreData: { lastValue, time } });
  }
}
