import { AppState } from 'react-native';
import { minimizeAppOnBackKey } from '../app/navigation/ownBackKey';
import { TouchFilter } from '../app/widgets/TouchFilter';
import { WatchSearch } from '../binding/search/WatchSearch';
import { CommonUtils } from '../cloud/CommonUtils';
import { disconnectWatches } from '../cloud/endSession';
import type { LoginInfo } from '../cloud/loginInfo';
import { recoverLoginInfo } from '../cloud/recoverLoginInfo';
import { isLoginInfo } from '../cloud/storedLoginInfo';
import type { UserProfile } from '../cloud/userProfile';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { getConnectedMacs } from '../device/presence/links';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { onReturnToApp } from '../platform/onReturnToApp';
import { phone } from '../platform/phone';
import { StorageUtils } from '../platform/StorageUtils';
import { USER_INFO } from '../platform/storageKeys';
import { systemServices } from '../platform/systemServices';
import { sendWaitingStravaCode } from '../profile/sync/stravaCode';
import { CardNavigation } from './cardNavigation';
import { EventHub } from './events/EventHub';
import { ProfileGuide } from './guide/ProfileGuide';
import { HomeCore } from './HomeCore';
import type * as parts from './HomeParts';
import { _onRequestIosLocationPermissions, _storeMsgGoogle } from './permissions';
import { ProfileQuery } from './profile/ProfileQuery';
import { CardQueries } from './records/CardQueries';
import { DayStatistics } from './records/DayStatistics';
import { RecordCards } from './records/RecordCards';
import { RecordSync } from './records/RecordSync';
import { WatchDataUpload } from './records/WatchDataUpload';
import { SessionKeeping } from './session/SessionKeeping';
import { ConnectionFollower } from './watch/ConnectionFollower';
import { FirmwareOffer } from './watch/FirmwareOffer';
import { PhoneAccess } from './watch/PhoneAccess';
import { SessionServices } from './watch/SessionServices';
import { WatchUpkeep } from './watch/WatchUpkeep';
import { Weather } from './watch/Weather';

export { isOpenLog } from '../cloud/http/requestLog';
export { USER_INFOS } from '../platform/storageKeys';

/** The start of the session waits this long, so that the first drawing of the cards isn't held up. */
const SESSION_START_DELAY = 500;
const FIRST_TOKEN_CHECK = 20_000;

/**
 * The home tab lives as long as the user is signed in, under whatever page is open. It starts the session's
 * work, looks after it whenever the user comes back, and ends it all.
 */
export class HomeScreen extends HomeCore implements parts.HomeParts {
  readonly session = new SessionKeeping(this);
  readonly profile = new ProfileQuery(this);
  readonly days = new DayStatistics(this);
  readonly cards = new RecordCards(this);
  readonly records = new RecordSync(this, this);
  readonly queries = new CardQueries(this, this);
  readonly uploader = new WatchDataUpload();
  readonly connection = new ConnectionFollower(this, this);
  readonly search = new WatchSearch(this);
  readonly weather = new Weather(this);
  readonly upkeep = new WatchUpkeep(this, this);
  readonly access = new PhoneAccess(this);
  readonly firmware = new FirmwareOffer(this);
  readonly services = new SessionServices(this);
  readonly guide = new ProfileGuide(this, this);
  private readonly events = new EventHub(this, this);
  private readonly pages = new CardNavigation(this, this);

  private isConnectionStarted = false;

  readonly _onHomeClick = this.pages._onHomeClick.bind(this.pages);

  constructor(...input: ConstructorParameters<typeof HomeCore>) {
    super(...input);
    // Before anything is drawn, so that no card has to make way. After a sign-out somebody else may have come.
    const { lastTimeDeviceInfo, accountWatches } = DataCache.getInstance();
    const isSignedInStill =
      accountWatches.userId !== undefined && accountWatches.userId === lastTimeDeviceInfo.userId;
    if (isSignedInStill) this.firmware.recall(lastTimeDeviceInfo.deviceId);
  }

  override onMount(): void {
    this.navigation.setParams({ homeAddDevice: () => this.addWatch() });
    if (phone.kind === 'ios') {
      Iot.appManager.initIosPermission(0).catch(() => {});
      void _onRequestIosLocationPermissions(this, () => this.weather._getCurrentMotionPoint(true));
    }
    this.session._onAesAccountInfo();
    Iot.appManager.setScreenDisable(false).catch(() => {});
    this._initLister();
    this._initBaseInfo();
    this.weather._getCurrentMotionPoint(true);
    void _storeMsgGoogle();
    this.runAfter(FIRST_TOKEN_CHECK, () => this.session._isCheckToken());
    const { healthAuth } = DataCache.getInstance().healthProps;
    if (phone.kind === 'android' && healthAuth) void this.services._onCheckRoom();
  }

  override onUnmount(): void {
    super.onUnmount();
    ConnectDevicePresence.getInstance()._connectPresenceRelease();
    Iot.mqttManager.disConnectMqtt().catch(() => {});
    if (phone.kind !== 'ios') return;
    this.log('disConnectAllDevice');
    disconnectWatches();
  }

  private _initLister(): void {
    const { navigation } = this;
    const focus = navigation.addListener('didFocus', () => this._onScreenFocus());
    const blur = navigation.addListener('didBlur', () => this._onScrenDidBlur());
    const backKey = minimizeAppOnBackKey(navigation);
    const appStates = AppState.addEventListener('change', (state) => {
      ConnectDevicePresence.getInstance().isActive = state === 'active';
    });
    onReturnToApp(this, () => void this.onReturn());
    this.listen('NewDay', () => this.askForNews());
    this.listen('UserChanged', (change) => {
      if (this.loginInfo)
        this.loginInfo = { ...this.loginInfo, userVO: { ...this.loginInfo.userVO, ...change } };
    });
    const networks = systemServices.onBackOnline(() => this.onNetworkReturn());
    for (const subscription of [focus, blur, backKey, appStates, networks]) {
      this.addCleanup(() => subscription.remove());
    }
    this.connection._devicePresenceLister();
    this.events._onConnectEventEmitter();
    this.upkeep._onWatchConfigChangeListener();
    this.upkeep.followSwitches();
    this.access.listen();
    this.services._initEpoPresence();
  }

  private _initBaseInfo(): void {
    StorageUtils.getInstance()._load<LoginInfo | null>(
      USER_INFO,
      (loginInfo) => {
        if (isLoginInfo(loginInfo)) this.onLoginInfo(loginInfo);
        else void this.recoverLogin('it has no user');
      },
      (_, message) => void this.recoverLogin(message),
    );
  }

  private async recoverLogin(problem: string): Promise<void> {
    this.log(`the login record was not read: ${problem}`);
    const loginInfo = await recoverLoginInfo();
    if (loginInfo) this.onLoginInfo(loginInfo);
    else this.session.endUnknown();
  }

  private onLoginInfo(loginInfo: LoginInfo): void {
    if (this.isUnmounted) return;
    this.loginInfo = loginInfo;
    this.expectLastWatch(loginInfo);
    const cache = DataCache.getInstance();
    cache.startRecordsOf(loginInfo.userVO.userId);
    cache.loadUserMarkCycleRecords(loginInfo.userVO.userId);
    cache.loadAboutDeviceInfo();
    void this.reportTimeZone();
    this.records._getLastUploadDeviceId();
    this.runAfter(SESSION_START_DELAY, () => this.startSession());
  }

  /** The user's last watch will be the one, as a rule. */
  private expectLastWatch({ userVO }: LoginInfo): void {
    const { deviceId, pid, userId } = DataCache.getInstance().lastTimeDeviceInfo;
    if (!deviceId || userId !== userVO.userId) return;
    this.setState({ cardWatch: deviceId, pid });
    this.firmware.recall(deviceId);
  }

  private startSession(): void {
    void this.claimAccount();
    const { cardWatch } = this.state;
    if (cardWatch) this.queries._onGetCardData(cardWatch);
    void this.records.upload();
    this.session._onCheckProductInfo();
    this.profile._getGuideUserInfo(this.startConnection);
    this.services._onDownLoadEpoFile();
    sendWaitingStravaCode().catch(() => this.log('the Strava code waits for the next start'));
  }

  /** With the first profile there is: after a start without a network that can take a while. */
  private readonly startConnection = (userInfo: Partial<UserProfile>) => {
    if (this.isConnectionStarted || !this.loginInfo) return;
    this.isConnectionStarted = true;
    ConnectDevicePresence.getInstance().initConnectPrescnce(this.loginInfo, userInfo, this.languageId);
    this.records._onCheckIsRefreshCardData(true);
  };

  private async reportTimeZone(): Promise<void> {
    const zone = await Iot.appManager.getTimeZone().catch(() => undefined);
    if (zone === undefined || this.isUnmounted) return;
    const { timeZoneString } = DataCache.getInstance().timeZones;
    this.log(`current timezone:${zone} cache timezone:${timeZoneString}`);
    void this.upkeep._onSetTimeZone(zone);
  }

  /** The account's other phones are signed out, and the cloud can tell this one when it is. */
  private async claimAccount(): Promise<void> {
    if (!(await this._onGetIMEI())) return;
    const cache = DataCache.getInstance();
    cache.saveAutoLoginInfo(cache.autoLoginCache);
    this.session._onCheckClientIdIsNew();
    this.session._onMqttInit();
  }

  /** Whether the phone has told its identifier. */
  private async _onGetIMEI(): Promise<boolean> {
    try {
      const clientId = await Iot.appManager.getIMEI();
      if (this.isUnmounted) return false;
      DataCache.getInstance().autoLoginCache.clientId = clientId;
      this.setState({ clientId });
      return true;
    } catch {
      this.log('the phone has not told its identifier');
      return false;
    }
  }

  private _onScreenFocus(): void {
    this.log(`_onScreenFocus ${new Date(this.clock.now()).toISOString()}`);
    void this._onGetIMEI();
    if (!this.loginInfo) return;
    this.homeFlag = true;
    void this.connection._onGetDeviceConnectState();
    this.askForNews();
    this.session._isCheckToken();
    this.weather._getCurrentMotionPoint(false);
    this.profile._getGuideUserInfo(this.startConnection);
    void CommonUtils._uploadDeviceMsg();
  }

  private askForNews(): void {
    this.records._onLoadMoreBleData();
    void this.records._onGetAllConnectDevice();
  }

  /** What could not be asked for, or not be sent, waits for this. */
  private onNetworkReturn(): void {
    if (!this.loginInfo) return;
    void this.records.upload();
    void this.records._onGetAllConnectDevice();
    this.profile._getGuideUserInfo(this.startConnection);
    ConnectDevicePresence.getInstance().confirmOwner();
  }

  /** The user pulls the cards down. After a start without the cloud there may be neither profile nor watch yet. */
  readonly refresh = () => {
    if (!this.isConnectionStarted) this.profile._getGuideUserInfo(this.startConnection);
    // Whoever never leaves the page brings the session neither into view nor back to the front.
    this.session._isCheckToken();
    this.session._onCheckClientIdIsNew();
    this.records.pull();
    void this.records._onGetAllConnectDevice();
    ConnectDevicePresence.getInstance().reconnectOwn();
  };

  private _onScrenDidBlur(): void {
    this.homeFlag = false;
    this.search.vanish();
  }

  /** The radio cannot look for watches while records are on their way. */
  private addWatch(): void {
    void this.search.show(this.when(({ isRefreshing }) => !isRefreshing));
  }

  private async onReturn(): Promise<void> {
    this.session._onCheckClientIdIsNew();
    TouchFilter.timeMap.clear();
    this.weather._getCurrentMotionPoint(false);
    const presence = ConnectDevicePresence.getInstance();
    Iot.devicesManager.sendCurrentTime(presence.currentMac, false).catch(() => {});
    this.session._isCheckToken();
    this.services._onDownLoadEpoFile();
    presence.confirmOwner();
    this.connection.onReturn();
    const connected = await getConnectedMacs();
    if (this.isUnmounted) return;
    if (connected.length > 0) this.records._onLoadMoreBleData();
    else void this.records.upload();
  }
}
