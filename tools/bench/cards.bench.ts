import type { Measure } from './cards/page';
import { reportRatio } from './report';
import { withBenchmarkPage } from './withBenchmarkPage';

const DAYS_PER_MONTH = 31;
const MONTHS_PER_ROUND = 4;
const ROUNDS = 21;

/** Measures the time from the watch's report until the home cards are updated. */
void withBenchmarkPage('cards/page.ts', async (page) => {
  const measure = (days: number, repetitions: number) =>
    page.evaluate(
      ([days, repetitions]) => (globalThis as unknown as { measure: Measure }).measure(days, repetitions),
      [days, repetitions] as const,
    );
  const dayResults: ReturnType<Measure>[] = [];
  const monthResults: ReturnType<Measure>[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    dayResults.push(await measure(1, DAYS_PER_MONTH * MONTHS_PER_ROUND));
    monthResults.push(await measure(DAYS_PER_MONTH, MONTHS_PER_ROUND));
  }

  const getCardsTime = (results: typeof dayResults) => Math.min(...results.map((result) => result.cards));
  const getRelativeTime = (results: typeof dayResults) =>
    getCardsTime(results) / Math.min(...results.map(({ decoding }) => decoding));
  reportRatio(
    'updating the cards with a day of records, relative to decoding them',
    getRelativeTime(dayResults),
    6,
  );
  reportRatio(
    'updating the cards with a month of records, relative to decoding them',
    getRelativeTime(monthResults),
    6,
  );
  reportRatio(
    'updating the cards with a month of records, relative to a day',
    getCardsTime(monthResults) / getCardsTime(dayResults),
    DAYS_PER_MONTH,
  );
});
