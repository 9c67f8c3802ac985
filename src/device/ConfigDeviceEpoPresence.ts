import UrlUtils from '../cloud/UrlUtils';
import { ConsoleLog } from '../platform/ConsoleLog';
import { backgroundClock } from '../platform/clock';
import { getCloudBaseUrl } from '../platform/cloudUrls';
import { DataCache } from '../platform/DataCache';
import { appEvents, type EventSubscription } from '../platform/events';
import { FileStore } from '../platform/FileStore';
import { Iot } from '../platform/native/Iot';
import type { NativeFailure } from '../platform/native/nativeResults';
import { phone } from '../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { isActivityRunning, startActivity } from './activities';
import { ConnectDevicePresence } from './ConnectDevicePresence';
import { RestartableTimer } from './presence/RestartableTimer';

const HOUR_MS = 3_600_000;
const MAX_FILE_AGE_MS = 12 * HOUR_MS;
/** Wait this long after a request of the watch, so that several requests in a row get only one response. */
const RESPONSE_DELAY_MS = 6000;
const DOWNLOAD_TIMEOUT_MS = 60_000;
const TRANSFER_TIMEOUT_MS = 90_000;
/** Error code of the watch for a file that it can't use. */
const INVALID_FILE_CODE = '2';

const getEpoFilePath = () =>
  phone.os === 'ios' ? `${FileStore.cacheFolder}/downLoadEpo` : `${FileStore.sharedFolder}/downLoadEpo.bin`;

const hasEpoFile = () => FileStore.exists(getEpoFilePath()).catch(() => false);

/**
 * Downloads GPS assistance data (EPO), which helps the watch find satellites, and handles the watch's requests for it.
 */
export class ConfigDeviceEpoPresence {
  private static instance: ConfigDeviceEpoPresence | undefined;

  /** The callback of the last `_downloadEpoFileData` call. */
  private resultCallback: (() => void) | undefined;
  /** The timer that delays the response to a request of the watch. */
  private readonly delayEpoInterval = new RestartableTimer(backgroundClock, RESPONSE_DELAY_MS);
  private requestListener: EventSubscription | undefined;
  private pendingDownload: Promise<void> | undefined;

  static getInstance(): ConfigDeviceEpoPresence {
    ConfigDeviceEpoPresence.instance ??= new ConfigDeviceEpoPresence();
    return ConfigDeviceEpoPresence.instance;
  }

  /** Whether any file is being sent to the watch, not only GPS assistance data. No other transfer can start then. */
  get isSending(): boolean {
    return isActivityRunning('transfer');
  }

  // Session

  /** Starts listening for requests of the watch. */
  _initEpoPresence(): void {
    this._removeEpoLister();
    this.requestListener = appEvents.addListener('DeviceBaseEvent', ({ category }) => {
      if (category === 'request_epoFile') this._onOpenDelayEpoInterval();
    });
  }

  /** Stops listening for requests of the watch. */
  _removeEpoLister(): void {
    this.requestListener?.remove();
    this.requestListener = undefined;
  }

  /** Call this at the logout. Pending requests of the watch have no effect after this. */
  _onRelease(): void {
    this._removeEpoLister();
    this._onCloseDelayEpoInterval();
  }

  // File

  /**
   * Downloads the file if the existing one is too old. `onFileRequested` is called each time the watch requests the
   * file.
   */
  _downloadEpoFileData(onFileRequested: () => void): void {
    this.resultCallback = onFileRequested;
    void this.updateFile();
  }

  /** Downloads the file if the existing one is too old. If a download is running, this waits for it instead. */
  private async updateFile(): Promise<void> {
    // The file may be missing, because the phone clears the app's cache when its storage is full.
    if (this.isFileRecent && (await hasEpoFile())) {
      this.log('the existing file is recent enough');
      return;
    }
    this.pendingDownload ??= this.downloadWithRetry().finally(() => {
      this.pendingDownload = undefined;
    });
    await this.pendingDownload;
  }

  /**
   * Whether the last download was less than 12 hours ago. A time in the future doesn't count: the phone's clock has
   * been corrected since.
   */
  private get isFileRecent(): boolean {
    const age = Date.now() - DataCache.getInstance().epoConfig.timeStamp;
    return age >= 0 && age < MAX_FILE_AGE_MS;
  }

  private async downloadWithRetry(): Promise<void> {
    const startedAt = Date.now();
    try {
      const isComplete = (await this.downloadFile()) || (await this.downloadFile());
      this._onSaveEpoTimeStamp(isComplete ? startedAt : 0);
    } catch (error) {
      this.log(`the download failed: ${(error as Error).message}`);
    }
  }

  /** Downloads the file and replaces the existing one only if the download is complete. Returns whether it was. */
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
    else this.log('the download is incomplete');
    await FileStore.remove(tempPath);
    return isComplete;
  }

  /** Saves when the file was downloaded. With 0, it is downloaded again next time. */
  private _onSaveEpoTimeStamp(timeStamp: number): void {
    DataCache.getInstance().saveEpoFileTimeStamp({ timeStamp });
  }

  // Transfer to the watch

  /** Starts the delay before a request of the watch is handled, or restarts it. */
  private _onOpenDelayEpoInterval(): void {
    this.delayEpoInterval.start(() => void this.handleFileRequest());
  }

  /** Cancels the delayed response to a request of the watch. */
  _onCloseDelayEpoInterval(): void {
    this.delayEpoInterval.stop();
  }

  private async handleFileRequest(): Promise<void> {
    await this.updateFile();
    if (!(await hasEpoFile())) {
      this.log('the watch requested GPS assistance data, but there is none on the phone');
      return;
    }
    const { currentMac } = ConnectDevicePresence.getInstance();
    const isConnected =
      currentMac !== '' && (await Iot.devicesManager.isDeviceConnect(currentMac).catch(() => false));
    if (isConnected && this.requestListener) this.resultCallback?.();
    else this.log('no device connect');
  }

  /**
   * Sends the file to the watch. `onFail` is also called if the watch has reported nothing for too long. The transfer
   * may still be running then, so `onSuccess` may follow.
   */
  _onEpoStart(onSuccess: () => void, onFail: () => void): void {
    if (this.isSending) {
      onFail();
      return;
    }
    const endTransfer = startActivity('transfer');
    const timeoutTimer = new RestartableTimer(backgroundClock, TRANSFER_TIMEOUT_MS);
    const progressListener = appEvents.addListener('EpoEvent', () => timeoutTimer.restart());
    const cleanUp = () => {
      progressListener.remove();
      timeoutTimer.stop();
      endTransfer();
    };
    timeoutTimer.start(() => {
      this.log('startEpoFileSend time out');
      cleanUp();
      onFail();
    });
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
