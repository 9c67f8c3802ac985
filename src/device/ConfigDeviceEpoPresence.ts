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
const MAX_FILE_AGE_MS = 12 * HOUR_MS;
/** A watch that asks several times in a row gets one answer. */
const RESPONSE_DELAY_MS = 6000;
const DOWNLOAD_TIMEOUT_MS = 60_000;
const TRANSFER_TIMEOUT_MS = 90_000;
/** The watch could make nothing of the file. */
const INVALID_FILE_CODE = '2';

const getEpoFilePath = () =>
  phone.os === 'ios' ? `${FileStore.cache}/downLoadEpo` : `${FileStore.shared}/downLoadEpo.bin`;

/** Keeps the data fresh that help the watch find satellites, and brings them to it when it asks. */
export class ConfigDeviceEpoPresence {
  private static instance: ConfigDeviceEpoPresence | undefined;

  private resultCallback: (() => void) | undefined;
  private delayEpoInterval: Timer | undefined;
  private requestListener: EventSubscription | undefined;
  private isHandlingRequest = false;
  private pendingDownload: Promise<void> | undefined;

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
    this.requestListener = appEvents.addListener('DeviceBaseEvent', ({ category }) => {
      if (category === 'request_epoFile') this._onOpenDelayEpoInterval();
    });
  }

  _removeEpoLister(): void {
    this.requestListener?.remove();
    this.requestListener = undefined;
  }

  /** At logout: what was asked for before it opens nothing any more. */
  _onRelease(): void {
    this._removeEpoLister();
    this._onCloseDelayEpoInterval();
  }

  // The file

  /** `onRequest` is called whenever the watch wants the file. */
  _downloadEpoFileData(onFileRequested: () => void): void {
    this.resultCallback = onFileRequested;
    void this.updateFileIfOld();
  }

  private async updateFileIfOld(): Promise<void> {
    // A phone that needs room empties the app's cache.
    if (this.isFileRecent && (await FileStore.exists(getEpoFilePath()).catch(() => false)))
      this.log('the file is fresh');
    else await this.updateFile();
  }

  /** What was fetched in the future was fetched before somebody put the phone's clock right. */
  private get isFileRecent(): boolean {
    const age = this.clock.now() - DataCache.getInstance().epoConfig.timeStamp;
    return age >= 0 && age < MAX_FILE_AGE_MS;
  }

  private updateFile(): Promise<void> {
    this.pendingDownload ??= this.downloadWithRetry().finally(() => {
      this.pendingDownload = undefined;
    });
    return this.pendingDownload;
  }

  private async downloadWithRetry(): Promise<void> {
    const startedAt = this.clock.now();
    try {
      const isComplete = (await this.downloadFile()) || (await this.downloadFile());
      this._onSaveEpoTimeStamp(isComplete ? startedAt : 0);
    } catch (error) {
      this.log(`the file did not come: ${(error as Error).message}`);
    }
  }

  /** Whether the file is whole. Only then it takes the place of the one that is there. */
  private async downloadFile(): Promise<boolean> {
    const { loginHost, autoLoginCache } = DataCache.getInstance();
    const url = getCloudBaseUrl(loginHost) + UrlUtils._onGetEpoFileData();
    const tempPath = `${getEpoFilePath()}.new`;
    const headers = { 'X-JwtToken': autoLoginCache.jwtToken };
    await FileStore.download(url, tempPath, { headers, timeoutMs: DOWNLOAD_TIMEOUT_MS });
    const isComplete = await withTimeout(
      DEFAULT_TIMEOUT_MS,
      Iot.devicesManager.checkEpoDataComplete('', tempPath),
    ).then(
      () => true,
      () => false,
    );
    if (isComplete) await FileStore.copy(tempPath, getEpoFilePath());
    else this.log('the file is not complete');
    await FileStore.remove(tempPath);
    return isComplete;
  }

  private _onSaveEpoTimeStamp(timeStamp: number): void {
    DataCache.getInstance().saveEpoFileTimeStamp({ timeStamp });
  }

  // The watch

  private _onOpenDelayEpoInterval(): void {
    this._onCloseDelayEpoInterval();
    this.delayEpoInterval = this.clock.setTimeout(() => void this.handleRequest(), RESPONSE_DELAY_MS);
  }

  _onCloseDelayEpoInterval(): void {
    if (this.delayEpoInterval) this.clock.clearTimeout(this.delayEpoInterval);
    this.delayEpoInterval = undefined;
  }

  private async handleRequest(): Promise<void> {
    this.delayEpoInterval = undefined;
    if (this.isHandlingRequest) return;
    this.isHandlingRequest = true;
    const isFromToday = isSameDay(DataCache.getInstance().epoConfig.timeStamp, this.clock.now());
    await (isFromToday ? this.updateFileIfOld() : this.updateFile());
    await waitForActivityEnd('transfer');
    this.isHandlingRequest = false;
    const { currentMac } = ConnectDevicePresence.getInstance();
    const isConnected =
      currentMac !== '' && (await Iot.devicesManager.isDeviceConnect(currentMac).catch(() => false));
    if (isConnected && this.requestListener) this.resultCallback?.();
    else this.log('no device connect');
  }

  /** It fails when the watch has told nothing for too long, but may still go on: `onSuccess` may follow `onFail`. */
  _onEpoStart(onSuccess: () => void, onFail: () => void): void {
    if (this.isSending) {
      onFail();
      return;
    }
    const endTransfer = startActivity('transfer');
    const onTimeout = () => {
      this.log('startEpoFileSend time out');
      cleanUp();
      onFail();
    };
    let timeout = this.clock.setTimeout(onTimeout, TRANSFER_TIMEOUT_MS);
    const progressListener = appEvents.addListener('EpoEvent', () => {
      this.clock.clearTimeout(timeout);
      timeout = this.clock.setTimeout(onTimeout, TRANSFER_TIMEOUT_MS);
    });
    const cleanUp = () => {
      progressListener.remove();
      this.clock.clearTimeout(timeout);
      endTransfer();
    };
    Iot.devicesManager.startEpoFileSend('', getEpoFilePath()).then(
      () => {
        cleanUp();
        onSuccess();
      },
      ({ code }: NativeFailure) => {
        if (String(code) === INVALID_FILE_CODE) {
          this._onSaveEpoTimeStamp(0);
          void this.updateFile();
        }
        cleanUp();
        onFail();
      },
    );
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('ConfigDeviceEpoPresence', message);
  }
}
