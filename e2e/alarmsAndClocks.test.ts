/*
 * Creates an alarm, a world clock and a reminder in the app, and compares each with what the
 * simulated watch lists. The panel then moves the time forward, so that the alarm and the reminder
 * go off on the watch. After a reload, the app must still show all three, with the alarm in the
 * state that ringing left behind. The steps share one phone and build on each other, so their
 * order matters.
 */
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

let phone: SimulatedPhone;

afterEach(() => phone.close());

async function openSetting(name: string): Promise<void> {
  await phone.tap(name);
  await waitUntilLoaded();
}

/**
 * Returns at once if no such text is on the page, so it also suits screens that have finished
 * loading.
 */
const waitUntilLoaded = () => phone.page.getByText(/^Loading/).waitFor({ state: 'detached' });

it('saves alarms, world clocks and reminders on the watch', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await openDeviceTab(phone);
  await phone.tap('Switch');
  await page.getByText(/^Watch Kesto 2_/).click();
  await phone.tap('Watch Kesto 2');
  // A percentage after the name, as in `Watch Kesto 2 80%`, shows that the watch is connected. The
  // settings are opened only after that.
  await page.getByRole('button', { name: /^Watch Kesto 2\s*\d+%/ }).waitFor();

  await openSetting('Alarm');
  await phone.tap('New alarm');
  await phone.tap('Label');
  await page.getByRole('textbox').fill('Gym');
  await phone.tap('Confirm');
  await phone.tap('Save alarm');
  await page.getByRole('switch', { name: '07:30 Gym Only once' }).waitFor();
  // The app can show the alarm before the watch has it, so the watch's list is read repeatedly.
  await waitUntilPasses(() => expect(phone.getWatchList('Alarms')).resolves.toContain('07:30, once, Gym'));
  await waitUntilLoaded();
  await phone.pressPanelButton('Time', 'Skip to next morning');
  expect(await phone.getWatchNotice()).toBe('Gym');
  await phone.tap('BACK');

  await openSetting('World clock');
  await phone.tap('Add');
  await page.getByRole('textbox').fill('Kath');
  await phone.tap('Kathmandu');
  await waitUntilLoaded();
  // Watch and page are both read anew in each attempt, because the minute can change between the
  // two readings.
  await waitUntilPasses(async () => {
    const [worldClock = ''] = await phone.getWatchList('World clocks');
    // `Kathmandu 17:15` is split into an empty part and `17:15`. As long as the watch has no
    // clock, `unknown` is searched for, which isn't found and leads to another attempt.
    const [, localTime = 'unknown'] = worldClock.split('Kathmandu ');
    expect(await page.getByText(localTime, { exact: true }).last().isVisible()).toBe(true);
  });
  await phone.tap('BACK');

  await openSetting('Reminder');
  await phone.tap('Add');
  await page.getByRole('textbox').fill('Buy milk');
  await page.getByRole('switch').click();
  await phone.tap('Repeat');
  await phone.tap('Weekly');
  await phone.tap('Confirm');
  await page.getByRole('button', { name: 'Confirm' }).first().click();
  // Joining the lines allows a search for part of a line. On the array itself, toContain would
  // need a line that equals the title.
  await waitUntilPasses(async () => expect((await phone.getWatchList('Tasks')).join()).toContain('Buy milk'));
  await phone.pressPanelButton('Time', 'Skip 1 hour');
  expect(await phone.getWatchNotice()).toBe('Buy milk');

  await page.reload();
  await phone.waitForText('CONNECTED');
  await openDeviceTab(phone);
  // The watch has turned off the alarm after it rang.
  await openSetting('Alarm');
  await page.getByRole('switch', { name: '07:30 Gym Only once', checked: false }).waitFor();
  await phone.tap('BACK');
  await openSetting('World clock');
  await phone.waitForText('Kathmandu');
  await phone.tap('BACK');
  await openSetting('Reminder');
  await page.getByRole('checkbox', { name: 'Buy milk', checked: false }).waitFor();
  expect(phone.errors).toEqual([]);
});
