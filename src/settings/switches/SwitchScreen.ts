import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { WatchSettings } from '../../device/enumerations';
import { listenForCalls } from '../../device/permissions/listenForCalls';
import { WatchSetting } from '../../device/WatchSetting';
import { Strings } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { parseSwitchResponse } from './parseSwitchResponse';
import { getWatchSwitch, type SwitchName } from './watchSwitches';

export interface SwitchParams {
  mac: string;
  userId: string;
  type: SwitchName;
  /** Value that was read from the watch. */
  toggle: boolean;
}

declare module '../../app/navigation/types' {
  interface Routes {
    callRemindScreen: SwitchParams;
    brightScreen: SwitchParams;
    workoutDetectScreen: SwitchParams;
  }
}

/** Reads a setting from the watch and opens its screen. Throws an error if the watch doesn't respond. */
export async function openSwitchScreen(
  navigation: Pick<ScreenNavigation, 'navigate'>,
  type: SwitchName,
  { mac, userId }: Pick<SwitchParams, 'mac' | 'userId'>,
): Promise<void> {
  const { route, readValue, treatsUnknownAsOff } = getWatchSwitch(type);
  const toggle = await parseSwitchResponse(readValue(mac), treatsUnknownAsOff);
  navigation.navigate(route, { mac, userId, type, toggle });
}

/** Shows a watch setting that is either on or off. */
export class SwitchScreen extends ScreenModel<{ isOn: boolean }> {
  private readonly setting: WatchSetting<boolean>;

  constructor(private readonly params: SwitchParams) {
    const { mac, userId, type, toggle } = params;
    super({ isOn: toggle });
    const { configKey, writeValue, responseCount, errorKey } = getWatchSwitch(type);
    this.setting = new WatchSetting({
      mac,
      value: toggle,
      showValue: (isOn) => this.setState({ isOn }),
      writeValue: async (isOn) => {
        await writeValue(mac, isOn);
        // Watches that the user adds later will get this setting, too.
        if (configKey) Iot.devicesManager.updateUserConfig(configKey, isOn, userId).catch(() => {});
      },
      responseCount,
      writeErrorKey: errorKey,
    });
  }

  override onMount(): void {
    const { mac, type, toggle } = this.params;
    const { eventCategory } = getWatchSwitch(type);
    this.listen('DeviceBaseEvent', ({ category, result = '00' }) => {
      if (category === eventCategory && ['00', '01'].includes(result))
        this.setting.handleChangeOnWatch(result === '01');
    });
    if (type !== WatchSettings.incall_remind) return;
    void listenForCalls();
    // A watch has two switches for calls, which may differ. Set both to the same value.
    Iot.devicesManager.setCallRemind(mac, toggle).catch(() => toastShort(Strings('openCallReminderError')));
  }

  readonly changeSwitch = (isOn: boolean): Promise<boolean> => this.setting.change(() => isOn);
}
