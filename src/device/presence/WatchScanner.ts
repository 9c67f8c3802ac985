import type { ScanEvent } from '../../platform/eventPayloads';
import { appEvents, type EventSubscription } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import type { NativeFailure } from '../../platform/native/nativeResults';
import { phone } from '../../platform/phone';
import { withTimeout } from '../../platform/withTimeout';
import { DeviceUtil } from '../DeviceUtil';
import { getWatchImageUrl } from './colorImages';
import { getConnectedMacs, getMacSuffix } from './connectedWatches';
import { type AccountDeviceItem, ConnectState, isSameWatch, type WatchIdentity } from './connectTypes';
import type { PresenceCore } from './PresenceCore';

/** Even slow phones need only a third of this time. */
const SCAN_TIMEOUT_MS = 60_000;
const ANY_WATCH = '';
const EMPTY_SCAN_RESULT = '[]';

const getColorCode = ({ color = '' }: Partial<ScanEvent>) => color.slice(0, 2);

/** Searches for watches by Bluetooth. Only the results of the latest scan are reported. */
export class WatchScanner {
  private listener: EventSubscription | undefined;
  private isUserScanning = false;

  constructor(
    private readonly presence: PresenceCore,
    private readonly refreshConnectState: (state: ConnectState, mac: string) => void,
  ) {}

  /** Searches for all watches nearby. `onWatchFound` may be called several times for the same watch. */
  async scanForUser(onWatchFound: (item: AccountDeviceItem) => void): Promise<void> {
    const { presence } = this;
    const isSameSession = presence.createSessionCheck();
    const blocker = await presence.checkOrRequestBluetooth();
    if (!isSameSession()) return;
    if (blocker) {
      presence.reportFailure('', blocker);
      presence.showFailure(blocker);
      return;
    }
    const resultJson = await this.scan(ANY_WATCH, async (foundWatch) => {
      if (!(await this.isConnected(foundWatch))) onWatchFound(this.createListItem(foundWatch));
    });
    if (!isSameSession()) return;
    if (resultJson !== EMPTY_SCAN_RESULT) return;
    this.refreshConnectState(ConnectState.disConnect, ANY_WATCH);
    // The state "disconnected" was only for the search. If a watch is connected, restore the state.
    const [connectedMac] = await getConnectedMacs();
    if (connectedMac && isSameSession()) this.refreshConnectState(ConnectState.connected, connectedMac);
  }

  /**
   * Scans until the given watch is found. Returns undefined if it isn't found. While the user is searching for watches,
   * returns undefined at once, so as not to interrupt that search.
   */
  findNearbyWatch(mac: string): Promise<WatchIdentity | undefined> {
    if (this.isUserScanning) return Promise.resolve(undefined);
    return new Promise((resolve) => {
      const scanPromise = this.scan(mac, (foundWatch) => {
        if (!isSameWatch(foundWatch.mac, mac)) return;
        resolve({ mac: foundWatch.mac.toLowerCase(), pid: foundWatch.pid, color: getColorCode(foundWatch) });
      });
      void scanPromise.then(() => resolve(undefined));
    });
  }

  stopListening(): void {
    this.listener?.remove();
    this.listener = undefined;
    this.isUserScanning = false;
  }

  private async scan(
    mac: string,
    onWatchFound: (foundWatch: ScanEvent) => void,
  ): Promise<string | undefined> {
    this.stopListening();
    const listener = appEvents.addListener('ScanEvent', onWatchFound);
    this.listener = listener;
    this.isUserScanning = mac === ANY_WATCH;
    try {
      return await withTimeout(SCAN_TIMEOUT_MS, Iot.devicesManager.scanBLEDevice(mac));
    } catch (error) {
      this.presence.reportFailure('', (error as NativeFailure).message);
      return undefined;
    } finally {
      if (this.listener === listener) this.stopListening();
    }
  }

  /** Whether a found watch is already connected. On Android, scans never find connected watches. */
  private async isConnected({ mac }: ScanEvent): Promise<boolean> {
    if (phone.os === 'android') return false;
    const [connectedMac = ''] = await getConnectedMacs();
    return isSameWatch(connectedMac, mac);
  }

  private createListItem(foundWatch: ScanEvent): AccountDeviceItem {
    const color = getColorCode(foundWatch);
    return {
      icon: getWatchImageUrl(color, this.presence),
      title: DeviceUtil.getWatchName(foundWatch.pid) + getMacSuffix(foundWatch.mac),
      mac: foundWatch.mac.toLowerCase(),
      pid: foundWatch.pid,
      type: 'dec',
      nickName: foundWatch.name,
      isConnect: false,
      color,
    };
  }
}
