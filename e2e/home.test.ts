/*
 * Checks the home screen against its two sources, the watch and the cloud, and its reaction to a
 * password changed elsewhere. The first test moves the simulated time on, refreshes until the
 * records are uploaded, then cuts off the watch and expects the same steps after a reload. The
 * second one changes the password behind the app's back. Both use the shared `phone`.
 */
import { DEMO_EMAIL } from '../sim/cloud/demo';
import { sendResetMail } from '../sim/cloud/routes/passwordReset';
import { openDemoAccount } from './openDemoAccount';
import type { SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

let phone: SimulatedPhone;

afterEach(() => phone.close());

async function pullToRefresh(): Promise<void> {
  const { mouse } = phone.page;
  await mouse.move(200, 200);
  await mouse.down();
  // Moves down 280 pixels in ten steps, so that the app sees a drag and not a single jump.
  await mouse.move(200, 480, { steps: 10 });
  await mouse.up();
}

/** Waits until all records have been loaded. */
const waitForRefresh = () => phone.page.getByRole('progressbar').waitFor({ state: 'detached' });

/** Waits for today's steps, and returns them. */
async function readStepsToday(timeout?: number): Promise<string> {
  // The first digit can't be 0, so "Steps 0" doesn't count as loaded.
  const text = phone.page.getByText(/^Steps [1-9]/);
  await text.waitFor({ timeout });
  return text.innerText();
}

it('shows the records of the watch, and later the same values from the cloud', async () => {
  phone = await openDemoAccount();
  await phone.pressPanelButton('Time', 'Skip to next morning');
  await phone.pressPanelButton('Time', 'Skip 8 hours');
  // Pulling down has no effect while the watch is still sending older records. Then this pulls down again.
  await waitUntilPasses(async () => {
    // Listens before the pull starts. If no upload follows within ten seconds, this rejects and
    // the whole attempt is repeated.
    const uploadResponse = phone.page.waitForResponse(
      (response) => response.url().endsWith('/batchReport') && response.ok(),
      { timeout: 10_000 },
    );
    await Promise.all([uploadResponse, pullToRefresh()]);
    await waitForRefresh();
    await readStepsToday(2000);
  });
  const stepsText = await readStepsToday();
  await phone.waitForText('STRESS/Today');

  // From here on, the watch can't supply the values again.
  await phone.selectPanelOption('Watch', 'In range', 'off');
  await phone.page.reload();
  await phone.waitForText('DISCONNECTED');
  expect(await readStepsToday()).toBe(stepsText);
  await phone.waitForText('STRESS/Today');
  expect(phone.errors).toEqual([]);
});

it('opens the login if the password was changed on another device', async () => {
  phone = await openDemoAccount();
  const { app, cloud } = phone.cloud;
  sendResetMail(cloud, DEMO_EMAIL);
  const secret = cloud.mails.findLatestMail(DEMO_EMAIL, 'reset')?.secret;
  // Sends the new password directly to the cloud's server, so the app only learns of it from the
  // cloud.
  await app.inject({ method: 'POST', url: `/reset/${secret}`, payload: { password: 'Another4Horse' } });

  await phone.waitForText('Password has been changed. Please sign in again.');
  await phone.tap('OK');
  expect(await phone.page.getByPlaceholder('Email').inputValue()).toBe('');
  expect(phone.errors).toEqual([]);
});
