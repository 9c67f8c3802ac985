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
function measureDecodingTimeRatio(): number {
  const json = JSON.stringify(
    Array.from(
      { length: RECORDS_PER_YEAR },
      (_, i) =>
        toLittleEndianHex(1_700_000_000 + i * RECORD_INTERVAL_SECONDS) + toLittleEndianHex(50 + (i % 120)),
    ),
  );
  const records = (JSON.parse(json) as string[]).map((functionData) => ({ functionId: '83', functionData }));

  const jsonParsingTimes: number[] = [];
  const decodingTimes: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    jsonParsingTimes.push(measureMs(() => JSON.parse(json)));
    decodingTimes.push(measureMs(() => parseHeartRates(records, () => {})));
  }
  return median(decodingTimes) / median(jsonParsingTimes);
}

reportRatio('reading a year of heart rates, relative to JSON.parse', measureDecodingTimeRatio(), 3.1);
