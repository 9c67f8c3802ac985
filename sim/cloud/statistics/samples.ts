import { WatchFunction } from '../functions';
import type { LocalTime } from '../localTime';
import { sampleValue } from './decode';
import { type Part, sumOf } from './period';

const LISTS: Readonly<Record<number, string>> = {
  [WatchFunction.heartRate]: 'heart_rate',
  [WatchFunction.restingHeartRate]: 'heart_rate',
  [WatchFunction.bloodOxygen]: 'blood_oxygen',
  [WatchFunction.stress]: 'watch_stress',
};

export function isSampled(functionId: number): boolean {
  return functionId in LISTS;
}

/** A sample, or all samples of one value. */
export interface SampleRecord {
  data: string;
  /** How many there are of it; one if not given. */
  count?: number;
  /** Of a single one. */
  time?: number;
}

interface Sample {
  value: number;
  count: number;
  time?: number;
}

const countOf = (samples: readonly Sample[]) => sumOf(samples, ({ count }) => count);

function average(samples: readonly Sample[]): number {
  return Math.round(sumOf(samples, ({ value, count }) => value * count) / countOf(samples));
}

/** Heart rate, resting heart rate, blood oxygen or stress. Without a sample there are no totals. */
export function sampleStatistics(
  functionId: number,
  parts: readonly Part[],
  recordsOf: (part: Part) => readonly SampleRecord[],
  localTime: LocalTime,
) {
  const sampled = parts.map((part) => ({
    index: part.index,
    samples: recordsOf(part)
      .map(({ data, count = 1, time }) => ({ value: sampleValue(data), count, time }))
      // A watch that found no pulse reports 0.
      .filter(({ value }) => value > 0),
  }));
  const list = LISTS[functionId] ?? '';
  const all = sampled.flatMap(({ samples }) => samples);
  if (all.length === 0) return { functionId, [list]: [] };

  const values = all.map(({ value }) => value);
  return {
    functionId,
    total: {
      totalAvg: average(all),
      totalMax: values.reduce((most, value) => Math.max(most, value)),
      totalMin: values.reduce((least, value) => Math.min(least, value)),
    },
    [list]: sampled.map(({ index, samples }) => ({
      index,
      count: countOf(samples),
      avg: samples.length > 0 ? average(samples) : undefined,
      dataList: samples.flatMap(({ time, value }) =>
        time === undefined ? [] : [{ logTime: localTime.text(time), val: value }],
      ),
    })),
  };
}
