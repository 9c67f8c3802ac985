/*
 * Checks the page that shows the phone together with its simulation panel, using the panel's
 * visible fields and buttons. One demo account serves the whole test, and the steps build on each
 * other: a message that arrives, one held back by "do not disturb", and finally a failing request
 * whose choice must survive a reload. Errors in the page are collected throughout and compared at
 * the end.
 */
import { openDemoAccount } from './openDemoAccount';
import type { SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

let phone: SimulatedPhone;

// If opening the account fails, `phone` is still undefined, and the hook must not add a second
// error.
afterEach(() => phone?.close());

it('shows on the panel what is saved on the watch, which messages reach it, and which request fails', async () => {
  phone = await openDemoAccount();
  const { page, errors } = phone;
  await page.setViewportSize({ width: 1366, height: 657 });
  // Only the origin of the current address is kept; its path and parameters are replaced. The page
  // therefore still comes from the cloud of this test.
  await page.goto(new URL('/phone.html', page.url()).href);
  await page.getByText(/^connected, battery/).waitFor();
  await page.getByText(/^Text messages, QIV Watch, WhatsApp,/).waitFor();
  const selectFields = page.getByRole('combobox');
  const selectedTexts = await selectFields.evaluateAll((elements) =>
    elements.map((field) => (field as HTMLSelectElement).selectedOptions[0]?.text),
  );
  // A field without a selected option gives undefined, and one with a blank option gives an empty
  // text. The filter keeps both, so either makes the test fail.
  expect(selectedTexts.filter((text) => !text)).toEqual([]);

  await page.getByRole('combobox', { name: 'App', exact: true }).selectOption('WhatsApp');
  await page.getByRole('button', { name: 'Receive message' }).click();
  const watchNotice = page.getByRole('status');
  await watchNotice.getByText('WhatsApp').waitFor();
  await watchNotice.getByRole('button', { name: 'OK' }).click();
  // The first notice has to be gone before the next message, which must not show one.
  await watchNotice.waitFor({ state: 'hidden' });

  await page.getByLabel('Do not disturb').check();
  await page.getByRole('button', { name: 'Receive message' }).click();
  await page
    .getByText('Last message or call: not shown on the watch, because the watch is in "do not disturb" mode')
    .waitFor();

  const failingRequest = page.getByRole('combobox', { name: 'Request that fails', exact: true });
  const failureMode = page.getByRole('combobox', { name: 'Type of failure', exact: true }).last();
  // The app must be able to connect to the watch without this request.
  await failingRequest.selectOption('GET /vm/v4/watch/user/weather/watch');
  await failureMode.selectOption('no data');
  // Asks the cloud itself, not the page, because the reload below may only happen once the choice
  // has arrived there.
  await waitUntilPasses(async () => {
    const response = await phone.cloud.app.inject('/simulation/endpoints');
    expect(response.json().data.failing).toMatchObject({ failure: 2000 });
  });
  await page.reload();
  await page.getByText(/^connected, battery/).waitFor();
  await failingRequest.waitFor();
  // Locators search the page anew on each use, so those from before the reload still work.
  expect([await failingRequest.inputValue(), await failureMode.inputValue()]).toEqual([
    'GET /vm/v4/watch/user/weather/watch',
    'no data',
  ]);
  expect(errors).toEqual([]);
});
