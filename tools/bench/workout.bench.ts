import { withBenchPage } from './benchPage';
import { median, reportRatio } from './ratio';
import type { Run } from './workout/page';

const TWO_HOURS = 7200;
const TEN_MINUTES = 600;
const FRAME_MS = 16;

/** Two hours of a run, with its figures, its way and its map. */
void withBenchPage('workout/page.tsx', async (page) => {
  const times = await page.evaluate(
    (seconds) => (globalThis as unknown as { run: Run }).run(seconds),
    TWO_HOURS,
  );
  const growth = median(times.slice(-TEN_MINUTES)) / median(times.slice(0, TEN_MINUTES));
  reportRatio('a second of a workout, beside a frame of the screen', median(times) / FRAME_MS, 0.5);
  reportRatio('the last ten minutes of two hours, beside the first', growth, 1.6);
});
