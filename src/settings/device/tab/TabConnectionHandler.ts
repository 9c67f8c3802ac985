/*
 * Translates `ConnectPresenceEvent` into changes of the device tab. `listen` sorts the events by
 * category: an added watch reloads the list and the serial number, a failed attempt may show a
 * message, and a new connection state goes to the watch list. The class keeps no state and
 * compares with `core.presence.currentMac` at the time of each event.
 */
import { toastShort } from '../../../app/widgets/toast';
import { ConnectState, isSameWatch, PEER_REMOVED } from '../../../device/ConnectDevicePresence';
import { translateIfKey } from '../../../i18n/lookup';
import type { ConnectPresenceEvent } from '../../../platform/eventPayloads';
import type { DeviceCore } from './DeviceCore';
import type { DeviceTabServices } from './DeviceTabServices';

type EventDetails = ConnectPresenceEvent['event'];

/** The previous sheet or dialog needs this time to close before the next one opens. */
const PAIRING_TIP_DELAY_MS = 800;

/** Updates the device tab when the connection to a watch changes. */
export class TabConnectionHandler {
  constructor(
    private readonly core: DeviceCore,
    private readonly services: Pick<DeviceTabServices, 'watches' | 'watchInfo'>,
    private readonly scrollToTop: () => void,
  ) {}

  listen(): void {
    // Events of other categories pass without effect.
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

  /** Shows an error only for the current watch, and only while the tab is visible. */
  private handleFailure({ mac, errorInfo }: EventDetails): void {
    const { core } = this;
    if (!mac || !isSameWatch(mac, core.presence.currentMac)) return;
    // Comes before the check for focus, so the card is up to date when the user returns to a tab
    // that was hidden during the failure.
    this.services.watches._onChangeDeviceItemState(ConnectState.disConnect);
    if (!core.state.isFocused || typeof errorInfo !== 'string') return;
    // A toast isn't enough here, because the user has to act on the pairing. Other errors get a
    // toast, and only while `presence` is active.
    if (errorInfo === PEER_REMOVED) {
      core.runAfter(PAIRING_TIP_DELAY_MS, () => core.setState({ dialog: 'forgetPairing' }));
    } else if (core.presence.isActive) {
      toastShort(translateIfKey(errorInfo));
    }
  }

  /**
   * An event without `deviceState` counts as a disconnection.
   */
  private handleConnectionState({ mac = '', deviceState = ConnectState.disConnect }: EventDetails): void {
    const { core } = this;
    // The list is told about any watch, but only the loss of the current one scrolls the tab to
    // the top.
    this.services.watches._onChangeDeviceItemState(deviceState, mac);
    if (isSameWatch(mac, core.presence.currentMac) && deviceState === ConnectState.disConnect)
      this.scrollToTop();
  }
}
