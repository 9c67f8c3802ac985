import type { OpenPhone } from './openPhone';

/** Makes an account on the login page, and gives the code that was mailed for it. */
export async function register({ page, cloud }: OpenPhone, email: string, password: string): Promise<string> {
  const field = (hint: string) => page.getByPlaceholder(hint);
  await page.getByText('Register', { exact: true }).click();
  await field('Please input your email').fill(email);
  await page.getByRole('checkbox').last().check();
  await page.getByText('GENERATE', { exact: true }).click();
  await page.getByText('Code sent', { exact: true }).waitFor();
  await field('Please input a password').fill(password);
  const code = cloud.cloud.mails.latest(email, 'code')?.secret ?? '';
  await field('Enter the verification code').fill(code);
  await page.getByRole('button', { name: 'Register' }).click();
  return code;
}
