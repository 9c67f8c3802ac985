/*
 * Takes watches through pairing, firmware update, search, reset and removal on both kinds of
 * phone, and tests how the app copes with failed downloads and hasty taps. The watch's card on the
 * device tab serves as the signal between steps: a percentage after the name means connected,
 * RECONNECT means not connected. Since both states come and go by themselves, the steps wait for
 * each change in turn. Faults and delays are set through the simulation panel or by intercepting
 * requests.
 */
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { SimulatedPhone } from './openPhone';

let phone: SimulatedPhone;

afterEach(() => phone.close());

/** Finds the card on the device tab that shows the watch's name and status. */
const findWatchCard = (name: string, status: RegExp) =>
  phone.page.getByRole('button', { name: new RegExp(`^${name}\\s*${status.source}`) });

async function openPhoneOnDeviceTab(platform: 'android' | 'ios'): Promise<void> {
  phone = await openDemoAccount({ urlParams: { phone: platform } });
  await openDeviceTab(phone);
}

/**
 * The timeout applies only to the request for pairing, which takes longer to appear after a reset
 * than after choosing a watch.
 */
async function confirmPairing(timeout?: number): Promise<void> {
  await phone.waitForText('Please confirm the pairing on the watch to continue', timeout);
  await phone.pressPanelButton('Watch', 'Confirm pairing');
  await phone.tap('Try it out');
}

async function addWatch(watchName: string, platform: 'android' | 'ios'): Promise<void> {
  await phone.tap('Add device');
  await phone.tap(watchName);
  await confirmPairing();
  if (platform === 'android') await phone.tap('Get access');
}

// The list of found watches shows model and suffix together, as in `Watch Kesto 2_b3c2`, whereas
// the card shows the model alone. The last column is the version expected after the update.
it.each([
  ['ios', 'QIV Watch Kesto', '_a2b1', 'V1.0.13.0'],
  ['android', 'Watch Kesto 2', '_b3c2', 'V2.1.5.0'],
] as const)(
  'adds, updates, finds, resets and removes a watch on an %s phone: %s',
  async (platform, model, nameSuffix, newVersion) => {
    await openPhoneOnDeviceTab(platform);
    await addWatch(model + nameSuffix, platform);
    await findWatchCard(model, /\d+%/).waitFor();

    await phone.tap('Update device');
    await phone.tap('Start update');
    await phone.tap('Update completed');
    // The watch restarts and reconnects by itself.
    await findWatchCard(model, /RECONNECT/).waitFor();
    // This wait means something only because RECONNECT was seen first. The percentage from before
    // the restart would match just as well.
    await findWatchCard(model, /\d+%/).waitFor({ timeout: 20_000 });
    await phone.tap('About device');
    await phone.waitForText(newVersion);
    await phone.tap('BACK');

    await phone.pressPanelButton('Watch', 'Request GPS data');
    // The message has to be seen before its end is awaited, because waiting for `detached`
    // succeeds at once if it hasn't appeared yet.
    await phone.waitForText('Syncing GPS data...');
    await phone.page.getByText('Syncing GPS data...').waitFor({ state: 'detached', timeout: 20_000 });

    await phone.tap('More');
    await phone.tap('Find device');
    if (model === 'Watch Kesto 2') await phone.tap('Ring');
    await phone.waitForText('Watch is ringing, please listen out for the sound.');
    // Kesto 2 rings from a screen of its own, so it needs one BACK more than the other model.
    if (model === 'Watch Kesto 2') {
      await phone.tap('Turn off ringing');
      await phone.tap('BACK');
    }
    await phone.tap('BACK');

    await phone.tap('Switch');
    await phone.page.getByRole('radio', { name: 'QIV Watch Kesto_d4e3' }).click();
    // Choosing a watch doesn't connect it yet. A tap on its card does.
    await findWatchCard('QIV Watch Kesto', /RECONNECT/).click();
    await findWatchCard('QIV Watch Kesto', /\d+%/).waitFor();

    await phone.tap('Reset');
    await phone.tap('YES');
    await phone.waitForText('Resetting device. Please wait.');
    await findWatchCard('QIV Watch Kesto', /RECONNECT/).waitFor();
    if (platform === 'ios') {
      // The iPhone still has the Bluetooth pairing, but the reset watch doesn't.
      await phone.tap('GO TO SETTINGS');
      // After the visit to the settings, the connection has to be started again by a tap. On
      // Android, the request for pairing follows without one.
      await findWatchCard('QIV Watch Kesto', /RECONNECT/).click();
    }
    await confirmPairing(30_000);
    await findWatchCard('QIV Watch Kesto', /\d+%/).waitFor();

    await phone.tap('Unbind device');
    await phone.tap('YES');
    await phone.waitForText('Unpairing successful');
    if (platform === 'ios') await phone.tap('GOT IT');
    await phone.tap('Switch');
    // count() doesn't wait, and would also return 0 for a list that is still empty. Therefore one
    // entry has to appear first.
    await phone.page.getByRole('radio').first().waitFor();
    expect(await phone.page.getByText('QIV Watch Kesto_d4e3').count()).toBe(0);
    expect(phone.errors).toEqual([]);
  },
  240_000,
);

it('updates the firmware after a cancelled and a failed download', async () => {
  const firmwareUrl = /firmware-.*\.bin/;
  await openPhoneOnDeviceTab('android');
  const { page } = phone;
  await findWatchCard('QIV Watch Kesto', /\d+%/).waitFor();

  await phone.selectPanelOption('Cloud', 'State', 'cannot be reached');
  await phone.tap('Update device');
  await phone.waitForText('Operation failed. Please try again.');
  await phone.selectPanelOption('Cloud', 'State', 'works');
  // The error message is itself the button for trying again.
  await phone.tap('Operation failed. Please try again.');

  // A handler that neither answers nor forwards the request leaves it pending, so the download
  // can't finish before Escape cancels it.
  await page.route(firmwareUrl, () => {});
  await phone.tap('Start update');
  await phone.waitForText(/downloading/);
  await page.keyboard.press('Escape');
  await page.getByText('Start update').waitFor({ state: 'detached' });

  // Playwright asks the handler that was added last first, so this one takes over from the pending
  // one.
  await page.route(firmwareUrl, (route) => route.abort());
  await phone.tap('Update device');
  // The message disappears by itself, so the wait for it starts together with the tap instead of
  // after it.
  await Promise.all([phone.waitForText('Network error'), phone.tap('Start update')]);
  await page.getByText('Network error').waitFor({ state: 'detached' });
  // Without a handler as its second argument, this removes both routes for the address, and the
  // next download reaches the cloud.
  await page.unroute(firmwareUrl);
  await phone.tap('Start update');
  await phone.tap('Update completed');
  await findWatchCard('QIV Watch Kesto', /\d+%/).waitFor();
}, 120_000);

it('opens only the first of two rows that are tapped quickly', async () => {
  await openPhoneOnDeviceTab('ios');
  await findWatchCard('QIV Watch Kesto', /\d+%/).waitFor();
  // With a delay of one second, the second tap comes while the first screen is still being opened.
  await phone.selectPanelOption('Phone settings', 'Response delay (ms)', '1000');
  for (const name of ['Alarm', 'More'])
    await phone.page.getByRole('button', { name, exact: true }).last().click();
  await phone.waitForText('New alarm');
  // This is twice the delay, so a second screen would have opened by now.
  await phone.page.waitForTimeout(2000);
  await phone.tap('BACK');
  // A single BACK must lead to the device tab. A trial click checks that the card can be clicked,
  // and fails if another screen covers it, but doesn't click.
  await findWatchCard('QIV Watch Kesto', /\d+%/).click({ trial: true });
});
