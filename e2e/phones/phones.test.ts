/*
 * Runs the app's Android and iOS bundles against a simulated cloud, and checks signing in,
 * screens, a workout and rendering in the background. One cloud, with one temporary data folder,
 * serves all the tests. Each test starts its own app through `signIn`, which also keeps it in a
 * shared variable, so that it is closed after the test even if signing in fails halfway.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DEMO_EMAIL, DEMO_PASSWORD } from '../../sim/cloud/demo';
import { type RunningCloud, startCloud } from '../../sim/cloud/server';
import { en } from '../../src/i18n/en';
import { BundledApp } from './BundledApp';

let cloud: RunningCloud;
let app: BundledApp | undefined;
const dataFolder = mkdtempSync(join(tmpdir(), 'qiv-watch-'));

beforeAll(async () => {
  // Port 0 lets the system choose a free port, which `signIn` then reads from the running server.
  cloud = await startCloud({ port: 0, dataFolder, withDemoAccount: true });
});

// The app's timers would keep the tests from ending.
afterEach(() => app?.close());

afterAll(async () => {
  // The cloud is closed first, because the folder to be removed holds its data.
  await cloud.close();
  rmSync(dataFolder, { recursive: true });
});

async function signIn(platform: 'android' | 'ios'): Promise<BundledApp> {
  const { port } = cloud.app.server.address() as AddressInfo;
  app = new BundledApp(platform, port);
  await app.enterText('Email', DEMO_EMAIL);
  await app.enterText('Password', DEMO_PASSWORD);
  await app.tap('Please read and accept the Agreement');
  await app.tap('SIGN IN');
  // Only on Android does signing in lead through a further screen with CONFIRM.
  if (platform === 'android') {
    await app.waitForScreenReaderFocus('CONFIRM');
    await app.tap('CONFIRM');
  }
  await app.waitForView('CONNECTED');
  return app;
}

it.each(['android', 'ios'] as const)(
  'signs in, and opens a chart and a sheet, in the bundle for phones: %s',
  async (platform) => {
    const app = await signIn(platform);
    await app.tap('HEART RATE');
    await app.waitForView('MAXIMUM');
    await app.waitForScreenReaderFocus('HEART RATE');
    for (const name of ['BACK', 'Mine', 'Personal information', 'Weight']) await app.tap(name);
    await app.waitForScreenReaderFocus('CONFIRM');
    const weightWheel = await app.waitForView('Weight', /View/);
    expect(weightWheel.props.accessibilityValue).toEqual({ text: '66' });
    expect(app.errors).toEqual([]);
  },
);

it('controls a workout without touch, by keyboard or switch access', async () => {
  const app = await signIn('android');
  await app.tap('EXERCISE');
  await app.activateWithKeyboard('CONFIRM');
  await app.activateWithKeyboard('STARTOutdoor walk');
  await app.waitForView(en.gps_tips);
  await app.activateWithKeyboard('Pause');
  // The unlock button has to be activated twice before the workout can be ended.
  for (const name of [en.hold_to_unlock, en.hold_to_unlock, en.end_the_movement])
    await app.activateWithKeyboard(name);
  await app.waitForView(en.littleSportData);
  expect(app.errors).toEqual([]);
});

it('renders a workout in the foreground, but nothing in the background', async () => {
  const app = await signIn('android');
  for (const name of ['EXERCISE', 'CONFIRM', 'STARTOutdoor walk']) await app.tap(name);
  await app.waitForView('Pause');
  expect(await app.countViewChanges(3000)).toBeGreaterThan(1);
  app.setState('background');
  // Finish what was being rendered.
  await app.countViewChanges(100);
  // This count is only meaningful after the shorter one above, which absorbs changes that were
  // already under way.
  expect(await app.countViewChanges(3000)).toBe(0);
  app.setState('active');
  expect(await app.countViewChanges(100)).toBeGreaterThan(0);
});
