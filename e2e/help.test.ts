/*
 * Follows a user who looks for help: one test reads an article and sends feedback with a
 * screenshot, the other uploads the logs. Both work on the shared `phone` with the demo account,
 * then look into the reports of the simulated cloud to see what really arrived there. The log is
 * also unpacked, to make sure that it contains neither the email nor the password of the account.
 */
import { gunzipSync } from 'node:zlib';
import { DEMO_EMAIL, DEMO_PASSWORD } from '../sim/cloud/demo';
import { openDemoAccount } from './openDemoAccount';
import type { SimulatedPhone } from './openPhone';

let phone: SimulatedPhone;

afterEach(() => phone.close());

async function selectPhoto(): Promise<void> {
  const { page } = phone;
  // A picture of the app itself serves as the photo, so the test needs no image file.
  const screenshot = await page.screenshot();
  // The promise must exist before the tap that opens the file chooser, or the event could be
  // missed.
  const fileChooserPromise = page.waitForEvent('filechooser');
  await phone.tap('Album');
  await (await fileChooserPromise).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: screenshot });
  await page.getByTestId('crop').waitFor();
  // The second click must not reach the button of the screen below.
  await page.getByRole('button', { name: 'OK', exact: true }).dblclick();
  await page.getByTestId('crop').waitFor({ state: 'detached' });
}

it('opens a help article, and sends feedback with a screenshot to the helpdesk once', async () => {
  phone = await openDemoAccount();
  const { page, cloud } = phone;
  await page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('FAQ');
  await phone.tap('WATCH KESTO');
  await phone.tap('How do I reset the watch?');
  await phone.waitForText('3.');
  await page.getByRole('img', { name: 'The watch shows its face' }).waitFor();
  // Leaves the article, the questions about this watch and the FAQ, one screen for each tap.
  for (let screen = 0; screen < 3; screen++) await phone.tap('BACK');

  await phone.tap('User feedback');
  await page.getByPlaceholder('Name', { exact: true }).fill('Ada');
  await page.getByPlaceholder('Email', { exact: true }).fill('ada@example.com');
  await page.getByPlaceholder('Description', { exact: true }).fill('Brighter, please');
  await phone.tap('Velmor Watch');
  await page.getByRole('radio').first().click();
  await phone.tap('BACK');
  await phone.tap('Select a category');
  await page.getByRole('radio').first().click();
  await phone.tap('BACK');
  await page.getByRole('button', { name: 'Add screenshots' }).click();
  await selectPhoto();
  await page.getByRole('button', { name: 'Delete' }).waitFor();
  await phone.tap('Submit');
  await page.getByText(/ada@example.com/).waitFor();
  // The list must hold exactly one ticket, so feedback that was sent twice would fail here. In the
  // body, the link to the uploaded screenshot follows the description after a full stop.
  expect(cloud.cloud.reports.getReports('ticket')).toEqual([
    expect.objectContaining({
      requester: { name: 'Ada', email: 'ada@example.com' },
      comment: { body: expect.stringMatching(/^Brighter, please\.http.*\/file\//) },
    }),
  ]);
  expect(phone.errors).toEqual([]);
});

it('uploads the logs without secrets after ten quick taps have shown the button', async () => {
  phone = await openDemoAccount();
  const { page, cloud } = phone;
  await page.getByRole('tab', { name: 'Mine' }).click();
  // All clicks hit the same spot without a pause between them, because the button only appears
  // after quick taps.
  for (let count = 0; count < 10; count++) await page.mouse.click(195, 700);
  await phone.tap('Upload Log');
  await page.getByRole('textbox').fill('slow');
  await phone.tap('Choose a log file');
  await page.getByRole('radio').last().click();
  await phone.tap('Confirm');
  await phone.tap('Upload Log');
  await page.getByText('Log uploaded successfully').waitFor();

  const [report] = cloud.cloud.reports.getReports('log') as { file: string }[];
  const log = gunzipSync(cloud.cloud.files.findFile(report?.file ?? '')?.body ?? '').toString();
  // This also proves that the log has content. The two checks below would pass with an empty log,
  // too.
  expect(log).toContain('HomeScreen');
  expect(log).not.toContain(DEMO_PASSWORD);
  expect(log).not.toContain(DEMO_EMAIL);
  expect(phone.errors).toEqual([]);
});
