/*
 * Takes one demo account through the alarm, world clock and reminder settings of a watch and
 * compares what the app shows with what the simulated watch reports. The test opens the shared
 * phone and afterEach closes it. The panel moves time on only after an entry is saved, and a
 * reload at the end checks that the entries outlive the page.
 */
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { OpenPhone } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone.close());

/** Buttons write their texts in capitals. */
const tap = (text: string) =>
  phone.page
    .getByText(new RegExp(`^${text}$`, 'i'))
    .last()
    .click();
const back = () => phone.page.getByRole('button', { name: 'BACK' }).last().click();

/**
 * Ends only when no loading text is left, so the caller can use the setting at once.
 */
async function openSetting(name: string): Promise<void> {
  await tap(name);
  await written();
}

/**
 * Also passes at once if no such text is present.
 */
const written = () => phone.page.getByText(/^Loading/).waitFor({ state: 'detached' });

it('wakes, reminds and tells the time elsewhere by the watch', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await openDeviceTab(phone);
  await tap('Switch');
  await page.getByText(/^Watch Kesto 2_/).click();
  await tap('Watch Kesto 2');
  await page.getByRole('button', { name: /^Watch Kesto 2\s*\d+%/ }).waitFor();

  await openSetting('Alarm');
  await tap('New alarm');
  await tap('Label');
  await page.getByRole('textbox').fill('Gym');
  await tap('Confirm');
  await tap('Save alarm');
  await page.getByRole('switch', { name: '07:30 Gym Only once' }).waitFor();
  await written();
  await phone.press('Time', 'The night passes');
  expect(await phone.noticeOnWatch()).toBe('Gym');
  await back();

  await openSetting('World clock');
  await tap('Add');
  await page.getByRole('textbox').fill('Kath');
  await tap('Kathmandu');
  await written();
  const [clock = ''] = await phone.onWatch('World clocks');
  // The part after the city name is the time, so "Kathmandu 12:45" would give "12:45". The app has
  // to show exactly that text.
  const [, timeThere = ''] = clock.split('Kathmandu ');
  await page.getByText(timeThere, { exact: true }).last().waitFor();
  await back();

  await openSetting('Reminder');
  await tap('Add');
  await page.getByRole('textbox').fill('Buy milk');
  await page.getByRole('switch').click();
  await tap('Repeat');
  await tap('Weekly');
  await tap('Confirm');
  await page.getByRole('button', { name: 'Confirm' }).first().click();
  await written();
  await phone.press('Time', 'An hour passes');
  expect(await phone.noticeOnWatch()).toBe('Buy milk');

  // The reload discards what the page holds in memory, so the entries below must come from
  // storage, the cloud or the watch.
  await page.reload();
  await page.getByText('CONNECTED', { exact: true }).first().waitFor();
  await openDeviceTab(phone);
  // It has rung, and the watch has switched it off.
  await openSetting('Alarm');
  await page.getByRole('switch', { name: '07:30 Gym Only once', checked: false }).waitFor();
  await back();
  await openSetting('World clock');
  await page.getByText('Kathmandu', { exact: true }).waitFor();
  await back();
  await openSetting('Reminder');
  await page.getByRole('checkbox', { name: 'Buy milk', checked: false }).waitFor();
  expect(phone.errors).toEqual([]);
});
