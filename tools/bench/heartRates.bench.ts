import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { readHeartRates } from '../../src/device/readRecords';
import { median, reportRatio } from './ratio';

setFlagsFromString('--expose-gc');
const collectGarbage: () => void = runInNewContext('gc');

const RECORDS_A_YEAR = 105_120;
const SECONDS_BETWEEN = 300;
const ROUNDS = 41;

function littleEndian(value: number): string {
  const bytes = Buffer.alloc(4);
  bytes.writeUInt32LE(value);
  return bytes.toString('hex');
}

function milliseconds(work: () => unknown): number {
  // What earlier rounds left behind is not this one's to clear away.
  collectGarbage();
  const start = performance.now();
  work();
  return performance.now() - start;
}

/** How much longer it takes to read a year of heart rates than to parse the JSON text that they come in. */
function heartRateRatio(): number {
  const batch = JSON.stringify(
    Array.from(
      { length: RECORDS_A_YEAR },
      (_, i) => littleEndian(1_700_000_000 + i * SECONDS_BETWEEN) + littleEndian(50 + (i % 120)),
    ),
  );
  const records = (JSON.parse(batch) as string[]).map((functionData) => ({ functionId: '83', functionData }));

  const parsing: number[] = [];
  const reading: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    parsing.push(milliseconds(() => JSON.parse(batch)));
    reading.push(milliseconds(() => readHeartRates(records, () => {})));
  }
  return median(reading) / median(parsing);
}

reportRatio('a year of heart rates, beside JSON.parse', heartRateRatio(), 3.1);
