/*
 * Builds a page of four cards in the widget editor, moves it to the first place, and checks the
 * result on the watch and again in the app after a reload. On the way it tries what must have no
 * effect: dragging the list of cards, and adding a second card of the same type. The names of the
 * four cards, in their order, identify the page in all later checks.
 */
import { openDemoAccount } from './openDemoAccount';
import { openDeviceTab } from './openDeviceTab';
import type { SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

let phone: SimulatedPhone;

afterEach(() => phone.close());

/** Drags the list of cards sideways with the mouse. This must not select a card. */
async function scrollByDragging(cardName: string): Promise<void> {
  const { page } = phone;
  const card = page.getByRole('button', { name: cardName });
  const { x = 0, y = 0 } = (await card.boundingBox()) ?? {};
  // The mouse goes from x + 200 to x + 20, which is 180 pixels to the left. The card must follow
  // by more than 100 of them, which leaves room for a drag that starts late.
  await page.mouse.move(x + 200, y + 40);
  await page.mouse.down();
  await page.mouse.move(x + 20, y + 40, { steps: 5 });
  await page.mouse.up();
  await waitUntilPasses(async () => expect((await card.boundingBox())?.x).toBeLessThan(x - 100));
  // A selected card has a button for deleting it, so a count of zero means that releasing the
  // mouse didn't count as a tap.
  expect(await page.getByRole('button', { name: /^Delete/ }).count()).toBe(0);
}

it('creates a page of four widgets, moves it to the top, and keeps it after a restart', async () => {
  phone = await openDemoAccount();
  const { page } = phone;
  await openDeviceTab(phone);
  await phone.tap('Switch');
  await page.getByText(/^Watch Kesto 2_/).click();
  await phone.tap('Watch Kesto 2');
  await page.getByRole('button', { name: /^Watch Kesto 2\s*\d+%/ }).waitFor();
  await phone.tap('Widgets');
  await phone.tap(/^Add new/i);
  await phone.tap('Add new+');
  await scrollByDragging('Steps 1/6');

  // The first four cards fill the page. The fifth, `Steps 3/6`, has the same type as `Steps 1/6`
  // and is refused.
  for (const card of ['Steps 1/6', 'Weather 1/7', 'Timers 1/5', 'Contacts 4/5', 'Steps 3/6'])
    await phone.tap(card);
  await page.getByText('Cannot add the same type of components.').waitFor();
  await phone.tap(/^EXERCISE Outdoor run/);
  await phone.tap('Yoga');
  // Deleting Timers frees the third of four places, which the exercise card takes. As Yoga was
  // chosen before, the page then reads Steps, Weather, Yoga, Contacts.
  await phone.tap('Delete: Timers');
  await phone.tap('EXERCISE 3/5');
  await phone.tap('Confirm');

  const dragHandle = page.getByRole('slider', { name: 'Widget 3' });
  // Two steps up take the new page from place 3 to place 1.
  await dragHandle.press('ArrowUp');
  await dragHandle.press('ArrowUp');
  await dragHandle.press('Enter');
  await phone.tap('Confirm');
  const cardNames = 'Steps, Weather, Yoga, Contacts';
  await page.getByRole('button', { name: `Widget 1: ${cardNames}` }).waitFor();
  await waitUntilPasses(async () => {
    // The new page has to come first, with the two earlier pages still behind it.
    const [first, ...others] = await phone.getWatchList('Quick cards');
    expect([first, others.length]).toEqual([cardNames, 2]);
  });

  await page.reload();
  await phone.waitForText('CONNECTED');
  await openDeviceTab(phone);
  await phone.tap('Widgets');
  await page.getByRole('button', { name: `Widget 1: ${cardNames}` }).waitFor();
  expect(phone.errors).toEqual([]);
});
