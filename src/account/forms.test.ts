import AsyncStorage from '@react-native-async-storage/async-storage';
import { createTestNavigation } from '../app/navigation/testing';
import { toastLong, toastShort } from '../app/widgets/toast';
import type { OnFailure, OnResponse } from '../cloud/access/requestHelpers';
import { EncrypUtils } from '../cloud/EncrypUtils';
import { CloudFailure } from '../cloud/http';
import type { LoginInfo } from '../cloud/loginInfo';
import { DataCache } from '../platform/DataCache';
import { appEvents } from '../platform/events';
import { GoogleSignIn } from '../platform/externalSignIn';
import { Iot } from '../platform/native/Iot';
import { phone } from '../platform/phone';
import { recordStore } from '../platform/storage/RecordStore';
import { ForgotPsdScreen } from './ForgotPsdScreen';
import { LoginScreen } from './LoginScreen';
import { RegisterScreen } from './RegisterScreen';
import { resetMockPhone, testLoginInfo } from './testing';

type RequestMock = (params: object, onSuccess: OnResponse<LoginInfo>, onFailure: OnFailure) => void;
const mockRequest = jest.fn<void, Parameters<RequestMock>>();

jest.mock('../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onLoginWatchUrl = mockRequest;
    _onGetCodeUrl = mockRequest;
    _onRegisterWatchUrl = mockRequest;
    _onGetResetPsdUrl = mockRequest;
  },
}));
jest.mock('../app/widgets/toast', () => ({ toastShort: jest.fn(), toastLong: jest.fn() }));

const getToasts = () => jest.mocked(toastShort).mock.calls.flat();
const acceptRequest: RequestMock = (_, onSuccess) =>
  onSuccess({ code: 2000, message: '', data: testLoginInfo });
const email = 'ada.b+c@mail.example.com';

beforeEach(async () => {
  await resetMockPhone();
  jest.clearAllMocks();
  mockRequest.mockImplementation(acceptRequest);
  jest.useFakeTimers();
});

afterEach(() => jest.useRealTimers());

function openScreen<Screen extends LoginScreen | RegisterScreen | ForgotPsdScreen>(
  Form: new (navigation: ReturnType<typeof createTestNavigation>) => Screen,
) {
  const navigation = createTestNavigation();
  const form = new Form(navigation);
  form.onMount();
  form.setState({ isCheckProtocol: true });
  return { form, navigation };
}

const filled = { account: email, password: 'Pass4word', code: '123456' };

it.each<[string, Partial<RegisterScreen['state']>, string]>([
  ['nothing', { isCheckProtocol: false, account: '' }, 'Please read and accept the Agreement'],
  ['no email address', { account: '', password: '', code: '' }, 'Please input your email'],
  ['no password', { account: 'ada', password: '', code: '' }, 'Please input a password'],
  ['no code', { account: 'ada', code: '' }, 'Enter the verification code'],
  ['an email address without a dot', { account: 'ada@example' }, 'Please enter the correct email address'],
  ['a short password', { password: 'Pass4wo', code: '1' }, 'The password must be at least 8 characters'],
  ['a short code', { password: 'password', code: '12345' }, 'Please enter the 6-digit verification code'],
  ['no capital letter', { password: 'pass4word' }, expect.stringContaining('one uppercase letter')],
  ['a space in the password', { password: 'Pass 4word' }, expect.stringContaining('one uppercase letter')],
])('rejects a registration with %s and shows why', async (_, input, message) => {
  const { form } = openScreen(RegisterScreen);
  form.setState({ ...filled, ...input });
  await form._onRegisterClick();
  expect(getToasts()).toEqual([message]);
  expect(mockRequest).not.toHaveBeenCalled();
});

it('allows another verification code after a minute, or at once if none was sent', async () => {
  const { form } = openScreen(RegisterScreen);
  form._onAccountChanged(` ${email} `);
  mockRequest.mockImplementationOnce((_, _ok, onFailure) =>
    onFailure(new CloudFailure({ code: 1018, message: 'too soon' })),
  );
  await form._onGetCheckCodeClick();
  expect(form.state).toMatchObject({ isCountDown: false, loading: false });

  await form._onGetCheckCodeClick();
  expect(getToasts()).toEqual(['too soon', 'Code sent']);
  jest.advanceTimersByTime(59_000);
  expect(form.state).toMatchObject({ isCountDown: true, time: 1, loading: false });
  jest.advanceTimersByTime(1000);
  expect(form.state).toMatchObject({ isCountDown: false, time: 60 });

  await form._onGetCheckCodeClick();
  // The phone's clock is corrected.
  jest.setSystemTime(Date.now() - 3_600_000);
  jest.advanceTimersByTime(60_000);
  expect(form.state).toMatchObject({ isCountDown: false, time: 60 });

  await form._onGetCheckCodeClick();
  jest.advanceTimersByTime(5000);
  form._onAccountChanged(`${email}.`);
  expect(form.state).toMatchObject({ isCountDown: false, time: 60 });

  form._onCheckCodeChanged('12');
  form._onCheckCodeChanged('12a');
  expect(form.state.code).toBe('12');
});

it('logs a new user in, and returns to the login screen if that fails', async () => {
  const { form, navigation } = openScreen(RegisterScreen);
  form.setState(filled);
  mockRequest.mockImplementationOnce(acceptRequest);
  mockRequest.mockImplementationOnce((_, _ok, onFailure) =>
    onFailure(new CloudFailure({ message: 'no network' })),
  );
  await form._onRegisterClick();
  expect(getToasts()).toEqual(['no network']);
  expect(form.state.loading).toBe(false);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
  expect(navigation.navigate).not.toHaveBeenCalled();

  await form._onRegisterClick();
  expect(navigation.navigate).toHaveBeenCalledWith('Home', { clientId: 'phone' });
});

it.each([
  ['address', () => jest.spyOn(Iot.appManager, 'aesEncrypt').mockRejectedValue(new Error())],
  ['password', () => jest.spyOn(EncrypUtils, '_onRASEncrypt').mockReturnValueOnce('')],
])('sends nothing if the %s cannot be encrypted', async (_, fail) => {
  const { form } = openScreen(RegisterScreen);
  form.setState(filled);
  fail();
  await form._onRegisterClick();
  expect(getToasts()).toEqual(['Request failed']);
  expect(form.state.loading).toBe(false);
  expect(mockRequest).not.toHaveBeenCalled();
});

it.each([
  [
    'an encryption that never ends',
    () => jest.spyOn(Iot.appManager, 'aesEncrypt').mockReturnValue(new Promise(() => {})),
  ],
  [
    'a login response without a user',
    () =>
      mockRequest.mockImplementation((_, onSuccess) =>
        onSuccess({ code: 2000, message: '', data: {} as LoginInfo }),
      ),
  ],
])('hides the loading overlay and shows an error after %s', async (_, fail) => {
  const { form, navigation } = openScreen(RegisterScreen);
  form.setState(filled);
  fail();
  const registered = form._onRegisterClick();
  await jest.advanceTimersByTimeAsync(15_000);
  await registered;
  expect(getToasts()).toEqual(['Request failed']);
  expect(form.state.loading).toBe(false);
  expect(navigation.navigate).not.toHaveBeenCalled();
});

it('returns to the login screen once the reset mail has been requested', async () => {
  const { form, navigation } = openScreen(ForgotPsdScreen);
  form._onAccountChanged(email);
  await form._onResetPsdClick();
  expect(getToasts()).toEqual(['Mail sent successfully']);
  expect(navigation.pop).toHaveBeenCalled();
});

it('stops waiting for a phone that never returns its ID', async () => {
  jest.spyOn(Iot.appManager, 'getIMEI').mockReturnValue(new Promise(() => {}));
  const { form } = openScreen(ForgotPsdScreen);
  form._onAccountChanged(email);
  void form._onResetPsdClick();
  expect(form.state.loading).toBe(true);
  await jest.advanceTimersByTimeAsync(15_000);
  expect(form.state.loading).toBe(false);
});

describe('the login screen', () => {
  const saveAccount = () =>
    recordStore.save('ACCOUNTINFO', { account: `<${email}>`, password: '<Pass4word>', isAes: true });

  it('fills in the saved account unless the user types first', async () => {
    await saveAccount();
    const { form } = openScreen(LoginScreen);
    const { form: otherForm } = openScreen(LoginScreen);
    otherForm._onAccountChanged('b');
    await jest.advanceTimersByTimeAsync(500);
    expect(form.state).toMatchObject({ account: email, password: 'Pass4word' });
    form._onPasswordChanged('Pass4words');
    form._onShowPsd();
    expect(form.state).toMatchObject({ password: '', isShowPsd: true });
    form._onPasswordChanged('typed');
    form._onShowPsd();
    form._onShowPsd();
    expect(form.state).toMatchObject({ password: 'typed', isShowPsd: true });
    expect(otherForm.state).toMatchObject({ account: 'b', password: '' });
    form._onAccountChanged('  ');
    expect(form.state).toMatchObject({ account: '', password: '' });
  });

  it.each([
    ['the email address was cleared', (form: LoginScreen) => form._onAccountChanged('')],
    ['the password was changed on another phone', () => appEvents.emit('LoginOutEvent', { psdOut: true })],
    ['the saved password was filled in', () => {}],
  ])('shows a password that was pasted after %s', async (_, prepare) => {
    await saveAccount();
    const { form } = openScreen(LoginScreen);
    await jest.advanceTimersByTimeAsync(500);
    prepare(form);
    form._onPasswordChanged('Another4Horse');
    form._onShowPsd();
    expect(form.state).toMatchObject({ password: 'Another4Horse', isShowPsd: true });
  });

  it('deletes a saved account with an outdated password, even while it is being loaded', async () => {
    await saveAccount();
    const { form } = openScreen(LoginScreen);
    await jest.advanceTimersByTimeAsync(200);
    appEvents.emit('LoginOutEvent', { psdOut: true });
    await jest.advanceTimersByTimeAsync(500);
    expect(form.state).toMatchObject({ account: '', password: '', loginPsdDialogVisible: true });
    await expect(recordStore.load('ACCOUNTINFO')).rejects.toThrow();
  });

  it.each([
    ['android', ['Network error'], []],
    ['ios', [], ['-1']],
  ] as const)(
    'logs in without the network time on an iPhone, but not on Android (%s)',
    async (os, texts, times) => {
      const replaced = jest.replaceProperty(phone, 'os', os);
      jest.spyOn(Iot.appManager, 'getNTPTimeStamp').mockReturnValue(new Promise(() => {}));
      const { form } = openScreen(LoginScreen);
      form.setState(filled);
      void form._onLoginClick();
      await jest.advanceTimersByTimeAsync(15_000);
      expect(getToasts()).toEqual(texts);
      expect(mockRequest.mock.calls.map(([params]) => params)).toEqual(
        times.map((timeStamp) => expect.objectContaining({ timeStamp })),
      );
      replaced.restore();
    },
  );

  it('logs in with a Google account, and shows no error if the user cancels', async () => {
    const { form, navigation } = openScreen(LoginScreen);
    jest.spyOn(GoogleSignIn, 'hasPlayServices').mockResolvedValue(true);
    jest.spyOn(GoogleSignIn, 'getTokens').mockResolvedValue({ accessToken: 'theirs' });
    const signInSpy = jest.spyOn(GoogleSignIn, 'signIn').mockResolvedValue(null);
    await form._onGoogleSignIn();
    expect(getToasts()).toEqual([]);

    signInSpy.mockResolvedValue({});
    await Promise.all([form._onGoogleSignIn(), form._onGoogleSignIn()]);
    expect(mockRequest).toHaveBeenCalledTimes(1);
    expect(mockRequest.mock.calls[0]?.[0]).toMatchObject({ type: 'google', third_token: 'theirs' });
    expect(DataCache.getInstance().autoLoginCache.third_token).toBe('theirs');
    expect(navigation.navigate).toHaveBeenCalledWith('Home', expect.anything());
  });

  it('logs in with the token of the native Apple button', async () => {
    const { form } = openScreen(LoginScreen);
    await form.onAppleResult({ error: 'cancelled' });
    expect(getToasts()).toEqual(['Authorisation failed']);
    expect(mockRequest).not.toHaveBeenCalled();

    await form.onAppleResult({ success: 'theirs' });
    expect(mockRequest.mock.calls[0]?.[0]).toMatchObject({ type: 'apple', third_token: 'theirs' });
  });

  it.each([
    ['during', 500],
    ['after', 1500],
  ])('ignores a Google token that arrives %s another login', async (_, tokenDelayMs) => {
    const { form, navigation } = openScreen(LoginScreen);
    navigation.isFocused = () => navigation.navigate.mock.calls.length === 0;
    jest.spyOn(GoogleSignIn, 'hasPlayServices').mockResolvedValue(true);
    jest.spyOn(GoogleSignIn, 'getTokens').mockResolvedValue({ accessToken: 'theirs' });
    jest
      .spyOn(GoogleSignIn, 'signIn')
      .mockReturnValue(new Promise((resolve) => setTimeout(resolve, tokenDelayMs, {})));
    void form._onGoogleSignIn();
    form.setState(filled);
    mockRequest.mockImplementation((...args) => void setTimeout(() => acceptRequest(...args), 1000));
    void form._onLoginClick();
    await jest.advanceTimersByTimeAsync(5000);
    expect(mockRequest.mock.calls).toEqual([
      [expect.objectContaining({ type: 'email' }), expect.anything(), expect.anything()],
    ]);
  });

  it("logs the user in and shows a message if the phone's storage is full", async () => {
    const { form, navigation } = openScreen(LoginScreen);
    await recordStore.save('LOGINTYPE', 'google');
    form.setState(filled);
    const write = jest.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('The disk is full.'));
    await form._onLoginClick();
    expect(navigation.navigate).toHaveBeenCalledWith('Home', { clientId: 'phone' });
    expect(jest.mocked(toastLong).mock.calls.flat()).toEqual([expect.stringContaining('phone is full')]);
    await expect(recordStore.load('USERINFO')).resolves.toMatchObject({ jwtToken: 'j' });
    await expect(recordStore.load('LOGINTYPE')).rejects.toThrow();
    write.mockRestore();
  });
});
