/*
 * Opens past workouts of the demo account, once with their details and statistics and once with
 * the network cut off. The first test compares the list with the details, and the second cuts the
 * network before each of two loading steps.
 */
import { openDemoAccount } from './openDemoAccount';
import type { SimulatedPhone } from './openPhone';

let phone: SimulatedPhone;

afterEach(() => phone.close());

it('opens a workout with its route and heart rate, and the statistics of all workouts', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await phone.tap(/^EXERCISE/);
  await page.getByRole('button', { expanded: false }).first().click();
  const runRow = page.getByRole('button', { name: 'Outdoor run' }).first();
  // Takes the first number with two decimals from the row, such as "5.03", to find the same
  // distance in the details.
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
  // The filter button now bears the name of the selected sport, which shows that the choice was
  // applied.
  await page.getByRole('button', { name: 'Outdoor run' }).waitFor();
  await phone.waitForText('Duration');
  expect(phone.errors).toEqual([]);
});

it('shows an error if workouts cannot be loaded offline, and loads them once the network is back', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  // Nobody taps the error message after the network returns, so the app has to load the data by
  // itself.
  const openWithoutNetwork = async (open: () => Promise<void>) => {
    await page.context().setOffline(true);
    await open();
    await page.getByRole('button', { name: 'Operation failed. Please try again.' }).waitFor();
    // The simulated phone checks its network once per second.
    await page.waitForTimeout(2000);
    await page.context().setOffline(false);
  };
  await openWithoutNetwork(() => phone.tap(/^EXERCISE/));
  await page.getByRole('button', { expanded: false }).first().click();
  await openWithoutNetwork(() => page.getByRole('button', { name: 'Strength training' }).first().click());
  await phone.waitForText('MAXIMUM');
  // The requests that fail offline are expected to leave errors, so only others count.
  expect(phone.errors.filter((error) => !error.includes('ERR_INTERNET_DISCONNECTED'))).toEqual([]);
});
