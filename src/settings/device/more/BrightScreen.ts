import { WatchSettings } from '../../../device/enumerations';
import { WatchSetting } from '../../../device/WatchSetting';
import type { Clock } from '../../../platform/clock';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';

export interface BrightParams {
  mac: string;
  pid: string;
  userId: string;
  /** As the watch has it. */
  toggle: boolean;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    brightScreen: BrightParams;
  }
}

/** What the watch says of the switch when its wearer has turned it. */
const REPORTED: Record<string, boolean | undefined> = { '01': true, '00': false };

/** Whether the watch lights up when its wearer looks at it. */
export class BrightScreen extends ScreenModel<{ brightToggle: boolean }> {
  private readonly setting: WatchSetting<boolean>;

  constructor({ mac, userId, toggle }: BrightParams, clock?: Clock) {
    super({ brightToggle: toggle }, clock);
    this.setting = new WatchSetting({
      value: toggle,
      show: (brightToggle) => this.setState({ brightToggle }),
      write: (isOn) => {
        // Each watch of the user gets it when it connects.
        Iot.devicesManager.updateUserConfig(WatchSettings.bright_screen, isOn, userId).catch(() => {});
        return Iot.devicesManager.switchDisturbMode(mac, WatchSettings.bright_screen, isOn);
      },
      refused: 'openBrightError',
      keepsRefused: true,
    });
  }

  override open(): void {
    this.listen('DeviceBaseEvent', ({ category, result }) => {
      const isOn = REPORTED[result ?? '00'];
      if (category === 'bright' && isOn !== undefined) this.setting.hear(isOn);
    });
  }

  readonly _onToggleChange = (isOn: boolean): void => void this.setting.change(() => isOn);
}
