/*
 * Records outdoor runs on a simulated phone and checks what arrives in the cloud, also after lost
 * GPS, a lost watch, a lost network, denied permissions and a sign-in elsewhere. The tests install
 * a fake clock and move it forward, so minutes of running take little real time. They then decode
 * the uploaded records and compare duration, distance and number of track points with the time
 * that was simulated.
 */
import { SPORT_PROFILES } from '../sim/watch/sports';
import { openDemoAccount, signInToDemoAccount } from './openDemoAccount';
import type { SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

const WORKOUT_FUNCTION_ID = 87;
const RUN_SPORT_CODE = 2;
const BYTES_PER_POINT = 28;

let phone: SimulatedPhone;
/**
 * Set before each test, so that workouts from before it don't count as results.
 */
let testStart: number;

beforeEach(() => {
  testStart = Date.now();
});
afterEach(() => phone.close());

const findButton = (name: string) => phone.page.getByRole('button', { name, exact: true });

/** Moves the clock of the phone forward at once. */
const advanceTime = (seconds: number) => phone.page.clock.runFor(seconds * 1000);

/** Opens the workout tab and selects an outdoor run. */
async function selectOutdoorRun(): Promise<void> {
  const { page } = phone;
  // Don't load the map, because rendering it for several simulated minutes would take minutes.
  await page.route('**/maplibre-gl-*.js', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: '' }),
  );
  await page.getByRole('tab', { name: 'EXERCISE' }).click();
  if (!phone.isIphone) await findButton('CONFIRM').click();
  await page.getByRole('radio', { name: 'Outdoor run' }).click();
}

/**
 * Expects that the run was just started. Four simulated seconds carry the countdown from 3 past
 * its end, and the pause button proves that the recording runs.
 */
async function waitForCountdown(): Promise<void> {
  await phone.waitForText('3');
  await advanceTime(4);
  await findButton('Pause').waitFor();
}

/** Selects an outdoor run and starts it. */
async function startRun(): Promise<void> {
  await selectOutdoorRun();
  // Install the clock before the start, so that the timers of the countdown and the run follow
  // advanceTime.
  await phone.page.clock.install();
  await findButton('START Outdoor run').click();
  await waitForCountdown();
}

async function endWorkout(): Promise<void> {
  const { page } = phone;
  await findButton('Pause').click();
  await advanceTime(1.5);
  // The button reacts only to a long press, so simulated time has to pass between pressing and
  // releasing the mouse.
  await findButton('Press and hold to end the workout').hover();
  await page.mouse.down();
  await advanceTime(2.2);
  await page.mouse.up();
}

/** Returns the runs that were uploaded since the test started. */
function getRunsInCloud() {
  const { cloud } = phone.cloud;
  // The range reaches a day ahead, because the simulated clock runs ahead of the real one. The
  // first test alone skips more than seven minutes.
  const range = {
    functionId: WORKOUT_FUNCTION_ID,
    deviceId: '',
    from: testStart,
    to: testStart + 86_400_000,
  };
  // The data is a hex string with little-endian numbers: the duration takes two bytes from offset
  // 4, the sport is byte 6, and the distance takes four bytes from offset 14. A run without a
  // track file counts as 0 points, and a file of 3640 bytes as 130.
  return cloud.records
    .getRecords(1, range)
    .map(({ data, track }) => ({
      record: Buffer.from(data, 'hex'),
      track: track && cloud.files.findFile(track),
    }))
    .filter(({ record }) => record[6] === RUN_SPORT_CODE)
    .map(({ record, track }) => ({
      seconds: record.readUInt16LE(4),
      metres: record.readUInt32LE(14),
      points: track ? track.body.length / BYTES_PER_POINT : 0,
    }));
}

it('records a run with a gap in the GPS signal, and pauses it with the button of the watch', async () => {
  phone = await openDemoAccount();
  await startRun();
  await advanceTime(60);
  // These 20 seconds count as running time but bring no locations. That leaves about 140 points of
  // 160 seconds on Android, and about 70 on an iPhone.
  await phone.selectPanelOption('Phone settings', 'Movement', 'without GPS');
  await advanceTime(20);
  await phone.selectPanelOption('Phone settings', 'Movement', 'at workout speed');
  await advanceTime(20);
  await phone.pressPanelButton('Watch', 'Pause or resume');
  await findButton('Press and hold to end the workout').waitFor();
  await advanceTime(300);
  await phone.pressPanelButton('Watch', 'Pause or resume');
  await findButton('Pause').waitFor();
  await advanceTime(60);
  await endWorkout();

  await phone.waitForText('Sports upload successful');
  await advanceTime(1);
  const [run, ...others] = getRunsInCloud();
  expect(others).toEqual([]);
  const { seconds = 0, metres = 0, points = 0 } = run ?? {};
  // The run lasts 60 + 20 + 20 + 60 = 160 seconds. With the pause of 300 seconds it would be 460.
  expect(seconds).toBeGreaterThan(155);
  expect(seconds).toBeLessThan(175);
  // The distance has to include the stretch without GPS. Without those 20 of 160 seconds it would
  // be 12.5% short, far beyond the 1% allowed.
  const expectedMetres = seconds * SPORT_PROFILES.outdoor_running.speed;
  expect(Math.abs(metres / expectedMetres - 1)).toBeLessThan(0.01);
  // Android reports the location every second. An iPhone is asked for it every two seconds.
  expect(points).toBeGreaterThan(phone.isIphone ? 65 : 130);
  await phone.page.getByRole('tab', { name: 'TODAY' }).click();
  await phone.waitForText(/Outdoor run/);
  expect(phone.errors).toEqual([]);
});

it('keeps a run that ended offline, even after a restart, until it is uploaded', async () => {
  phone = await openDemoAccount();
  await phone.selectPanelOption('Watch', 'In range', 'off');
  await startRun();
  await advanceTime(90);
  // Cut off the cloud before the run ends, so that the first upload is bound to fail.
  await phone.selectPanelOption('Cloud', 'State', 'cannot be reached');
  await endWorkout();
  await phone.waitForText(/^Not uploaded yet: Failed to connect to the server/);
  await phone.page.reload();
  await phone.page.getByRole('tab', { name: 'EXERCISE' }).waitFor();
  expect(getRunsInCloud()).toEqual([]);

  await phone.selectPanelOption('Cloud', 'State', 'works');
  await phone.page.reload();
  await waitUntilPasses(() => expect(getRunsInCloud()).not.toEqual([]));
  // The run must arrive once, not once per attempt.
  expect(getRunsInCloud()).toHaveLength(1);
});

it('requests access to the location at the start of a run, and records the run once it is granted', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  // Stop granting before revoking, so that the app's next request is denied.
  await phone.selectPanelOption('Phone settings', 'Grants permissions', 'off');
  await phone.pressPanelButton('Phone settings', 'Revoke all permissions');
  await selectOutdoorRun();
  await findButton('No goal').click();
  await page.clock.install();
  await findButton('START No goal').click();
  await findButton(phone.isIphone ? 'CANCEL' : 'GOT IT').click();
  await advanceTime(5);
  expect(await page.getByText('3', { exact: true }).count()).toBe(0);

  await phone.selectPanelOption('Phone settings', 'Grants permissions', 'on');
  await findButton('START No goal').click();
  await advanceTime(1);
  await waitForCountdown();
  await advanceTime(90);
  await endWorkout();
  await phone.waitForText('Sports upload successful');
  expect(getRunsInCloud()).toHaveLength(1);
});

it('keeps recording a run if the watch disconnects, and shows everything on a small phone', async () => {
  phone = await openDemoAccount({ width: 320, height: 568 });
  await startRun();
  // This fails if something covers the heading.
  await phone.page.getByRole('heading', { name: 'Outdoor run' }).click({ trial: true });
  await advanceTime(30);
  // Fits only distances below 0.10, so the check has to come early in the run.
  const distances = phone.page.getByText(/^0\.0\d$/);
  const areDistancesCut = () =>
    distances.evaluateAll((texts) => texts.map((text) => text.scrollWidth > text.clientWidth));
  // Two distances must be on the screen, and neither may be wider than its box.
  await waitUntilPasses(() => expect(areDistancesCut()).resolves.toEqual([false, false]));
  await advanceTime(30);
  await phone.selectPanelOption('Watch', 'In range', 'off');
  await advanceTime(120);
  await endWorkout();
  await phone.waitForText('Sports upload successful');
  const [run, ...others] = getRunsInCloud();
  expect(others).toEqual([]);
  const { seconds = 0, metres = 0 } = run ?? {};
  // 30 + 30 + 120 = 180 seconds. If the recording had stopped with the watch, only about 60 would
  // be left.
  expect(seconds).toBeGreaterThan(175);
  expect(Math.abs(metres / (seconds * SPORT_PROFILES.outdoor_running.speed) - 1)).toBeLessThan(0.05);
});

it('keeps a run if its user signs in on another phone before it ends', async () => {
  phone = await openDemoAccount();
  await startRun();
  await advanceTime(90);
  await phone.pressPanelButton('Cloud', 'Sign in on another phone');
  await phone.page.getByPlaceholder('Email').waitFor();
  // The run isn't uploaded yet, so the phone has to keep it until the user signs in again.
  expect(getRunsInCloud()).toEqual([]);

  await phone.page.reload();
  await signInToDemoAccount(phone);
  // The array must match in length too, so exactly one run may arrive.
  await waitUntilPasses(() =>
    expect(getRunsInCloud()).toMatchObject([{ metres: expect.any(Number), points: expect.any(Number) }]),
  );
});
