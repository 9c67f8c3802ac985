import { toastShort } from '../../../app/widgets/toast';
import { isSameWatch } from '../../../device/ConnectDevicePresence';
import { checkWatchConnection } from '../../../device/checkWatchConnection';
import { loadMsgToggle } from '../../../device/msgToggle';
import { askPermission } from '../../../device/permissions/askPermission';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { phone } from '../../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../../platform/withTimeout';
import { onWatchReset } from '../../switches/keptSwitches';
import { openRow, rowTap } from '../settingRow';
import type { DeviceCore } from './DeviceCore';
import type { DeviceParts } from './DeviceParts';
import type { TabRow } from './settingRows';

/** Opens the settings of the shown watch. */
export class SettingsList {
  constructor(
    private readonly core: DeviceCore,
    private readonly parts: Pick<DeviceParts, 'watches'>,
  ) {}

  readonly _onItemClickPress = (row: TabRow): void => {
    const { core, parts } = this;
    const { navigation, connectMac: mac, pid, loginInfo } = core;
    if (!loginInfo) return;
    const tap = rowTap(navigation, { mac, pid }, loginInfo);
    const isShown = () => isSameWatch(core.connectMac, mac);
    void openRow(row, { ...tap, isShown, core, watches: parts.watches });
  };

  /** The user has confirmed. The watch starts anew by itself. */
  readonly reset = async (): Promise<void> => {
    const { core } = this;
    const { dialog, askedAbout } = core.state;
    if (dialog !== 'reset' || !askedAbout) return;
    core.setState({ dialog: undefined });
    if (!(await checkWatchConnection(askedAbout.mac))) return;
    try {
      await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.resetDevice(askedAbout.mac));
      void onWatchReset(askedAbout.mac);
      toastShort(Strings('restore_factory'));
    } catch (error) {
      core.log(`the watch was not reset: ${(error as Error).message}`);
      toastShort(Strings('device_gallery_error'));
    }
  };

  /** Text messages can only be shown on the watch if the phone lets the app read them. */
  async _onGetAndroidMsgToggle(): Promise<void> {
    if (phone.kind !== 'android') return;
    const choice = await loadMsgToggle().catch(() => undefined);
    if (choice?.totalToggle) await askPermission('sms');
  }
}
