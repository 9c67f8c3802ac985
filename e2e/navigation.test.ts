/*
 * Checks the ways back through the app: the button of the phone frame in a wide window, the back
 * button of the browser, and the one on the screen. Each test opens a signed-out phone and moves
 * on from the login, then uses a field of the register screen to tell where it is.
 */
import { openPhone, type SimulatedPhone } from './openPhone';

let phone: SimulatedPhone;

afterEach(() => phone.close());

it('shows the app inside a phone with working buttons if the window is wide', async () => {
  phone = await openPhone();
  const { page } = phone;
  await page.setViewportSize({ width: 1200, height: 900 });
  // Loads the page again at the new size, now as an iPhone. The app then runs in an iframe.
  await page.goto(`${new URL(page.url()).origin}/?phone=ios`);

  const appFrame = page.frameLocator('iframe');
  await appFrame.getByText('SIGN IN WITH APPLE').waitFor();
  await appFrame.getByText('Register', { exact: true }).click();
  const codeField = appFrame.getByPlaceholder('Enter the verification code');
  await codeField.waitFor();
  // This button belongs to the frame around the app, so it's looked up in the outer page.
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await codeField.waitFor({ state: 'detached' });
  await appFrame.getByText('SIGN IN', { exact: true }).waitFor();
  expect(phone.errors).toEqual([]);
});

it('treats the back button of the browser like that of the phone', async () => {
  phone = await openPhone();
  const { page } = phone;
  await phone.tap('Register');
  const codeField = page.getByPlaceholder('Enter the verification code');
  await codeField.waitFor();
  await page.goBack();
  await codeField.waitFor({ state: 'detached' });
  await phone.waitForText('SIGN IN');
  expect(phone.errors).toEqual([]);
});

it('goes back only once after a double tap', async () => {
  phone = await openPhone();
  const { page } = phone;
  await phone.tap('Register');
  const emailField = page.getByPlaceholder('Please input your email');
  await emailField.fill('ada@example.com');
  await page.getByText('User Agreement').last().click();
  await page.frameLocator('iframe').getByText('Keep your password to yourself.').waitFor();

  // The position is measured beforehand so that both clicks hit the same spot, even if the first
  // one already removes the button.
  const backButton = await page.getByRole('button', { name: 'back' }).last().boundingBox();
  if (!backButton) throw new Error('There is no way back.');
  await page.mouse.dblclick(backButton.x + backButton.width / 2, backButton.y + backButton.height / 2);
  await page.waitForTimeout(500);
  // The address is still there, so the register screen is still open. Going back twice would have
  // left it.
  expect(await emailField.inputValue()).toBe('ada@example.com');
});
