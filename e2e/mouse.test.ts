/*
 * Takes a new user from the sign-in through the guide to a connected watch on a device without
 * touch, so that wheels, refreshing and buttons must all work with a mouse. `dragWheel` turns the
 * wheels of the guide, and the stored profile shows whether the values arrived. The test then
 * checks that dragging selects no text before it pairs the watch. The steps build on each other,
 * so their order matters.
 */
import { hashPassword } from '../sim/cloud/ciphers/passwords';
import { decryptPersonalValue } from '../sim/cloud/ciphers/personalData';
import type { StoredProfile } from '../sim/cloud/routes/profile';
import { openPhone, type SimulatedPhone } from './openPhone';

const email = 'ada@example.com';
const password = 'First4Horse';

let phone: SimulatedPhone;

afterEach(() => phone.close());

/** Drags a wheel with the mouse by `distance` pixels, and waits until it shows the expected value. */
async function dragWheel(label: string, distance: number, expectedValue: number): Promise<void> {
  const { mouse } = phone.page;
  const wheel = phone.page.getByRole('slider', { name: label });
  const box = await wheel.boundingBox();
  if (!box) throw new Error(`There is no "${label}".`);
  // Starts in the middle of the wheel. Dragging down leads to lower values, dragging up to higher
  // ones.
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  await mouse.move(x, y);
  await mouse.down();
  await mouse.move(x, y + distance, { steps: 10 });
  // Pause before releasing the mouse, so that the wheel doesn't keep turning.
  await phone.page.waitForTimeout(200);
  await mouse.up();
  // Both conditions must hold for the same element, so another wheel with this value doesn't
  // count.
  await wheel.and(phone.page.locator(`[aria-valuetext="${expectedValue}"]`)).waitFor();
}

it('signs in and connects a watch by mouse alone', async () => {
  phone = await openPhone({ hasTouch: false });
  const { id } = phone.cloud.cloud.accounts.addAccount(email, hashPassword(password));
  await phone.page.getByPlaceholder('Email').fill(email);
  await phone.page.getByPlaceholder('Password').fill(password);
  await phone.page.getByRole('checkbox').click();
  await phone.tap('SIGN IN');

  await phone.waitForText('Unit settings');
  await phone.tap('NEXT');
  // Uses the year of yesterday, which on 1 January is still the previous year.
  const thisYear = new Date(Date.now() - 86_400_000).getFullYear();
  await dragWheel('Year', 2 * 64, thisYear - 2);
  await phone.tap('NEXT');
  await phone.tap('Female');
  await phone.tap('NEXT');
  // Three rows of 70 pixels upwards are 210 pixels, which raise the height from 170 to 173.
  await dragWheel('cm', -3 * 70, 173);
  await phone.tap('NEXT');
  // Has to listen before COMPLETE is tapped. The profile is only read once the upload has
  // succeeded.
  const updateResponse = phone.page.waitForResponse(
    (response) => response.url().endsWith('/user/info/update') && response.ok(),
  );
  await phone.tap('COMPLETE');
  await updateResponse;
  const { birthday, height } = phone.cloud.cloud.documents.loadDocument<StoredProfile>(id, 'profile') ?? {};
  expect(decryptPersonalValue(birthday ?? '')).toMatch(`${thisYear - 2}-`);
  expect(decryptPersonalValue(height ?? '')).toBe('173');

  // Double-clicking and dragging must not select text, because that would disturb the next drag.
  await phone.page.getByText('DISCONNECTED').dblclick();
  await phone.page.mouse.move(200, 200);
  await phone.page.mouse.down();
  await phone.page.mouse.move(200, 480, { steps: 10 });
  // Reads the selection while the mouse button is still down, in the middle of the drag.
  expect(await phone.page.evaluate(() => String(getSelection()))).toBe('');
  await phone.page.mouse.up();
  const spinner = phone.page.getByRole('progressbar');
  // The drag above also refreshes the screen. The spinner must appear first, because waiting only
  // for its absence could succeed before the refresh has begun.
  await spinner.waitFor();
  await spinner.waitFor({ state: 'detached' });

  await phone.page.getByRole('button', { name: 'Add device' }).click();
  await phone.tap('CONFIRM');
  await phone.tap('QIV Watch Kesto_a2b1');
  await phone.waitForText('Please confirm the pairing on the watch to continue');
  await phone.pressPanelButton('Watch', 'Confirm pairing');
  await phone.tap('Try it out');
  await phone.page.getByRole('button', { name: 'Get access' }).click();
  await phone.waitForText('CONNECTED');
  expect(phone.errors).toEqual([]);
});
