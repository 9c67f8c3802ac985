import type { LocalTimeConverter } from '../localTime';
import { RecordType } from '../recordTypes';
import { decodeSampleValue } from './decodeRecords';
import { type PeriodPart, sumBy } from './period';

const LIST_NAMES: Readonly<Record<number, string>> = {
  [RecordType.heartRate]: 'heart_rate',
  [RecordType.restingHeartRate]: 'heart_rate',
  [RecordType.bloodOxygen]: 'blood_oxygen',
  [RecordType.stress]: 'watch_stress',
};

export function isSampleRecordType(functionId: number): boolean {
  return functionId in LIST_NAMES;
}

/** A single measurement, or all measurements with the same value. */
export interface SampleRecord {
  data: string;
  /** Number of measurements with this value. Defaults to 1. */
  count?: number;
  /** Only set for a single measurement. */
  time?: number;
}

interface Sample {
  value: number;
  count: number;
  time?: number;
}

const countSamples = (samples: readonly Sample[]) => sumBy(samples, ({ count }) => count);

function getAverage(samples: readonly Sample[]): number {
  return Math.round(sumBy(samples, ({ value, count }) => value * count) / countSamples(samples));
}

/**
 * Calculates the statistics of heart rate, resting heart rate, blood oxygen or stress. Without measurements, there are
 * no totals.
 */
export function calculateSampleStatistics(
  functionId: number,
  parts: readonly PeriodPart[],
  getRecords: (part: PeriodPart) => readonly SampleRecord[],
  timeConverter: LocalTimeConverter,
) {
  const samplesByPart = parts.map((part) => ({
    index: part.index,
    samples: getRecords(part)
      .map(({ data, count = 1, time }) => ({ value: decodeSampleValue(data), count, time }))
      // Watches report 0 if they found no pulse.
      .filter(({ value }) => value > 0),
  }));
  const listName = LIST_NAMES[functionId] ?? '';
  const allSamples = samplesByPart.flatMap(({ samples }) => samples);
  if (allSamples.length === 0) return { functionId, [listName]: [] };

  const values = allSamples.map(({ value }) => value);
  return {
    functionId,
    total: {
      totalAvg: getAverage(allSamples),
      totalMax: values.reduce((max, value) => Math.max(max, value)),
      totalMin: values.reduce((min, value) => Math.min(min, value)),
    },
    [listName]: samplesByPart.map(({ index, samples }) => ({
      index,
      count: countSamples(samples),
      avg: samples.length > 0 ? getAverage(samples) : undefined,
      dataList: samples.flatMap(({ time, value }) =>
        time === undefined ? [] : [{ logTime: timeConverter.format(time), val: value }],
      ),
    })),
  };
}
