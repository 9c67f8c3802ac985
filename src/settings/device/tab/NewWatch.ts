import { openUnasked } from '../../../app/navigation/unaskedPages';
import { PEER_REMOVED } from '../../../device/ConnectDevicePresence';
import type { AddDeviceFinish } from '../../../platform/eventPayloads';
import { phone } from '../../../platform/phone';
import { StorageUtils } from '../../../platform/StorageUtils';
import { NOTICE_GUIDE } from '../../../platform/storageKeys';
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
      if (result.isConnected) this.onAdded(result);
      else this.onFailed(result);
    });
  }

  private onAdded({ mac, pid }: AddDeviceFinish): void {
    this.parts.watches._onGetFirstDeviceList();
    this.parts.watches._onRefreshDeviceLists(0.5, true);
    if (phone.kind === 'android') this.offerNotices(mac, pid);
  }

  /** Until the user has once asked for the phone's notices on the watch. */
  private offerNotices(mac: string, pid: string): void {
    const userId = String(this.core.loginInfo?.userVO.userId ?? '');
    const open = () => openUnasked('noticeGuide', { mac, pid, userId });
    StorageUtils.getInstance()._load<boolean>(
      NOTICE_GUIDE,
      (isAnswered) => isAnswered !== true && open(),
      open,
    );
  }

  /** The page that should have added the watch has said why it didn't, and has cleared up behind itself. */
  private onFailed({ message }: AddDeviceFinish): void {
    const { core, parts } = this;
    if (message === PEER_REMOVED) {
      core.after(PAIRING_TIP_DELAY, () => core.setState({ dialog: 'forgetPairing' }));
    }
    if (core.presence.accountDeviceLists.length > 0) parts.watches._onRefreshDeviceLists(0.5, true);
  }
}
