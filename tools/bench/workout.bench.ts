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
  const usual = (part: typeof times, what: keyof (typeof times)[number]) =>
    median(part.map((second) => second[what]));
  /** What else the machine does slows both down. */
  const besidePlainWork = (part: typeof times) => usual(part, 'app') / usual(part, 'plain');
  const growth = besidePlainWork(times.slice(-TEN_MINUTES)) / besidePlainWork(times.slice(0, TEN_MINUTES));
  reportRatio('a second of a workout, beside a frame of the screen', usual(times, 'app') / FRAME_MS, 0.5);
  reportRatio('the last ten minutes of two hours, beside the first', growth, 1.6);
});
