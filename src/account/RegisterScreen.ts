import type { ScreenNavigation } from '../app/navigation/types';
import { showError } from '../app/widgets/showError';
import { toastShort } from '../app/widgets/toast';
import { encryptValue } from '../cloud/access/requestHelpers';
import { CommonUtils } from '../cloud/CommonUtils';
import { encryptCredentials, promisifyRequest, requestLogin } from '../cloud/requestLogin';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { Strings } from '../i18n/lookup';
import { AccountForm, type AccountFormState, isEmail, type LegalUrls } from './AccountForm';
import { CODE_LENGTH, PASSWORD_LENGTH, ruleInputCode, rulePSD, rulePSDInput } from './inputRules';
import { saveLogin } from './saveLogin';

export interface RegisterState extends AccountFormState {
  password: string;
  isShowPsd: boolean;
  code: string;
  /** Whether the user has to wait before requesting another code. */
  isCountDown: boolean;
  /** Seconds until another code can be requested. */
  time: number;
}

const SECOND_MS = 1000;
const RESEND_DELAY_SECONDS = 60;

/** Registers an account with an email address, a password and a verification code from a mail. */
export class RegisterScreen extends AccountForm<RegisterState> {
  protected readonly logTag = 'RegisterScreen';
  private readonly cloud = new VmWatchFetchAccess();
  private cancelCountDownTimer = () => {};

  constructor(navigation: ScreenNavigation<LegalUrls>) {
    const initialState = {
      password: '',
      isShowPsd: false,
      code: '',
      isCountDown: false,
      time: RESEND_DELAY_SECONDS,
    };
    super(navigation, initialState);
  }

  /** Updates the email address. For a new address, a code can be requested at once. */
  override _onAccountChanged = (text: string): void => {
    const account = text.trim();
    if (account !== this.state.account) this.resetCountDown();
    this.setState({ account });
  };

  /** Updates the password in the form. */
  _onPasswordChanged = (password: string): void => this.setState({ password });
  /** Shows or hides the password. */
  _onShowPsd = (): void => this.setState({ isShowPsd: !this.state.isShowPsd });

  /**
   * Updates the verification code. Removes spaces, because users often copy them from the mail. Ignores input with
   * letters or signs. The field has no `maxLength`, because this would count the spaces, too.
   */
  _onCheckCodeChanged = (text: string): void => {
    const code = text.replace(/\s/g, '').slice(0, CODE_LENGTH);
    if (ruleInputCode.test(code)) this.setState({ code });
  };

  /** Requests a mail with a verification code. */
  _onGetCheckCodeClick = async (): Promise<void> => {
    const { account, isCheckProtocol } = this.state;
    const isValid = this.validate([
      [!isCheckProtocol, 'checkAgreement'],
      [!isEmail(account), 'enterCorrectMail'],
    ]);
    if (!isValid) return;
    await this.runWithLoading('verificationCode', async () => {
      const user = await encryptValue(account);
      await promisifyRequest((onSuccess, onFailure) =>
        this.cloud._onGetCodeUrl({ account: user }, onSuccess, onFailure),
      );
      if (this.isUnmounted) return;
      toastShort(Strings('verify_code_sent'));
      this._onStartCountDown();
    });
  };

  /** Registers the account, then logs in with it. */
  _onRegisterClick = async (): Promise<void> => {
    const { account, password, code, isCheckProtocol } = this.state;
    const isValid = this.validate([
      [!isCheckProtocol, 'checkAgreement'],
      [!account, 'phoneMail'],
      [!password, 'enterPassword'],
      [!code, 'enterCode'],
      [!isEmail(account), 'enterCorrectMail'],
      [password.length < PASSWORD_LENGTH.min, 'passwordMin'],
      [code.length !== CODE_LENGTH, 'enterSixCode'],
      [!rulePSD.test(password) || !rulePSDInput.test(password), 'passwordTips'],
    ]);
    if (!isValid) return;
    await this.runWithLoading('registering', async () => {
      const credentials = await encryptCredentials(this.state.account, password);
      const { clientId } = this.state;
      await promisifyRequest((onSuccess, onFailure) =>
        this.cloud._onRegisterWatchUrl({ ...credentials, code, clientId }, onSuccess, onFailure),
      );
      await this._onLoginClick(this.state.account, password).catch((failure) => {
        // The account exists now, so registering it again would fail. Return to the login screen instead.
        this.navigation.pop();
        showError(failure);
      });
    });
  };

  /** Logs the new user in, so that they don't have to enter everything again. */
  private async _onLoginClick(account: string, password: string): Promise<void> {
    const { clientId } = this.state;
    const loginInfo = await requestLogin({ type: 'email', account, password }, this.state);
    void CommonUtils._onSetAesAccountInfo(account, password);
    await saveLogin(loginInfo, 'email', clientId);
    this.navigation.navigate('Home', { clientId });
  }

  /** Starts the wait before another code can be requested. */
  private _onStartCountDown(): void {
    const codeSentAt = performance.now();
    this.setState({ isCountDown: true });
    // Don't just count the seconds, because an iPhone may pause the timers while the user reads the mail in another
    // app.
    this.cancelCountDownTimer = this.runEvery(SECOND_MS, () => {
      const time = RESEND_DELAY_SECONDS - Math.round((performance.now() - codeSentAt) / SECOND_MS);
      if (time > 0) this.setState({ time });
      else this.resetCountDown();
    });
  }

  private resetCountDown(): void {
    this.cancelCountDownTimer();
    this.setState({ isCountDown: false, time: RESEND_DELAY_SECONDS });
  }
}
