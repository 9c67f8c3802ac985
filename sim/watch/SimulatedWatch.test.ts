/*
 * Runs a watch through 14 simulated days and checks that its battery recharges before it is empty.
 */
import { TestStorage } from '../phone/testing';
import { SimulatedWatch } from './SimulatedWatch';
import { NEW_WATCHES } from './watchInfo';

const MINUTE_MS = 60 * 1000;

it.each([1, 24 * 60])('charges the battery in time if the watch is updated every %s minutes', (minutes) => {
  let now = new Date(2026, 2, 9).getTime();
  const endTime = now + 14 * 24 * 60 * MINUTE_MS;
  const [watchInfo] = NEW_WATCHES;
  if (!watchInfo) throw new Error('There is no watch.');
  // The clock is a closure over `now`, so the loop below moves the watch's time. A daily step
  // costs 24 × 0.5 = 12 points.
  const watch = new SimulatedWatch(watchInfo, new TestStorage(), () => now);
  const levels: number[] = [];
  for (; now < endTime; now += minutes * MINUTE_MS) {
    watch.createRecordsUntilNow();
    levels.push(watch.state.value.battery);
  }
  expect(Math.min(...levels)).toBeGreaterThan(0);
  expect(Math.max(...levels)).toBe(100);
});
