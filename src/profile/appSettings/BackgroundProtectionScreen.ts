import { toastShort } from '../../app/widgets/toast';
import { WatchSettings } from '../../device/enumerations';
import { StringsWithParams } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { onReturnToApp } from '../../platform/onReturnToApp';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { StorageUtils } from '../../platform/StorageUtils';
import { BACKGROUND } from '../../platform/storageKeys';
import { systemServices } from '../../platform/systemServices';
import { checkBatteryExemption, saveBatteryExemption } from './batteryExemption';

declare module '../../app/navigation/types' {
  interface Routes {
    backgroundProtectionScreen: object;
  }
}

interface BackgroundProtectionState {
  protectToggle: boolean;
  /** Whether the dialog is open that explains where to change this setting on an iPhone. */
  iosTip: boolean;
}

/**
 * Delay before the setting is read again, because some phones report a change only shortly after the user has returned
 * from their settings.
 */
const RECHECK_DELAY_MS = 1000;

/** Lets the user allow the app to keep running in the background. */
export class BackgroundProtectionScreen extends ScreenModel<BackgroundProtectionState> {
  constructor() {
    super({ protectToggle: false, iosTip: false });
  }

  override onMount(): void {
    if (phone.os === 'ios') {
      void this._checkLocationPermission();
      this.listen('didBecomeActive', () => void this._checkLocationPermission());
      return;
    }
    StorageUtils.getInstance()._load<boolean>(
      BACKGROUND,
      (protectToggle) => this.setState({ protectToggle }),
      () => {},
    );
    void this._androidGetBackGround();
    onReturnToApp(this, () => {
      void this._androidGetBackGround();
      this.runAfter(RECHECK_DELAY_MS, () => void this._androidGetBackGround());
    });
  }

  /** Reads whether the app is exempt from Android's battery optimization, and updates the switch. */
  private async _androidGetBackGround(): Promise<boolean> {
    const protectToggle = (await checkBatteryExemption()) ?? this.state.protectToggle;
    this.setState({ protectToggle });
    return protectToggle;
  }

  /**
   * Requests access to the location at all times, because an iPhone lets the app run in the background only with this
   * permission.
   */
  private async _checkLocationPermission(): Promise<void> {
    const statuses = await systemServices.requestPermissions(['LOCATION_ALWAYS']).catch(() => undefined);
    this.setState({ protectToggle: statuses?.LOCATION_ALWAYS === 'granted' });
  }

  /**
   * Called when the user taps the switch. The app can only request the exemption; everything else is up to the phone's
   * settings.
   */
  readonly _onToggleChange = async (isOn: boolean): Promise<void> => {
    if (phone.os === 'ios') this.setState({ iosTip: true });
    else if (isOn) await this.requestBatteryExemption();
    else this.showRevokeHint();
  };

  private async requestBatteryExemption(): Promise<void> {
    this.setState({ protectToggle: true });
    saveBatteryExemption(true);
    await Iot.appManager.runBackground().catch(() => {});
    const isExempt = (await checkBatteryExemption()) ?? false;
    this.setState({ protectToggle: isExempt });
    if (isExempt) this.showRevokeHint();
    else saveBatteryExemption(false);
  }

  /** Tells the user that only the phone's settings can revoke the exemption. */
  private showRevokeHint(): void {
    toastShort(StringsWithParams('battery_white_list_tip', { s: WatchSettings.app_name }));
  }

  readonly closeTip = (): void => this.setState({ iosTip: false });

  readonly openPhoneSettings = (): void => {
    this.closeTip();
    Iot.appManager.goSettingPermission().catch(() => {});
  };
}
