import { RecordReader } from './RecordReader';
import type { FunctionDataRecord, HeartRateRecord } from './recordTypes';

export type HexRecords = readonly FunctionDataRecord[];

const reader = new RecordReader();

/**
 * Parses the records in order. `onInvalidRecord` is called for a record that is too short or not hexadecimal. A record
 * is left out if `parseRecord` returns undefined.
 */
export function parseRecords<Result>(
  records: HexRecords,
  minBytes: number,
  parseRecord: (record: RecordReader, hex: string) => Result | undefined,
  onInvalidRecord: (hex: string) => void,
): Result[] {
  // Allocate the whole array at once. Growing it would take longer than parsing a year of records.
  const results = new Array<Result>(records.length);
  let count = 0;
  for (const record of records) {
    // The cloud may return a record without data.
    const functionData = record?.functionData;
    if (
      typeof functionData !== 'string' ||
      !reader.decodeRecord(functionData) ||
      reader.byteCount < minBytes
    ) {
      onInvalidRecord(functionData);
      continue;
    }
    const result = parseRecord(reader, functionData);
    if (result !== undefined) results[count++] = result;
  }
  results.length = count;
  return results;
}

export function parseHeartRates(
  records: HexRecords,
  onInvalidRecord: (hex: string) => void,
): HeartRateRecord['heartRateItemList'] {
  return parseRecords(
    records,
    8,
    (record) => {
      const time = record.getUint32(0);
      return time ? { heartRate: record.getUint32(4), time } : undefined;
    },
    onInvalidRecord,
  );
}
