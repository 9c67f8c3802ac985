import { systemClock } from '../../platform/clock';
import { WorkoutClock } from './WorkoutClock';

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;

/** What happens to the phone's clock from one second to the next, and how many seconds pass altogether. */
const cases: [story: string, steps: number[], seconds: number][] = [
  ['is put back', [-HOUR, 0], 2],
  ['is put back and right again', [-HOUR, 0, HOUR], 3],
  ['is put back and right by hand, to the minute', [-HOUR - 40 * SECOND, 0, HOUR], 3],
  ['is put back, right, and back once more', [-HOUR, HOUR, -HOUR], 3],
  ['is put back twice and right again, step by step', [-HOUR, -MINUTE, MINUTE, HOUR], 4],
  ['is put back twice and right again, at once', [-HOUR, -MINUTE, HOUR + MINUTE], 3],
  ['is put back a little', [-3 * SECOND, 0, 0, 0], 4],
  ['says that it has slept', [10 * MINUTE], 601],
  ['is put back before it sleeps', [-HOUR, 10 * MINUTE], 602],
  ['is right again before it sleeps', [-HOUR, HOUR, HOUR], 3603],
];

it.each(cases)('counts the time that has passed when the clock of the phone %s', (_, steps, seconds) => {
  let now = 12 * HOUR;
  const clock = new WorkoutClock({ ...systemClock, now: () => now });
  const start = clock.now();
  for (const step of steps) {
    now += SECOND + step;
    clock.now();
  }
  // Nobody knows how long the second was in which the clock was set.
  expect(Math.abs(clock.now() - start - seconds * SECOND)).toBeLessThanOrEqual(2 * SECOND);
});
