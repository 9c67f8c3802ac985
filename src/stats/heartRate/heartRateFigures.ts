import { padTwoDigits } from '../../platform/dates/calendar';
import type { ChartPart } from '../chart/labels';
import { fillSlots, hourlySlots } from '../daySlots';
import type { HeartRateStatisticData, SampledEntry } from '../functionStatistics';

/** From an hour's lowest rate to its highest, or from 0 to the average of a longer part. */
export interface HeartRateBar extends ChartPart {
  from: number;
  to?: number;
}

export interface HeartRateFigures {
  average?: number;
  highest?: number;
  lowest?: number;
  bars: HeartRateBar[];
}

/** Nothing for a period without heart rates. */
export function heartRateFigures(
  data: HeartRateStatisticData | undefined,
  isDay: boolean,
): HeartRateFigures | undefined {
  const { total, heart_rate: entries } = data ?? {};
  if (!total || !entries || (entries.length === 1 && entries[0]?.count === 0)) return undefined;
  return {
    average: total.totalAvg,
    highest: total.totalMax,
    lowest: total.totalMin,
    bars: isDay ? hours(entries) : entries.map(({ index, avg }) => ({ index, from: 0, to: avg })),
  };
}

function hours(entries: readonly SampledEntry[]): HeartRateBar[] {
  return fillSlots(hourlySlots(), entries).map(({ index, minValue, maxValue }) => ({
    time: `${padTwoDigits(index)}:00`,
    index,
    from: minValue,
    to: maxValue,
  }));
}
