/*
 * Decides what a tap on the watch card does, after asking the native module whether the watch is
 * connected. A connected watch becomes the current one, a running attempt is only reported, and
 * otherwise `connect` starts a new attempt through `presence`.
 */
import { toastShort } from '../../../app/widgets/toast';
import { ConfigDeviceEpoPresence } from '../../../device/ConfigDeviceEpoPresence';
import { type AccountDeviceItem, ConnectState, isSameWatch } from '../../../device/ConnectDevicePresence';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { phone } from '../../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import type { DeviceScreenBase } from './DeviceScreenBase';
import type { DeviceTabServices } from './DeviceTabServices';
import { UNKNOWN_BATTERY } from './deviceScreenState';

/** Connects the shown watch, and makes it the one that the app keeps connected. */
export class WatchConnector {
  constructor(
    private readonly deviceScreen: DeviceScreenBase,
    private readonly services: Pick<DeviceTabServices, 'watches'>,
  ) {}

  /** Called when the user taps the card of the watch. */
  readonly _onClickTopWatchView = async (): Promise<void> => {
    const { deviceScreen, services } = this;
    const { presence } = deviceScreen;
    const watch = deviceScreen.state.currentItem;
    if (!watch) return;
    // A failure or timeout gives `undefined`, which is kept apart from `false`: without an answer,
    // no attempt is started.
    const isConnected = await withTimeout(
      DEFAULT_TIMEOUT_MS,
      Iot.devicesManager.isDeviceConnect(watch.mac),
    ).catch(() => undefined);
    // The screen may have gone away during the wait, so this has to come before any change of
    // state.
    if (isConnected === undefined || deviceScreen.isUnmounted) return;
    if (isConnected) {
      presence.setCurrentWatch(watch);
      services.watches._onChangeDeviceItemState(ConnectState.connected, watch.mac);
    } else if (
      presence.connectState === ConnectState.connecting &&
      isSameWatch(watch.mac, presence.currentMac)
    ) {
      // Applies only to an attempt for this same watch. While another watch is connecting, the tap
      // goes on to `connect`.
      toastShort(Strings('device_connecting'));
    } else {
      this.connect(watch);
    }
  };

  private connect({ mac, color, pid }: AccountDeviceItem): void {
    const { deviceScreen } = this;
    ConfigDeviceEpoPresence.getInstance()._onCloseDelayEpoInterval();
    // Clears the battery level, so that an old value can't appear as that of the new connection.
    deviceScreen.setState({
      battery: UNKNOWN_BATTERY,
      // On Android, the animation starts only once the phone has found the watch.
      ...(phone.os === 'ios' && { deviceConnectState: ConnectState.clickAnunated }),
    });
    deviceScreen.presence._onReconnectWithMac(mac, color, pid);
  }
}
