import { DataCache, type WatchRemoval } from '../../platform/DataCache';
import { isSameWatch } from './connectTypes';

/**
 * The stored list of the watches to remove from the user's account. They don't count as the user's, although the cloud
 * may still return them. A new watch is in the list until it has been added, because the app may be closed before that.
 */
export class PendingRemovals {
  /** Undefined while nobody is logged in. The list is empty then. */
  userId: number | undefined;

  get removals(): WatchRemoval[] {
    return DataCache.getInstance().pendingWatchRemovals.filter(({ userId }) => userId === this.userId);
  }

  find(mac: string): WatchRemoval | undefined {
    return this.removals.find((removal) => isSameWatch(removal.mac, mac));
  }

  has(mac: string): boolean {
    return this.find(mac) !== undefined;
  }

  /** Adds the watch, or replaces its entry. */
  add(mac: string, isNewWatch = false): void {
    const { userId } = this;
    const { signedInAt } = DataCache.getInstance().autoLoginCache;
    if (userId !== undefined) this.replaceEntry(mac, [{ userId, mac, signedInAt, isNewWatch }]);
  }

  delete(mac: string): void {
    this.replaceEntry(mac, []);
  }

  private replaceEntry(mac: string, newEntries: WatchRemoval[]): void {
    const cache = DataCache.getInstance();
    const previousEntry = this.find(mac);
    const otherEntries = cache.pendingWatchRemovals.filter((removal) => removal !== previousEntry);
    cache.savePendingWatchRemovals([...otherEntries, ...newEntries]);
  }
}
