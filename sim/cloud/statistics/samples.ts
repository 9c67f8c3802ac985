import { WatchFunction } from '../functions';
import type { LocalTime } from '../localTime';
import type { StoredRecord } from '../store/records';
import { sampleValue } from './decode';
import { type Period, sortInto, sumOf } from './period';

const LISTS: Readonly<Record<number, string>> = {
  [WatchFunction.heartRate]: 'heart_rate',
  [WatchFunction.restingHeartRate]: 'heart_rate',
  [WatchFunction.bloodOxygen]: 'blood_oxygen',
  [WatchFunction.stress]: 'watch_stress',
};

export function isSampled(functionId: number): boolean {
  return functionId in LISTS;
}

interface Sample {
  time: number;
  value: number;
}

function average(samples: readonly Sample[]): number {
  return Math.round(sumOf(samples, ({ value }) => value) / samples.length);
}

/** Heart rate, resting heart rate, blood oxygen or stress. Without a sample there are no totals. */
export function sampleStatistics(
  functionId: number,
  records: readonly StoredRecord[],
  period: Period,
  localTime: LocalTime,
) {
  // A watch that found no pulse reports 0.
  const samples = records
    .map(({ time, data }) => ({ time, value: sampleValue(data) }))
    .filter(({ value }) => value > 0);
  const list = LISTS[functionId] ?? '';
  if (samples.length === 0) return { functionId, [list]: [] };

  const isDay = period.parts.length === 1;
  const values = samples.map(({ value }) => value);
  return {
    functionId,
    total: {
      totalAvg: average(samples),
      totalMax: values.reduce((most, value) => Math.max(most, value)),
      totalMin: values.reduce((least, value) => Math.min(least, value)),
    },
    [list]: sortInto(period.parts, samples, ({ time }) => time).map(({ part, items }) => ({
      index: part.index,
      count: items.length,
      avg: items.length > 0 ? average(items) : undefined,
      dataList: isDay ? items.map(({ time, value }) => ({ logTime: localTime.text(time), val: value })) : [],
    })),
  };
}
