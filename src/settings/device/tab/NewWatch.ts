import { PEER_REMOVED } from '../../../device/ConnectDevicePresence';
import type { AddDeviceFinish } from '../../../platform/eventPayloads';
import type { DeviceCore } from './DeviceCore';
import type { DeviceParts } from './DeviceParts';

/** Lets the page go away first that has added the watch. */
const PAIRING_TIP_DELAY = 400;

/** Takes in a watch that was added, from whichever tab. */
export class NewWatch {
  constructor(
    private readonly core: DeviceCore,
    private readonly parts: Pick<DeviceParts, 'watches'>,
  ) {}

  listen(): void {
    this.core.listen('AddDeviceFinish', (result) => {
      this.core.log(`added ${result.mac}: ${result.isConnected} ${result.message ?? ''}`);
      if (result.isConnected) this.onAdded();
      else this.onFailed(result);
    });
  }

  private onAdded(): void {
    this.parts.watches._onGetFirstDeviceList();
    this.parts.watches._onRefreshDeviceLists(0.5, true);
  }

  /** The page that should have added the watch has said why it didn't, and has cleared up behind itself. */
  private onFailed({ message }: AddDeviceFinish): void {
    const { core, parts } = this;
    if (message === PEER_REMOVED) {
      core.runAfter(PAIRING_TIP_DELAY, () => core.setState({ dialog: 'forgetPairing' }));
    }
    if (core.presence.accountDeviceLists.length > 0) parts.watches._onRefreshDeviceLists(0.5, true);
  }
}
