import { isSameWatch } from '../../device/ConnectDevicePresence';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { findFirmware, type NewFirmware } from '../../settings/device/firmware/findFirmware';
import { notesIn } from '../../settings/device/firmware/firmwareNotes';
import { openFirmwareUpdate } from '../../settings/device/firmware/openFirmwareUpdate';
import type { HomeCore } from '../HomeCore';

/** Tells the user of newer firmware for the watch, until he takes it or closes the notice. */
export class FirmwareOffer {
  private askedFor = '';

  constructor(private readonly home: HomeCore) {}

  async _onCheckOtaAvailable(mac: string, version: string): Promise<void> {
    const { home } = this;
    home.log(`_onCheckOtaAvailable mac:${mac} version:${version}`);
    this.askedFor = mac;
    const offer = await findFirmware({ mac, pid: String(home.state.pid) }, version).catch(() => undefined);
    if (this.askedFor !== mac) return;
    if (offer) this.offer(mac, version, offer);
    else this.hide();
  }

  private offer(mac: string, otaOldVersion: string, { newVersion, description }: NewFirmware): void {
    const { home } = this;
    const closed = DataCache.getInstance().newVersionCache;
    if (closed.newVersion === newVersion && isSameWatch(closed.deviceId, mac)) return;
    home._onAnimStart(1);
    home.setState({
      newVersionFlag: true,
      otaNewVersion: newVersion,
      otaNewDescription: notesIn(home.languageId.startsWith('zh') ? 'chinese' : 'english', description),
      otaOldVersion,
    });
  }

  /** The watch is away: the cloud may still be about to answer. */
  withdraw(): void {
    this.askedFor = '';
    this.hide();
  }

  private hide(): void {
    this.home._onAnimStart(0);
    this.home.setState({ newVersionFlag: false });
  }

  _onPushToOtaScreen(): Promise<void> {
    const { navigation, getCardDataDeviceId: mac, battery, state } = this.home;
    return openFirmwareUpdate(navigation, {
      mac,
      pid: String(state.pid),
      swVersion: state.otaOldVersion,
      battery,
      otaCallback: this._otaCallback,
    });
  }

  /** The watch starts anew with its new firmware, so its links are of no use any more, unless it is back already. */
  private readonly _otaCallback = (mac: string, pid: string, success: boolean, isBack: boolean) => {
    this.home.log(`_otaCallback mac:${mac} pid:${pid} success:${success}`);
    if (!success || isBack) return;
    Iot.devicesManager.disConnectAllDevice().catch(() => {});
    this.home.log('disConnectAllDevice');
  };

  /** The same watch gets no second notice of this version. */
  _onCloseOtaView(): void {
    const { getCardDataDeviceId, state } = this.home;
    DataCache.getInstance().saveNewVersion({
      deviceId: getCardDataDeviceId,
      newVersion: state.otaNewVersion,
    });
    this.hide();
  }
}
