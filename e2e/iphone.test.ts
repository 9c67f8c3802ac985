import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { OpenPhone } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone.close());

const see = (text: string | RegExp) => phone.page.getByText(text, { exact: true }).last().waitFor();

async function tap(name: string): Promise<void> {
  await phone.page.getByRole('button', { name, exact: true }).last().click();
  // Whoever taps faster opens nothing.
  await phone.page.waitForTimeout(500);
}

/** What becomes of a message from this app. */
async function messageFrom(app: string): Promise<string> {
  await phone.choose('Messages and calls', 'App', app);
  await phone.press('Messages and calls', 'A message arrives');
  return phone.page.evaluate(() => {
    const controls = globalThis.simulationPanel?.flatMap((section) => section.controls);
    const control = controls?.find(({ label }) => label === 'Last');
    return control?.kind === 'note' ? control.text() : '';
  });
}

it('chooses on the watch whose messages it shows, and hands health data on', async () => {
  phone = await openDemoAccount({ phone: { phone: 'ios' } });
  const { page } = phone;
  await openDeviceTab(phone);
  await tap('Notifications');
  await expect(messageFrom('Telegram')).resolves.toContain('not among the chosen apps');
  await page.getByRole('switch', { name: 'Telegram' }).click();
  await page.getByRole('switch', { name: 'Telegram', checked: true }).waitFor();
  await expect(messageFrom('Telegram')).resolves.toBe('reached the watch');
  await page.getByRole('switch', { name: 'Notifications' }).click();
  await see(/^Go to the Bluetooth settings/);
  await tap('GOT IT');
  await tap('BACK');

  await page.getByRole('tab', { name: 'Mine' }).click();
  await tap('SETTINGS');
  await tap('Sync with third party services');
  await tap('Sync with Apple Health');
  await tap('Go to Health app');
  await see('Authorization successful');
  await tap('Sync with Apple Health');
  expect(phone.errors).toEqual([]);
});
