/*
 * Removes a watch in two stages: first from the account in the cloud, then from the phone.
 * `confirm` starts the work, `_onUnBindDevice` sends the request, and the result leads to
 * `clearUp` or `onRefused`. `isUnbinding` and the entry in `presence.removals` span the work
 * including a retry, so each final path has to end both. The local unbinding waits for the cloud's
 * consent, because a refused watch stays in the account.
 */
import { showError } from '../../../app/widgets/showError';
import { toastShort } from '../../../app/widgets/toast';
import { callCloud } from '../../../cloud/callCloud';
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
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import type { DeviceCore } from './DeviceCore';
import type { DeviceParts } from './DeviceParts';

const RETRY_MS = 1000;
const TIP_MS = 100;
const ATTEMPTS = 2;
const LONGEST_ANSWER_MS = 5000;

const { devicesManager } = Iot;
const ignore = () => {};

/** Takes a watch out of the account. */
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
    const { dialog, askedAbout } = core.state;
    // A second touch must not reach the next watch.
    if (dialog !== 'unbind' || !askedAbout) return;
    core.setState({ dialog: undefined, isUnbinding: true });
    // Matched by `removals.end` in `clearUp` and after the last failure in `onRefused`. A path
    // that skips it would leave the removal open.
    core.presence.removals.begin(askedAbout.mac);
    void this._onUnBindDevice(askedAbout.mac);
  };

  /**
   * Runs once per attempt, so a retry asks for the connection again.
   */
  private async _onUnBindDevice(mac: string): Promise<void> {
    const { core } = this;
    core.log(`_onUnBindDevice mac:${mac}`);
    // Nobody loses a watch that isn't linked.
    const isLinked = await withTimeout(LONGEST_ANSWER_MS, devicesManager.isDeviceConnect(mac)).catch(() =>
      this.isShownLinked(mac),
    );
    // The place id falls back to an empty string if nobody is logged in.
    const request = { mac, placeId: core.loginInfo?.userVO.placeId ?? '' };
    // Not awaited yet, so the next two lines run while the request is on its way. Don't put an
    // `await` before the `try`: a rejection in the meantime would have no handler.
    const removed = callCloud(new VmWatchFetchAccess()._onWatchDeleteDeviceUrl, request);
    StorageUtils.getInstance()._remove(DIAL);
    if (isLinked) appEvents.emit('ConnectEvent', { mac, connected: false });
    try {
      await removed;
    } catch (failure) {
      // Returns so that `clearUp` can't run for a watch that the cloud has kept.
      return this.onRefused(mac, failure);
    }
    await this.clearUp(mac);
  }

  /**
   * Stands in for the answer of the native module if that fails or takes longer than 5 seconds.
   */
  private isShownLinked(mac: string): boolean {
    return this.core.state.listData.some((item) => item.isConnect && isSameWatch(item.mac, mac));
  }

  /**
   * The user's part comes first: the toast, the shorter list and the end of `isUnbinding` don't
   * wait for the Bluetooth work, which may take until the timeout.
   */
  private async clearUp(mac: string): Promise<void> {
    const { core } = this;
    const { presence } = core;
    // Not awaited, so a slow answer about the pairing doesn't hold up the rest.
    if (phone.kind === 'ios') void this.lookForPairing(mac);
    ConfigDeviceEpoPresence.getInstance()._onCloseDelayEpoInterval();
    toastShort(Strings('unbindSuccess'));
    deleteAboutDevicesInfo(mac);
    this._onRemoveDevice(mac);
    this.count = 0;
    core.setState({ isUnbinding: false });
    // Its link has ended for the app already.
    presence.surplus.add(mac.toLowerCase());
    devicesManager.cancelConnectProgress(mac).catch(ignore);
    // As long as the old link stands it would count as the next one.
    await withTimeout(DEFAULT_TIMEOUT_MS, devicesManager.unBindDevice(mac)).catch(ignore);
    // Reached even if `unBindDevice` fails or times out, because its error is ignored. The list is
    // loaded again only after this.
    presence.removals.end(mac);
    this.parts.watches._onRefreshDeviceLists(1);
  }

  /** The watch stays in the account. */
  private onRefused(mac: string, failure: unknown): void {
    const { core } = this;
    core.log(`_onUnBindDevice error: ${failure}`);
    this.count++;
    // The first failure sets `count` to 1, and 1 < 2 allows another attempt after 1000 ms. The
    // second sets it to 2, and the error is shown.
    if (this.count < ATTEMPTS) {
      // Leaves `isUnbinding` and the removal as they are, because the work goes on.
      core.runAfter(RETRY_MS, () => void this._onUnBindDevice(mac));
      return;
    }
    showError(failure);
    core.setState({ isUnbinding: false });
    core.presence.removals.end(mac);
    this.parts.watches._onRefreshDeviceLists(0);
  }

  /** An iPhone keeps its own pairing, which only the user can remove. */
  private async lookForPairing(mac: string): Promise<void> {
    // If the state can't be read, no tip is shown.
    const state = await devicesManager.getDevicePairedState(mac).catch(() => undefined);
    if (state?.isPaired) this.core.runAfter(TIP_MS, () => this.core.setState({ dialog: 'forgetPairing' }));
  }

  private _onRemoveDevice(mac: string): void {
    const { presence, state } = this.core;
    const isOther = (item: { mac: string }) => !isSameWatch(item.mac, mac);
    presence.forgetOwn(mac);
    // Drops the watch from the shown list at once, without waiting for the refresh at the end of
    // `clearUp`.
    this.parts.watches.take(state.listData.filter(isOther));
  }
}
