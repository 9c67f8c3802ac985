import type { LoginInfo } from '../../cloud/loginInfo';
import { DataCache, type WatchRemoval } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { deleteAboutDevicesInfo } from '../deviceInfo';
import type { AccountWatchStore } from './AccountWatchStore';
import type { ConnectionManager } from './ConnectionManager';
import { isConnectedEvent, isSameWatch } from './connectTypes';
import type { PresenceCore } from './PresenceCore';
import { BindOwner, watchOwnership } from './watchOwnership';

const RETRY_DELAY_MS = 10_000;

/**
 * Watches that the account is to lose. Nobody reaches for one until the cloud has answered, and where the app ends
 * before, the next start of its user goes on.
 */
export class WatchRemovals {
  constructor(
    private readonly presence: PresenceCore,
    private readonly accountWatches: AccountWatchStore,
    private readonly connectionManager: Pick<
      ConnectionManager,
      'releaseWatch' | 'retryCurrentWatch' | 'isAddingOrConnecting'
    >,
    private readonly selectWatch: () => void,
  ) {}

  /** The user has asked for it. */
  start(mac: string): void {
    const { loginInfo, pendingMacs } = this.presence;
    pendingMacs.add(mac.toLowerCase());
    if (loginInfo) this.savePendingRemoval(mac, loginInfo);
    this.connectionManager.releaseWatch(mac);
  }

  /** The cloud has let the watch go, or keeps it for good. What the account has now is connected. */
  finish(mac: string): void {
    this.cancelRemoval(mac, this.presence.loginInfo);
    this.connectionManager.releaseWatch(mac);
    this.connectionManager.retryCurrentWatch();
  }

  resumeAll(loginInfo: LoginInfo): void {
    const { userId } = loginInfo.userVO;
    for (const removal of DataCache.getInstance().pendingWatchRemovals) {
      if (removal.userId === userId)
        void this.removeWithRetries(removal, loginInfo, this.presence.createSessionCheck());
    }
  }

  /**
   * The cloud may have given a new watch to the account before its binding failed or was given up. Such a watch
   * would stand in the account and never connect.
   */
  undoBinding(mac: string, loginInfo: LoginInfo, isSameSession: () => boolean): Promise<void> {
    return this.removeWithRetries(this.savePendingRemoval(mac, loginInfo), loginInfo, isSameSession);
  }

  /** Asks the cloud until it answers, unless the user has added the watch after all or signed out. */
  private async removeWithRetries(
    removal: WatchRemoval,
    loginInfo: LoginInfo,
    isSameSession: () => boolean,
  ): Promise<void> {
    const { mac } = removal;
    this.presence.pendingMacs.add(mac.toLowerCase());
    let isAddedAgain = false;
    const connectListener = appEvents.addListener('ConnectEvent', (event) => {
      if (!isConnectedEvent(event) || !isSameWatch(event.mac, mac)) return;
      isAddedAgain = true;
      // The app may end before the next try.
      deletePendingRemoval(mac, loginInfo);
    });
    let isDone = await this.tryRemoval(removal, loginInfo, () => isAddedAgain);
    while (!isDone) {
      await new Promise<void>((resolve) => this.presence.clock.setTimeout(resolve, RETRY_DELAY_MS));
      if (!isSameSession()) break;
      isDone =
        isAddedAgain ||
        (!this.connectionManager.isAddingOrConnecting &&
          (await this.tryRemoval(removal, loginInfo, () => isAddedAgain)));
    }
    connectListener.remove();
    if (isDone) this.cancelRemoval(mac, loginInfo);
  }

  /** Whether the cloud has answered. */
  private async tryRemoval(
    removal: WatchRemoval,
    loginInfo: LoginInfo,
    isAddedAgain: () => boolean,
  ): Promise<boolean> {
    const { presence } = this;
    const { mac } = removal;
    try {
      if ((await watchOwnership.requestOwner(mac, loginInfo)) !== BindOwner.self || isAddedAgain())
        return true;
      if (!(await isStillWanted(removal, loginInfo))) {
        this.cancelRemoval(mac, loginInfo);
        this.selectWatch();
        return true;
      }
      if (isAddedAgain()) return true;
      await watchOwnership.removeFromAccount(mac, loginInfo);
      deleteAboutDevicesInfo(mac);
      this.accountWatches.remove(mac);
      // A link that has come about all the same ends here for good, and the account's own watch is back.
      const isConnected = await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.isDeviceConnect(mac));
      presence.isActiveDisConnnect ||= isConnected;
      await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.unBindDevice(mac));
      if (isConnected) this.selectWatch();
      return true;
    } catch {
      presence.log(`the cloud has not told whose ${mac} is`);
      return false;
    }
  }

  private savePendingRemoval(mac: string, loginInfo: LoginInfo): WatchRemoval {
    const { signedInAt } = DataCache.getInstance().autoLoginCache;
    const removal = { userId: loginInfo.userVO.userId, mac, signedInAt };
    DataCache.getInstance().savePendingWatchRemovals([...getOtherRemovals(mac, loginInfo), removal]);
    return removal;
  }

  /** Neither this session nor the next start goes on with it. */
  cancelRemoval(mac: string, loginInfo: LoginInfo | undefined): void {
    this.presence.pendingMacs.delete(mac.toLowerCase());
    if (loginInfo) deletePendingRemoval(mac, loginInfo);
  }
}

/** Whoever has been signed in on another phone since may have added the watch there. */
async function isStillWanted({ signedInAt }: WatchRemoval, loginInfo: LoginInfo): Promise<boolean> {
  const isSignedInHere = await watchOwnership.isSignedInHere(loginInfo);
  return isSignedInHere && signedInAt === DataCache.getInstance().autoLoginCache.signedInAt;
}

function deletePendingRemoval(mac: string, loginInfo: LoginInfo): void {
  DataCache.getInstance().savePendingWatchRemovals(getOtherRemovals(mac, loginInfo));
}

function getOtherRemovals(mac: string, { userVO }: LoginInfo): WatchRemoval[] {
  const isOtherRemoval = (removal: WatchRemoval) =>
    removal.userId !== userVO.userId || !isSameWatch(removal.mac, mac);
  return DataCache.getInstance().pendingWatchRemovals.filter(isOtherRemoval);
}
