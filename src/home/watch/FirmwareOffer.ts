import { isSameWatch } from '../../device/presence/connectTypes';
import type { OfferedFirmware } from '../../platform/cache/recordTypes';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { findFirmware } from '../../settings/device/firmware/findFirmware';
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
    const known = {
      deviceId: mac,
      oldVersion: version,
      newVersion: offer?.newVersion ?? '',
      description: offer?.description,
    };
    DataCache.getInstance().saveOfferedFirmware(known);
    home.setState({ newVersionFlag: this.show(known) });
  }

  /** At the start the notice is there at once when it was there before: the cards then need not make way for it. */
  recall(mac: string): void {
    const { offeredFirmware } = DataCache.getInstance();
    if (isSameWatch(offeredFirmware.deviceId, mac)) this.show(offeredFirmware);
  }

  private show({ deviceId, oldVersion, newVersion, description }: OfferedFirmware): boolean {
    const { home } = this;
    const closed = DataCache.getInstance().newVersionCache;
    const isClosed = closed.newVersion === newVersion && isSameWatch(closed.deviceId, deviceId);
    const isOffered = newVersion !== '' && !isClosed;
    home._onAnimStart(isOffered ? 1 : 0);
    if (isOffered) {
      home.setState({
        otaNewVersion: newVersion,
        otaNewDescription: notesIn(home.languageId.startsWith('zh') ? 'chinese' : 'english', description),
        otaOldVersion: oldVersion,
      });
    }
    return isOffered;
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
