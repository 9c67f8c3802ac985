import { minimizeAppOnBackKey } from '../app/navigation/screenBackKey';
import type { ScreenNavigation } from '../app/navigation/types';
import { toastShort } from '../app/widgets/toast';
import { CommonUtils } from '../cloud/CommonUtils';
import { type Credentials, requestLogin } from '../cloud/requestLogin';
import { Strings } from '../i18n/lookup';
import { buildSettings } from '../platform/buildSettings';
import { DataCache } from '../platform/DataCache';
import { type AppleSignInResult, GoogleSignIn, simulateAppleSignIn } from '../platform/externalSignIn';
import { StorageUtils } from '../platform/StorageUtils';
import { ACCOUNT_INFO } from '../platform/storageKeys';
import { AccountForm, type AccountFormState, isEmail, type LegalUrls } from './AccountForm';
import { saveLogin } from './saveLogin';

export { ACCOUNT_INFO, USER_INFO } from '../platform/storageKeys';
export { ruleEmail, ruleInputCode, ruleInputPsd, rulePhone, rulePSD, rulePSDInput } from './inputRules';

export interface LoginState extends AccountFormState {
  password: string;
  /** Whether the password is visible. */
  isShowPsd: boolean;
  /** Tells the user that the account is now in use on another phone. */
  loginOutDialogVisible: boolean;
  /** Tells the user that the password has been changed. */
  loginPsdDialogVisible: boolean;
}

/** Whether new text has replaced all of the previous text, instead of editing it. */
const isTextReplaced = (text: string, previousText: string): boolean =>
  text.length <= 1 || (text[0] !== previousText[0] && text.at(-1) !== previousText.at(-1));

/** The login with an email address, a Google account or an Apple account. */
export class LoginScreen extends AccountForm<LoginState> {
  protected readonly logTag = 'LoginScreen';
  /**
   * Whether to fill in the saved account once it has been loaded. False as soon as the user types, or if the saved
   * account is no longer valid.
   */
  private shouldFillInSavedAccount = true;
  private isPasswordFromStorage = false;
  /** Whether the login of Google or Apple is open. A second tap must not open it again. */
  private isRequestingToken = false;

  constructor(navigation: ScreenNavigation<LegalUrls>) {
    const initialState = {
      password: '',
      isShowPsd: false,
      loginOutDialogVisible: false,
      loginPsdDialogVisible: false,
    };
    super(navigation, initialState);
    this._onGoogleConfig();
  }

  override onMount(): void {
    super.onMount();
    const backKeyListener = minimizeAppOnBackKey(this.navigation);
    this.addCleanup(() => backKeyListener.remove());
    this.listen('LoginOutEvent', ({ loginOut, psdOut }) => {
      if (loginOut) this.setState({ loginOutDialogVisible: true });
      if (psdOut) this.onPasswordChangedElsewhere();
    });
    this._onGetAccount();
  }

  /** Updates the email address. If it's empty, also clears the password. */
  override _onAccountChanged = (text: string): void => {
    this.shouldFillInSavedAccount = false;
    const account = text.trim();
    this.setState({ account });
    if (!account) this._onPasswordChanged('');
  };

  /** Updates the password in the form. */
  _onPasswordChanged = (password: string): void => {
    this.shouldFillInSavedAccount = false;
    if (isTextReplaced(password, this.state.password)) this.isPasswordFromStorage = false;
    this.setState({ password });
  };

  /**
   * Shows or hides the password. A saved password is cleared instead of shown, because somebody else may be holding the
   * phone.
   */
  _onShowPsd = (): void => {
    const isShowPsd = !this.state.isShowPsd;
    if (isShowPsd && this.isPasswordFromStorage) this._onPasswordChanged('');
    this.setState({ isShowPsd });
  };

  /** Logs in with the email address and the password. */
  _onLoginClick = async (): Promise<void> => {
    void this._onGetIMEI();
    const { account, password, isCheckProtocol } = this.state;
    const isValid = this.validate([
      [!account || !password, 'account_psw_empty_tips'],
      [!isCheckProtocol, 'checkAgreement'],
      [!isEmail(account), 'enterCorrectMail'],
    ]);
    if (isValid) await this.logIn({ type: 'email', account, password });
  };

  /** Logs in with a Google account. */
  _onGoogleSignIn = async (): Promise<void> => {
    if (!this.validate([[!this.state.isCheckProtocol, 'checkAgreement']])) return;
    await this.logInWithProvider('google', () => this.requestGoogleToken());
  };

  /** Called with the result of Apple's native button, which handles the dialog itself. */
  onAppleResult = ({ success: token }: AppleSignInResult): Promise<void> =>
    this.logInWithProvider('apple', () => this.requestAppleToken(async () => token));

  /** Simulates Apple's dialog where the native button isn't available. */
  _onAppleSignIn = (): Promise<void> =>
    this.logInWithProvider('apple', () => this.requestAppleToken(simulateAppleSignIn));

  /** Opens the screen to reset the password. */
  _forgotPsdClick = (): void => this.openAccountScreen('forgotPsd');
  /** Opens the registration. */
  _registerClick = (): void => this.openAccountScreen('register');

  closeDialog = (visibilityKey: 'loginOutDialogVisible' | 'loginPsdDialogVisible'): void =>
    this.setState({ [visibilityKey]: false });

  protected override saveAgreement(): void {
    DataCache.getInstance().AgreeProtocolOnce();
  }

  protected override onMissingPhoneId(): void {
    this.log("the phone's ID could not be loaded");
  }

  private openAccountScreen(route: 'register' | 'forgotPsd'): void {
    this.navigation.navigate(route, { privacyUrl: this.privacyUrl, serviceUrl: this.serviceUrl });
  }

  private _onGoogleConfig(): void {
    const webClientId = buildSettings.googleClientId;
    GoogleSignIn.configure({ scopes: [], webClientId, offlineAccess: true }).catch(() => {});
  }

  private async logInWithProvider(
    provider: 'google' | 'apple',
    requestToken: () => Promise<string | undefined>,
  ) {
    if (this.isRequestingToken) return;
    this.isRequestingToken = true;
    const token = await requestToken().finally(() => {
      this.isRequestingToken = false;
    });
    // The user may have left the screen or logged in another way in the meantime.
    if (token && this.navigation.isFocused()) await this._onGoogleLogin(token, provider);
  }

  private async requestAppleToken(signIn: () => Promise<string | undefined>): Promise<string | undefined> {
    const token = await signIn().catch(() => undefined);
    if (!token) toastShort(Strings('auth_failed'));
    return token;
  }

  /** Returns undefined if the user has cancelled, or after an error message has been shown. */
  private async requestGoogleToken(): Promise<string | undefined> {
    try {
      if (!(await GoogleSignIn.hasPlayServices())) {
        toastShort(Strings('noGoogleService'));
        return undefined;
      }
      const tokens = (await GoogleSignIn.signIn()) && (await GoogleSignIn.getTokens());
      if (!tokens) return undefined;
      if (tokens.accessToken) return tokens.accessToken;
      this.log('the Google login returned no access token');
    } catch {
      this.log('the Google login failed');
    }
    toastShort(Strings('auth_failed'));
    return undefined;
  }

  /** Logs in with a token from Google or Apple. */
  private async _onGoogleLogin(token: string, type: 'google' | 'apple'): Promise<void> {
    void this._onGetIMEI();
    await this.logIn({ type, third_token: token });
  }

  private logIn(credentials: Credentials): Promise<void> {
    return this.runWithLoading('loggingIn', async () => {
      const loginInfo = await requestLogin(credentials, this.state);
      const { account, password, clientId } = this.state;
      void CommonUtils._onSetAesAccountInfo(account, password);
      await saveLogin(loginInfo, credentials.type, clientId);
      this.navigation.navigate('Home', { clientId });
    });
  }

  /** Fills in the saved account unless the user has typed something. */
  private _onGetAccount(): void {
    CommonUtils._onGetAccountInfo(
      ({ account, password }) => {
        if (!this.shouldFillInSavedAccount) return;
        this.isPasswordFromStorage = true;
        this.setState({ account, password, isShowPsd: false });
      },
      () => {},
    );
  }

  private onPasswordChangedElsewhere(): void {
    StorageUtils.getInstance()._remove(ACCOUNT_INFO);
    this._onAccountChanged('');
    this.setState({ loginPsdDialogVisible: true });
  }
}
