/*
 * Fetches the content of one home card from the cloud and resolves to a function that puts it on
 * the screen, so nothing is shown until the caller runs it. Unlike a failure, which rejects, an
 * empty list of records has an update of its own that tells the card there is nothing. The sleep
 * card takes two queries, one for the records and one for the statistics of the night in the first
 * record.
 */
import { callCloud, getList } from '../../cloud/callCloud';
import { toNumber } from '../../cloud/toNumber';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import type { FunctionDataRecord } from '../../device/recordTypes';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { endOfDay, startOfDay } from '../../platform/dates/calendar';
import { functionStatistics } from '../../stats/functionLog';
import type { SleepStatisticData } from '../../stats/functionStatistics';
import { nightOf } from '../../stats/sleep/nightOf';
import type { TrainingLoadStatisticData } from '../../stats/trainingLoad/trainingLoad';
import type { HomeCore } from '../HomeCore';
import type { HomeParts } from '../HomeParts';
import { CardFunction, type HomeList } from './cardFunctions';
import { cycleInCloud } from './cycleInCloud';
import { sleepCard } from './sleepCard';

/** A whole day of heart rates, one every five minutes. */
const HEART_RATES = 288;

const dates = DateTimeChangeTool.instance;
const daysBack = (days: number) => dates._onGetLastMonthsDate(days);

/** From when to when a card looks for records. */
function timesOf(functionId: number): { startTime: string; endTime: string } {
  // Day counts run backwards from today, so `wholeDays(6, 1)` covers six days and leaves today
  // out, while `wholeDays(30, 0)` covers 31 dates with today.
  const wholeDays = (from: number, to: number) => ({
    startTime: `${daysBack(from)} 00:00:00`,
    endTime: `${daysBack(to)} 23:59:59`,
  });
  if (functionId === CardFunction.vitalityScore) return wholeDays(6, 1);
  if (functionId === CardFunction.steps) return wholeDays(0, 0);
  if (functionId === CardFunction.workout) return wholeDays(30, 0);
  // The remaining cards look back from this moment: both ends carry the current time of day.
  const clock = dates._onGetHourTimes();
  return { startTime: `${daysBack(30)} ${clock}`, endTime: `${daysBack(0)} ${clock}` };
}

/** Loads what the cloud has for the cards. Each answer is a function that shows it. */
export class CardLists {
  private readonly cloud = new VmWatchFetchAccess();
  private readonly protocol = new WatchBleProtocol();

  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'cards'>,
  ) {}

  load(list: HomeList): Promise<() => void> {
    if (list === 'cycle') return this.loadCycle();
    if (list === 'training load') return this.loadTrainingLoad();
    return list === CardFunction.sleep ? this.loadNight() : this.loadRecords(list);
  }

  private async loadRecords(functionId: number): Promise<() => void> {
    const list = await this.ask(functionId);
    const { cards } = this.parts;
    // `_onEmptyWatchData` gets the function ID because an empty list has no record that could tell
    // which card is meant.
    if (list.length === 0) return () => cards._onEmptyWatchData(functionId);
    return () => cards._onRefreshWatchData(list, true);
  }

  /** The card takes the night as the cloud has worked it out. */
  private async loadNight(): Promise<() => void> {
    const list = await this.ask(CardFunction.sleep);
    if (list.length === 0) return () => this.parts.cards._onEmptyWatchData(CardFunction.sleep);
    // Parses just the first record, so the reply has to begin with the night to show. A record
    // that yields no night leaves the card untouched.
    const [night] = this.protocol._parseSleep(list.slice(0, 1), true);
    if (!night) return () => {};
    // The same date picks the statistics and goes to `sleepCard`.
    const date = nightOf(night);
    const changes = await functionStatistics(
      { kind: 'sleep_data', deviceId: this.home.getCardDataDeviceId },
      { condition: 'days', date },
      (statistics?: SleepStatisticData) => sleepCard(statistics, date),
    );
    return () => changes && this.home.setState(changes);
  }

  private async loadTrainingLoad(): Promise<() => void> {
    const days = await callCloud(this.cloud._onGetTrainingLoadData<TrainingLoadStatisticData | undefined>, {
      startTime: startOfDay(daysBack(6)).getTime(),
      endTime: endOfDay(Date.now()).getTime(),
      deviceId: this.home.getCardDataDeviceId,
    });
    // Without `motion_mode` the sum is 0, so the card shows 0 and not the previous load.
    const loads = (days?.motion_mode ?? []).map(({ trainingLoad }) => toNumber(trainingLoad));
    return () => this.home.setState({ trainingLoad: loads.reduce((sum, load) => sum + load, 0) });
  }

  private async loadCycle(): Promise<() => void> {
    const userId = this.home.loginInfo?.userVO.userId;
    // Without a login there is no query. Then, as when no cycle comes back, the returned function
    // changes nothing.
    const cycleData = userId === undefined ? undefined : await cycleInCloud(userId);
    return () => cycleData && this.home.setState({ cycleData });
  }

  private ask(functionId: number): Promise<FunctionDataRecord[]> {
    // The period of 30 days could hold far more than a day of values, so heart rates get a limit:
    // 24 * 12 = 288.
    const pageSize = functionId === CardFunction.heartRate ? HEART_RATES : undefined;
    const deviceId = this.home.getCardDataDeviceId;
    const query = { functionId, ...timesOf(functionId), deviceId, pageSize };
    return callCloud(this.cloud._onQueryUserExeciseDatas, query, getList);
  }
}
