import type { MailKind } from '../sim/cloud/store/mails';
import { type OpenPhone, openPhone } from './openPhone';
import { register } from './register';

const email = 'ada@example.com';
const firstPassword = 'First4Horse';
const newPassword = 'Second5Horse';

let phone: OpenPhone;
/** What must be found nowhere: passwords, and whatever travels as a secret. */
const secrets = new Set([email, firstPassword, newPassword]);

afterEach(() => phone.close());

async function start(): Promise<void> {
  phone = await openPhone();
  phone.page.on('request', (request) => {
    collect(fieldsOf(request.postData() ?? ''));
    collect(request.headers());
  });
  phone.page.on('response', async (response) => collect(await response.json().catch(() => undefined)));
}

function fieldsOf(body: string): unknown {
  try {
    return JSON.parse(body);
  } catch {
    return Object.fromEntries(new URLSearchParams(body));
  }
}

/** Picks the values of all fields that have a secret's name. */
function collect(record: unknown): void {
  if (typeof record !== 'object' || record === null) return;
  for (const [name, value] of Object.entries(record)) {
    if (typeof value === 'string' && /token|password|signature|^user$/i.test(name) && value)
      secrets.add(value);
    collect(value);
  }
}

const field = (hint: string) => phone.page.getByPlaceholder(hint);
const atHome = () => phone.see('DISCONNECTED');

function mailed(kind: MailKind): string {
  const mail = phone.cloud.cloud.mails.latest(email, kind);
  if (!mail) throw new Error(`No ${kind} was mailed.`);
  secrets.add(mail.secret);
  return mail.secret;
}

async function chooseNewPassword(): Promise<void> {
  const opening = phone.page.waitForEvent('popup');
  await phone.page.evaluate((page) => void window.open(page), `/reset/${mailed('reset')}`);
  const mail = await opening;
  await mail.getByLabel('New password').fill(newPassword);
  await mail.getByText('Save').click();
  await mail.getByText('Your password has been changed').waitFor();
  await mail.close();
}

const loseCloud = () =>
  phone.cloud.app.inject({ method: 'PUT', url: '/simulation/faults', payload: { failure: 'unreachable' } });

/** All that the app has written to its log. */
async function log(): Promise<string> {
  // Lines are written in batches.
  await phone.page.waitForTimeout(2500);
  return phone.page.evaluate(
    () =>
      new Promise<string>((resolve, reject) => {
        const opening = indexedDB.open('qiv-watch');
        opening.onerror = reject;
        opening.onsuccess = () => {
          const reading = opening.result.transaction('files').objectStore('files').getAll();
          reading.onsuccess = () =>
            resolve(reading.result.map((bytes) => new TextDecoder().decode(bytes)).join('\n'));
        };
      }),
  );
}

it('takes a newcomer in, back in after another phone and a new password, and stays without a cloud', async () => {
  await start();
  const isListening = phone.page.waitForResponse(/device-setups/);
  secrets.add(await register(phone, email, firstPassword));
  await atHome();
  await isListening;

  await phone.press('Cloud', 'Sign in on another phone');
  await phone.see('Account is signed in on another device');
  await phone.tap('OK');

  await phone.tap('Forgot password');
  await field('Please input your email').fill(email);
  await phone.tap('Reset password');
  await phone.see('Mail sent successfully');
  await chooseNewPassword();

  const password = field('Password');
  expect(await password.getAttribute('type')).toBe('password');
  await phone.tap('SIGN IN');
  await phone.see('Password error');
  await password.fill(newPassword);
  await phone.tap('SIGN IN');
  await atHome();

  const written = await log();
  expect(written).toContain('LoginScreen');
  const address = phone.page.url();
  expect([...secrets].filter((secret) => written.includes(secret) || address.includes(secret))).toEqual([]);
  expect(phone.errors).toEqual([]);

  await loseCloud();
  await phone.page.reload();
  await atHome();
  // By now the app has asked for everything in vain.
  await phone.page.waitForTimeout(5000);
  await atHome();
});
