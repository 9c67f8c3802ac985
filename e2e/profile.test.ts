import { hashPassword } from '../sim/cloud/ciphers/passwords';
import { decryptPersonalValue } from '../sim/cloud/ciphers/personalData';
import { DEMO_USER_ID } from '../sim/watch/demoWatches';
import { eventually } from './eventually';
import { openDemoAccount, signIn, signInToDemoAccount } from './openDemoAccount';
import type { OpenPhone } from './openPhone';

const demoUser = Number(DEMO_USER_ID);

let phone: OpenPhone;

afterEach(() => phone.close());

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
  await phone.tap('Confirm');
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
  await phone.tap('SETTINGS');
  await phone.tap('Unit settings');
  for (const unit of units) {
    await phone.page.getByRole('radio', { name: unit, exact: true }).click();
    await phone.page.getByText(/^Loading/).waitFor({ state: 'detached' });
  }
  await phone.tap('BACK');
  await phone.tap('BACK');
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
  await phone.tap('Personal information');
  await phone.see('5ft 8in');
  await phone.tap('Height');
  await turn({ ft: 1, in: -6 });
  await phone.see('6ft 2in');
  await phone.tap('Weight');
  await turn({ Weight: 5, lb: 1 });
  await phone.see('151.1lb');
  // The second click is for neither the dialog nor its backdrop, and leaves the focus in the field.
  await phone.page.getByRole('button', { name: /^Nickname/ }).dblclick();
  await phone.page.locator('input:focus').fill('Grace Hopper');
  await phone.see(/^Only supports/);
  await phone.page.getByRole('textbox').fill('Grce');
  await phone.page.getByRole('textbox').press('Home');
  for (const key of ['ArrowRight', 'ArrowRight', ' ', 'a']) await phone.page.keyboard.press(key);
  await phone.page.keyboard.press('End');
  await writeChinese('ni hao', '你好');
  await phone.tap('Confirm');
  await phone.see('Grace你好');
  await phone.tap('BACK');

  await phone.see('Grace你好');
  await phone.tap('Daily goal');
  await phone.tap('Distance');
  await turn({ Mi: 2 });
  await phone.see('6.0');
  await phone.tap('BACK');

  const [height, pounds] = ['187.9', '151.1'];
  await eventually(() =>
    expect(inCloud('height', 'weightLb', 'distance', 'step')).toEqual([height, pounds, '9.6', '8000']),
  );
  const [kilograms] = inCloud('weight');
  await eventually(() =>
    expect(phone.onWatch('Wearer and units')).resolves.toEqual([
      `${height} cm, ${kilograms} kg`,
      expect.stringContaining('years old'),
      expect.stringContaining('miles, °F'),
    ]),
  );
  await eventually(async () => expect((await phone.onWatch('Goals'))[0]).toBe('8000 steps, 6 mi, 500 kcal'));

  await chooseUnits('cm, km', 'kg');
  await phone.tap('Personal information');
  await phone.see(`${height}cm`);
  await phone.see(`${kilograms}kg`);
  await phone.tap('BACK');
  await phone.tap('Daily goal');
  await phone.see('9.6');
  expect(inCloud('height', 'weightLb', 'distance')).toEqual([height, pounds, '9.6']);

  expect(JSON.stringify(stored())).not.toMatch(/Grace|187\.9/);
  expect(phone.page.url()).not.toContain('Grace');
  expect(phone.errors).toEqual([]);
});

it('saves an edit whose session has run out, and signs out for good without a network', async () => {
  await openMine();
  const { page, cloud } = phone;
  const fail = (body: object) =>
    cloud.app.inject({ method: 'PUT', url: '/simulation/faults', payload: body });
  await phone.tap('Personal information');
  // As after a renewal whose answer was lost.
  cloud.cloud.sessions.closeAll(demoUser);
  const isSaved = page.waitForResponse(
    async (reply) =>
      reply.request().method() === 'PUT' &&
      reply.url().endsWith('/user/info/update') &&
      (await reply.json()).code === 2000,
  );
  await phone.tap('Gender');
  await page.getByRole('radio', { name: 'Male', exact: true }).click();
  await phone.tap('Confirm');
  await phone.see('Male');
  await isSaved;
  await phone.tap('BACK');
  await phone.tap('SETTINGS');
  expect(inCloud('gender')).toEqual(['0']);

  await fail({ failure: 'unreachable' });
  await phone.tap('Sign out');
  await phone.tap('Yes');
  await page.getByPlaceholder('Email').waitFor();
  await fail({ failure: 'none' });
  await page.reload();
  await signInToDemoAccount(phone);
  await page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('Personal information');
  await phone.see('Male');
});

it('keeps picture and Strava link for their user, whoever else signs in meanwhile', async () => {
  await openMine();
  const { page } = phone;
  await phone.tap('Personal information');
  await phone.tap('Profile picture');
  const buffer = await page.screenshot();
  const chooser = page.waitForEvent('filechooser');
  await phone.tap('Album');
  if (!phone.isIphone) await phone.tap('Confirm');
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer });
  await page.getByTestId('crop').waitFor();
  const upload = page.waitForResponse((response) => response.url().includes('/updateUserInfo'));
  await phone.tap('OK');
  await (await upload).finished();
  const picture = page.locator(`img[src*="${stored().head}"]`);
  await picture.first().waitFor({ state: 'attached' });
  await phone.tap('BACK');
  await phone.tap('SETTINGS');
  await phone.tap('Sync with third party services');
  await phone.tap('Strava');
  await phone.tap('Sync');
  await phone.see('REVOKE');
  await phone.tap('BACK');
  await phone.tap('BACK');
  await phone.tap('Sign out');
  await phone.tap('Yes');
  await page.getByPlaceholder('Email').waitFor();
  await page.reload();

  phone.cloud.cloud.accounts.add('eve@example.com', hashPassword('Other5Horse'));
  await signIn(phone, 'eve@example.com', 'Other5Horse');
  await phone.tap('SKIP');
  await page.getByRole('tab', { name: 'Mine' }).click();
  await phone.tap('SETTINGS');
  await phone.tap('Sync with third party services');
  await phone.tap('Strava');
  await phone.see('SYNC');
  await phone.tap('BACK');
  await phone.tap('BACK');
  await phone.tap('Sign out');
  await phone.tap('Yes');

  await page.getByPlaceholder('Email').waitFor();
  await signInToDemoAccount(phone);
  await page.getByRole('tab', { name: 'Mine' }).click();
  await picture.first().waitFor({ state: 'attached' });
  await phone.tap('SETTINGS');
  await phone.tap('Sync with third party services');
  await phone.tap('Strava');
  await phone.see('REVOKE');
  expect(phone.errors).toEqual([]);
});
