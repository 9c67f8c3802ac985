import { toastShort } from '../../app/widgets/toast';
import {
  type AccountDeviceItem,
  AddDeviceType,
  ConnectDevicePresence,
  isSameWatch,
} from '../../device/ConnectDevicePresence';
import { WatchSettings } from '../../device/enumerations';
import { showModalToConfirmPermission } from '../../device/permissions/explanations';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { height } from '../../platform/windowSize';
import type { HomeCore } from '../HomeCore';
import type { DeviceSheetPart } from '../HomeParts';

export interface DeviceSearchState {
  /** The sheet is wanted. It only shows while its tab is in front. */
  deviceModalShowFlag: boolean;
  /** In the order in which they were found. */
  resultDevices: AccountDeviceItem[];
  /** How far the sheet slides down. */
  changeModelY: number;
}

const SLIDE_MS = 300;
/** Until the sheet has gone and may be opened anew. */
const CLOSING_MS = 400;

/** Looks for watches near the phone, and lets the user choose the one to add. */
export class DeviceSearch extends ScreenModel<DeviceSearchState> implements DeviceSheetPart {
  private readonly presence = ConnectDevicePresence.getInstance();
  /** The sheet shows, or is still on its way out. */
  private waitShow = false;

  constructor(private readonly home: HomeCore) {
    super({ deviceModalShowFlag: false, resultDevices: [], changeModelY: 0 }, home.clock);
    home.untilClosed(() => this.close());
  }

  async _onHomeSearchDevice(): Promise<void> {
    const isBluetoothOn = await Iot.devicesManager.getBleSwitchStatus().catch(() => false);
    if (this.isClosed) return;
    if (!isBluetoothOn) return toastShort(Strings('turnon_bluetooth'));
    if (this.home.state.isRefreshing || this.waitShow) return;
    this.home.homeFlag = true;
    this.waitShow = true;
    this.setState({ deviceModalShowFlag: true });
    this._homeScanDevice();
  }

  _homeScanDevice = (): void => {
    this.setState({ resultDevices: [] });
    this.presence._onStartScanDeviceList(AddDeviceType.scanDeviceList, (found) => {
      const { resultDevices } = this.state;
      if (resultDevices.some(({ mac }) => isSameWatch(mac, found.mac))) return;
      this.setState({ resultDevices: [...resultDevices, found] });
    });
  };

  // The ways out

  /** The sheet leaves downwards, as the finger that touched or dragged it. */
  slideAway = (): void => {
    this.setState({ changeModelY: height });
    this.after(SLIDE_MS, this._onHomeModalDismiss);
  };

  _onHomeModalDismiss = (): void => {
    this._onStopScanDevice();
    this.setState({ deviceModalShowFlag: false, changeModelY: 0 });
    this.after(CLOSING_MS, () => {
      this.waitShow = false;
    });
  };

  choose = async ({ mac, pid, color }: AccountDeviceItem): Promise<void> => {
    const { presence } = this;
    this.home.log(`chosen mac:${mac} pid:${pid}`);
    presence._onScanEventEmitterRelease();
    this.closeAtOnce();
    if (await Iot.devicesManager.isDeviceConnecting().catch(() => false)) {
      presence.isActiveDisConnnect = true;
      Iot.devicesManager.disConnectAllDevice().catch(() => {});
    }
    if (!this.isClosed) presence._onDeviceBounded(mac, pid, color);
  };

  /** Opens the scanner for the code of a watch, once the user knows why the app wants the camera. */
  scanCode = async (): Promise<void> => {
    if (phone.kind === 'android') {
      const reason = StringsWithParams('needs_camera_permission', { s: WatchSettings.app_name });
      const answer = await showModalToConfirmPermission(['camera'], reason).catch(() => 'declined');
      if (answer === 'declined') return;
    }
    if (this.isClosed) return;
    this._onStopScanDevice();
    this.closeAtOnce();
    this.home.navigation.navigate('Scan', { onQrCodeCallback: this._onCheckQrcodeAvailable });
  };

  private readonly _onCheckQrcodeAvailable = (qrText: string): void => {
    this.home.homeFlag = true;
    void this.presence._onQrcodeAddDevice(qrText);
  };

  private closeAtOnce(): void {
    this.waitShow = false;
    this.setState({ deviceModalShowFlag: false });
  }

  private _onStopScanDevice(): void {
    Iot.devicesManager.cancelScan();
    this.presence._onScanEventEmitterRelease();
    this.presence._onCloseConnectInterval();
  }
}
