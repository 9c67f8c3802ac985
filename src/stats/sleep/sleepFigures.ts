/*
 * Condenses the sleep data of a period into what the charts need: the totals plus either the
 * details of one day or a bar for each entry of a longer period.
 */
import { toNumber } from '../../cloud/toNumber';
import { Strings } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import type { ChartPart } from '../chart/labels';
import type { SleepDayRecord, SleepPeriodEntry, SleepStatisticData, SleepTotal } from '../functionStatistics';
import { _updateOnedayDetailChart, type SleepDayDetailData, secondsOf } from '../nightBlocks';

export interface SleepBar extends ChartPart {
  minutes: number;
}

export interface SleepFigures {
  total: SleepTotal;
  /** Of a single day. */
  day?: SleepDayDetailData;
  /** Of a longer period. */
  bars: SleepBar[];
}

type DayStatistics = SleepStatisticData<SleepDayRecord>;
type LongStatistics = SleepStatisticData<SleepPeriodEntry>;

/** Nothing for a period without sleep. */
export function sleepFigures(
  data: DayStatistics | LongStatistics | undefined,
  isDay: boolean,
): SleepFigures | undefined {
  if (!data?.total || !data.sleep_data) return undefined;
  const { total } = data;
  // The flag alone decides how the entries are read. The casts check nothing at run time, so isDay
  // has to match the data.
  if (!isDay) return { total, bars: (data as LongStatistics).sleep_data?.map(barOf) ?? [] };
  const day = _updateOnedayDetailChart(data as DayStatistics, '', DateTimeChangeTool.instance, {
    strings: Strings,
  });
  const hasSleep = day.sleepDetailDataList[0]?.data.length || day.sporadic_naps_dataList.length;
  return hasSleep ? { total, day, bars: [] } : undefined;
}

function barOf(entry: SleepPeriodEntry): SleepBar {
  // Only the seconds are divided and rounded down, while smallSleepTime is added as minutes: 3659
  // seconds and 20 give 60 + 20 = 80.
  return { index: entry.index, minutes: Math.floor(secondsOf(entry) / 60) + toNumber(entry.smallSleepTime) };
}
