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

/** As the cloud lists it, or as the list here has it already. */
type ListedWatch = Omit<AccountWatch, 'pid'> & { pid: string | number };

const REFRESH_DELAY_MS = 2000;
const PROMPT_DELAY_MS = 500;

/** The linked watch, else the one that was linked last, else the first; then the others in their own order. */
function moveCurrentToFront(items: readonly AccountDeviceItem[]): AccountDeviceItem[] {
  const { deviceId } = DataCache.getInstance().lastTimeDeviceInfo;
  const current =
    items.find(({ isConnect }) => isConnect) ??
    items.find(({ mac }) => isSameWatch(mac, deviceId)) ??
    items[0];
  return current ? [current, ...items.filter((item) => item !== current)] : [];
}

type OnWatchSelected = (items: AccountDeviceItem[], mac: string) => void;

const isSameList = (first: readonly AccountWatch[], second: readonly AccountWatch[]) =>
  JSON.stringify(first) === JSON.stringify(second);

/** Shows the account's watches, and chooses the current one. */
export class WatchSelector {
  private readonly refreshTimer: RestartableTimer;
  private readonly promptTimer: RestartableTimer;

  constructor(
    private readonly presence: PresenceCore,
    private readonly accountWatches: AccountWatchStore,
    private readonly connectionManager: Pick<
      ConnectionManager,
      'canConnect' | 'refreshConnectState' | 'reconnect' | 'scheduleSelection'
    >,
  ) {
    this.refreshTimer = new RestartableTimer(presence.clock, REFRESH_DELAY_MS);
    this.promptTimer = new RestartableTimer(presence.clock, PROMPT_DELAY_MS);
  }

  /**
   * `onDone` gets the list and the chosen watch, and only then the reconnect begins. What the phone remembers counts at
   * once; `onDone` is called again if the cloud tells another list.
   */
  async selectWatch(isStartConnect: boolean, onDone: OnWatchSelected = () => {}): Promise<void> {
    const { presence, accountWatches } = this;
    const isSameSession = presence.createSessionCheck();
    const [connectedMac] = await getConnectedMacs();
    if (connectedMac && isSameSession()) presence.currentMac = connectedMac;

    const storedWatches = accountWatches.watches;
    if (storedWatches) await this.showAndSelect(storedWatches, isStartConnect, onDone);
    const loadedWatches = await this.requestWatches();
    if (!isSameSession()) return;
    if (loadedWatches) {
      if (!storedWatches || !isSameList(loadedWatches, storedWatches))
        await this.showAndSelect(loadedWatches, isStartConnect, onDone);
    } else if (!storedWatches) {
      if (isStartConnect) this.connectionManager.scheduleSelection(() => void this.selectWatch(true, onDone));
      this.promptTimer.start(_openNotification);
      onDone([], '');
    }
  }

  private async showAndSelect(
    watches: readonly AccountWatch[],
    isStartConnect: boolean,
    onDone: OnWatchSelected,
  ): Promise<void> {
    const { presence, connectionManager } = this;
    const isSameSession = presence.createSessionCheck();
    const items = await this.createListItems(watches);
    if (!isSameSession()) return;
    presence.isWatchListLoaded = true;
    presence.accountDeviceLists = items;
    const [selectedWatch] = items;
    if (!selectedWatch) {
      this.promptTimer.start(_openNotification);
      onDone([], '');
      return;
    }
    presence.setCurrentWatch(selectedWatch);
    if (selectedWatch.isConnect)
      connectionManager.refreshConnectState(ConnectState.connected, selectedWatch.mac);
    onDone(items, selectedWatch.mac);
    if (isStartConnect) this.connectIfPossible(selectedWatch);
  }

  private connectIfPossible(watch: AccountDeviceItem): void {
    const { connectionManager } = this;
    if (!watch.isConnect && connectionManager.canConnect(watch.mac)) connectionManager.reconnect(watch);
  }

  /** The list anew, the current watch first. It stays what it was while the cloud gives none. */
  async loadSortedList(delaySeconds: number, onList: (items: AccountDeviceItem[]) => void): Promise<void> {
    const { presence } = this;
    const isSameSession = presence.createSessionCheck();
    await new Promise<void>((resolve) => presence.clock.setTimeout(resolve, delaySeconds * 1000));
    const loadedWatches = (await this.requestWatches()) ?? this.accountWatches.watches;
    const items = await this.createListItems(
      loadedWatches?.length ? loadedWatches : presence.accountDeviceLists,
    );
    if (!isSameSession()) return;
    const [current] = items;
    if (current) presence.setCurrentWatch(current);
    else this.promptTimer.start(_openNotification);
    const wasListEmpty = presence.isWatchListLoaded && presence.accountDeviceLists.length === 0;
    if (loadedWatches?.length) presence.accountDeviceLists = items;
    onList(items);
    // Nobody has had one to connect until now. One that was removed while the phone took its time stays removed.
    if (wasListEmpty && current && this.accountWatches.has(current.mac)) this.connectIfPossible(current);
  }

  /** A newly connected watch may be new to the list, too. */
  scheduleRefresh(): void {
    const isSameSession = this.presence.createSessionCheck();
    this.refreshTimer.start(async () => {
      const items = await this.createListItems((await this.requestWatches()) ?? []);
      if (items.length > 0 && isSameSession()) this.presence.accountDeviceLists = items;
    });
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
    // The user may have removed one while the phone took its time.
    const remainingWatches = watches.filter(({ mac }) => !this.accountWatches.isPending(mac));
    return moveCurrentToFront(
      remainingWatches.map(({ mac, pid, type, color = '', nickName, nickname }) => ({
        icon: getWatchImageUrl(color, presence),
        title: DeviceUtil.getWatchName(pid) + getMacSuffix(mac),
        mac,
        pid: String(pid),
        type,
        nickName: nickName ?? nickname ?? '',
        isConnect: connectedMacs.some((connectedMac) => isSameWatch(connectedMac, mac)),
        color,
      })),
    );
  }
}
