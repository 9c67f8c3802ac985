import { Keyboard } from 'react-native';
import type { ScreenNavigation } from '../app/navigation/types';
import { showError } from '../app/widgets/showError';
import { toastShort } from '../app/widgets/toast';
import type { PhoneIdentity } from '../cloud/requestLogin';
import UrlUtils from '../cloud/UrlUtils';
import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { ScreenModel } from '../platform/ScreenModel';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { ruleEmail } from './inputRules';

export interface AccountFormState extends PhoneIdentity {
  /** The email address. */
  account: string;
  /** Whether the user has accepted the agreement. */
  isCheckProtocol: boolean;
  loading: boolean;
  /** The text of the loading overlay. */
  loadingContent: string;
}

/** URLs of the privacy statement and the user agreement, passed on by the previous screen. */
export interface LegalUrls {
  privacyUrl?: string;
  serviceUrl?: string;
}

declare module '../app/navigation/types' {
  interface Routes {
    Login: LegalUrls;
    register: LegalUrls;
    forgotPsd: LegalUrls;
  }
}

/** Conditions under which an input is rejected, with their messages. The first one that is true is shown. */
export type InputChecks = readonly (readonly [isInvalid: boolean, message: TranslationKey])[];

export const isEmail = (text: string) => ruleEmail.test(text);

/** Base class for the forms to log in, to register and to reset the password. */
export abstract class AccountForm<State extends AccountFormState> extends ScreenModel<State> {
  readonly privacyUrl: string;
  readonly serviceUrl: string;
  /** Name of the screen in the log. */
  protected abstract readonly logTag: string;

  constructor(
    protected readonly navigation: ScreenNavigation<LegalUrls>,
    initialState: Omit<State, keyof AccountFormState>,
  ) {
    const initialCommonState: AccountFormState = {
      account: '',
      clientId: '',
      phoneModel: '',
      isCheckProtocol: DataCache.getInstance().appInfoCache.agreeProtocolOnce,
      loading: false,
      loadingContent: '',
    };
    super({ ...initialCommonState, ...initialState } as State);
    this.privacyUrl = navigation.getParam('privacyUrl', UrlUtils._getPrivacyStatementUrl());
    this.serviceUrl = navigation.getParam('serviceUrl', UrlUtils._getTermsUrl());
  }

  override onMount(): void {
    const focusListener = this.navigation.addListener('didFocus', () => this._onScreenFocus());
    this.addCleanup(() => focusListener.remove());
  }

  /** Updates the email address in the form. */
  _onAccountChanged = (text: string): void => {
    this.setCommonState({ account: text.trim() });
  };

  /** Opens the privacy statement. */
  _onPrivacyStatementClick = (): void => this.openWebPage(1, this.privacyUrl, 'privacyStatement');
  /** Opens the user agreement. */
  _onUserAgreementClick = (): void => this.openWebPage(2, this.serviceUrl, 'userAgreement');

  /** Called when the user ticks or clears the checkbox of the agreement. */
  _onCheckProtocol = (): void => {
    this.saveAgreement();
    this.setCommonState({ isCheckProtocol: !this.state.isCheckProtocol });
  };

  protected saveAgreement(): void {
    DataCache.getInstance().AgreeProtocolPsdOnce();
  }

  protected openWebPage(type: number, url: string, titleKey?: TranslationKey): void {
    this.navigation.navigate('service', { type, url, title: titleKey && Strings(titleKey) });
  }

  /** Called each time the screen gets the focus. Loads the data that identifies the phone. */
  protected _onScreenFocus(): void {
    void this._onGetIMEI();
    void this._onGetSystemModel();
  }

  /** Loads the phone's ID. The cloud accepts no request without it. */
  protected async _onGetIMEI(): Promise<void> {
    try {
      this.setCommonState({ clientId: await withTimeout(DEFAULT_TIMEOUT_MS, Iot.appManager.getIMEI()) });
    } catch {
      this.onMissingPhoneId();
    }
  }

  protected onMissingPhoneId(): void {
    if (!this.isUnmounted) toastShort(Strings('getFail_IMEI'));
  }

  /** Loads the name of the phone model. */
  protected async _onGetSystemModel(): Promise<void> {
    const phoneModel = await Iot.appManager.getSystemModel().catch(() => undefined);
    if (phoneModel !== undefined) this.setCommonState({ phoneModel });
  }

  /** Returns whether the input is valid. If it isn't, shows the message of the first failed check. */
  protected validate(checks: InputChecks): boolean {
    Keyboard.dismiss();
    const failedCheck = checks.find(([isInvalid]) => isInvalid);
    if (failedCheck) toastShort(Strings(failedCheck[1]));
    return !failedCheck;
  }

  /** Shows the loading overlay while the task is running. If the task fails, hides the overlay and shows the error. */
  protected async runWithLoading(loadingTextKey: TranslationKey, task: () => Promise<void>): Promise<void> {
    if (this.state.loading) return;
    // The overlay adds animated dots, so the dots at the end of the text are removed.
    this.setCommonState({ loading: true, loadingContent: Strings(loadingTextKey).replace(/[.…]+$/, '') });
    try {
      // The user may submit the form before the phone's ID has been loaded. The cloud rejects requests without it.
      if (!this.state.clientId) await this._onGetIMEI();
      await task();
      this.setCommonState({ loading: false });
    } catch (error) {
      this.log(`failed: ${error}`);
      this.setCommonState({ loading: false });
      if (!this.isUnmounted) showError(error);
    }
  }

  protected log(message: string): void {
    ConsoleLog._onConsoleLog(this.logTag, message);
  }

  protected setCommonState(changes: Partial<AccountFormState>): void {
    this.setState(changes as Partial<State>);
  }
}
