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

async function back(): Promise<void> {
  await phone.page.waitForTimeout(noDoubleTap);
  await phone.page.getByRole('button', { name: 'BACK', exact: true }).last().click();
}

async function pickPhoto(): Promise<void> {
  const { page } = phone;
  const buffer = await page.screenshot();
  const chooser = page.waitForEvent('filechooser');
  await tap('Album');
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer });
  await page.getByTestId('crop').waitFor();
  await tap('OK');
  await page.getByTestId('crop').waitFor({ state: 'detached' });
}

it('leads from the profile tab to an article, and brings a ticket with its picture to the helpdesk once', async () => {
  phone = await openDemoAccount();
  const { page, cloud } = phone;
  await page.getByRole('tab', { name: 'Mine' }).click();
  await tap('FAQ');
  await tap('WATCH KESTO');
  await tap('How do I reset the watch\\?');
  await page.getByText('3.', { exact: true }).waitFor();
  await page.getByRole('img', { name: 'The watch shows its face' }).waitFor();
  for (let screen = 0; screen < 3; screen++) await back();

  await tap('User feedback');
  await page.getByPlaceholder('Name', { exact: true }).fill('Ada');
  await page.getByPlaceholder('Email', { exact: true }).fill('ada@example.com');
  await page.getByPlaceholder('Description', { exact: true }).fill('Brighter, please');
  await tap('Velmor Watch');
  await page.getByRole('radio').first().click();
  await back();
  await tap('Select a category');
  await page.getByRole('radio').first().click();
  await back();
  await page.waitForTimeout(noDoubleTap);
  await page.getByRole('button', { name: 'Add screenshots' }).click();
  await pickPhoto();
  await page.getByRole('button', { name: 'Delete' }).waitFor();
  await tap('Submit');
  await page.getByText(/ada@example.com/).waitFor();
  expect(cloud.cloud.reports.all('ticket')).toEqual([
    expect.objectContaining({
      requester: { name: 'Ada', email: 'ada@example.com' },
      comment: { body: expect.stringMatching(/^Brighter, please\.http.*\/file\//) },
    }),
  ]);
  expect(phone.errors).toEqual([]);
});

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
