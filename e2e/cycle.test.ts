/*
 * Tests how marked period days and the reminders based on them move between app, watch, cloud and
 * user. The tests prepare a state through the helpers, then change the watch or the user, and
 * compare what the app and the simulation panel show afterwards. All dates are counted in days
 * from today, with negative numbers for the past. Cycle tracking needs a connected Kesto 2, so the
 * helpers for it run after connectKesto2 or addWatch.
 */
import { openDemoAccount, signInToDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { SimulatedPhone } from './openPhone';
import { registerAccount } from './registerAccount';
import { waitUntilPasses } from './waitUntilPasses';

let phone: SimulatedPhone;

afterEach(() => phone.close());

const getDateFromToday = (days: number) => {
  const today = new Date();
  // The Date constructor carries days outside the month over to its neighbours. On 5 March, -12
  // gives day -7, which is 21 February in a year with 28 days in February.
  return new Date(today.getFullYear(), today.getMonth(), today.getDate() + days);
};
const formatPart = (date: Date, options: Intl.DateTimeFormatOptions) =>
  date.toLocaleDateString('en-US', options);

/** Taps a day in the calendar, which shows this month. */
async function tapDay(daysFromToday: number): Promise<void> {
  const date = getDateFromToday(daysFromToday);
  // Builds the label in the form that the calendar uses, with a short month and a two-digit day:
  // for 5 March it begins with `Mar 05,` and the year follows without a space.
  const label = `${formatPart(date, { month: 'short' })} ${formatPart(date, { day: '2-digit' })},${date.getFullYear()}`;
  await phone.page.getByRole('radio', { name: new RegExp(label) }).click();
}

async function markDay(daysFromToday: number, option: string): Promise<void> {
  await tapDay(daysFromToday);
  await phone.tap(option);
}

/**
 * Without a leading zero, unlike the calendar's label, because it is compared with the text on the
 * watch.
 */
const formatDayOfMonth = (daysFromToday: number) =>
  formatPart(getDateFromToday(daysFromToday), { day: 'numeric' });
const getMarksOnWatch = async () =>
  (await phone.getWatchList('Menstrual cycle')).filter((line) => line.startsWith('Marked'));

const getNextReminder = () =>
  phone.page.evaluate(() => {
    // The panel lives in the page, so it is searched there. If the panel or the note is missing,
    // the result is an empty text, and waitForReminder keeps waiting.
    const controls = globalThis.simulationPanel?.flatMap((section) => section.controls);
    const control = controls?.find(({ label }) => label === 'Next cycle reminder');
    return control?.kind === 'note' ? control.text() : '';
  });

/**
 * For `off` the note has to read `none`, and for `on` it has to read anything else.
 */
const waitForReminders = (state: 'on' | 'off') =>
  waitUntilPasses(async () => expect((await getNextReminder()) === 'none').toBe(state === 'off'));

/**
 * Waits until the next reminder contains the text, and returns it. The phone needs a moment to schedule reminders after
 * a change.
 */
async function waitForReminder(text: string): Promise<string> {
  await waitUntilPasses(async () => expect(await getNextReminder()).toContain(text));
  return getNextReminder();
}

/** Connects the watch model that supports the menstrual cycle. */
async function connectKesto2(): Promise<void> {
  const { page } = phone;
  await openDeviceTab(phone);
  await phone.tap('switch');
  await page.getByText(/^Watch Kesto 2_/).click();
  await phone.tap('Watch Kesto 2');
  await page.getByRole('button', { name: /^Watch Kesto 2\s*\d+%/ }).waitFor();
}

async function openPhoneWithKesto2(): Promise<void> {
  phone = await openDemoAccount();
  await connectKesto2();
}

async function addWatch(name: string): Promise<void> {
  await phone.page.getByRole('button', { name: 'Add device' }).click();
  await phone.tap(name);
  await phone.waitForText('Please confirm the pairing on the watch to continue');
  await phone.pressPanelButton('Watch', 'Confirm pairing');
  await phone.tap('Try it out');
  // The iPhone doesn't show this last step, so waiting for it there would time out.
  if (!phone.isIphone) await phone.tap('Get access');
}

async function setUpCycleTracking(): Promise<void> {
  // Callers can come from another tab, so the first tab is opened before anything on it is
  // awaited.
  await phone.page.getByRole('tab').first().click();
  await phone.waitForText('CONNECTED');
  await phone.tap(/^Cycles/);
  await phone.tap('get started');
  await phone.waitForText('Record');
}

it('shows marked days on all screens, and on another watch', async () => {
  await openPhoneWithKesto2();
  const { page } = phone;
  await setUpCycleTracking();
  await markDay(0, 'Period start');
  await markDay(-12, 'Period start');
  await markDay(-10, 'Period ends');
  // This day is only five days away from the periods before and after it, so the app joins all of them to one period.
  await markDay(-5, 'Period ends');
  // Today's start has no marked end and counts for five days, 0 to 4. Joined with the days since
  // -12, that makes one period from 12 days ago to 4 days ahead.
  const [firstDay, lastDay] = [formatDayOfMonth(-12), formatDayOfMonth(4)];
  await waitUntilPasses(() =>
    expect(getMarksOnWatch()).resolves.toEqual([
      expect.stringMatching(new RegExp(`^Marked from ${firstDay} .* to ${lastDay} `)),
    ]),
  );

  // Both the prediction and its display on the phone are switched on before a reminder is
  // expected.
  await phone.tap('Adjust cycles');
  await page.getByRole('switch', { name: 'Period prediction' }).click();
  await phone.tap('BACK');
  await phone.tap('Notifications');
  await page.getByRole('switch', { name: 'Show on phone' }).click();
  await phone.tap('BACK');
  await phone.tap('BACK');
  // Day -12 is day 1, so today is day 12 + 1 = 13.
  await phone.waitForText('Period day 13');
  // A cycle has 28 days, counted from the first marked day.
  const reminder = await waitForReminder('period in 3 days');
  // The note starts with a date, up to the first comma. The next period begins 28 - 12 = 16 days
  // from now, and the reminder for it comes 3 days earlier, on day 13 from today. Only the day of
  // the month is compared.
  expect(new Date(reminder.split(',')[0] ?? '').getDate()).toBe(getDateFromToday(28 - 12 - 3).getDate());

  await addWatch('Watch Kesto 2_b3c2');
  await setUpCycleTracking();
  await tapDay(-12);
  // The same day, opened with the second watch connected, is still the first day of the joined
  // period, so the marks don't depend on the watch they were made with.
  await phone.waitForText('Period day 1');
  await waitUntilPasses(() => expect(getMarksOnWatch()).resolves.toHaveLength(1));
  expect(phone.errors).toEqual([]);
});

it('stops the reminders after signing out, and restores them after signing in again', async () => {
  await openPhoneWithKesto2();
  const { page } = phone;
  await setUpCycleTracking();
  await phone.tap('Adjust cycles');
  await page.getByRole('switch', { name: 'Period prediction' }).click();
  await phone.tap('BACK');
  await phone.tap('Notifications');
  await page.getByRole('switch', { name: 'Show on phone' }).click();
  // Reminders must be seen to be on before signing out. Otherwise the later wait for `off` could
  // succeed without anything having been stopped.
  await waitForReminders('on');
  await phone.tap('BACK');
  await phone.tap('BACK');
  await page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('SETTINGS');
  await phone.tap('Sign out');
  await page.getByText(/^yes$/i).click();
  await page.getByPlaceholder('Email').waitFor();
  await waitForReminders('off');
  await signInToDemoAccount(phone);
  await phone.waitForText('CONNECTED');
  await waitForReminders('on');
  expect(phone.errors).toEqual([]);
});

async function openStravaSettings(): Promise<void> {
  await phone.page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('settings');
  await phone.tap('Sync with third party services');
  await phone.tap('Strava');
}

async function leaveStravaSettings(): Promise<void> {
  // Opening these settings from the Mine tab goes three screens deep, so three steps lead back to
  // it.
  for (let screen = 0; screen < 3; screen++) await phone.tap('back');
}

async function signOut(): Promise<void> {
  await phone.tap('settings');
  await phone.tap('Sign out');
  await phone.tap('YES');
  await phone.page.getByPlaceholder('Email').waitFor();
}

// This test needs more time, because it signs in three times.
it('hides the data of one user from the next, and restores it when the first one returns', async () => {
  await openPhoneWithKesto2();
  const { page, cloud } = phone;
  await setUpCycleTracking();
  await markDay(0, 'Period start');
  await phone.tap('Adjust cycles');
  await page.getByRole('switch', { name: 'Period prediction' }).click();
  await phone.tap('BACK');
  await phone.tap('Notifications');
  await page.getByRole('switch', { name: 'Show on phone' }).click();
  await phone.tap('BACK');
  await phone.tap('BACK');
  await openStravaSettings();
  await phone.tap('sync');
  await phone.waitForText('REVOKE');
  await leaveStravaSettings();
  await phone.tap('daily goal');
  await phone.tap(/^Calories/);
  await page.getByRole('slider').press('ArrowDown');
  await phone.tap('confirm');
  await phone.waitForText('600');
  await phone.tap('BACK');
  // The whole text is kept, including the date, so that the end of the test can ask for exactly
  // this reminder again. With a period that starts today, the next one concerns the fertile days.
  const reminder = await waitForReminder('fertile');
  await signOut();
  await waitForReminders('off');

  const email = 'eve@example.com';
  await registerAccount(phone, email, 'Other5Horse');
  await phone.tap('skip');
  await addWatch('Watch Kesto 2_b3c2');
  await setUpCycleTracking();
  // Today offers the start of a period again, although the first user marked it, so that mark
  // isn't shown to the second user.
  await phone.waitForText('Period start');
  await phone.tap('Notifications');
  await page.getByRole('switch', { name: 'Show on phone', checked: false }).waitFor();
  await phone.tap('BACK');
  await phone.tap('BACK');
  expect(await getNextReminder()).toBe('none');
  await openStravaSettings();
  // `SYNC` is offered to a user without a connection to Strava, and `REVOKE` to one who has it.
  await phone.waitForText('SYNC');
  await leaveStravaSettings();
  await phone.tap('daily goal');
  // The second user must see 400, not the 600 that the first one has just set.
  await phone.waitForText('400');
  await phone.tap('BACK');
  const { id = 0 } = cloud.cloud.accounts.findByEmail(email) ?? {};
  // The stored document is checked too, because the screen wouldn't reveal that the first user's
  // code had been saved under the second account.
  expect(cloud.cloud.documents.loadDocument(id, 'configuration')).not.toHaveProperty('stravaCode');
  await signOut();

  await signInToDemoAccount(phone);
  await openStravaSettings();
  await phone.waitForText('REVOKE');
  await leaveStravaSettings();
  // The reminder is awaited only once a watch that supports the cycle is connected again.
  await connectKesto2();
  await waitForReminder(reminder);
  await page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('daily goal');
  await phone.waitForText('600');
  expect(phone.errors).toEqual([]);
}, 300_000);
