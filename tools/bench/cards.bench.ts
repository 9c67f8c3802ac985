import type { BenchmarkCards } from './cards/page';
import { reportRatio } from './report';
import { withBenchmarkPage } from './withBenchmarkPage';

const DAYS_PER_MONTH = 31;
const MONTHS_PER_ROUND = 4;
const ROUNDS = 21;

/** Measures the time from the arrival of the watch's records until the home cards are updated. */
void withBenchmarkPage('cards/page.ts', async (page) => {
  const measureInPage = (days: number, repetitions: number) =>
    page.evaluate(
      ([days, repetitions]) =>
        (globalThis as unknown as { benchmarkCards: BenchmarkCards }).benchmarkCards(days, repetitions),
      [days, repetitions] as const,
    );
  const dayResults: ReturnType<BenchmarkCards>[] = [];
  const monthResults: ReturnType<BenchmarkCards>[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    dayResults.push(await measureInPage(1, DAYS_PER_MONTH * MONTHS_PER_ROUND));
    monthResults.push(await measureInPage(DAYS_PER_MONTH, MONTHS_PER_ROUND));
  }

  const getShortestUpdateTime = (results: typeof dayResults) =>
    Math.min(...results.map((result) => result.updateMs));
  const getRelativeUpdateTime = (results: typeof dayResults) =>
    getShortestUpdateTime(results) / Math.min(...results.map(({ decodingMs }) => decodingMs));
  reportRatio(
    'updating the cards with a day of records, relative to decoding them',
    getRelativeUpdateTime(dayResults),
    6,
  );
  reportRatio(
    'updating the cards with a month of records, relative to decoding them',
    getRelativeUpdateTime(monthResults),
    6,
  );
  reportRatio(
    'updating the cards with a month of records, relative to a day',
    getShortestUpdateTime(monthResults) / getShortestUpdateTime(dayResults),
    DAYS_PER_MONTH,
  );
});
