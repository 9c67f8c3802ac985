import { hashPassword } from '../sim/cloud/ciphers/passwords';
import { decryptPersonalValue } from '../sim/cloud/ciphers/personalData';
import { DEMO_USER_ID } from '../sim/watch/demoWatches';
import { openDemoAccount, signIn, signInToDemoAccount } from './openDemoAccount';
import type { OpenPhone } from './openPhone';

const demoUser = Number(DEMO_USER_ID);
/** The app takes a tap that follows another one sooner for a slip. */
const noDoubleTap = 450;

let phone: OpenPhone;

afterEach(() => phone.close());

async function tap(text: string): Promise<void> {
  await phone.page.waitForTimeout(noDoubleTap);
  await phone.page
    .getByText(new RegExp(`^${text}$`, 'i'))
    .last()
    .click();
}

async function press(name: string): Promise<void> {
  await phone.page.waitForTimeout(noDoubleTap);
  await phone.page.getByRole('button', { name, exact: true }).last().click();
}

const see = (text: string | RegExp) => phone.page.getByText(text, { exact: true }).last().waitFor();

async function openMine(wishes = {}): Promise<void> {
  phone = await openDemoAccount(wishes);
  await phone.page.getByRole('tab', { name: 'Mine' }).click();
}

/** Turns the wheels of the open sheet by so many rows each. */
async function turn(rows: Record<string, number>): Promise<void> {
  for (const [wheel, count] of Object.entries(rows)) {
    const slider = phone.page.getByRole('slider', { name: wheel, exact: true });
    for (let row = 0; row < Math.abs(count); row++) {
      const before = await slider.getAttribute('aria-valuetext');
      await slider.press(count > 0 ? 'ArrowDown' : 'ArrowUp');
      await slider.and(phone.page.locator(`:not([aria-valuetext="${before}"])`)).waitFor();
    }
  }
  await tap('Confirm');
}

/** As an input method does it: letters first, and the word in their place. */
async function writeChinese(letters: string, word: string): Promise<void> {
  const browser = await phone.page.context().newCDPSession(phone.page);
  for (let end = 1; end <= letters.length; end++) {
    const text = letters.slice(0, end);
    await browser.send('Input.imeSetComposition', { text, selectionStart: end, selectionEnd: end });
  }
  await browser.send('Input.insertText', { text: word });
}

async function chooseUnits(...units: string[]): Promise<void> {
  await press('SETTINGS');
  await tap('Unit settings');
  for (const unit of units) {
    await phone.page.getByRole('radio', { name: unit, exact: true }).click();
    await phone.page.getByText(/^Loading/).waitFor({ state: 'detached' });
  }
  await press('BACK');
  await press('BACK');
}

const stored = () => phone.cloud.cloud.documents.read<Record<string, string>>(demoUser, 'profile') ?? {};

/** What the cloud holds, in plain. It keeps cipher texts only. */
function inCloud(...fields: string[]): (string | undefined)[] {
  const { exercisePlan, ...profile } = stored();
  const values = { ...profile, ...(exercisePlan as unknown as Record<string, string>) };
  return fields.map((field) => decryptPersonalValue(values[field] ?? ''));
}

it('keeps body and goals in both unit systems, the same in the cloud, on the watch and on all screens', async () => {
  await openMine();
  await chooseUnits('ft, mi', 'lb', 'Fahrenheit');
  await press('Personal information');
  await see('5ft 8in');
  await tap('Height');
  await turn({ ft: 1, in: -6 });
  await see('6ft 2in');
  await tap('Weight');
  await turn({ Weight: 5, lb: 1 });
  const weight = (await phone.page.getByText(/^\d+(\.\d)?lb$/).textContent()) ?? '';
  await tap('Nickname');
  await phone.page.getByRole('textbox').fill('Grace Hopper');
  await see(/^Only supports/);
  await phone.page.getByRole('textbox').fill('Grce');
  await phone.page.getByRole('textbox').press('Home');
  for (const key of ['ArrowRight', 'ArrowRight', ' ', 'a']) await phone.page.keyboard.press(key);
  await phone.page.keyboard.press('End');
  await writeChinese('ni hao', '你好');
  await tap('Confirm');
  await see('Grace你好');
  await press('BACK');

  await see('Grace你好');
  await tap('Daily goal');
  await tap('Distance');
  await turn({ Mi: 2 });
  await see('6.0');
  await press('BACK');

  const [height, kilograms, pounds, distance, steps] = inCloud(
    'height',
    'weight',
    'weightLb',
    'distance',
    'step',
  );
  expect([height, `${pounds}lb`, distance, steps]).toEqual(['187.9', weight, '9.6', '8000']);
  expect(await phone.onWatch('Wearer and units')).toEqual([
    `${height} cm, ${kilograms} kg`,
    expect.stringContaining('years old'),
    expect.stringContaining('miles, °F'),
  ]);
  expect((await phone.onWatch('Goals'))[0]).toBe('8000 steps, 6 mi, 500 kcal');

  await chooseUnits('cm, km', 'kg');
  await press('Personal information');
  await see(`${height}cm`);
  await see(`${kilograms}kg`);
  await press('BACK');
  await tap('Daily goal');
  await see('9.6');
  expect(inCloud('height', 'weightLb', 'distance')).toEqual([height, pounds, distance]);

  expect(JSON.stringify(stored())).not.toMatch(/Grace|187\.9/);
  expect(phone.page.url()).not.toContain('Grace');
  expect(phone.errors).toEqual([]);
});

it('saves an edit whose session has run out, and signs out for good without a network', async () => {
  await openMine();
  const { page, cloud } = phone;
  const fail = (body: object) =>
    cloud.app.inject({ method: 'PUT', url: '/simulation/faults', payload: body });
  await press('Personal information');
  // As after a renewal whose answer was lost.
  cloud.cloud.sessions.closeAll(demoUser);
  const isSaved = page.waitForResponse(
    async (reply) =>
      reply.request().method() === 'PUT' &&
      reply.url().endsWith('/user/info/update') &&
      (await reply.json()).code === 2000,
  );
  await tap('Gender');
  await page.getByRole('radio', { name: 'Male', exact: true }).click();
  await tap('Confirm');
  await see('Male');
  await isSaved;
  await press('BACK');
  await press('SETTINGS');
  expect(inCloud('gender')).toEqual(['0']);

  await fail({ failure: 'unreachable' });
  await tap('Sign out');
  await tap('Yes');
  await page.getByPlaceholder('Email').waitFor();
  await fail({ failure: 'none' });
  await page.reload();
  await signInToDemoAccount(phone);
  await page.getByRole('tab', { name: 'Mine' }).click();
  await press('Personal information');
  await see('Male');
});

it('keeps picture and Strava link for their user, whoever else signs in meanwhile', async () => {
  await openMine();
  const { page } = phone;
  await press('Personal information');
  await tap('Profile picture');
  const buffer = await page.screenshot();
  const chooser = page.waitForEvent('filechooser');
  await tap('Album');
  await tap('Confirm');
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer });
  await page.getByTestId('crop').waitFor();
  const upload = page.waitForResponse((response) => response.url().includes('/updateUserInfo'));
  await tap('OK');
  await (await upload).finished();
  const picture = page.locator(`img[src*="${stored().head}"]`);
  await picture.first().waitFor({ state: 'attached' });
  await press('BACK');
  await press('SETTINGS');
  await tap('Sync with third party services');
  await tap('Strava');
  await tap('Sync');
  await see('REVOKE');
  await press('BACK');
  await press('BACK');
  await tap('Sign out');
  await tap('Yes');
  await page.getByPlaceholder('Email').waitFor();
  await page.reload();

  phone.cloud.cloud.accounts.add('eve@example.com', hashPassword('Other5Horse'));
  await signIn(phone, 'eve@example.com', 'Other5Horse');
  await tap('SKIP');
  await page.getByRole('tab', { name: 'Mine' }).click();
  await press('SETTINGS');
  await tap('Sync with third party services');
  await tap('Strava');
  await see('SYNC');
  await press('BACK');
  await press('BACK');
  await tap('Sign out');
  await tap('Yes');

  await page.getByPlaceholder('Email').waitFor();
  await signInToDemoAccount(phone);
  await page.getByRole('tab', { name: 'Mine' }).click();
  await picture.first().waitFor({ state: 'attached' });
  await press('SETTINGS');
  await tap('Sync with third party services');
  await tap('Strava');
  await see('REVOKE');
  expect(phone.errors).toEqual([]);
});
