import { openDemoAccount } from './openDemoAccount';
import type { OpenPhone } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone?.close());

it('shows beside the phone what the watch holds, and the messages that reach it', async () => {
  phone = await openDemoAccount();
  const { page, errors } = phone;
  await page.setViewportSize({ width: 1366, height: 657 });
  await page.goto(new URL('/phone.html', page.url()).href);
  await page.getByText(/^connected, battery/).waitFor();
  await page.getByText(/^Text messages, QIV Watch, WhatsApp,/).waitFor();
  const fields = page.getByRole('combobox');
  const shown = await fields.evaluateAll((all) =>
    all.map((field) => (field as HTMLSelectElement).selectedOptions[0]?.text),
  );
  expect(shown.filter((text) => !text)).toEqual([]);

  await page.getByRole('combobox', { name: 'App', exact: true }).selectOption('WhatsApp');
  await page.getByRole('button', { name: 'A message arrives' }).click();
  const notice = page.getByRole('status');
  await notice.getByText('WhatsApp').waitFor();
  await notice.getByRole('button', { name: 'OK' }).click();
  await notice.waitFor({ state: 'hidden' });

  await page.getByLabel('Do not disturb').check();
  await page.getByRole('button', { name: 'A message arrives' }).click();
  await page.getByText('Last: stayed on the phone, because the watch must not disturb').waitFor();
  expect(errors).toEqual([]);
});
