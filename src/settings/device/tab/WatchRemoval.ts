import { showError } from '../../../app/widgets/showError';
import { toastShort } from '../../../app/widgets/toast';
import { callCloud } from '../../../cloud/callCloud';
import { getErrorCode } from '../../../cloud/http';
import { VmWatchFetchAccess } from '../../../cloud/VmWatchFetchAccess';
import { ConfigDeviceEpoPresence } from '../../../device/ConfigDeviceEpoPresence';
import { isSameWatch } from '../../../device/ConnectDevicePresence';
import { deleteAboutDevicesInfo } from '../../../device/deviceInfo';
import { Strings } from '../../../i18n/lookup';
import { appEvents } from '../../../platform/events';
import { Iot } from '../../../platform/native/Iot';
import { phone } from '../../../platform/phone';
import { StorageUtils } from '../../../platform/StorageUtils';
import { DIAL } from '../../../platform/storageKeys';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import type { DeviceScreenBase } from './DeviceScreenBase';
import type { DeviceTabServices } from './DeviceTabServices';

const RETRY_DELAY_MS = 1000;
const PAIRING_TIP_DELAY_MS = 100;
const MAX_ATTEMPTS = 2;
const RESPONSE_TIMEOUT_MS = 5000;

const { devicesManager } = Iot;
const ignoreError = () => {};

/** Removes a watch from the account. */
export class WatchRemoval {
  /** Failed attempts since the last success. Only the first failure is followed by another attempt. */
  private failedAttempts = 0;

  constructor(
    private readonly deviceScreen: DeviceScreenBase,
    private readonly services: Pick<DeviceTabServices, 'watches'>,
  ) {}

  /** Called when the user has confirmed the dialog. */
  readonly removeWatch = (): void => {
    const { deviceScreen } = this;
    const { dialog, dialogWatch } = deviceScreen.state;
    // Ignore the second tap of a double tap, which would remove the next watch.
    if (dialog !== 'remove' || !dialogWatch) return;
    deviceScreen.setState({ dialog: undefined, isRemovingWatch: true });
    void this._onUnBindDevice(dialogWatch.mac);
  };

  /** Has the cloud remove the watch from the account, and then removes it from the app. */
  private async _onUnBindDevice(mac: string): Promise<void> {
    const { deviceScreen } = this;
    deviceScreen.log(`_onUnBindDevice mac:${mac}`);
    // The event below reports a lost connection, so it's only sent if the watch was connected.
    const isConnected = await withTimeout(RESPONSE_TIMEOUT_MS, devicesManager.isDeviceConnect(mac)).catch(
      () => this.isShownAsConnected(mac),
    );
    const request = { mac, placeId: deviceScreen.loginInfo?.userVO.placeId ?? '' };
    const cloudRemovalPromise = callCloud(new VmWatchFetchAccess()._onWatchDeleteDeviceUrl, request);
    StorageUtils.getInstance()._remove(DIAL);
    if (isConnected) {
      deviceScreen.presence.isActiveDisConnnect = true;
      appEvents.emit('ConnectEvent', { mac, connected: false });
    }
    try {
      await cloudRemovalPromise;
    } catch (failure) {
      if (!deviceScreen.isUnmounted) await this.handleFailure(mac, failure);
      return;
    }
    // If the session has ended, the next user's data must stay the same.
    if (!deviceScreen.isUnmounted) await this.removeFromApp(mac);
  }

  private isShownAsConnected(mac: string): boolean {
    return this.deviceScreen.state.listData.some((item) => item.isConnect && isSameWatch(item.mac, mac));
  }

  /** Tries again after the first failure. After the second one, shows an error and connects the watch again. */
  private async handleFailure(mac: string, failure: unknown): Promise<void> {
    const { deviceScreen } = this;
    const { presence } = deviceScreen;
    deviceScreen.log(`_onUnBindDevice error: ${failure}`);
    this.failedAttempts++;
    if (this.failedAttempts < MAX_ATTEMPTS) {
      deviceScreen.runAfter(RETRY_DELAY_MS, () => void this._onUnBindDevice(mac));
      return;
    }
    // The cloud also rejects the second attempt if it has removed the watch, but its first response was lost.
    const watches = getErrorCode(failure) && (await presence.accountWatches.requestWatches());
    if (watches && !presence.accountWatches.has(mac)) return this.removeFromApp(mac);
    showError(failure);
    deviceScreen.setState({ isRemovingWatch: false });
    presence._startConnect(true);
    this.services.watches._onRefreshDeviceLists(0);
  }

  /** Removes the watch from the app, and its pairing from the phone. Then another watch is connected. */
  private async removeFromApp(mac: string): Promise<void> {
    const { deviceScreen } = this;
    const { presence } = deviceScreen;
    this.failedAttempts = 0;
    deviceScreen.setState({ isRemovingWatch: false });
    if (phone.os === 'ios') void this.showPairingTipIfPaired(mac);
    ConfigDeviceEpoPresence.getInstance()._onCloseDelayEpoInterval();
    toastShort(Strings('unbindSuccess'));
    deleteAboutDevicesInfo(mac);
    this._onRemoveDevice(mac);
    // If the app already treats the watch as disconnected, the real disconnect must not be reported again.
    presence.expectedDisconnects.add(mac.toLowerCase());
    devicesManager.cancelConnectProgress(mac).catch(ignoreError);
    // Wait for this, because the old connection would be mistaken for that of the next watch.
    await withTimeout(DEFAULT_TIMEOUT_MS, devicesManager.unBindDevice(mac)).catch(ignoreError);
    presence._startConnect(true);
    this.services.watches._onRefreshDeviceLists(1);
  }

  /** Asks the user to remove the iPhone's own pairing, because the app can't do that. */
  private async showPairingTipIfPaired(mac: string): Promise<void> {
    const pairedState = await devicesManager.getDevicePairedState(mac).catch(() => undefined);
    if (pairedState?.isPaired)
      this.deviceScreen.runAfter(PAIRING_TIP_DELAY_MS, () =>
        this.deviceScreen.setState({ dialog: 'forgetPairing' }),
      );
  }

  /** Removes the watch from the lists of the app. */
  private _onRemoveDevice(mac: string): void {
    const { presence, state } = this.deviceScreen;
    const isAnotherWatch = (item: { mac: string }) => !isSameWatch(item.mac, mac);
    presence.removeAccountWatch(mac);
    this.services.watches.setWatches(state.listData.filter(isAnotherWatch));
  }
}
