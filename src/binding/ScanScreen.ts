import { Linking } from 'react-native';
import type { ScreenNavigation } from '../app/navigation/types';
import { getPermission } from '../device/permissions/permissionDialogs';
import { Iot } from '../platform/native/Iot';
import { onReturnToApp } from '../platform/onReturnToApp';
import { phone } from '../platform/phone';
import { ScreenModel } from '../platform/ScreenModel';
import { systemServices } from '../platform/systemServices';

const IOS_PERMISSION_DELAY_MS = 500;
const IOS_SETTINGS_URL = 'app-settings:';

export interface ScanParams {
  onQrCodeCallback: (text: string) => void;
}

declare module '../app/navigation/types' {
  interface Routes {
    Scan: ScanParams;
  }
}

interface ScanState {
  /** Whether the screen has been focused at least once. The camera starts then. */
  isFocus: boolean;
  /**
   * The camera starts only after the user has answered the permission prompt. If it's started earlier, it shows no
   * image.
   */
  isPermissionPromptOpen: boolean;
  isCameraUnavailable: boolean;
  /** Shows the dialog on iOS that explains why the camera is blocked. */
  showCameraPermissionTip: boolean;
  /** Shows the dialog on Android that leads to the system settings, because the app can't ask again. */
  showPermissionSetting: boolean;
}

/** Scans a QR code and passes it to the screen that opened the scanner. */
export class ScanScreen extends ScreenModel<ScanState> {
  private isScaned = false;

  constructor(private readonly navigation: ScreenNavigation<ScanParams>) {
    super({
      isFocus: false,
      isPermissionPromptOpen: true,
      isCameraUnavailable: false,
      showCameraPermissionTip: false,
      showPermissionSetting: false,
    });
  }

  override onMount(): void {
    const focusSubscription = this.navigation.addListener('didFocus', () => this.setState({ isFocus: true }));
    const qrCodeSubscription = systemServices.onSimulatedQrCode(this._onPushBackQrCode);
    for (const subscription of [focusSubscription, qrCodeSubscription])
      this.addCleanup(() => subscription.remove());
    if (phone.os === 'ios') this.runAfter(IOS_PERMISSION_DELAY_MS, () => this.requestPermissionOnIos());
    else void this.requestPermissionOnAndroid();
    onReturnToApp(this, () => void this.recheckCameraPermission());
  }

  /** Passes on the first code and closes the screen. Codes that follow are ignored. */
  _onPushBackQrCode = (text: string): void => {
    if (this.isScaned) return;
    this.isScaned = true;
    this.navigation.getParam('onQrCodeCallback')(text);
    this.navigation.pop();
  };

  closeScreen = (): void => this.navigation.pop();

  onCameraUnavailable = (): void => this.setState({ isCameraUnavailable: true });

  closeDialogs = (): void => this.setState({ showCameraPermissionTip: false, showPermissionSetting: false });

  /** On iOS, the dialog stays open, because the user returns to this screen from the settings. */
  openSettings = (): void => {
    if (phone.os === 'ios') {
      Linking.openURL(IOS_SETTINGS_URL).catch(() => {});
      return;
    }
    this.closeDialogs();
    Iot.appManager.goSettingPermission().catch(() => {});
  };

  private async requestPermissionOnIos(): Promise<void> {
    const status = await this.requestCameraPermission();
    this.setState({ showCameraPermissionTip: status === 'blocked' });
  }

  private async requestPermissionOnAndroid(): Promise<void> {
    if ((await this.requestCameraPermission()) === 'granted') return;
    this.setState({ showPermissionSetting: await getPermission(['camera']) });
  }

  /** Starts the camera if the user has allowed it in the phone's settings meanwhile. */
  private async recheckCameraPermission(): Promise<void> {
    const { CAMERA } = await systemServices.checkPermissions(['CAMERA']);
    if (CAMERA !== 'granted') return;
    this.closeDialogs();
    this.setState({ isCameraUnavailable: false });
  }

  private async requestCameraPermission() {
    const { CAMERA } = await systemServices.requestPermissions(['CAMERA']);
    this.setState({ isPermissionPromptOpen: false, isCameraUnavailable: CAMERA !== 'granted' });
    return CAMERA;
  }
}
