import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { OpenPhone } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone.close());

/** The watch's own card on the tab: it says which one, and whether it is there. */
const card = (name: string, state: RegExp) =>
  phone.page.getByRole('button', { name: new RegExp(`^${name}\\s*${state.source}`) });

async function openTab(kind: 'android' | 'ios'): Promise<void> {
  phone = await openDemoAccount({ phone: { phone: kind } });
  await openDeviceTab(phone);
}

async function confirmOnWatch(timeout?: number): Promise<void> {
  await phone.see('Please confirm the pairing on the watch to continue', timeout);
  await phone.press('Watch', 'Confirm');
  await phone.tap('Try it out');
}

async function add(tile: string, kind: 'android' | 'ios'): Promise<void> {
  await phone.tap('Add device');
  await phone.tap(tile);
  await confirmOnWatch();
  if (kind === 'android') await phone.tap('Get access');
}

it.each([
  ['ios', 'QIV Watch Kesto', '_a2b1', 'V1.0.13.0'],
  ['android', 'Watch Kesto 2', '_b3c2', 'V2.1.5.0'],
] as const)(
  'adds a watch to an %s phone, does everything with it, and lets it go: %s',
  async (kind, model, digits, newVersion) => {
    await openTab(kind);
    await add(model + digits, kind);
    await card(model, /\d+%/).waitFor();

    await phone.tap('Update device');
    await phone.tap('Start update');
    await phone.tap('Update completed');
    // The watch starts anew, and comes back by itself.
    await card(model, /RECONNECT/).waitFor();
    await card(model, /\d+%/).waitFor({ timeout: 20_000 });
    await phone.tap('About device');
    await phone.see(newVersion);
    await phone.tap('BACK');

    await phone.press('Watch', 'Ask for GPS data');
    await phone.see('Syncing GPS data...');
    await phone.page.getByText('Syncing GPS data...').waitFor({ state: 'detached', timeout: 20_000 });

    await phone.tap('More');
    await phone.tap('Find device');
    if (model === 'Watch Kesto 2') await phone.tap('Ring');
    await phone.see('Watch is ringing, please listen out for the sound.');
    if (model === 'Watch Kesto 2') {
      await phone.tap('Turn off ringing');
      await phone.tap('BACK');
    }
    await phone.tap('BACK');

    await phone.tap('Switch');
    await phone.page.getByRole('radio', { name: 'QIV Watch Kesto_d4e3' }).click();
    await card('QIV Watch Kesto', /RECONNECT/).click();
    await card('QIV Watch Kesto', /\d+%/).waitFor();

    await phone.tap('Reset');
    await phone.tap('YES');
    await phone.see('Resetting device. Please wait.');
    await card('QIV Watch Kesto', /RECONNECT/).waitFor();
    if (kind === 'ios') {
      // The phone still has the pairing that the watch has lost.
      await phone.tap('GO TO SETTINGS');
      await card('QIV Watch Kesto', /RECONNECT/).click();
    }
    await confirmOnWatch(30_000);
    await card('QIV Watch Kesto', /\d+%/).waitFor();

    await phone.tap('Unbind device');
    await phone.tap('YES');
    await phone.see('Unpairing successful');
    if (kind === 'ios') await phone.tap('GOT IT');
    await phone.tap('Switch');
    await phone.page.getByRole('radio').first().waitFor();
    expect(await phone.page.getByText('QIV Watch Kesto_d4e3').count()).toBe(0);
    expect(phone.errors).toEqual([]);
  },
  240_000,
);

it('leaves an update while nothing comes, sees the next one fail, and takes it up again', async () => {
  const file = /firmware-.*\.bin/;
  await openTab('android');
  const { page } = phone;
  await card('QIV Watch Kesto', /\d+%/).waitFor();

  await phone.choose('Cloud', 'State', 'cannot be reached');
  await phone.tap('Update device');
  await phone.see('Operation failed. Please try again.');
  await phone.choose('Cloud', 'State', 'works');
  await phone.tap('Operation failed. Please try again.');

  await page.route(file, () => {});
  await phone.tap('Start update');
  await phone.see(/downloading/);
  await page.keyboard.press('Escape');
  await page.getByText('Start update').waitFor({ state: 'detached' });

  await page.route(file, (route) => route.abort());
  await phone.tap('Update device');
  await Promise.all([phone.see('Network error'), phone.tap('Start update')]);
  await page.getByText('Network error').waitFor({ state: 'detached' });
  await page.unroute(file);
  await phone.tap('Start update');
  await phone.tap('Update completed');
  await card('QIV Watch Kesto', /\d+%/).waitFor();
}, 120_000);

it('opens the row that was tapped last, and no other, when the watch takes its time', async () => {
  await openTab('ios');
  await card('QIV Watch Kesto', /\d+%/).waitFor();
  await phone.choose('Phone settings', 'Answers after (ms)', '1000');
  for (const name of ['Alarm', 'More'])
    await phone.page.getByRole('button', { name, exact: true }).last().click();
  await phone.see('Wake on wrist raise');
  await phone.page.waitForTimeout(2000);
  await phone.tap('BACK');
  await card('QIV Watch Kesto', /\d+%/).click({ trial: true });
});
