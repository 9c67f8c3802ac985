/*
 * Covers two features on a simulated iPhone: the choice of apps whose messages reach the watch,
 * and sharing data with Apple Health. Messages are sent from the simulation panel, which also
 * tells what became of them. The test compares this answer before and after it selects an app.
 */
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

let phone: SimulatedPhone;

afterEach(() => phone.close());

/** Simulates a message from this app. Returns what happened to it, as the panel shows it. */
async function receiveMessageFrom(app: string): Promise<string> {
  await phone.selectPanelOption('Messages and calls', 'App', app);
  await phone.pressPanelButton('Messages and calls', 'Receive message');
  // The panel exists only inside the page, and its `text` function can't be passed out, so it's
  // called there and only the string is returned.
  return phone.page.evaluate(() => {
    const controls = globalThis.simulationPanel?.flatMap((section) => section.controls);
    const control = controls?.find(({ label }) => label === 'Last message or call');
    return control?.kind === 'note' ? control.text() : '';
  });
}

it('forwards messages only from the selected apps, and shares data with Apple Health', async () => {
  phone = await openDemoAccount({ urlParams: { phone: 'ios' } });
  const { page } = phone;
  await openDeviceTab(phone);
  await phone.tap('Notifications');
  // Telegram has to be refused first, or the later success wouldn't show that the switch made the
  // difference.
  await expect(receiveMessageFrom('Telegram')).resolves.toContain('not among the selected apps');
  await page.getByRole('switch', { name: 'Telegram' }).click();
  await page.getByRole('switch', { name: 'Telegram', checked: true }).waitFor();
  // The selection may take effect with a delay, so each attempt sends a new message.
  await waitUntilPasses(() => expect(receiveMessageFrom('Telegram')).resolves.toBe('shown on the watch'));
  await page.getByRole('switch', { name: 'Notifications' }).click();
  await phone.waitForText(/^Go to the Bluetooth settings/);
  await phone.tap('GOT IT');
  await phone.tap('BACK');

  await page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('SETTINGS');
  await phone.tap('Sync with third party services');
  await phone.tap('Sync with Apple Health');
  await phone.tap('Go to Health app');
  await phone.waitForText('Authorization successful');
  await phone.tap('Sync with Apple Health');
  expect(phone.errors).toEqual([]);
});
