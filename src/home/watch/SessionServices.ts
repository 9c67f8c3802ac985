import { isUserIdle, openWhenIdle } from '../../app/navigation/openWhenIdle';
import { toastShort } from '../../app/widgets/toast';
import { ConfigDeviceEpoPresence } from '../../device/ConfigDeviceEpoPresence';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { DEFAULT_PROVIDER_PACKAGE_NAME } from '../../platform/constants';
import { Iot } from '../../platform/native/Iot';
import { HealthSdkStatus } from '../../platform/native/RNIotHealthConnect';
import { phone } from '../../platform/phone';
import type { HomeCore } from '../HomeCore';

const ANDROID_14 = 34;
/** Before Android 14 their phones may bring a health platform that lets nobody in. */
const makersToAsk = ['vivo', 'huawei', 'oneplus'];

const obstacles = new Map<HealthSdkStatus, TranslationKey>([
  [HealthSdkStatus.SDK_UNAVAILABLE, 'health_connect_system_api_error'],
  [HealthSdkStatus.SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED, 'health_connect_install_apk_error'],
]);

/** What starts with the session and then runs by itself. */
export class SessionServices {
  constructor(private readonly home: HomeCore) {}

  /** The watch may ask for GPS assistance data as long as the home tab lives. */
  _initEpoPresence(): void {
    const presence = ConfigDeviceEpoPresence.getInstance();
    presence._initEpoPresence();
    this.home.addCleanup(() => presence._onRelease());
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
      if (!(await this.isServiceReachable())) return;
      const status = await healthConnectManager.getSdkStatus(DEFAULT_PROVIDER_PACKAGE_NAME);
      const obstacle = obstacles.get(status);
      if (obstacle) toastShort(Strings(obstacle));
      else if ((await healthConnectManager.isInitialize()) || (await this._onInitialize())) {
        await healthConnectManager.openOrCloseHealthConnect(true);
      }
    } catch (error) {
      this.home.log(`no link to the health platform: ${(error as Error).message}`);
    }
  }

  private async isServiceReachable(): Promise<boolean> {
    const maker = (await Iot.appManager.getRoomModel()).toLowerCase();
    if (phone.version >= ANDROID_14 || !makersToAsk.includes(maker)) return true;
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
