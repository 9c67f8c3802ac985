/*
 * Measures how the workout list copes with many workouts. It fills one demo account with 100
 * workouts and then another with 1000, and in each it repeatedly opens the list, expands the first
 * month and goes back. Times are divided by that of a plain list rendered in the same session, so
 * the results of both accounts can be compared with each other.
 */
import { openDemoAccount } from '../../e2e/openDemoAccount';
import buildAppAndFindBrowser from '../../e2e/prepare';
import { addWorkout } from '../../sim/cloud/routes/workouts';
import { createWorkoutRecord } from '../../sim/watch/wearer/createRecords';
import { getShortestTime, reportRatio } from './report';
import { measurePlainList, measureTap } from './tapTimes';

const ROUNDS = 9;
/** Minimum time between two taps. The app ignores a second tap that comes earlier. */
const MIN_TAP_INTERVAL_MS = 900;
const HOUR_S = 60 * 60;
const HALF_YEAR_S = 180 * 24 * HOUR_S;

/**
 * Returns how long it takes to open the workout list and to expand its latest month, relative to rendering a plain
 * list.
 */
async function measureWithWorkouts(workoutCount: number) {
  const phone = await openDemoAccount();
  const { page, cloud } = phone;
  // The clock of the cloud counts milliseconds, but the workouts below are created with seconds.
  const now = Math.floor(cloud.cloud.now() / 1000);
  for (let index = 1; index <= workoutCount; index++) {
    // Spreads the workouts evenly over the last half year, the newest first. With 1000 of them,
    // they start 15,552 seconds (4.32 hours) apart, so workouts of 1800 seconds never overlap. The
    // last one starts exactly 180 days ago.
    const start = now - Math.round((index * HALF_YEAR_S) / workoutCount);
    const { data } = createWorkoutRecord({
      sport: 'outdoor_running',
      start,
      end: start + 1800,
      duration: 1800,
    });
    addWorkout(cloud.cloud, 1, { deviceId: '', data, track: '' });
  }
  const times = { opening: [] as number[], expanding: [] as number[], plainList: [] as number[] };
  for (let round = 0; round < ROUNDS; round++) {
    await page.waitForTimeout(MIN_TAP_INTERVAL_MS);
    times.plainList.push(await measurePlainList(page));
    const card = page.getByRole('button', { name: /^Exercise/i }).first();
    // No time limit applies here: the measurement ends when the first expandable row is in the
    // page. The next one ends when a row is marked as expanded.
    times.opening.push(await measureTap(card, '[aria-expanded]'));
    await page.waitForTimeout(MIN_TAP_INTERVAL_MS);
    const monthRow = page.locator('[aria-expanded]').first();
    times.expanding.push(await measureTap(monthRow, '[aria-expanded="true"]'));
    await page.waitForTimeout(MIN_TAP_INTERVAL_MS);
    await page.getByRole('button', { name: 'BACK' }).last().click();
  }
  await phone.close();
  const plainListTime = getShortestTime(times.plainList);
  return {
    opening: getShortestTime(times.opening) / plainListTime,
    expanding: getShortestTime(times.expanding) / plainListTime,
  };
}

async function benchmarkWorkoutList(): Promise<void> {
  await buildAppAndFindBrowser();
  const ratiosWith100 = await measureWithWorkouts(100);
  const ratiosWith1000 = await measureWithWorkouts(1000);
  reportRatio(
    'opening a list of 1000 workouts, relative to rendering a plain list',
    ratiosWith1000.opening,
    1.6,
  );
  reportRatio(
    'expanding a month of 140 workouts, relative to rendering a plain list',
    ratiosWith1000.expanding,
    0.6,
  );
  // Dividing the two relative times shows the growth with the number of workouts. For example, 1.5
  // for 1000 workouts and 1.0 for 100 give 1.5, which is within the limit of 1.7.
  reportRatio(
    'opening a list of 1000 workouts, relative to one of 100',
    ratiosWith1000.opening / ratiosWith100.opening,
    1.7,
  );
  reportRatio(
    'expanding a month of 140 workouts, relative to one of 15',
    ratiosWith1000.expanding / ratiosWith100.expanding,
    2,
  );
}

void benchmarkWorkoutList();
