import { openDemoAccount } from './openDemoAccount';
import { openPhone, type SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

const email = 'ada@example.com';

let phone: SimulatedPhone;

afterEach(() => phone.close());

const pressKey = (key: string) => phone.page.keyboard.press(key);

/** Returns the role of the focused element, and its name for screen readers. */
const describeFocus = () =>
  phone.page.evaluate(() => {
    const element = document.activeElement;
    if (element === document.body) return 'page';
    const name = element?.getAttribute('aria-label') ?? element?.getAttribute('placeholder');
    return `${element?.getAttribute('role') ?? 'field'} ${name ?? element?.textContent}`;
  });

/** Presses the Tab key until the element has the focus. */
async function tabTo(target: string): Promise<void> {
  const visited: string[] = [];
  for (let attempt = 0; attempt < 60; attempt++) {
    await pressKey('Tab');
    const focus = await describeFocus();
    if (focus === target) return;
    visited.push(focus);
  }
  throw new Error(`The tab key never reached "${target}", only ${[...new Set(visited)].join(', ')}.`);
}

async function tabToAndPress(target: string, key = 'Enter'): Promise<void> {
  await tabTo(target);
  await pressKey(key);
}

async function fillField(field: string, text: string): Promise<void> {
  await tabTo(`field ${field}`);
  await phone.page.keyboard.type(text);
}

async function registerByKeyboard(): Promise<void> {
  await phone.waitForText('Register');
  await tabToAndPress('link Register');
  await fillField('Please input your email', email);
  await tabToAndPress('checkbox Please read and accept the Agreement', ' ');
  await tabToAndPress('button GENERATE');
  await phone.waitForText('Code sent');
  await fillField('Please input a password', 'First4Horse');
  await fillField(
    'Enter the verification code',
    phone.cloud.cloud.mails.findLatestMail(email, 'code')?.secret ?? '',
  );
  await tabToAndPress('button Register');
}

/** Waits after pressing the button, because the app would ignore a second press that follows at once. */
async function pressNext(): Promise<void> {
  await tabToAndPress('button NEXT');
  await phone.page.waitForTimeout(1000);
}

async function completeGuide(): Promise<void> {
  await phone.waitForText('Unit settings');
  await tabToAndPress('radio ft, mi', ' ');
  await pressNext();
  await tabToAndPress('slider Year', 'PageUp');
  await pressNext();
  await tabToAndPress('radio Female', ' ');
  await pressNext();
  await tabToAndPress('slider in', 'ArrowDown');
  await pressNext();
  await tabToAndPress('button COMPLETE');
}

it('registers a user and connects a watch by keyboard alone', async () => {
  phone = await openPhone();
  await registerByKeyboard();
  await completeGuide();
  await phone.waitForText('DISCONNECTED');
  await tabToAndPress('button Add device');
  for (const text of ['CANCEL', 'Select the device you are trying to set up']) {
    await phone.waitForText(text);
    await pressKey('Escape');
    await phone.page.getByText(text).waitFor({ state: 'detached' });
  }
  await waitUntilPasses(() => expect(describeFocus()).resolves.toBe('button Add device'));
  const watchName = phone.page.getByText('QIV Watch Kesto_a2b1');
  // The button has no effect until the sheet has disappeared.
  while (!(await watchName.isVisible())) {
    await pressKey('Enter');
    await phone.page.waitForTimeout(1000);
  }
  await tabToAndPress('button QIV Watch Kesto_a2b1');
  await phone.waitForText('Please confirm the pairing on the watch to continue');
  await phone.pressPanelButton('Watch', 'Confirm pairing');
  await phone.waitForText('Adding complete');
  await tabToAndPress('button Try it out');
  await tabToAndPress('button Get access');
  await phone.waitForText('CONNECTED');
  expect(phone.errors).toEqual([]);
}, 90_000);

/** Returns all elements of the page that the Tab key stops at. */
async function getTabStops(): Promise<string[]> {
  const stops: string[] = [];
  for (let stop = await describeFocus(); !stops.includes(stop); stop = await describeFocus()) {
    stops.push(stop);
    await pressKey('Tab');
  }
  return stops;
}

/** Waits until the focused delete button is visible, or until it is covered again. */
const waitForDeleteButton = (isVisible = true) =>
  phone.page.waitForFunction((expected) => {
    const { x = 0, y = 0, width = 0, height = 0 } = document.activeElement?.getBoundingClientRect() ?? {};
    const topElement = document.elementFromPoint(x + width / 2, y + height / 2);
    const deleteButton = topElement?.closest('[role=button]')?.parentElement?.closest('[aria-hidden=true]');
    return Boolean(deleteButton) === expected;
  }, isVisible);

/**
 * Waits until a list has stopped scrolling. Its last scroll event comes a little later, and would cover the delete
 * button again.
 */
const waitForScrollEnd = () =>
  phone.page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        document.addEventListener('scrollend', () => setTimeout(resolve, 200), { capture: true, once: true });
      }),
  );

async function openList(name: string): Promise<void> {
  // The app ignores a press right after a screen change.
  await phone.page.waitForTimeout(500);
  await tabToAndPress(`button ${name}`);
  await phone.page.locator('[role=heading]:focus').waitFor();
  // While the screen slides in, the Tab key still reaches the previous one.
  await phone.page.waitForTimeout(500);
  await phone.page.getByText(/^Loading/).waitFor({ state: 'detached' });
}

it('has a name for each focusable element in lists, and only deletes a row if its delete button is visible', async () => {
  // The screen is so low that the list has to scroll.
  phone = await openDemoAccount({ height: 420 });
  const { page } = phone;
  // The device tab only requests the SMS permission if notifications reach the watch.
  await waitUntilPasses(() => expect(phone.getWatchList('Notifications from')).resolves.not.toEqual([]));
  await tabToAndPress('tab Device');
  await phone.waitForText('CONFIRM');
  await tabToAndPress('button CONFIRM');
  await tabToAndPress('button Switch');
  await tabToAndPress('radio Watch Kesto 2_e5f4');
  await tabToAndPress('button Watch Kesto 2RECONNECT');
  await page.getByRole('button', { name: /^Watch Kesto 2\s*\d+%/ }).waitFor();

  await openList('World clock');
  await tabToAndPress('button Add');
  await fillField('Search', 'Kath');
  await tabToAndPress('button KathmanduNepal GMT+5:45');
  await page.getByRole('button', { name: 'Delete: Kathmandu' }).waitFor();
  await pressKey('Escape');
  const lists = {
    Mine: ['Permission management'],
    Device: ['Alarm', 'World clock', 'Reminder', 'Widgets', 'Quick reply'],
  };
  const stopsWithoutName: string[] = [];
  for (const [tab, rows] of Object.entries(lists)) {
    await tabToAndPress(`tab ${tab}`);
    for (const row of rows) {
      await openList(row);
      const stops = await getTabStops();
      stopsWithoutName.push(...stops.filter((stop) => !/^(page|(heading|button|switch) \S.*)$/.test(stop)));
      await pressKey('Escape');
    }
  }
  expect(stopsWithoutName).toEqual([]);

  await openList('Quick reply');
  await tabTo('button Delete: OK');
  await waitForDeleteButton();
  // Scrolling covers the delete button again.
  await page.mouse.move(100, 200);
  await Promise.all([waitForScrollEnd(), page.mouse.wheel(0, 10)]);
  await waitForDeleteButton(false);
  await pressKey('Enter');
  await waitForDeleteButton();
  await pressKey('Enter');
  await page.getByText('OK', { exact: true }).waitFor({ state: 'detached' });
  await waitUntilPasses(() =>
    expect(phone.getWatchList('Quick replies')).resolves.toEqual(['On my way', 'Call you later']),
  );
  expect(phone.errors).toEqual([]);
});
