import { toNumber } from '../../cloud/toNumber';
import { Strings } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import type { ChartInterval } from '../chart/chartLabels';
import type {
  SleepDayRecord,
  SleepPeriodEntry,
  SleepStatisticData,
  SleepTotal,
} from '../healthStatisticsTypes';
import { _updateOnedayDetailChart, getSleepSeconds, type SleepDayDetailData } from '../sleepBlocks';

export interface SleepBar extends ChartInterval {
  minutes: number;
}

export interface SleepSummary {
  total: SleepTotal;
  /** Only set if the period is a single day. */
  day?: SleepDayDetailData;
  /** Sleep duration of each day or month. Empty if the period is a single day. */
  bars: SleepBar[];
}

type DaySleepData = SleepStatisticData<SleepDayRecord>;
type PeriodSleepData = SleepStatisticData<SleepPeriodEntry>;

/** Returns undefined if the period has no sleep records. */
export function summarizeSleep(
  data: DaySleepData | PeriodSleepData | undefined,
  isSingleDay: boolean,
): SleepSummary | undefined {
  if (!data?.total || !data.sleep_data) return undefined;
  const { total } = data;
  if (!isSingleDay) return { total, bars: (data as PeriodSleepData).sleep_data?.map(toBar) ?? [] };
  const day = _updateOnedayDetailChart(data as DaySleepData, '', DateTimeChangeTool.instance, {
    strings: Strings,
  });
  const hasSleep = day.sleepDetailDataList[0]?.data.length || day.sporadic_naps_dataList.length;
  return hasSleep ? { total, day, bars: [] } : undefined;
}

function toBar(entry: SleepPeriodEntry): SleepBar {
  return {
    index: entry.index,
    minutes: Math.floor(getSleepSeconds(entry) / 60) + toNumber(entry.smallSleepTime),
  };
}
