import { toastShort } from '../../app/widgets/toast';
import type { RecordReport } from '../../cloud/access/VmMotionMonitoringAccess';
import type { FunctionDataRecord } from '../../device/recordTypes';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { Strings } from '../../i18n/lookup';
import { fromPlatformForm } from '../../platform/native/conventions';
import { Iot } from '../../platform/native/Iot';
import type { CurrentVitalityScore } from '../../platform/native/watchData';
import { nightOf } from '../../stats/sleep/nightOf';
import type { HomeCore } from '../HomeCore';
import type { HomeParts } from '../HomeParts';
import { cardDate, languageTypeOf } from './cardDate';
import { CardFunction } from './cardFunctions';
import { cardReaders } from './cardReaders';
import { emptyCards } from './emptyCards';

/** Puts records on the cards, be they fresh from the watch or kept by the cloud. */
export class RecordCards {
  todayVitalityProps: CurrentVitalityScore = {};
  private readonly protocol = new WatchBleProtocol();
  /** What the watch has put on the cards since the cloud last filled them. */
  private fresh: FunctionDataRecord[][] = [];

  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'days'>,
  ) {}

  _onRefreshWatchData(list: FunctionDataRecord[], isServer: boolean): void {
    const { home } = this;
    const functionId = Number(list[0]?.functionId);
    if (isServer) this.forget(functionId);
    else this.fresh.push(list);
    if (functionId === CardFunction.sleep) {
      if (isServer) this.askForNewestNight(list);
      return;
    }
    if (functionId === CardFunction.vitalityScore) {
      void this.showScores(list, isServer);
      return;
    }
    const readCards = cardReaders.get(functionId);
    if (!readCards) {
      toastShort(Strings('parsed_to_empty_data'));
      return;
    }
    const { state, tranloadValue } = home;
    const dateText = (milliseconds: number) => this.dateText(milliseconds);
    const changes = readCards({ records: list, isServer }, { state, tranloadValue, dateText });
    if (changes) home.setState(changes);
    else home.log(`no card shows any of ${list.length} records of function ${functionId}`);
  }

  _onEmptyWatchData(functionId: number): void {
    this.forget(functionId);
    const changes = emptyCards.get(functionId);
    if (changes) this.home.setState(changes());
    // The watch may have one of today all the same.
    if (functionId === CardFunction.vitalityScore) void this.addScoreOfToday();
  }

  private forget(functionId: number): void {
    this.fresh = this.fresh.filter(([first]) => Number(first?.functionId) !== functionId);
  }

  /**
   * Whether the cards have all of these from the watch. They lack what the phone had fetched before the app was
   * started, or what an incomplete answer of the cloud has replaced.
   */
  areOnCards(uploaded: readonly RecordReport[]): boolean {
    const known = new Set(this.fresh.flat().map(({ functionData }) => functionData.toLowerCase()));
    return uploaded
      .flatMap(({ stateList }) => stateList)
      .every(({ functionId, data }) => !cardReaders.has(functionId) || known.has(data.toLowerCase()));
  }

  _onGetCurrentHeartValue(hex: string): void {
    const languageType = languageTypeOf(this.home.languageId);
    const { currentData, currentTimes } = this.protocol._onGetCurrentHeartValue(hex, languageType);
    const { valueDate, lastValue } = currentData;
    if (lastValue <= 0) return;
    this.home.setState({ lastTimeHeartRateData: { valueDate, lastValue }, lastTimeStampHeart: currentTimes });
  }

  /** The score of today so far, which only the watch knows. */
  async _onRequestCurrentVitalityScore(mac: string): Promise<void> {
    const { home } = this;
    const score = await Iot.devicesManager
      .getCurrentVitalityScore(mac)
      .then(fromPlatformForm)
      .catch(() => undefined);
    if (!score?.timeStamp || home.getCardDataDeviceId !== mac) return;
    this.todayVitalityProps = score;
    this.showScore((score.currentValue ?? 0) + home.lastSixDayVitalityScore, score.timeStamp);
  }

  /** What the watch measured of a night reaches the card through the cloud's statistics only. */
  private askForNewestNight(list: FunctionDataRecord[]): void {
    const [night] = this.protocol._parseSleep(list.slice(0, 1), true);
    if (night) this.parts.days._getSleepStatisticData(nightOf(night));
  }

  /** The cloud knows the days before today, the watch the score of today. */
  private async showScores(list: FunctionDataRecord[], isServer: boolean): Promise<void> {
    const { home } = this;
    const scores = this.protocol._parseVitalityScore(list);
    const [newest] = scores;
    if (!newest) return;
    if (isServer) {
      home.lastSixDayVitalityScore = scores.reduce((sum, { lastValue }) => sum + lastValue, 0);
      this.showScore(home.lastSixDayVitalityScore, newest.dateTimes);
    }
    await this.addScoreOfToday();
  }

  private async addScoreOfToday(): Promise<void> {
    const mac = this.home.getCardDataDeviceId;
    const isConnected = await Iot.devicesManager.isDeviceConnect(mac).catch(() => false);
    if (isConnected) await this._onRequestCurrentVitalityScore(mac);
  }

  private showScore(lastValue: number, seconds: number): void {
    const time = seconds * 1000;
    this.home.setState({
      lastVitalityScoreData: { lastValue, valueDate: this.dateText(time) },
      lastTimeStampVitality: time,
    });
  }

  private dateText(milliseconds: number): string {
    return cardDate(milliseconds, this.home.languageId);
  }
}
