import { gunzipSync } from 'node:zlib';
import { DEMO_EMAIL, DEMO_PASSWORD } from '../sim/cloud/demo';
import { openDemoAccount } from './openDemoAccount';
import type { OpenPhone } from './openPhone';

/** The app takes a tap that follows another one sooner for a slip. */
const noDoubleTap = 450;

let phone: OpenPhone;

afterEach(() => phone.close());

async function tap(text: string): Promise<void> {
  await phone.page.waitForTimeout(noDoubleTap);
  await phone.page
    .getByText(new RegExp(`^${text}$`, 'i'))
    .last()
    .click();
}

it('sends the logs from a row that ten quick taps show, and no secret with them', async () => {
  phone = await openDemoAccount();
  const { page, cloud } = phone;
  await page.getByRole('tab', { name: 'Mine' }).click();
  await page.waitForTimeout(noDoubleTap);
  for (let count = 0; count < 10; count++) await page.mouse.click(195, 700);
  await tap('Upload Log');
  await page.getByRole('textbox').fill('slow');
  await tap('Choose a log file');
  await page.getByRole('radio').last().click();
  await tap('Confirm');
  await tap('Upload Log');
  await page.getByText('Log uploaded successfully').waitFor();

  const [report] = cloud.cloud.reports.all('log') as { file: string }[];
  const log = gunzipSync(cloud.cloud.files.read(report?.file ?? '')?.body ?? '').toString();
  expect(log).toContain('HomeScreen');
  expect(log).not.toContain(DEMO_PASSWORD);
  expect(log).not.toContain(DEMO_EMAIL);
  expect(phone.errors).toEqual([]);
});
