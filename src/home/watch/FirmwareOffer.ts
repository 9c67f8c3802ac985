import { toastShort } from '../../app/widgets/toast';
import type { OtaVersionInfo } from '../../cloud/access/VmDeviceAcess';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { isSameWatch } from '../../device/ConnectDevicePresence';
import { Strings } from '../../i18n/lookup';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { notesIn } from '../../settings/device/firmwareNotes';
import { _dealWithOta } from '../../settings/device/firmwareVersions';
import type { HomeCore } from '../HomeCore';
import type { FirmwarePart } from '../HomeParts';

const LOWEST_BATTERY = 20;
const UNKNOWN_BATTERY = -1;

/** Tells the user of newer firmware for the watch, until he takes it or closes the notice. */
export class FirmwareOffer implements FirmwarePart {
  private askedFor = '';

  constructor(private readonly home: HomeCore) {}

  _onCheckOtaAvailable(mac: string, version: string): void {
    const { home } = this;
    home.log(`_onCheckOtaAvailable mac:${mac} version:${version}`);
    this.askedFor = mac;
    const { jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
    new VmWatchFetchAccess()._onCheckOtaAvailable(
      { clientId: home.state.clientId, jwtToken, vmtoken },
      [{ pid: Number(home.state.pid), deviceId: mac, sessionId: '1234', swVersion: version }],
      (reply) => {
        if (this.askedFor !== mac) return;
        const offer = reply.data?.[0];
        if (offer?.newVersion && _dealWithOta(reply, version)) this.offer(mac, version, offer);
        else this.hide();
      },
      ({ message }) => {
        home.log(`no firmware check: ${message}`);
        if (this.askedFor === mac) this.hide();
      },
    );
  }

  private offer(mac: string, otaOldVersion: string, { newVersion, description }: OtaVersionInfo): void {
    const { home } = this;
    const closed = DataCache.getInstance().newVersionCache;
    if (closed.newVersion === newVersion && isSameWatch(closed.deviceId, mac)) return;
    home._onAnimStart(1);
    home.setState({
      newVersionFlag: true,
      otaNewVersion: newVersion ?? '',
      otaNewDescription: notesIn(home.languageId.startsWith('zh') ? 'chinese' : 'english', description),
      otaOldVersion,
    });
  }

  private hide(): void {
    this.home._onAnimStart(0);
    this.home.setState({ newVersionFlag: false });
  }

  async _onPushToOtaScreen(): Promise<void> {
    const { home } = this;
    const { getCardDataDeviceId: mac, battery, loginInfo, state } = home;
    const isConnected = await Iot.devicesManager.isDeviceConnect(mac).catch(() => false);
    if (home.isClosed) return;
    if (!isConnected) return toastShort(Strings('connect_device_tip'));
    if (battery !== UNKNOWN_BATTERY && battery < LOWEST_BATTERY) {
      return toastShort(Strings('update_failed_battery'));
    }
    home.navigation.navigate('otaScreen', {
      mac,
      pid: String(state.pid),
      swVersion: state.otaOldVersion,
      clientId: state.clientId,
      loginInfo,
      battery,
      otaCallback: this._otaCallback,
    });
  }

  /** The watch starts anew with its new firmware, so its links are of no use any more. */
  private readonly _otaCallback = (mac: string, pid: string, success: boolean) => {
    this.home.log(`_otaCallback mac:${mac} pid:${pid} success:${success}`);
    if (!success) return;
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
