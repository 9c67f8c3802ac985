/*
 * Checks that the records of a life don't depend on how the time is cut into calls, and that a
 * week of them has believable nights and step counts. The second test reads the records back with
 * the app's own parser, so encoder and parser are also held against each other.
 */
import { WatchBleProtocol } from '../../../src/device/WatchBleProtocol';
import { createRecordsBetween, type Life, type WatchRecord } from './records';

const HOUR = 60 * 60 * 1000;
const MIDNIGHT = new Date(2026, 2, 9).getTime();
const life: Life = { seed: 'wearer', heartRate: true, bloodOxygen: true, stress: true, workouts: [] };

const decoded = (records: readonly WatchRecord[], functionId: number) =>
  new WatchBleProtocol()._parseFunctionData(
    records
      .filter((record) => record.functionId === functionId)
      .map(({ data }) => ({ functionId: String(functionId), functionData: data })),
    functionId,
    { strings: (key: string) => key },
    true,
  );

it('lives the same day, whether it is looked at once or often', () => {
  const week = createRecordsBetween(life, MIDNIGHT, MIDNIGHT + 168 * HOUR);
  // 56 pieces of three hours make the 168 hours. Each leaves out its start and includes its end,
  // so no record is missing or doubled at a seam.
  const pieces = Array.from({ length: 56 }, (_, piece) =>
    createRecordsBetween(life, MIDNIGHT + piece * 3 * HOUR, MIDNIGHT + (piece + 1) * 3 * HOUR),
  );
  expect(pieces.flat()).toEqual(week);
});

it('sleeps at night, and walks by day', () => {
  const records = createRecordsBetween(life, MIDNIGHT, MIDNIGHT + 168 * HOUR);

  const sleeps = (decoded(records, 88) as { fallSleepTime: number; awakeTime: number }[]).map(
    ({ fallSleepTime, awakeTime }) => (awakeTime - fallSleepTime) / 3600,
  );
  // One night for each of the seven mornings. Whatever else there is must be a nap, which lasts 40
  // minutes.
  expect(sleeps.filter((hours) => hours > 6 && hours < 9.5)).toHaveLength(7);
  expect(sleeps.filter((hours) => hours < 1).length).toBe(sleeps.length - 7);

  const days = records.filter(({ functionId }) => functionId === 86).map(({ data }) => data);
  const steps = days.map(
    (data) => (decoded([{ functionId: 86, data }], 86) as { stepValue: number }[])[0]?.stepValue ?? 0,
  );
  // Totals grow during a day, so the highest one belongs to the end of the busiest day.
  expect(Math.max(...steps)).toBeGreaterThan(6000);
  expect(Math.max(...steps)).toBeLessThan(25_000);
});
