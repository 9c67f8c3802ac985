/*
 * Handles the actions of the settings screen: it changes the time format, opens other pages and
 * logs the user out. The state holds only what is temporary, namely a time format being saved and
 * the open confirmation dialog. The logout depends on its order: it reads the credentials, starts
 * the requests that need the old login, ends the session and then opens the login. None of these
 * requests can delay or stop it.
 */
import { openLogin } from '../../app/navigation/refreshSession';
import type { ScreenNavigation } from '../../app/navigation/types';
import { openUrl } from '../../app/widgets/openUrl';
import { endSession } from '../../cloud/endSession';
import type { LoginInfo } from '../../cloud/loginInfo';
import UrlUtils from '../../cloud/UrlUtils';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { Strings } from '../../i18n/lookup';
import { buildSettings } from '../../platform/buildSettings';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { DataCache } from '../../platform/DataCache';
import { _onSignOut } from '../../platform/externalSignIn';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { HourTimeUnit } from '../../platform/units';
import { saveUnits } from './saveUnits';

export interface SettingParams {
  loginInfo?: LoginInfo;
}

declare module '../../app/navigation/types' {
  interface Routes {
    setting: SettingParams;
  }
}

interface SettingState {
  /** The time format that is being saved. */
  pendingTimeFormat: HourTimeUnit | undefined;
  /** Whether the confirmation dialog for the logout is open. */
  showExistModal: boolean;
}

/** The app's settings and legal pages, and the buttons to log out and to delete the account. */
export class SettingScreen extends ScreenModel<SettingState> {
  constructor(private readonly navigation: ScreenNavigation<SettingParams>) {
    super({ pendingTimeFormat: undefined, showExistModal: false });
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('SettingScreen', message);
  }

  readonly changeTimeFormat = async (uses24Hours: boolean): Promise<void> => {
    const hourTimeUnit = uses24Hours ? HourTimeUnit.HourTime24 : HourTimeUnit.HourTime12;
    // Set before saving, so that the view shows the new format and the loading indicator right
    // away. Once it is cleared, the view goes back to the stored units, which `saveUnits` should
    // have updated by then.
    this.setState({ pendingTimeFormat: hourTimeUnit });
    await saveUnits(this.navigation.params.loginInfo, { hourTimeUnit });
    this.setState({ pendingTimeFormat: undefined });
  };

  // Other screens

  readonly openAgreement = (): void =>
    this.navigation.navigate('service', {
      type: 2,
      url: UrlUtils._getTermsUrl(),
      title: Strings('userAgreement'),
    });

  readonly openPrivacyStatement = (): void =>
    this.navigation.navigate('service', {
      type: 2,
      url: UrlUtils._getPrivacyStatementUrl(),
      title: Strings('privacyStatement'),
    });

  /**
   * Unlike the agreement and the privacy statement, this page gets no `url`, only its type and
   * title.
   */
  readonly openLicences = (): void =>
    this.navigation.navigate('service', { type: 3, title: Strings('open_source_licenses') });

  /** Opens the web page where users delete their account. The app can't delete it itself. */
  readonly openAccountDeletion = (): void => {
    this.log('the user opened the page for deleting the account');
    openUrl(buildSettings.accountDeletionPage);
  };

  // Logging out

  readonly openLogoutDialog = (): void => {
    this.log('asked the user to confirm signing out');
    this.setState({ showExistModal: true });
  };
  readonly closeLogoutDialog = (): void => this.setState({ showExistModal: false });

  /** Logs the user out. Informs the cloud, but doesn't wait for its response. */
  readonly logOut = (): void => {
    this.closeLogoutDialog();
    // Has to come before `endSession`, which clears the token in this cache. The local copies keep
    // the old values for the request.
    const { clientId, jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
    new VmWatchFetchAccess()._onUserLogOut({ clientId, jwtToken, vmtoken });
    // The calls for the push connection and the Google account run on in the background. Their
    // failures are only logged, so the user is logged out even without a network.
    Iot.mqttManager.disConnectMqtt().catch(() => this.log('closing the push connection failed'));
    _onSignOut().then(
      (wasSignedIn) => this.log(`signed in with Google: ${wasSignedIn}`),
      () => this.log('signing out of the Google account failed'),
    );
    // `forgetLoginType` also removes the saved login type, which the next start would otherwise
    // use to log in again.
    endSession({ forgetLoginType: true });
    this.log('signed out, and disconnected the watches');
    // Comes last, so that the login opens when the old session has already ended.
    openLogin(this.navigation);
  };
}
