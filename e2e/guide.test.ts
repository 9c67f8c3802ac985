import { hashPassword } from '../sim/cloud/ciphers/passwords';
import { decryptPersonalValue } from '../sim/cloud/ciphers/personalData';
import type { StoredProfile } from '../sim/cloud/routes/profile';
import { type OpenPhone, openPhone } from './openPhone';

const email = 'ada@example.com';
const password = 'First4Horse';

let phone: OpenPhone;
let accountId: number;

afterEach(() => phone.close());

async function signInAnew(kind: 'android' | 'ios'): Promise<void> {
  phone = await openPhone({ phone: { phone: kind } });
  accountId = phone.cloud.cloud.accounts.add(email, hashPassword(password)).id;
  await phone.page.getByPlaceholder('Email').fill(email);
  await phone.page.getByPlaceholder('Password').fill(password);
  await phone.page.getByRole('checkbox').click();
  await phone.tap('SIGN IN');
  await phone.see('Unit settings');
}

const stored = () =>
  phone.page.waitForResponse((reply) => reply.url().endsWith('/user/info/update') && reply.ok());

/** Turns the last of the wheels that show the first value by so many pixels, which leads it to the second. */
async function turn(value: number, distance: number, wanted: number): Promise<void> {
  // The browser's `hover` would scroll the wheel itself, should the page not be ready yet.
  const row = await phone.page.getByText(`${value}`, { exact: true }).last().boundingBox();
  if (!row) throw new Error(`No wheel shows ${value}.`);
  await phone.page.mouse.move(row.x + row.width / 2, row.y + row.height / 2);
  await phone.page.mouse.wheel(0, distance);
  await phone.page.locator(`[role=slider][aria-valuetext="${wanted}"]`).last().waitFor();
}

function profile() {
  const { height, weight, birthday, gender, units } =
    phone.cloud.cloud.documents.read<StoredProfile>(accountId, 'profile') ?? {};
  const inPlain = [height, weight, birthday, gender].map((value) => value && decryptPersonalValue(value));
  return { inPlain, units };
}

async function neverShownAgain(): Promise<void> {
  const answer = phone.page.waitForResponse(/personal\/config/);
  await phone.page.reload();
  await answer;
  await phone.page.waitForTimeout(1000);
  expect(await phone.page.getByText('Unit settings').count()).toBe(0);
  expect(phone.errors).toEqual([]);
}

it.each([
  ['android', 70],
  ['ios', 44],
] as const)(
  'stores the first profile of a newcomer with an %s phone',
  async (kind, rowHeight) => {
    await signInAnew(kind);
    await phone.tap('ft, mi');
    await phone.tap('NEXT');
    const thisYear = new Date(Date.now() - 86_400_000).getFullYear();
    await turn(thisYear, -30 * 64, thisYear - 30);
    await phone.tap('NEXT');
    await phone.tap('Female');
    await phone.tap('NEXT');
    await turn(6, rowHeight, 7);
    await phone.tap('NEXT');
    const update = stored();
    await phone.tap('COMPLETE');
    await update;
    expect(profile()).toEqual({
      inPlain: ['170.1', '70', expect.stringMatching(`^${thisYear - 30}-`), '1'],
      units: { unitLength: 1, unitWeight: 0, unitTemp: 0, unitTime: 0 },
    });
    await neverShownAgain();
  },
  90_000,
);

it('lets a newcomer skip it', async () => {
  await signInAnew('android');
  const update = stored();
  await phone.tap('SKIP');
  await update;
  expect(profile().inPlain).toEqual([undefined, undefined, undefined, '2']);
  await neverShownAgain();
});
