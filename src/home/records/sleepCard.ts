import { Strings } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import type { SleepDayRecord, SleepStatisticData } from '../../stats/healthStatisticsTypes';
import { _updateOnedayDetailChart, formatMinuteOfDay, getValidSleepRecords } from '../../stats/sleepBlocks';
import type { HomeState } from '../homeState';

const dateTool = DateTimeChangeTool.instance;

/**
 * Returns what the sleep card shows: when the last block of sleep started and ended, and all sleep stages of the day.
 * If there were only naps, the times are those of the last nap.
 */
export function createSleepCardState(
  statistics: SleepStatisticData | undefined,
  middleOfNight: number,
): Partial<HomeState> | undefined {
  const sleepRecords = statistics ? getValidSleepRecords(statistics) : [];
  const lastSleepRecord = sleepRecords.at(-1);
  if (!statistics?.total || !lastSleepRecord) return undefined;
  const lastNight = _updateOnedayDetailChart(statistics, '', dateTool, {
    strings: Strings,
  }).sleepDetailDataList.at(-1);
  const { totalStartTime, totalEndTime } = lastNight?.data.length
    ? lastNight.total
    : getStartAndEndMinutes(lastSleepRecord);
  return {
    sleepQualityData: {
      middleOfNight,
      fallSleepTime: formatMinuteOfDay(totalStartTime),
      awakeTime: formatMinuteOfDay(totalEndTime),
    },
    sleepIllustartionDetail: sleepRecords.flatMap(({ sleepStages }) => sleepStages),
  };
}

function getStartAndEndMinutes({ startTime, endTime }: SleepDayRecord) {
  const [startMinutes, endMinutes] = [startTime, endTime].map(
    (time) => dateTool._onChangeDateTimeToDateObj(time).totalMin,
  );
  return { totalStartTime: startMinutes ?? 0, totalEndTime: endMinutes ?? 0 };
}
