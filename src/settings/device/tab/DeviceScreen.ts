/*
 * Holds the state and services behind the device tab and ties them to the tab's life. One service
 * is created for each concern, and the model passes itself to them both as the shared state and as
 * the way to reach the other services. Mounting loads the stored login, asks for the first list
 * and registers the listeners. From then on focus, blur, the back key and a pull on the tab start
 * the work, which is mostly handed on to the services.
 */
import { refreshSession } from '../../../app/navigation/refreshSession';
import type { ScreenNavigation } from '../../../app/navigation/types';
import { WatchSearch } from '../../../binding/search/WatchSearch';
import { CommonUtils } from '../../../cloud/CommonUtils';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { isLoginInfo } from '../../../cloud/storedLoginInfo';
import { onBackKey } from '../../../platform/backKey';
import { Router } from '../../../platform/native/Router';
import { StorageUtils } from '../../../platform/StorageUtils';
import { USER_INFO } from '../../../platform/storageKeys';
import { AccountWatches } from './AccountWatches';
import { AddedWatchHandler } from './AddedWatchHandler';
import { ConnectionEventHandler } from './ConnectionEventHandler';
import { DeviceScreenBase, type DeviceTabParams } from './DeviceScreenBase';
import type { DeviceTabServices } from './DeviceTabServices';
import { SettingsList } from './SettingsList';
import { WatchConnector } from './WatchConnector';
import { WatchInfo } from './WatchInfo';
import { WatchRemoval } from './WatchRemoval';

export { NOTICE_GUIDE } from '../../../platform/storageKeys';

/** The device tab. Shows one of the account's watches, and everything that the user can do with it. */
export class DeviceScreen extends DeviceScreenBase implements DeviceTabServices {
  readonly watchInfo = new WatchInfo(this);
  readonly watches = new AccountWatches(this, this);
  readonly connector = new WatchConnector(this, this);
  readonly removal = new WatchRemoval(this, this);
  readonly settings = new SettingsList(this, this);
  readonly search = new WatchSearch(this);
  private readonly addedWatchHandler = new AddedWatchHandler(this, this);
  private readonly connectionEventHandler: ConnectionEventHandler;

  constructor(navigation: ScreenNavigation<DeviceTabParams>, scrollToTop: () => void) {
    super(navigation);
    // Created here and not in a field initializer, because an initializer can't see the
    // constructor's `scrollToTop` parameter.
    this.connectionEventHandler = new ConnectionEventHandler(this, this, scrollToTop);
  }

  override onMount(): void {
    this.loadLoginInfo();
    this.watches._onGetFirstDeviceList();
    void this.settings._onGetAndroidMsgToggle();
    // The header is built outside this model, so it can reach the search only through the route
    // parameters. Without this call its add button does nothing.
    this.navigation.setParams({ addDevice: this.search.openSheet });
    this.connectionEventHandler.listen();
    this.addedWatchHandler.listen();
    this.watchInfo.listen();
    const focusSubscription = this.navigation.addListener('didFocus', () => this._onScreenFocus());
    const blurSubscription = this.navigation.addListener('didBlur', () => this._onScreenDidBlur());
    const backKeySubscription = onBackKey(() => this.handleBackButtonPressAndroid());
    for (const subscription of [focusSubscription, blurSubscription, backKeySubscription])
      this.addCleanup(() => subscription.remove());
  }

  private loadLoginInfo(): void {
    StorageUtils.getInstance()._load<LoginInfo | null>(
      USER_INFO,
      (loginInfo) => {
        // The answer arrives in a callback, possibly after the tab has gone, and the stored value
        // may be null or of another shape. In these cases `loginInfo` stays as it was.
        if (!isLoginInfo(loginInfo) || this.isUnmounted) return;
        this.loginInfo = loginInfo;
        this.presence._setLoginInfo(loginInfo);
      },
      (_, message) => this.log(`the login could not be loaded: ${message}`),
    );
  }

  private _onScreenFocus(): void {
    this.setState({ isFocused: true });
    // Coming back to the tab reloads the lists only if they are outdated, while the connection
    // state is asked for on every focus.
    if (this.watches.isListOutdated) {
      this.watches._onGetFirstDeviceList();
      this.watches._onRefreshDeviceLists(0, true);
    }
    void this.watches._onGetDeviceConnectState();
    refreshSession(this.navigation);
    void CommonUtils._uploadDeviceMsg();
  }

  private _onScreenDidBlur(): void {
    this.setState({ isFocused: false });
    this.search.closeSheetImmediately();
  }

  /** Called when the user pulls the tab down. */
  readonly refresh = (): void => {
    // The view passes this number to the strip of watch faces, so a step from 2 to 3, say, reaches
    // the strip as a changed prop even if the watch is the same.
    this.setState({ refreshCount: this.state.refreshCount + 1 });
    void this.watches._onGetDeviceConnectState();
    this.watches._onRefreshDeviceLists(1, true);
  };

  /** Opens the store with all watch faces for the shown watch. */
  readonly openWatchFaces = (onClose: () => void): void => {
    // `connectMac` and `pid` are getters, so this takes their values at the moment of the tap.
    // Without a login nothing opens, and `onClose` isn't called.
    const { navigation, connectMac: mac, pid, loginInfo } = this;
    if (!loginInfo) return;
    const userId = String(loginInfo.userVO.userId);
    navigation.navigate('dialScreen', { userId, mac, pid, loginInfo, callback: onClose });
  };

  /** Android: minimizes the app on the back key, even while the dialog about resetting the watch is open. */
  readonly handleBackButtonPressAndroid = (): boolean => {
    // This comes before the focus check, so an open reset dialog closes even when the key is
    // otherwise left alone.
    if (this.state.dialog === 'reset') this.setState({ dialog: undefined });
    if (!this.state.isFocused) return false;
    Router.launchHome();
    return true;
  };
}
