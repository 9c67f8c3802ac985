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
import { RecordType } from './cardDataTypes';
import { recordParsers, sumTrainingLoadAfter } from './recordParsers';
import { getValueTime, sortRecords } from './recordTimes';

/** The vitality scores of the six days before today, from the cloud. */
interface EarlierScores {
  /** When they were loaded. The sum is only valid on the same day. */
  loadedAt: number;
  /** Sum of the scores in thousandths of a point. */
  sum: number;
  /** Time of the newest score. */
  time?: number;
}

/** Shows records from the watch and the cloud on the cards. The newest value counts, wherever it is from. */
export class CardRecords {
  todayVitalityProps: CurrentVitalityScore = {};
  private earlierScores: EarlierScores | undefined;
  private readonly protocol = new WatchBleProtocol();

  constructor(private readonly homeScreen: HomeScreenBase) {}

  /** Shows records of one type on their card, unless it already shows a newer one. */
  _onRefreshWatchData(unsortedRecords: FunctionDataRecord[], isFromCloud: boolean): void {
    const { homeScreen } = this;
    const records = sortRecords(unsortedRecords);
    const recordType = Number(records[0]?.functionId);
    // The sleep card only shows statistics from the cloud, not the watch's records.
    if (recordType === RecordType.sleep) return;
    if (recordType === RecordType.vitalityScore) {
      void this.requestTodayScore();
      return;
    }
    const parseRecords = recordParsers.get(recordType);
    if (!parseRecords) {
      toastShort(Strings('parsed_to_empty_data'));
      return;
    }
    if (recordType === RecordType.workout && !isFromCloud) this.addTrainingLoad(records);
    const stateChanges = parseRecords(records, homeScreen.state);
    if (stateChanges) homeScreen.setState(stateChanges);
    else
      homeScreen.log(`none of ${records.length} records of type ${recordType} contains a value for a card`);
  }

  /** Adds the workouts that are newer than the one on the card. The cloud doesn't have them yet. */
  private addTrainingLoad(workouts: FunctionDataRecord[]): void {
    const { exerciseHistoryData, trainingLoad } = this.homeScreen.state;
    const addedLoad = sumTrainingLoadAfter(exerciseHistoryData[0]?.start ?? 0, workouts);
    this.homeScreen.setState({ trainingLoad: trainingLoad + addedLoad });
  }

  /**
   * Shows the records of the selected watch that were uploaded. The watch may have sent them before it was selected or
   * before the app started.
   */
  showUploadedRecords(finishedUploads: readonly RecordUpload[]): void {
    const upload = finishedUploads.find(({ deviceId }) => deviceId === this.homeScreen.getCardDataDeviceId);
    const records = (upload?.stateList ?? []).map(({ functionId, data }) => ({
      functionId,
      functionData: data,
    }));
    for (const recordType of recordParsers.keys()) {
      const recordsOfType = records.filter(({ functionId }) => functionId === recordType);
      if (recordsOfType.length > 0) this._onRefreshWatchData(recordsOfType, false);
    }
  }

  /** Call when the cards switch to another watch. */
  clearVitalityScore(): void {
    this.todayVitalityProps = {};
    this.earlierScores = undefined;
  }

  /**
   * Shows a live heart rate. The watch sends 0 if it isn't worn. If the watch has another date, the phone's time
   * counts.
   */
  _onGetCurrentHeartValue(hex: string): void {
    const { currentData, currentTimes } = this.protocol._onGetCurrentHeartValue(hex, LanguageType.English);
    const { lastValue } = currentData;
    if (lastValue <= 0) return;
    const now = Date.now();
    const time = isSameDay(currentTimes, now) ? getValueTime(currentTimes / 1000) : now;
    this.homeScreen.setState({ lastTimeHeartRateData: { lastValue, time } });
  }

  // The vitality score. The cloud has the scores of previous days, the watch has today's score.

  /** Shows the scores of the six days before today. Call with all of the cloud's records. */
  showEarlierScores(records: FunctionDataRecord[]): void {
    const scores = this.protocol._parseVitalityScore(sortRecords(records));
    const latestScore = scores.at(-1);
    this.earlierScores = {
      loadedAt: Date.now(),
      sum: scores.reduce((sum, { lastValue }) => sum + lastValue, 0),
      time: latestScore && latestScore.dateTimes * 1000,
    };
    this.updateVitalityScoreCard();
    void this.requestTodayScore();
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
    if (!earlierScores || !isSameDay(earlierScores.loadedAt, Date.now())) return;
    const { timeStamp = 0, currentValue = 0 } = todayVitalityProps;
    const hasTodayScore = isSameDay(timeStamp * 1000, Date.now());
    const time = hasTodayScore ? timeStamp * 1000 : earlierScores.time;
    const lastValue = earlierScores.sum + (hasTodayScore ? currentValue : 0);
    this.homeScreen.setState({ lastVitalityScoreData: time === undefined ? {} : { lastValue, time } });
  }
}
