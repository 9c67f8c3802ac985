import { systemClock } from '../../platform/clock';
import { WorkoutClock } from './WorkoutClock';

const SECOND_MS = 1000;
const MINUTE_MS = 60 * SECOND_MS;
const HOUR_MS = 60 * MINUTE_MS;

/** How far the phone's clock jumps in each second, and how many seconds pass in total. */
const cases: [story: string, steps: number[], seconds: number][] = [
  ['is put back', [-HOUR_MS, 0], 2],
  ['is set back and then corrected', [-HOUR_MS, 0, HOUR_MS], 3],
  ['is set back and then corrected by hand, to the minute', [-HOUR_MS - 40 * SECOND_MS, 0, HOUR_MS], 3],
  ['is set back, corrected, and set back again', [-HOUR_MS, HOUR_MS, -HOUR_MS], 3],
  ['is set back twice and then corrected in two steps', [-HOUR_MS, -MINUTE_MS, MINUTE_MS, HOUR_MS], 4],
  ['is set back twice and then corrected in one step', [-HOUR_MS, -MINUTE_MS, HOUR_MS + MINUTE_MS], 3],
  ['is set back by a few seconds', [-3 * SECOND_MS, 0, 0, 0], 4],
  ['jumps forward because the phone was suspended', [10 * MINUTE_MS], 601],
  ['is set back before the phone is suspended', [-HOUR_MS, 10 * MINUTE_MS], 602],
  ['is corrected before the phone is suspended', [-HOUR_MS, HOUR_MS, HOUR_MS], 3603],
];

it.each(cases)("measures the correct duration if the phone's clock %s", (_, clockJumps, seconds) => {
  let now = 12 * HOUR_MS;
  const clock = new WorkoutClock({ ...systemClock, now: () => now });
  const start = clock.now();
  for (const clockJump of clockJumps) {
    now += SECOND_MS + clockJump;
    clock.now();
  }
  // The exact length of a second with a clock change can't be known.
  expect(Math.abs(clock.now() - start - seconds * SECOND_MS)).toBeLessThanOrEqual(2 * SECOND_MS);
});
