import type { ScreenNavigation } from '../../../app/navigation/types';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { ConnectDevicePresence, isSameWatch } from '../../../device/ConnectDevicePresence';
import { ConsoleLog } from '../../../platform/ConsoleLog';
import { ScreenModel } from '../../../platform/ScreenModel';
import { type DeviceScreenState, initialDeviceScreenState } from './deviceScreenState';

export interface DeviceTabParams {
  /** Opens the search for a new watch. */
  addDevice?: () => void;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    deviceScreen: DeviceTabParams;
  }
}

/** Shared by all services of the device tab: its state, the login, and the watch that commands are sent to. */
export class DeviceScreenBase extends ScreenModel<DeviceScreenState> {
  readonly presence = ConnectDevicePresence.getInstance();
  loginInfo: LoginInfo | undefined;

  constructor(readonly navigation: ScreenNavigation<DeviceTabParams>) {
    super(initialDeviceScreenState);
  }

  /** MAC address of the shown watch, even if it isn't connected. */
  get connectMac(): string {
    return this.state.currentItem?.mac ?? '';
  }

  get pid(): string {
    return this.state.currentItem?.pid ?? '';
  }

  openDialog(dialog: 'remove' | 'reset', mac = this.connectMac): void {
    const dialogWatch = this.state.listData.find((watch) => isSameWatch(watch.mac, mac));
    if (dialogWatch) this.setState({ dialog, dialogWatch });
  }

  log(message: string): void {
    ConsoleLog._onConsoleLog('DeviceScreen', message);
  }
}
