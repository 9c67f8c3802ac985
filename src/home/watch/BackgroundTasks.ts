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
/** Before Android 14 their phones may bring a health platform that lets nobody in. */
const manufacturersToCheck = ['vivo', 'huawei', 'oneplus'];

const unavailableReasons = new Map<HealthSdkStatus, TranslationKey>([
  [HealthSdkStatus.SDK_UNAVAILABLE, 'health_connect_system_api_error'],
  [HealthSdkStatus.SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED, 'health_connect_install_apk_error'],
]);

/** What starts with the session and then runs by itself. */
export class BackgroundTasks {
  constructor(private readonly homeScreen: HomeScreenBase) {}

  /** The watch may ask for GPS assistance data as long as the home tab lives. */
  _initEpoPresence(): void {
    const presence = ConfigDeviceEpoPresence.getInstance();
    presence._initEpoPresence();
    this.homeScreen.addCleanup(() => presence._onRelease());
  }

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

  /** The user wants the watch's records on the phone's health platform: has them written there if it is usable. */
  async _onCheckRoom(): Promise<void> {
    const { healthConnectManager } = Iot;
    try {
      if (!(await this.isHealthServiceReachable())) return;
      const status = await healthConnectManager.getSdkStatus(DEFAULT_PROVIDER_PACKAGE_NAME);
      const unavailableReason = unavailableReasons.get(status);
      if (unavailableReason) toastShort(Strings(unavailableReason));
      else if ((await healthConnectManager.isInitialize()) || (await this._onInitialize())) {
        await healthConnectManager.openOrCloseHealthConnect(true);
      }
    } catch (error) {
      this.homeScreen.log(`no link to the health platform: ${(error as Error).message}`);
    }
  }

  private async isHealthServiceReachable(): Promise<boolean> {
    const manufacturer = (await Iot.appManager.getRoomModel()).toLowerCase();
    if (phone.version >= ANDROID_14 || !manufacturersToCheck.includes(manufacturer)) return true;
    return Iot.healthConnectManager.isServiceBind(DEFAULT_PROVIDER_PACKAGE_NAME);
  }

  private async _onInitialize(): Promise<boolean> {
    try {
      return await Iot.healthConnectManager.initialize(DEFAULT_PROVIDER_PACKAGE_NAME);
    } catch {
      toastShort(Strings('health_connect_init_error'));
      return false;
    }
  }
}
