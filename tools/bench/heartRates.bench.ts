import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { parseHeartRates } from '../../src/device/parseRecords';
import { median, reportRatio } from './report';

setFlagsFromString('--expose-gc');
const collectGarbage: () => void = runInNewContext('gc');

const RECORDS_PER_YEAR = 105_120;
const RECORD_INTERVAL_SECONDS = 300;
const ROUNDS = 41;

function toLittleEndianHex(value: number): string {
  const bytes = Buffer.alloc(4);
  bytes.writeUInt32LE(value);
  return bytes.toString('hex');
}

function measureMs(callback: () => unknown): number {
  // Clear the memory first, so that earlier rounds don't slow down this one.
  collectGarbage();
  const start = performance.now();
  callback();
  return performance.now() - start;
}

/** Returns how many times longer it takes to read a year of heart rates than to parse their JSON. */
function measureHeartRateRatio(): number {
  const json = JSON.stringify(
    Array.from(
      { length: RECORDS_PER_YEAR },
      (_, i) =>
        toLittleEndianHex(1_700_000_000 + i * RECORD_INTERVAL_SECONDS) + toLittleEndianHex(50 + (i % 120)),
    ),
  );
  const records = (JSON.parse(json) as string[]).map((functionData) => ({ functionId: '83', functionData }));

  const parsingTimes: number[] = [];
  const readingTimes: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    parsingTimes.push(measureMs(() => JSON.parse(json)));
    readingTimes.push(measureMs(() => parseHeartRates(records, () => {})));
  }
  return median(readingTimes) / median(parsingTimes);
}

reportRatio('reading a year of heart rates, relative to JSON.parse', measureHeartRateRatio(), 3.1);
