/*
 * Changes the demo user's profile on the Mine tab, and follows each change to where it must
 * arrive: the screen, the simulated cloud and, for measurements and goals, the watch. The tests
 * share one `phone` variable, which `openProfileTab` fills anew for each test and which is closed
 * afterwards. Expected values are read straight from the cloud's stored document and decrypted
 * here, so they don't depend on what the app shows. Since the cloud and the watch are updated
 * after the screen, their values are polled.
 */
import { hashPassword } from '../sim/cloud/ciphers/passwords';
import { decryptPersonalValue } from '../sim/cloud/ciphers/personalData';
import { DEMO_USER_ID } from '../sim/watch/demoWatches';
import { openDemoAccount, signIn, signInToDemoAccount } from './openDemoAccount';
import type { SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

const demoUserId = Number(DEMO_USER_ID);

let phone: SimulatedPhone;

afterEach(() => phone.close());

async function openProfileTab(options = {}): Promise<void> {
  phone = await openDemoAccount(options);
  await phone.page.getByRole('tab', { name: 'Mine' }).click();
}

/** Turns each wheel of the open sheet by a number of rows, and confirms the sheet. */
async function turnWheels(rowsByWheel: Record<string, number>): Promise<void> {
  // Wheels are turned in the order of the object's keys. The sign of a number gives the direction:
  // `{ ft: 1, in: -6 }` presses ArrowDown once on the first wheel, and ArrowUp six times on the
  // second.
  for (const [wheel, count] of Object.entries(rowsByWheel)) {
    const slider = phone.page.getByRole('slider', { name: wheel, exact: true });
    for (let row = 0; row < Math.abs(count); row++) {
      const previousValue = await slider.getAttribute('aria-valuetext');
      await slider.press(count > 0 ? 'ArrowDown' : 'ArrowUp');
      // Matches the same slider only once its value differs from the previous one, so no key is
      // pressed before the last one has taken effect. A wheel that is already at its end would
      // therefore time out here.
      await slider.and(phone.page.locator(`:not([aria-valuetext="${previousValue}"])`)).waitFor();
    }
  }
  await phone.tap('Confirm');
}

/** Simulates an input method: it shows the letters first, and then replaces them with the word. */
async function typeWithInputMethod(letters: string, word: string): Promise<void> {
  // Compositions can't be produced with ordinary key presses, so this talks to Chromium through
  // its DevTools protocol.
  const devTools = await phone.page.context().newCDPSession(phone.page);
  // The composition grows by one letter, with the cursor at its end: "n", "ni", "ni " and so on up
  // to "ni hao". Inserting the word then takes the place of the whole composition.
  for (let length = 1; length <= letters.length; length++) {
    const text = letters.slice(0, length);
    await devTools.send('Input.imeSetComposition', { text, selectionStart: length, selectionEnd: length });
  }
  await devTools.send('Input.insertText', { text: word });
}

async function selectUnits(...units: string[]): Promise<void> {
  await phone.tap('SETTINGS');
  await phone.tap('Unit settings');
  for (const unit of units) {
    await phone.page.getByRole('radio', { name: unit, exact: true }).click();
    // Lets one choice finish loading before the next one is made, or the screen is left.
    await phone.page.getByText(/^Loading/).waitFor({ state: 'detached' });
  }
  await phone.tap('BACK');
  await phone.tap('BACK');
}

const getStoredProfile = () =>
  phone.cloud.cloud.documents.loadDocument<Record<string, string>>(demoUserId, 'profile') ?? {};

/** Returns decrypted values of the user's profile in the cloud, which only stores encrypted ones. */
function readCloudValues(...fieldNames: string[]): (string | undefined)[] {
  // The goals are nested in `exercisePlan`. Spreading them beside the other fields lets callers
  // ask for "distance" in the same way as "height"; a goal would win over a profile field of the
  // same name.
  const { exercisePlan, ...profile } = getStoredProfile();
  const values = { ...profile, ...(exercisePlan as unknown as Record<string, string>) };
  return fieldNames.map((field) => decryptPersonalValue(values[field] ?? ''));
}

it('shows measurements and goals in both unit systems, and saves them in the cloud and on the watch', async () => {
  await openProfileTab();
  await selectUnits('ft, mi', 'lb', 'Fahrenheit');
  await phone.tap('Personal information');
  await phone.waitForText('5ft 8in');
  await phone.tap('Height');
  // From 5ft 8in, one foot more and six inches less give 6ft 2in. That is 74 in × 2.54 = 187.96
  // cm, which is stored as 187.9 further down: cut after one decimal, not rounded.
  await turnWheels({ ft: 1, in: -6 });
  await phone.waitForText('6ft 2in');
  await phone.tap('Weight');
  await turnWheels({ Weight: 5, lb: 1 });
  await phone.waitForText('151.1lb');
  // The second click must not reach the dialog or its backdrop, and must leave the focus in the field.
  await phone.page.getByRole('button', { name: /^Nickname/ }).dblclick();
  await phone.page.locator('input:focus').fill('Grace Hopper');
  await phone.waitForText(/^Only supports/);
  await phone.page.getByRole('textbox').fill('Grce');
  // Home and two ArrowRight put the cursor between "Gr" and "ce". The space must be dropped
  // without moving the cursor, so that the following "a" completes "Grace".
  await phone.page.getByRole('textbox').press('Home');
  for (const key of ['ArrowRight', 'ArrowRight', ' ', 'a']) await phone.page.keyboard.press(key);
  await phone.page.keyboard.press('End');
  await typeWithInputMethod('ni hao', '你好');
  await phone.tap('Confirm');
  await phone.waitForText('Grace你好');
  await phone.tap('BACK');

  await phone.waitForText('Grace你好');
  await phone.tap('Daily goal');
  await phone.tap('Distance');
  await turnWheels({ Mi: 2 });
  await phone.waitForText('6.0');
  await phone.tap('BACK');

  const [height, weightLb] = ['187.9', '151.1'];
  await waitUntilPasses(() =>
    expect(readCloudValues('height', 'weightLb', 'distance', 'step')).toEqual([
      height,
      weightLb,
      '9.6',
      '8000',
    ]),
  );
  // The kilograms are taken from the cloud instead of being written down here, and must then
  // appear unchanged on the watch and, after the units are switched, on the screen.
  const [weightKg] = readCloudValues('weight');
  await waitUntilPasses(() =>
    expect(phone.getWatchList('Wearer and units')).resolves.toEqual([
      `${height} cm, ${weightKg} kg`,
      expect.stringContaining('years old'),
      expect.stringContaining('miles, °F'),
    ]),
  );
  await waitUntilPasses(async () =>
    expect((await phone.getWatchList('Goals'))[0]).toBe('8000 steps, 6 mi, 500 kcal'),
  );

  await selectUnits('cm, km', 'kg');
  await phone.tap('Personal information');
  await phone.waitForText(`${height}cm`);
  await phone.waitForText(`${weightKg}kg`);
  await phone.tap('BACK');
  await phone.tap('Daily goal');
  await phone.waitForText('9.6');
  // Showing the values in metric units must not have converted and saved them again.
  expect(readCloudValues('height', 'weightLb', 'distance')).toEqual([height, weightLb, '9.6']);

  // The stored document must not contain the nickname or the height in readable form.
  expect(JSON.stringify(getStoredProfile())).not.toMatch(/Grace|187\.9/);
  expect(phone.page.url()).not.toContain('Grace');
  expect(phone.errors).toEqual([]);
});

it('saves a change after the session has expired, and signs out without a network', async () => {
  await openProfileTab();
  const { page, cloud } = phone;
  // A failure set here stays in force until 'none' is sent, which has to happen before the page
  // can sign in again.
  const simulateFailure = (body: object) =>
    cloud.app.inject({ method: 'PUT', url: '/simulation/faults', payload: body });
  await phone.tap('Personal information');
  // End the session in the cloud, as if the response to a token renewal had been lost.
  cloud.cloud.sessions.endAllSessions(demoUserId);
  // The wait begins before the tap, so that the response can't be missed. Responses with another
  // code than 2000 are passed over, because the first attempt may be refused for the ended session
  // and then repeated.
  const saveResponse = page.waitForResponse(
    async (response) =>
      response.request().method() === 'PUT' &&
      response.url().endsWith('/user/info/update') &&
      (await response.json()).code === 2000,
  );
  await phone.tap('Gender');
  await page.getByRole('radio', { name: 'Male', exact: true }).click();
  await phone.tap('Confirm');
  await phone.waitForText('Male');
  await saveResponse;
  await phone.tap('BACK');
  await phone.tap('SETTINGS');
  expect(readCloudValues('gender')).toEqual(['0']);

  await simulateFailure({ failure: 'unreachable' });
  await phone.tap('Sign out');
  await phone.tap('Yes');
  // The login screen must appear although the cloud can't be reached.
  await page.getByPlaceholder('Email').waitFor();
  await simulateFailure({ failure: 'none' });
  await page.reload();
  await signInToDemoAccount(phone);
  await page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('Personal information');
  await phone.waitForText('Male');
});

it('restores the picture and the Strava connection of a user after another user has signed in', async () => {
  await openProfileTab();
  const { page } = phone;
  await phone.tap('Personal information');
  await phone.tap('Profile picture');
  const screenshot = await page.screenshot();
  // The listener must exist before the tap that opens the file chooser.
  const fileChooserPromise = page.waitForEvent('filechooser');
  await phone.tap('Album');
  // Phones other than iPhones ask for a confirmation before the file chooser opens.
  if (!phone.isIphone) await phone.tap('Confirm');
  await (await fileChooserPromise).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: screenshot });
  await page.getByTestId('crop').waitFor();
  const uploadResponse = page.waitForResponse((response) => response.url().includes('/updateUserInfo'));
  await phone.tap('OK');
  // Waits for the whole response before the picture's name is read from the stored profile.
  await (await uploadResponse).finished();
  // The name is put into the selector now, so the same locator checks at the end of the test that
  // exactly this picture has come back.
  const avatar = page.locator(`img[src*="${getStoredProfile().head}"]`);
  await avatar.first().waitFor({ state: 'attached' });
  await phone.tap('BACK');
  await phone.tap('SETTINGS');
  await phone.tap('Sync with third party services');
  await phone.tap('Strava');
  await phone.tap('Sync');
  await phone.waitForText('REVOKE');
  await phone.tap('BACK');
  await phone.tap('BACK');
  await phone.tap('Sign out');
  await phone.tap('Yes');
  await page.getByPlaceholder('Email').waitFor();
  await page.reload();

  // Adds the second user directly to the cloud, which spares the test the registration screen.
  phone.cloud.cloud.accounts.addAccount('eve@example.com', hashPassword('Other5Horse'));
  await signIn(phone, 'eve@example.com', 'Other5Horse');
  await phone.tap('SKIP');
  await page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('SETTINGS');
  await phone.tap('Sync with third party services');
  await phone.tap('Strava');
  // SYNC instead of REVOKE shows that the second user hasn't taken over the first one's
  // connection.
  await phone.waitForText('SYNC');
  await phone.tap('BACK');
  await phone.tap('BACK');
  await phone.tap('Sign out');
  await phone.tap('Yes');

  await page.getByPlaceholder('Email').waitFor();
  await signInToDemoAccount(phone);
  await page.getByRole('tab', { name: 'Mine' }).click();
  await avatar.first().waitFor({ state: 'attached' });
  await phone.tap('SETTINGS');
  await phone.tap('Sync with third party services');
  await phone.tap('Strava');
  await phone.waitForText('REVOKE');
  expect(phone.errors).toEqual([]);
});
