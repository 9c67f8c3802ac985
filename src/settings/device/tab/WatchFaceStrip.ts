import type { Dynamics } from '../../../app/context/dynamics';
import { ConnectDevicePresence } from '../../../device/ConnectDevicePresence';
import { isSecondWatchModel } from '../../../device/isSecondWatchModel';
import type { DialItem } from '../../../dials/faces/DialItem';
import { WatchFaces } from '../../../dials/watch/WatchFaces';
import { ScreenModel } from '../../../platform/ScreenModel';
import { systemServices } from '../../../platform/systemServices';

/**
 * By MAC address, the watch faces that were shown last. They are shown first the next time, because the watch and the
 * cloud may be slow.
 */
const lastShownFaces = new Map<string, readonly DialItem[]>();

/** Loads the watch faces of a connected watch for the device tab. */
export class WatchFaceStrip extends ScreenModel<object> {
  readonly watchFaces: WatchFaces;

  constructor(
    private readonly watch: { mac: string; pid: string },
    dynamics: Pick<Dynamics, 'language' | 'theme'>,
  ) {
    super({});
    const userId = String(ConnectDevicePresence.getInstance().loginInfo?.userVO.userId ?? '');
    this.watchFaces = new WatchFaces(this, { ...watch, userId }, dynamics, lastShownFaces.get(watch.mac));
  }

  override onMount(): void {
    const onlineSubscription = systemServices.onBackOnline(() => void this._onGetDeviceDials());
    this.addCleanup(() => onlineSubscription.remove());
  }

  override onUnmount(): void {
    super.onUnmount();
    const { faces } = this.watchFaces.state;
    if (faces.length > 0) lastShownFaces.set(this.watch.mac, faces);
  }

  /**
   * Updates the watch faces. If the watch or the cloud doesn't respond, keeps what was shown. For the first watch
   * model, the tab always shows the built-in faces.
   */
  readonly _onGetDeviceDials = async (): Promise<void> => {
    const { watchFaces } = this;
    if (!isSecondWatchModel(this.watch.pid)) return;
    await Promise.allSettled([watchFaces.readFromWatch(), watchFaces.syncCustomFace()]);
    await watchFaces.requestFaceDetails().catch(() => {});
  };
}

/** Returns placeholders for the second watch model, as long as its watch faces aren't known. */
export function getDefaultFaces({
  language,
  theme,
}: Pick<Dynamics, 'language' | 'theme'>): Pick<DialItem, 'id' | 'icon' | 'dialName'>[] {
  const { strings } = language;
  const { deviceDialEchoIcon, deviceDialRadioIcon, deviceDialMonoIcon } = theme.theme.imageTheme;
  return [
    { id: '1', icon: deviceDialEchoIcon, dialName: strings('dial_echo') },
    { id: '2', icon: deviceDialRadioIcon, dialName: strings('dial_radio') },
    { id: '3', icon: deviceDialMonoIcon, dialName: strings('dial_mono') },
  ];
}
