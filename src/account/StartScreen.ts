import type { ScreenNavigation } from '../app/navigation/types';
import { showError } from '../app/widgets/showError';
import { isRejected } from '../cloud/http';
import { loadCredentials, loadLoginType } from '../cloud/loadCredentials';
import { forgetLoginType, type PhoneIdentity, requestLogin } from '../cloud/requestLogin';
import { isSameUser } from '../cloud/storedLoginInfo';
import { ConsoleLog } from '../platform/ConsoleLog';
import type { Clock } from '../platform/clock';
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
  constructor(
    private readonly navigation: ScreenNavigation,
    clock?: Clock,
  ) {
    super({ clientId: '', phoneModel: '' }, clock);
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
   * Opens the home screen if the tokens are recent. Otherwise logs in automatically, or opens the login screen if no
   * login is saved.
   */
  private async _onSelectLoginMethod(): Promise<void> {
    const loginType = await loadLoginType();
    const { timeStamp } = DataCache.getInstance().autoLoginCache;
    const areTokensRecent = DateTimeChangeTool._onCheckAutoLoginTokenAvailable(timeStamp);
    log(`login type: ${loginType}, time of the tokens: ${timeStamp}, recent: ${areTokensRecent}`);
    if (loginType && areTokensRecent) {
      if (this.hasTokensOfOtherPhone()) await this.replaceTokens();
      this._onAutoPushHome();
      return;
    }
    if (await this.logInAutomatically()) {
      this._onAutoPushHome();
    } else {
      forgetLoginType();
      this._pushToLoginScreen();
    }
  }

  /** Whether the tokens were created for another ID. A new iPhone gets them from the backup of the previous one. */
  private hasTokensOfOtherPhone(): boolean {
    const { clientId } = DataCache.getInstance().autoLoginCache;
    return Boolean(clientId && this.state.clientId) && clientId !== this.state.clientId;
  }

  /**
   * Logs in to get tokens for this phone. Otherwise, the cloud would soon report that the user has logged in on another
   * phone. If this fails without a rejection, the old tokens stay, because it may be the same phone with a new ID.
   */
  private async replaceTokens(): Promise<void> {
    try {
      await this.logInAutomatically();
    } catch (error) {
      if (isRejected(error)) throw error;
      log(`the tokens of another phone could not be replaced: ${error}`);
    }
  }

  /** Returns false if no credentials are saved, or only those of a previous user. */
  private async logInAutomatically(): Promise<boolean> {
    const credentials = await loadCredentials();
    if (!credentials) return false;
    const loginInfo = await requestLogin(credentials, this.state);
    // If the last account couldn't be saved, the stored credentials are still those of a previous user.
    if (!(await isSameUser(loginInfo))) return false;
    await saveLogin(loginInfo, credentials.type, this.state.clientId);
    return true;
  }

  private _onAutoPushHome(): void {
    this.navigation.navigate('Home', { clientId: this.state.clientId });
  }

  private _pushToLoginScreen(): void {
    this.navigation.navigate('Login');
  }
}
