import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { projectFolder } from '../buildApp';
import { findChromium } from '../chromium';
import type { Measure } from './cards/page';
import { reportRatio } from './ratio';

const DAYS_A_MONTH = 31;
const rounds = 21;
const address = 'http://localhost/';

/** The home tab without its drawing, as a script. */
function bundle(file: string): void {
  const options = ['--platform', 'web', '--dev', 'false', '--assets-dest', join(file, '..')];
  const files = ['--entry-file', 'tools/bench/cards/page.ts', '--bundle-output', file];
  execFileSync('npx', ['expo', 'export:embed', ...options, ...files], {
    cwd: projectFolder,
    env: { ...process.env, EXPO_OFFLINE: '1' },
    stdio: ['ignore', 'ignore', 'inherit'],
  });
}

/** From the report of the watch to the cards. The fastest go says how long the work takes; the others waited, too. */
async function run(): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'cards-'));
  const script = join(folder, 'cards.js');
  bundle(script);
  const browser = await chromium.launch({ executablePath: findChromium() });
  const page = await browser.newPage();
  await page.route(address, (route) => route.fulfill({ contentType: 'text/html', body: '<!doctype html>' }));
  await page.goto(address);
  await page.addScriptTag({ path: script });

  const measure = (days: number, times: number) =>
    page.evaluate(([one, other]) => (globalThis as unknown as { measure: Measure }).measure(one, other), [
      days,
      times,
    ] as const);
  const days: ReturnType<Measure>[] = [];
  const months: ReturnType<Measure>[] = [];
  for (let round = 0; round < rounds; round++) {
    days.push(await measure(1, DAYS_A_MONTH));
    months.push(await measure(DAYS_A_MONTH, 1));
  }
  await browser.close();
  rmSync(folder, { recursive: true });

  const cards = (results: typeof days) => Math.min(...results.map((result) => result.cards));
  const beside = (results: typeof days) =>
    cards(results) / Math.min(...results.map(({ decoding }) => decoding));
  reportRatio('a day of records onto the cards, beside decoding them', beside(days), 10);
  reportRatio('a month of records onto the cards, beside decoding them', beside(months), 10);
  reportRatio('a month of records onto the cards, beside a day', cards(months) / cards(days), DAYS_A_MONTH);
}

void run();
