import { Keyboard } from 'react-native';
import type { ScreenNavigation } from '../app/navigation/types';
import { showError } from '../app/widgets/showError';
import { toastShort } from '../app/widgets/toast';
import type { PhoneIdentity } from '../cloud/requestLogin';
import UrlUtils from '../cloud/UrlUtils';
import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { ConsoleLog } from '../platform/ConsoleLog';
import type { Clock } from '../platform/clock';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { ScreenModel } from '../platform/ScreenModel';
import { ruleEmail } from './inputRules';

export interface AccountFormState extends PhoneIdentity {
  account: string;
  isCheckProtocol: boolean;
  loading: boolean;
  /** What the waiting user reads. */
  loadingContent: string;
}

/** Where the two legal pages are, as the screen before knows it. */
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

/** Each thing that can be wrong with an input, in the order in which the user is told. */
export type InputChecks = readonly (readonly [isWrong: boolean, message: TranslationKey])[];

export const isEmail = (text: string) => ruleEmail.test(text);

/** What the forms of the account screens have in common. */
export abstract class AccountForm<State extends AccountFormState> extends ScreenModel<State> {
  readonly privacyUrl: string;
  readonly serviceUrl: string;
  /** By which the log tells the screens apart. */
  protected abstract readonly tag: string;

  constructor(
    protected readonly navigation: ScreenNavigation<LegalUrls>,
    initialState: Omit<State, keyof AccountFormState>,
    clock?: Clock,
  ) {
    const commonState: AccountFormState = {
      account: '',
      clientId: '',
      phoneModel: '',
      isCheckProtocol: DataCache.getInstance().appInfoCache.agreeProtocolOnce,
      loading: false,
      loadingContent: '',
    };
    super({ ...commonState, ...initialState } as State, clock);
    this.privacyUrl = navigation.getParam('privacyUrl', UrlUtils._getPrivacyStatementUrl());
    this.serviceUrl = navigation.getParam('serviceUrl', UrlUtils._getTermsUrl());
  }

  override onMount(): void {
    const focusListener = this.navigation.addListener('didFocus', () => this._onScreenFocus());
    this.addCleanup(() => focusListener.remove());
  }

  _onAccountChanged = (text: string): void => {
    this.updateState({ account: text.trim() });
  };

  _onPrivacyStatementClick = (): void => this.openWebPage(1, this.privacyUrl, 'privacyStatement');
  _onUserAgreementClick = (): void => this.openWebPage(2, this.serviceUrl, 'userAgreement');

  _onCheckProtocol = (): void => {
    this.saveAgreement();
    this.updateState({ isCheckProtocol: !this.state.isCheckProtocol });
  };

  protected saveAgreement(): void {
    DataCache.getInstance().AgreeProtocolPsdOnce();
  }

  protected openWebPage(type: number, url: string, title?: TranslationKey): void {
    this.navigation.navigate('service', { type, url, title: title && Strings(title) });
  }

  protected _onScreenFocus(): void {
    void this._onGetIMEI();
    void this._onGetSystemModel();
  }

  protected async _onGetIMEI(): Promise<void> {
    try {
      this.updateState({ clientId: await Iot.appManager.getIMEI() });
    } catch {
      this.onMissingPhoneId();
    }
  }

  protected onMissingPhoneId(): void {
    if (!this.isUnmounted) toastShort(Strings('getFail_IMEI'));
  }

  protected async _onGetSystemModel(): Promise<void> {
    const phoneModel = await Iot.appManager.getSystemModel().catch(() => undefined);
    if (phoneModel !== undefined) this.updateState({ phoneModel });
  }

  /** Whether everything is as it should be. Otherwise the user learns of the first fault. */
  protected validate(checks: InputChecks): boolean {
    Keyboard.dismiss();
    const failedCheck = checks.find(([isWrong]) => isWrong);
    if (failedCheck) toastShort(Strings(failedCheck[1]));
    return !failedCheck;
  }

  /** Keeps the user waiting for a task. However it fails, they are told why and can go on. */
  protected async runWithLoading(loadingText: TranslationKey, task: () => Promise<void>): Promise<void> {
    if (this.state.loading) return;
    // The waiting card puts its own dots behind the text.
    this.updateState({ loading: true, loadingContent: Strings(loadingText).replace(/[.…]+$/, '') });
    try {
      // Whoever is faster than the phone's answer waits for it: the cloud serves no unknown phone.
      if (!this.state.clientId) await this._onGetIMEI();
      await task();
      this.updateState({ loading: false });
    } catch (error) {
      this.log(`failed: ${error}`);
      this.updateState({ loading: false });
      if (!this.isUnmounted) showError(error);
    }
  }

  protected log(message: string): void {
    ConsoleLog._onConsoleLog(this.tag, message);
  }

  protected updateState(state: Partial<AccountFormState>): void {
    this.setState(state as Partial<State>);
  }
}
