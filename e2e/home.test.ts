import { DEMO_EMAIL } from '../sim/cloud/demo';
import { sendResetMail } from '../sim/cloud/routes/passwordReset';
import { openDemoAccount } from './openDemoAccount';
import type { OpenPhone } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone.close());

async function pullDown(): Promise<void> {
  const { mouse } = phone.page;
  await mouse.move(200, 200);
  await mouse.down();
  await mouse.move(200, 480, { steps: 10 });
  await mouse.up();
}

/** Waits until no records are on their way any more. */
const hasRefreshed = () => phone.page.getByRole('progressbar').waitFor({ state: 'detached' });

/** Today's steps, once there are any. */
async function steps(): Promise<string> {
  const text = phone.page.getByText(/^Steps [1-9]/);
  await text.waitFor();
  return text.innerText();
}

it('shows what the watch has recorded, and the same from the cloud', async () => {
  phone = await openDemoAccount();
  // A pull has no effect while older records are on their way.
  await hasRefreshed();
  await phone.press('Time', 'The night passes');
  await phone.press('Time', 'Eight hours pass');
  const stored = phone.page.waitForResponse((reply) => reply.url().endsWith('/batchReport') && reply.ok());
  await pullDown();
  await stored;
  await hasRefreshed();
  const walked = await steps();
  await phone.see('STRESS/Today');

  await phone.choose('Watch', 'In reach', 'off');
  await phone.page.reload();
  await phone.see('DISCONNECTED');
  expect(await steps()).toBe(walked);
  await phone.see('STRESS/Today');
  expect(phone.errors).toEqual([]);
});

it('shows the way back in when the password was changed elsewhere', async () => {
  phone = await openDemoAccount();
  const { app, cloud } = phone.cloud;
  sendResetMail(cloud, DEMO_EMAIL);
  const secret = cloud.mails.latest(DEMO_EMAIL, 'reset')?.secret;
  await app.inject({ method: 'POST', url: `/reset/${secret}`, payload: { password: 'Another4Horse' } });

  await phone.see('Password has been changed. Please sign in again.');
  await phone.tap('OK');
  expect(await phone.page.getByPlaceholder('Email').inputValue()).toBe('');
  expect(phone.errors).toEqual([]);
});
