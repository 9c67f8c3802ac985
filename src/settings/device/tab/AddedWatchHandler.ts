import { PEER_REMOVED } from '../../../device/ConnectDevicePresence';
import type { AddDeviceFinish } from '../../../platform/eventPayloads';
import type { DeviceScreenBase } from './DeviceScreenBase';
import type { DeviceTabServices } from './DeviceTabServices';

/** The screen for adding a watch needs this time to close before the dialog opens. */
const PAIRING_TIP_DELAY_MS = 400;

/** Updates the device tab after the user has added a watch on any tab. */
export class AddedWatchHandler {
  constructor(
    private readonly deviceScreen: DeviceScreenBase,
    private readonly services: Pick<DeviceTabServices, 'watches'>,
  ) {}

  listen(): void {
    this.deviceScreen.listen('AddDeviceFinish', (result) => {
      this.deviceScreen.log(`adding ${result.mac}, connected: ${result.isConnected} ${result.message ?? ''}`);
      if (result.isConnected) this.handleSuccess();
      else this.handleFailure(result);
    });
  }

  private handleSuccess(): void {
    // If this is the first watch, the tab shows the spinner until the list contains it.
    this.deviceScreen.setState({ isListLoaded: false });
    this.services.watches._onGetFirstDeviceList();
    this.services.watches._onRefreshDeviceLists(0.5);
  }

  /** The screen for adding a watch has already shown the error and cleaned up. */
  private handleFailure({ message }: AddDeviceFinish): void {
    const { deviceScreen, services } = this;
    if (message === PEER_REMOVED) {
      deviceScreen.runAfter(PAIRING_TIP_DELAY_MS, () => deviceScreen.setState({ dialog: 'forgetPairing' }));
    }
    if (deviceScreen.presence.accountDeviceLists.length > 0) services.watches._onRefreshDeviceLists(0.5);
  }
}
