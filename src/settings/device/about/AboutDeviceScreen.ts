import { ProductInfoManager } from '../../../cloud/ProductInfoManager';
import { getDeviceInfo } from '../../../device/deviceInfo';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';

export interface AboutDeviceParams {
  mac: string;
  pid: string;
  /** Firmware version from the device tab, or empty if it isn't known there. */
  version: string;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    aboutDeviceScreen: AboutDeviceParams;
  }
}

interface AboutDeviceState {
  productName: string;
  swVersion: string;
  serialNumber: string;
}

/**
 * Shows the product name, firmware version, address and serial number of a watch. If the watch doesn't respond, shows
 * the last known values.
 */
export class AboutDeviceScreen extends ScreenModel<AboutDeviceState> {
  constructor(private readonly watch: AboutDeviceParams) {
    super({ productName: '', swVersion: watch.version && `V${watch.version}`, serialNumber: '' });
  }

  override onMount(): void {
    void this._onGetProductName();
    void this._onGetFirmwareVersion();
    void this._onGetSerialNumber();
  }

  private async _onGetProductName(): Promise<void> {
    const product = await ProductInfoManager._findProduct(this.watch.pid).catch(() => undefined);
    if (product) this.setState({ productName: product.name });
  }

  private async _onGetFirmwareVersion(): Promise<void> {
    const { mac } = this.watch;
    const version = await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.getFirmwareVersion(mac)).catch(
      () => undefined,
    );
    const swVersion = version === undefined ? getDeviceInfo(mac)?.softVersion : `V${version}`;
    if (swVersion) this.setState({ swVersion });
  }

  private async _onGetSerialNumber(): Promise<void> {
    const { mac } = this.watch;
    const reportedSerialNumber = await withTimeout(
      DEFAULT_TIMEOUT_MS,
      Iot.devicesManager.getSnNumber(mac),
    ).catch(() => undefined);
    const serialNumber = reportedSerialNumber ?? getDeviceInfo(mac)?.sn;
    if (serialNumber) this.setState({ serialNumber });
  }
}

/** Formats a MAC address for the user, such as "C4:DE:7F:10:A2:B1". */
export const _onChangeMac = (mac: string) =>
  mac.replace(/[a-z\d](?=(?:[a-z\d]{2})+$)/gi, '$&:').toUpperCase();
