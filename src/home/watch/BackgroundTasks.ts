import { isUserIdle, openWhenIdle } from '../../app/navigation/openWhenIdle';
import { toastShort } from '../../app/widgets/toast';
import { ConfigDeviceEpoPresence } from '../../device/ConfigDeviceEpoPresence';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { DEFAULT_PROVIDER_PACKAGE_NAME } from '../../platform/constants';
import { Iot } from '../../platform/native/Iot';
import { HealthSdkStatus } from '../../platform/native/RNIotHealthConnect';
import { phone } from '../../platform/phone';
import type { HomeScreenBase } from '../HomeScreenBase';

const ANDROID_14 = 34;
/** Before Android 14, phones from these manufacturers may have a health platform that other apps can't use. */
const manufacturersToCheck = ['vivo', 'huawei', 'oneplus'];

const unavailableReasonKeys = new Map<HealthSdkStatus, TranslationKey>([
  [HealthSdkStatus.SDK_UNAVAILABLE, 'health_connect_system_api_error'],
  [HealthSdkStatus.SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED, 'health_connect_install_apk_error'],
]);

/** Tasks that run in the background during the session: GPS assistance data, and records for the health platform. */
export class BackgroundTasks {
  constructor(private readonly homeScreen: HomeScreenBase) {}

  /** Handles the watch's requests for GPS assistance data until the home tab is closed. */
  _initEpoPresence(): void {
    const presence = ConfigDeviceEpoPresence.getInstance();
    presence._initEpoPresence();
    this.homeScreen.addCleanup(() => presence._onRelease());
  }

  /** Downloads GPS assistance data and sends it to the watch. Shows the progress unless the user is busy. */
  _onDownLoadEpoFile(): void {
    const presence = ConfigDeviceEpoPresence.getInstance();
    presence._downloadEpoFileData(() => {
      if (isUserIdle()) openWhenIdle('epoSendingScreen');
      else
        presence._onEpoStart(
          () => {},
          () => {},
        );
    });
  }

  /** Starts writing the watch's records to the phone's health platform, or shows why that isn't possible. */
  async _onCheckRoom(): Promise<void> {
    const { healthConnectManager } = Iot;
    try {
      if (!(await this.isHealthServiceReachable())) return;
      const status = await healthConnectManager.getSdkStatus(DEFAULT_PROVIDER_PACKAGE_NAME);
      const unavailableReasonKey = unavailableReasonKeys.get(status);
      if (unavailableReasonKey) toastShort(Strings(unavailableReasonKey));
      else if ((await healthConnectManager.isInitialize()) || (await this._onInitialize())) {
        await healthConnectManager.openOrCloseHealthConnect(true);
      }
    } catch (error) {
      this.homeScreen.log(`the health platform could not be started: ${(error as Error).message}`);
    }
  }

  private async isHealthServiceReachable(): Promise<boolean> {
    const manufacturer = (await Iot.appManager.getRoomModel()).toLowerCase();
    if (phone.osVersion >= ANDROID_14 || !manufacturersToCheck.includes(manufacturer)) return true;
    return Iot.healthConnectManager.isServiceBind(DEFAULT_PROVIDER_PACKAGE_NAME);
  }

  /** Initializes the health platform. Shows an error and returns false if that fails. */
  private async _onInitialize(): Promise<boolean> {
    try {
      return await Iot.healthConnectManager.initialize(DEFAULT_PROVIDER_PACKAGE_NAME);
    } catch {
      toastShort(Strings('health_connect_init_error'));
      return false;
    }
  }
}
