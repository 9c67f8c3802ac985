import { toastShort } from '../../app/widgets/toast';
import type { RecordReport } from '../../cloud/access/VmMotionMonitoringAccess';
import type { FunctionDataRecord } from '../../device/recordTypes';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { Strings } from '../../i18n/lookup';
import { LanguageType } from '../../platform/DateTimeChangeTool';
import { isSameDay } from '../../platform/dates/calendar';
import { Iot } from '../../platform/native/Iot';
import { parseMaybeJson } from '../../platform/native/nativeResults';
import type { CurrentVitalityScore } from '../../platform/native/watchData';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeCardValue } from '../homeState';
import { type CardDataType, RecordType } from './cardDataTypes';
import { emptyCardStates } from './emptyCardStates';
import { recordParsers, sumTrainingLoad } from './recordParsers';

/** The six days before today, as the cloud knows them. */
interface EarlierScores {
  /** The day that was today. */
  requestedAt: number;
  /** In thousandths of a point. */
  sum: number;
  /** When the newest was made. */
  time?: number;
}

const getHexData = ({ functionData }: FunctionDataRecord) => functionData.toLowerCase();

/** Puts records on the cards, be they fresh from the watch or kept by the cloud. */
export class CardRecords {
  todayVitalityProps: CurrentVitalityScore = {};
  private earlierScores: EarlierScores | undefined;
  private readonly protocol = new WatchBleProtocol();
  /** What the watch has put on the cards since the cloud last filled them. */
  private shownWatchRecords: FunctionDataRecord[][] = [];
  /** What the watch has told and the cloud has still to take. */
  private pendingRecords: FunctionDataRecord[][] = [];
  /** The texts of what the cloud has taken. The phone may tell of a record only after it was uploaded. */
  private readonly uploadedHexData = new Set<string>();
  /** The heart rate of the moment, which the cloud never gets as such. */
  private liveHeartRate: HomeCardValue = {};

  constructor(private readonly homeScreen: HomeScreenBase) {}

  _onRefreshWatchData(records: FunctionDataRecord[], isFromCloud: boolean): void {
    const { homeScreen } = this;
    const recordType = Number(records[0]?.functionId);
    const newWorkouts =
      recordType === RecordType.workout && !isFromCloud ? this.findNewWorkouts(records) : [];
    if (isFromCloud) {
      this.clearShownRecords(recordType);
    } else {
      this.shownWatchRecords.push(records);
      this.pendingRecords.push(recordType === RecordType.workout ? newWorkouts : records);
    }
    // What the watch measured of a night reaches the card through the cloud's statistics only.
    if (recordType === RecordType.sleep) return;
    if (recordType === RecordType.vitalityScore) {
      if (isFromCloud) this.setEarlierScores(records);
      void this.requestTodayScore();
      return;
    }
    const parseChanges = recordParsers.get(recordType);
    if (!parseChanges) {
      toastShort(Strings('parsed_to_empty_data'));
      return;
    }
    const stateChanges = parseChanges({ records, isFromCloud }, homeScreen.state);
    if (stateChanges) homeScreen.setState(stateChanges);
    else homeScreen.log(`no card shows any of ${records.length} records of function ${recordType}`);
    if (newWorkouts.length > 0) this.addTrainingLoad(newWorkouts);
  }

  _onEmptyWatchData(recordType: number): void {
    this.clearShownRecords(recordType);
    const createEmptyState = emptyCardStates.get(recordType);
    if (createEmptyState) this.homeScreen.setState(createEmptyState());
    if (recordType !== RecordType.vitalityScore) return;
    this.setEarlierScores([]);
    // The watch may have one of today all the same.
    void this.requestTodayScore();
  }

  /** Whether an answer that the cloud gave some seconds ago may lack what the watch has put on this card. */
  hasNewerRecords(dataType: CardDataType): boolean {
    if (dataType === 'training load') return true;
    return (
      recordParsers.has(Number(dataType)) &&
      this.shownWatchRecords.some(([firstRecord]) => Number(firstRecord?.functionId) === dataType)
    );
  }

  /** An answer of the cloud has filled the cards: what it couldn't know goes back on them. */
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
      .map((records) => records.filter(this.isPending))
      .filter((records) => records.length > 0);
  }

  private addTrainingLoad(workouts: readonly FunctionDataRecord[]): void {
    this.homeScreen.setState({
      trainingLoad: this.homeScreen.state.trainingLoad + sumTrainingLoad(workouts),
    });
  }

  /** A watch may tell of a workout again: its load counts once. */
  private findNewWorkouts(workouts: readonly FunctionDataRecord[]): FunctionDataRecord[] {
    const pendingHexData = new Set(this.getPendingRecords(RecordType.workout).flat().map(getHexData));
    return workouts.filter((workout) => this.isPending(workout) && !pendingHexData.has(getHexData(workout)));
  }

  /** The cloud has these now. */
  onUploaded(uploadedReports: readonly RecordReport[]): void {
    for (const { stateList } of uploadedReports)
      for (const { data } of stateList) this.uploadedHexData.add(data.toLowerCase());
    this.pendingRecords = this.pendingRecords
      .map((records) => records.filter(this.isPending))
      .filter((records) => records.length > 0);
  }

  private readonly isPending = (record: FunctionDataRecord) => !this.uploadedHexData.has(getHexData(record));

  /** The cards turn to another watch. */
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
   * Whether the cards have all of these from their watch. They lack what the phone had fetched before the app was
   * started, or what an incomplete answer of the cloud has replaced; and a watch may have told its last records when
   * they had turned to another one.
   */
  areAllShown(uploadedReports: readonly RecordReport[]): boolean {
    const shownHexData = new Set(this.shownWatchRecords.flat().map(getHexData));
    const isShown = ({ functionId, data }: RecordReport['stateList'][number]) =>
      !recordParsers.has(functionId) || shownHexData.has(data.toLowerCase());
    return uploadedReports.every(
      ({ deviceId, stateList }) =>
        deviceId === this.homeScreen.getCardDataDeviceId && stateList.every(isShown),
    );
  }

  _onGetCurrentHeartValue(hex: string): void {
    const { currentData, currentTimes } = this.protocol._onGetCurrentHeartValue(hex, LanguageType.English);
    const { lastValue } = currentData;
    if (lastValue <= 0) return;
    this.liveHeartRate = { lastValue, time: currentTimes };
    this.homeScreen.setState({ lastTimeHeartRateData: this.liveHeartRate });
  }

  // The activity score. The cloud knows the days before today, the watch the score of today.

  private setEarlierScores(records: FunctionDataRecord[]): void {
    const scores = this.protocol._parseVitalityScore(records);
    const [latestScore] = scores;
    this.earlierScores = {
      requestedAt: Date.now(),
      sum: scores.reduce((sum, { lastValue }) => sum + lastValue, 0),
      time: latestScore && latestScore.dateTimes * 1000,
    };
    this.updateScoreCard();
  }

  private async requestTodayScore(): Promise<void> {
    const mac = this.homeScreen.getCardDataDeviceId;
    const isConnected = await Iot.devicesManager.isDeviceConnect(mac).catch(() => false);
    if (isConnected) await this._onRequestCurrentVitalityScore(mac);
  }

  /** The score of today so far, which only the watch knows. */
  async _onRequestCurrentVitalityScore(mac: string): Promise<void> {
    const { homeScreen } = this;
    const score = await Iot.devicesManager
      .getCurrentVitalityScore(mac)
      .then(parseMaybeJson)
      .catch(() => undefined);
    if (!score?.timeStamp || homeScreen.getCardDataDeviceId !== mac) return;
    this.todayVitalityProps = score;
    this.updateScoreCard();
  }

  /** Scores of other days than those seven would make up a wrong sum: the card then waits for the cloud. */
  private updateScoreCard(): void {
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
