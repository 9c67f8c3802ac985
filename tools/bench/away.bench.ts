import { openDemoAccount } from '../../e2e/openDemoAccount';
import { openDeviceTab } from '../../e2e/openDeviceTab';
import prepare from '../../e2e/prepare';
import { countDrawings } from './drawings';
import { reportCount } from './ratio';

const HOUR = 60 * 60;

/** Runs in the page: each second the simulated phone finds out whether it is online. That costs no real one anything. */
function stayOnline(): void {
  const ask = globalThis.fetch;
  globalThis.fetch = (address, options) =>
    String(address).endsWith('/currentTime')
      ? Promise.resolve(Response.json({ code: 2000, data: Date.now() }))
      : ask(address, options);
}

/** An hour in which the watch lies in a drawer, and nobody touches the phone. */
async function measure(): Promise<void> {
  await prepare();
  const phone = await openDemoAccount();
  const { page } = phone;
  await phone.choose('Watch', 'In reach', 'off');
  await page.addInitScript(stayOnline);
  // Before the app starts, or its first timers would live through a minute only.
  await page.clock.install();
  const drawings = await countDrawings(page);
  await page.getByText('DISCONNECTED', { exact: true }).first().waitFor();
  // Its tab stays where it is, behind the one that shows.
  await openDeviceTab(phone);
  await phone.see('Unbind device');
  await page.getByRole('tab', { name: 'Today' }).click();
  await page.waitForTimeout(5000);

  let requests = 0;
  let underWay = 0;
  page.on('request', (request) => {
    underWay++;
    if (request.url().includes('/watch/')) requests++;
  });
  for (const end of ['requestfinished', 'requestfailed'] as const)
    page.on(end as 'requestfinished', () => underWay--);
  const before = await drawings();
  for (let second = 0; second < HOUR; second++) {
    await page.clock.runFor(1000);
    // The cloud answers in its own time, which an hour in a minute must not take for silence.
    while (underWay > 0) await page.waitForTimeout(5);
  }
  const drawn = (await drawings()) - before;
  await phone.close();
  reportCount('requests to the cloud in an hour without the watch', requests, 10);
  reportCount('drawings of components in that hour', drawn, 220_000);
}

void measure();
