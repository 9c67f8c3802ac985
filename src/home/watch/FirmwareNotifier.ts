import { saveAboutDevicesInfo } from '../../device/deviceInfo';
import { isSameWatch } from '../../device/presence/connectTypes';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { findNewFirmware } from '../../settings/device/firmware/findNewFirmware';
import { openUpdateIfConnected } from '../../settings/device/firmware/openUpdateScreen';
import { getReleaseNotes } from '../../settings/device/firmware/releaseNotes';
import type { HomeScreenBase } from '../HomeScreenBase';

/** Notifies the user of new firmware for the watch, until they install it or close the notice. */
export class FirmwareNotifier {
  private checkedMac = '';

  constructor(private readonly homeScreen: HomeScreenBase) {}

  /** Reads the version and the serial number of the watch, and checks for new firmware. */
  async _onGetFirmwareVersion(mac: string): Promise<void> {
    try {
      const version = await Iot.devicesManager.getFirmwareVersion(mac);
      if (this.homeScreen.isUnmounted) return;
      void this._onCheckOtaAvailable(mac, version);
      const serialNumber = await Iot.devicesManager.getSnNumber(mac);
      saveAboutDevicesInfo(mac, serialNumber ?? '', version);
    } catch {
      // The watch has disconnected. Its values are read after the next connection.
    }
  }

  /** Checks whether there is newer firmware than `version`, and shows or hides the notice. */
  async _onCheckOtaAvailable(mac: string, version: string): Promise<void> {
    const { homeScreen } = this;
    homeScreen.log(`_onCheckOtaAvailable mac:${mac} version:${version}`);
    this.checkedMac = mac;
    const firmware = await findNewFirmware({ mac, pid: String(homeScreen.state.pid) }, version).catch(
      () => undefined,
    );
    if (this.checkedMac !== mac) return;
    const closedNotice = DataCache.getInstance().newVersionCache;
    const isClosed =
      closedNotice.newVersion === firmware?.newVersion && isSameWatch(closedNotice.deviceId, mac);
    if (!firmware || isClosed) {
      this.hideNotice();
      return;
    }
    homeScreen.setState({
      newVersionFlag: true,
      otaNewVersion: firmware.newVersion,
      otaNewDescription: getReleaseNotes(
        homeScreen.languageId.startsWith('zh') ? 'chinese' : 'english',
        firmware.description,
      ),
      otaOldVersion: version,
    });
    homeScreen._onAnimStart(1);
  }

  /** Call when the watch has disconnected. Ignores a response from the cloud that is still pending. */
  cancelNotice(): void {
    this.checkedMac = '';
    this.hideNotice();
  }

  private hideNotice(): void {
    this.homeScreen._onAnimStart(0);
    this.homeScreen.setState({ newVersionFlag: false });
  }

  /** Opens the firmware update. */
  _onPushToOtaScreen(): Promise<void> {
    const { navigation, getCardDataDeviceId: mac, battery, state } = this.homeScreen;
    return openUpdateIfConnected(navigation, {
      mac,
      pid: String(state.pid),
      swVersion: state.otaOldVersion,
      battery,
      otaCallback: this._otaCallback,
    });
  }

  /**
   * Called after the update. The watch has restarted with the new firmware, so the old connection is closed, unless the
   * watch has already connected again.
   */
  private readonly _otaCallback = (mac: string, pid: string, success: boolean, hasReconnected: boolean) => {
    this.homeScreen.log(`_otaCallback mac:${mac} pid:${pid} success:${success}`);
    if (!success || hasReconnected) return;
    Iot.devicesManager.disConnectAllDevice().catch(() => {});
    this.homeScreen.log('disConnectAllDevice');
  };

  /** Closes the notice, and doesn't show it again for the same watch and version. */
  _onCloseOtaView(): void {
    const { getCardDataDeviceId: cardWatchMac, state } = this.homeScreen;
    DataCache.getInstance().saveNewVersion({
      deviceId: cardWatchMac,
      newVersion: state.otaNewVersion,
    });
    this.hideNotice();
  }
}
