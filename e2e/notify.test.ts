/*
 * Runs the app in a browser through two journeys: which messages and calls reach the watch, and
 * whether contacts and quick replies are still on it after a reload. The helpers and the
 * `afterEach` hook all read the shared `phone`, so a test must assign it before it calls any of
 * them. Messages and calls start on the simulation panel, and their outcome is read back from
 * there as text. After a changed setting, the callback given to `eventually` sends a new message
 * or call whenever it runs, because an old outcome would say nothing about the new setting.
 */
import { eventually } from './eventually';
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { OpenPhone } from './openPhone';

let phone: OpenPhone;

// Closing also stops the cloud and deletes its data folder, so the next test starts with a fresh
// account.
afterEach(() => phone.close());

/**
 * A click flips the switch whatever its state, so whether this turns it on or off depends on the
 * calls before it.
 */
const turn = (name: string) => phone.page.getByRole('switch', { name, exact: true }).click();

/** What became of the last message or call. */
const lastNotice = () =>
  phone.page.evaluate(() => {
    // This function runs inside the page and can't use variables of the test. If the panel, the
    // section or the note is missing, the result is an empty string instead of an error.
    const section = globalThis.simulationPanel?.find(({ title }) => title === 'Messages and calls');
    const control = section?.controls.find(({ label }) => label === 'Last');
    return control?.kind === 'note' ? control.text() : '';
  });

async function messageFrom(app: string): Promise<string> {
  await phone.choose('Messages and calls', 'App', app);
  await phone.press('Messages and calls', 'A message arrives');
  return lastNotice();
}

async function call(): Promise<string> {
  await phone.press('Messages and calls', 'Mum calls');
  return lastNotice();
}

it('brings to the wrist what the user has chosen, and nothing else', async () => {
  phone = await openDemoAccount();
  await openDeviceTab(phone);
  await phone.tap('Notifications');
  await phone.tap('More apps');
  await turn('Trains');
  await eventually(() => expect(messageFrom('Trains')).resolves.toBe('reached the watch'));
  // The message from the chosen app has just arrived, so the choice is already in effect and one
  // attempt is enough here.
  await expect(messageFrom('Recipes')).resolves.toContain('not among the chosen apps');

  await phone.tap('BACK');
  await turn('Notifications');
  // With the main switch off, even the app chosen above counts as not chosen.
  await eventually(() => expect(messageFrom('Trains')).resolves.toContain('not among the chosen apps'));
  await phone.tap('BACK');

  await expect(call()).resolves.not.toBe('reached the watch');
  await phone.tap('Call reminder');
  // A trial click waits until the switch can be clicked but doesn't flip it. The next call must
  // therefore reach the watch without the test having touched the switch.
  await phone.page.getByRole('switch').click({ trial: true });
  await eventually(() => expect(call()).resolves.toBe('reached the watch'));
  await turn('Turn on "Call reminder"?');
  await eventually(() => expect(call()).resolves.toContain('switched off'));
  expect(phone.errors).toEqual([]);
});

/** With a finger, to the left. */
async function swipe(text: string): Promise<void> {
  const { page } = phone;
  const box = await page.getByText(text, { exact: true }).last().boundingBox();
  // Five pixels below the top edge of the text: a box at 300 gives 305. All points share this
  // height, which keeps the gesture horizontal.
  const y = (box?.y ?? 0) + 5;
  // Playwright's own touchscreen can only tap, so the swipe goes through Chromium's debugging
  // protocol.
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', { x: 250, y });
  // Together with the start at 250, the finger moves 110 pixels to the left in four steps.
  for (const x of [230, 200, 170, 140]) await touch('touchMove', { x, y });
  await touch('touchEnd');
}

it('keeps contacts and replies on the watch', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await openDeviceTab(phone);
  await phone.tap('Switch');
  await page.getByText(/^Watch Kesto 2_/).click();
  await phone.tap('Watch Kesto 2');
  // The pattern wants a percentage after the name, such as 80%, so the name alone doesn't end the
  // wait.
  await page.getByRole('button', { name: /^Watch Kesto 2\s*\d+%/ }).waitFor();

  await phone.tap('Contacts');
  await phone.tap('Add');
  await phone.tap('Mum');
  await page.getByRole('button', { name: 'Confirm' }).click();
  await phone.tap('Edit');
  await page.getByRole('button', { name: 'Confirm' }).click();
  await phone.tap('BACK');

  await phone.tap('Quick reply');
  await phone.tap('Add quick reply');
  await page.getByRole('textbox').fill('See you at six');
  await phone.tap('Confirm');
  await page.getByRole('textbox').waitFor({ state: 'detached' });
  await phone.see('See you at six');
  // For a moment the page that comes back takes no touch.
  await page.waitForTimeout(500);
  await swipe('On my way');
  // `force` skips Playwright's checks that the button is stable and not covered by something else.
  await page.getByRole('button', { name: 'Delete: On my way' }).click({ force: true });
  await page.getByText('On my way', { exact: true }).waitFor({ state: 'detached' });
  // The comparison includes the order, so the new reply must come last and the deleted one must be
  // gone.
  const replies = ['OK', 'Call you later', 'See you at six'];
  await eventually(() => expect(phone.onWatch('Quick replies')).resolves.toEqual(replies));

  // The reload discards what the page holds in memory. The lists are read only after the watch is
  // connected again.
  await page.reload();
  await phone.see('CONNECTED');
  expect(await phone.onWatch('Contacts')).toEqual([expect.stringContaining('Mum')]);
  expect(await phone.onWatch('Quick replies')).toEqual(replies);
  await openDeviceTab(phone);
  await phone.tap('Contacts');
  await phone.see('Mum');
  expect(phone.errors).toEqual([]);
});
