import { toastShort } from '../../../app/widgets/toast';
import { ConnectState, isSameWatch, PEER_REMOVED } from '../../../device/ConnectDevicePresence';
import { translateIfKey } from '../../../i18n/lookup';
import type { ConnectPresenceEvent } from '../../../platform/eventPayloads';
import type { DeviceCore } from './DeviceCore';
import type { DeviceTabServices } from './DeviceTabServices';

type EventDetails = ConnectPresenceEvent['event'];

/** Lets the sheet or dialog that the user comes from go away first. */
const PAIRING_TIP_DELAY_MS = 800;

/** Does on the device tab what each change of the connection asks for. */
export class TabConnectionHandler {
  constructor(
    private readonly core: DeviceCore,
    private readonly services: Pick<DeviceTabServices, 'watches' | 'watchInfo'>,
    private readonly scrollToTop: () => void,
  ) {}

  listen(): void {
    this.core.listen('ConnectPresenceEvent', ({ category, event }) => {
      if (category === 'boundSuccess') this.handleWatchAdded(event);
      if (category === 'boundFail') this.handleFailure(event);
      if (category === 'deviceConnectState') this.handleConnectionState(event);
    });
  }

  private handleWatchAdded({ mac = '' }: EventDetails): void {
    this.services.watches._onRefreshDeviceLists(0);
    void this.services.watchInfo._onGetSerialNumber(mac);
  }

  /** Only the current watch's own failures are the tab's to tell, and only while somebody looks. */
  private handleFailure({ mac, errorInfo }: EventDetails): void {
    const { core } = this;
    if (!mac || !isSameWatch(mac, core.presence.currentMac)) return;
    this.services.watches._onChangeDeviceItemState(ConnectState.disConnect);
    if (!core.state.isFocused || typeof errorInfo !== 'string') return;
    if (errorInfo === PEER_REMOVED) {
      core.runAfter(PAIRING_TIP_DELAY_MS, () => core.setState({ dialog: 'forgetPairing' }));
    } else if (core.presence.isActive) {
      toastShort(translateIfKey(errorInfo));
    }
  }

  private handleConnectionState({ mac = '', deviceState = ConnectState.disConnect }: EventDetails): void {
    const { core } = this;
    this.services.watches._onChangeDeviceItemState(deviceState, mac);
    if (isSameWatch(mac, core.presence.currentMac) && deviceState === ConnectState.disConnect)
      this.scrollToTop();
  }
}
