import { openDemoAccount } from '../../e2e/openDemoAccount';
import prepare from '../../e2e/prepare';
import { DEMO_EMAIL } from '../../sim/cloud/demo';
import type { RunningCloud } from '../../sim/cloud/server';
import { DEMO_WATCHES } from '../../sim/watch/demoWatches';
import { createRecordsBetween } from '../../sim/watch/life/records';
import { least, reportRatio } from './ratio';
import { timeInApp, timeOfPlainList } from './timeInApp';

const rounds = 15;
/** The tabs refuse a tap that follows another too soon. */
const QUIET_TIME = 900;
const YEAR = 365 * 24 * 60 * 60 * 1000;

/** The demo account has some months of records; here it gets the whole year. */
function fillYear({ cloud }: RunningCloud): void {
  const account = cloud.accounts.withEmail(DEMO_EMAIL);
  const [watch] = DEMO_WATCHES;
  if (!account || !watch) throw new Error('There is no demo account.');
  const life = { seed: watch.mac, heartRate: true, bloodOxygen: false, stress: false, workouts: [] };
  const records = createRecordsBetween(life, cloud.now() - YEAR, cloud.now());
  cloud.records.add(
    account.id,
    records.map(({ functionId, data }) => ({ deviceId: watch.mac, functionId, identifier: '', data })),
  );
}

async function measure(): Promise<void> {
  await prepare();
  const phone = await openDemoAccount();
  fillYear(phone.cloud);
  const { page } = phone;
  await page.getByText('HEART RATE', { exact: true }).click();
  await page.locator('[role="img"] svg path').first().waitFor({ state: 'attached' });

  const timeOf = async (tab: string) => {
    await page.waitForTimeout(QUIET_TIME);
    return timeInApp(page.getByRole('tab', { name: tab }), '[role="img"] svg');
  };
  const years: number[] = [];
  const days: number[] = [];
  const plain: number[] = [];
  for (let round = 0; round < rounds; round++) {
    plain.push(await timeOfPlainList(page));
    years.push(await timeOf('Year'));
    days.push(await timeOf('Day'));
  }
  await phone.close();
  reportRatio('from a tap to the chart of a year, beside a plain list', least(years) / least(plain), 0.8);
  reportRatio('from a tap to the chart of a year, beside that of a day', least(years) / least(days), 2);
}

void measure();
