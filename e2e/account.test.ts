/*
 * Takes one account from registration through a sign-in elsewhere, a password reset by mail and a
 * restart without the cloud, and checks that no secret ends up in the log or the URL. While the
 * app runs, listeners on its requests and responses fill the shared `secrets` set, and values that
 * the test learns by other ways are added by hand. The log is searched only after the second
 * sign-in, so that the set covers both sessions. The cloud is cut off after that search.
 */
import type { MailType } from '../sim/cloud/store/mails';
import { openPhone, type SimulatedPhone } from './openPhone';
import { registerAccount } from './registerAccount';

const email = 'ada@example.com';
const firstPassword = 'First4Horse';
const newPassword = 'Second5Horse';

let phone: SimulatedPhone;
/** Passwords, tokens and other secrets, which must not appear in the log or in the URL. */
const secrets = new Set([email, firstPassword, newPassword]);

afterEach(() => phone.close());

async function openPhoneAndCollectSecrets(): Promise<void> {
  phone = await openPhone();
  phone.page.on('request', (request) => {
    // A request without a body is parsed as an empty string, which is no valid JSON and therefore
    // ends as an object without fields.
    collectSecrets(parseFields(request.postData() ?? ''));
    collectSecrets(request.headers());
  });
  // A body that isn't JSON becomes undefined, which collectSecrets ignores. Without the catch,
  // such a response would cause an unhandled rejection.
  phone.page.on('response', async (response) => collectSecrets(await response.json().catch(() => undefined)));
}

function parseFields(body: string): unknown {
  try {
    return JSON.parse(body);
  } catch {
    // For example, `user=ada&token=abc` is no JSON and becomes `{ user: 'ada', token: 'abc' }`.
    return Object.fromEntries(new URLSearchParams(body));
  }
}

/** Adds the values of all fields whose names suggest a secret. */
function collectSecrets(value: unknown): void {
  if (typeof value !== 'object' || value === null) return;
  for (const [name, fieldValue] of Object.entries(value)) {
    // `user` has to be the whole name, so `userId` doesn't count, while `accessToken` does. Empty
    // values are left out, because every text includes the empty string and the final search would
    // then report a leak.
    if (typeof fieldValue === 'string' && /token|password|signature|^user$/i.test(name) && fieldValue)
      secrets.add(fieldValue);
    collectSecrets(fieldValue);
  }
}

const getField = (placeholder: string) => phone.page.getByPlaceholder(placeholder);
const waitForHomeScreen = () => phone.waitForText('DISCONNECTED');

function readMailedSecret(type: MailType): string {
  const mail = phone.cloud.cloud.mails.findLatestMail(email, type);
  if (!mail) throw new Error(`No ${type} was mailed.`);
  secrets.add(mail.secret);
  return mail.secret;
}

async function resetPassword(): Promise<void> {
  // The wait has to start before window.open, or the popup event could pass unnoticed.
  const popupPromise = phone.page.waitForEvent('popup');
  await phone.page.evaluate((url) => void window.open(url), `/reset/${readMailedSecret('reset')}`);
  const resetPage = await popupPromise;
  await resetPage.getByLabel('New password').fill(newPassword);
  await resetPage.getByText('Save').click();
  await resetPage.getByText('Your password has been changed').waitFor();
  await resetPage.close();
}

const disconnectCloud = () =>
  phone.cloud.app.inject({ method: 'PUT', url: '/simulation/faults', payload: { failure: 'unreachable' } });

/** Returns everything that the app has written to its log. */
async function readAppLog(): Promise<string> {
  // The app writes log lines in batches.
  await phone.page.waitForTimeout(2500);
  // The function runs inside the page, because the database belongs to the page's origin. Only the
  // joined text comes back to the test.
  return phone.page.evaluate(
    () =>
      new Promise<string>((resolve, reject) => {
        const openRequest = indexedDB.open('qiv-watch');
        openRequest.onerror = reject;
        openRequest.onsuccess = () => {
          const readRequest = openRequest.result.transaction('files').objectStore('files').getAll();
          readRequest.onsuccess = () =>
            resolve(readRequest.result.map((bytes) => new TextDecoder().decode(bytes)).join('\n'));
        };
      }),
  );
}

it('registers, signs in with a new password, and stays signed in without the cloud', async () => {
  await openPhoneAndCollectSecrets();
  // Registered before the account is created, so that an early response isn't missed.
  const setupsResponse = phone.page.waitForResponse(/device-setups/);
  secrets.add(await registerAccount(phone, email, firstPassword));
  await waitForHomeScreen();
  await setupsResponse;

  await phone.pressPanelButton('Cloud', 'Sign in on another phone');
  await phone.waitForText('Account is signed in on another device');
  await phone.tap('OK');

  await phone.tap('Forgot password');
  await getField('Please input your email').fill(email);
  await phone.tap('Reset password');
  await phone.waitForText('Mail sent successfully');
  await resetPassword();

  const passwordField = getField('Password');
  expect(await passwordField.getAttribute('type')).toBe('password');
  await phone.tap('SIGN IN');
  await phone.waitForText('Password error');
  await passwordField.fill(newPassword);
  await phone.tap('SIGN IN');
  await waitForHomeScreen();

  const appLog = await readAppLog();
  // Proves that the log was really read. In an empty log, the search for secrets below would
  // succeed without testing anything.
  expect(appLog).toContain('LoginScreen');
  const url = phone.page.url();
  expect([...secrets].filter((secret) => appLog.includes(secret) || url.includes(secret))).toEqual([]);
  expect(phone.errors).toEqual([]);

  await disconnectCloud();
  await phone.page.reload();
  await waitForHomeScreen();
  // By now, all requests of the app have failed.
  await phone.page.waitForTimeout(5000);
  // The first wait could succeed while requests were still running. This one shows that their
  // failure didn't sign the user out.
  await waitForHomeScreen();
});
