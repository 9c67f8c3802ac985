import type { LoginInfo } from '../../cloud/loginInfo';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { waitForForeground } from '../../platform/waitForForeground';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { deleteAboutDevicesInfo } from '../deviceInfo';
import type { AccountWatchStore } from './AccountWatchStore';
import type { ConnectionManager } from './ConnectionManager';
import { getConnectedMacs } from './connectedWatches';
import { isSameWatch } from './connectTypes';
import type { PresenceCore } from './PresenceCore';
import { BindOwner, watchOwnership } from './watchOwnership';

const RETRY_DELAY_MS = 10_000;

/**
 * Removes the watches in the list `pendingRemovals` from the account. If the app is closed before the cloud has
 * responded, the removal continues when the same user starts it again.
 */
export class WatchRemovals {
  constructor(
    private readonly presence: PresenceCore,
    private readonly accountWatches: AccountWatchStore,
    private readonly connectionManager: Pick<
      ConnectionManager,
      'releaseWatch' | 'retryCurrentWatch' | 'isBusyWith'
    >,
    private readonly selectWatch: () => void,
  ) {}

  /** Call this when the user removes a watch. */
  startRemoval(mac: string): void {
    this.presence.pendingRemovals.add(mac);
    this.connectionManager.releaseWatch(mac);
  }

  /**
   * Call this when the cloud has removed the watch or rejected the removal. Then one of the remaining watches is
   * connected.
   */
  finishRemoval(mac: string): void {
    this.presence.pendingRemovals.delete(mac);
    this.connectionManager.releaseWatch(mac);
    this.connectionManager.retryCurrentWatch();
  }

  resumeAll(): void {
    for (const { mac } of this.presence.pendingRemovals.removals) void this.removeIfPending(mac);
  }

  /**
   * Removes a new watch from the account after a failure, because the cloud may have added it already. If the user has
   * added it on another attempt, it stays.
   */
  undoBinding(mac: string): void {
    if (this.accountWatches.has(mac)) return;
    this.presence.pendingRemovals.add(mac);
    void this.removeIfPending(mac);
  }

  /** Removes the watch from the account if it's in the list. Repeats this until the cloud responds. */
  async removeIfPending(mac: string): Promise<void> {
    const { clock, pendingRemovals } = this.presence;
    const isSameSession = this.presence.createSessionCheck();
    // The next session resumes the removal itself.
    while (isSameSession()) {
      if (this.canRemove(mac)) await this.tryRemoval(mac);
      if (!pendingRemovals.has(mac)) return;
      await new Promise<void>((resolve) => clock.setTimeout(resolve, RETRY_DELAY_MS));
      await waitForForeground();
    }
  }

  /** Whether the watch is still in the list, and the user isn't adding or connecting it again. */
  private canRemove(mac: string): boolean {
    return this.presence.pendingRemovals.has(mac) && !this.connectionManager.isBusyWith(mac);
  }

  /** Deletes the watch from the list once it's no longer in the account, or if it has to stay there. */
  private async tryRemoval(mac: string): Promise<void> {
    const { presence } = this;
    const { loginInfo, pendingRemovals } = presence;
    if (!loginInfo) return;
    try {
      const isInAccount = (await watchOwnership.requestOwner(mac, loginInfo)) === BindOwner.self;
      const mustStay = isInAccount && (await this.mustStay(mac, loginInfo));
      if (!this.canRemove(mac)) return;
      if (isInAccount && !mustStay) await watchOwnership.removeFromAccount(mac, loginInfo);
      if (!this.canRemove(mac)) return;
      pendingRemovals.delete(mac);
      if (mustStay) return this.selectWatch();
      this.accountWatches.remove(mac);
      if (isInAccount) await this.removeFromPhone(mac);
    } catch {
      presence.log(`removing ${mac} from the account failed`);
    }
  }

  /**
   * Whether the watch has to stay in the account. This is the case if the phone has connected a new watch, but the app
   * was closed or got no response. It's also the case if the user has logged in on another phone since then, because
   * they may have added the watch there.
   */
  private async mustStay(mac: string, loginInfo: LoginInfo): Promise<boolean> {
    const removal = this.presence.pendingRemovals.find(mac);
    const connectedMacs = removal?.isNewWatch ? await getConnectedMacs() : [];
    if (connectedMacs.some((connectedMac) => isSameWatch(connectedMac, mac))) return true;
    const isLoggedInHere = await watchOwnership.isLoggedInHere(loginInfo);
    return !isLoggedInHere || removal?.signedInAt !== DataCache.getInstance().autoLoginCache.signedInAt;
  }

  /** Removes the pairing and the stored data. If the watch was connected, another one is selected. */
  private async removeFromPhone(mac: string): Promise<void> {
    deleteAboutDevicesInfo(mac);
    const isConnected = await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.isDeviceConnect(mac));
    this.presence.isActiveDisConnnect ||= isConnected;
    await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.unBindDevice(mac));
    if (isConnected) this.selectWatch();
  }
}
