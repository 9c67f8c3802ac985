import { Linking } from 'react-native';
import type { ScreenNavigation } from '../app/navigation/types';
import { getPermission } from '../device/permissions/permissionDialogs';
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
  isPermissionPromptOpen: boolean;
  isCameraUnavailable: boolean;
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
        isPermissionPromptOpen: true,
        isCameraUnavailable: false,
        showCameraPermissionTip: false,
        showPermissionSetting: false,
      },
      clock,
    );
  }

  override onMount(): void {
    const focusSubscription = this.navigation.addListener('didFocus', () => this.setState({ isFocus: true }));
    const codeSubscription = systemServices.onSimulatedQrCode(this._onPushBackQrCode);
    for (const subscription of [focusSubscription, codeSubscription])
      this.addCleanup(() => subscription.remove());
    if (phone.os === 'ios') this.runAfter(IOS_REQUEST_DELAY_MS, () => this.requestCameraOnIos());
    else void this.requestCameraOnAndroid();
    onReturnToApp(this, () => void this.recheckPermission());
  }

  _onPushBackQrCode = (text: string): void => {
    if (this.isScaned) return;
    this.isScaned = true;
    this.navigation.getParam('onQrCodeCallback')(text);
    this.navigation.pop();
  };

  closeScreen = (): void => this.navigation.pop();

  onCameraMissing = (): void => this.setState({ isCameraUnavailable: true });

  closeDialogs = (): void => this.setState({ showCameraPermissionTip: false, showPermissionSetting: false });

  /** The tip of iOS stays: the system brings the user back to it. */
  openSettings = (): void => {
    if (phone.os === 'ios') {
      Linking.openURL(IOS_SETTINGS).catch(() => {});
      return;
    }
    this.closeDialogs();
    Iot.appManager.goSettingPermission().catch(() => {});
  };

  private async requestCameraOnIos(): Promise<void> {
    const status = await this.requestCamera();
    this.setState({ showCameraPermissionTip: status === 'blocked' });
  }

  private async requestCameraOnAndroid(): Promise<void> {
    if ((await this.requestCamera()) === 'granted') return;
    this.setState({ showPermissionSetting: await getPermission(['camera']) });
  }

  /** The user may have allowed the camera in the phone's settings. */
  private async recheckPermission(): Promise<void> {
    if (!this.state.isCameraUnavailable) return;
    const { CAMERA } = await systemServices.checkPermissions(['CAMERA']);
    if (CAMERA !== 'granted') return;
    this.closeDialogs();
    this.setState({ isCameraUnavailable: false });
  }

  private async requestCamera() {
    const { CAMERA } = await systemServices.requestPermissions(['CAMERA']);
    this.setState({ isPermissionPromptOpen: false, isCameraUnavailable: CAMERA !== 'granted' });
    return CAMERA;
  }
}
