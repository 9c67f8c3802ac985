/*
 * Walks new users through the first-run guide, and checks what the simulated cloud has stored
 * afterwards. `signInAsNewUser` sets the shared `phone` and `accountId`, which the other helpers
 * read, so it has to run first. After the guide has been completed or skipped, the tests wait for
 * the profile upload, compare the decrypted document, and reload the page to see that the guide
 * doesn't come back.
 */
import { hashPassword } from '../sim/cloud/ciphers/passwords';
import { decryptPersonalValue } from '../sim/cloud/ciphers/personalData';
import type { StoredProfile } from '../sim/cloud/routes/profile';
import { openPhone, type SimulatedPhone } from './openPhone';

const email = 'ada@example.com';
const password = 'First4Horse';

let phone: SimulatedPhone;
let accountId: number;

afterEach(() => phone.close());

async function signInAsNewUser(platform: 'android' | 'ios'): Promise<void> {
  phone = await openPhone({ urlParams: { phone: platform } });
  // The account goes straight into the cloud of this phone, without a profile, so the guide opens
  // after the sign-in.
  accountId = phone.cloud.cloud.accounts.addAccount(email, hashPassword(password)).id;
  await phone.page.getByPlaceholder('Email').fill(email);
  await phone.page.getByPlaceholder('Password').fill(password);
  await phone.page.getByRole('checkbox').click();
  await phone.tap('SIGN IN');
  await phone.waitForText('Unit settings');
}

/**
 * Call this before the tap that sends the profile, and await it afterwards. A response that
 * arrives before the call would be missed.
 */
const waitForProfileUpdate = () =>
  phone.page.waitForResponse((response) => response.url().endsWith('/user/info/update') && response.ok());

/** Scrolls the last wheel that shows `shownValue` by `distance` pixels, and waits until it shows `expectedValue`. */
async function turnWheel(shownValue: number, distance: number, expectedValue: number): Promise<void> {
  // Don't use Playwright's `hover`, because it would scroll the wheel itself if the page isn't ready yet.
  const row = await phone.page.getByText(`${shownValue}`, { exact: true }).last().boundingBox();
  if (!row) throw new Error(`No wheel shows ${shownValue}.`);
  await phone.page.mouse.move(row.x + row.width / 2, row.y + row.height / 2);
  await phone.page.mouse.wheel(0, distance);
  await phone.page.locator(`[role=slider][aria-valuetext="${expectedValue}"]`).last().waitFor();
}

function getStoredProfile() {
  const { height, weight, birthday, gender, units } =
    phone.cloud.cloud.documents.loadDocument<StoredProfile>(accountId, 'profile') ?? {};
  // Missing values stay undefined instead of being decrypted. The test that skips the guide relies
  // on this.
  const decryptedValues = [height, weight, birthday, gender].map(
    (value) => value && decryptPersonalValue(value),
  );
  return { decryptedValues, units };
}

async function expectGuideStaysClosed(): Promise<void> {
  const configResponse = phone.page.waitForResponse(/personal\/config/);
  await phone.page.reload();
  await configResponse;
  // `count` doesn't wait, so without this pause the check could pass before the guide had a chance
  // to open.
  await phone.page.waitForTimeout(1000);
  expect(await phone.page.getByText('Unit settings').count()).toBe(0);
  expect(phone.errors).toEqual([]);
}

it.each([
  ['android', 70],
  ['ios', 44],
] as const)(
  'saves the first profile of a new user on an %s phone',
  async (platform, rowHeight) => {
    await signInAsNewUser(platform);
    await phone.tap('ft, mi');
    await phone.tap('NEXT');
    // This is the year of yesterday: on 1 January 2027, it's still 2026.
    const thisYear = new Date(Date.now() - 86_400_000).getFullYear();
    // Scrolls back by 30 rows of 64 pixels, for example from 2026 to 1996.
    await turnWheel(thisYear, -30 * 64, thisYear - 30);
    await phone.tap('NEXT');
    await phone.tap('Female');
    await phone.tap('NEXT');
    await turnWheel(6, rowHeight, 7);
    await phone.tap('NEXT');
    const updateResponse = waitForProfileUpdate();
    await phone.tap('COMPLETE');
    await updateResponse;
    // The height fits 5 ft 7 in: 67 × 2.54 = 170.18 cm, cut after one decimal rather than rounded.
    expect(getStoredProfile()).toEqual({
      decryptedValues: ['170.1', '70', expect.stringMatching(`^${thisYear - 30}-`), '1'],
      units: { unitLength: 1, unitWeight: 0, unitTemp: 0, unitTime: 0 },
    });
    await expectGuideStaysClosed();
  },
  90_000,
);

it('lets a new user skip the first-run guide', async () => {
  await signInAsNewUser('android');
  await phone.tap('ft, mi');
  const updateResponse = waitForProfileUpdate();
  await phone.tap('SKIP');
  await updateResponse;
  // Skipping still saves the unit of length chosen before, and '2' as the gender.
  expect(getStoredProfile()).toEqual({
    decryptedValues: [undefined, undefined, undefined, '2'],
    units: { unitLength: 1, unitWeight: 0, unitTemp: 0, unitTime: 0 },
  });
  await expectGuideStaysClosed();
});
