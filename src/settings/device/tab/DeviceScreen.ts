import { refreshSession } from '../../../app/navigation/refreshSession';
import type { ScreenNavigation } from '../../../app/navigation/types';
import { WatchSearch } from '../../../binding/search/WatchSearch';
import { CommonUtils } from '../../../cloud/CommonUtils';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { isLoginInfo } from '../../../cloud/storedLoginInfo';
import { onBackKey } from '../../../platform/backKey';
import type { Clock } from '../../../platform/clock';
import { Router } from '../../../platform/native/Router';
import { StorageUtils } from '../../../platform/StorageUtils';
import { USER_INFO } from '../../../platform/storageKeys';
import { BoundWatches } from './BoundWatches';
import { DeviceCore, type DeviceTabParams } from './DeviceCore';
import type { DeviceParts } from './DeviceParts';
import { NewWatch } from './NewWatch';
import { Reconnecting } from './Reconnecting';
import { SettingsList } from './SettingsList';
import { TabConnectionFollower } from './TabConnectionFollower';
import { Unbinding } from './Unbinding';
import { WatchFacts } from './WatchFacts';

export { NOTICE_GUIDE } from '../../../platform/storageKeys';

/** The device tab: the account's watches, and all that can be done with the one that it shows. */
export class DeviceScreen extends DeviceCore implements DeviceParts {
  readonly facts = new WatchFacts(this);
  readonly watches = new BoundWatches(this, this);
  readonly reconnecting = new Reconnecting(this, this);
  readonly unbinding = new Unbinding(this, this);
  readonly settings = new SettingsList(this, this);
  readonly search = new WatchSearch(this);
  private readonly newWatch = new NewWatch(this, this);
  private readonly follower: TabConnectionFollower;

  constructor(navigation: ScreenNavigation<DeviceTabParams>, scrollToTop: () => void, clock?: Clock) {
    super(navigation, clock);
    this.follower = new TabConnectionFollower(this, this, scrollToTop);
  }

  override onMount(): void {
    this.loadLogin();
    this.watches._onGetFirstDeviceList();
    void this.settings._onGetAndroidMsgToggle();
    this.navigation.setParams({ addDevice: this.search.show });
    this.follower.listen();
    this.newWatch.listen();
    this.facts.listen();
    const focus = this.navigation.addListener('didFocus', () => this._onScreenFocus());
    const blur = this.navigation.addListener('didBlur', () => this._onScreenDidBlur());
    const backKey = onBackKey(() => this.handleBackButtonPressAndroid());
    for (const subscription of [focus, blur, backKey]) this.addCleanup(() => subscription.remove());
  }

  private loadLogin(): void {
    StorageUtils.getInstance()._load<LoginInfo | null>(
      USER_INFO,
      (loginInfo) => {
        if (!isLoginInfo(loginInfo) || this.isUnmounted) return;
        this.loginInfo = loginInfo;
        this.presence._setLoginInfo(loginInfo);
      },
      (_, message) => this.log(`no login: ${message}`),
    );
  }

  private _onScreenFocus(): void {
    this.setState({ isInFront: true });
    if (this.watches.isOutdated) {
      this.watches._onGetFirstDeviceList();
      this.watches._onRefreshDeviceLists(0, true);
    }
    void this.watches._onGetDeviceConnectState();
    refreshSession(this.navigation);
    void CommonUtils._uploadDeviceMsg();
  }

  private _onScreenDidBlur(): void {
    this.setState({ isInFront: false });
    this.search.vanish();
  }

  /** The user pulls the tab down. */
  readonly refresh = (): void => {
    this.setState({ pulls: this.state.pulls + 1 });
    void this.watches._onGetDeviceConnectState();
    this.watches._onRefreshDeviceLists(1, true);
  };

  /** All faces that there are for the shown watch. */
  readonly openFaces = (callback: () => void): void => {
    const { navigation, connectMac: mac, pid, loginInfo } = this;
    if (!loginInfo) return;
    const userId = String(loginInfo.userVO.userId);
    navigation.navigate('dialScreen', { userId, mac, pid, loginInfo, callback });
  };

  /** Leaves the app running in the background, also from the question whether to reset the watch. */
  readonly handleBackButtonPressAndroid = (): boolean => {
    if (this.state.dialog === 'reset') this.setState({ dialog: undefined });
    if (!this.state.isInFront) return false;
    Router.launchHome();
    return true;
  };
}
