import { eventually } from './eventually';
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { OpenPhone } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone.close());

const button = (name: string | RegExp) => phone.page.getByRole('button', { name });

/** Opens the sheet of one row, cancels it, and opens that of another before the first has faded. */
async function openInTurn(first: RegExp, second: RegExp): Promise<void> {
  const next = await button(second).elementHandle();
  await button(first).click();
  const wheel = phone.page.getByRole('slider');
  await wheel.press('End');
  const cancel = await button('CANCEL').elementHandle();
  await phone.page.evaluate(
    ([before, after]) => {
      (before as HTMLElement).click();
      setTimeout(() => (after as HTMLElement).click(), 50);
    },
    [cancel, next],
  );
  // Also the first one has gone by now.
  await phone.page.waitForTimeout(500);
}

const seeWheelAt = (value: string) =>
  eventually(async () =>
    expect(await phone.page.getByRole('slider').getAttribute('aria-valuetext')).toBe(value),
  );

it('sets what the sheet said, however soon it was opened after another', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('Daily goal');
  await openInTurn(/^Steps/i, /^Calories/i);
  await seeWheelAt('500');
  await page.getByRole('slider').press('ArrowDown');
  await phone.tap('CONFIRM');
  await button(/^Calories\s*600/i).waitFor();
  await eventually(async () =>
    expect((await phone.onWatch('Goals'))[0]).toMatch(/^8000 steps, .*, 600 kcal$/),
  );
  await phone.tap('BACK');

  await openDeviceTab(phone);
  await phone.tap('Switch');
  await page.getByText(/^Watch Kesto 2_/).click();
  await phone.tap('Watch Kesto 2');
  await button(/^Watch Kesto 2\s*\d+%/).waitFor();

  await phone.tap('Health monitoring');
  await phone.tap(/^24\/7 Heart rate/);
  const alerts = await phone.onWatch('Alerts');
  await openInTurn(/^LOW RESTING/, /^HIGH RESTING/);
  await seeWheelAt('120 BPM');
  await phone.tap('CONFIRM');
  await page.getByText(/above 120 BPM/).waitFor();
  expect(await phone.onWatch('Alerts')).toEqual(alerts);
  await phone.tap('BACK');
  await phone.tap('BACK');

  await page.getByRole('tab').first().click();
  await phone.tap(/^Cycles/);
  await phone.tap('get started');
  await phone.tap('Notifications');
  await page.getByRole('switch', { name: 'Show on watch' }).click();
  await phone.tap(/^Ovulation/);
  await page.getByRole('slider').press('Home');
  await phone.tap('CONFIRM');
  await openInTurn(/^Period notification/, /^Ovulation/);
  await seeWheelAt('1');
  await phone.tap('CONFIRM');
  await button(/^Ovulation notification\s*1 /).waitFor();
  await eventually(() => expect(phone.onWatch('Cycle')).resolves.toContain('Reminds 3, 1 and 3 days ahead'));
  expect(phone.errors).toEqual([]);
});
