/*
 * Tests what the app passes on to the watch: messages and calls in the first test, contacts and
 * quick replies in the second. The simulation panel plays both the outside world and the watch,
 * since it triggers messages and calls and shows what has arrived. Settings reach the watch with a
 * delay, so many checks are repeated until they pass. All helpers use the `phone` that the running
 * test has opened.
 */
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

let phone: SimulatedPhone;

afterEach(() => phone.close());

/**
 * The name must match exactly, so that a switch whose name merely contains the text isn't hit.
 */
const toggleSwitch = (name: string) => phone.page.getByRole('switch', { name, exact: true }).click();

/** Returns what happened to the last message or call. */
const getLastDelivery = () =>
  phone.page.evaluate(() => {
    const section = globalThis.simulationPanel?.find(({ title }) => title === 'Messages and calls');
    const control = section?.controls.find(({ label }) => label === 'Last message or call');
    // Returns an empty string if the panel has no such note.
    return control?.kind === 'note' ? control.text() : '';
  });

async function receiveMessageFrom(app: string): Promise<string> {
  await phone.selectPanelOption('Messages and calls', 'App', app);
  await phone.pressPanelButton('Messages and calls', 'Receive message');
  return getLastDelivery();
}

async function receiveCall(): Promise<string> {
  await phone.pressPanelButton('Messages and calls', 'Receive call');
  return getLastDelivery();
}

it('forwards only the selected messages and calls to the watch', async () => {
  phone = await openDemoAccount();
  await openDeviceTab(phone);
  await phone.tap('Notifications');
  await phone.tap('More apps');
  await toggleSwitch('Trains');
  // Each attempt sends a new message, because the result of an earlier one doesn't change when the
  // selection arrives.
  await waitUntilPasses(() => expect(receiveMessageFrom('Trains')).resolves.toBe('shown on the watch'));
  await expect(receiveMessageFrom('Recipes')).resolves.toContain('not among the selected apps');

  await phone.tap('BACK');
  await toggleSwitch('Notifications');
  // The main switch overrules the selection: Trains was let through before, and is now refused.
  await waitUntilPasses(() =>
    expect(receiveMessageFrom('Trains')).resolves.toContain('not among the selected apps'),
  );
  await phone.tap('BACK');

  // Calls aren't shown until the screen for call reminders has been opened.
  await expect(receiveCall()).resolves.not.toBe('shown on the watch');
  await phone.tap('Call reminder');
  // A trial click only waits until the switch could be clicked, and leaves it as it is. The
  // reminder is already on at this point, so the real click below turns it off.
  await phone.page.getByRole('switch').click({ trial: true });
  await waitUntilPasses(() => expect(receiveCall()).resolves.toBe('shown on the watch'));
  await toggleSwitch('Turn on "Call reminder"?');
  await waitUntilPasses(() => expect(receiveCall()).resolves.toContain('switched off'));
  expect(phone.errors).toEqual([]);
});

/** Swipes a row to the left with a finger. */
async function swipeLeft(text: string): Promise<void> {
  const { page } = phone;
  const box = await page.getByText(text, { exact: true }).last().boundingBox();
  const y = (box?.y ?? 0) + 5;
  // Playwright's mouse sends no touch events, so the swipe goes through the DevTools protocol of
  // the browser.
  const devTools = await page.context().newCDPSession(page);
  const sendTouch = (
    type: 'touchStart' | 'touchMove' | 'touchEnd',
    ...touchPoints: { x: number; y: number }[]
  ) => devTools.send('Input.dispatchTouchEvent', { type, touchPoints });
  await sendTouch('touchStart', { x: 250, y });
  // Moves the finger 110 pixels to the left in several steps, from 250 to 140, at the same height.
  for (const x of [230, 200, 170, 140]) await sendTouch('touchMove', { x, y });
  await sendTouch('touchEnd');
}

it('saves contacts and quick replies on the watch', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await openDeviceTab(phone);
  // Changes to the second watch, and goes on only once its battery level shows that it's
  // connected.
  await phone.tap('Switch');
  await page.getByText(/^Watch Kesto 2_/).click();
  await phone.tap('Watch Kesto 2');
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
  await phone.waitForText('See you at six');
  // A screen ignores touches for a moment after the user has returned to it.
  await page.waitForTimeout(500);
  await swipeLeft('On my way');
  // With `force`, Playwright doesn't first check whether the button is stable or covered. The next
  // line makes sure that the click has worked.
  await page.getByRole('button', { name: 'Delete: On my way' }).click({ force: true });
  await page.getByText('On my way', { exact: true }).waitFor({ state: 'detached' });
  // The deleted reply is gone, and the new one comes last.
  const replies = ['OK', 'Call you later', 'See you at six'];
  await waitUntilPasses(() => expect(phone.getWatchList('Quick replies')).resolves.toEqual(replies));

  await page.reload();
  // Reads the lists only after the app has reconnected, so that anything it changes on the watch
  // while connecting is more likely to show.
  await phone.waitForText('CONNECTED');
  expect(await phone.getWatchList('Contacts')).toEqual([expect.stringContaining('Mum')]);
  expect(await phone.getWatchList('Quick replies')).toEqual(replies);
  await openDeviceTab(phone);
  await phone.tap('Contacts');
  await phone.waitForText('Mum');
  expect(phone.errors).toEqual([]);
});
