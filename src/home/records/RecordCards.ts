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
import type { HomeCore } from '../HomeCore';
import type { HomeCardValue } from '../homeState';
import { CardFunction, type HomeList } from './cardFunctions';
import { cardReaders, newLoadOf } from './cardReaders';
import { emptyCards } from './emptyCards';

/** The six days before today, as the cloud knows them. */
interface EarlierScores {
  /** The day that was today. */
  askedOn: number;
  /** In thousandths of a point. */
  sum: number;
  /** When the newest was made. */
  time?: number;
}

const textOf = ({ functionData }: FunctionDataRecord) => functionData.toLowerCase();

/** Puts records on the cards, be they fresh from the watch or kept by the cloud. */
export class RecordCards {
  todayVitalityProps: CurrentVitalityScore = {};
  private earlierScores: EarlierScores | undefined;
  private readonly protocol = new WatchBleProtocol();
  /** What the watch has put on the cards since the cloud last filled them. */
  private fresh: FunctionDataRecord[][] = [];
  /** What the watch has told and the cloud has still to take. */
  private untaken: FunctionDataRecord[][] = [];
  /** The texts of what the cloud has taken. The phone may tell of a record only after it was uploaded. */
  private readonly taken = new Set<string>();
  /** The heart rate of the moment, which the cloud never gets as such. */
  private liveHeartRate: HomeCardValue = {};

  constructor(private readonly home: HomeCore) {}

  _onRefreshWatchData(list: FunctionDataRecord[], isServer: boolean): void {
    const { home } = this;
    const functionId = Number(list[0]?.functionId);
    const newWorkouts = functionId === CardFunction.workout && !isServer ? this.newAmong(list) : [];
    if (isServer) {
      this.forget(functionId);
    } else {
      this.fresh.push(list);
      this.untaken.push(functionId === CardFunction.workout ? newWorkouts : list);
    }
    // What the watch measured of a night reaches the card through the cloud's statistics only.
    if (functionId === CardFunction.sleep) return;
    if (functionId === CardFunction.vitalityScore) {
      if (isServer) this.takeScores(list);
      void this.askForScoreOfToday();
      return;
    }
    const readCards = cardReaders.get(functionId);
    if (!readCards) {
      toastShort(Strings('parsed_to_empty_data'));
      return;
    }
    const changes = readCards({ records: list, isServer }, home.state);
    if (changes) home.setState(changes);
    else home.log(`no card shows any of ${list.length} records of function ${functionId}`);
    if (newWorkouts.length > 0) this.addLoadOf(newWorkouts);
  }

  _onEmptyWatchData(functionId: number): void {
    this.forget(functionId);
    const changes = emptyCards.get(functionId);
    if (changes) this.home.setState(changes());
    if (functionId !== CardFunction.vitalityScore) return;
    this.takeScores([]);
    // The watch may have one of today all the same.
    void this.askForScoreOfToday();
  }

  /** Whether an answer that the cloud gave some seconds ago may lack what the watch has put on this card. */
  isAhead(list: HomeList): boolean {
    if (list === 'training load') return true;
    return cardReaders.has(Number(list)) && this.fresh.some(([first]) => Number(first?.functionId) === list);
  }

  /** An answer of the cloud has filled the cards: what it couldn't know goes back on them. */
  putBack(list: HomeList): void {
    const { home } = this;
    if (list === 'training load') this.addLoadOf(this.untakenOf(CardFunction.workout).flat());
    for (const records of this.untakenOf(list)) {
      this.fresh.push(records);
      home.setState(cardReaders.get(Number(list))?.({ records, isServer: false }, home.state) ?? {});
    }
    if (list === CardFunction.heartRate) this.showLiveHeartRate();
  }

  private showLiveHeartRate(): void {
    const { home, liveHeartRate } = this;
    const { time = 0 } = home.state.lastTimeHeartRateData;
    if (liveHeartRate.time && liveHeartRate.time >= time)
      home.setState({ lastTimeHeartRateData: liveHeartRate });
  }

  private untakenOf(list: HomeList): FunctionDataRecord[][] {
    return this.untaken
      .filter(([first]) => Number(first?.functionId) === list)
      .map((records) => records.filter(this.isUntaken))
      .filter((records) => records.length > 0);
  }

  private addLoadOf(workouts: readonly FunctionDataRecord[]): void {
    this.home.setState({ trainingLoad: this.home.state.trainingLoad + newLoadOf(workouts) });
  }

  /** A watch may tell of a workout again: its load counts once. */
  private newAmong(workouts: readonly FunctionDataRecord[]): FunctionDataRecord[] {
    const known = new Set(this.untakenOf(CardFunction.workout).flat().map(textOf));
    return workouts.filter((workout) => this.isUntaken(workout) && !known.has(textOf(workout)));
  }

  /** The cloud has these now. */
  onTaken(uploaded: readonly RecordReport[]): void {
    for (const { stateList } of uploaded)
      for (const { data } of stateList) this.taken.add(data.toLowerCase());
    this.untaken = this.untaken
      .map((records) => records.filter(this.isUntaken))
      .filter((records) => records.length > 0);
  }

  private readonly isUntaken = (record: FunctionDataRecord) => !this.taken.has(textOf(record));

  /** The cards turn to another watch. */
  forgetWatch(): void {
    this.fresh = [];
    this.untaken = [];
    this.liveHeartRate = {};
    this.todayVitalityProps = {};
    this.earlierScores = undefined;
  }

  private forget(functionId: number): void {
    this.fresh = this.fresh.filter(([first]) => Number(first?.functionId) !== functionId);
  }

  /**
   * Whether the cards have all of these from their watch. They lack what the phone had fetched before the app was
   * started, or what an incomplete answer of the cloud has replaced; and a watch may have told its last records when
   * they had turned to another one.
   */
  areOnCards(uploaded: readonly RecordReport[]): boolean {
    const known = new Set(this.fresh.flat().map(textOf));
    const isKnown = ({ functionId, data }: RecordReport['stateList'][number]) =>
      !cardReaders.has(functionId) || known.has(data.toLowerCase());
    return uploaded.every(
      ({ deviceId, stateList }) => deviceId === this.home.getCardDataDeviceId && stateList.every(isKnown),
    );
  }

  _onGetCurrentHeartValue(hex: string): void {
    const { currentData, currentTimes } = this.protocol._onGetCurrentHeartValue(hex, LanguageType.English);
    const { lastValue } = currentData;
    if (lastValue <= 0) return;
    this.liveHeartRate = { lastValue, time: currentTimes };
    this.home.setState({ lastTimeHeartRateData: this.liveHeartRate });
  }

  // The activity score. The cloud knows the days before today, the watch the score of today.

  private takeScores(list: FunctionDataRecord[]): void {
    const scores = this.protocol._parseVitalityScore(list);
    const [newest] = scores;
    this.earlierScores = {
      askedOn: Date.now(),
      sum: scores.reduce((sum, { lastValue }) => sum + lastValue, 0),
      time: newest && newest.dateTimes * 1000,
    };
    this.showScore();
  }

  private async askForScoreOfToday(): Promise<void> {
    const mac = this.home.getCardDataDeviceId;
    const isConnected = await Iot.devicesManager.isDeviceConnect(mac).catch(() => false);
    if (isConnected) await this._onRequestCurrentVitalityScore(mac);
  }

  /** The score of today so far, which only the watch knows. */
  async _onRequestCurrentVitalityScore(mac: string): Promise<void> {
    const { home } = this;
    const score = await Iot.devicesManager
      .getCurrentVitalityScore(mac)
      .then(parseMaybeJson)
      .catch(() => undefined);
    if (!score?.timeStamp || home.getCardDataDeviceId !== mac) return;
    this.todayVitalityProps = score;
    this.showScore();
  }

  /** Scores of other days than those seven would make up a wrong sum: the card then waits for the cloud. */
  private showScore(): void {
    const { earlierScores, todayVitalityProps } = this;
    if (!earlierScores || !isSameDay(earlierScores.askedOn, Date.now())) return;
    const { timeStamp = 0, currentValue = 0 } = todayVitalityProps;
    const isOfToday = isSameDay(timeStamp * 1000, Date.now());
    const time = isOfToday ? timeStamp * 1000 : earlierScores.time;
    if (time === undefined) return;
    const lastValue = earlierScores.sum + (isOfToday ? currentValue : 0);
    this.home.setState({ lastVitalityScoreData: { lastValue, time } });
  }
}
