/*
 * Checks that a bottom sheet opened while another is still closing shows and saves its own value,
 * not one left from the cancelled sheet. `cancelAndOpenNext` creates this overlap for three pairs
 * of rows: goals, heart rate alerts and cycle notifications. After each, the wheel's value is
 * checked before confirming, and then the result on the screen and on the watch.
 */
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

let phone: SimulatedPhone;

afterEach(() => phone.close());

const findButton = (name: string | RegExp) => phone.page.getByRole('button', { name });

/** Opens the sheet of one row, cancels it, and opens that of another row before the first one has faded out. */
async function cancelAndOpenNext(first: RegExp, second: RegExp): Promise<void> {
  const secondButton = await findButton(second).elementHandle();
  await findButton(first).click();
  const wheel = phone.page.getByRole('slider');
  // Moves the first wheel to its end, so that a value left over from it would differ from what the
  // second sheet should show.
  await wheel.press('End');
  const cancelButton = await findButton('CANCEL').elementHandle();
  // Clicks inside the page, 50 ms apart. Playwright's own clicks would wait until the second row
  // was no longer covered, and the sheets would not overlap.
  await phone.page.evaluate(
    ([firstElement, secondElement]) => {
      (firstElement as HTMLElement).click();
      setTimeout(() => (secondElement as HTMLElement).click(), 50);
    },
    [cancelButton, secondButton],
  );
  // By now, the first sheet has disappeared, too.
  await phone.page.waitForTimeout(500);
}

const waitForWheelValue = (value: string) =>
  waitUntilPasses(async () =>
    expect(await phone.page.getByRole('slider').getAttribute('aria-valuetext')).toBe(value),
  );

it('saves the value of the visible sheet, even if it was opened right after another one', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('Daily goal');
  await cancelAndOpenNext(/^Steps/i, /^Calories/i);
  await waitForWheelValue('500');
  // One row down raises the goal from 500 to 600 kcal, while the steps must stay at 8000 on the
  // watch.
  await page.getByRole('slider').press('ArrowDown');
  await phone.tap('CONFIRM');
  await findButton(/^Calories\s*600/i).waitFor();
  await waitUntilPasses(async () =>
    expect((await phone.getWatchList('Goals'))[0]).toMatch(/^8000 steps, .*, 600 kcal$/),
  );
  await phone.tap('BACK');

  await openDeviceTab(phone);
  await phone.tap('Switch');
  await page.getByText(/^Watch Kesto 2_/).click();
  await phone.tap('Watch Kesto 2');
  await findButton(/^Watch Kesto 2\s*\d+%/).waitFor();

  await phone.tap('Health monitoring');
  await phone.tap(/^24\/7 Heart rate/);
  // Remembers the alerts, because confirming the unchanged 120 BPM below must leave them as they
  // are.
  const alerts = await phone.getWatchList('Alerts');
  await cancelAndOpenNext(/^LOW RESTING/, /^HIGH RESTING/);
  await waitForWheelValue('120 BPM');
  await phone.tap('CONFIRM');
  await page.getByText(/above 120 BPM/).waitFor();
  expect(await phone.getWatchList('Alerts')).toEqual(alerts);
  await phone.tap('BACK');
  await phone.tap('BACK');

  await page.getByRole('tab').first().click();
  await phone.tap(/^Cycles/);
  await phone.tap('get started');
  await phone.tap('Notifications');
  await page.getByRole('switch', { name: 'Show on watch' }).click();
  await phone.tap(/^Ovulation/);
  // Home selects 1, which the sheet must show again after the period sheet has been cancelled at
  // the other end of its wheel.
  await page.getByRole('slider').press('Home');
  await phone.tap('CONFIRM');
  await cancelAndOpenNext(/^Period notification/, /^Ovulation/);
  await waitForWheelValue('1');
  await phone.tap('CONFIRM');
  await findButton(/^Ovulation notification\s*1 /).waitFor();
  await waitUntilPasses(() =>
    expect(phone.getWatchList('Menstrual cycle')).resolves.toContain('Reminds 3, 1 and 3 days ahead'),
  );
  expect(phone.errors).toEqual([]);
});
