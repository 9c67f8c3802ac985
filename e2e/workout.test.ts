import { EFFORTS } from '../sim/watch/sports';
import { eventually } from './eventually';
import { openDemoAccount, signInToDemoAccount } from './openDemoAccount';
import type { OpenPhone } from './openPhone';

const WORKOUTS = 87;
const RUN = 2;
const BYTES_A_POINT = 28;

let phone: OpenPhone;
let start: number;

beforeEach(() => {
  start = Date.now();
});
afterEach(() => phone.close());

const button = (name: string) => phone.page.getByRole('button', { name, exact: true });

/** Lets the phone live through so many seconds in a moment. */
const pass = (seconds: number) => phone.page.clock.runFor(seconds * 1000);

/** From the tabs to where a run can begin. */
async function chooseRun(): Promise<void> {
  const { page } = phone;
  // To draw each picture of a map that moves for minutes would take minutes.
  await page.route('**/maplibre-gl-*.js', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: '' }),
  );
  await page.getByRole('tab', { name: 'EXERCISE' }).click();
  if (!phone.isIphone) await button('CONFIRM').click();
  await page.getByRole('radio', { name: 'Outdoor run' }).click();
}

async function countDown(): Promise<void> {
  await phone.see('3');
  await pass(4);
  await button('Pause').waitFor();
}

/** From the tabs to a run that has just begun. */
async function startRun(): Promise<void> {
  await chooseRun();
  await phone.page.clock.install();
  await button('START Outdoor run').click();
  await countDown();
}

async function holdToEnd(): Promise<void> {
  const { page } = phone;
  await button('Pause').click();
  await pass(1.5);
  await button('Press and hold to end the workout').hover();
  await page.mouse.down();
  await pass(2.2);
  await page.mouse.up();
}

/** The runs that the cloud has got since the test began. */
function runsInCloud() {
  const { cloud } = phone.cloud;
  const range = { functionId: WORKOUTS, deviceId: '', from: start, to: start + 86_400_000 };
  return cloud.records
    .all(1, range)
    .map(({ data, track }) => ({ record: Buffer.from(data, 'hex'), track: track && cloud.files.read(track) }))
    .filter(({ record }) => record[6] === RUN)
    .map(({ record, track }) => ({
      seconds: record.readUInt16LE(4),
      metres: record.readUInt32LE(14),
      points: track ? track.body.length / BYTES_A_POINT : 0,
    }));
}

it('records a run through a tunnel with the watch, whose button pauses it', async () => {
  phone = await openDemoAccount();
  await startRun();
  await pass(60);
  await phone.choose('Phone settings', 'Moves', 'without a fix');
  await pass(20);
  await phone.choose('Phone settings', 'Moves', 'as the workout');
  await pass(20);
  await phone.press('Watch', 'Pause or resume');
  await button('Press and hold to end the workout').waitFor();
  await pass(300);
  await phone.press('Watch', 'Pause or resume');
  await button('Pause').waitFor();
  await pass(60);
  await holdToEnd();

  await phone.see('Sports upload successful');
  await pass(1);
  const [run, ...others] = runsInCloud();
  expect(others).toEqual([]);
  const { seconds = 0, metres = 0, points = 0 } = run ?? {};
  expect(seconds).toBeGreaterThan(155);
  expect(seconds).toBeLessThan(175);
  const route = seconds * EFFORTS.outdoor_running.speed;
  expect(Math.abs(metres / route - 1)).toBeLessThan(0.01);
  // Android tells each second where the phone is; an iPhone is asked every other one.
  expect(points).toBeGreaterThan(phone.isIphone ? 65 : 130);
  await phone.page.getByRole('tab', { name: 'TODAY' }).click();
  await phone.see(/Outdoor run/);
  expect(phone.errors).toEqual([]);
});

it('keeps a run that ends without a network, also over a restart, until the cloud has it', async () => {
  phone = await openDemoAccount();
  await phone.choose('Watch', 'In reach', 'off');
  await startRun();
  await pass(90);
  await phone.choose('Cloud', 'State', 'cannot be reached');
  await holdToEnd();
  await phone.see('Failed to connect to the server. Please check your internet connection.');
  await phone.page.reload();
  await phone.page.getByRole('tab', { name: 'EXERCISE' }).click();
  await phone.see('Not uploaded yet: Outdoor run');
  expect(runsInCloud()).toEqual([]);

  await phone.choose('Cloud', 'State', 'works');
  // An attempt that was under way may have brought it just before: then nothing is told any more.
  await phone.page.reload();
  await eventually(() => expect(runsInCloud()).not.toEqual([]));
  await phone.page.getByText(/: Outdoor run$/).waitFor({ state: 'detached' });
  expect(runsInCloud()).toHaveLength(1);
});

it('asks for the position at the start from the goal page, and records the run once it may', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await phone.choose('Phone settings', 'Grants what the app asks', 'off');
  await phone.press('Phone settings', 'Take back all permissions');
  await chooseRun();
  await button('No goal').click();
  await page.clock.install();
  await button('START No goal').click();
  await button(phone.isIphone ? 'CANCEL' : 'GOT IT').click();
  await pass(5);
  expect(await page.getByText('3', { exact: true }).count()).toBe(0);

  await phone.choose('Phone settings', 'Grants what the app asks', 'on');
  await button('START No goal').click();
  await pass(1);
  await countDown();
  await pass(90);
  await holdToEnd();
  await phone.see('Sports upload successful');
  expect(runsInCloud()).toHaveLength(1);
});

it('measures on by itself when the watch of the run dies, and hides nothing on a small phone', async () => {
  phone = await openDemoAccount({ width: 320, height: 568 });
  await startRun();
  // Fails where something lies above it.
  await phone.page.getByRole('heading', { name: 'Outdoor run' }).click({ trial: true });
  await pass(30);
  const ways = phone.page.getByText(/^0\.0\d$/);
  const areCut = () => ways.evaluateAll((texts) => texts.map((text) => text.scrollWidth > text.clientWidth));
  await eventually(() => expect(areCut()).resolves.toEqual([false, false]));
  await pass(30);
  await phone.choose('Watch', 'In reach', 'off');
  await pass(120);
  await holdToEnd();
  await phone.see('Sports upload successful');
  const [run, ...others] = runsInCloud();
  expect(others).toEqual([]);
  const { seconds = 0, metres = 0 } = run ?? {};
  expect(seconds).toBeGreaterThan(175);
  expect(Math.abs(metres / (seconds * EFFORTS.outdoor_running.speed) - 1)).toBeLessThan(0.05);
});

it('keeps a run whose user signs in on another phone meanwhile', async () => {
  phone = await openDemoAccount();
  await startRun();
  await pass(90);
  await phone.press('Cloud', 'Sign in on another phone');
  await phone.page.getByPlaceholder('Email').waitFor();
  expect(runsInCloud()).toEqual([]);

  await phone.page.reload();
  await signInToDemoAccount(phone);
  await phone.see('Sports upload successful');
  expect(runsInCloud()).toMatchObject([{ metres: expect.any(Number), points: expect.any(Number) }]);
});
