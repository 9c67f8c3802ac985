import { Strings } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { startOfDay } from '../../platform/dates/calendar';
import { wrappedHour } from '../../platform/dates/clockTexts';
import type { SleepStatisticData } from '../../stats/functionStatistics';
import { _updateOnedayDetailChart } from '../../stats/nightBlocks';
import type { HomeState } from '../homeState';

function timeOfDay(minutes: number): string {
  const { hour, min } = DateTimeChangeTool.instance._onChangeTotalMinToHourMin(minutes);
  return `${wrappedHour(Number(hour))}:${min}`;
}

/** The card of a night: when its last block began and ended, and all of the day's stages. */
export function sleepCard(
  statistics: SleepStatisticData,
  date: string,
  dateText: (milliseconds: number) => string,
): Partial<HomeState> | undefined {
  const records = statistics.sleep_data ?? [];
  if (!statistics.total || records.length === 0) return undefined;
  const { sleepDetailDataList } = _updateOnedayDetailChart(statistics, '', DateTimeChangeTool.instance, {
    strings: Strings,
  });
  const { totalStartTime = 0, totalEndTime = 0 } = sleepDetailDataList.at(-1)?.total ?? {};
  const midnight = startOfDay(date).getTime();
  return {
    sleepQualityData: {
      dateTime: dateText(midnight),
      fallSleepTime: timeOfDay(totalStartTime),
      awakeTime: timeOfDay(totalEndTime),
    },
    lastTimeStampSleep: midnight,
    sleepIllustartionDetail: records.flatMap(({ sleepStages }) => sleepStages),
  };
}
