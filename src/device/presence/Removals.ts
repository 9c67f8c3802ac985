import type { LoginInfo } from '../../cloud/loginInfo';
import { DataCache, type WatchRemoval } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { deleteAboutDevicesInfo } from '../aboutDevices';
import type { Connection } from './Connection';
import { isConnectedEvent, isSameWatch } from './connectTypes';
import type { OwnWatches } from './OwnWatches';
import type { PresenceCore } from './PresenceCore';
import { BindOwner, watchAccount } from './watchAccount';

const NEXT_TRY_MS = 10_000;

/**
 * Watches that the account is to lose. Nobody reaches for one until the cloud has answered, and where the app ends
 * before, the next start of its user goes on.
 */
export class Removals {
  constructor(
    private readonly presence: PresenceCore,
    private readonly own: OwnWatches,
    private readonly connection: Pick<Connection, 'dismiss' | 'tryAgain' | 'isTrying'>,
    private readonly choose: () => void,
  ) {}

  /** The user has asked for it. */
  begin(mac: string): void {
    const { loginInfo, unfinished } = this.presence;
    unfinished.add(mac.toLowerCase());
    if (loginInfo) this.note(mac, loginInfo);
    this.connection.dismiss(mac);
  }

  /** The cloud has let the watch go, or keeps it for good. What the account has now is connected. */
  end(mac: string): void {
    this.forget(mac, this.presence.loginInfo);
    this.connection.dismiss(mac);
    this.connection.tryAgain();
  }

  resume(loginInfo: LoginInfo): void {
    const { userId } = loginInfo.userVO;
    for (const removal of DataCache.getInstance().pendingWatchRemovals) {
      if (removal.userId === userId) void this.carryOut(removal, loginInfo, this.presence.untilLogout());
    }
  }

  /**
   * The cloud may have given a new watch to the account before its binding failed or was given up. Such a watch
   * would stand in the account and never connect.
   */
  takeBack(mac: string, loginInfo: LoginInfo, isSameSession: () => boolean): Promise<void> {
    return this.carryOut(this.note(mac, loginInfo), loginInfo, isSameSession);
  }

  /** Asks the cloud until it answers, unless the user has added the watch after all or signed out. */
  private async carryOut(
    removal: WatchRemoval,
    loginInfo: LoginInfo,
    isSameSession: () => boolean,
  ): Promise<void> {
    const { mac } = removal;
    this.presence.unfinished.add(mac.toLowerCase());
    let isAdded = false;
    const links = appEvents.addListener('ConnectEvent', (link) => {
      if (!isConnectedEvent(link) || !isSameWatch(link.mac, mac)) return;
      isAdded = true;
      // The app may end before the next try.
      saveWithout(mac, loginInfo);
    });
    let isSettled = await this.remove(removal, loginInfo, () => isAdded);
    while (!isSettled) {
      await new Promise<void>((resolve) => this.presence.clock.setTimeout(resolve, NEXT_TRY_MS));
      if (!isSameSession()) break;
      isSettled =
        isAdded || (!this.connection.isTrying && (await this.remove(removal, loginInfo, () => isAdded)));
    }
    links.remove();
    if (isSettled) this.forget(mac, loginInfo);
  }

  /** Whether the cloud has answered. */
  private async remove(
    removal: WatchRemoval,
    loginInfo: LoginInfo,
    isAdded: () => boolean,
  ): Promise<boolean> {
    const { presence } = this;
    const { mac } = removal;
    try {
      if ((await watchAccount.ownerOf(mac, loginInfo)) !== BindOwner.self || isAdded()) return true;
      if (!(await isLastWord(removal, loginInfo))) {
        this.forget(mac, loginInfo);
        this.choose();
        return true;
      }
      if (isAdded()) return true;
      await watchAccount.remove(mac, loginInfo);
      deleteAboutDevicesInfo(mac);
      this.own.forget(mac);
      // A link that has come about all the same ends here for good, and the account's own watch is back.
      const isLinked = await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.isDeviceConnect(mac));
      presence.isActiveDisConnnect ||= isLinked;
      await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.unBindDevice(mac));
      if (isLinked) this.choose();
      return true;
    } catch {
      presence.log(`the cloud has not told whose ${mac} is`);
      return false;
    }
  }

  private note(mac: string, loginInfo: LoginInfo): WatchRemoval {
    const { signedInAt } = DataCache.getInstance().autoLoginCache;
    const removal = { userId: loginInfo.userVO.userId, mac, signedInAt };
    DataCache.getInstance().savePendingWatchRemovals([...withoutWatch(mac, loginInfo), removal]);
    return removal;
  }

  /** Neither this session nor the next start goes on with it. */
  forget(mac: string, loginInfo: LoginInfo | undefined): void {
    this.presence.unfinished.delete(mac.toLowerCase());
    if (loginInfo) saveWithout(mac, loginInfo);
  }
}

/** Whoever has been signed in on another phone since may have added the watch there. */
async function isLastWord({ signedInAt }: WatchRemoval, loginInfo: LoginInfo): Promise<boolean> {
  const isHere = await watchAccount.isSignedInHere(loginInfo);
  return isHere && signedInAt === DataCache.getInstance().autoLoginCache.signedInAt;
}

function saveWithout(mac: string, loginInfo: LoginInfo): void {
  DataCache.getInstance().savePendingWatchRemovals(withoutWatch(mac, loginInfo));
}

function withoutWatch(mac: string, { userVO }: LoginInfo): WatchRemoval[] {
  const isOther = (removal: WatchRemoval) =>
    removal.userId !== userVO.userId || !isSameWatch(removal.mac, mac);
  return DataCache.getInstance().pendingWatchRemovals.filter(isOther);
}
