/*
 * Registers an account through the login screen, as a user would, but takes the emailed code from
 * the simulated cloud's mails.
 */
import type { SimulatedPhone } from './openPhone';

/** Creates an account on the login screen. Returns the verification code that was sent by email. */
export async function registerAccount(
  { page, cloud }: SimulatedPhone,
  email: string,
  password: string,
): Promise<string> {
  const getField = (placeholder: string) => page.getByPlaceholder(placeholder);
  await page.getByText('Register', { exact: true }).click();
  await getField('Please input your email').fill(email);
  await page.getByRole('checkbox').last().check();
  await page.getByText('GENERATE', { exact: true }).click();
  await page.getByText('Code sent', { exact: true }).waitFor();
  await getField('Please input a password').fill(password);
  // The mail is looked up only after "Code sent" has appeared, since it may not exist earlier. If
  // none is found, the code is empty.
  const code = cloud.cloud.mails.findLatestMail(email, 'code')?.secret ?? '';
  await getField('Enter the verification code').fill(code);
  await page.getByRole('button', { name: 'Register' }).click();
  return code;
}
