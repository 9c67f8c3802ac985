/*
 * Subscribes to scan events, starts a native Bluetooth scan and turns the hits into list items or
 * into the identity of one wanted watch. Both public searches go through `scan`, which drops the
 * previous listener before it adds its own, so a new scan silences the one before.
 * `isLookingAround` marks an open search for any watch, and a search for a single watch gives way
 * to it.
 */
import type { ScanEvent } from '../../platform/eventPayloads';
import { appEvents, type EventSubscription } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import type { NativeFailure } from '../../platform/native/nativeResults';
import { phone } from '../../platform/phone';
import { withTimeout } from '../../platform/withTimeout';
import { DeviceUtil } from '../DeviceUtil';
import { pictureOf } from './colourPictures';
import { type AccountDeviceItem, ConnectState, isSameWatch, type WatchIdentity } from './connectTypes';
import { getConnectedMacs, lastDigits } from './links';
import type { PresenceCore } from './PresenceCore';

/** A search of a slow phone takes a third of it. */
const LONGEST_SEARCH_MS = 60_000;
const ANY_WATCH = '';
const NOTHING_FOUND = '[]';

/**
 * Keeps the first two characters, so 'A1B2' gives 'A1'; a hit without a colour gives an empty tag.
 */
const tagOf = ({ color = '' }: Partial<ScanEvent>) => color.slice(0, 2);

/** Looks for watches by radio. One scan at a time is listened to. */
export class WatchScan {
  private listener: EventSubscription | undefined;
  private isLookingAround = false;

  constructor(
    private readonly presence: PresenceCore,
    private readonly refreshConnectState: (state: ConnectState, mac: string) => void,
  ) {}

  /** Hands on every hit, also a repeated one. */
  async listNearby(onFound: (item: AccountDeviceItem) => void): Promise<void> {
    const { presence } = this;
    const isSameSession = presence.untilLogout();
    const obstacle = await presence.findObstacle();
    if (!isSameSession()) return;
    if (obstacle) {
      presence.fail('', obstacle);
      presence.tellUser(obstacle);
      return;
    }
    const found = await this.scan(ANY_WATCH, async (hit) => {
      if (!(await this.isConnectedNow(hit))) onFound(this.describe(hit));
    });
    if (!isSameSession()) return;
    // A failed scan gives undefined and stops here too, so the connection state is only touched
    // after a scan that ended with an empty list.
    if (found !== NOTHING_FOUND) return;
    this.refreshConnectState(ConnectState.disConnect, ANY_WATCH);
    // That was the search. The watch that the user has may still be there.
    const [linked] = await getConnectedMacs();
    if (linked && isSameSession()) this.refreshConnectState(ConnectState.connected, linked);
  }

  /** Waits for one watch to show itself, and no longer. The user's own search goes first. */
  search(mac: string): Promise<WatchIdentity | undefined> {
    if (this.isLookingAround) return Promise.resolve(undefined);
    return new Promise((resolve) => {
      const scan = this.scan(mac, (hit) => {
        // The listener gets each `ScanEvent`, whichever watch it is about, so other watches are
        // skipped here.
        if (!isSameWatch(hit.mac, mac)) return;
        this.release();
        resolve({ mac: hit.mac.toLowerCase(), pid: hit.pid, color: tagOf(hit) });
      });
      // After a hit this does nothing, because a promise settles only once. It matters when the
      // scan ends, fails or times out without the wanted watch.
      const end = () => resolve(undefined);
      void withTimeout(LONGEST_SEARCH_MS, scan).then(end, end);
    });
  }

  release(): void {
    this.listener?.remove();
    this.listener = undefined;
    this.isLookingAround = false;
  }

  private async scan(mac: string, onHit: (hit: ScanEvent) => void): Promise<string | undefined> {
    this.release();
    // Subscribed before the native scan starts, so that early hits aren't lost.
    const listener = appEvents.addListener('ScanEvent', onHit);
    this.listener = listener;
    this.isLookingAround = mac === ANY_WATCH;
    try {
      // The `await` keeps a rejection inside this `try`, and holds back `finally` until the native
      // scan has ended.
      return await Iot.devicesManager.scanBLEDevice(mac);
    } catch (error) {
      this.presence.fail('', (error as NativeFailure).message);
      return undefined;
    } finally {
      listener.remove();
      // A later scan may have put its own listener in place by now. Releasing without this check
      // would silence that scan and clear its flag.
      if (this.listener === listener) this.release();
    }
  }

  /** Android never shows a connected watch in a scan. */
  private async isConnectedNow({ mac }: ScanEvent): Promise<boolean> {
    if (phone.kind === 'android') return false;
    const [linked = ''] = await getConnectedMacs();
    return isSameWatch(linked, mac);
  }

  private describe(hit: ScanEvent): AccountDeviceItem {
    const color = tagOf(hit);
    return {
      icon: pictureOf(color, this.presence),
      title: DeviceUtil.getWatchName(hit.pid) + lastDigits(hit.mac),
      mac: hit.mac.toLowerCase(),
      pid: hit.pid,
      type: 'dec',
      nickName: hit.name,
      isConnect: false,
      color,
    };
  }
}
