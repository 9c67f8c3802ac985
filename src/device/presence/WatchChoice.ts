import { type AccountWatch, DataCache } from '../../platform/DataCache';
import { DeviceUtil } from '../DeviceUtil';
import { _openNotification } from '../permissions/notificationPrompt';
import type { Connection } from './Connection';
import { pictureOf } from './colourPictures';
import { type AccountDeviceItem, ConnectState, isSameWatch } from './connectTypes';
import { getConnectedMacs, lastDigits } from './links';
import type { OwnWatches } from './OwnWatches';
import type { PresenceCore } from './PresenceCore';
import { TimerSlot } from './TimerSlot';

/** As the cloud lists it, or as the list here has it already. */
type ListedWatch = Omit<AccountWatch, 'pid'> & { pid: string | number };

const REFRESH_MS = 2000;
const PROMPT_MS = 500;

/** The linked watch, else the one that was linked last, else the first; then the others in their own order. */
function currentFirst(items: readonly AccountDeviceItem[]): AccountDeviceItem[] {
  const { deviceId } = DataCache.getInstance().lastTimeDeviceInfo;
  const current =
    items.find(({ isConnect }) => isConnect) ??
    items.find(({ mac }) => isSameWatch(mac, deviceId)) ??
    items[0];
  return current ? [current, ...items.filter((item) => item !== current)] : [];
}

type OnChoice = (items: AccountDeviceItem[], mac: string) => void;

const isSameList = (one: readonly AccountWatch[], other: readonly AccountWatch[]) =>
  JSON.stringify(one) === JSON.stringify(other);

/** Shows the account's watches, and chooses the current one. */
export class WatchChoice {
  private readonly refresh: TimerSlot;
  private readonly prompt: TimerSlot;

  constructor(
    private readonly presence: PresenceCore,
    private readonly own: OwnWatches,
    private readonly connection: Pick<
      Connection,
      'isFreeFor' | 'refreshConnectState' | 'reconnect' | 'tryLater'
    >,
  ) {
    this.refresh = new TimerSlot(presence.clock, REFRESH_MS);
    this.prompt = new TimerSlot(presence.clock, PROMPT_MS);
  }

  /**
   * `onDone` gets the list and the chosen watch, and only then the reconnect begins. What the phone remembers counts at
   * once; `onDone` is called again if the cloud tells another list.
   */
  async choose(isStartConnect: boolean, onDone: OnChoice = () => {}): Promise<void> {
    const { presence, own } = this;
    const isSameSession = presence.untilLogout();
    const [linked] = await getConnectedMacs();
    if (linked && isSameSession()) presence.currentMac = linked;

    const remembered = own.known;
    if (remembered) await this.take(remembered, isStartConnect, onDone);
    const told = await this.load();
    if (!isSameSession()) return;
    if (told) {
      if (!remembered || !isSameList(told, remembered)) await this.take(told, isStartConnect, onDone);
    } else if (!remembered) {
      if (isStartConnect) this.connection.tryLater(() => void this.choose(true, onDone));
      this.prompt.start(_openNotification);
      onDone([], '');
    }
  }

  private async take(
    watches: readonly AccountWatch[],
    isStartConnect: boolean,
    onDone: OnChoice,
  ): Promise<void> {
    const { presence, connection } = this;
    const isSameSession = presence.untilLogout();
    const items = await this.describe(watches);
    if (!isSameSession()) return;
    presence.areWatchesKnown = true;
    presence.accountDeviceLists = items;
    const [chosen] = items;
    if (!chosen) {
      this.prompt.start(_openNotification);
      onDone([], '');
      return;
    }
    presence.makeCurrent(chosen);
    if (chosen.isConnect) connection.refreshConnectState(ConnectState.connected, chosen.mac);
    onDone(items, chosen.mac);
    if (isStartConnect) this.connect(chosen);
  }

  private connect(watch: AccountDeviceItem): void {
    const { connection } = this;
    if (!watch.isConnect && connection.isFreeFor(watch.mac)) connection.reconnect(watch);
  }

  /** The list anew, the current watch first. It stays what it was while the cloud gives none. */
  async sort(delaySeconds: number, onList: (items: AccountDeviceItem[]) => void): Promise<void> {
    const { presence } = this;
    const isSameSession = presence.untilLogout();
    await new Promise<void>((resolve) => presence.clock.setTimeout(resolve, delaySeconds * 1000));
    const records = (await this.load()) ?? this.own.known;
    const items = await this.describe(records?.length ? records : presence.accountDeviceLists);
    if (!isSameSession()) return;
    const [current] = items;
    if (current) presence.makeCurrent(current);
    else this.prompt.start(_openNotification);
    const wasEmpty = presence.areWatchesKnown && presence.accountDeviceLists.length === 0;
    if (records?.length) presence.accountDeviceLists = items;
    onList(items);
    // Nobody has had one to connect until now. One that was removed while the phone took its time stays removed.
    if (wasEmpty && current && this.own.has(current.mac)) this.connect(current);
  }

  /** A newly connected watch may be new to the list, too. */
  refreshLater(): void {
    const isSameSession = this.presence.untilLogout();
    this.refresh.start(async () => {
      const items = await this.describe((await this.load()) ?? []);
      if (items.length > 0 && isSameSession()) this.presence.accountDeviceLists = items;
    });
  }

  release(): void {
    this.refresh.stop();
    this.prompt.stop();
  }

  private async load(): Promise<readonly AccountWatch[] | undefined> {
    const watches = await this.own.load();
    if (!watches) void _openNotification();
    return watches;
  }

  private async describe(records: readonly ListedWatch[]): Promise<AccountDeviceItem[]> {
    const { presence } = this;
    const linked = presence.isBleOpen ? await getConnectedMacs() : [];
    // The user may have removed one while the phone took its time.
    const kept = records.filter(({ mac }) => !this.own.isUnfinished(mac));
    return currentFirst(
      kept.map(({ mac, pid, type, color = '', nickName, nickname }) => ({
        icon: pictureOf(color, presence),
        title: DeviceUtil.getWatchName(pid) + lastDigits(mac),
        mac,
        pid: String(pid),
        type,
        nickName: nickName ?? nickname ?? '',
        isConnect: linked.some((one) => isSameWatch(one, mac)),
        color,
      })),
    );
  }
}
