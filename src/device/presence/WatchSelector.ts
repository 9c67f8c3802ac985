import { type AccountWatch, DataCache } from '../../platform/DataCache';
import { DeviceUtil } from '../DeviceUtil';
import { _openNotification } from '../permissions/notificationPrompt';
import type { AccountWatchStore } from './AccountWatchStore';
import type { ConnectionManager } from './ConnectionManager';
import { getWatchImageUrl } from './colorImages';
import { getConnectedMacs, getMacSuffix } from './connectedWatches';
import { type AccountDeviceItem, ConnectState, isSameWatch } from './connectTypes';
import type { PresenceCore } from './PresenceCore';
import { RestartableTimer } from './RestartableTimer';

/** A watch from the cloud, or from the list in `PresenceCore`. */
type ListedWatch = Omit<AccountWatch, 'pid'> & { pid: string | number };

const REFRESH_DELAY_MS = 2000;
const PROMPT_DELAY_MS = 500;

type OnWatchSelected = (items: AccountDeviceItem[], mac: string) => void;

const isSameList = (first: readonly AccountWatch[], second: readonly AccountWatch[]) =>
  JSON.stringify(first) === JSON.stringify(second);

/** Loads the list of the user's watches and selects the current one. */
export class WatchSelector {
  private readonly refreshTimer: RestartableTimer;
  private readonly promptTimer: RestartableTimer;

  constructor(
    private readonly presence: PresenceCore,
    private readonly accountWatches: AccountWatchStore,
    private readonly connectionManager: Pick<
      ConnectionManager,
      'connect' | 'isAddingOrConnecting' | 'refreshConnectState' | 'scheduleRetry'
    >,
  ) {
    this.refreshTimer = new RestartableTimer(presence.clock, REFRESH_DELAY_MS);
    this.promptTimer = new RestartableTimer(presence.clock, PROMPT_DELAY_MS);
  }

  /**
   * Selects the current watch from the stored list. If the cloud then returns another list, selects it again from that.
   *
   * `onSelected` is called after each selection, with the list and the selected watch. If `shouldConnect` is true, the
   * watch is connected after that.
   */
  async selectWatch(shouldConnect: boolean, onSelected: OnWatchSelected = () => {}): Promise<void> {
    const { accountWatches } = this;
    const isSameSession = this.presence.createSessionCheck();
    const storedWatches = accountWatches.watches;
    if (storedWatches) await this.showListAndSelectWatch(storedWatches, shouldConnect, onSelected);
    const loadedWatches = await this.requestWatches();
    if (!isSameSession()) return;
    if (loadedWatches) {
      if (!storedWatches || !isSameList(loadedWatches, storedWatches))
        await this.showListAndSelectWatch(loadedWatches, shouldConnect, onSelected);
    } else if (!storedWatches) {
      if (shouldConnect) this.connectionManager.scheduleRetry();
      this.promptTimer.start(_openNotification);
      onSelected([], '');
    }
  }

  private async showListAndSelectWatch(
    watches: readonly AccountWatch[],
    shouldConnect: boolean,
    onSelected: OnWatchSelected,
  ): Promise<void> {
    const { presence, connectionManager } = this;
    const isSameSession = presence.createSessionCheck();
    const items = await this.createListItems(watches);
    if (!isSameSession()) return;
    presence.isWatchListLoaded = true;
    presence.accountDeviceLists = items;
    const [selectedWatch] = items;
    if (!selectedWatch) {
      presence.currentMac = '';
      this.promptTimer.start(_openNotification);
      onSelected([], '');
      return;
    }
    presence.setCurrentWatch(selectedWatch);
    if (selectedWatch.isConnect)
      connectionManager.refreshConnectState(ConnectState.connected, selectedWatch.mac);
    onSelected(items, selectedWatch.mac);
    if (shouldConnect && !selectedWatch.isConnect && !connectionManager.isAddingOrConnecting)
      connectionManager.connect(selectedWatch);
  }

  /** Loads the list again, with the current watch first. If the cloud doesn't return a list, the previous one stays. */
  async loadSortedList(
    delaySeconds: number,
    onListLoaded: (items: AccountDeviceItem[]) => void,
  ): Promise<void> {
    const { presence } = this;
    const isSameSession = presence.createSessionCheck();
    await new Promise<void>((resolve) => presence.clock.setTimeout(resolve, delaySeconds * 1000));
    const loadedWatches = (await this.requestWatches()) ?? this.accountWatches.watches;
    const items = await this.createListItems(
      loadedWatches?.length ? loadedWatches : presence.accountDeviceLists,
    );
    if (!isSameSession()) return;
    const [currentItem] = items;
    if (currentItem) presence.setCurrentWatch(currentItem);
    else this.promptTimer.start(_openNotification);
    if (loadedWatches?.length) presence.accountDeviceLists = items;
    onListLoaded(items);
  }

  /** Loads the list again after a delay, because a newly connected watch may be missing in it. */
  scheduleRefresh(): void {
    this.refreshTimer.start(() => void this.loadSortedList(0, () => {}));
  }

  stopTimers(): void {
    this.refreshTimer.stop();
    this.promptTimer.stop();
  }

  private async requestWatches(): Promise<readonly AccountWatch[] | undefined> {
    const watches = await this.accountWatches.requestWatches();
    if (!watches) void _openNotification();
    return watches;
  }

  private async createListItems(watches: readonly ListedWatch[]): Promise<AccountDeviceItem[]> {
    const { presence } = this;
    const connectedMacs = presence.isBleOpen ? await getConnectedMacs() : [];
    // The user may have removed a watch before the phone responded.
    const remainingWatches = watches.filter(({ mac }) => !this.accountWatches.isRemoved(mac));
    const items = remainingWatches.map(({ mac, pid, type, color = '', nickName, nickname }) => ({
      icon: getWatchImageUrl(color, presence),
      title: DeviceUtil.getWatchName(pid) + getMacSuffix(mac),
      mac,
      pid: String(pid),
      type,
      nickName: nickName ?? nickname ?? '',
      isConnect: connectedMacs.some((connectedMac) => isSameWatch(connectedMac, mac)),
      color,
    }));
    return this.moveCurrentToFront(items);
  }

  /**
   * Moves the current watch to the front. The connected watch becomes the current one, unless another one is being
   * connected. If there is no current watch yet, it's the one that was connected last.
   */
  private moveCurrentToFront(items: readonly AccountDeviceItem[]): AccountDeviceItem[] {
    const findItem = (wantedMac: string) => items.find(({ mac }) => isSameWatch(mac, wantedMac));
    const connectedItem = this.connectionManager.isAddingOrConnecting
      ? undefined
      : items.find(({ isConnect }) => isConnect);
    const currentItem =
      connectedItem ??
      findItem(this.presence.currentMac) ??
      findItem(DataCache.getInstance().lastTimeDeviceInfo.deviceId) ??
      items[0];
    return currentItem ? [currentItem, ...items.filter((item) => item !== currentItem)] : [];
  }
}
