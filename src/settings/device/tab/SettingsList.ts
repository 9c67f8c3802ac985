import { toastShort } from '../../../app/widgets/toast';
import { askPermission } from '../../../device/permissions/askPermission';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { phone } from '../../../platform/phone';
import type { DeviceCore } from './DeviceCore';
import type { DeviceParts } from './DeviceParts';
import { messageSwitches } from './messageSwitches';
import type { SettingRow } from './settingRows';

/** Opens the settings of the shown watch. */
export class SettingsList {
  constructor(
    private readonly core: DeviceCore,
    private readonly parts: Pick<DeviceParts, 'watches'>,
  ) {}

  readonly _onItemClickPress = async ({ type, needsWatch, open }: SettingRow): Promise<void> => {
    const { core } = this;
    const { navigation, connectMac: mac, pid, loginInfo } = core;
    core.log(`_onItemClickPress ${type}, battery ${core.state.battery}`);
    if (!loginInfo) return;
    try {
      if (needsWatch && !(await Iot.devicesManager.isDeviceConnect(mac))) {
        toastShort(Strings('connect_device_tip'));
        return;
      }
      const withUser = { mac, pid, userId: String(loginInfo.userVO.userId) };
      await open({
        navigation,
        withUser,
        withLogin: { mac, pid, loginInfo },
        core,
        watches: this.parts.watches,
      });
    } catch (error) {
      core.log(`${type} did not open: ${(error as Error).message}`);
      toastShort(Strings('device_gallery_error'));
    }
  };

  /** The user has confirmed. The watch starts anew by itself. */
  readonly reset = async (): Promise<void> => {
    const { core } = this;
    core.setState({ dialog: undefined });
    try {
      await Iot.devicesManager.resetDevice(core.connectMac);
      toastShort(Strings('restore_factory'));
    } catch (error) {
      core.log(`the watch was not reset: ${(error as Error).message}`);
      toastShort(Strings('device_gallery_error'));
    }
  };

  /** Text messages can only be shown on the watch if the phone lets the app read them. */
  async _onGetAndroidMsgToggle(): Promise<void> {
    if (phone.kind === 'android' && (await messageSwitches()).totalToggle) await askPermission('sms');
  }
}
