import type { RecordReport } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { getConnectedMacs } from '../../device/presence/links';
import { DataCache } from '../../platform/DataCache';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import type { HomeCore } from '../HomeCore';
import type { HomeParts } from '../HomeParts';
import { CardFunction, type HomeList } from './cardFunctions';
import { LARGEST_PASS } from './WatchDataUpload';

const LONGEST_REFRESHING = 5000;
const REFUSED_REFRESHING = 1000;

/** Keeps the cards in step with the watch, and has the cloud asked for what the watch does not tell. */
export class RecordSync {
  /** Whose records an account without a watch sees. */
  private lastUploadDeviceId = Promise.resolve('');
  private cancelEnd = () => {};
  private latestEnd = 0;
  /** Who pulls or brings a watch while the cards refresh has another refresh follow: this one may lack his records. */
  private isWantedAgain = false;
  /** The user has pulled, and wants to know what the cloud fails to tell. */
  private isPulled = false;

  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'cards' | 'queries' | 'uploader' | 'upkeep'>,
  ) {}

  pull(): void {
    this.isPulled = true;
    this.refreshAnew();
  }

  /** Its cards are there before it tells what belongs on them. */
  onConnected(): void {
    const { currentMac } = ConnectDevicePresence.getInstance();
    if (currentMac) this.parts.queries._onGetCardData(currentMac);
    this.refreshAnew();
  }

  private refreshAnew(): void {
    if (this.home.state.isRefreshing) this.isWantedAgain = true;
    else this._onLoadMoreBleData();
  }

  /** Asks the watch for the records that it has not reported yet. What waits on the phone goes up without one. */
  _onLoadMoreBleData(): void {
    // Timers stand still while the app is away, and leave a refresh of hours ago as it was.
    const isOver = this.home.clock.now() > this.latestEnd;
    if (isOver || !this.home.state.isRefreshing) this.startRefreshing();
  }

  private startRefreshing(): void {
    this.home.setState({ isRefreshing: true });
    this.latestEnd = this.home.clock.now() + LONGEST_REFRESHING;
    this.endRefreshingAfter(LONGEST_REFRESHING);
    Iot.devicesManager.queryDataNotUpload('').catch(() => {
      this.endRefreshingAfter(REFUSED_REFRESHING);
      void this.upload();
    });
  }

  private endRefreshingAfter(ms: number): void {
    this.cancelEnd();
    this.cancelEnd = this.home.runAfter(ms, () => this.endRefreshing());
  }

  /** Two in a row leave no gap: whoever waits for the radio would begin in it. */
  private endRefreshing(): void {
    this.cancelEnd();
    const { isWantedAgain } = this;
    this.isWantedAgain = false;
    if (isWantedAgain) this.startRefreshing();
    else this.home.setState({ isRefreshing: false });
  }

  /** Brings to the cloud what waits on the phone, and only then asks for what the cards still lack. */
  async upload(): Promise<void> {
    const { home, parts } = this;
    await parts.uploader._onUploadExerciseData(
      home.loginInfo,
      home.languageId,
      false,
      (_, uploaded, isWhole) => this._onRefreshAfterUpload(uploaded, isWhole),
    );
    if (home.isUnmounted) return;
    parts.queries.catchUp(this.isPulled);
    this.isPulled = false;
    await this.tellTimeZone();
  }

  /**
   * As a rule the cards have taken what the watch reported, but for the night and the score. The cloud has the tracks
   * of workouts last; until then it can't tell all.
   */
  _onRefreshAfterUpload(uploaded: readonly RecordReport[], isWhole: boolean): void {
    const { home, parts } = this;
    if (home.isUnmounted) return;
    parts.cards.onTaken(uploaded);
    appEvents.emit('RecordsUploaded');
    const functions = uploaded.flatMap(({ stateList }) => stateList.map(({ functionId }) => functionId));
    const lists: HomeList[] = [CardFunction.sleep];
    if (functions.includes(CardFunction.vitalityScore)) lists.push(CardFunction.vitalityScore);
    else void parts.cards._onRequestCurrentVitalityScore(home.getCardDataDeviceId);
    if (functions.includes(CardFunction.workout)) lists.push('training load');
    if (!isWhole) {
      parts.queries.refresh(lists);
      return;
    }
    this.endRefreshing();
    // After a week away more records wait.
    if (functions.length >= LARGEST_PASS) void this.upload();
    // The user may have put on another watch meanwhile.
    const mac = ConnectDevicePresence.getInstance().currentMac || home.getCardDataDeviceId;
    parts.queries._onGetCardData(mac, undefined, () => {
      if (parts.cards.areOnCards(uploaded)) parts.queries.refresh(lists);
      else parts.queries._onGetNetServerData();
    });
  }

  /** What the cloud has made of days is of others in another time zone. */
  private async tellTimeZone(): Promise<void> {
    const { home, parts } = this;
    const zone = await Iot.appManager.getTimeZone().catch(() => undefined);
    const isKnown = zone === undefined || zone === DataCache.getInstance().timeZones.timeZoneString;
    if (isKnown || home.isUnmounted) return;
    if (await parts.upkeep._onSetTimeZone(zone)) parts.queries._onGetNetServerData();
  }

  // The card watch

  _getLastUploadDeviceId(): void {
    const dates = DateTimeChangeTool.instance;
    const query = {
      functionId: String(CardFunction.steps),
      deviceId: '',
      startTime: `${dates._onGetLastMonthsDate()} 00:00:00`,
      endTime: `${dates._onGetCUrrentDate()} 23:59:59`,
    };
    this.lastUploadDeviceId = callCloud(new VmWatchFetchAccess()._onQueryUserExeciseDatas, query).then(
      (reply) => reply?.list?.[0]?.deviceId ?? '',
      () => '',
    );
  }

  _onCheckIsRefreshCardData(isStartConnect: boolean): void {
    const presence = ConnectDevicePresence.getInstance();
    presence._startConnect(isStartConnect, (_, mac) => void this.choose(mac));
  }

  /** Without an address there is no watch, or nobody has told yet which. */
  private async choose(mac: string): Promise<void> {
    const { home, parts } = this;
    const presence = ConnectDevicePresence.getInstance();
    if (home.isUnmounted) return;
    // Its model's cards, also while the watch itself is still being looked for.
    if (mac) home.setState({ pid: presence.pid });
    const { cardWatch } = home.state;
    const chosen = mac || (presence.areWatchesKnown ? await this.lastUploadDeviceId : cardWatch);
    if (home.isUnmounted) return;
    home.tellFirstState(presence.connectState);
    // Another watch may have come meanwhile.
    if (chosen !== undefined && home.state.cardWatch === cardWatch) parts.queries._onGetCardData(chosen);
  }

  async _onGetAllConnectDevice(): Promise<void> {
    const { home, parts } = this;
    const [mac] = await getConnectedMacs();
    if (home.isUnmounted) return;
    const presence = ConnectDevicePresence.getInstance();
    if (!mac || !presence.isBleOpen) {
      // Nobody has been able to look for the account's watch yet: no network at the start, or none in the account.
      this._onCheckIsRefreshCardData(!presence.areWatchesKnown || presence.accountDeviceLists.length === 0);
      return;
    }
    parts.queries._onGetCardData(mac);
    if (!home.state.newVersionFlag) parts.upkeep._onGetFirmwareVersion(home.getCardDataDeviceId);
  }
}
