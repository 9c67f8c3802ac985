import { type OpenPhone, openPhone } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone.close());

it('stands in a phone on a wide window, with the phone’s keys beside it', async () => {
  phone = await openPhone();
  const { page } = phone;
  await page.setViewportSize({ width: 1200, height: 900 });
  await page.goto(`${new URL(page.url()).origin}/?phone=ios`);

  const app = page.frameLocator('iframe');
  await app.getByText('SIGN IN WITH APPLE').waitFor();
  await app.getByText('Register', { exact: true }).click();
  const code = app.getByPlaceholder('Enter the verification code');
  await code.waitFor();
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await code.waitFor({ state: 'detached' });
  await app.getByText('SIGN IN', { exact: true }).waitFor();
  expect(phone.errors).toEqual([]);
});

it('takes the browser’s own back button for the phone’s', async () => {
  phone = await openPhone();
  const { page } = phone;
  await phone.tap('Register');
  const code = page.getByPlaceholder('Enter the verification code');
  await code.waitFor();
  await page.goBack();
  await code.waitFor({ state: 'detached' });
  await phone.see('SIGN IN');
  expect(phone.errors).toEqual([]);
});

it('takes a double tap for one', async () => {
  phone = await openPhone();
  const { page } = phone;
  await phone.tap('Register');
  const email = page.getByPlaceholder('Please input your email');
  await email.fill('ada@example.com');
  await page.getByText('User Agreement').last().click();
  await page.frameLocator('iframe').getByText('Keep your password to yourself.').waitFor();

  const back = await page.getByRole('button', { name: 'back' }).last().boundingBox();
  if (!back) throw new Error('There is no way back.');
  await page.mouse.dblclick(back.x + back.width / 2, back.y + back.height / 2);
  await page.waitForTimeout(500);
  expect(await email.inputValue()).toBe('ada@example.com');
});
