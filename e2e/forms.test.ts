/*
 * Plays one journey with the demo account on each platform while the native layer uses its other
 * forms: it switches two settings, loses and regains the watch, then starts and pauses a workout.
 * The helpers act on the shared `phone`, so a test must assign it first. `afterEach` closes it.
 */
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { OpenPhone } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone.close());

const see = (text: string | RegExp) => phone.page.getByText(text, { exact: true }).last().waitFor();

/**
 * Among buttons of the same name, the last one in the page gets the click. The pause lets a screen
 * change settle before the next step.
 */
async function tap(name: string): Promise<void> {
  await phone.page.getByRole('button', { name, exact: true }).last().click();
  await phone.page.waitForTimeout(500);
}

it.each(['android', 'ios'])(
  'understands an %s phone whose native layer answers in its other forms',
  async (kind) => {
    phone = await openDemoAccount({ phone: { phone: kind, forms: 'other' } });
    const { page } = phone;
    await see(/^Steps [1-9]/);

    await openDeviceTab(phone);
    await tap('More');
    for (const name of ['Wake on wrist raise', 'Do not disturb']) {
      await tap(name);
      await page.getByRole('switch').last().click();
      await tap('BACK');
    }
    await tap('BACK');
    await phone.choose('Watch', 'In reach', 'off');
    await page.getByRole('button', { name: /RECONNECT/ }).waitFor();
    await phone.choose('Watch', 'In reach', 'on');
    await page.getByRole('button', { name: /\d+%/ }).waitFor();

    await page.getByRole('tab', { name: 'EXERCISE' }).click();
    if (!phone.isIphone) await tap('CONFIRM');
    await page.getByRole('radio', { name: 'Outdoor run' }).click();
    await tap('START Outdoor run');
    // Matches 00:00:03 but not 00:00:02, so the workout has run for a while before it's paused.
    await see(/^00:00:\d[3-9]$/);
    await phone.press('Watch', 'Pause or resume');
    await page.getByRole('button', { name: 'Press and hold to end the workout' }).waitFor();
    expect(phone.errors).toEqual([]);
  },
);
