import type { ScreenNavigation } from '../app/navigation/types';
import { tellFailure } from '../app/widgets/tellFailure';
import { CommonUtils } from '../cloud/CommonUtils';
import { codeOf } from '../cloud/http';
import type { AccountInfo } from '../cloud/loginInfo';
import { ConsoleLog } from '../platform/ConsoleLog';
import type { Clock } from '../platform/clock';
import { DataCache } from '../platform/DataCache';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { Iot } from '../platform/native/Iot';
import { ScreenModel } from '../platform/ScreenModel';
import { StorageUtils } from '../platform/StorageUtils';
import { LOGIN_TYPE } from '../platform/storageKeys';
import { type Credentials, forgetLoginType, type PhoneIdentity, requestLogin, storeLogin } from './session';

export { Device_Icon, LOGIN_TYPE, Product_Info } from '../platform/storageKeys';

const SPLASH_TIME = 1500;

const log = (message: string) => ConsoleLog._onConsoleLog('StartScreen', message);

/** The splash. It takes the user where they left off: into the app, or to the sign-in page. */
declare module '../app/navigation/types' {
  interface Routes {
    start: object;
  }
}

export class StartScreen extends ScreenModel<PhoneIdentity> {
  constructor(
    private readonly navigation: ScreenNavigation,
    clock?: Clock,
  ) {
    super({ clientId: '', phoneModel: '' }, clock);
  }

  override open(): void {
    log('the app starts');
    this.after(SPLASH_TIME, () => void this.begin());
  }

  private async begin(): Promise<void> {
    try {
      await this._onGetIMEI();
      await this._onGetSystemModel();
    } catch {
      this._pushToLoginScreen();
      return;
    }
    await DataCache.getInstance().loaded;
    await this._onSelectLoginMethod();
  }

  private async _onGetIMEI(): Promise<void> {
    this.setState({ clientId: await Iot.appManager.getIMEI() });
  }

  private async _onGetSystemModel(): Promise<void> {
    this.setState({ phoneModel: await Iot.appManager.getSystemModel() });
  }

  private async _onSelectLoginMethod(): Promise<void> {
    const type = await storedLoginType();
    const { timeStamp, third_token } = DataCache.getInstance().autoLoginCache;
    const isRecent = DateTimeChangeTool._onCheckAutoLoginTokenAvailable(timeStamp);
    log(`session of ${timeStamp}, recent: ${isRecent}`);

    if (type && isRecent) this._onAutoPushHome();
    else if (type === 'email') await this._onSenselessLogin();
    else if ((type === 'google' || type === 'apple') && third_token) {
      log(`silent login with ${type}`);
      await this.logIn({ type, third_token });
    } else this.giveUp();
  }

  private async _onSenselessLogin(): Promise<void> {
    const saved = await new Promise<AccountInfo | undefined>((resolve) =>
      CommonUtils._onGetAccountInfo(resolve, () => resolve(undefined)),
    );
    // An account that can't be read is handed on with empty texts.
    if (saved?.account && saved.password) await this.logIn({ type: 'email', ...saved });
    else this.giveUp();
  }

  private async logIn(credentials: Credentials): Promise<void> {
    try {
      const loginInfo = await requestLogin(credentials, this.state);
      await storeLogin(loginInfo, credentials.type, this.state.clientId);
      this._onAutoPushHome();
    } catch (error) {
      log(`the silent login failed: ${error}`);
      if (codeOf(error) === undefined) tellFailure(error);
      this._pushToLoginScreen();
    }
  }

  private giveUp(): void {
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

function storedLoginType(): Promise<string | undefined> {
  return new Promise((resolve) =>
    StorageUtils.getInstance()._load<string>(LOGIN_TYPE, resolve, () => resolve(undefined)),
  );
}
