import { PEER_REMOVED } from '../../../device/ConnectDevicePresence';
import type { AddDeviceFinish } from '../../../platform/eventPayloads';
import type { DeviceCore } from './DeviceCore';
import type { DeviceTabServices } from './DeviceTabServices';

/** The screen for adding a watch needs this time to close before the dialog opens. */
const PAIRING_TIP_DELAY_MS = 400;

/** Updates the device tab after the user has added a watch on any tab. */
export class AddedWatchHandler {
  constructor(
    private readonly core: DeviceCore,
    private readonly services: Pick<DeviceTabServices, 'watches'>,
  ) {}

  listen(): void {
    this.core.listen('AddDeviceFinish', (result) => {
      this.core.log(`adding ${result.mac}, connected: ${result.isConnected} ${result.message ?? ''}`);
      if (result.isConnected) this.handleSuccess();
      else this.handleFailure(result);
    });
  }

  private handleSuccess(): void {
    this.services.watches._onGetFirstDeviceList();
    this.services.watches._onRefreshDeviceLists(0.5, true);
  }

  /** The screen for adding a watch has already shown the error and cleaned up. */
  private handleFailure({ message }: AddDeviceFinish): void {
    const { core, services } = this;
    if (message === PEER_REMOVED) {
      core.runAfter(PAIRING_TIP_DELAY_MS, () => core.setState({ dialog: 'forgetPairing' }));
    }
    if (core.presence.accountDeviceLists.length > 0) services.watches._onRefreshDeviceLists(0.5, true);
  }
}
