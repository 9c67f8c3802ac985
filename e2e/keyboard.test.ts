import { eventually } from './eventually';
import { openDemoAccount } from './openDemoAccount';
import { type OpenPhone, openPhone } from './openPhone';

const email = 'ada@example.com';

let phone: OpenPhone;

afterEach(() => phone.close());

const press = (key: string) => phone.page.keyboard.press(key);

/** What has the focus, by its role and the name that a screen reader says. */
const focused = () =>
  phone.page.evaluate(() => {
    const element = document.activeElement;
    if (element === document.body) return 'page';
    const name = element?.getAttribute('aria-label') ?? element?.getAttribute('placeholder');
    return `${element?.getAttribute('role') ?? 'field'} ${name ?? element?.textContent}`;
  });

/** Goes on with the tab key until it stands there, as somebody without a mouse does. */
async function goTo(place: string): Promise<void> {
  const passed: string[] = [];
  for (let tries = 0; tries < 60; tries++) {
    await press('Tab');
    const reached = await focused();
    if (reached === place) return;
    passed.push(reached);
  }
  throw new Error(`The tab key never reached "${place}", only ${[...new Set(passed)].join(', ')}.`);
}

async function goAndPress(place: string, key = 'Enter'): Promise<void> {
  await goTo(place);
  await press(key);
}

async function fill(field: string, text: string): Promise<void> {
  await goTo(`field ${field}`);
  await phone.page.keyboard.type(text);
}

async function register(): Promise<void> {
  await phone.see('Register');
  await goAndPress('link Register');
  await fill('Please input your email', email);
  await goAndPress('checkbox Please read and accept the Agreement', ' ');
  await goAndPress('button GENERATE');
  await phone.see('Code sent');
  await fill('Please input a password', 'First4Horse');
  await fill('Enter the verification code', phone.cloud.cloud.mails.latest(email, 'code')?.secret ?? '');
  await goAndPress('button Register');
}

/** A second press that follows at once would be part of the first. */
async function next(): Promise<void> {
  await goAndPress('button NEXT');
  await phone.page.waitForTimeout(1000);
}

async function answerTheGuide(): Promise<void> {
  await phone.see('Unit settings');
  await goAndPress('radio ft, mi', ' ');
  await next();
  await goAndPress('slider Year', 'PageUp');
  await next();
  await goAndPress('radio Female', ' ');
  await next();
  await goAndPress('slider in', 'ArrowDown');
  await next();
  await goAndPress('button COMPLETE');
}

it('leads from the registration to a connected watch by keys alone', async () => {
  phone = await openPhone();
  await register();
  await answerTheGuide();
  await phone.see('DISCONNECTED');
  await goAndPress('button Add device');
  for (const words of ['CANCEL', 'Select the device you are trying to set up']) {
    await phone.see(words);
    await press('Escape');
    await phone.page.getByText(words).waitFor({ state: 'detached' });
  }
  await eventually(() => expect(focused()).resolves.toBe('button Add device'));
  const watch = phone.page.getByText('QIV Watch Kesto_a2b1');
  // The button has no effect until the sheet has gone.
  while (!(await watch.isVisible())) {
    await press('Enter');
    await phone.page.waitForTimeout(1000);
  }
  await goAndPress('button QIV Watch Kesto_a2b1');
  await phone.see('Please confirm the pairing on the watch to continue');
  await phone.press('Watch', 'Confirm');
  await phone.see('Adding complete');
  await goAndPress('button Try it out');
  await goAndPress('button Get access');
  await phone.see('CONNECTED');
  expect(phone.errors).toEqual([]);
}, 90_000);

/** Where the tab key stops on the whole page, once round. */
async function allStops(): Promise<string[]> {
  const stops: string[] = [];
  for (let stop = await focused(); !stops.includes(stop); stop = await focused()) {
    stops.push(stop);
    await press('Tab');
  }
  return stops;
}

/** Waits until the delete button shows where the focus is, or no longer does. */
const seeUncovered = (isUncovered = true) =>
  phone.page.waitForFunction((wanted) => {
    const { x = 0, y = 0, width = 0, height = 0 } = document.activeElement?.getBoundingClientRect() ?? {};
    const seen = document.elementFromPoint(x + width / 2, y + height / 2);
    const button = seen?.closest('[role=button]')?.parentElement?.closest('[aria-hidden=true]');
    return Boolean(button) === wanted;
  }, isUncovered);

/** Waits until a list has scrolled. It tells of its last movement a little later, which would cover the button anew. */
const hasRested = () =>
  phone.page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        document.addEventListener('scrollend', () => setTimeout(resolve, 200), { capture: true, once: true });
      }),
  );

async function openList(name: string): Promise<void> {
  // What follows another page at once is refused.
  await phone.page.waitForTimeout(500);
  await goAndPress(`button ${name}`);
  await phone.page.locator('[role=heading]:focus').waitFor();
  // Until it has slid in, the page before can still be reached.
  await phone.page.waitForTimeout(500);
  await phone.page.getByText(/^Loading/).waitFor({ state: 'detached' });
}

it('names each stop in all lists, and deletes nothing that the user does not see', async () => {
  // So low that a list has to scroll.
  phone = await openDemoAccount({ height: 420 });
  const { page } = phone;
  // The tab asks for text messages only where the watch gets any.
  await eventually(() => expect(phone.onWatch('Notices from')).resolves.not.toEqual([]));
  await goAndPress('tab Device');
  await phone.see('CONFIRM');
  await goAndPress('button CONFIRM');
  await goAndPress('button Switch');
  await goAndPress('radio Watch Kesto 2_e5f4');
  await goAndPress('button Watch Kesto 2RECONNECT');
  await page.getByRole('button', { name: /^Watch Kesto 2\s*\d+%/ }).waitFor();

  await openList('World clock');
  await goAndPress('button Add');
  await fill('Search', 'Kath');
  await goAndPress('button KathmanduNepal GMT+5:45');
  await page.getByRole('button', { name: 'Delete: Kathmandu' }).waitFor();
  await press('Escape');
  const lists = {
    Mine: ['Permission management'],
    Device: ['Alarm', 'World clock', 'Reminder', 'Widgets', 'Quick reply'],
  };
  const nameless: string[] = [];
  for (const [tab, rows] of Object.entries(lists)) {
    await goAndPress(`tab ${tab}`);
    for (const row of rows) {
      await openList(row);
      const stops = await allStops();
      nameless.push(...stops.filter((stop) => !/^(page|(heading|button|switch) \S.*)$/.test(stop)));
      await press('Escape');
    }
  }
  expect(nameless).toEqual([]);

  await openList('Quick reply');
  await goTo('button Delete: OK');
  await seeUncovered();
  // A list that scrolls covers the button again.
  await page.mouse.move(100, 200);
  await Promise.all([hasRested(), page.mouse.wheel(0, 10)]);
  await seeUncovered(false);
  await press('Enter');
  await seeUncovered();
  await press('Enter');
  await page.getByText('OK', { exact: true }).waitFor({ state: 'detached' });
  await eventually(() =>
    expect(phone.onWatch('Quick replies')).resolves.toEqual(['On my way', 'Call you later']),
  );
  expect(phone.errors).toEqual([]);
});
