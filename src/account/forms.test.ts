import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, cleanup, fireEvent } from '@testing-library/react';
import { type ComponentType, createElement } from 'react';
import { pressBackKey } from '../../sim/phone/backKey';
import { defaultLanguage } from '../app/context/language';
import {
  advanceTime,
  enterText,
  findElement,
  getScreenText,
  renderScreen,
  tap,
} from '../app/navigation/screenTesting';
import type { ScreenComponent } from '../app/navigation/types';
import { EncrypUtils } from '../cloud/EncrypUtils';
import { CloudFailure } from '../cloud/http';
import { loadCredentials, loadLoginType } from '../cloud/loadCredentials';
import { mockRequest } from '../cloud/testing';
import { getCurrentSession } from '../cloud/UserSession';
import { setLanguage } from '../i18n/testing/setLanguage';
import { DataCache } from '../platform/DataCache';
import { appEvents } from '../platform/events';
import { type AppleSignInResult, GoogleSignIn } from '../platform/externalSignIn';
import { Iot } from '../platform/native/Iot';
import { Router } from '../platform/native/Router';
import type { SignWithAppleProps } from '../platform/native/SignWithAppleNativeComponent';
import { phone } from '../platform/phone';
import { recordStore } from '../platform/storage/RecordStore';
import type { LegalUrls } from './AccountForm';
import { ForgotPsdScreenView } from './ForgotPsdScreenView';
import { LoginScreenView } from './LoginScreenView';
import { RegisterScreenView } from './RegisterScreenView';
import { resetMockPhone, testLoginInfo } from './testing';

jest.mock('../cloud/VmWatchFetchAccess');

/** Replaces the button that only iPhones have. */
let mockAppleButton: ComponentType<SignWithAppleProps> | undefined;
jest.mock('../platform/native/SignWithApple', () => ({
  get SignWithApple() {
    return mockAppleButton;
  },
}));

const requestLogin = mockRequest('_onLoginWatchUrl', () => testLoginInfo);
const requestCode = mockRequest('_onGetCodeUrl', () => undefined);
const requestRegistration = mockRequest('_onRegisterWatchUrl', () => undefined);
const requestResetMail = mockRequest('_onGetResetPsdUrl', () => undefined);

const noNetwork = new CloudFailure({ message: 'no network' });
const email = 'ada.b+c@mail.example.com';
const AGREEMENT = 'Please read and accept the Agreement';
const FOOTER = 'I agree to the Privacy Policy and User Agreement';
const LONGEST_PASSWORD = 'Pass4word1234567';

beforeEach(async () => {
  await resetMockPhone();
  jest.useFakeTimers();
});

afterEach(() => {
  cleanup();
  setLanguage('en');
});

/** Opens a form and accepts the agreement. */
async function openForm(Form: ScreenComponent) {
  const navigation = renderScreen(Form);
  await act(async () => navigation.emit('didFocus'));
  await tap(AGREEMENT);
  return navigation;
}

/** Returns the message that is shown above the form, or undefined if there is none. */
function getToast(): string | undefined {
  const [lastText] = getScreenText().split(' | ').slice(-1);
  return lastText === FOOTER ? undefined : lastText;
}

interface Registration {
  account: string;
  password: string;
  code: string;
}

const validRegistration: Registration = { account: email, password: 'Pass4word', code: '123456' };

async function fillInRegistration({ account, password, code }: Registration): Promise<void> {
  await enterText(account, 'Please input your email');
  await enterText(password, 'Please input a password');
  await enterText(code, 'Enter the verification code');
}

async function pressEnter(field: string): Promise<void> {
  fireEvent.keyDown(findElement(field), { key: 'Enter' });
  await advanceTime();
}

async function fillInLogin(): Promise<void> {
  await enterText(email, 'Email');
  await enterText('Pass4word', 'Password');
}

it.each<[string, Partial<Registration>, string]>([
  ['no email address', { account: '', password: '', code: '' }, 'Please input your email'],
  ['no password', { account: 'ada', password: '', code: '' }, 'Please input a password'],
  ['no code', { account: 'ada', code: '' }, 'Enter the verification code'],
  ['an email address without a dot', { account: 'ada@example' }, 'Please enter the correct email address'],
  ['a short password', { password: 'Pass4wo', code: '1' }, 'The password must be at least 8 characters'],
  ['a short code', { password: 'password', code: '12345' }, 'Please enter the 6-digit verification code'],
  ['no capital letter', { password: 'pass4word' }, expect.stringContaining('one uppercase letter')],
  ['a space in the password', { password: 'Pass 4word' }, expect.stringContaining('one uppercase letter')],
])('rejects a registration with %s and shows why', async (_, input, message) => {
  await openForm(RegisterScreenView);
  await fillInRegistration({ ...validRegistration, ...input });
  await tap('Register');
  expect(getToast()).toEqual(message);
  expect(requestRegistration).not.toHaveBeenCalled();
});

it.each([
  ['the login', LoginScreenView, ['SIGN IN', 'SIGN IN WITH GOOGLE']],
  ['the registration', RegisterScreenView, ['GENERATE', 'Register']],
  ['the password reset', ForgotPsdScreenView, ['Reset password']],
])('sends nothing for %s until the user has accepted the agreement', async (_, Form, buttons) => {
  const signIn = jest.spyOn(GoogleSignIn, 'signIn').mockResolvedValue(null);
  renderScreen(Form);
  if (Form === LoginScreenView) await fillInLogin();
  for (const button of buttons) {
    await tap(button);
    expect(getToast()).toBe(AGREEMENT);
    await advanceTime(5000);
    expect(getToast()).toBeUndefined();
  }
  for (const request of [signIn, requestLogin, requestCode, requestRegistration, requestResetMail])
    expect(request).not.toHaveBeenCalled();
});

it('opens the legal page whose link the user taps', async () => {
  const privacyUrl = 'https://legal.example/privacy';
  const serviceUrl = 'https://legal.example/terms';
  for (const Form of [LoginScreenView, RegisterScreenView, ForgotPsdScreenView]) {
    const { navigate } = renderScreen<LegalUrls>(Form, { privacyUrl, serviceUrl });
    await tap('Privacy Policy', 'User Agreement');
    const hasTitle = Form !== ForgotPsdScreenView;
    expect(navigate.mock.calls).toEqual([
      ['service', { type: 1, url: privacyUrl, title: hasTitle ? 'Privacy Policy' : undefined }],
      ['service', { type: 2, url: serviceUrl, title: hasTitle ? 'User Agreement' : undefined }],
    ]);
    cleanup();
  }
});

it('asks for the agreement in a complete sentence if the verb comes last in the language', () => {
  setLanguage('ko');
  const languageMock = jest.replaceProperty(defaultLanguage, 'languageId', 'ko');
  renderScreen(ForgotPsdScreenView);
  languageMock.restore();
  // "I agree to the Privacy Policy and User Agreement"
  expect(getScreenText()).toContain('| 개인정보 처리방침 및 사용자 약관 내용에 동의합니다');
});

/** Advances the time in a single step. `advanceTime` would render each second of the countdown, which takes long. */
const skipCountdown = (seconds: number) => act(async () => jest.advanceTimersByTime(seconds * 1000));

it('allows another verification code after a minute, or at once if none was sent', async () => {
  await openForm(RegisterScreenView);
  await enterText(` ${email} `, 'Please input your email');
  requestCode.mockRejectedValueOnce(new CloudFailure({ code: 1018, message: 'too soon' }));
  await tap('GENERATE');
  expect(getToast()).toBe('too soon');

  await tap('GENERATE');
  expect(getToast()).toBe('Code sent');
  expect(requestCode).toHaveBeenLastCalledWith(expect.objectContaining({ account: `<${email}>` }));
  await skipCountdown(58);
  await tap('1s');
  expect(requestCode).toHaveBeenCalledTimes(2);

  await tap('GENERATE');
  // The phone's clock is corrected.
  jest.setSystemTime(Date.now() - 3_600_000);
  await skipCountdown(58);
  expect(getScreenText()).toContain('| 1s |');
  await skipCountdown(1);
  expect(getScreenText()).toContain('| GENERATE |');
});

it('allows another verification code at once after the user has corrected the email address', async () => {
  await openForm(RegisterScreenView);
  await enterText(email, 'Please input your email');
  await tap('GENERATE');
  await skipCountdown(4);
  expect(getScreenText()).toContain('| 55s |');
  await enterText(`${email}.`, 'Please input your email');
  expect(getScreenText()).toContain('| GENERATE |');
});

it('accepts only digits as a verification code', async () => {
  await openForm(RegisterScreenView);
  await enterText('12 ', 'Enter the verification code');
  await enterText('12a', 'Enter the verification code');
  expect(getScreenText()).toContain('| 12 |');
});

it('removes the spaces from a copied verification code before it cuts the code to six digits', async () => {
  await openForm(RegisterScreenView);
  await enterText(' 123 456\u00a07', 'Enter the verification code');
  expect(getScreenText()).toContain('| 123456 |');
});

it('logs a new user in, and returns to the login screen if that fails', async () => {
  const navigation = await openForm(RegisterScreenView);
  await fillInRegistration({ ...validRegistration, password: LONGEST_PASSWORD });
  await tap('Show password');
  expect(getScreenText()).toBe(
    `QIV WATCH | ${email} | ${LONGEST_PASSWORD} | on | 123456 | GENERATE | Register | ${FOOTER}`,
  );
  requestLogin.mockRejectedValueOnce(noNetwork);
  await tap('Register');
  expect(getToast()).toBe('no network');
  expect(navigation.pop).toHaveBeenCalledTimes(1);
  expect(navigation.navigate).not.toHaveBeenCalled();

  await pressEnter('Enter the verification code');
  const encryptedPassword = expect.stringMatching(/^.{172}$/);
  expect(requestRegistration.mock.lastCall).toMatchObject([
    { user: `<${email}>`, password: encryptedPassword, code: '123456', clientId: 'phone' },
  ]);
  expect(requestLogin.mock.lastCall).toMatchObject([
    { type: 'email', user: email, password: encryptedPassword },
  ]);
  expect(navigation.navigate).toHaveBeenCalledWith('Home', { clientId: 'phone' });
  await expectAutomaticLogin({ password: LONGEST_PASSWORD });
});

/** Checks that the phone has saved what the next start needs to log the user in automatically. */
async function expectAutomaticLogin({ password }: { password: string }): Promise<void> {
  expect(await loadLoginType()).toBe('email');
  expect(await loadCredentials()).toEqual({ type: 'email', account: email, password });
}

it.each([
  ['address', () => jest.spyOn(Iot.appManager, 'aesEncrypt').mockRejectedValue(new Error())],
  ['password', () => jest.spyOn(EncrypUtils, '_onRASEncrypt').mockReturnValueOnce('')],
])('sends nothing if the %s cannot be encrypted', async (_, fail) => {
  await openForm(RegisterScreenView);
  await fillInRegistration(validRegistration);
  fail();
  await tap('Register');
  expect(getToast()).toBe('Request failed');
  expect(requestRegistration).not.toHaveBeenCalled();
});

it.each([
  [
    'an encryption that never ends',
    14_000,
    () => jest.spyOn(Iot.appManager, 'aesEncrypt').mockReturnValue(new Promise(() => {})),
  ],
  ['a login response without a user', 0, () => requestLogin.mockResolvedValue({})],
])('hides the loading overlay and shows an error after %s', async (_, durationMs, fail) => {
  const navigation = await openForm(RegisterScreenView);
  await fillInRegistration(validRegistration);
  fail();
  await tap('Register');
  await advanceTime(durationMs);
  expect(getToast()).toBe('Request failed');
  expect(getScreenText()).toContain('| Register |');
  expect(navigation.navigate).not.toHaveBeenCalled();
});

it('returns to the login screen once the reset mail has been requested', async () => {
  const navigation = await openForm(ForgotPsdScreenView);
  await enterText(` ${email} `);
  expect(getScreenText()).toBe(
    `QIV WATCH | ${email} | Reset password | ` +
      `Tap the Reset Password button, and the system will send you an email to reset. | ${FOOTER}`,
  );
  await tap('Reset password');
  expect(requestResetMail).toHaveBeenCalledWith(
    expect.objectContaining({ user: `<${email}>`, clientId: 'phone' }),
  );
  expect(getToast()).toBe('Mail sent successfully');
  expect(navigation.pop).toHaveBeenCalled();
});

it('stops waiting for a phone that never returns its ID', async () => {
  jest.spyOn(Iot.appManager, 'getIMEI').mockReturnValue(new Promise(() => {}));
  await openForm(ForgotPsdScreenView);
  await enterText(email);
  await pressEnter('Please input your email');
  expect(getScreenText()).toBe('(loading) | Sending email...');
  await advanceTime(15_000);
  expect(getScreenText()).toContain('| Reset password |');
});

describe('the login screen', () => {
  const saveAccount = () =>
    recordStore.save('ACCOUNTINFO', { account: `<${email}>`, password: '<Pass4word>', isAes: true });
  const isPasswordVisible = () => findElement('Password').getAttribute('type') !== 'password';

  it('opens the registration and the password reset', async () => {
    const urls = { privacyUrl: 'https://legal.example/privacy', serviceUrl: 'https://legal.example/terms' };
    const { navigate } = renderScreen<LegalUrls>(LoginScreenView, urls);
    await tap('Register', 'Forgot password');
    expect(navigate.mock.calls).toEqual([
      ['register', urls],
      ['forgotPsd', urls],
    ]);
  });

  it('moves the app to the background when the user presses the back key', () => {
    const minimizeApp = jest.spyOn(Router, 'launchHome').mockReturnValue(undefined);
    renderScreen(LoginScreenView);
    act(() => void pressBackKey());
    expect(minimizeApp).toHaveBeenCalledTimes(1);
  });

  it('remembers the accepted agreement and the account, and logs in when the user presses Enter', async () => {
    await openForm(LoginScreenView);
    cleanup();
    const { navigate } = renderScreen(LoginScreenView);
    await fillInLogin();
    // The previous user has logged out.
    getCurrentSession().end();
    await pressEnter('Password');
    expect(requestLogin).toHaveBeenCalledWith(expect.objectContaining({ type: 'email', user: email }));
    expect(navigate).toHaveBeenCalledWith('Home', expect.anything());
    expect(getCurrentSession().hasEnded).toBe(false);
    await expectAutomaticLogin({ password: 'Pass4word' });
  });

  it('fills in the saved account unless the user types first', async () => {
    await saveAccount();
    renderScreen(LoginScreenView);
    await enterText('b', 'Email');
    await advanceTime(500);
    expect(getScreenText()).toContain('| b | Password |');
    cleanup();

    renderScreen(LoginScreenView);
    await advanceTime(500);
    expect(getScreenText()).toBe(
      `QIV WATCH | ${email} | Pass4word | off | SIGN IN | Forgot password | Register | SIGN IN WITH GOOGLE | ${FOOTER}`,
    );
    expect(isPasswordVisible()).toBe(false);
    await enterText('Pass4words', 'Password');
    await tap('Show password');
    expect(getScreenText()).toContain('| Password | on |');
    await enterText('typed', 'Password');
    await tap('Show password', 'Show password');
    expect(getScreenText()).toContain(`| ${email} | typed | on |`);
    expect(isPasswordVisible()).toBe(true);
    await enterText('  ', 'Email');
    expect(getScreenText()).toContain('| Email | Password | on |');
  });

  const closeSession = (event: object) => act(async () => appEvents.emit('LoginOutEvent', event));

  it.each([
    ['the email address was cleared', () => enterText('', 'Email')],
    [
      'the password was changed on another phone',
      async () => {
        await closeSession({ psdOut: true });
        await tap('OK');
      },
    ],
    ['the saved password was filled in', () => {}],
  ])('shows a password that was pasted after %s', async (_, prepare) => {
    await saveAccount();
    renderScreen(LoginScreenView);
    await advanceTime(500);
    await prepare();
    await enterText('Another4Horse', 'Password');
    await tap('Show password');
    expect(getScreenText()).toContain('| Another4Horse | on |');
  });

  it('deletes a saved account with an outdated password, even while it is being loaded', async () => {
    await saveAccount();
    renderScreen(LoginScreenView);
    await advanceTime(200);
    await closeSession({ psdOut: true });
    await advanceTime(500);
    expect(getScreenText()).toBe('Password has been changed. Please sign in again. | OK');
    await tap('OK');
    expect(getScreenText()).toContain('| Email | Password |');
    await expect(recordStore.load('ACCOUNTINFO')).rejects.toThrow();
  });

  it('tells the user that the account is in use on another phone, and keeps the account', async () => {
    await saveAccount();
    renderScreen(LoginScreenView);
    await advanceTime(500);
    await closeSession({ loginOut: true });
    expect(getScreenText()).toBe('Account is signed in on another device | OK');
    await tap('OK');
    expect(getScreenText()).toContain(`| ${email} | Pass4word |`);
  });

  it.each([
    ['android', 'Network error', []],
    ['ios', undefined, ['-1']],
  ] as const)(
    'logs in without the network time on an iPhone, but not on Android (%s)',
    async (os, text, times) => {
      const replaced = jest.replaceProperty(phone, 'os', os);
      jest.spyOn(Iot.appManager, 'getNTPTimeStamp').mockReturnValue(new Promise(() => {}));
      await openForm(LoginScreenView);
      await fillInLogin();
      await tap('SIGN IN');
      expect(getScreenText()).toBe('(loading) | Signing in...');
      await advanceTime(15_000);
      expect(getToast()).toBe(text);
      expect(requestLogin.mock.calls.map(([params]) => params)).toEqual(
        times.map((timeStamp) => expect.objectContaining({ timeStamp })),
      );
      replaced.restore();
    },
  );

  it('logs in with a Google account, and shows no error if the user cancels', async () => {
    const navigation = await openForm(LoginScreenView);
    await fillInLogin();
    jest.spyOn(GoogleSignIn, 'hasPlayServices').mockResolvedValueOnce(false).mockResolvedValue(true);
    await tap('SIGN IN WITH GOOGLE');
    expect(getToast()).toBe('The phone does not support Google services');
    await advanceTime(5000);
    jest.spyOn(GoogleSignIn, 'getTokens').mockResolvedValue({ accessToken: 'theirs' });
    const signInSpy = jest.spyOn(GoogleSignIn, 'signIn').mockResolvedValue(null);
    await tap('SIGN IN WITH GOOGLE');
    expect(getToast()).toBeUndefined();

    signInSpy.mockResolvedValue({});
    fireEvent.click(findElement('SIGN IN WITH GOOGLE'));
    await tap('SIGN IN WITH GOOGLE');
    expect(requestLogin).toHaveBeenCalledTimes(1);
    expect(requestLogin.mock.calls[0]?.[0]).toMatchObject({ type: 'google', third_token: 'theirs' });
    expect(requestLogin.mock.calls[0]?.[0]).not.toHaveProperty('password');
    expect(DataCache.getInstance().autoLoginCache.third_token).toBe('theirs');
    expect(navigation.navigate).toHaveBeenCalledWith('Home', expect.anything());
  });

  it('shows the native Apple button once the agreement is accepted, and logs in with its token', async () => {
    const osMock = jest.replaceProperty(phone, 'os', 'ios');
    let onClick: SignWithAppleProps['onClick'];
    const reportResult = (nativeEvent: AppleSignInResult) =>
      act(async () => onClick?.({ nativeEvent } as never));
    mockAppleButton = (props) => {
      ({ onClick } = props);
      return createElement('div', {}, 'native Apple button');
    };
    renderScreen(LoginScreenView);
    await tap('SIGN IN WITH APPLE');
    expect(getScreenText()).not.toContain('native Apple button');
    await tap(AGREEMENT);
    expect(getScreenText()).toContain('native Apple button');
    await reportResult({ error: 'cancelled' });
    expect(getToast()).toBe('Authorisation failed');
    expect(requestLogin).not.toHaveBeenCalled();

    await reportResult({ success: 'theirs' });
    expect(requestLogin.mock.calls[0]?.[0]).toMatchObject({ type: 'apple', third_token: 'theirs' });
    mockAppleButton = undefined;
    osMock.restore();
  });

  it.each([
    ['during', 500],
    ['after', 1500],
  ])('ignores a Google token that arrives %s another login', async (_, tokenDelayMs) => {
    const navigation = await openForm(LoginScreenView);
    navigation.isFocused = () => navigation.navigate.mock.calls.length === 0;
    jest.spyOn(GoogleSignIn, 'hasPlayServices').mockResolvedValue(true);
    jest.spyOn(GoogleSignIn, 'getTokens').mockResolvedValue({ accessToken: 'theirs' });
    jest
      .spyOn(GoogleSignIn, 'signIn')
      .mockReturnValue(new Promise((resolve) => setTimeout(resolve, tokenDelayMs, {})));
    await fillInLogin();
    requestLogin.mockReturnValue(new Promise((resolve) => setTimeout(resolve, 1000, testLoginInfo)));
    fireEvent.click(findElement('SIGN IN WITH GOOGLE'));
    await tap('SIGN IN');
    await advanceTime(4000);
    expect(requestLogin.mock.calls).toEqual([[expect.objectContaining({ type: 'email' })]]);
  });

  it("logs the user in and shows a message if the phone's storage is full", async () => {
    const navigation = await openForm(LoginScreenView);
    await recordStore.save('LOGINTYPE', 'google');
    await fillInLogin();
    const write = jest.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('The disk is full.'));
    await tap('SIGN IN');
    expect(navigation.navigate).toHaveBeenCalledWith('Home', { clientId: 'phone' });
    expect(getToast()).toContain('phone is full');
    await expect(recordStore.load('USERINFO')).resolves.toMatchObject({ jwtToken: 'j' });
    await expect(recordStore.load('LOGINTYPE')).rejects.toThrow();
    write.mockRestore();
  });
});
