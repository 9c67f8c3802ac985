import { toastShort } from '../../../app/widgets/toast';
import { checkWatchConnection } from '../../../device/checkWatchConnection';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';

export interface FindDeviceParams {
  mac: string;
  pid: string;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    findDeviceScreen: FindDeviceParams;
  }
}

/** Makes the watch ring so that the user can find it. `isRing` is true while it rings. */
export class FindDeviceScreen extends ScreenModel<{ isRing: boolean }> {
  constructor(private readonly mac: string) {
    super({ isRing: false });
  }

  override onMount(): void {
    this.listen('DeviceBaseEvent', ({ category }) => {
      if (category === 'findWatch') this.setState({ isRing: false });
    });
  }

  /** Stops the ringing, because the user can't do it after closing the screen. */
  override onUnmount(): void {
    super.onUnmount();
    if (this.state.isRing) void this.stopRinging();
  }

  readonly toggleRinging = (): void => void (this.state.isRing ? this.stopRinging() : this.startRinging());

  private async startRinging(): Promise<void> {
    if (!(await this.sendCommand((mac) => Iot.devicesManager.findDevice(mac)))) return;
    // The user may have closed the screen before the watch responded.
    if (this.isUnmounted) return void this.stopRinging();
    toastShort(Strings('order_tip'));
    this.setState({ isRing: true });
  }

  private async stopRinging(): Promise<void> {
    if (await this.sendCommand((mac) => Iot.devicesManager.stopFindDevice(mac)))
      this.setState({ isRing: false });
  }

  /** Sends a command and returns whether the watch accepted it. If it didn't, shows an error message. */
  private async sendCommand(command: (mac: string) => Promise<unknown>): Promise<boolean> {
    if (!(await checkWatchConnection(this.mac))) return false;
    try {
      await withTimeout(DEFAULT_TIMEOUT_MS, command(this.mac));
      return true;
    } catch {
      toastShort(Strings('device_gallery_error'));
      return false;
    }
  }
}
