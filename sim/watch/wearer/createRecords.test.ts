/*
 * Checks the simulated wearer's records by creating them for fixed dates and, where their content
 * matters, decoding them with the app's own protocol class. The tests cover what the simulation
 * depends on: the result doesn't change with the way a period is split or with the time zone, and
 * the values look like those of a real day.
 */
import { WatchBleProtocol } from '../../../src/device/WatchBleProtocol';
import { defaultTimeZone, setTimeZone } from '../../../src/platform/testing';
import { createRecordsBetween, type WatchRecord, type Wearer } from './createRecords';
import { createSleepStages } from './createSleepData';
import { WearerDay } from './WearerDay';

const HOUR_MS = 60 * 60 * 1000;
const MIDNIGHT = new Date(2026, 2, 9).getTime();
const wearer: Wearer = {
  seed: 'wearer',
  measuresHeartRate: true,
  measuresBloodOxygen: true,
  measuresStress: true,
  workouts: [],
};

// `getMonth` changes the time zone for the whole test file, so it has to be put back at the end.
afterAll(() => setTimeZone(defaultTimeZone));

const decodeRecords = (records: readonly WatchRecord[], functionId: number) =>
  new WatchBleProtocol()._parseFunctionData(
    records
      .filter((record) => record.functionId === functionId)
      .map(({ data }) => ({ functionId: String(functionId), functionData: data })),
    functionId,
    { strings: (key: string) => key },
    true,
  );

it('creates the same records for a week at once and in short steps', () => {
  const weekRecords = createRecordsBetween(wearer, MIDNIGHT, MIDNIGHT + 168 * HOUR_MS);
  // 56 parts of 3 hours make the same 168 hours. Each part starts where the previous one ends, so
  // a record on a boundary must appear exactly once.
  const recordsByPart = Array.from({ length: 56 }, (_, partIndex) =>
    createRecordsBetween(
      wearer,
      MIDNIGHT + partIndex * 3 * HOUR_MS,
      MIDNIGHT + (partIndex + 1) * 3 * HOUR_MS,
    ),
  );
  expect(recordsByPart.flat()).toEqual(weekRecords);
});

it('sleeps at night and walks during the day', () => {
  const records = createRecordsBetween(wearer, MIDNIGHT, MIDNIGHT + 168 * HOUR_MS);

  const sleepHours = (decodeRecords(records, 88) as { fallSleepTime: number; awakeTime: number }[]).map(
    ({ fallSleepTime, awakeTime }) => (awakeTime - fallSleepTime) / 3600,
  );
  // Seven nights end in this week. By the plan of `WearerDay`, a night lasts from 6 h 40 min to 9
  // h, and the remaining records are naps of under an hour.
  expect(sleepHours.filter((hours) => hours > 6 && hours < 9.5)).toHaveLength(7);
  expect(sleepHours.filter((hours) => hours < 1).length).toBe(sleepHours.length - 7);

  const dailyTotals = records.filter(({ functionId }) => functionId === 86).map(({ data }) => data);
  const steps = dailyTotals.map(
    (data) => (decodeRecords([{ functionId: 86, data }], 86) as { stepValue: number }[])[0]?.stepValue ?? 0,
  );
  // The step values are running totals of a day, so the maximum is the total of the most active
  // day.
  expect(Math.max(...steps)).toBeGreaterThan(6000);
  expect(Math.max(...steps)).toBeLessThan(25_000);
});

it('records the complete activity of each hour within that hour', () => {
  const day = WearerDay.getDay(wearer.seed, MIDNIGHT);
  const recordedSteps = createRecordsBetween(wearer, MIDNIGHT, MIDNIGHT + 24 * HOUR_MS)
    .filter(({ functionId }) => functionId === 86)
    .flatMap((record) => decodeRecords([record], 86) as { time: number; stepValue: number }[])
    .map(({ time, stepValue }) => [new Date(time * 1000).getHours(), stepValue]);
  // The record of hour 0 must already hold the steps up to minute 60, yet carry a time before
  // 01:00.
  expect(recordedSteps).toEqual(
    Array.from({ length: 24 }, (_, hour) => [hour, day.getActivityTotals((hour + 1) * 60).steps]),
  );
});

/** Returns the workout and the lengths of the sleep stages for each day of a month. */
function getMonth(timeZone: string) {
  // This must come first, because the dates below are created in local time.
  setTimeZone(timeZone);
  return Array.from({ length: 31 }, (_, dayIndex) => {
    const day = WearerDay.getDay(wearer.seed, new Date(2026, 4, 1 + dayIndex).getTime());
    const stages = createSleepStages(wearer.seed, day.midnight, day.getTimestamp(day.wakeUpMinute));
    // Timestamps are left out, since the same local time is a different moment in each zone.
    return {
      sport: day.workout?.sport,
      duration: day.workout?.duration,
      sleepStageMinutes: stages.map(({ minutes }) => minutes),
    };
  });
}

// Kolkata and Chatham have offsets that aren't whole hours.
it.each(['America/Los_Angeles', 'Europe/Berlin', 'Asia/Kolkata', 'Pacific/Chatham'])(
  'plans the same workouts and sleep stages in %s as in UTC',
  (timeZone) => expect(getMonth(timeZone)).toEqual(getMonth('UTC')),
);
