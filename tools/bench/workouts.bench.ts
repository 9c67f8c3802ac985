import { openDemoAccount } from '../../e2e/openDemoAccount';
import prepare from '../../e2e/prepare';
import { addWorkout } from '../../sim/cloud/routes/workouts';
import { recordOfWorkout } from '../../sim/watch/life/records';
import { least, reportRatio } from './ratio';
import { timeInApp, timeOfPlainList } from './timeInApp';

const ROUNDS = 9;
/** The app refuses a tap that follows another too soon. */
const QUIET_TIME = 900;
const HOUR = 60 * 60;
const HALF_A_YEAR = 180 * 24 * HOUR;

/** How long the app takes to open the list and to unfold its newest month, beside a plain list of the browser's. */
async function timesWith(workouts: number) {
  const phone = await openDemoAccount();
  const { page, cloud } = phone;
  const now = Math.floor(cloud.cloud.now() / 1000);
  for (let index = 1; index <= workouts; index++) {
    const start = now - Math.round((index * HALF_A_YEAR) / workouts);
    const { data } = recordOfWorkout({ sport: 'outdoor_running', start, end: start + 1800, duration: 1800 });
    addWorkout(cloud.cloud, 1, { deviceId: '', data, track: '' });
  }
  const times = { opening: [] as number[], unfolding: [] as number[], plain: [] as number[] };
  for (let round = 0; round < ROUNDS; round++) {
    await page.waitForTimeout(QUIET_TIME);
    times.plain.push(await timeOfPlainList(page));
    const card = page.getByRole('button', { name: /^Exercise/i }).first();
    times.opening.push(await timeInApp(card, '[aria-expanded]'));
    await page.waitForTimeout(QUIET_TIME);
    const month = page.locator('[aria-expanded]').first();
    times.unfolding.push(await timeInApp(month, '[aria-expanded="true"]'));
    await page.waitForTimeout(QUIET_TIME);
    await page.getByRole('button', { name: 'BACK' }).last().click();
  }
  await phone.close();
  const plain = least(times.plain);
  return { opening: least(times.opening) / plain, unfolding: least(times.unfolding) / plain };
}

async function measure(): Promise<void> {
  await prepare();
  const few = await timesWith(100);
  const many = await timesWith(1000);
  reportRatio('the list of 1000 workouts opens, beside a plain list', many.opening, 1.3);
  reportRatio('a month of 140 workouts unfolds, beside a plain list', many.unfolding, 0.6);
  reportRatio('the list of 1000 workouts, beside one of 100', many.opening / few.opening, 1.7);
  reportRatio('a month of 140 workouts unfolds, beside one of 15', many.unfolding / few.unfolding, 2);
}

void measure();
