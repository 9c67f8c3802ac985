import UrlUtils from '../cloud/UrlUtils';
import { ConsoleLog } from '../platform/ConsoleLog';
import { type Clock, systemClock, type Timer } from '../platform/clock';
import { cloudRoot } from '../platform/cloudAddress';
import { DataCache } from '../platform/DataCache';
import { appEvents, type EventSubscription } from '../platform/events';
import { FileStore } from '../platform/FileStore';
import type { NativeFailure } from '../platform/native/conventions';
import { Iot } from '../platform/native/Iot';
import { phone } from '../platform/phone';
import { ConnectDevicePresence } from './ConnectDevicePresence';

/** Whose login opens the cloud's door. */
export interface EpoCredentials {
  clientId: string;
  jwtToken: string;
  vmtoken: string;
  refreshToken: string;
}

const HOUR_MS = 3_600_000;
const FRESH_FOR_MS = 12 * HOUR_MS;
/** A watch that asks several times in a row gets one answer. */
const REQUEST_DELAY_MS = 6000;
const LONGEST_TRANSFER_MS = 90_000;
/** The watch could make nothing of the file. */
const UNUSABLE_FILE = '2';

const epoFile = () =>
  phone.kind === 'ios' ? `${FileStore.cache}/downLoadEpo` : `${FileStore.shared}/downLoadEpo.bin`;

/** Keeps the data fresh that help the watch find satellites, and brings them to it when it asks. */
export class ConfigDeviceEpoPresence {
  private static instance: ConfigDeviceEpoPresence | undefined;

  /** The watch can take nothing else meanwhile. */
  isSending = false;

  private clientId = '';
  private resultCallback: (() => void) | undefined;
  private delayEpoInterval: Timer | undefined;
  private requests: EventSubscription | undefined;

  constructor(private readonly clock: Clock = systemClock) {}

  static getInstance(): ConfigDeviceEpoPresence {
    ConfigDeviceEpoPresence.instance ??= new ConfigDeviceEpoPresence();
    return ConfigDeviceEpoPresence.instance;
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
    this.isSending = false;
    this._removeEpoLister();
    this._onCloseDelayEpoInterval();
  }

  // The file

  /** `onRequest` is called whenever the watch wants the file. */
  _downloadEpoFileData(auth: EpoCredentials, check: boolean, onRequest?: () => void): void {
    this.clientId = auth.clientId;
    this.resultCallback = onRequest;
    void this.download(auth, check, this.clock.now());
  }

  private async download(auth: EpoCredentials, check: boolean, startedAt: number): Promise<void> {
    const cache = DataCache.getInstance();
    if (startedAt - cache.epoConfig.timeStamp < FRESH_FOR_MS) {
      this.log('the file is fresh');
      return;
    }
    try {
      const address = cloudRoot(cache.loginHost) + UrlUtils._onGetEpoFileData();
      await FileStore.download(address, epoFile(), { headers: { 'X-JwtToken': auth.jwtToken } });
    } catch (error) {
      this.log(`the file did not come: ${(error as Error).message}`);
      return;
    }
    if (check) await this._onCheckEpoFileComplete(auth, startedAt);
  }

  private async _onCheckEpoFileComplete(auth: EpoCredentials, timeStamp: number): Promise<void> {
    try {
      await Iot.devicesManager.checkEpoDataComplete('', epoFile());
      this._onSaveEpoTimeStamp(timeStamp);
    } catch {
      this.log('the file is not complete');
      this._downloadEpoFileData(auth, false);
      this._onSaveEpoTimeStamp(0);
    }
  }

  private _onReDownLoadFile(): void {
    const { jwtToken, vmtoken, refreshToken } = DataCache.getInstance().autoLoginCache;
    this._downloadEpoFileData({ clientId: this.clientId, jwtToken, vmtoken, refreshToken }, true);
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
    const { currentMac } = ConnectDevicePresence.getInstance();
    const isConnected =
      currentMac !== '' && (await Iot.devicesManager.isDeviceConnect(currentMac).catch(() => false));
    if (isConnected && this.requests) this.resultCallback?.();
    else this.log('no device connect');
  }

  /** A transfer that outlasts the wait goes on: `onSuccess` may follow `onFail`. */
  _onEpoStart(onSuccess: () => void, onFail: () => void): void {
    this.isSending = true;
    const guard = this.clock.setTimeout(() => {
      this.log('startEpoFileSend time out');
      this.isSending = false;
      onFail();
    }, LONGEST_TRANSFER_MS);
    const end = () => {
      this.clock.clearTimeout(guard);
      this.isSending = false;
    };
    Iot.devicesManager.startEpoFileSend('', epoFile()).then(
      () => {
        end();
        onSuccess();
      },
      ({ code }: NativeFailure) => {
        if (String(code) === UNUSABLE_FILE) {
          this._onSaveEpoTimeStamp(0);
          this._onReDownLoadFile();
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
