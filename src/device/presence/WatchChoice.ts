import type { WatchRecord } from '../../cloud/access/VmDeviceAcess';
import { DataCache } from '../../platform/DataCache';
import { DeviceUtil } from '../DeviceUtil';
import { _openNotification } from '../permissions/notificationPrompt';
import type { Connection } from './Connection';
import { pictureOf } from './colourPictures';
import { type AccountDeviceItem, ConnectState, isSameWatch } from './connectTypes';
import { lastDigits, linkedWatches } from './links';
import type { PresenceCore } from './PresenceCore';
import { TimerSlot } from './TimerSlot';
import { watchAccount } from './watchAccount';

/** As the cloud lists it, or as the list here has it already. */
type ListedWatch = Omit<WatchRecord, 'pid'> & { pid: string | number };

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

/** Knows the account's watches, and chooses the current one. */
export class WatchChoice {
  private readonly refresh: TimerSlot;
  private readonly prompt: TimerSlot;

  constructor(
    private readonly presence: PresenceCore,
    private readonly connection: Pick<Connection, 'refreshConnectState' | 'reconnect' | 'tryLater'>,
  ) {
    this.refresh = new TimerSlot(presence.clock, REFRESH_MS);
    this.prompt = new TimerSlot(presence.clock, PROMPT_MS);
  }

  /** `onDone` gets the list and the chosen watch, and only then the reconnect begins. */
  async choose(
    isStartConnect: boolean,
    onDone?: (items: AccountDeviceItem[], mac: string) => void,
  ): Promise<void> {
    const { presence, connection } = this;
    const isSameSession = presence.untilLogout();
    const [linked] = await linkedWatches();
    if (linked && isSameSession()) presence.currentMac = linked;

    const records = await this.fetch();
    const items = await this.describe(records ?? []);
    if (!isSameSession()) return;
    if (!records && isStartConnect) connection.tryLater(() => void this.choose(true, onDone));
    const [chosen] = items;
    if (!chosen) {
      if (records) presence.accountDeviceLists = [];
      this.prompt.start(_openNotification);
      onDone?.([], '');
      return;
    }

    presence.makeCurrent(chosen);
    presence.accountDeviceLists = items;
    if (chosen.isConnect) connection.refreshConnectState(ConnectState.connected, chosen.mac);
    onDone?.(items, chosen.mac);
    if (isStartConnect && !chosen.isConnect) connection.reconnect(chosen);
  }

  /** The list anew, the current watch first. It stays what it was while the cloud gives none. */
  async sort(delaySeconds: number, onList: (items: AccountDeviceItem[]) => void): Promise<void> {
    const { presence } = this;
    const isSameSession = presence.untilLogout();
    await new Promise<void>((resolve) => presence.clock.setTimeout(resolve, delaySeconds * 1000));
    const records = await this.fetch();
    const items = await this.describe(records?.length ? records : presence.accountDeviceLists);
    if (!isSameSession()) return;
    const [current] = items;
    if (current) presence.makeCurrent(current);
    else this.prompt.start(_openNotification);
    if (records?.length) presence.accountDeviceLists = items;
    onList(items);
  }

  /** A newly connected watch may be new to the list, too. */
  refreshLater(): void {
    const isSameSession = this.presence.untilLogout();
    this.refresh.start(async () => {
      const items = await this.describe((await this.fetch()) ?? []);
      if (items.length > 0 && isSameSession()) this.presence.accountDeviceLists = items;
    });
  }

  release(): void {
    this.refresh.stop();
    this.prompt.stop();
  }

  private async fetch(): Promise<WatchRecord[] | undefined> {
    const { presence } = this;
    if (!presence.loginInfo) return undefined;
    try {
      const isSameSession = presence.untilLogout();
      const watches = await watchAccount.watches(presence.loginInfo);
      if (isSameSession()) presence.areWatchesKnown = true;
      return watches.filter(({ mac }) => !presence.unfinished.has(mac.toLowerCase()));
    } catch {
      presence.log('the list of watches was not loaded');
      void _openNotification();
      return undefined;
    }
  }

  private async describe(records: readonly ListedWatch[]): Promise<AccountDeviceItem[]> {
    const { presence } = this;
    const linked = presence.isBleOpen ? await linkedWatches() : [];
    return currentFirst(
      records.map(({ mac, pid, type, color = '', nickName, nickname }) => ({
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
