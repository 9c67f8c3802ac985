/*
 * Starts sending the data when the screen mounts, and mirrors the reported progress in its state.
 * A lost connection, the first callback of the transfer and its second one all lead to the same
 * closing method.
 */
import type { ScreenNavigation } from '../../../app/navigation/types';
import { toastShort } from '../../../app/widgets/toast';
import { ConfigDeviceEpoPresence } from '../../../device/ConfigDeviceEpoPresence';
import { ConnectDevicePresence } from '../../../device/ConnectDevicePresence';
import { onConnectionLost } from '../../../device/transfer/onConnectionLost';
import { Strings } from '../../../i18n/lookup';
import { ScreenModel } from '../../../platform/ScreenModel';

declare module '../../../app/navigation/types' {
  interface Routes {
    epoSendingScreen: object;
  }
}

/** Shows the progress while GPS assistance data is sent to the watch, then closes. */
export class EpoSendingScreen extends ScreenModel<{ progress: number }> {
  /** Whether the screen has already been closed. */
  private isLeftScreen = false;

  constructor(private readonly navigation: ScreenNavigation) {
    super({ progress: 0 });
  }

  override onMount(): void {
    onConnectionLost(this, ConnectDevicePresence.getInstance().currentMac, this._editBack);
    // Events of other categories are ignored; a matching one without progress sets the bar to 0.
    this.listen('EpoEvent', ({ category, progress = 0 }) => {
      if (category === 'sendEpoAction') this.setState({ progress });
    });
    ConfigDeviceEpoPresence.getInstance()._onEpoStart(this._editBack, () => {
      // Stays silent if the screen is already gone, for example because the connection was lost
      // first.
      if (!this.isLeftScreen && !this.isUnmounted) toastShort(Strings('device_gallery_error'));
      this._editBack();
    });
  }

  /** Closes the screen. */
  private readonly _editBack = (): void => {
    // Set before the pop, so that a later error callback finds it.
    this.isLeftScreen = true;
    this.navigation.pop();
  };
}
