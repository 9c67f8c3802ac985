import { openDemoAccount } from '../../e2e/openDemoAccount';
import { openDeviceTab } from '../../e2e/openDeviceTab';
import prepare from '../../e2e/prepare';
import { startCountingRenders } from './countRenders';
import { reportCount } from './report';

const SECONDS_PER_HOUR = 60 * 60;

/** Runs in the page: each second the simulated phone finds out whether it is online. That costs no real one anything. */
function mockOnlineCheck(): void {
  const originalFetch = globalThis.fetch;
  globalThis.fetch = (url, options) =>
    String(url).endsWith('/currentTime')
      ? Promise.resolve(Response.json({ code: 2000, data: Date.now() }))
      : originalFetch(url, options);
}

/** An hour in which the watch lies in a drawer, and nobody touches the phone. */
async function measure(): Promise<void> {
  await prepare();
  const phone = await openDemoAccount();
  const { page } = phone;
  await phone.selectPanelOption('Watch', 'In reach', 'off');
  await page.addInitScript(mockOnlineCheck);
  // Before the app starts, or its first timers would live through a minute only.
  await page.clock.install();
  const getRenderCount = await startCountingRenders(page);
  await page.getByText('DISCONNECTED', { exact: true }).first().waitFor();
  // Its tab stays where it is, behind the one that shows.
  await openDeviceTab(phone);
  await phone.waitForText('Unbind device');
  await page.getByRole('tab', { name: 'Today' }).click();
  await page.waitForTimeout(5000);

  let requestCount = 0;
  let runningRequests = 0;
  page.on('request', (request) => {
    runningRequests++;
    if (request.url().includes('/watch/')) requestCount++;
  });
  for (const end of ['requestfinished', 'requestfailed'] as const)
    page.on(end as 'requestfinished', () => runningRequests--);
  const rendersBefore = await getRenderCount();
  for (let second = 0; second < SECONDS_PER_HOUR; second++) {
    await page.clock.runFor(1000);
    // The cloud answers in its own time, which an hour in a minute must not take for silence.
    while (runningRequests > 0) await page.waitForTimeout(5);
  }
  const renders = (await getRenderCount()) - rendersBefore;
  await phone.close();
  reportCount('requests to the cloud in an hour without the watch', requestCount, 10);
  reportCount('drawings of components in that hour', renders, 220_000);
}

void measure();
