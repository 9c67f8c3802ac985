import { type AccountWatch, DataCache } from '../../platform/DataCache';
import { isSameWatch, type WatchIdentity } from './connectTypes';
import type { PresenceCore } from './PresenceCore';
import { BindOwner, watchOwnership } from './watchOwnership';

/** Stores the user's watches, so that the app knows them without a network. */
export class AccountWatchStore {
  /**
   * The watches that the user has removed since the login, in lower case. The cloud or a slow phone may still return
   * them for a while.
   */
  private readonly removedMacs = new Set<string>();

  constructor(
    private readonly presence: PresenceCore,
    /** Called if the current watch no longer belongs to the account. */
    private readonly onRemovedFromAccount: (mac: string) => void,
  ) {}

  /** The user's watches, or undefined if the cloud hasn't returned them yet. */
  get watches(): readonly AccountWatch[] | undefined {
    const { userId, watches } = DataCache.getInstance().accountWatches;
    return userId !== undefined && userId === this.presence.loginInfo?.userVO.userId ? watches : undefined;
  }

  /** Whether the watch belongs to the user. */
  has(mac: string): boolean {
    return (this.watches ?? []).some((watch) => isSameWatch(watch.mac, mac));
  }

  /** Whether the user has removed the watch from the account. */
  isRemoved(mac: string): boolean {
    return this.removedMacs.has(mac.toLowerCase());
  }

  /** Requests the list from the cloud. Returns undefined if that fails. */
  async requestWatches(): Promise<readonly AccountWatch[] | undefined> {
    const { presence } = this;
    const { loginInfo } = presence;
    if (!loginInfo) return undefined;
    const isSameSession = presence.createSessionCheck();
    try {
      const watches = await watchOwnership.requestWatches(loginInfo);
      // The list may lack the current watch because it's new. So ask the cloud who owns it.
      const missingWatch = this.findCurrentWatch(watches) ? undefined : this.findCurrentWatch(this.watches);
      const isStillInAccount =
        missingWatch && (await watchOwnership.requestOwner(missingWatch.mac, loginInfo)) === BindOwner.self;
      if (!isSameSession()) return undefined;
      this.save(isStillInAccount ? [...watches, missingWatch] : watches);
      if (missingWatch && !isStillInAccount) this.onRemovedFromAccount(missingWatch.mac);
      return this.watches;
    } catch {
      presence.log('the list of watches could not be loaded');
      return undefined;
    }
  }

  /** Adds a watch to the stored list, because the app may be closed before the cloud returns a new list. */
  add({ mac, pid, color }: WatchIdentity): void {
    if (!this.has(mac)) this.save([...(this.watches ?? []), { mac, pid: Number(pid), type: '', color }]);
  }

  remove(mac: string): void {
    this.removedMacs.add(mac.toLowerCase());
    this.save(this.watches ?? []);
  }

  /** Call this when the user selects a watch to add it. They may have removed it before. */
  allowWatch(mac: string): void {
    this.removedMacs.delete(mac.toLowerCase());
  }

  /** Call this at the logout. */
  clear(): void {
    this.removedMacs.clear();
    DataCache.getInstance().saveAccountWatches({ watches: [] });
  }

  private findCurrentWatch(watches: readonly AccountWatch[] = []): AccountWatch | undefined {
    return watches.find(({ mac }) => isSameWatch(mac, this.presence.currentMac));
  }

  private save(watches: readonly AccountWatch[]): void {
    DataCache.getInstance().saveAccountWatches({
      userId: this.presence.loginInfo?.userVO.userId,
      watches: watches.filter(({ mac }) => !this.isRemoved(mac)),
    });
  }
}
