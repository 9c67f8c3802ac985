import { eventually } from './eventually';
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { OpenPhone } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone.close());

const row = (name: string) => phone.page.getByRole('button', { name });
const alerts = () => phone.onWatch('Alerts');

/** What lies over the watch's face. */
const noticeOnWatch = () =>
  phone.page.evaluate(() => {
    const controls = globalThis.simulationPanel?.flatMap((section) => section.controls) ?? [];
    return controls.flatMap((control) => (control.kind === 'watch' ? [control.look().notice?.title] : []))[0];
  });

async function openHeartRate(): Promise<void> {
  await openDeviceTab(phone);
  await phone.tap('Health monitoring');
  await row('24/7 Heart rate').click();
}

it('lets the watch warn at the value that the user chose, and keeps it over a restart', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await openHeartRate();
  const alert = row('HIGH RESTING HEART RATE ALERT');
  await alert.click();
  await page.getByRole('slider').press('End');
  await page.waitForTimeout(500);
  await phone.tap('CONFIRM');
  await page.getByText(/above 150 BPM/).waitFor();
  await eventually(async () => expect((await alerts()).join()).toContain('150'));

  await phone.choose('Watch', 'Body', 'pulse 135 at rest');
  await expect(noticeOnWatch()).resolves.toBeUndefined();
  await phone.choose('Watch', 'Body', 'pulse 165 at rest');
  await expect(noticeOnWatch()).resolves.toBe('High heart rate');

  await page.reload();
  await phone.see('CONNECTED');
  await openHeartRate();
  await page.getByText(/above 150 BPM/).waitFor();
  expect(phone.errors).toEqual([]);
});
