import { withBenchPage } from './benchPage';
import type { Measure } from './cards/page';
import { reportRatio } from './ratio';

const DAYS_A_MONTH = 31;
const MONTHS_A_ROUND = 4;
const rounds = 21;

/** From the report of the watch to the cards. */
void withBenchPage('cards/page.ts', async (page) => {
  const measure = (days: number, times: number) =>
    page.evaluate(([one, other]) => (globalThis as unknown as { measure: Measure }).measure(one, other), [
      days,
      times,
    ] as const);
  const days: ReturnType<Measure>[] = [];
  const months: ReturnType<Measure>[] = [];
  for (let round = 0; round < rounds; round++) {
    days.push(await measure(1, DAYS_A_MONTH * MONTHS_A_ROUND));
    months.push(await measure(DAYS_A_MONTH, MONTHS_A_ROUND));
  }

  const cards = (results: typeof days) => Math.min(...results.map((result) => result.cards));
  const beside = (results: typeof days) =>
    cards(results) / Math.min(...results.map(({ decoding }) => decoding));
  reportRatio('a day of records onto the cards, beside decoding them', beside(days), 6);
  reportRatio('a month of records onto the cards, beside decoding them', beside(months), 6);
  reportRatio('a month of records onto the cards, beside a day', cards(months) / cards(days), DAYS_A_MONTH);
});
