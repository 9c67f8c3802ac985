import { openDemoAccount } from '../../e2e/openDemoAccount';
import { openDeviceTab } from '../../e2e/openDeviceTab';
import buildAppAndFindBrowser from '../../e2e/prepare';
import { startCountingRenders } from './countRenders';
import { reportCount } from './report';

const SECONDS_PER_HOUR = 60 * 60;

/**
 * Selects a time zone in which it's about noon, also for the browser. At midnight, the app would request the data of
 * the new day.
 */
function moveToNoon(): void {
  const hoursSinceNoon = new Date().getUTCHours() - 12;
  process.env.TZ = `Etc/GMT${hoursSinceNoon < 0 ? '' : '+'}${hoursSinceNoon}`;
}

/**
 * Runs in the page. Answers the request that the simulated phone sends every second to check whether it is online. A
 * real phone doesn't need such a request.
 */
function mockOnlineCheck(): void {
  const originalFetch = globalThis.fetch;
  globalThis.fetch = (url, options) =>
    String(url).endsWith('/currentTime')
      ? Promise.resolve(Response.json({ code: 2000, data: Date.now() }))
      : originalFetch(url, options);
}

/** Simulates an hour without a connected watch and without user input. */
async function measureDisconnectedWatch(): Promise<void> {
  moveToNoon();
  await buildAppAndFindBrowser();
  const phone = await openDemoAccount();
  const { page } = phone;
  await phone.selectPanelOption('Watch', 'In range', 'off');
  await page.addInitScript(mockOnlineCheck);
  // Install the clock before the app starts. Otherwise, the first timers would use the real time and only run for a
  // minute.
  await page.clock.install();
  const getRenderCount = await startCountingRenders(page);
  await page.getByText('DISCONNECTED', { exact: true }).first().waitFor();
  // The device tab stays mounted behind the visible one.
  await openDeviceTab(phone);
  await phone.waitForText('Unbind device');
  await page.getByRole('tab', { name: 'Today' }).click();
  await page.waitForTimeout(5000);

  let requestCount = 0;
  let runningRequestCount = 0;
  page.on('request', (request) => {
    runningRequestCount++;
    if (request.url().includes('/watch/')) requestCount++;
  });
  for (const endEvent of ['requestfinished', 'requestfailed'] as const)
    page.on(endEvent as 'requestfinished', () => runningRequestCount--);
  const previousRenderCount = await getRenderCount();
  for (let second = 0; second < SECONDS_PER_HOUR; second++) {
    await page.clock.runFor(1000);
    // Wait for the cloud's responses. Otherwise, requests would time out, because the simulated hour only takes a
    // minute.
    while (runningRequestCount > 0) await page.waitForTimeout(5);
  }
  const renderCount = (await getRenderCount()) - previousRenderCount;
  await phone.close();
  reportCount('requests to the cloud in an hour without the watch', requestCount, 10);
  reportCount('component renders in that hour', renderCount, 220_000);
}

void measureDisconnectedWatch();
