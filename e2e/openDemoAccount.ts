import { DEMO_EMAIL, DEMO_PASSWORD } from '../sim/cloud/demo';
import { openPhone, type PhoneOptions, type SimulatedPhone } from './openPhone';

/** Signs in to the demo account and waits until its watch is connected. */
export async function openDemoAccount(options: PhoneOptions = {}): Promise<SimulatedPhone> {
  const phone = await openPhone({ ...options, withDemoAccount: true });
  const { page } = phone;
  await signInToDemoAccount(phone);
  // The app explains why it needs Bluetooth. An iPhone does this itself.
  if (!phone.isIphone) await page.getByText('CONFIRM', { exact: true }).click();
  await page.getByText('CONNECTED', { exact: true }).first().waitFor();
  return phone;
}

export async function signInToDemoAccount(phone: SimulatedPhone): Promise<void> {
  await signIn(phone, DEMO_EMAIL, DEMO_PASSWORD);
}

export async function signIn({ page }: SimulatedPhone, email: string, password: string): Promise<void> {
  await page.getByPlaceholder('Email').fill(email);
  await page.getByPlaceholder('Password').fill(password);
  await page.getByRole('checkbox').check();
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).click();
}
