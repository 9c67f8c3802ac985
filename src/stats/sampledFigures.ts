import type { ChartPart } from './chart/labels';
import { fillSlots, halfHourSlots } from './daySlots';
import type { SampledEntry, SampleTotal } from './functionStatistics';

export interface SampledPoint extends ChartPart {
  /** Missing without a sample. */
  value?: number;
}

/** What blood oxygen and stress come down to. */
export interface SampledFigures {
  average: number;
  highest: number;
  lowest: number;
  /** The lowest value of each half hour, or the average of a longer part. */
  points: SampledPoint[];
}

/** Nothing for a period without samples. */
export function sampledFigures(
  total: SampleTotal | undefined,
  entries: readonly SampledEntry[] | undefined,
  isDay: boolean,
): SampledFigures | undefined {
  if (!total || !entries) return undefined;
  return {
    average: total.totalAvg ?? 0,
    highest: total.totalMax,
    lowest: total.totalMin,
    points: isDay ? halfHours(entries) : entries.map(({ index, avg }) => ({ index, value: avg })),
  };
}

function halfHours(entries: readonly SampledEntry[]): SampledPoint[] {
  return fillSlots(halfHourSlots(), entries).map(({ index, dateTime, minValue }) => ({
    time: dateTime,
    index,
    value: minValue || undefined,
  }));
}
