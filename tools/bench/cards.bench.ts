import type { MeasureCardUpdates } from './cards/page';
import { FRAME_MS, getShortestTime, reportRatio } from './report';
import { withBenchmarkPage } from './withBenchmarkPage';

const ROUNDS = 80;

/** Measures the time from the arrival of the watch's records until the home cards are updated. */
void withBenchmarkPage('cards/page.ts', async (page) => {
  const updateTimes = await page.evaluate(
    (rounds) =>
      (globalThis as unknown as { measureCardUpdates: MeasureCardUpdates }).measureCardUpdates(rounds),
    ROUNDS,
  );
  reportRatio(
    'updating the cards with a month of records, relative to the time for a frame',
    getShortestTime(updateTimes) / FRAME_MS,
    0.5,
  );
});
