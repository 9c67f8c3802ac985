import { toastShort } from '../../../app/widgets/toast';
import { ConnectState, isSameWatch, PEER_REMOVED } from '../../../device/ConnectDevicePresence';
import { translateIfKey } from '../../../i18n/lookup';
import type { ConnectPresenceEvent } from '../../../platform/eventPayloads';
import type { DeviceCore } from './DeviceCore';
import type { DeviceParts } from './DeviceParts';

type Details = ConnectPresenceEvent['event'];

/** Lets the sheet or dialog that the user comes from go away first. */
const PAIRING_TIP_DELAY = 800;

/** Does on the device tab what each change of the connection asks for. */
export class TabConnectionFollower {
  constructor(
    private readonly core: DeviceCore,
    private readonly parts: Pick<DeviceParts, 'watches' | 'facts'>,
    private readonly scrollToTop: () => void,
  ) {}

  listen(): void {
    this.core.listen('ConnectPresenceEvent', ({ category, event }) => {
      if (category === 'boundSuccess') this.onBound(event);
      if (category === 'boundFail') this.onFailure(event);
      if (category === 'deviceConnectState') this.onConnectState(event);
    });
  }

  private onBound({ mac = '' }: Details): void {
    this.parts.watches._onRefreshDeviceLists(0);
    void this.parts.facts._onGetSerialNumber(mac);
  }

  /** Only the current watch's own failures are the tab's to tell, and only while somebody looks. */
  private onFailure({ mac, errorInfo }: Details): void {
    const { core } = this;
    if (!mac || !isSameWatch(mac, core.presence.currentMac)) return;
    this.parts.watches._onChangeDeviceItemState(ConnectState.disConnect);
    if (!core.state.isInFront || typeof errorInfo !== 'string') return;
    if (errorInfo === PEER_REMOVED) {
      core.runAfter(PAIRING_TIP_DELAY, () => core.setState({ dialog: 'forgetPairing' }));
    } else if (core.presence.isActive) {
      toastShort(translateIfKey(errorInfo));
    }
  }

  private onConnectState({ mac = '', deviceState = ConnectState.disConnect }: Details): void {
    const { core } = this;
    this.parts.watches._onChangeDeviceItemState(deviceState, mac);
    if (isSameWatch(mac, core.presence.currentMac) && deviceState === ConnectState.disConnect)
      this.scrollToTop();
  }
}
