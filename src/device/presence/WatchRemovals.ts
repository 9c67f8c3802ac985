import type { LoginInfo } from '../../cloud/loginInfo';
import { DataCache, type WatchRemoval } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { waitForForeground } from '../../platform/waitForForeground';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { deleteAboutDevicesInfo } from '../deviceInfo';
import type { AccountWatchStore } from './AccountWatchStore';
import type { ConnectionManager } from './ConnectionManager';
import { isConnectedEvent, isSameWatch } from './connectTypes';
import type { PresenceCore } from './PresenceCore';
import { BindOwner, watchOwnership } from './watchOwnership';

const RETRY_DELAY_MS = 10_000;

/**
 * Removes watches from the account. They aren't connected until the cloud has responded. If the app is closed before
 * that, the removal continues when the same user starts it again.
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

  /** Call this when the user removes a watch. */
  startRemoval(mac: string): void {
    const { loginInfo, pendingMacs } = this.presence;
    pendingMacs.add(mac.toLowerCase());
    if (loginInfo) this.savePendingRemoval(mac, loginInfo);
    this.connectionManager.releaseWatch(mac);
  }

  /**
   * Call this when the cloud has removed the watch or rejected the removal. Then one of the remaining watches is
   * connected.
   */
  finishRemoval(mac: string): void {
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
   * Removes a new watch from the account if its binding has failed or was cancelled. The cloud may have added it
   * already, although it can't be connected.
   */
  undoBinding(mac: string, loginInfo: LoginInfo, isSameSession: () => boolean): Promise<void> {
    return this.removeWithRetries(this.savePendingRemoval(mac, loginInfo), loginInfo, isSameSession);
  }

  /**
   * Repeats the removal until the cloud responds. Stops if the watch has been added again or the user has logged out.
   */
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
      connectListener.remove();
      // Do this now, because the app may be closed before the next attempt.
      this.cancelRemoval(mac, loginInfo);
    });
    let isDone = await this.tryRemoval(removal, loginInfo, () => isAddedAgain);
    while (!isDone) {
      await new Promise<void>((resolve) => this.presence.clock.setTimeout(resolve, RETRY_DELAY_MS));
      await waitForForeground();
      if (!isSameSession()) break;
      if (isAddedAgain) isDone = true;
      else if (!this.connectionManager.isAddingOrConnecting)
        isDone = await this.tryRemoval(removal, loginInfo, () => isAddedAgain);
    }
    connectListener.remove();
    // If the watch has been added again, the user may be removing it again, too.
    if (isDone && !isAddedAgain) this.cancelRemoval(mac, loginInfo);
  }

  /** Returns true if the removal is done or no longer wanted, and false if it has to be repeated. */
  private async tryRemoval(
    removal: WatchRemoval,
    loginInfo: LoginInfo,
    isAddedAgain: () => boolean,
  ): Promise<boolean> {
    const { presence } = this;
    const { mac } = removal;
    try {
      const owner = await watchOwnership.requestOwner(mac, loginInfo);
      if (isAddedAgain()) return true;
      if (owner !== BindOwner.self) {
        // Another user may have logged in since the request.
        if (presence.loginInfo?.userVO.userId === removal.userId) this.accountWatches.remove(mac);
        return true;
      }
      if (!(await isRemovalStillValid(removal, loginInfo))) {
        this.cancelRemoval(mac, loginInfo);
        this.selectWatch();
        return true;
      }
      if (isAddedAgain()) return true;
      await watchOwnership.removeFromAccount(mac, loginInfo);
      deleteAboutDevicesInfo(mac);
      this.accountWatches.remove(mac);
      // The watch may have been connected in the meantime. If so, disconnect it and select another one.
      const isConnected = await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.isDeviceConnect(mac));
      presence.isActiveDisConnnect ||= isConnected;
      await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.unBindDevice(mac));
      if (isConnected) this.selectWatch();
      return true;
    } catch {
      presence.log(`removing ${mac} from the account failed`);
      return false;
    }
  }

  private savePendingRemoval(mac: string, loginInfo: LoginInfo): WatchRemoval {
    const { signedInAt } = DataCache.getInstance().autoLoginCache;
    const removal = { userId: loginInfo.userVO.userId, mac, signedInAt };
    DataCache.getInstance().savePendingWatchRemovals([...getOtherRemovals(mac, loginInfo), removal]);
    return removal;
  }

  /** Deletes a pending removal, so that it continues neither now nor at the next start. */
  cancelRemoval(mac: string, loginInfo: LoginInfo | undefined): void {
    this.presence.pendingMacs.delete(mac.toLowerCase());
    if (loginInfo) deletePendingRemoval(mac, loginInfo);
  }
}

/**
 * Whether the removal is still valid. If the user has logged in on another phone since then, they may have added the
 * watch again there.
 */
async function isRemovalStillValid({ signedInAt }: WatchRemoval, loginInfo: LoginInfo): Promise<boolean> {
  const isLoggedInHere = await watchOwnership.isLoggedInHere(loginInfo);
  return isLoggedInHere && signedInAt === DataCache.getInstance().autoLoginCache.signedInAt;
}

function deletePendingRemoval(mac: string, loginInfo: LoginInfo): void {
  DataCache.getInstance().savePendingWatchRemovals(getOtherRemovals(mac, loginInfo));
}

function getOtherRemovals(mac: string, { userVO }: LoginInfo): WatchRemoval[] {
  const isOtherRemoval = (removal: WatchRemoval) =>
    removal.userId !== userVO.userId || !isSameWatch(removal.mac, mac);
  return DataCache.getInstance().pendingWatchRemovals.filter(isOtherRemoval);
}
