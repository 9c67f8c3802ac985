import { minimizeAppOnBackKey } from '../../app/navigation/ownBackKey';
import { refreshSession } from '../../app/navigation/refreshSession';
import type { ScreenNavigation } from '../../app/navigation/types';
import { CommonUtils } from '../../cloud/CommonUtils';
import { callCloudAs, requireValue } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { readProfile } from '../../cloud/profileQueue';
import { loadLoginInfo } from '../../cloud/storedLoginInfo';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence, ConnectState } from '../../device/ConnectDevicePresence';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { buildSettings } from '../../platform/buildSettings';
import { ConsoleLog } from '../../platform/ConsoleLog';
import type { Clock } from '../../platform/clock';
import { APP_DAILY_TARGET_KEY, DataCache } from '../../platform/DataCache';
import { FileStore } from '../../platform/FileStore';
import { decryptValue } from '../../platform/fieldCipher';
import { appLogFolder } from '../../platform/logFolders';
import { Iot } from '../../platform/native/Iot';
import { onReturnToApp } from '../../platform/onReturnToApp';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';
import { checkBatteryExemption } from '../appSettings/batteryExemption';
import type { DailyTargetRow } from '../goals/goalRows';
import { openPage } from '../openPage';
import { _onSettingEmail } from '../person/maskedEmail';
import type { UserBasicInfo } from '../person/personalProfile';
import { rememberUser } from '../person/rememberUser';
import { QuickTaps } from './QuickTaps';
import { _onCompareVersion, _onRequestAppstoreVersion } from './storeVersion';
import { sendGoals, sendProfile } from './toWatch';

declare module '../../app/navigation/types' {
  interface Routes {
    mineScreen: object;
  }
}

interface MineState {
  headImage: string;
  nickName: string;
  /** Masked. */
  email: string;
  version: string;
  /** The store's version, if it is newer. */
  newVersion: string | undefined;
  isHiddenLog: boolean;
  /** An iPhone's own logs, while they are offered for export. */
  localFiles: readonly string[] | undefined;
}

/** The profile tab: who the user is, and the way to everything about them and the app itself. */
export class MineScreen extends ScreenModel<MineState> {
  private loginInfo: LoginInfo | undefined;
  /** The connected watch, or empty. */
  private mineConnectingMac = '';
  private readonly taps = new QuickTaps();

  constructor(
    private readonly navigation: ScreenNavigation,
    clock?: Clock,
  ) {
    super(
      {
        headImage: '',
        nickName: '',
        email: '',
        version: '',
        newVersion: undefined,
        isHiddenLog: true,
        localFiles: undefined,
      },
      clock,
    );
  }

  override onMount(): void {
    const focus = this.navigation.addListener('didFocus', () => this._onScreenFocus());
    const blur = this.navigation.addListener('didBlur', () => this._onScreenBlur());
    const backKey = minimizeAppOnBackKey(this.navigation);
    for (const subscription of [focus, blur, backKey]) this.addCleanup(() => subscription.remove());
    onReturnToApp(this, () => {
      if (phone.kind === 'android') void checkBatteryExemption();
    });
    this.listen('didBecomeActive', () => this._checkLocationPermission());
    this.followWatch();
    void this._onGetUserInfo();
    void this.compareVersions();
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('MineScreen', message);
  }

  // The session and the phone

  private _onScreenFocus(): void {
    if (phone.kind === 'android') void checkBatteryExemption();
    this._checkLocationPermission();
    refreshSession(this.navigation);
    void CommonUtils._uploadDeviceMsg();
  }

  private _onScreenBlur(): void {
    this.setState({ isHiddenLog: true });
  }

  /** An iPhone lets the app live on in the background only with it. */
  private _checkLocationPermission(): void {
    if (phone.kind === 'ios') systemServices.requestPermissions(['LOCATION_ALWAYS']).catch(() => {});
  }

  // The user

  private async _onGetUserInfo(): Promise<void> {
    const loginInfo = await loadLoginInfo().catch(() => undefined);
    this.loginInfo = loginInfo;
    if (!loginInfo?.userVO.email) return;
    const { userId, email, headUrl, nickName } = loginInfo.userVO;
    const address = (await decryptValue(email)) ?? '';
    this.setState({ headImage: headUrl, nickName, email: _onSettingEmail(address) });
    await this.takeName(userId);
  }

  /** It may have been changed on another phone. The question also tells early when the cloud has ended the session. */
  private async takeName(userId: number): Promise<void> {
    const signIn = getCurrentSession();
    try {
      const nickName = await readProfile(signIn, async () => {
        const { _onQueryUserNewInfoData } = new VmWatchFetchAccess();
        return decryptValue(
          (await callCloudAs(signIn, _onQueryUserNewInfoData, { userId: String(userId) }, requireValue))
            .nickName,
        );
      });
      if (!nickName || !this.loginInfo) return;
      this.setState({ nickName });
      this.loginInfo = { ...this.loginInfo, userVO: { ...this.loginInfo.userVO, nickName } };
      await rememberUser(signIn, { nickName });
    } catch (failure) {
      this.log(`the name was not read: ${failure}`);
    }
  }

  private readonly _onChangeUserInfoCallback = (profile: UserBasicInfo): void => {
    const { headUrl, name = '', account, ...body } = profile;
    this.setState({ headImage: headUrl, nickName: name, email: account || this.state.email });
    if (this.loginInfo) {
      const userVO = { ...this.loginInfo.userVO, headUrl, nickName: name };
      this.loginInfo = { ...this.loginInfo, userVO };
    }
    void sendProfile(body);
  };

  private readonly _onChangeTargetCallback = (goals: readonly DailyTargetRow[]): void =>
    void sendGoals(goals);

  // The watch

  private followWatch(): void {
    const { connectState, currentMac } = ConnectDevicePresence.getInstance();
    if (connectState === ConnectState.connected) this.onConnected(currentMac);
    this.listen('ConnectPresenceEvent', ({ category, event }) => {
      if (category !== 'deviceConnectState') return;
      if (event.deviceState === ConnectState.disConnect) this.mineConnectingMac = '';
      if (event.deviceState === ConnectState.connected && event.mac) this.onConnected(event.mac);
    });
  }

  private onConnected(mac: string): void {
    this.mineConnectingMac = mac.toLowerCase();
    DataCache.getInstance().loadDailyTargetCache(APP_DAILY_TARGET_KEY + this.mineConnectingMac);
  }

  // The version

  private async compareVersions(): Promise<void> {
    const version = await Iot.appManager.getVersion().catch(() => '');
    this.setState({ version });
    _onRequestAppstoreVersion((storeVersion) => {
      if (_onCompareVersion(storeVersion, version)) this.setState({ newVersion: storeVersion });
    });
  }

  // Taps

  /** On nothing in particular: ten quick ones show the row that sends logs. */
  readonly tapBackground = (): void => {
    if (this.taps.tap(this.clock.now())) this.setState({ isHiddenLog: false });
  };

  readonly openUserInfo = (): void => {
    const { loginInfo, _onChangeUserInfoCallback: onChangeUserInfoCallback } = this;
    if (loginInfo) this.navigation.navigate('userInfoScren', { loginInfo, onChangeUserInfoCallback });
  };

  readonly openSettings = (): void => this.navigation.navigate('setting', { loginInfo: this.loginInfo });

  readonly openTargets = async (): Promise<void> => {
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
    if (phone.kind !== 'ios') return;
    this.setState({
      localFiles: await appLogFolder()
        .then(FileStore.list)
        .catch(() => []),
    });
  };

  readonly exportLogFile = (name: string): void => {
    this.closeLogFiles();
    appLogFolder()
      .then((folder) => Iot.appManager.exportFile(`${folder}/${name}`))
      .catch(() => this.log(`${name} was not exported`));
  };

  readonly closeLogFiles = (): void => this.setState({ localFiles: undefined });

  readonly openStore = (): void =>
    openPage(phone.kind === 'ios' ? buildSettings.appStorePage : buildSettings.playStorePage);

  readonly contact = (): void => openPage(buildSettings.contactPage);
}
