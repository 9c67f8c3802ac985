import { systemClock } from '../../platform/clock';
import { WorkoutClock } from './WorkoutClock';

const SECOND_MS = 1000;
const MINUTE_MS = 60 * SECOND_MS;
const HOUR_MS = 60 * MINUTE_MS;

/** What happens to the phone's clock from one second to the next, and how many seconds pass altogether. */
const cases: [story: string, steps: number[], seconds: number][] = [
  ['is put back', [-HOUR_MS, 0], 2],
  ['is put back and right again', [-HOUR_MS, 0, HOUR_MS], 3],
  ['is put back and right by hand, to the minute', [-HOUR_MS - 40 * SECOND_MS, 0, HOUR_MS], 3],
  ['is put back, right, and back once more', [-HOUR_MS, HOUR_MS, -HOUR_MS], 3],
  ['is put back twice and right again, step by step', [-HOUR_MS, -MINUTE_MS, MINUTE_MS, HOUR_MS], 4],
  ['is put back twice and right again, at once', [-HOUR_MS, -MINUTE_MS, HOUR_MS + MINUTE_MS], 3],
  ['is put back a little', [-3 * SECOND_MS, 0, 0, 0], 4],
  ['says that it has slept', [10 * MINUTE_MS], 601],
  ['is put back before it sleeps', [-HOUR_MS, 10 * MINUTE_MS], 602],
  ['is right again before it sleeps', [-HOUR_MS, HOUR_MS, HOUR_MS], 3603],
];

it.each(cases)('counts the time that has passed when the clock of the phone %s', (_, clockJumps, seconds) => {
  let now = 12 * HOUR_MS;
  const clock = new WorkoutClock({ ...systemClock, now: () => now });
  const start = clock.now();
  for (const clockJump of clockJumps) {
    now += SECOND_MS + clockJump;
    clock.now();
  }
  // Nobody knows how long the second was in which the clock was set.
  expect(Math.abs(clock.now() - start - seconds * SECOND_MS)).toBeLessThanOrEqual(2 * SECOND_MS);
});
