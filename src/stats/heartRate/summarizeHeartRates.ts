import { padTwoDigits } from '../../platform/dates/calendar';
import type { ChartInterval } from '../chart/chartLabels';
import { addSamplesToSlots, createHourlySlots } from '../daySlots';
import type { HeartRateStatisticData, SampleEntry } from '../healthStatisticsTypes';

/** A bar from the lowest to the highest heart rate of an hour, or from 0 to the average of a longer interval. */
export interface HeartRateBar extends ChartInterval {
  bottom: number;
  top?: number;
}

export interface HeartRateSummary {
  average?: number;
  highest?: number;
  lowest?: number;
  bars: HeartRateBar[];
}

/** Returns undefined if the period has no heart rates. */
export function summarizeHeartRates(
  data: HeartRateStatisticData | undefined,
  isSingleDay: boolean,
): HeartRateSummary | undefined {
  const { total, heart_rate: entries } = data ?? {};
  if (!total || !entries || (entries.length === 1 && entries[0]?.count === 0)) return undefined;
  return {
    average: total.totalAvg,
    highest: total.totalMax,
    lowest: total.totalMin,
    bars: isSingleDay
      ? createHourlyBars(entries)
      : entries.map(({ index, avg }) => ({ index, bottom: 0, top: avg })),
  };
}

function createHourlyBars(entries: readonly SampleEntry[]): HeartRateBar[] {
  return addSamplesToSlots(createHourlySlots(), entries).map(({ index, minValue, maxValue }) => ({
    time: `${padTwoDigits(index)}:00`,
    index,
    bottom: minValue,
    top: maxValue,
  }));
}
