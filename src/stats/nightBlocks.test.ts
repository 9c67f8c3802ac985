/*
 * Tests how the sleep records of a day are divided into blocks for the chart and into naps listed
 * as text. The helpers build records with a single light stage and reduce the result to plain
 * numbers, so each case fits on a line. Block times are minutes since midnight, for example 1380
 * for 23:00.
 */
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import type { SleepDayRecord } from './functionStatistics';
import { _updateOnedayDetailChart } from './nightBlocks';

/** A sleep from one time of day to another, light all the time. */
function sleep(from: string, to: string, minutes = 240): SleepDayRecord {
  // The dates are the same for every record, so the cases differ only in the times of day and in
  // the minutes.
  return {
    startTime: `2026-03-10 ${from}:00`,
    endTime: `2026-03-11 ${to}:00`,
    deepSleepTime: 0,
    lightSleepTime: minutes * 60,
    rapidEyeMovementTime: 0,
    wideAwakeTime: 0,
    sleepStages: [{ stageStartTime: '', stageDuration: minutes, stageSleepType: 2 }],
  };
}

/**
 * The translation returns its key, so names of texts such as "unit_hour" appear in the expected
 * lines.
 */
const divide = (...sleep_data: SleepDayRecord[]) =>
  _updateOnedayDetailChart({ sleep_data }, '', DateTimeChangeTool.instance, { strings: (key) => key });

/** Each block as its start, its end and its stages, where a length below 0 is time awake. */
const blocksOf = (...records: SleepDayRecord[]) =>
  divide(...records).sleepDetailDataList.map(({ total, data }) => [
    total.totalStartTime,
    total.totalEndTime,
    ...data.map(({ type, timeLength }) => (type === 4 ? -timeLength : timeLength)),
  ]);

// The limit for a break is two hours: after 119 minutes, the sleep continues in the same block
// with the break as time awake, and after 120 minutes, a second block starts.
it.each([
  ['nothing', [], [[0, 0]]],
  ['a night', [sleep('23:00', '07:00')], [[1380, 420, 240]]],
  ['a break of 119 minutes', [sleep('00:00', '01:00'), sleep('02:59', '07:00')], [[0, 420, 240, -119, 240]]],
  ['a break of 1 minute', [sleep('00:00', '01:00'), sleep('01:01', '07:00')], [[0, 420, 240, 240]]],
  [
    'a break of 120 minutes',
    [sleep('00:00', '01:00'), sleep('03:00', '07:00')],
    [
      [0, 60, 240],
      [180, 420, 240],
    ],
  ],
  ['a break over midnight', [sleep('22:00', '23:30'), sleep('00:30', '06:00')], [[1320, 360, 240, 240]]],
  [
    'a nap half an hour before',
    [sleep('14:00', '15:00', 60), sleep('15:30', '19:30')],
    [[930, 1170, -30, 240]],
  ],
])('lays out %s', (_, records, blocks) => {
  expect(blocksOf(...records)).toEqual(blocks);
});

// A nap starts from 08:00 until before 20:00 and lasts at most 180 minutes. The end is fixed at
// 21:00, so the minutes of the record decide, not the span between its times.
it.each([
  ['07:59', 60, false],
  ['08:00', 180, true],
  ['08:00', 181, false],
  ['19:59', 60, true],
  ['20:00', 60, false],
])('a sleep from %s of %i minutes is a nap: %s', (start, minutes, isNap) => {
  expect(divide(sleep(start, '21:00', minutes)).sporadic_naps_dataList).toHaveLength(isNap ? 1 : 0);
});

it('writes a nap as a line of text, its times in whole minutes', () => {
  expect(divide(sleep('13:05', '14:20', 75)).sporadic_naps_dataList).toEqual([
    '13:05-14:20  01unit_hour15minute',
  ]);
  // The end at 14:59:40 is rounded up to 15:00. The expected duration of 115 minutes fits the
  // rounded times, not the 114 minutes of the stage.
  const nap = { ...sleep('13:05', '14:59', 114), endTime: '2026-03-11 14:59:40' };
  expect(divide(nap).sporadic_naps_dataList).toEqual(['13:05-15:00  01unit_hour55minute']);
});
