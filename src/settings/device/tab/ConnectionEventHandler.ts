import { toastShort } from '../../../app/widgets/toast';
import { ConnectState, isSameWatch, PEER_REMOVED } from '../../../device/ConnectDevicePresence';
import { lastConnection } from '../../../device/presence/connectedWatches';
import { translateIfKey } from '../../../i18n/lookup';
import type { ConnectPresenceEvent } from '../../../platform/eventPayloads';
import type { DeviceScreenBase } from './DeviceScreenBase';
import type { DeviceTabServices } from './DeviceTabServices';

type EventDetails = ConnectPresenceEvent['event'];

/** The previous sheet or dialog needs this time to close before the next one opens. */
const PAIRING_TIP_DELAY_MS = 800;

/** Updates the device tab when the connection to a watch changes. */
export class ConnectionEventHandler {
  constructor(
    private readonly deviceScreen: DeviceScreenBase,
    private readonly services: Pick<DeviceTabServices, 'watches' | 'watchInfo'>,
    private readonly scrollToTop: () => void,
  ) {}

  listen(): void {
    this.deviceScreen.listen('ConnectPresenceEvent', ({ category, event }) => {
      if (category === 'boundSuccess') this.handleWatchAdded(event);
      if (category === 'boundFail') this.handleConnectionFailure(event);
      if (category === 'deviceConnectState') this.handleConnectionState(event);
    });
  }

  private handleWatchAdded({ mac = '' }: EventDetails): void {
    this.services.watches._onRefreshDeviceLists(0);
    void this.services.watchInfo._onGetSerialNumber(mac);
  }

  /** Shows an error only for the current watch, and only while the tab is visible. */
  private handleConnectionFailure({ mac, errorInfo }: EventDetails): void {
    const { deviceScreen } = this;
    if (!mac || !isSameWatch(mac, deviceScreen.presence.currentMac)) return;
    // A watch may still be connected, e.g. if the user has only scanned its QR code again.
    const connectedMac = lastConnection.mac;
    this.services.watches._onChangeDeviceItemState(
      connectedMac ? ConnectState.connected : ConnectState.disConnect,
      connectedMac,
    );
    if (!deviceScreen.state.isFocused || typeof errorInfo !== 'string') return;
    if (errorInfo === PEER_REMOVED) {
      deviceScreen.runAfter(PAIRING_TIP_DELAY_MS, () => deviceScreen.setState({ dialog: 'forgetPairing' }));
    } else if (deviceScreen.presence.isActive) {
      toastShort(translateIfKey(errorInfo));
    }
  }

  private handleConnectionState({ mac = '', deviceState = ConnectState.disConnect }: EventDetails): void {
    const { deviceScreen } = this;
    this.services.watches._onChangeDeviceItemState(deviceState, mac);
    if (isSameWatch(mac, deviceScreen.presence.currentMac) && deviceState === ConnectState.disConnect)
      this.scrollToTop();
  }
}
