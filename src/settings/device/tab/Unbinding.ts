import { tellFailure } from '../../../app/widgets/tellFailure';
import { toastShort } from '../../../app/widgets/toast';
import { ask } from '../../../cloud/ask';
import { VmWatchFetchAccess } from '../../../cloud/VmWatchFetchAccess';
import { deleteAboutDevicesInfo } from '../../../device/aboutDevices';
import { ConfigDeviceEpoPresence } from '../../../device/ConfigDeviceEpoPresence';
import { isSameWatch } from '../../../device/ConnectDevicePresence';
import { Strings } from '../../../i18n/lookup';
import { appEvents } from '../../../platform/events';
import { Iot } from '../../../platform/native/Iot';
import { phone } from '../../../platform/phone';
import { StorageUtils } from '../../../platform/StorageUtils';
import { DIAL } from '../../../platform/storageKeys';
import type { DeviceCore } from './DeviceCore';
import type { DeviceParts } from './DeviceParts';

const RETRY_MS = 1000;
const TIP_MS = 100;
const ATTEMPTS = 2;

const { devicesManager } = Iot;
const ignore = () => {};

/** Takes the shown watch out of the account. */
export class Unbinding {
  /** Failed attempts since the last success: only the first of them is followed by another. */
  private count = 0;

  constructor(
    private readonly core: DeviceCore,
    private readonly parts: Pick<DeviceParts, 'watches'>,
  ) {}

  /** The user has confirmed. */
  readonly confirm = (): void => {
    const { core } = this;
    // A second touch must not reach the next watch.
    if (core.state.dialog !== 'unbind') return;
    core.presence._onCloseConnectInterval();
    core.setState({ dialog: undefined });
    this.parts.watches.startLoading();
    void this._onUnBindDevice(core.connectMac);
  };

  private async _onUnBindDevice(mac: string): Promise<void> {
    const { core } = this;
    core.log(`_onUnBindDevice mac:${mac}`);
    core.presence.isActiveDisConnnect = true;
    const request = { mac, placeId: core.loginInfo?.userVO.placeId ?? '' };
    const removed = ask(new VmWatchFetchAccess()._onWatchDeleteDeviceUrl, request);
    StorageUtils.getInstance()._remove(DIAL);
    appEvents.emit('ConnectEvent', { mac, connected: false });
    try {
      await removed;
      await this.clearUp(mac);
    } catch (failure) {
      this.onRefused(mac, failure);
    }
  }

  private clearUp(mac: string): void {
    const { core } = this;
    if (phone.kind === 'ios') void this.lookForPairing(mac);
    ConfigDeviceEpoPresence.getInstance()._onCloseDelayEpoInterval();
    toastShort(Strings('unbindSuccess'));
    deleteAboutDevicesInfo(mac);
    devicesManager.unBindDevice(mac).catch(ignore);
    this._onRemoveDevice(mac);
    this.parts.watches._onRefreshDeviceLists(1);
    this.count = 0;
    core.presence.currentMac = '';
    devicesManager.cancelConnectProgress(mac).catch(ignore);
    this.parts.watches.endLoading();
  }

  /** The watch stays in the account. */
  private onRefused(mac: string, failure: unknown): void {
    const { core } = this;
    core.log(`_onUnBindDevice error: ${failure}`);
    devicesManager.disConnectDevice(mac).catch(ignore);
    this.parts.watches.endLoading();
    this.count++;
    if (this.count < ATTEMPTS) core.after(RETRY_MS, () => void this._onUnBindDevice(mac));
    else tellFailure(failure);
  }

  /** An iPhone keeps its own pairing, which only the user can remove. */
  private async lookForPairing(mac: string): Promise<void> {
    const state = await devicesManager.getDevicePairedState(mac).catch(() => undefined);
    if (state?.isPaired) this.core.after(TIP_MS, () => this.core.setState({ dialog: 'forgetPairing' }));
  }

  private _onRemoveDevice(mac: string): void {
    const { presence, state } = this.core;
    const isOther = (item: { mac: string }) => !isSameWatch(item.mac, mac);
    presence.accountDeviceLists = presence.accountDeviceLists.filter(isOther);
    this.parts.watches.take(state.listData.filter(isOther));
  }
}
