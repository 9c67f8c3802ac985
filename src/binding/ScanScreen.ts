import { Linking } from 'react-native';
import type { ScreenNavigation } from '../app/navigation/types';
import { getPermission } from '../device/permissions/explanations';
import type { Clock } from '../platform/clock';
import { Iot } from '../platform/native/Iot';
import { onReturnToApp } from '../platform/onReturnToApp';
import { phone } from '../platform/phone';
import { ScreenModel } from '../platform/ScreenModel';
import { systemServices } from '../platform/systemServices';

const IOS_REQUEST_DELAY_MS = 500;
const IOS_SETTINGS = 'app-settings:';

export interface ScanParams {
  onQrCodeCallback: (text: string) => void;
}

declare module '../app/navigation/types' {
  interface Routes {
    Scan: ScanParams;
  }
}

interface ScanState {
  /** The camera runs from the first time that the screen is in front. */
  isFocus: boolean;
  /** A camera that was started before the user has allowed it gives no picture. */
  isAsking: boolean;
  isRefused: boolean;
  /** iOS: the camera is blocked. */
  showCameraPermissionTip: boolean;
  /** Android: only the system settings can allow the camera now. */
  showPermissionSetting: boolean;
}

/** Hands the first code that the camera reads to whoever opened the screen. */
export class ScanScreen extends ScreenModel<ScanState> {
  private isScaned = false;

  constructor(
    private readonly navigation: ScreenNavigation<ScanParams>,
    clock?: Clock,
  ) {
    super(
      {
        isFocus: false,
        isAsking: true,
        isRefused: false,
        showCameraPermissionTip: false,
        showPermissionSetting: false,
      },
      clock,
    );
  }

  override onMount(): void {
    const focus = this.navigation.addListener('didFocus', () => this.setState({ isFocus: true }));
    const shownCodes = systemServices.onSimulatedQrCode(this._onPushBackQrCode);
    for (const subscription of [focus, shownCodes]) this.addCleanup(() => subscription.remove());
    if (phone.kind === 'ios') this.runAfter(IOS_REQUEST_DELAY_MS, () => this.askOnIos());
    else void this.askOnAndroid();
    onReturnToApp(this, () => void this.lookAgain());
  }

  _onPushBackQrCode = (text: string): void => {
    if (this.isScaned) return;
    this.isScaned = true;
    this.navigation.getParam('onQrCodeCallback')(text);
    this.navigation.pop();
  };

  leave = (): void => this.navigation.pop();

  onCameraMissing = (): void => this.setState({ isRefused: true });

  hideTip = (): void => this.setState({ showCameraPermissionTip: false, showPermissionSetting: false });

  /** The tip of iOS stays: the system brings the user back to it. */
  openSettings = (): void => {
    if (phone.kind === 'ios') {
      Linking.openURL(IOS_SETTINGS).catch(() => {});
      return;
    }
    this.hideTip();
    Iot.appManager.goSettingPermission().catch(() => {});
  };

  private async askOnIos(): Promise<void> {
    const answer = await this.requestCamera();
    this.setState({ showCameraPermissionTip: answer === 'blocked' });
  }

  private async askOnAndroid(): Promise<void> {
    if ((await this.requestCamera()) === 'granted') return;
    this.setState({ showPermissionSetting: await getPermission(['camera']) });
  }

  /** The user may have allowed the camera in the phone's settings. */
  private async lookAgain(): Promise<void> {
    if (!this.state.isRefused) return;
    const { CAMERA } = await systemServices.checkPermissions(['CAMERA']);
    if (CAMERA !== 'granted') return;
    this.hideTip();
    this.setState({ isRefused: false });
  }

  private async requestCamera() {
    const { CAMERA } = await systemServices.requestPermissions(['CAMERA']);
    this.setState({ isAsking: false, isRefused: CAMERA !== 'granted' });
    return CAMERA;
  }
}
