import { AppState } from 'react-native';
import { toastShort } from '../../app/widgets/toast';
import { onConnectionLost } from '../../device/transfer/onConnectionLost';
import type { TransferState } from '../../device/transfer/TransferState';
import { Strings } from '../../i18n/lookup';
import type { ScreenModel } from '../../platform/ScreenModel';

/**
 * Shows a message when the watch is disconnected while the user sees the screen. When they return to the app, the watch
 * may be connected again. A transfer reports a lost connection itself.
 */
export function warnWhenDisconnected(
  screen: ScreenModel<{ transferState: TransferState }>,
  mac: string,
): void {
  onConnectionLost(screen, mac, () => {
    if (screen.state.transferState.phase === 'idle' && AppState.currentState !== 'background')
      toastShort(Strings('connect_device_tip'));
  });
}
