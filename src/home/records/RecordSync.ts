import type { RecordReport } from '../../cloud/access/VmMotionMonitoringAccess';
import { ask } from '../../cloud/ask';
import type { LoginInfo } from '../../cloud/loginInfo';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { linkedWatches } from '../../device/presence/links';
import { DataCache } from '../../platform/DataCache';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { Iot } from '../../platform/native/Iot';
import { uploadWaitingWorkouts } from '../../workout/uploadPhoneWorkouts';
import type { HomeCore } from '../HomeCore';
import type { HomeParts } from '../HomeParts';
import { CardFunction } from './cardFunctions';
import { LARGEST_PASS } from './WatchDataUpload';

const LONGEST_REFRESHING = 5000;
const REFUSED_REFRESHING = 1000;
/** The phone has this long to tell its time zone. */
const TIME_ZONE_WAIT = 600;

const today = () => DateTimeChangeTool.instance._onGetCUrrentDate();

/** Keeps the cards in step with the watch, and has the cloud asked for what the watch does not tell. */
export class RecordSync {
  /** Whose records an account without a watch sees. */
  private lastUploadDeviceId = '';
  private cancelEnd = () => {};

  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'cards' | 'queries' | 'upkeep'>,
  ) {}

  /** Asks the watch for the records that it has not reported yet. Workouts of the phone need no watch to go up. */
  _onLoadMoreBleData(): void {
    const { home } = this;
    if (home.loginInfo) void uploadWaitingWorkouts(String(home.loginInfo.userVO.userId));
    if (home.state.isRefreshing) return;
    home.setState({ isRefreshing: true });
    this.endRefreshingAfter(LONGEST_REFRESHING);
    Iot.devicesManager.queryDataNotUpload('').catch(() => this.endRefreshingAfter(REFUSED_REFRESHING));
  }

  private endRefreshingAfter(ms: number): void {
    this.cancelEnd();
    this.cancelEnd = this.home.after(ms, () => this.home.setState({ isRefreshing: false }));
  }

  // The card watch

  async _getLastUploadDeviceId(_loginInfo: LoginInfo): Promise<void> {
    const query = {
      functionId: String(CardFunction.steps),
      deviceId: '',
      startTime: `${DateTimeChangeTool.instance._onGetLastMonthsDate()} 00:00:00`,
      endTime: `${today()} 23:59:59`,
    };
    const reply = await ask(new VmWatchFetchAccess()._onQueryUserExeciseDatas, query).catch(() => undefined);
    this.lastUploadDeviceId = reply?.list?.[0]?.deviceId ?? '';
  }

  _onCheckIsRefreshCardData(isStartConnect: boolean): void {
    const { home, parts } = this;
    const presence = ConnectDevicePresence.getInstance();
    presence._startConnect(isStartConnect, (_, mac) => {
      if (home.isClosed) return;
      // Its model's cards, also while the watch itself is still being looked for.
      if (mac) home.setState({ pid: presence.pid });
      // No watch may also mean that the cloud has not told the list: then the cards keep theirs.
      const known =
        presence.accountDeviceLists.length > 0 ? home.getCardDataDeviceId : this.lastUploadDeviceId;
      parts.queries._onGetCardData(mac || known, undefined, () => this._onCheckNewDay());
    });
  }

  /** What was yesterday's must not stand there as today's, also while the watch is away. */
  _onCheckNewDay(): void {
    if (this.isNewDay()) this.parts.queries._onGetNetServerData(today());
  }

  async _onGetAllConnectDevice(): Promise<void> {
    const { home, parts } = this;
    const [mac] = await linkedWatches();
    if (home.isClosed) return;
    const { isBleOpen, accountDeviceLists } = ConnectDevicePresence.getInstance();
    if (!mac || !isBleOpen) {
      // Without a network at the start, nobody has been able to look for the account's watch yet.
      this._onCheckIsRefreshCardData(accountDeviceLists.length === 0);
      return;
    }
    parts.queries._onGetCardData(mac);
    if (!home.state.newVersionFlag) parts.upkeep._onGetFirmwareVersion(home.getCardDataDeviceId);
  }

  // Another day, another time zone

  _getNewNetworkData(onUnchanged?: () => void): void {
    const { home, parts } = this;
    let isChanged = this.isNewDay();
    if (isChanged) this.refreshAllCards();
    Iot.appManager
      .getTimeZone()
      .then((zone) => {
        if (home.isClosed || zone === DataCache.getInstance().timeZones.timeZoneString) return;
        isChanged = true;
        parts.upkeep._onSetTimeZone(zone);
      })
      .catch(() => home.log('the phone has not told its time zone'));
    home.after(TIME_ZONE_WAIT, () => {
      if (isChanged) this.refreshAllCards();
      else onUnchanged?.();
    });
  }

  /** As a rule the cards have taken what the watch reported, but for the night and the score of today. */
  _onRefreshAfterUpload(uploaded: readonly RecordReport[]): void {
    const { home, parts } = this;
    if (home.isClosed) return;
    home.setState({ isRefreshing: false });
    // After a week away more records wait, and the cards lack what the cloud doesn't have.
    if (uploaded.flatMap(({ stateList }) => stateList).length >= LARGEST_PASS) this._onLoadMoreBleData();
    if (!parts.cards.areOnCards(uploaded) || this.isNewDay()) {
      this.refreshAllCards();
      return;
    }
    this._getNewNetworkData(() =>
      parts.queries._onGetCardData(ConnectDevicePresence.getInstance().currentMac, undefined, () => {
        parts.queries._onQuerySleepData(today(), home.getCardDataDeviceId);
        void parts.cards._onRequestCurrentVitalityScore(home.getCardDataDeviceId);
      }),
    );
  }

  /** The user may have put on another watch meanwhile: then the cards become those of that one. */
  private refreshAllCards(): void {
    const { queries } = this.parts;
    const mac = ConnectDevicePresence.getInstance().currentMac || this.home.getCardDataDeviceId;
    queries._onGetCardData(mac, undefined, () => queries._onGetNetServerData(today()));
  }

  private isNewDay(): boolean {
    const { getServerDataRefreshDate } = this.home;
    return getServerDataRefreshDate !== '' && getServerDataRefreshDate !== today();
  }
}
