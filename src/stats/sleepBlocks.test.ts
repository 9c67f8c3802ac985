/*
 * Checks how the sleep records of a day are divided into blocks of the night and naps. Records
 * from createSleep go through divideSleep, and getBlocks reduces the outcome to plain numbers that
 * are easy to compare. The strings function returns its key, which is why expected nap lines
 * contain unit_hour and minute.
 */
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import type { SleepDayRecord } from './healthStatisticsTypes';
import { _updateOnedayDetailChart } from './sleepBlocks';

/** Returns a sleep record that has only light sleep. `from` and `to` are times of day. */
function createSleep(from: string, to: string, minutes = 240): SleepDayRecord {
  // The dates are fixed because blocks depend on the time of day alone. Stage lengths come from
  // `minutes`, not from the two times, so sleep from 00:00 to 01:00 can hold 240 minutes. That
  // default is above the nap limit of 180.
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

const divideSleep = (...sleep_data: SleepDayRecord[]) =>
  _updateOnedayDetailChart({ sleep_data }, '', DateTimeChangeTool.instance, { strings: (key) => key });

/** Returns the start, end and stages of each block. Time awake is negative. */
const getBlocks = (...records: SleepDayRecord[]) =>
  divideSleep(...records).sleepDetailDataList.map(({ total, data }) => [
    total.totalStartTime,
    total.totalEndTime,
    ...data.map(({ type, timeLength }) => (type === 4 ? -timeLength : timeLength)),
  ]);

// Over midnight, the break is 30 - 1410 = -1380 minutes, which neither opens a block nor adds time
// awake. A nap still sets the end that the next break is measured from: 930 - 900 gives the 30
// minutes awake.
it.each([
  ['no sleep', [], [[0, 0]]],
  ['a night', [createSleep('23:00', '07:00')], [[1380, 420, 240]]],
  [
    'a break of 119 minutes',
    [createSleep('00:00', '01:00'), createSleep('02:59', '07:00')],
    [[0, 420, 240, -119, 240]],
  ],
  [
    'a break of 1 minute',
    [createSleep('00:00', '01:00'), createSleep('01:01', '07:00')],
    [[0, 420, 240, 240]],
  ],
  [
    'a break of 120 minutes',
    [createSleep('00:00', '01:00'), createSleep('03:00', '07:00')],
    [
      [0, 60, 240],
      [180, 420, 240],
    ],
  ],
  [
    'a break over midnight',
    [createSleep('22:00', '23:30'), createSleep('00:30', '06:00')],
    [[1320, 360, 240, 240]],
  ],
  [
    'a nap half an hour before a longer sleep',
    [createSleep('14:00', '15:00', 60), createSleep('15:30', '19:30')],
    [[930, 1170, -30, 240]],
  ],
])('groups the sleep of a day into blocks: %s', (_, records, blocks) => {
  expect(getBlocks(...records)).toEqual(blocks);
});

it.each([
  ['07:59', 60, false],
  ['08:00', 180, true],
  ['08:00', 181, false],
  ['19:59', 60, true],
  ['20:00', 60, false],
])('sleep that starts at %s and lasts %i minutes is a nap: %s', (start, minutes, isNap) => {
  expect(divideSleep(createSleep(start, '21:00', minutes)).sporadic_naps_dataList).toHaveLength(
    isNap ? 1 : 0,
  );
});

it('describes a nap in one line, with times in full minutes', () => {
  expect(divideSleep(createSleep('13:05', '14:20', 75)).sporadic_naps_dataList).toEqual([
    '13:05-14:20  01unit_hour15minute',
  ]);
  // The end counts as 15:00, so the line shows 115 minutes, although the stages add up to 114.
  const nap = { ...createSleep('13:05', '14:59', 114), endTime: '2026-03-11 14:59:40' };
  expect(divideSleep(nap).sporadic_naps_dataList).toEqual(['13:05-15:00  01unit_hour55minute']);
});
