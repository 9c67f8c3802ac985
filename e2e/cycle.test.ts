import { eventually } from './eventually';
import { openDemoAccount, signInToDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { OpenPhone } from './openPhone';
import { register } from './register';

let phone: OpenPhone;

afterEach(() => phone.close());

const dayFromToday = (days: number) => {
  const today = new Date();
  return new Date(today.getFullYear(), today.getMonth(), today.getDate() + days);
};
const part = (date: Date, options: Intl.DateTimeFormatOptions) => date.toLocaleDateString('en-US', options);

/** Taps a day of this month in the calendar. */
async function tapDay(days: number): Promise<void> {
  const date = dayFromToday(days);
  const label = `${part(date, { month: 'short' })} ${part(date, { day: '2-digit' })},${date.getFullYear()}`;
  await phone.page.getByRole('radio', { name: new RegExp(label) }).click();
}

async function mark(days: number, offer: string): Promise<void> {
  await tapDay(days);
  await phone.tap(offer);
}

const dayOnWatch = (days: number) => part(dayFromToday(days), { day: 'numeric' });
const marksOnWatch = async () => (await phone.onWatch('Cycle')).filter((line) => line.startsWith('Marked'));

const nextReminder = () =>
  phone.page.evaluate(() => {
    const controls = globalThis.simulationPanel?.flatMap((section) => section.controls);
    const control = controls?.find(({ label }) => label === 'Next cycle reminder');
    return control?.kind === 'note' ? control.text() : '';
  });

const remindersAre = (state: 'on' | 'off') =>
  eventually(async () => expect((await nextReminder()) === 'none').toBe(state === 'off'));

/** The phone plans its reminders anew after each change, in its own time. */
async function reminderWith(text: string): Promise<string> {
  await eventually(async () => expect(await nextReminder()).toContain(text));
  return nextReminder();
}

/** The one that knows cycles. */
async function wearSecondWatch(): Promise<void> {
  const { page } = phone;
  await openDeviceTab(phone);
  await phone.tap('switch');
  await page.getByText(/^Watch Kesto 2_/).click();
  await phone.tap('Watch Kesto 2');
  await page.getByRole('button', { name: /^Watch Kesto 2\s*\d+%/ }).waitFor();
}

async function openWithSecondWatch(): Promise<void> {
  phone = await openDemoAccount();
  await wearSecondWatch();
}

async function addWatch(name: string): Promise<void> {
  await phone.page.getByRole('button', { name: 'Add device' }).click();
  await phone.tap(name);
  await phone.see('Please confirm the pairing on the watch to continue');
  await phone.press('Watch', 'Confirm');
  await phone.tap('Try it out');
  if (!phone.isIphone) await phone.tap('Get access');
}

async function setUpCycle(): Promise<void> {
  await phone.page.getByRole('tab').first().click();
  await phone.see('CONNECTED');
  await phone.tap(/^Cycles/);
  await phone.tap('get started');
  await phone.see('Record');
}

it('keeps what was marked, wherever it is shown and whichever watch is worn', async () => {
  await openWithSecondWatch();
  const { page } = phone;
  await setUpCycle();
  await mark(0, 'Period start');
  await mark(-12, 'Period start');
  await mark(-10, 'Period ends');
  // Four days without a mark are left on either side: it was one long period.
  await mark(-5, 'Period ends');
  const [first, last] = [dayOnWatch(-12), dayOnWatch(4)];
  await eventually(() =>
    expect(marksOnWatch()).resolves.toEqual([
      expect.stringMatching(new RegExp(`^Marked from ${first} .* to ${last} `)),
    ]),
  );

  await phone.tap('Adjust cycles');
  await page.getByRole('switch', { name: 'Period prediction' }).click();
  await phone.tap('BACK');
  await phone.tap('Notifications');
  await page.getByRole('switch', { name: 'Show on phone' }).click();
  await phone.tap('BACK');
  await phone.tap('BACK');
  await phone.see('Period day 13');
  // Cycles of 28 days, counted from the first marked one.
  const reminder = await reminderWith('period in 3 days');
  expect(new Date(reminder.split(',')[0] ?? '').getDate()).toBe(dayFromToday(28 - 12 - 3).getDate());

  await addWatch('Watch Kesto 2_b3c2');
  await setUpCycle();
  await tapDay(-12);
  await phone.see('Period day 1');
  await eventually(() => expect(marksOnWatch()).resolves.toHaveLength(1));
  expect(phone.errors).toEqual([]);
});

it('reminds only the user who has asked for it', async () => {
  await openWithSecondWatch();
  const { page } = phone;
  await setUpCycle();
  await phone.tap('Adjust cycles');
  await page.getByRole('switch', { name: 'Period prediction' }).click();
  await phone.tap('BACK');
  await phone.tap('Notifications');
  await page.getByRole('switch', { name: 'Show on phone' }).click();
  await remindersAre('on');
  await phone.tap('BACK');
  await phone.tap('BACK');
  await page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('SETTINGS');
  await phone.tap('Sign out');
  await page.getByText(/^yes$/i).click();
  await page.getByPlaceholder('Email').waitFor();
  await remindersAre('off');
  await signInToDemoAccount(phone);
  await phone.see('CONNECTED');
  await remindersAre('on');
  expect(phone.errors).toEqual([]);
});

async function openStrava(): Promise<void> {
  await phone.page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('settings');
  await phone.tap('Sync with third party services');
  await phone.tap('Strava');
}

async function leaveStrava(): Promise<void> {
  for (let page = 0; page < 3; page++) await phone.tap('back');
}

async function signOut(): Promise<void> {
  await phone.tap('settings');
  await phone.tap('Sign out');
  await phone.tap('YES');
  await phone.page.getByPlaceholder('Email').waitFor();
}

// Three sign-ins take as long as three journeys.
it('leaves nothing of one user for the next, and gives it back on her return', async () => {
  await openWithSecondWatch();
  const { page, cloud } = phone;
  await setUpCycle();
  await mark(0, 'Period start');
  await phone.tap('Adjust cycles');
  await page.getByRole('switch', { name: 'Period prediction' }).click();
  await phone.tap('BACK');
  await phone.tap('Notifications');
  await page.getByRole('switch', { name: 'Show on phone' }).click();
  await phone.tap('BACK');
  await phone.tap('BACK');
  await openStrava();
  await phone.tap('sync');
  await phone.see('REVOKE');
  await leaveStrava();
  await phone.tap('daily goal');
  await phone.tap(/^Calories/);
  await page.getByRole('slider').press('ArrowDown');
  await phone.tap('confirm');
  await phone.see('600');
  await phone.tap('BACK');
  const reminder = await reminderWith('fertile');
  await signOut();
  await remindersAre('off');

  const email = 'eve@example.com';
  await register(phone, email, 'Other5Horse');
  await phone.tap('skip');
  await addWatch('Watch Kesto 2_b3c2');
  await setUpCycle();
  await phone.see('Period start');
  await phone.tap('Notifications');
  await page.getByRole('switch', { name: 'Show on phone', checked: false }).waitFor();
  await phone.tap('BACK');
  await phone.tap('BACK');
  expect(await nextReminder()).toBe('none');
  await openStrava();
  await phone.see('SYNC');
  await leaveStrava();
  await phone.tap('daily goal');
  await phone.see('400');
  await phone.tap('BACK');
  const { id = 0 } = cloud.cloud.accounts.withEmail(email) ?? {};
  expect(cloud.cloud.documents.read(id, 'configuration')).not.toHaveProperty('stravaCode');
  await signOut();

  await signInToDemoAccount(phone);
  await openStrava();
  await phone.see('REVOKE');
  await leaveStrava();
  await wearSecondWatch();
  await reminderWith(reminder);
  await page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('daily goal');
  await phone.see('600');
  expect(phone.errors).toEqual([]);
}, 300_000);
