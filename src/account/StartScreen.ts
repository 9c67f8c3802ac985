import type { ScreenNavigation } from '../app/navigation/types';
import { showError } from '../app/widgets/showError';
import { isRejected } from '../cloud/http';
import { loadCredentials, loadLoginType } from '../cloud/loadCredentials';
import { type Credentials, forgetLoginType, type PhoneIdentity, requestLogin } from '../cloud/requestLogin';
import { isSameUser } from '../cloud/storedLoginInfo';
import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { Iot } from '../platform/native/Iot';
import { ScreenModel } from '../platform/ScreenModel';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { saveLogin } from './saveLogin';

export { Device_Icon, LOGIN_TYPE, Product_Info } from '../platform/storageKeys';

const SPLASH_DURATION_MS = 1500;

const log = (message: string) => ConsoleLog._onConsoleLog('StartScreen', message);

declare module '../app/navigation/types' {
  interface Routes {
    start: object;
  }
}

/**
 * Shows the splash screen. Then opens the home screen if the user is logged in or can be logged in automatically,
 * otherwise the login screen.
 */
export class StartScreen extends ScreenModel<PhoneIdentity> {
  constructor(private readonly navigation: ScreenNavigation) {
    super({ clientId: '', phoneModel: '' });
  }

  override onMount(): void {
    log('the app starts');
    this.runAfter(SPLASH_DURATION_MS, () => void this.logInOrOpenLoginScreen());
  }

  private async logInOrOpenLoginScreen(): Promise<void> {
    try {
      await withTimeout(DEFAULT_TIMEOUT_MS, this._onGetIMEI());
      await withTimeout(DEFAULT_TIMEOUT_MS, this._onGetSystemModel());
    } catch {
      this._pushToLoginScreen();
      return;
    }
    await DataCache.getInstance().whenLoaded;
    await this._onSelectLoginMethod().catch((error) => {
      log(`the automatic login failed: ${error}`);
      if (!isRejected(error)) showError(error);
      this._pushToLoginScreen();
    });
  }

  /** Loads the phone's ID. */
  private async _onGetIMEI(): Promise<void> {
    this.setState({ clientId: await Iot.appManager.getIMEI() });
  }

  /** Loads the name of the phone model. */
  private async _onGetSystemModel(): Promise<void> {
    this.setState({ phoneModel: await Iot.appManager.getSystemModel() });
  }

  /**
   * Opens the home screen if the tokens are valid. Otherwise logs in automatically, or opens the login screen if no
   * login is saved.
   */
  private async _onSelectLoginMethod(): Promise<void> {
    const loginType = await loadLoginType();
    const { timeStamp, clientId } = DataCache.getInstance().autoLoginCache;
    // A new iPhone gets the tokens of the previous one from its backup. The cloud would soon end their session.
    const isSamePhone = !clientId || !this.state.clientId || clientId === this.state.clientId;
    const areTokensValid = isSamePhone && DateTimeChangeTool._onCheckAutoLoginTokenAvailable(timeStamp);
    log(`login type: ${loginType}, time of the tokens: ${timeStamp}, valid: ${areTokensValid}`);
    if (loginType && areTokensValid) return this._onAutoPushHome();
    const credentials = await loadCredentials();
    if (credentials) await this.logIn(credentials);
    else this.cancelAutomaticLogin();
  }

  private async logIn(credentials: Credentials): Promise<void> {
    const loginInfo = await requestLogin(credentials, this.state);
    // If the last account couldn't be saved, the stored credentials are still those of a previous user.
    if (!(await isSameUser(loginInfo))) return this.cancelAutomaticLogin();
    await saveLogin(loginInfo, credentials.type, this.state.clientId);
    this._onAutoPushHome();
  }

  private cancelAutomaticLogin(): void {
    forgetLoginType();
    this._pushToLoginScreen();
  }

  private _onAutoPushHome(): void {
    this.navigation.navigate('Home', { clientId: this.state.clientId });
  }

  private _pushToLoginScreen(): void {
    this.navigation.navigate('Login');
  }
}
