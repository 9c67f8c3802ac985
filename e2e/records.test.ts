/*
 * Follows a workout from the exercise card through the list to its map and heart rate, and then
 * opens the yearly statistics for the same sport.
 */
import { openDemoAccount } from './openDemoAccount';
import type { OpenPhone } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone.close());

const tap = (text: string | RegExp) => phone.page.getByText(text, { exact: true }).first().click();

it('leads from the card to every workout, its way and its heart, and to the sums', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await tap('EXERCISE');
  // Unfolds the first collapsed group, so that its workouts can be found.
  await page.getByRole('button', { expanded: false }).first().click();
  const run = page.getByRole('button', { name: 'Outdoor run' }).first();
  // Takes a number with two decimals, such as 5.25, from the run's row. The details must show
  // exactly the same text.
  const [distance = ''] = /\d+\.\d\d/.exec(await run.innerText()) ?? [];
  await run.click();
  await page.locator('canvas.maplibregl-canvas').waitFor();
  await page.getByText('MAXIMUM', { exact: true }).waitFor();
  await page.getByText(distance, { exact: true }).waitFor();

  await page.keyboard.press('Escape');
  await tap('STATISTICS');
  await page.getByRole('tab', { name: 'Year' }).click();
  await page.getByRole('button', { name: 'All sports' }).click();
  await page.getByRole('menuitem', { name: 'Outdoor run' }).click();
  await page.getByRole('button', { name: 'Outdoor run' }).waitFor();
  await page.getByText('Duration', { exact: true }).waitFor();
  expect(phone.errors).toEqual([]);
});
