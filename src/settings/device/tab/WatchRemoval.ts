import { showError } from '../../../app/widgets/showError';
import { toastShort } from '../../../app/widgets/toast';
import { callCloud } from '../../../cloud/callCloud';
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
import type { DeviceCore } from './DeviceCore';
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
    private readonly core: DeviceCore,
    private readonly services: Pick<DeviceTabServices, 'watches'>,
  ) {}

  /** Called when the user has confirmed the dialog. */
  readonly confirm = (): void => {
    const { core } = this;
    const { dialog, dialogWatch } = core.state;
    // Ignore the second tap of a double tap, which would remove the next watch.
    if (dialog !== 'remove' || !dialogWatch) return;
    core.setState({ dialog: undefined, isRemovingWatch: true });
    core.presence.watchRemovals.startRemoval(dialogWatch.mac);
    void this._onUnBindDevice(dialogWatch.mac);
  };

  /** Has the cloud remove the watch from the account, and then removes it from the app. */
  private async _onUnBindDevice(mac: string): Promise<void> {
    const { core } = this;
    core.log(`_onUnBindDevice mac:${mac}`);
    // The event below reports a lost connection, so it's only sent if the watch was connected.
    const isConnected = await withTimeout(RESPONSE_TIMEOUT_MS, devicesManager.isDeviceConnect(mac)).catch(
      () => this.isShownAsConnected(mac),
    );
    const request = { mac, placeId: core.loginInfo?.userVO.placeId ?? '' };
    const cloudRemoval = callCloud(new VmWatchFetchAccess()._onWatchDeleteDeviceUrl, request);
    StorageUtils.getInstance()._remove(DIAL);
    if (isConnected) appEvents.emit('ConnectEvent', { mac, connected: false });
    try {
      await cloudRemoval;
    } catch (failure) {
      return this.handleFailure(mac, failure);
    }
    await this.finishRemoval(mac);
  }

  private isShownAsConnected(mac: string): boolean {
    return this.core.state.listData.some((item) => item.isConnect && isSameWatch(item.mac, mac));
  }

  private async finishRemoval(mac: string): Promise<void> {
    const { core } = this;
    const { presence } = core;
    if (phone.os === 'ios') void this.checkForPairing(mac);
    ConfigDeviceEpoPresence.getInstance()._onCloseDelayEpoInterval();
    toastShort(Strings('unbindSuccess'));
    deleteAboutDevicesInfo(mac);
    this._onRemoveDevice(mac);
    this.failedAttempts = 0;
    core.setState({ isRemovingWatch: false });
    // The app already treats the watch as disconnected, so the real disconnect must not be reported again.
    presence.expectedDisconnects.add(mac.toLowerCase());
    devicesManager.cancelConnectProgress(mac).catch(ignoreError);
    // Wait for this, because the old connection would be mistaken for that of the next watch.
    await withTimeout(DEFAULT_TIMEOUT_MS, devicesManager.unBindDevice(mac)).catch(ignoreError);
    presence.watchRemovals.finishRemoval(mac);
    this.services.watches._onRefreshDeviceLists(1);
  }

  /** Tries again after the first failure. After the second one, shows an error and keeps the watch in the account. */
  private handleFailure(mac: string, failure: unknown): void {
    const { core } = this;
    core.log(`_onUnBindDevice error: ${failure}`);
    this.failedAttempts++;
    if (this.failedAttempts < MAX_ATTEMPTS) {
      core.runAfter(RETRY_DELAY_MS, () => void this._onUnBindDevice(mac));
      return;
    }
    showError(failure);
    core.setState({ isRemovingWatch: false });
    core.presence.watchRemovals.finishRemoval(mac);
    this.services.watches._onRefreshDeviceLists(0);
  }

  /** Asks the user to remove the iPhone's own pairing, because the app can't do that. */
  private async checkForPairing(mac: string): Promise<void> {
    const state = await devicesManager.getDevicePairedState(mac).catch(() => undefined);
    if (state?.isPaired)
      this.core.runAfter(PAIRING_TIP_DELAY_MS, () => this.core.setState({ dialog: 'forgetPairing' }));
  }

  /** Removes the watch from the lists of the app. */
  private _onRemoveDevice(mac: string): void {
    const { presence, state } = this.core;
    const isAnotherWatch = (item: { mac: string }) => !isSameWatch(item.mac, mac);
    presence.removeAccountWatch(mac);
    this.services.watches.setWatches(state.listData.filter(isAnotherWatch));
  }
}
