import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { OpenPhone } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone.close());

const see = (text: string | RegExp, timeout = 20_000) =>
  phone.page.getByText(text, { exact: true }).last().waitFor({ timeout });

async function tap(name: string): Promise<void> {
  await phone.page.getByRole('button', { name, exact: true }).last().click();
  // Whoever taps faster opens nothing.
  await phone.page.waitForTimeout(500);
}

/** The watch's own card on the tab: it says which one, and whether it is there. */
const card = (name: string, state: RegExp) =>
  phone.page.getByRole('button', { name: new RegExp(`^${name}\\s*${state.source}`) });

async function openTab(kind: 'android' | 'ios'): Promise<void> {
  phone = await openDemoAccount({ phone: { phone: kind } });
  await openDeviceTab(phone);
}

async function confirmOnWatch(timeout?: number): Promise<void> {
  await see('Please confirm the pairing on the watch to continue', timeout);
  await phone.press('Watch', 'Confirm');
  await tap('Try it out');
}

async function add(tile: string, kind: 'android' | 'ios'): Promise<void> {
  await tap('Add device');
  await tap(tile);
  await confirmOnWatch();
  if (kind === 'android') await tap('Get access');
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

    await tap('Update device');
    await tap('Start update');
    await tap('Update completed');
    // The watch starts anew, and comes back by itself.
    await card(model, /RECONNECT/).waitFor();
    await card(model, /\d+%/).waitFor({ timeout: 20_000 });
    await tap('About device');
    await see(newVersion);
    await tap('BACK');

    await phone.press('Watch', 'Ask for GPS data');
    await see('Syncing GPS data...');
    await phone.page.getByText('Syncing GPS data...').waitFor({ state: 'detached', timeout: 20_000 });

    await tap('More');
    await tap('Find device');
    if (model === 'Watch Kesto 2') await tap('Ring');
    await see('Watch is ringing, please listen out for the sound.');
    if (model === 'Watch Kesto 2') {
      await tap('Turn off ringing');
      await tap('BACK');
    }
    await tap('BACK');

    await tap('Switch');
    await phone.page.getByRole('radio', { name: 'QIV Watch Kesto_d4e3' }).click();
    await card('QIV Watch Kesto', /RECONNECT/).click();
    await card('QIV Watch Kesto', /\d+%/).waitFor();

    await tap('Reset');
    await tap('YES');
    await see('Resetting device. Please wait.');
    await card('QIV Watch Kesto', /RECONNECT/).waitFor();
    if (kind === 'ios') {
      // The phone still has the pairing that the watch has lost.
      await tap('GO TO SETTINGS');
      await card('QIV Watch Kesto', /RECONNECT/).click();
    }
    await confirmOnWatch(30_000);
    await card('QIV Watch Kesto', /\d+%/).waitFor();

    await tap('Unbind device');
    await tap('YES');
    await see('Unpairing successful');
    if (kind === 'ios') await tap('GOT IT');
    await tap('Switch');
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
  await tap('Update device');
  await see('Operation failed. Please try again.');
  await phone.choose('Cloud', 'State', 'works');
  await tap('Operation failed. Please try again.');

  await page.route(file, () => {});
  await tap('Start update');
  await see(/downloading/);
  await page.keyboard.press('Escape');
  await page.getByText('Start update').waitFor({ state: 'detached' });

  await page.unroute(file);
  await page.route(file, (route) => route.abort());
  await tap('Update device');
  await tap('Start update');
  await see('Network error');
  await page.getByText('Network error').waitFor({ state: 'detached' });
  await page.unroute(file);
  await tap('Start update');
  await tap('Update completed');
  await card('QIV Watch Kesto', /\d+%/).waitFor();
}, 120_000);

it('opens the row that was tapped last, and no other, when the watch takes its time', async () => {
  await openTab('ios');
  await card('QIV Watch Kesto', /\d+%/).waitFor();
  await phone.choose('Phone settings', 'Answers after (ms)', '1000');
  for (const name of ['Alarm', 'More'])
    await phone.page.getByRole('button', { name, exact: true }).last().click();
  await see('Wake on wrist raise');
  await phone.page.waitForTimeout(2000);
  await tap('BACK');
  await card('QIV Watch Kesto', /\d+%/).click({ trial: true });
});
