import type { LoginInfo } from '../../cloud/loginInfo';
import { systemClock } from '../../platform/clock';
import { type AccountWatch, DataCache } from '../../platform/DataCache';
import { waitForActivityEnd } from '../activities';
import { isSameWatch, type WatchIdentity } from './connectTypes';
import type { PresenceCore } from './PresenceCore';
import { RestartableTimer } from './RestartableTimer';
import { BindOwner, omitInvalidWatches, watchOwnership } from './watchOwnership';

/** How long the cloud's response about the owner of a watch is valid. */
const OWNER_CHECK_INTERVAL_MS = 3_600_000;

/** Stores the user's watches, as in the last response from the cloud. */
export class AccountWatchStore {
  /** How often the app has added or removed a watch. If this changes while a list is loading, the list is outdated. */
  changeCount = 0;
  /** For which watch the owner was last requested, and when. */
  private lastOwnerCheck = { mac: '', time: 0 };
  /**
   * Repeats a failed request about the owner. While the phone's display is off, it may wait. The request is also sent
   * when the network returns or the user opens the app.
   */
  private readonly retryTimer = new RestartableTimer(systemClock, OWNER_CHECK_INTERVAL_MS);

  constructor(
    private readonly presence: PresenceCore,
    /** Called if the watch in use no longer belongs to the account. */
    private readonly onRemovedFromAccount: (mac: string) => void,
  ) {}

  /** The user's watches, or undefined if the cloud hasn't returned them yet. */
  get watches(): readonly AccountWatch[] | undefined {
    const { userId, watches } = this.storedRecord;
    return this.isCurrentUser(userId)
      ? watches.filter(({ mac }) => !this.presence.pendingRemovals.has(mac))
      : undefined;
  }

  /**
   * Whether the watch belongs to the user. The watch that was connected last counts, too, because a newly bound one
   * isn't in the list yet.
   */
  has(mac: string): boolean {
    if (this.presence.pendingRemovals.has(mac)) return false;
    const lastWatch = DataCache.getInstance().lastTimeDeviceInfo;
    const wasConnectedLast = this.isCurrentUser(lastWatch.userId) && isSameWatch(lastWatch.deviceId, mac);
    return wasConnectedLast || (this.watches ?? []).some((watch) => isSameWatch(watch.mac, mac));
  }

  /** Requests the list from the cloud. Returns undefined if that fails. */
  async requestWatches(): Promise<readonly AccountWatch[] | undefined> {
    const { presence } = this;
    const { loginInfo } = presence;
    if (!loginInfo) return undefined;
    const isSameSession = presence.createSessionCheck();
    const { changeCount } = this;
    try {
      const watches = await watchOwnership.requestWatches(loginInfo);
      if (!isSameSession()) return undefined;
      // The response may still contain a watch that was removed in the meantime, or lack a new one. Request it again.
      if (changeCount !== this.changeCount) return this.requestWatches();
      this.saveIfChanged(loginInfo, watches);
      const { currentMac, clock } = presence;
      if (watches.some(({ mac }) => isSameWatch(mac, currentMac))) {
        this.lastOwnerCheck = { mac: currentMac, time: clock.now() };
      }
      return this.watches;
    } catch {
      presence.log('the list of watches could not be loaded');
      return undefined;
    }
  }

  /** Checks in the background whether the watch in use still belongs to the user. */
  async verifyOwner(mac: string): Promise<void> {
    const { presence } = this;
    const { loginInfo, clock } = presence;
    const isRecentlyChecked =
      isSameWatch(mac, this.lastOwnerCheck.mac) &&
      clock.now() - this.lastOwnerCheck.time < OWNER_CHECK_INTERVAL_MS;
    if (!loginInfo || isRecentlyChecked) return;
    this.lastOwnerCheck = { mac, time: clock.now() };
    const isSameSession = presence.createSessionCheck();
    const owner = await watchOwnership.requestOwner(mac, loginInfo).catch(() => undefined);
    if (owner === BindOwner.self || !isSameSession()) return;
    if (owner === undefined) {
      this.retryTimer.start(() => void this.verifyOwner(mac));
      return;
    }
    await waitForActivityEnd();
    if (isSameSession()) this.onRemovedFromAccount(mac);
  }

  /** Makes the next `verifyOwner` call send a request, even if the last one was recent. */
  resetOwnerCheck(): void {
    this.lastOwnerCheck.time = 0;
  }

  /** Adds a watch to the stored list, because the app may be closed before the cloud returns a new list. */
  add({ mac, pid, color }: WatchIdentity): void {
    this.changeCount++;
    const { userId, watches } = this.storedRecord;
    if (!this.isCurrentUser(userId) || watches.some((watch) => isSameWatch(watch.mac, mac))) return;
    const addedWatch = { mac, pid: Number(pid), type: '', color };
    DataCache.getInstance().saveAccountWatches({ userId, watches: [...watches, addedWatch] });
  }

  remove(mac: string): void {
    this.changeCount++;
    const cache = DataCache.getInstance();
    const { userId, watches } = this.storedRecord;
    cache.saveAccountWatches({ userId, watches: watches.filter((watch) => !isSameWatch(watch.mac, mac)) });
    const lastWatch = cache.lastTimeDeviceInfo;
    if (isSameWatch(lastWatch.deviceId, mac)) cache.saveLastConnectDeviceInfo({ ...lastWatch, deviceId: '' });
  }

  /** Call this at the logout. */
  clear(): void {
    this.retryTimer.stop();
    this.resetOwnerCheck();
    DataCache.getInstance().saveAccountWatches({ watches: [] });
  }

  /** The stored list, without the invalid entries that older versions of the app may have saved. */
  private get storedRecord() {
    const { userId, watches } = DataCache.getInstance().accountWatches;
    return { userId, watches: omitInvalidWatches(watches) };
  }

  private saveIfChanged({ userVO: { userId } }: LoginInfo, watches: AccountWatch[]): void {
    const cache = DataCache.getInstance();
    const newRecord = { userId, watches };
    if (JSON.stringify(newRecord) !== JSON.stringify(cache.accountWatches))
      cache.saveAccountWatches(newRecord);
  }

  private isCurrentUser(userId: number | undefined): boolean {
    return userId !== undefined && userId === this.presence.loginInfo?.userVO.userId;
  }
}
