/*
 * Takes one watch through a firmware update: it reads the watch's current version, asks the cloud
 * for something newer, downloads the file and hands it to WatchTransfer. The screen's `phase` goes
 * from 'idle' through 'updating' (and 'downloading' if the file isn't there yet) to 'updated', and
 * a failure leads back to 'idle'. `transferState` runs beside it and tells how far the sending has
 * come. A lost connection and the user's wish to leave end in `closeScreen`, whose `hasClosed`
 * flag stops the asynchronous steps that are still waiting.
 */
import type { ScreenNavigation } from '../../../app/navigation/types';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { toastShort } from '../../../app/widgets/toast';
import { callCloud } from '../../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../../cloud/VmWatchFetchAccess';
import { getDeviceInfo } from '../../../device/deviceInfo';
import { isConnectedEvent, isSameWatch } from '../../../device/presence/connectTypes';
import { onConnectionLost } from '../../../device/transfer/onConnectionLost';
import type { TransferJob } from '../../../device/transfer/TransferJob';
import {
  IDLE_TRANSFER_STATE,
  type TransferResult,
  type TransferState,
} from '../../../device/transfer/TransferState';
import { WatchTransfer } from '../../../device/transfer/WatchTransfer';
import { Strings } from '../../../i18n/lookup';
import type { TranslationKey } from '../../../i18n/registers';
import { ConsoleLog } from '../../../platform/ConsoleLog';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import { type DownloadErrorKey, FirmwareFile } from './FirmwareFile';
import { findNewFirmware, type NewFirmware } from './findNewFirmware';
import { type FirmwareUpdateParams, isBatteryLow } from './openUpdateScreen';

/**
 * Declaration merging adds this screen's route and its parameters to the shared `Routes` type.
 */
declare module '../../../app/navigation/types' {
  interface Routes {
    otaScreen: FirmwareUpdateParams;
  }
}

interface OtaState {
  /** Firmware version of the watch, such as "V1.0.12.0". */
  swVersion: string;
  /** Newer firmware in the cloud. Null if there is none, undefined until the cloud has responded. */
  newFirmware: NewFirmware | null | undefined;
  /** The watch or the cloud didn't respond. The user can try again. */
  hasCheckFailed: boolean;
  /**
   * 'updating' is also set before the file check and during the negotiation, so it doesn't prove
   * that data is being sent. Only `transferState` tells that.
   */
  phase: 'idle' | 'downloading' | 'updating' | 'updated';
  transferState: TransferState;
  isQuitDialogOpen: boolean;
}

/**
 * Counts requests to the cloud only. The watch is asked for its version once per check.
 */
const MAX_CHECK_ATTEMPTS = 3;
/** The watch accepts the update first, and needs a moment before it can receive the file. */
const START_DELAY_MS = 100;
const MIN_TAP_INTERVAL_MS = 1000;

const formatVersion = (version: string) => `V${version.replace(/^v/i, '')}`;

/** Error messages for failed transfers. Any other result means that the watch tried and failed. */
const transferErrorKeys: Partial<Record<TransferResult, TranslationKey>> = {
  busy: 'device_gallery_error',
  batteryLow: 'update_failed_battery',
  timedOut: 'requestTimeout',
};

/** Installs new firmware on a watch. The watch keeps the old firmware until it has received all of the new one. */
export class OtaScreen extends ScreenModel<OtaState> {
  private readonly transfer = new WatchTransfer(this, (transferState) => this.setState({ transferState }));
  private readonly params: FirmwareUpdateParams;
  /**
   * Set just before the screen is popped. It covers the time of the closing animation, in which
   * `isUnmounted` is still false.
   */
  private hasClosed = false;
  /** Whether the watch has restarted with the new firmware and is connected again. */
  private hasReconnected = false;

  constructor(private readonly navigation: ScreenNavigation<FirmwareUpdateParams>) {
    const { swVersion } = navigation.params;
    // An empty version stays empty here, since `formatVersion` would turn it into a lone "V".
    super({
      swVersion: swVersion && formatVersion(swVersion),
      newFirmware: undefined,
      hasCheckFailed: false,
      phase: 'idle',
      transferState: IDLE_TRANSFER_STATE,
      isQuitDialogOpen: false,
    });
    this.params = navigation.params;
  }

  override onMount(): void {
    // Leaving has to go through `_editBack`, which may need to ask the user first.
    this.navigation.setParams({ back: this._editBack });
    this.setDisplayAlwaysOn(true);
    this.addCleanup(() => this.setDisplayAlwaysOn(false));
    onConnectionLost(this, this.params.mac, () => void this.handleDisconnect());
    // A connection counts only after the update is complete. Earlier reconnections say nothing
    // about a restart with the new firmware.
    this.listen('ConnectEvent', (event) => {
      const isUpdated = this.state.phase === 'updated' && isSameWatch(event.mac, this.params.mac);
      if (isUpdated && isConnectedEvent(event)) this.hasReconnected = true;
    });
    void this.checkForUpdate();
  }

  /**
   * A failure is ignored because the update also works without this setting.
   */
  private setDisplayAlwaysOn(isOn: boolean): void {
    Iot.appManager.setScreenDisable(isOn).catch(() => {});
  }

  /**
   * Needs a version before it can ask the cloud, as only the comparison of both tells whether
   * there is an update. It runs on mount and again when the user retries.
   */
  readonly checkForUpdate = async (): Promise<void> => {
    const { mac, pid } = this.params;
    this.setState({ hasCheckFailed: false });
    const version = await this.requestCurrentVersion();
    if (!version) return this.setState({ hasCheckFailed: true });
    const swVersion = formatVersion(version);
    this.setState({ swVersion });
    // Only an exception leads to another attempt. A response returns at once, even if it contains
    // nothing newer.
    for (let attemptsLeft = MAX_CHECK_ATTEMPTS; attemptsLeft > 0 && !this.isUnmounted; attemptsLeft--) {
      try {
        const foundFirmware = await findNewFirmware({ mac, pid }, swVersion);
        // Ignore firmware without release notes: the manufacturer doesn't offer it to users.
        return this.setState({ newFirmware: foundFirmware?.description ? foundFirmware : null });
      } catch (error) {
        log(`checking for new firmware failed: ${error}`);
      }
    }
    this.setState({ hasCheckFailed: true });
    this.showFailure('network_error');
  };

  /**
   * Prefers the watch's own answer, then the version passed to the screen, then the stored device
   * info. A failure or timeout becomes an empty string so that `||` moves on to the next source.
   */
  private async requestCurrentVersion(): Promise<string | undefined> {
    const { mac, swVersion } = this.params;
    const versionPromise = withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.getFirmwareVersion(mac));
    return (await versionPromise.catch(() => '')) || swVersion || getDeviceInfo(mac)?.softVersion;
  }

  readonly startUpdate = async (): Promise<void> => {
    const { newFirmware, phase } = this.state;
    // The phase check rejects a second start while one is running. It's reliable because the phase
    // changes below before the first `await`.
    if (!newFirmware || phase !== 'idle' || !TouchFilter.filter(MIN_TAP_INTERVAL_MS)) return;
    // This is the battery level from when the screen was opened. The watch can still refuse later,
    // which arrives as the result 'batteryLow'.
    if (isBatteryLow(this.params.battery)) return this.showFailure('update_failed_battery');
    this.setState({ phase: 'updating' });
    const file = new FirmwareFile(newFirmware);
    const errorKey = (await file.isDownloaded()) ? undefined : await this.download(file);
    // The screen closes when the user goes back, or when they have read that the connection was lost. Don't continue
    // then, even if the closing animation is still running or the watch is connected again.
    if (this.isUnmounted || this.hasClosed) return;
    if (errorKey) return this.showFailure(errorKey);
    const result = await this.transfer.send(this.createTransferJob(file, newFirmware));
    // Not awaited, so a failed deletion can't delay or spoil a successful update.
    if (result === 'sent')
      file.remove().catch((error) => log(`the firmware file could not be deleted: ${error}`));
    this.handleTransferEnd(result);
  };

  private async download(file: FirmwareFile): Promise<DownloadErrorKey | undefined> {
    this.setState({ phase: 'downloading' });
    const abortController = new AbortController();
    // Unmounting the screen aborts a download that is still running.
    this.addCleanup(() => abortController.abort());
    const errorKey = await file.download(abortController.signal);
    this.setState({ phase: 'updating' });
    return errorKey;
  }

  /**
   * Supplies the steps that WatchTransfer runs. The empty default for `path` only satisfies the
   * type: without a path, the download has already returned an error.
   */
  private createTransferJob({ path = '', sizeKb }: FirmwareFile, { newVersion }: NewFirmware): TransferJob {
    const { mac, pid } = this.params;
    const { devicesManager } = Iot;
    return {
      mac,
      progressEvent: 'UpdateEvent',
      startsEvenIfBusy: true,
      negotiate: async (request) => {
        // The path and size must be set before the negotiation about this file begins.
        await request(devicesManager.setOtaFilePath(mac, path, String(sizeKb)));
        return request(devicesManager.consultSppParams(pid, mac));
      },
      start: async () => {
        await new Promise<void>((resolve) => this.runAfter(START_DELAY_MS, resolve));
        await devicesManager.startSppUpdate(pid, mac, newVersion.toUpperCase());
      },
    };
  }

  /**
   * A lost connection takes the same way as the event from `onConnectionLost`. The result
   * 'stopped' causes neither a message nor a state change.
   */
  private handleTransferEnd(result: TransferResult): void {
    log(`the update has ended: ${result}`);
    if (this.isUnmounted) return;
    if (result === 'sent') this.handleSuccess();
    else if (result === 'connectionLost' || result === 'notConnected') void this.handleDisconnect();
    else if (result !== 'stopped') {
      // The watch may still be busy with the attempt that timed out, so it's told to end it.
      if (result === 'timedOut') this.cancelUpdateOnWatch().catch(() => {});
      this.showFailure(transferErrorKeys[result] ?? 'update_failed_error');
    }
  }

  private handleSuccess(): void {
    this.setState({ phase: 'updated', isQuitDialogOpen: false });
    const { mac, pid } = this.params;
    // `swVersion` is still the version from before the update, because nothing refreshes it after
    // the transfer.
    const record = { pid, deviceId: mac, sn: '1234', swVersion: this.state.swVersion };
    callCloud(new VmWatchFetchAccess()._recordOtaNumber, record).catch(() =>
      log('the update could not be reported to the cloud'),
    );
  }

  private cancelUpdateOnWatch(): Promise<unknown> {
    const { mac, pid } = this.params;
    return Iot.devicesManager.cancelSppUpdate(pid, mac);
  }

  /**
   * Returns to 'idle', which brings back the start button. The screen stays open, so the previous
   * screen can receive several failure reports.
   */
  private showFailure(errorKey: TranslationKey): void {
    if (this.isUnmounted) return;
    toastShort(Strings(errorKey));
    this.setState({ phase: 'idle', isQuitDialogOpen: false });
    this.notifyPreviousScreen(false);
  }

  /** Called when the user goes back. Asks for confirmation while the file is being sent. */
  readonly _editBack = (): void => {
    const { phase, transferState } = this.state;
    // Without this, a second tap during the closing animation would report and pop twice.
    if (this.hasClosed) return;
    // Must come before the check of `phase`, which is 'updating' during the sending too.
    if (transferState.phase === 'starting' || transferState.phase === 'sending') {
      this.setState({ isQuitDialogOpen: true });
    } else if (phase === 'updating') {
      // The negotiation may be under way, so the watch is told to cancel, but there's no progress
      // to lose and no question to ask.
      this.cancelAndClose();
    } else {
      // Before the update and during the download, the watch has nothing to cancel.
      if (phase === 'updated') this.notifyPreviousScreen(true);
      this.closeScreen();
    }
  };

  readonly closeQuitDialog = (): void => this.setState({ isQuitDialogOpen: false });

  readonly quitUpdate = (): void => this.cancelAndClose();

  /** Shows an error and closes the screen, unless the update was successful: the watch restarts then. */
  private async handleDisconnect(): Promise<void> {
    // If the Bluetooth status can't be read, it counts as on, which selects the more general
    // message.
    const isBluetoothOn = await withTimeout(
      DEFAULT_TIMEOUT_MS,
      Iot.devicesManager.getBleSwitchStatus(),
    ).catch(() => true);
    // Read after the wait, since the update may have finished in the meantime.
    const { phase } = this.state;
    // The connection event and the transfer result can both lead here. Whichever closes the screen
    // first makes the other return.
    if (phase === 'updated' || this.isUnmounted || this.hasClosed) return;
    const errorKey = isBluetoothOn ? 'update_failed' : 'update_failed_ble';
    toastShort(Strings(phase === 'idle' ? 'connect_device_tip' : errorKey));
    this.cancelAndClose();
  }

  private cancelAndClose(): void {
    // The local transfer is cancelled only once the cancel command has succeeded. The screen
    // doesn't wait for that.
    this.cancelUpdateOnWatch().then(
      () => this.transfer.cancel(),
      () => {},
    );
    this.notifyPreviousScreen(false);
    this.closeScreen();
  }

  private notifyPreviousScreen(success: boolean): void {
    const { mac, pid, otaCallback } = this.params;
    otaCallback?.(mac, pid, success, this.hasReconnected);
  }

  private closeScreen(): void {
    this.hasClosed = true;
    this.navigation.pop();
  }
}

function log(message: string): void {
  ConsoleLog._onConsoleLog('OtaScreen', message);
}
