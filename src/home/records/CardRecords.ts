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

/**
 * Shows records on the cards: the cloud's response, and the watch's records that were uploaded after the request or
 * aren't uploaded yet.
 */
export class CardRecords {
  todayVitalityProps: CurrentVitalityScore = {};
  private earlierScores: EarlierScores | undefined;
  private readonly protocol = new WatchBleProtocol();
  /** Records from the watch that the cloud's responses may lack. */
  private watchRecords: FunctionDataRecord[][] = [];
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
    if (!isFromCloud) this.addWatchRecords(recordType, records);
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
  }

  /** Stores records that the watch has sent, and adds the training load of workouts that it hasn't sent before. */
  private addWatchRecords(recordType: number, records: FunctionDataRecord[]): void {
    const isWorkout = recordType === RecordType.workout;
    const previousLoad = isWorkout ? this.getPendingTrainingLoad() : 0;
    this.watchRecords.push(records);
    if (isWorkout) this.addTrainingLoad(this.getPendingTrainingLoad() - previousLoad);
  }

  /** Clears the card of a record type. Call when the cloud has no such records. */
  _onEmptyWatchData(recordType: number): void {
    const createEmptyState = emptyStateCreators.get(recordType);
    if (createEmptyState) this.homeScreen.setState(createEmptyState());
    if (recordType !== RecordType.vitalityScore) return;
    this.setEarlierScores([]);
    // The watch may still have a score for today.
    void this.requestTodayScore();
  }

  /** Call after a card has shown a response from the cloud. Adds the watch's records that the response may lack. */
  restoreWatchRecords(dataType: CardDataType): void {
    const { homeScreen, liveHeartRate } = this;
    if (dataType === 'training load') this.addTrainingLoad(this.getPendingTrainingLoad());
    for (const records of this.getWatchRecords(dataType)) {
      homeScreen.setState(
        recordParsers.get(Number(dataType))?.({ records, isFromCloud: false }, homeScreen.state) ?? {},
      );
    }
    const { time = 0 } = homeScreen.state.lastTimeHeartRateData;
    if (dataType === RecordType.heartRate && liveHeartRate.time && liveHeartRate.time >= time)
      homeScreen.setState({ lastTimeHeartRateData: liveHeartRate });
  }

  private getWatchRecords(dataType: CardDataType): FunctionDataRecord[][] {
    return this.watchRecords.filter(([firstRecord]) => Number(firstRecord?.functionId) === dataType);
  }

  private addTrainingLoad(trainingLoad: number): void {
    this.homeScreen.setState({ trainingLoad: this.homeScreen.state.trainingLoad + trainingLoad });
  }

  /** Returns the training load of the workouts that aren't uploaded yet. The watch may have sent each several times. */
  private getPendingTrainingLoad(): number {
    const workouts = this.getWatchRecords(RecordType.workout).flat().filter(this.isUploadPending);
    return sumTrainingLoad([...new Map(workouts.map((workout) => [getHexData(workout), workout])).values()]);
  }

  /**
   * Call when the cloud has stored these records. Shows those that the watch hasn't sent since the app started or since
   * the cards switched to this watch.
   */
  onRecordsUploaded(finishedUploads: readonly RecordUpload[]): void {
    const shownHexData = new Set(this.watchRecords.flat().map(getHexData));
    for (const { deviceId, stateList } of finishedUploads) {
      const records = stateList.map(({ functionId, data }) => ({ functionId, functionData: data }));
      const missingRecords = records.filter(
        (record) => this.isUploadPending(record) && !shownHexData.has(getHexData(record)),
      );
      for (const record of records) this.uploadedHexData.add(getHexData(record));
      if (deviceId !== this.homeScreen.getCardDataDeviceId) continue;
      for (const recordType of recordParsers.keys()) {
        const missingOfType = missingRecords.filter(({ functionId }) => functionId === recordType);
        if (missingOfType.length > 0) this._onRefreshWatchData(missingOfType, false);
      }
    }
  }

  private readonly isUploadPending = (record: FunctionDataRecord) =>
    !this.uploadedHexData.has(getHexData(record));

  /** Call before all cards are reloaded. The responses will contain the uploaded records. */
  removeUploadedRecords(): void {
    this.watchRecords = this.watchRecords
      .map((records) => records.filter(this.isUploadPending))
      .filter((records) => records.length > 0);
  }

  /** Call when the cards switch to another watch. */
  clearWatchData(): void {
    this.watchRecords = [];
    this.liveHeartRate = {};
    this.todayVitalityProps = {};
    this.earlierScores = undefined;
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
