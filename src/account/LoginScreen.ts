import { minimizeAppOnBackKey } from '../app/navigation/ownBackKey';
import type { ScreenNavigation } from '../app/navigation/types';
import { toastShort } from '../app/widgets/toast';
import { CommonUtils } from '../cloud/CommonUtils';
import { type Credentials, requestLogin } from '../cloud/requestLogin';
import { Strings } from '../i18n/lookup';
import { buildSettings } from '../platform/buildSettings';
import type { Clock } from '../platform/clock';
import { DataCache } from '../platform/DataCache';
import { StorageUtils } from '../platform/StorageUtils';
import { type AppleAnswer, GoogleSignIn, simulateAppleSignIn } from '../platform/signIn';
import { ACCOUNT_INFO } from '../platform/storageKeys';
import { AccountForm, type AccountFormState, isEmail, type LegalPages } from './AccountForm';
import { storeLogin } from './storeLogin';

export { ACCOUNT_INFO, USER_INFO } from '../platform/storageKeys';
export { ruleEmail, ruleInputCode, ruleInputPsd, rulePhone, rulePSD, rulePSDInput } from './inputRules';

export interface LoginState extends AccountFormState {
  password: string;
  isShowPsd: boolean;
  loginOutDialogVisible: boolean;
  loginPsdDialogVisible: boolean;
}

/** Whether a text that was typed, pasted or filled in has taken the place of all that stood there. */
const isAnother = (text: string, former: string): boolean =>
  text.length <= 1 || (text[0] !== former[0] && text.at(-1) !== former.at(-1));

/** The way in for those who have an account, here or with another service. */
export class LoginScreen extends AccountForm<LoginState> {
  protected readonly tag = 'LoginScreen';
  /** Until the user types or the account is no longer good, the saved one fills the form. */
  private awaitsSavedAccount = true;
  private isPasswordRemembered = false;
  /** The other service's own page is open: a second touch must not open it again. */
  private isAskingForToken = false;
  private latestLogin = Promise.resolve();
  private isSignedIn = false;

  constructor(navigation: ScreenNavigation<LegalPages>, clock?: Clock) {
    const ownState = {
      password: '',
      isShowPsd: false,
      loginOutDialogVisible: false,
      loginPsdDialogVisible: false,
    };
    super(navigation, ownState, clock);
    this._onGoogleConfig();
  }

  override onMount(): void {
    super.onMount();
    const backKey = minimizeAppOnBackKey(this.navigation);
    this.addCleanup(() => backKey.remove());
    this.listen('LoginOutEvent', ({ loginOut, psdOut }) => {
      if (loginOut) this.setState({ loginOutDialogVisible: true });
      if (psdOut) this.onPasswordChangedElsewhere();
    });
    this._onGetAccount();
  }

  override _onAccountChanged = (text: string): void => {
    this.awaitsSavedAccount = false;
    const account = text.trim();
    this.setState({ account });
    if (!account) this._onPasswordChanged('');
  };

  _onPasswordChanged = (password: string): void => {
    this.awaitsSavedAccount = false;
    if (isAnother(password, this.state.password)) this.isPasswordRemembered = false;
    this.setState({ password });
  };

  /** A remembered password can be used by whoever holds the phone, but not read. */
  _onShowPsd = (): void => {
    const isShowPsd = !this.state.isShowPsd;
    if (isShowPsd && this.isPasswordRemembered) this._onPasswordChanged('');
    this.setState({ isShowPsd });
  };

  _onLoginClick = async (): Promise<void> => {
    void this._onGetIMEI();
    const { account, password, isCheckProtocol } = this.state;
    const isFine = this.passes([
      [!account || !password, 'account_psw_empty_tips'],
      [!isCheckProtocol, 'checkAgreement'],
      [!isEmail(account), 'enterCorrectMail'],
    ]);
    if (isFine) await this.logIn({ type: 'email', account, password });
  };

  _onGoogleSignIn = async (): Promise<void> => {
    if (!this.passes([[!this.state.isCheckProtocol, 'checkAgreement']])) return;
    await this.signInWith('google', () => this.googleToken());
  };

  /** Apple's own button has asked the user by itself. */
  onAppleAnswer = ({ success }: AppleAnswer): Promise<void> =>
    this.signInWith('apple', () => this.appleToken(async () => success));

  _onAppleSignIn = (): Promise<void> => this.signInWith('apple', () => this.appleToken(simulateAppleSignIn));

  _forgotPsdClick = (): void => this.openForm('forgotPsd');
  _registerClick = (): void => this.openForm('register');

  closeDialog = (dialog: 'loginOutDialogVisible' | 'loginPsdDialogVisible'): void =>
    this.setState({ [dialog]: false });

  protected override rememberAgreement(): void {
    DataCache.getInstance().AgreeProtocolOnce();
  }

  protected override onUnknownPhone(): void {
    this.log('the phone has not told its identifier');
  }

  private openForm(route: 'register' | 'forgotPsd'): void {
    this.navigation.navigate(route, { privacyUrl: this.privacyUrl, serviceUrl: this.serviceUrl });
  }

  private _onGoogleConfig(): void {
    const webClientId = buildSettings.googleClientId;
    GoogleSignIn.configure({ scopes: [], webClientId, offlineAccess: true }).catch(() => {});
  }

  private async signInWith(type: 'google' | 'apple', askForToken: () => Promise<string | undefined>) {
    if (this.isAskingForToken) return;
    this.isAskingForToken = true;
    const token = await askForToken().finally(() => {
      this.isAskingForToken = false;
    });
    await this.latestLogin;
    // Who has signed in another way meanwhile stays who he is.
    if (token && !this.isUnmounted && !this.isSignedIn) await this._onGoogleLogin(token, type);
  }

  private async appleToken(ask: () => Promise<string | undefined>): Promise<string | undefined> {
    const token = await ask().catch(() => undefined);
    if (!token) toastShort(Strings('auth_failed'));
    return token;
  }

  /** None when the user has been told why, or has thought better of it. */
  private async googleToken(): Promise<string | undefined> {
    try {
      if (!(await GoogleSignIn.hasPlayServices())) {
        toastShort(Strings('noGoogleService'));
        return undefined;
      }
      const tokens = (await GoogleSignIn.signIn()) && (await GoogleSignIn.getTokens());
      if (!tokens || tokens.accessToken) return tokens?.accessToken;
      this.log('the Google sign-in gave no access token');
    } catch {
      this.log('the Google sign-in failed');
    }
    toastShort(Strings('auth_failed'));
    return undefined;
  }

  private async _onGoogleLogin(token: string, type: 'google' | 'apple'): Promise<void> {
    void this._onGetIMEI();
    await this.logIn({ type, third_token: token });
  }

  private logIn(credentials: Credentials): Promise<void> {
    if (this.state.loading) return this.latestLogin;
    this.latestLogin = this.waitFor('loggingIn', async () => {
      const loginInfo = await requestLogin(credentials, this.state);
      const { account, password, clientId } = this.state;
      void CommonUtils._onSetAesAccountInfo(account, password);
      await storeLogin(loginInfo, credentials.type, clientId);
      this.isSignedIn = true;
      this.navigation.navigate('Home', { clientId });
    });
    return this.latestLogin;
  }

  private _onGetAccount(): void {
    CommonUtils._onGetAccountInfo(
      ({ account, password }) => {
        if (!this.awaitsSavedAccount) return;
        this.isPasswordRemembered = true;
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
