/*
 * Queries the cloud for one home card at a time and turns the reply into a function that updates
 * the card. Loading changes no state by itself, so a caller can discard an outdated reply by not
 * calling that function. `requestCardUpdate` picks the way by data type; plain records and sleep
 * share `requestRecords`, and sleep then needs a second query for the statistics of the night
 * found. Rejections aren't caught here, but reach the caller.
 */
import { callCloud, getList } from '../../cloud/callCloud';
import { toNumber } from '../../cloud/toNumber';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import type { FunctionDataRecord } from '../../device/recordTypes';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { endOfDay, startOfDay } from '../../platform/dates/calendar';
import type { SleepStatisticData } from '../../stats/healthStatisticsTypes';
import { requestHealthStatistics } from '../../stats/requestHealthStatistics';
import { getNightDate } from '../../stats/sleep/getNightDate';
import type { TrainingLoadStatisticData } from '../../stats/trainingLoad/trainingLoadLevels';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { type CardDataType, RecordType } from './cardDataTypes';
import { isShownTime, MAX_RECORD_AGE_DAYS, sortRecords } from './recordTimes';
import { requestCycleData } from './requestCycleData';
import { createSleepCardState } from './sleepCard';

/** Number of heart rates per day: one every five minutes. */
const HEART_RATES_PER_DAY = 288;

const dateTool = DateTimeChangeTool.instance;
const getDateDaysAgo = (days: number) => dateTool._onGetLastMonthsDate(days);

/** Returns the period from which a card needs records. */
function getQueryPeriod(recordType: number): { startTime: string; endTime: string } {
  const getWholeDayPeriod = (startDaysAgo: number, endDaysAgo: number) => ({
    startTime: `${getDateDaysAgo(startDaysAgo)} 00:00:00`,
    endTime: `${getDateDaysAgo(endDaysAgo)} 23:59:59`,
  });
  // Ends yesterday: on 31 May it runs from 25 May 00:00:00 to 30 May 23:59:59, six whole days.
  if (recordType === RecordType.vitalityScore) return getWholeDayPeriod(6, 1);
  if (recordType === RecordType.steps) return getWholeDayPeriod(0, 0);
  if (recordType === RecordType.workout) return getWholeDayPeriod(MAX_RECORD_AGE_DAYS, 0);
  // The other cards get a window that moves with the clock, so it starts and ends at the current
  // time of day.
  const timeOfDay = dateTool._onGetHourTimes();
  return {
    startTime: `${getDateDaysAgo(MAX_RECORD_AGE_DAYS)} ${timeOfDay}`,
    endTime: `${getDateDaysAgo(0)} ${timeOfDay}`,
  };
}

/** Loads the data of the cards from the cloud. Each method resolves to a function that shows the loaded data. */
export class CardDataLoader {
  private readonly cloud = new VmWatchFetchAccess();
  private readonly protocol = new WatchBleProtocol();

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<HomeServices, 'cardRecords'>,
  ) {}

  requestCardUpdate(dataType: CardDataType): Promise<() => void> {
    // The two named types go first, as what remains is a numeric record type that can go into a
    // query.
    if (dataType === 'cycle') return this.requestCycleUpdate();
    if (dataType === 'training load') return this.requestTrainingLoadUpdate();
    return dataType === RecordType.sleep ? this.requestSleepUpdate() : this.requestRecordsUpdate(dataType);
  }

  private async requestRecordsUpdate(recordType: number): Promise<() => void> {
    const records = await this.requestRecords(recordType);
    const { cardRecords } = this.services;
    // Earlier scores are passed on even if the list is empty, whereas the other cards keep what
    // they show when no record came.
    if (recordType === RecordType.vitalityScore) return () => cardRecords.showEarlierScores(records);
    return () => records.length > 0 && cardRecords._onRefreshWatchData(records, true);
  }

  /** The sleep card shows the statistics that the cloud has calculated for the night. */
  private async requestSleepUpdate(): Promise<() => void> {
    const records = await this.requestRecords(RecordType.sleep);
    // `findLast` takes the newest night only if the records run from oldest to newest, hence the
    // sorting. Nights with a wake-up time that `isShownTime` refuses are passed over for an
    // earlier one.
    const night = this.protocol
      ._parseSleep(sortRecords(records), true)
      .findLast(({ awakeTime }) => isShownTime(awakeTime));
    if (!night) return () => {};
    // Subtract a millisecond, because a night whose middle is exactly midnight belongs to the first day.
    const middleOfNight = ((night.fallSleepTime + night.awakeTime) / 2) * 1000 - 1;
    const stateChanges = await requestHealthStatistics(
      { recordType: 'sleep_data', deviceId: this.homeScreen.getCardDataDeviceId },
      { condition: 'days', date: getNightDate(night) },
      (statistics?: SleepStatisticData) => createSleepCardState(statistics, middleOfNight),
    );
    // If the statistics yield no changes, the card stays as it is.
    return () => stateChanges && this.homeScreen.setState(stateChanges);
  }

  private async requestTrainingLoadUpdate(): Promise<() => void> {
    // Seven calendar days, today included, given in milliseconds and not as the date texts of the
    // record queries.
    const statistics = await callCloud(
      this.cloud._onGetTrainingLoadData<TrainingLoadStatisticData | undefined>,
      {
        startTime: startOfDay(getDateDaysAgo(6)).getTime(),
        endTime: endOfDay(Date.now()).getTime(),
        deviceId: this.homeScreen.getCardDataDeviceId,
      },
    );
    // A reply without daily loads gives a sum of 0, which does replace the old value. Loads of 5
    // and 7 give 12.
    const dailyLoads = (statistics?.motion_mode ?? []).map(({ trainingLoad }) => toNumber(trainingLoad));
    return () =>
      this.homeScreen.setState({ trainingLoad: dailyLoads.reduce((sum, dailyLoad) => sum + dailyLoad, 0) });
  }

  private async requestCycleUpdate(): Promise<() => void> {
    const cycleData = await requestCycleData();
    return () => cycleData && this.homeScreen.setState({ cycleData });
  }

  private requestRecords(recordType: number): Promise<FunctionDataRecord[]> {
    // 24 hours of 12 values each make 288. The period is much longer, so it is the page size that
    // keeps the reply to a day's worth.
    const pageSize = recordType === RecordType.heartRate ? HEART_RATES_PER_DAY : undefined;
    const deviceId = this.homeScreen.getCardDataDeviceId;
    const query = { functionId: recordType, ...getQueryPeriod(recordType), deviceId, pageSize };
    return callCloud(this.cloud._onQueryUserExeciseDatas, query, getList);
  }
}
