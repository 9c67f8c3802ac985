import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { WatchSettings } from '../../device/enumerations';
import { listenForCalls } from '../../device/permissions/listenForCalls';
import { WatchSetting } from '../../device/WatchSetting';
import { Strings } from '../../i18n/lookup';
import type { Clock } from '../../platform/clock';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { keepSwitch, oweSwitch } from './keptSwitches';
import { readSwitch } from './readSwitch';
import { reportedSwitch, type SwitchName, switchNamed } from './watchSwitches';

export interface SwitchParams {
  mac: string;
  userId: string;
  type: SwitchName;
  /** As the watch has it. */
  toggle: boolean;
}

declare module '../../app/navigation/types' {
  interface Routes {
    callRemindScreen: SwitchParams;
    brightScreen: SwitchParams;
    workoutDetectScreen: SwitchParams;
  }
}

/** Opens the page of a switch once the watch has told how it stands. Fails when it doesn't. */
export async function openSwitch(
  navigation: Pick<ScreenNavigation, 'navigate'>,
  type: SwitchName,
  { mac, userId }: Pick<SwitchParams, 'mac' | 'userId'>,
): Promise<void> {
  const { route, read, hasWordsForOff } = switchNamed(type);
  const toggle = await readSwitch(read(mac), hasWordsForOff);
  navigation.navigate(route, { mac, userId, type, toggle });
}

/** One setting of the watch that is on or off. */
export class SwitchScreen extends ScreenModel<{ isOn: boolean }> {
  private readonly setting: WatchSetting<boolean>;

  constructor(
    private readonly params: SwitchParams,
    clock?: Clock,
  ) {
    const { mac, userId, type, toggle } = params;
    super({ isOn: toggle }, clock);
    const { kept, write, answers, refused } = switchNamed(type);
    this.setting = new WatchSetting({
      mac,
      value: toggle,
      show: (isOn) => this.setState({ isOn }),
      write: (isOn) => {
        // The watches that the user adds later get it, too.
        if (kept) Iot.devicesManager.updateUserConfig(kept, isOn, userId).catch(() => {});
        return write(mac, isOn);
      },
      responseCount: answers,
      writeErrorKey: refused,
      keepsFailedChanges: true,
    });
  }

  override onMount(): void {
    const { mac, type, toggle } = this.params;
    this.listen('DeviceBaseEvent', (report) => {
      const reported = reportedSwitch(report);
      if (reported?.name === type) this.setting.handleReport(reported.isOn);
    });
    if (type !== WatchSettings.incall_remind) return;
    void listenForCalls();
    // A watch has two switches for calls. They may differ.
    Iot.devicesManager.setCallRemind(mac, toggle).catch(() => toastShort(Strings('openCallReminderError')));
  }

  readonly turn = async (isOn: boolean): Promise<void> => {
    const { mac, type } = this.params;
    const isTaken = await this.setting.change(() => isOn);
    await (isTaken ? keepSwitch : oweSwitch)(mac, type, isOn);
  };
}
