/*
 * Repeats one journey on Android and iOS while the native modules answer in their alternative
 * formats. It passes through settings, a lost connection and a workout, so that many kinds of
 * answers reach the app, and finally expects that the phone has recorded no errors.
 */
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { SimulatedPhone } from './openPhone';

let phone: SimulatedPhone;

afterEach(() => phone.close());

it.each(['android', 'ios'])(
  'understands the alternative result formats of the native modules on an %s phone',
  async (platform) => {
    phone = await openDemoAccount({ urlParams: { phone: platform, forms: 'other' } });
    const { page } = phone;
    await phone.waitForText(/^Steps [1-9]/);

    await openDeviceTab(phone);
    await phone.tap('More');
    for (const name of ['Wake on wrist raise', 'Do not disturb']) {
      await phone.tap(name);
      await page.getByRole('switch').last().click();
      await phone.tap('BACK');
    }
    await phone.tap('BACK');
    await phone.selectPanelOption('Watch', 'In range', 'off');
    // Waits until the app has noticed the loss. Otherwise the watch could be back before anything
    // had changed.
    await page.getByRole('button', { name: /RECONNECT/ }).waitFor();
    await phone.selectPanelOption('Watch', 'In range', 'on');
    await page.getByRole('button', { name: /\d+%/ }).waitFor();

    await page.getByRole('tab', { name: 'EXERCISE' }).click();
    // Only the Android phone shows this dialog before a workout.
    if (!phone.isIphone) await phone.tap('CONFIRM');
    await page.getByRole('radio', { name: 'Outdoor run' }).click();
    await phone.tap('START Outdoor run');
    // The last digit must be 3 to 9, so the workout is paused after three seconds at the earliest.
    await phone.waitForText(/^00:00:\d[3-9]$/);
    await phone.pressPanelButton('Watch', 'Pause or resume');
    await page.getByRole('button', { name: 'Press and hold to end the workout' }).waitFor();
    expect(phone.errors).toEqual([]);
  },
);
