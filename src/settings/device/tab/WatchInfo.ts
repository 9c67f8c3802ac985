import { AppState } from 'react-native';
import { toastShort } from '../../../app/widgets/toast';
import { encryptValue } from '../../../cloud/access/requestHelpers';
import { callCloud, callCloudAs } from '../../../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../../cloud/VmWatchFetchAccess';
import { type AccountDeviceItem, isSameWatch } from '../../../device/ConnectDevicePresence';
import { Strings } from '../../../i18n/lookup';
import type { DeviceBaseEvent } from '../../../platform/eventPayloads';
import { Iot } from '../../../platform/native/Iot';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import { findNewFirmware } from '../firmware/findNewFirmware';
import type { DeviceScreenBase } from './DeviceScreenBase';

const cloudAccess = new VmWatchFetchAccess();

/** Reads the battery level and the firmware version of the shown watch, and reports details of watches to the cloud. */
export class WatchInfo {
  /** Whether a serial number is being read at the moment. */
  private isGetSerial = false;

  constructor(private readonly deviceScreen: DeviceScreenBase) {}

  listen(): void {
    this.deviceScreen.listen('DeviceBaseEvent', (event) => {
      if (event.category === 'battery') this.updateBattery(event);
      if (event.category === 'SerialNumber') void this._onSetVersionAgreementUrl(event.result ?? '');
    });
  }

  _onGetBatteryAndVersion(watch: AccountDeviceItem): void {
    void this._onGetBattery(watch.mac);
    void this._onGetFirmwareVersion(watch);
  }

  /** Requests the battery level. The watch sends it as an event. */
  async _onGetBattery(mac: string): Promise<void> {
    const isConnected = await Iot.devicesManager.isDeviceConnect(mac).catch(() => false);
    if (isConnected) Iot.devicesManager.getBattery(mac).catch(() => {});
  }

  private updateBattery({ battery = '', status }: DeviceBaseEvent): void {
    this.deviceScreen.setState({ battery: Number.parseInt(battery, 16), isCharging: status === '01' });
  }

  /** Shows the firmware version of the watch, and whether the cloud has a newer one. */
  private async _onGetFirmwareVersion({ mac, pid }: AccountDeviceItem): Promise<void> {
    const { deviceScreen } = this;
    const version = await Iot.devicesManager.getFirmwareVersion(mac).catch(() => undefined);
    if (version === undefined) return;
    const isWatchShown = () => isSameWatch(mac, deviceScreen.connectMac);
    if (isWatchShown()) deviceScreen.setState({ firmwareVersion: version });
    const newFirmware = await findNewFirmware({ mac, pid }, version).catch(() => undefined);
    deviceScreen.log(`firmware ${version}, newer: ${newFirmware?.newVersion}`);
    if (isWatchShown()) deviceScreen.setState({ newVersionFlag: newFirmware !== undefined });
  }

  /** Reads the serial number of a newly connected watch and reports it to the cloud. */
  async _onGetSerialNumber(mac: string): Promise<void> {
    if (this.isGetSerial) return;
    this.isGetSerial = true;
    const session = getCurrentSession();
    try {
      if (!(await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.isDeviceConnect(mac)))) return;
      const serialNumber = await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.getSnNumber(mac));
      await this.uploadDeviceInfo(session, mac, serialNumber);
    } catch (error) {
      this.deviceScreen.log(`the watch could not be reported to the cloud: ${(error as Error).message}`);
    } finally {
      this.isGetSerial = false;
    }
  }

  /** Uploads the details of a watch. The MAC address and the serial number are encrypted. */
  private async uploadDeviceInfo(
    session: UserSession,
    mac: string,
    serialNumber: string | null,
  ): Promise<void> {
    const { presence, connectMac, state } = this.deviceScreen;
    const { pid, color } = presence.getWatchIdentity(mac);
    const [sn, deviceId] = [await encryptValue(serialNumber ?? ''), await encryptValue(mac)];
    const protocol = isSameWatch(mac, connectMac) ? state.firmwareVersion : '';
    await callCloudAs(session, cloudAccess._setWatchDeviceInfo, { sn, deviceId, pid, protocol, color });
  }

  /**
   * Reports a serial number that came as an event. The event doesn't contain the MAC address, so it's that of the
   * connected watch. Does nothing if the account doesn't have this watch yet.
   */
  private async _onSetVersionAgreementUrl(sn: string): Promise<void> {
    const { state, loginInfo } = this.deviceScreen;
    const watch = state.listData.find(({ isConnect }) => isConnect);
    if (!watch || !loginInfo) return;
    const { userId } = loginInfo.userVO;
    const request = { userId, deviceId: watch.mac.toLowerCase(), sn, protocol: '' };
    await callCloud(cloudAccess._setVersionAgreementUrl, request).catch(() => {
      // The user hasn't started this request, so don't show its failure when they return to the app.
      if (AppState.currentState !== 'background') toastShort(Strings('network_error'));
    });
  }
}
