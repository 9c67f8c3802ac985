import { median, reportRatio } from './report';
import { withBenchmarkPage } from './withBenchmarkPage';
import type { Run } from './workout/page';

const TWO_HOURS_S = 7200;
const TEN_MINUTES_S = 600;
const FRAME_MS = 16;

/** Measures a run of two hours with its statistics, its route and its map. */
void withBenchmarkPage('workout/page.tsx', async (page) => {
  const times = await page.evaluate(
    (seconds) => (globalThis as unknown as { run: Run }).run(seconds),
    TWO_HOURS_S,
  );
  const getMedianTime = (secondTimes: typeof times, timeName: keyof (typeof times)[number]) =>
    median(secondTimes.map((times) => times[timeName]));
  /** Returns the app's time relative to the reference work, because other processes slow down both. */
  const getRelativeTime = (secondTimes: typeof times) =>
    getMedianTime(secondTimes, 'appMs') / getMedianTime(secondTimes, 'referenceMs');
  const growth =
    getRelativeTime(times.slice(-TEN_MINUTES_S)) / getRelativeTime(times.slice(0, TEN_MINUTES_S));
  reportRatio(
    'the work for a second of a workout, relative to the time for a frame',
    getMedianTime(times, 'appMs') / FRAME_MS,
    0.5,
  );
  reportRatio('the last ten minutes of a workout of two hours, relative to the first', growth, 1.6);
});
