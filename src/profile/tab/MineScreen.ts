import { refreshSession } from '../../app/navigation/refreshSession';
import { minimizeAppOnBackKey } from '../../app/navigation/screenBackKey';
import type { ScreenNavigation } from '../../app/navigation/types';
import { openUrl } from '../../app/widgets/openUrl';
import { CommonUtils } from '../../cloud/CommonUtils';
import { callCloudAs, requireValue } from '../../cloud/callCloud';
import type { LoginInfo, UserVO } from '../../cloud/loginInfo';
import { loadLoginInfo } from '../../cloud/storedLoginInfo';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence, ConnectState } from '../../device/ConnectDevicePresence';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { buildSettings } from '../../platform/buildSettings';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { APP_DAILY_TARGET_KEY, DataCache } from '../../platform/DataCache';
import { FileStore } from '../../platform/FileStore';
import { decryptValue } from '../../platform/fieldCipher';
import { getAppLogFolder } from '../../platform/logFolders';
import { Iot } from '../../platform/native/Iot';
import { onReturnToApp } from '../../platform/onReturnToApp';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';
import { checkBatteryExemption } from '../appSettings/batteryExemption';
import type { DailyTargetRow } from '../goals/goalRows';
import { _onSettingEmail } from '../person/maskEmail';
import type { UserBasicInfo } from '../person/personalProfile';
import { updateStoredUser } from '../person/updateStoredUser';
import { QuickTapCounter } from './QuickTapCounter';
import { sendGoals, sendProfile } from './sendToWatch';
import { _onCompareVersion, _onRequestAppstoreVersion } from './storeVersion';

declare module '../../app/navigation/types' {
  interface Routes {
    mineScreen: object;
  }
}

interface MineState {
  headImage: string;
  nickName: string;
  /** The masked email address. */
  email: string;
  version: string;
  /** The version in the app store, if it is newer than this one. */
  newVersion: string | undefined;
  /** Whether the row for uploading logs is hidden. */
  isHiddenLog: boolean;
  /** Names of the log files while an iPhone offers them for export. */
  logFileNames: readonly string[] | undefined;
}

/** The profile tab. It leads to the user's profile and goals, the app's settings, and help. */
export class MineScreen extends ScreenModel<MineState> {
  private loginInfo: LoginInfo | undefined;
  /** MAC address of the connected watch, or empty. */
  private mineConnectingMac = '';
  private readonly tapCounter = new QuickTapCounter();

  constructor(private readonly navigation: ScreenNavigation) {
    super({
      headImage: '',
      nickName: '',
      email: '',
      version: '',
      newVersion: undefined,
      isHiddenLog: true,
      logFileNames: undefined,
    });
  }

  override onMount(): void {
    const focusSubscription = this.navigation.addListener('didFocus', () => this._onScreenFocus());
    const blurSubscription = this.navigation.addListener('didBlur', () => this._onScreenBlur());
    const backKeySubscription = minimizeAppOnBackKey(this.navigation);
    for (const subscription of [focusSubscription, blurSubscription, backKeySubscription])
      this.addCleanup(() => subscription.remove());
    onReturnToApp(this, () => {
      if (phone.os === 'android') void checkBatteryExemption();
    });
    this.listen('didBecomeActive', () => this._checkLocationPermission());
    this.trackConnectedWatch();
    void this._onGetUserInfo();
    void this.checkForAppUpdate();
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('MineScreen', message);
  }

  // Session and phone

  /** Checks permissions and the session whenever the tab is shown. */
  private _onScreenFocus(): void {
    if (phone.os === 'android') void checkBatteryExemption();
    this._checkLocationPermission();
    refreshSession(this.navigation);
    void CommonUtils._uploadDeviceMsg();
  }

  private _onScreenBlur(): void {
    this.setState({ isHiddenLog: true });
  }

  /**
   * Requests access to the location at all times, because an iPhone lets the app run in the background only with this
   * permission.
   */
  private _checkLocationPermission(): void {
    if (phone.os === 'ios') systemServices.requestPermissions(['LOCATION_ALWAYS']).catch(() => {});
  }

  // User

  /** Shows the user from the stored login, then loads the current name from the cloud. */
  private async _onGetUserInfo(): Promise<void> {
    const loginInfo = await loadLoginInfo().catch(() => undefined);
    this.loginInfo = loginInfo;
    if (!loginInfo?.userVO.email) return;
    const { userId, email, headUrl, nickName } = loginInfo.userVO;
    const decryptedEmail = (await decryptValue(email)) ?? '';
    this.setState({ headImage: headUrl, nickName, email: _onSettingEmail(decryptedEmail) });
    await this.refreshNickName(String(userId));
  }

  /**
   * Loads the name, because it may have been changed on another phone. The request also detects early if the cloud has
   * ended the session.
   */
  private async refreshNickName(userId: string): Promise<void> {
    const session = getCurrentSession();
    try {
      const { _onQueryUserNewInfoData } = new VmWatchFetchAccess();
      const nickName = await session.taskQueue.read('profile', async () => {
        const profile = await callCloudAs(session, _onQueryUserNewInfoData, { userId }, requireValue);
        return decryptValue(profile.nickName);
      });
      if (!nickName) return;
      this.updateUser({ nickName });
      await updateStoredUser(session, { nickName });
    } catch (failure) {
      this.log(`loading the name failed: ${failure}`);
    }
  }

  /** Called by the profile screen. Shows the user's new data and sends it to the watch. */
  private readonly _onChangeUserInfoCallback = (profile: UserBasicInfo): void => {
    const { headUrl, name: nickName = '', account } = profile;
    this.updateUser({ headUrl, nickName });
    if (account) this.setState({ email: account });
    void sendProfile(profile);
  };

  /** Shows a new name or picture, here and when the user opens the profile screen again. */
  private updateUser(changedFields: Partial<UserVO>): void {
    if (!this.loginInfo) return;
    const userVO = { ...this.loginInfo.userVO, ...changedFields };
    this.loginInfo = { ...this.loginInfo, userVO };
    this.setState({ headImage: userVO.headUrl, nickName: userVO.nickName });
  }

  /** Called by the goals screen. Sends the goals to the watch. */
  private readonly _onChangeTargetCallback = (goals: readonly DailyTargetRow[]): void =>
    void sendGoals(goals);

  // Watch

  private trackConnectedWatch(): void {
    const { connectState, currentMac } = ConnectDevicePresence.getInstance();
    if (connectState === ConnectState.connected) this.onWatchConnected(currentMac);
    this.listen('ConnectPresenceEvent', ({ category, event }) => {
      if (category !== 'deviceConnectState') return;
      if (event.deviceState === ConnectState.disConnect) this.mineConnectingMac = '';
      if (event.deviceState === ConnectState.connected && event.mac) this.onWatchConnected(event.mac);
    });
  }

  private onWatchConnected(mac: string): void {
    this.mineConnectingMac = mac.toLowerCase();
    DataCache.getInstance().loadDailyTargetCache(APP_DAILY_TARGET_KEY + this.mineConnectingMac);
  }

  // Version

  private async checkForAppUpdate(): Promise<void> {
    const version = await Iot.appManager.getVersion().catch(() => '');
    this.setState({ version });
    _onRequestAppstoreVersion((storeVersion) => {
      if (_onCompareVersion(storeVersion, version)) this.setState({ newVersion: storeVersion });
    });
  }

  // Taps

  /** Called for taps outside of all controls. Ten quick taps show the row for uploading logs. */
  readonly onBackgroundTap = (): void => {
    if (this.tapCounter.addTap(this.clock.now())) this.setState({ isHiddenLog: false });
  };

  readonly openUserInfo = (): void => {
    const { loginInfo, _onChangeUserInfoCallback: onChangeUserInfoCallback } = this;
    if (loginInfo) this.navigation.navigate('userInfoScren', { loginInfo, onChangeUserInfoCallback });
  };

  readonly openSettings = (): void => this.navigation.navigate('setting', { loginInfo: this.loginInfo });

  readonly openDailyTargets = async (): Promise<void> => {
    if (!(await checkWatchConnection())) return;
    const { loginInfo, mineConnectingMac, _onChangeTargetCallback: onChangeTargetCallback } = this;
    const { pid } = ConnectDevicePresence.getInstance();
    this.navigation.navigate('dailyTarget', { pid, loginInfo, mineConnectingMac, onChangeTargetCallback });
  };

  readonly openLogUpload = (): void => {
    this.setState({ isHiddenLog: true });
    this.navigation.navigate('uploadScreen', { loginInfo: this.loginInfo, mac: this.mineConnectingMac });
  };

  readonly openArticles = (): void =>
    this.navigation.navigate('faqDeviceTypeScreen', { loginInfo: this.loginInfo });

  readonly openFeedback = (): void =>
    this.navigation.navigate('userFeedbackScreen', { loginInfo: this.loginInfo });

  readonly openPermissions = (): void =>
    this.navigation.navigate('permissionListScreen', { mac: this.mineConnectingMac });

  readonly showLogFiles = async (): Promise<void> => {
    if (phone.os !== 'ios') return;
    this.setState({
      logFileNames: await getAppLogFolder()
        .then(FileStore.list)
        .catch(() => []),
    });
  };

  readonly exportLogFile = (fileName: string): void => {
    this.closeLogFiles();
    getAppLogFolder()
      .then((folder) => Iot.appManager.exportFile(`${folder}/${fileName}`))
      .catch(() => this.log(`exporting ${fileName} failed`));
  };

  readonly closeLogFiles = (): void => this.setState({ logFileNames: undefined });

  readonly openAppStore = (): void =>
    openUrl(phone.os === 'ios' ? buildSettings.appStorePage : buildSettings.playStorePage);

  readonly openContactPage = (): void => openUrl(buildSettings.contactPage);
}
