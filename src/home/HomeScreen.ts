import { AppState } from 'react-native';
import { minimizeAppOnBackKey } from '../app/navigation/screenBackKey';
import { TouchFilter } from '../app/widgets/TouchFilter';
import { WatchSearch } from '../binding/search/WatchSearch';
import { CommonUtils } from '../cloud/CommonUtils';
import { disconnectWatches } from '../cloud/endSession';
import type { LoginInfo } from '../cloud/loginInfo';
import { isLoginInfo } from '../cloud/storedLoginInfo';
import type { UserProfile } from '../cloud/userProfile';
import { waitForActivityEnd } from '../device/activities';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { getConnectedMacs } from '../device/presence/connectedWatches';
import { uploadPendingCycle } from '../health/cycle/cycleServices';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { onReturnToApp } from '../platform/onReturnToApp';
import { phone } from '../platform/phone';
import { StorageUtils } from '../platform/StorageUtils';
import { USER_INFO } from '../platform/storageKeys';
import { systemServices } from '../platform/systemServices';
import { NativeEventHandler } from './events/NativeEventHandler';
import { ProfileGuide } from './guide/ProfileGuide';
import { HomeClickHandler } from './HomeClickHandler';
import { HomeScreenBase } from './HomeScreenBase';
import type * as homeServices from './HomeServices';
import { _onRequestIosLocationPermissions, _storeMsgGoogle } from './permissions';
import { ProfileLoader } from './profile/ProfileLoader';
import { CardQueries } from './records/CardQueries';
import { CardRecords } from './records/CardRecords';
import { CardWatchSelector } from './records/CardWatchSelector';
import { HeartRateSync } from './records/HeartRateSync';
import { RecordSync } from './records/RecordSync';
import { WatchDataUpload } from './records/WatchDataUpload';
import { SessionMonitor } from './session/SessionMonitor';
import { BackgroundTasks } from './watch/BackgroundTasks';
import { ConnectionObserver } from './watch/ConnectionObserver';
import { CycleCardSync } from './watch/CycleCardSync';
import { FirmwareNotifier } from './watch/FirmwareNotifier';
import { NotificationAccess } from './watch/NotificationAccess';
import { TimeSync } from './watch/TimeSync';
import { WeatherSync } from './watch/WeatherSync';

export { isOpenLog } from '../cloud/http/requestLog';
export { USER_INFOS } from '../platform/storageKeys';

/** The session starts after this delay, so that it doesn't slow down the first rendering of the cards. */
const SESSION_START_DELAY_MS = 500;
const TOKEN_CHECK_DELAY_MS = 20_000;

/**
 * The home tab exists as long as the user is logged in, whichever screen is open. It starts everything that the session
 * needs, updates it whenever the user returns, and ends it.
 */
export class HomeScreen extends HomeScreenBase implements homeServices.HomeServices {
  // Services that use others get them from the second argument.
  readonly sessionMonitor = new SessionMonitor(this);
  readonly profileLoader = new ProfileLoader(this);
  readonly heartRateSync = new HeartRateSync(this);
  readonly cardRecords = new CardRecords(this);
  readonly recordSync = new RecordSync(this, this);
  readonly cardWatchSelector = new CardWatchSelector(this, this);
  readonly cardQueries = new CardQueries(this, this);
  readonly recordUploader = new WatchDataUpload();
  readonly connectionObserver = new ConnectionObserver(this, this);
  readonly watchSearch = new WatchSearch(this);
  readonly weatherSync = new WeatherSync(this);
  readonly cycleCardSync = new CycleCardSync(this);
  readonly timeSync = new TimeSync(this, this);
  readonly notificationAccess = new NotificationAccess(this);
  readonly firmwareNotifier = new FirmwareNotifier(this);
  readonly backgroundTasks = new BackgroundTasks(this);
  readonly profileGuide = new ProfileGuide(this, this);
  private readonly nativeEventHandler = new NativeEventHandler(this, this);
  private readonly clickHandler = new HomeClickHandler(this, this);

  private isConnectionStarted = false;

  readonly _onHomeClick = this.clickHandler._onHomeClick.bind(this.clickHandler);

  override onMount(): void {
    this.navigation.setParams({ homeAddDevice: () => this.openWatchSearch() });
    if (phone.os === 'ios') {
      Iot.appManager.initIosPermission(0).catch(() => {});
      void _onRequestIosLocationPermissions(this, () => this.weatherSync._getCurrentMotionPoint(true));
    }
    this.sessionMonitor._onAesAccountInfo();
    Iot.appManager.setScreenDisable(false).catch(() => {});
    this._initLister();
    this._initBaseInfo();
    this.weatherSync._getCurrentMotionPoint(true);
    void _storeMsgGoogle();
    this.runAfter(TOKEN_CHECK_DELAY_MS, () => this.sessionMonitor._isCheckToken());
    const { healthAuth } = DataCache.getInstance().healthProps;
    if (phone.os === 'android' && healthAuth) void this.backgroundTasks._onCheckRoom();
  }

  override onUnmount(): void {
    super.onUnmount();
    ConnectDevicePresence.getInstance()._connectPresenceRelease();
    Iot.mqttManager.disConnectMqtt().catch(() => {});
    if (phone.os !== 'ios') return;
    this.log('disConnectAllDevice');
    disconnectWatches();
  }

  /** Adds all listeners. */
  private _initLister(): void {
    const { navigation } = this;
    const focusSubscription = navigation.addListener('didFocus', () => this._onScreenFocus());
    const blurSubscription = navigation.addListener('didBlur', () => this._onScrenDidBlur());
    const backKeySubscription = minimizeAppOnBackKey(navigation);
    const presence = ConnectDevicePresence.getInstance();
    // The user may have left the app before the home tab opened.
    presence.isActive = AppState.currentState !== 'background';
    const appStateSubscription = AppState.addEventListener('change', (state) => {
      presence.isActive = state === 'active';
    });
    onReturnToApp(this, () => void this.onAppResume());
    this.listen('NewDay', () => this.requestWatchRecords());
    this.listen('UserChanged', (changedFields) => {
      if (this.loginInfo)
        this.loginInfo = { ...this.loginInfo, userVO: { ...this.loginInfo.userVO, ...changedFields } };
    });
    const networkSubscription = systemServices.onBackOnline(() => this.onBackOnline());
    for (const subscription of [
      focusSubscription,
      blurSubscription,
      backKeySubscription,
      appStateSubscription,
      networkSubscription,
    ]) {
      this.addCleanup(() => subscription.remove());
    }
    this.connectionObserver._devicePresenceLister();
    this.nativeEventHandler._onConnectEventEmitter();
    this.cycleCardSync._onWatchConfigChangeListener();
    this.notificationAccess.addListeners();
    this.backgroundTasks._initEpoPresence();
  }

  /** Loads the login info, which starts the session. */
  private _initBaseInfo(): void {
    StorageUtils.getInstance()._load<LoginInfo | null>(
      USER_INFO,
      (loginInfo) => {
        if (isLoginInfo(loginInfo)) this.onLoginInfoLoaded(loginInfo);
        else this.sessionMonitor.endSessionWithoutUser();
      },
      () => this.sessionMonitor.endSessionWithoutUser(),
    );
  }

  private onLoginInfoLoaded(loginInfo: LoginInfo): void {
    if (this.isUnmounted) return;
    this.loginInfo = loginInfo;
    const cache = DataCache.getInstance();
    cache.loadRecordsOfUser(loginInfo.userVO.userId);
    cache.loadUserMarkCycleRecords(loginInfo.userVO.userId);
    cache.loadAboutDeviceInfo();
    void this.uploadTimeZone();
    this.cardWatchSelector._getLastUploadDeviceId();
    // Show the cards of the user's last watch first, because it is usually the current one, too.
    const { deviceId, pid, userId } = cache.lastTimeDeviceInfo;
    const lastMac = userId === loginInfo.userVO.userId ? deviceId : '';
    if (lastMac) this.setState({ pid });
    this.runAfter(SESSION_START_DELAY_MS, () => this.startSession(lastMac));
  }

  private startSession(lastMac: string): void {
    void this.startSessionMonitoring();
    if (lastMac) this.cardQueries._onGetCardData(lastMac);
    void this.recordSync.uploadRecords();
    this.sessionMonitor._onCheckProductInfo();
    this.profileLoader._getGuideUserInfo(this.startConnection);
    this.backgroundTasks._onDownLoadEpoFile();
  }

  /** Connects the watch as soon as there is a profile. After a start without a network, that can take a while. */
  private readonly startConnection = (userInfo: Partial<UserProfile>) => {
    if (this.isConnectionStarted || !this.loginInfo) return;
    this.isConnectionStarted = true;
    ConnectDevicePresence.getInstance().initConnectPrescnce(this.loginInfo, userInfo, this.languageId);
    this.cardWatchSelector._onCheckIsRefreshCardData(true);
  };

  private async uploadTimeZone(): Promise<void> {
    const timeZone = await Iot.appManager.getTimeZone().catch(() => undefined);
    if (timeZone === undefined || this.isUnmounted) return;
    const { timeZoneString } = DataCache.getInstance().timeZones;
    this.log(`current timezone:${timeZone} cache timezone:${timeZoneString}`);
    void this.timeSync._onSetTimeZone(timeZone);
  }

  /**
   * Checks whether the user is still logged in on this phone, and opens the push connection, through which the cloud
   * reports a later login on another phone.
   */
  private async startSessionMonitoring(): Promise<void> {
    if (!(await this._onGetIMEI())) return;
    const cache = DataCache.getInstance();
    cache.saveAutoLoginInfo(cache.autoLoginCache);
    this.sessionMonitor._onCheckClientIdIsNew();
    this.sessionMonitor._onMqttInit();
  }

  /** Loads the phone's ID. Returns false if that fails. */
  private async _onGetIMEI(): Promise<boolean> {
    try {
      const clientId = await Iot.appManager.getIMEI();
      if (this.isUnmounted) return false;
      DataCache.getInstance().autoLoginCache.clientId = clientId;
      this.setState({ clientId });
      return true;
    } catch {
      this.log("the phone's ID could not be loaded");
      return false;
    }
  }

  /** Updates everything when the home tab gets the focus. */
  private _onScreenFocus(): void {
    this.log(`_onScreenFocus ${new Date(this.clock.now()).toISOString()}`);
    void this._onGetIMEI();
    if (!this.loginInfo) return;
    this.homeFlag = true;
    void this.connectionObserver._onGetDeviceConnectState();
    this.requestWatchRecords();
    this.sessionMonitor._isCheckToken();
    this.weatherSync._getCurrentMotionPoint(false);
    this.profileLoader._getGuideUserInfo(this.startConnection);
    void CommonUtils._uploadDeviceMsg();
  }

  private requestWatchRecords(): void {
    this.recordSync._onLoadMoreBleData();
    void this.cardWatchSelector._onGetAllConnectDevice();
  }

  /** Repeats what failed without a network. */
  private onBackOnline(): void {
    if (!this.loginInfo) return;
    void this.recordSync.uploadRecords();
    void uploadPendingCycle();
    void this.cardWatchSelector._onGetAllConnectDevice();
    this.profileLoader._getGuideUserInfo(this.startConnection);
  }

  /**
   * Called when the user pulls to refresh. After a start without the cloud, there may be no profile and no watch yet.
   */
  readonly refresh = () => {
    if (!this.isConnectionStarted) this.profileLoader._getGuideUserInfo(this.startConnection);
    // The session is also checked when the tab gets the focus and when the user returns to the app. If the user does
    // neither, this is the only check.
    this.sessionMonitor._isCheckToken();
    this.sessionMonitor._onCheckClientIdIsNew();
    this.recordSync.onPullToRefresh();
    void this.cardWatchSelector._onGetAllConnectDevice();
    ConnectDevicePresence.getInstance().reconnectCurrentWatch();
  };

  /** Closes the search for watches when the home tab loses the focus. */
  private _onScrenDidBlur(): void {
    this.homeFlag = false;
    this.watchSearch.closeSheetImmediately();
  }

  /**
   * Waits until the refresh has ended, because Bluetooth can't search for watches while records are being transferred.
   */
  private openWatchSearch(): void {
    void this.watchSearch.openSheet(this.waitForState(({ isRefreshing }) => !isRefreshing));
  }

  private async onAppResume(): Promise<void> {
    this.sessionMonitor._onCheckClientIdIsNew();
    TouchFilter.timeMap.clear();
    this.weatherSync._getCurrentMotionPoint(false);
    const presence = ConnectDevicePresence.getInstance();
    // The watch may be receiving a file.
    waitForActivityEnd('transfer')
      .then(() => Iot.devicesManager.sendCurrentTime(presence.currentMac, false))
      .catch(() => {});
    this.sessionMonitor._isCheckToken();
    this.connectionObserver.onAppResume();
    const connectedMacs = await getConnectedMacs();
    if (this.isUnmounted) return;
    if (connectedMacs.length > 0) this.recordSync._onLoadMoreBleData();
    else void this.recordSync.uploadRecords();
  }
}
