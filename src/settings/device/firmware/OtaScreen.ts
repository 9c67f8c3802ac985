import type { ScreenNavigation } from '../../../app/navigation/types';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { toastShort } from '../../../app/widgets/toast';
import { callCloud } from '../../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../../cloud/VmWatchFetchAccess';
import { aboutDevice } from '../../../device/aboutDevices';
import { isConnectedEvent, isSameWatch } from '../../../device/presence/connectTypes';
import { onConnectionLost } from '../../../device/transfer/onConnectionLost';
import type { TransferJob } from '../../../device/transfer/TransferJob';
import { NO_TRANSFER, type TransferEnd, type TransferState } from '../../../device/transfer/TransferState';
import { WatchTransfer } from '../../../device/transfer/WatchTransfer';
import { Strings } from '../../../i18n/lookup';
import type { TranslationKey } from '../../../i18n/registers';
import { ConsoleLog } from '../../../platform/ConsoleLog';
import type { Clock } from '../../../platform/clock';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import { type DownloadProblem, FirmwareFile } from './FirmwareFile';
import { findFirmware, type NewFirmware } from './findFirmware';
import { type FirmwareUpdate, isBatteryLow } from './openFirmwareUpdate';

declare module '../../../app/navigation/types' {
  interface Routes {
    otaScreen: FirmwareUpdate;
  }
}

interface OtaState {
  /** What the watch has, such as "V1.0.12.0". */
  swVersion: string;
  /** What the cloud has for it. Null when there is nothing newer, undefined until it is known. */
  firmware: NewFirmware | null | undefined;
  /** Watch or cloud have not told: the user can ask again. */
  isCheckFailed: boolean;
  phase: 'idle' | 'downloading' | 'updating' | 'updated';
  transfer: TransferState;
  isQuitAsked: boolean;
}

const CHECKS = 3;
/** The watch needs a moment between its agreement and the file. */
const START_DELAY = 100;
const TAP_PAUSE = 1000;

const withV = (version: string) => `V${version.replace(/^v/i, '')}`;

/** Other ends mean that the watch tried and failed. */
const reasons: Partial<Record<TransferEnd, TranslationKey>> = {
  busy: 'device_gallery_error',
  batteryLow: 'update_failed_battery',
  noAnswer: 'requestTimeout',
};

/** Brings new firmware to a watch, which keeps the old one until it has all of the new one. */
export class OtaScreen extends ScreenModel<OtaState> {
  private readonly transfer = new WatchTransfer(this, (transfer) => this.setState({ transfer }));
  private readonly update: FirmwareUpdate;
  private hasLeft = false;
  /** The watch has started anew with its new firmware, and is linked again. */
  private isBack = false;

  constructor(
    private readonly navigation: ScreenNavigation<FirmwareUpdate>,
    clock?: Clock,
  ) {
    const { swVersion } = navigation.params;
    super(
      {
        swVersion: swVersion && withV(swVersion),
        firmware: undefined,
        isCheckFailed: false,
        phase: 'idle',
        transfer: NO_TRANSFER,
        isQuitAsked: false,
      },
      clock,
    );
    this.update = navigation.params;
  }

  override onMount(): void {
    this.navigation.setParams({ back: this._editBack });
    this.keepDisplayOn(true);
    this.addCleanup(() => this.keepDisplayOn(false));
    onConnectionLost(this, this.update.mac, () => void this.onLinkLost());
    this.listen('ConnectEvent', (event) => {
      const isUpdated = this.state.phase === 'updated' && isSameWatch(event.mac, this.update.mac);
      if (isUpdated && isConnectedEvent(event)) this.isBack = true;
    });
    void this.check();
  }

  private keepDisplayOn(isOn: boolean): void {
    Iot.appManager.setScreenDisable(isOn).catch(() => {});
  }

  readonly check = async (): Promise<void> => {
    const { mac, pid } = this.update;
    this.setState({ isCheckFailed: false });
    const version = await this.currentVersion();
    if (!version) return this.setState({ isCheckFailed: true });
    const swVersion = withV(version);
    this.setState({ swVersion });
    for (let left = CHECKS; left > 0 && !this.isUnmounted; left--) {
      try {
        const firmware = await findFirmware({ mac, pid }, swVersion);
        // The maker offers nothing of which it doesn't say what is new.
        return this.setState({ firmware: firmware?.description ? firmware : null });
      } catch (error) {
        log(`no answer about new firmware: ${error}`);
      }
    }
    this.setState({ isCheckFailed: true });
    this.fail('network_error');
  };

  private async currentVersion(): Promise<string | undefined> {
    const { mac, swVersion } = this.update;
    const told = withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.getFirmwareVersion(mac));
    return (await told.catch(() => '')) || swVersion || aboutDevice(mac)?.softVersion;
  }

  // The update

  readonly start = async (): Promise<void> => {
    const { firmware, phase } = this.state;
    if (!firmware || phase !== 'idle' || !TouchFilter.filter(TAP_PAUSE)) return;
    if (isBatteryLow(this.update.battery)) return this.fail('update_failed_battery');
    this.setState({ phase: 'updating' });
    const file = new FirmwareFile(firmware);
    const problem = (await file.isThere()) ? undefined : await this.download(file);
    // The page is gone after a lost link: its watch may be back, but the user has read that the update failed.
    if (this.isUnmounted) return;
    if (problem) return this.fail(problem);
    const end = await this.transfer.send(this.jobFor(file, firmware));
    if (end === 'sent') file.remove().catch((error) => log(`the file stays: ${error}`));
    this.onEnd(end);
  };

  private async download(file: FirmwareFile): Promise<DownloadProblem | undefined> {
    this.setState({ phase: 'downloading' });
    const abort = new AbortController();
    this.addCleanup(() => abort.abort());
    const problem = await file.fetch(abort.signal);
    this.setState({ phase: 'updating' });
    return problem;
  }

  private jobFor({ path = '', kilobytes }: FirmwareFile, { newVersion }: NewFirmware): TransferJob {
    const { mac, pid } = this.update;
    const { devicesManager } = Iot;
    return {
      mac,
      reports: 'UpdateEvent',
      negotiate: async (ask) => {
        await ask(devicesManager.setOtaFilePath(mac, path, String(kilobytes)));
        return ask(devicesManager.consultSppParams(pid, mac));
      },
      start: async () => {
        await new Promise<void>((resolve) => this.runAfter(START_DELAY, resolve));
        await devicesManager.startSppUpdate(pid, mac, newVersion.toUpperCase());
      },
    };
  }

  private onEnd(end: TransferEnd): void {
    log(`the update ended: ${end}`);
    if (this.isUnmounted) return;
    if (end === 'sent') this.onUpdated();
    else if (end === 'linkLost' || end === 'notConnected') void this.onLinkLost();
    else if (end !== 'stopped') {
      if (end === 'noAnswer') this.cancelOnWatch().catch(() => {});
      this.fail(reasons[end] ?? 'update_failed_error');
    }
  }

  private onUpdated(): void {
    this.setState({ phase: 'updated', isQuitAsked: false });
    const { mac, pid } = this.update;
    const record = { pid, deviceId: mac, sn: '1234', swVersion: this.state.swVersion };
    callCloud(new VmWatchFetchAccess()._recordOtaNumber, record).catch(() =>
      log('the cloud has no record of it'),
    );
  }

  private cancelOnWatch(): Promise<unknown> {
    const { mac, pid } = this.update;
    return Iot.devicesManager.cancelSppUpdate(pid, mac);
  }

  private fail(reason: TranslationKey): void {
    if (this.isUnmounted) return;
    toastShort(Strings(reason));
    this.setState({ phase: 'idle', isQuitAsked: false });
    this.report(false);
  }

  // The ways out

  readonly _editBack = (): void => {
    const { phase, transfer } = this.state;
    if (this.hasLeft) return;
    if (transfer.phase === 'starting' || transfer.phase === 'sending') {
      this.setState({ isQuitAsked: true });
    } else if (phase === 'updating') {
      this.giveUp();
    } else {
      if (phase === 'updated') this.report(true);
      this.leave();
    }
  };

  readonly stay = (): void => this.setState({ isQuitAsked: false });

  readonly quit = (): void => this.giveUp();

  /** Once updated, the watch starts anew, which is no loss. */
  private async onLinkLost(): Promise<void> {
    const isBluetoothOn = await withTimeout(
      DEFAULT_TIMEOUT_MS,
      Iot.devicesManager.getBleSwitchStatus(),
    ).catch(() => true);
    const { phase } = this.state;
    if (phase === 'updated' || this.isUnmounted || this.hasLeft) return;
    const reason = isBluetoothOn ? 'update_failed' : 'update_failed_ble';
    toastShort(Strings(phase === 'idle' ? 'connect_device_tip' : reason));
    this.giveUp();
  }

  private giveUp(): void {
    this.cancelOnWatch().then(
      () => this.transfer.drop(),
      () => {},
    );
    this.report(false);
    this.leave();
  }

  private report(success: boolean): void {
    const { mac, pid, otaCallback } = this.update;
    otaCallback?.(mac, pid, success, this.isBack);
  }

  private leave(): void {
    if (this.hasLeft) return;
    this.hasLeft = true;
    this.navigation.pop();
  }
}

function log(message: string): void {
  ConsoleLog._onConsoleLog('OtaScreen', message);
}
