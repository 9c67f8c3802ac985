import { Strings } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { startOfDay } from '../../platform/dates/calendar';
import type { SleepDayRecord, SleepStatisticData } from '../../stats/functionStatistics';
import { _updateOnedayDetailChart, sleepsOf, timeOfDay } from '../../stats/nightBlocks';
import type { HomeState } from '../homeState';

const dates = DateTimeChangeTool.instance;

/**
 * The card of a night: when its last block began and ended, and all of the day's stages. On a day with naps only, the
 * last nap takes the place of the block.
 */
export function sleepCard(
  statistics: SleepStatisticData | undefined,
  date: string,
): Partial<HomeState> | undefined {
  const records = statistics ? sleepsOf(statistics) : [];
  const last = records.at(-1);
  if (!statistics?.total || !last) return undefined;
  const night = _updateOnedayDetailChart(statistics, '', dates, { strings: Strings }).sleepDetailDataList.at(
    -1,
  );
  const { totalStartTime, totalEndTime } = night?.data.length ? night.total : timesOf(last);
  return {
    sleepQualityData: {
      day: startOfDay(date).getTime(),
      fallSleepTime: timeOfDay(totalStartTime),
      awakeTime: timeOfDay(totalEndTime),
    },
    sleepIllustartionDetail: records.flatMap(({ sleepStages }) => sleepStages),
  };
}

function timesOf({ startTime, endTime }: SleepDayRecord) {
  const [from, to] = [startTime, endTime].map((time) => dates._onChangeDateTimeToDateObj(time).totalMin);
  return { totalStartTime: from ?? 0, totalEndTime: to ?? 0 };
}
