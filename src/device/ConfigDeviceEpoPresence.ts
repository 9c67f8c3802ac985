import UrlUtils from '../cloud/UrlUtils';
import { ConsoleLog } from '../platform/ConsoleLog';
import { backgroundClock, type Clock, type Timer } from '../platform/clock';
import { getCloudBaseUrl } from '../platform/cloudUrls';
import { DataCache } from '../platform/DataCache';
import { isSameDay } from '../platform/dates/calendar';
import { appEvents, type EventSubscription } from '../platform/events';
import { FileStore } from '../platform/FileStore';
import { Iot } from '../platform/native/Iot';
import type { NativeFailure } from '../platform/native/nativeResults';
import { phone } from '../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { isActivityRunning, startActivity, waitForActivityEnd } from './activities';
import { ConnectDevicePresence } from './ConnectDevicePresence';

const HOUR_MS = 3_600_000;
const FRESH_FOR_MS = 12 * HOUR_MS;
/** A watch that asks several times in a row gets one answer. */
const REQUEST_DELAY_MS = 6000;
const DOWNLOAD_SILENCE_MS = 60_000;
const TRANSFER_SILENCE_MS = 90_000;
/** The watch could make nothing of the file. */
const UNUSABLE_FILE = '2';

const epoFile = () =>
  phone.kind === 'ios' ? `${FileStore.cache}/downLoadEpo` : `${FileStore.shared}/downLoadEpo.bin`;

/** Keeps the data fresh that help the watch find satellites, and brings them to it when it asks. */
export class ConfigDeviceEpoPresence {
  private static instance: ConfigDeviceEpoPresence | undefined;

  private resultCallback: (() => void) | undefined;
  private delayEpoInterval: Timer | undefined;
  private requests: EventSubscription | undefined;
  private isAnswering = false;
  private renewal: Promise<void> | undefined;

  constructor(private readonly clock: Clock = backgroundClock) {}

  static getInstance(): ConfigDeviceEpoPresence {
    ConfigDeviceEpoPresence.instance ??= new ConfigDeviceEpoPresence();
    return ConfigDeviceEpoPresence.instance;
  }

  /** Whether the watch can take nothing else, whatever it is that it gets. */
  get isSending(): boolean {
    return isActivityRunning('transfer');
  }

  // The session

  _initEpoPresence(): void {
    this._removeEpoLister();
    this.requests = appEvents.addListener('DeviceBaseEvent', ({ category }) => {
      if (category === 'request_epoFile') this._onOpenDelayEpoInterval();
    });
  }

  _removeEpoLister(): void {
    this.requests?.remove();
    this.requests = undefined;
  }

  /** At logout: what was asked for before it opens nothing any more. */
  _onRelease(): void {
    this._removeEpoLister();
    this._onCloseDelayEpoInterval();
  }

  // The file

  /** `onRequest` is called whenever the watch wants the file. */
  _downloadEpoFileData(onRequest: () => void): void {
    this.resultCallback = onRequest;
    void this.renewOldFile();
  }

  private async renewOldFile(): Promise<void> {
    // A phone that needs room empties the app's cache.
    if (this.isFresh && (await FileStore.exists(epoFile()).catch(() => false))) this.log('the file is fresh');
    else await this.renewFile();
  }

  /** What was fetched in the future was fetched before somebody put the phone's clock right. */
  private get isFresh(): boolean {
    const age = this.clock.now() - DataCache.getInstance().epoConfig.timeStamp;
    return age >= 0 && age < FRESH_FOR_MS;
  }

  private renewFile(): Promise<void> {
    this.renewal ??= this.fetchWhole().finally(() => {
      this.renewal = undefined;
    });
    return this.renewal;
  }

  private async fetchWhole(): Promise<void> {
    const startedAt = this.clock.now();
    try {
      const isWhole = (await this.fetchFile()) || (await this.fetchFile());
      this._onSaveEpoTimeStamp(isWhole ? startedAt : 0);
    } catch (error) {
      this.log(`the file did not come: ${(error as Error).message}`);
    }
  }

  /** Whether the file is whole. Only then it takes the place of the one that is there. */
  private async fetchFile(): Promise<boolean> {
    const { loginHost, autoLoginCache } = DataCache.getInstance();
    const address = getCloudBaseUrl(loginHost) + UrlUtils._onGetEpoFileData();
    const draft = `${epoFile()}.new`;
    const headers = { 'X-JwtToken': autoLoginCache.jwtToken };
    await FileStore.download(address, draft, { headers, timeoutMs: DOWNLOAD_SILENCE_MS });
    const isWhole = await withTimeout(
      DEFAULT_TIMEOUT_MS,
      Iot.devicesManager.checkEpoDataComplete('', draft),
    ).then(
      () => true,
      () => false,
    );
    if (isWhole) await FileStore.copy(draft, epoFile());
    else this.log('the file is not complete');
    await FileStore.remove(draft);
    return isWhole;
  }

  private _onSaveEpoTimeStamp(timeStamp: number): void {
    DataCache.getInstance().saveEpoFileTimeStamp({ timeStamp });
  }

  // The watch

  private _onOpenDelayEpoInterval(): void {
    this._onCloseDelayEpoInterval();
    this.delayEpoInterval = this.clock.setTimeout(() => void this.answerRequest(), REQUEST_DELAY_MS);
  }

  _onCloseDelayEpoInterval(): void {
    if (this.delayEpoInterval) this.clock.clearTimeout(this.delayEpoInterval);
    this.delayEpoInterval = undefined;
  }

  private async answerRequest(): Promise<void> {
    this.delayEpoInterval = undefined;
    if (this.isAnswering) return;
    this.isAnswering = true;
    const isOfToday = isSameDay(DataCache.getInstance().epoConfig.timeStamp, this.clock.now());
    await (isOfToday ? this.renewOldFile() : this.renewFile());
    await waitForActivityEnd('transfer');
    this.isAnswering = false;
    const { currentMac } = ConnectDevicePresence.getInstance();
    const isConnected =
      currentMac !== '' && (await Iot.devicesManager.isDeviceConnect(currentMac).catch(() => false));
    if (isConnected && this.requests) this.resultCallback?.();
    else this.log('no device connect');
  }

  /** It fails when the watch has told nothing for too long, but may still go on: `onSuccess` may follow `onFail`. */
  _onEpoStart(onSuccess: () => void, onFail: () => void): void {
    if (this.isSending) {
      onFail();
      return;
    }
    const endTransfer = startActivity('transfer');
    const giveUp = () => {
      this.log('startEpoFileSend time out');
      end();
      onFail();
    };
    let guard = this.clock.setTimeout(giveUp, TRANSFER_SILENCE_MS);
    const news = appEvents.addListener('EpoEvent', () => {
      this.clock.clearTimeout(guard);
      guard = this.clock.setTimeout(giveUp, TRANSFER_SILENCE_MS);
    });
    const end = () => {
      news.remove();
      this.clock.clearTimeout(guard);
      endTransfer();
    };
    Iot.devicesManager.startEpoFileSend('', epoFile()).then(
      () => {
        end();
        onSuccess();
      },
      ({ code }: NativeFailure) => {
        if (String(code) === UNUSABLE_FILE) {
          this._onSaveEpoTimeStamp(0);
          void this.renewFile();
        }
        end();
        onFail();
      },
    );
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('ConfigDeviceEpoPresence', message);
  }
}
