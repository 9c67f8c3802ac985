import { toastShort } from '../../../app/widgets/toast';
import { checkWatchConnection } from '../../../device/checkWatchConnection';
import { loadNotificationSettings } from '../../../device/notificationSettings';
import { explainAndRequestPermission } from '../../../device/permissions/requestPermission';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { phone } from '../../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import { createRowContext, openSetting } from '../settingRow';
import type { DeviceScreenBase } from './DeviceScreenBase';
import type { DeviceTabServices } from './DeviceTabServices';
import type { DeviceTabRow } from './settingRows';

/** Opens the settings of the shown watch. */
export class SettingsList {
  constructor(
    private readonly deviceScreen: DeviceScreenBase,
    private readonly services: Pick<DeviceTabServices, 'watches'>,
  ) {}

  /** Opens the setting that the user has tapped. */
  readonly _onItemClickPress = (row: DeviceTabRow): void => {
    const { deviceScreen, services } = this;
    const { navigation, connectMac: mac, pid, loginInfo } = deviceScreen;
    if (!loginInfo) return;
    const context = createRowContext(navigation, { mac, pid }, loginInfo);
    void openSetting(row, { ...context, deviceScreen, watches: services.watches });
  };

  /** Resets the watch after the user has confirmed it. The watch restarts by itself. */
  readonly resetWatch = async (): Promise<void> => {
    const { deviceScreen } = this;
    const { dialog, dialogWatch } = deviceScreen.state;
    if (dialog !== 'reset' || !dialogWatch) return;
    deviceScreen.setState({ dialog: undefined });
    if (!(await checkWatchConnection(dialogWatch.mac))) return;
    try {
      await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.resetDevice(dialogWatch.mac));
      toastShort(Strings('restore_factory'));
    } catch (error) {
      deviceScreen.log(`the watch could not be reset: ${(error as Error).message}`);
      toastShort(Strings('device_gallery_error'));
    }
  };

  /**
   * Android: asks for permission to read text messages if notifications are on. The watch can't show them without it.
   */
  async _onGetAndroidMsgToggle(): Promise<void> {
    if (phone.os !== 'android') return;
    const notificationSettings = await loadNotificationSettings().catch(() => undefined);
    if (notificationSettings?.totalToggle) await explainAndRequestPermission('sms');
  }
}
