import { openDemoAccount } from './openDemoAccount';
import type { SimulatedPhone } from './openPhone';

let phone: SimulatedPhone;

afterEach(() => phone.close());

it('leads from the card to every workout, its way and its heart, and to the sums', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await phone.tap(/^EXERCISE/);
  await page.getByRole('button', { expanded: false }).first().click();
  const runRow = page.getByRole('button', { name: 'Outdoor run' }).first();
  const [distance = ''] = /\d+\.\d\d/.exec(await runRow.innerText()) ?? [];
  await runRow.click();
  await page.locator('canvas.maplibregl-canvas').waitFor();
  await phone.waitForText('MAXIMUM');
  await page.getByText(distance, { exact: true }).waitFor();

  await page.keyboard.press('Escape');
  await phone.tap('STATISTICS');
  await page.getByRole('tab', { name: 'Year' }).click();
  await page.getByRole('button', { name: 'All sports' }).click();
  await page.getByRole('menuitem', { name: 'Outdoor run' }).click();
  await page.getByRole('button', { name: 'Outdoor run' }).waitFor();
  await phone.waitForText('Duration');
  expect(phone.errors).toEqual([]);
});

it('says that records have not come without a network, and brings them as soon as there is one', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  const openWithoutNetwork = async (open: () => Promise<void>) => {
    await page.context().setOffline(true);
    await open();
    await page.getByRole('button', { name: 'Operation failed. Please try again.' }).waitFor();
    // The simulated phone looks for its network once a second.
    await page.waitForTimeout(2000);
    await page.context().setOffline(false);
  };
  await openWithoutNetwork(() => phone.tap(/^EXERCISE/));
  await page.getByRole('button', { expanded: false }).first().click();
  await openWithoutNetwork(() => page.getByRole('button', { name: 'Strength training' }).first().click());
  await phone.waitForText('MAXIMUM');
  expect(phone.errors.filter((error) => !error.includes('ERR_INTERNET_DISCONNECTED'))).toEqual([]);
});
