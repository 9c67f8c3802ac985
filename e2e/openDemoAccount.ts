import { DEMO_EMAIL, DEMO_PASSWORD } from '../sim/cloud/demo';
import { type OpenPhone, openPhone, type PhoneWishes } from './openPhone';

/** Signs in to the demo account and waits until its watch is connected. */
export async function openDemoAccount(wishes: PhoneWishes = {}): Promise<OpenPhone> {
  const phone = await openPhone({ ...wishes, withDemoAccount: true });
  const { page } = phone;
  await signInToDemoAccount(phone);
  // An iPhone explains by itself what Bluetooth is for.
  if (!phone.isIphone) await page.getByText('CONFIRM', { exact: true }).click();
  await page.getByText('CONNECTED', { exact: true }).first().waitFor();
  return phone;
}

export async function signInToDemoAccount(phone: OpenPhone): Promise<void> {
  await signIn(phone, DEMO_EMAIL, DEMO_PASSWORD);
}

export async function signIn({ page }: OpenPhone, email: string, password: string): Promise<void> {
  await page.getByPlaceholder('Email').fill(email);
  await page.getByPlaceholder('Password').fill(password);
  await page.getByRole('checkbox').check();
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).click();
}
