import type { LoginInfo } from '../../cloud/loginInfo';
import { type AccountWatch, DataCache } from '../../platform/DataCache';
import { waitForActivityEnd } from '../activities';
import { isSameWatch, type WatchIdentity } from './connectTypes';
import type { PresenceCore } from './PresenceCore';
import { TimerSlot } from './TimerSlot';
import { BindOwner, namedWatches, watchAccount } from './watchAccount';

/** How long the cloud's word holds. */
const TRUST_MS = 600_000;

/** Knows which watches the user has, as the cloud last told it: that holds until it says otherwise. */
export class OwnWatches {
  /** The watch of which the cloud was last asked whose it is, and when. */
  private asked = { mac: '', at: 0 };
  private readonly again: TimerSlot;

  constructor(
    private readonly presence: PresenceCore,
    /** The account has the watch no more, though it was in use. */
    private readonly onLost: (mac: string) => void,
  ) {
    this.again = new TimerSlot(presence.clock, TRUST_MS);
  }

  /** Nothing where the cloud has never told this user's. */
  get known(): readonly AccountWatch[] | undefined {
    const { userId, watches } = this.kept;
    return this.isOwn(userId) ? watches.filter(({ mac }) => !this.isUnfinished(mac)) : undefined;
  }

  /** One that has just been bound is not in the list yet. */
  has(mac: string): boolean {
    if (this.isUnfinished(mac)) return false;
    const last = DataCache.getInstance().lastTimeDeviceInfo;
    const isLast = this.isOwn(last.userId) && isSameWatch(last.deviceId, mac);
    return isLast || (this.known ?? []).some((watch) => isSameWatch(watch.mac, mac));
  }

  /** Asks for the list anew. Nothing when the cloud gives none. */
  async load(): Promise<readonly AccountWatch[] | undefined> {
    const { presence } = this;
    const { loginInfo } = presence;
    if (!loginInfo) return undefined;
    const isSameSession = presence.untilLogout();
    try {
      const watches = await watchAccount.watches(loginInfo);
      if (!isSameSession()) return undefined;
      this.keep(loginInfo, watches);
      const { currentMac, clock } = presence;
      if (watches.some(({ mac }) => isSameWatch(mac, currentMac))) {
        this.asked = { mac: currentMac, at: clock.now() };
      }
      return this.known;
    } catch {
      presence.log('the list of watches was not loaded');
      return undefined;
    }
  }

  /** Has the cloud confirm that the watch in use is still the user's. Nobody waits for that. */
  async confirm(mac: string): Promise<void> {
    const { presence } = this;
    const { loginInfo, clock } = presence;
    const isSure = isSameWatch(mac, this.asked.mac) && clock.now() - this.asked.at < TRUST_MS;
    if (!loginInfo || isSure) return;
    this.asked = { mac, at: clock.now() };
    const isSameSession = presence.untilLogout();
    const owner = await watchAccount.ownerOf(mac, loginInfo).catch(() => undefined);
    if (owner === BindOwner.self || !isSameSession()) return;
    if (owner === undefined) {
      this.again.start(() => void this.confirm(mac));
      return;
    }
    await waitForActivityEnd();
    if (isSameSession()) this.onLost(mac);
  }

  /** The cloud may know something new, or can be asked again. */
  outdate(): void {
    this.asked.at = 0;
  }

  /** The account has just got it, which the cloud's list may not tell before the app ends. */
  add({ mac, pid, color }: WatchIdentity): void {
    const { userId, watches } = this.kept;
    if (!this.isOwn(userId) || watches.some((watch) => isSameWatch(watch.mac, mac))) return;
    const added = { mac, pid: Number(pid), type: '', color };
    DataCache.getInstance().saveAccountWatches({ userId, watches: [...watches, added] });
  }

  forget(mac: string): void {
    const cache = DataCache.getInstance();
    const { userId, watches } = this.kept;
    cache.saveAccountWatches({ userId, watches: watches.filter((watch) => !isSameWatch(watch.mac, mac)) });
    const last = cache.lastTimeDeviceInfo;
    if (isSameWatch(last.deviceId, mac)) cache.saveLastConnectDeviceInfo({ ...last, deviceId: '' });
  }

  /** At logout. */
  release(): void {
    this.again.stop();
    this.outdate();
    DataCache.getInstance().saveAccountWatches({ watches: [] });
  }

  /** A phone may hold a list from before such entries were left out. */
  private get kept() {
    const { userId, watches } = DataCache.getInstance().accountWatches;
    return { userId, watches: namedWatches(watches) };
  }

  private keep({ userVO: { userId } }: LoginInfo, watches: AccountWatch[]): void {
    const cache = DataCache.getInstance();
    const told = { userId, watches };
    if (JSON.stringify(told) !== JSON.stringify(cache.accountWatches)) cache.saveAccountWatches(told);
  }

  private isOwn(userId: number | undefined): boolean {
    return userId !== undefined && userId === this.presence.loginInfo?.userVO.userId;
  }

  isUnfinished(mac: string): boolean {
    return this.presence.unfinished.has(mac.toLowerCase());
  }
}
