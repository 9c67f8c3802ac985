import type { ChartInterval } from './chart/chartLabels';
import { addSamplesToSlots, createHalfHourSlots } from './daySlots';
import type { SampleEntry, SampleTotal } from './healthStatisticsTypes';

export interface SamplePoint extends ChartInterval {
  /** Undefined if there is no sample. */
  value?: number;
}

/** Statistics of blood oxygen or stress, as the screens show them. */
export interface SampleSummary {
  average: number;
  highest: number;
  lowest: number;
  /** The lowest value of each half hour, or the average of each day or month. */
  points: SamplePoint[];
}

/** Returns undefined if the period has no samples. */
export function summarizeSamples(
  total: SampleTotal | undefined,
  entries: readonly SampleEntry[] | undefined,
  isSingleDay: boolean,
): SampleSummary | undefined {
  if (!total || !entries) return undefined;
  return {
    average: total.totalAvg ?? 0,
    highest: total.totalMax,
    lowest: total.totalMin,
    points: isSingleDay
      ? createHalfHourPoints(entries)
      : entries.map(({ index, avg }) => ({ index, value: avg })),
  };
}

function createHalfHourPoints(entries: readonly SampleEntry[]): SamplePoint[] {
  return addSamplesToSlots(createHalfHourSlots(), entries).map(({ index, dateTime, minValue }) => ({
    time: dateTime,
    index,
    value: minValue || undefined,
  }));
}
