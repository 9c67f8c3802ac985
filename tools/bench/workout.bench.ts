import { FRAME_MS, median, reportRatio } from './report';
import { withBenchmarkPage } from './withBenchmarkPage';
import type { RunWorkout } from './workout/page';

const TWO_HOURS_S = 7200;
const TEN_MINUTES_S = 600;

/** Measures a run of two hours with its statistics, its route and its map. */
void withBenchmarkPage('workout/page.tsx', async (page) => {
  const measurements = await page.evaluate(
    (seconds) => (globalThis as unknown as { runWorkout: RunWorkout }).runWorkout(seconds),
    TWO_HOURS_S,
  );
  const getMedian = (selectedMeasurements: typeof measurements, key: keyof (typeof measurements)[number]) =>
    median(selectedMeasurements.map((measurement) => measurement[key]));
  /** Returns the app's time relative to the reference work, because other processes slow down both. */
  const getRelativeTime = (selectedMeasurements: typeof measurements) =>
    getMedian(selectedMeasurements, 'appMs') / getMedian(selectedMeasurements, 'referenceMs');
  const slowdown =
    getRelativeTime(measurements.slice(-TEN_MINUTES_S)) /
    getRelativeTime(measurements.slice(0, TEN_MINUTES_S));
  reportRatio(
    'the work for a second of a workout, relative to the time for a frame',
    getMedian(measurements, 'appMs') / FRAME_MS,
    0.5,
  );
  reportRatio('the last ten minutes of a workout of two hours, relative to the first', slowdown, 1.6);
});
