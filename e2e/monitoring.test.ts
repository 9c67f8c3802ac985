/*
 * Sets an alert for a high resting heart rate in the app, and checks that the watch obeys it. The
 * setting travels from the slider to the alert list of the watch, then simulated measurements
 * below and above the limit show whether a notice appears. After a reload, the app must still show
 * the limit.
 */
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

let phone: SimulatedPhone;

afterEach(() => phone.close());

const findRow = (name: string) => phone.page.getByRole('button', { name });
const getWatchAlerts = () => phone.getWatchList('Alerts');

/** Returns the title of the notice on the watch. */
const getWatchNoticeTitle = () =>
  phone.page.evaluate(() => {
    const controls = globalThis.simulationPanel?.flatMap((section) => section.controls) ?? [];
    // Gives undefined if the watch shows no notice, which the test expects for the lower pulse.
    return controls.flatMap((control) => (control.kind === 'watch' ? [control.look().notice?.title] : []))[0];
  });

async function openHeartRate(): Promise<void> {
  await openDeviceTab(phone);
  await phone.tap('Health monitoring');
  await findRow('24/7 Heart rate').click();
}

it('alerts the user at the selected heart rate, and keeps the setting after a restart', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await openHeartRate();
  const alertRow = findRow('HIGH RESTING HEART RATE ALERT');
  await alertRow.click();
  // The End key moves the slider to its highest value, expected to be 150 here.
  await page.getByRole('slider').press('End');
  await page.waitForTimeout(500);
  await phone.tap('CONFIRM');
  await page.getByText(/above 150 BPM/).waitFor();
  // The watch gets the limit some time after the app shows it, and measuring earlier would test
  // the old setting.
  await waitUntilPasses(async () => expect((await getWatchAlerts()).join()).toContain('150'));

  // 135 is below the limit of 150 and must stay silent, while 165 is above it.
  await phone.selectPanelOption('Watch', 'Measurement', 'pulse 135 at rest');
  await expect(getWatchNoticeTitle()).resolves.toBeUndefined();
  await phone.selectPanelOption('Watch', 'Measurement', 'pulse 165 at rest');
  await expect(getWatchNoticeTitle()).resolves.toBe('High heart rate');

  await page.reload();
  await phone.waitForText('CONNECTED');
  await openHeartRate();
  await page.getByText(/above 150 BPM/).waitFor();
  expect(phone.errors).toEqual([]);
});
