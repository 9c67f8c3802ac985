/*
 * Measures how fast the heart rate chart switches to a year and to a day of records. The demo
 * account first gets a year of heart rates, then the chart is opened, and each round times a plain
 * list, the year tab and the day tab in turn. The shortest times of all rounds form two ratios,
 * and a ratio above its limit makes the process end with exit code 1.
 */
import { openDemoAccount } from '../../e2e/openDemoAccount';
import buildAppAndFindBrowser from '../../e2e/prepare';
import { DEMO_EMAIL } from '../../sim/cloud/demo';
import type { RunningCloud } from '../../sim/cloud/server';
import { DEMO_WATCHES } from '../../sim/watch/demoWatches';
import { createRecordsBetween } from '../../sim/watch/wearer/createRecords';
import { getShortestTime, reportRatio } from './report';
import { measurePlainList, measureTap } from './tapTimes';

const ROUNDS = 15;
/** Minimum time between two taps. The tabs ignore a second tap that comes earlier. */
const MIN_TAP_INTERVAL_MS = 900;
const YEAR_MS = 365 * 24 * 60 * 60 * 1000;

/** Adds heart rates of a complete year, because the demo account only has those of a few months. */
function addYearOfRecords({ cloud }: RunningCloud): void {
  const account = cloud.accounts.findByEmail(DEMO_EMAIL);
  const [watch] = DEMO_WATCHES;
  if (!account || !watch) throw new Error('There is no demo account.');
  const wearer = {
    seed: watch.mac,
    measuresHeartRate: true,
    measuresBloodOxygen: false,
    measuresStress: false,
    workouts: [],
  };
  const records = createRecordsBetween(wearer, cloud.now() - YEAR_MS, cloud.now());
  cloud.records.addRecords(
    account.id,
    records.map(({ functionId, data }) => ({ deviceId: watch.mac, functionId, identifier: '', data })),
  );
}

async function measureStatistics(): Promise<void> {
  await buildAppAndFindBrowser();
  const phone = await openDemoAccount();
  addYearOfRecords(phone.cloud);
  const { page } = phone;
  await page.getByText('HEART RATE', { exact: true }).click();
  // The chart must exist before the first round, because measureTap then watches it for changes
  // instead of waiting for it to appear.
  await page.locator('[role="img"] svg path').first().waitFor({ state: 'attached' });

  const measureTab = async (tabName: string) => {
    await page.waitForTimeout(MIN_TAP_INTERVAL_MS);
    return measureTap(page.getByRole('tab', { name: tabName }), '[role="img"] svg');
  };
  const yearTimes: number[] = [];
  const dayTimes: number[] = [];
  const plainListTimes: number[] = [];
  // The two tabs alternate, so that each tap after the first one switches to a tab that isn't
  // selected. This matters because measureTap resolves only when something in the page changes.
  for (let round = 0; round < ROUNDS; round++) {
    plainListTimes.push(await measurePlainList(page));
    yearTimes.push(await measureTab('Year'));
    dayTimes.push(await measureTab('Day'));
  }
  await phone.close();
  reportRatio(
    'opening the chart of a year, relative to rendering a plain list',
    getShortestTime(yearTimes) / getShortestTime(plainListTimes),
    0.8,
  );
  reportRatio(
    'opening the chart of a year, relative to that of a day',
    getShortestTime(yearTimes) / getShortestTime(dayTimes),
    2,
  );
}

void measureStatistics();
