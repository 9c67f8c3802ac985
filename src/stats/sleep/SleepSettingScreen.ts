import type { ScreenNavigation } from '../../app/navigation/types';
import { WatchSetting } from '../../device/WatchSetting';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';

export interface SleepSettingParams {
  mac: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    sleepSetting: SleepSettingParams;
  }
}

interface SleepSettingState {
  /** Undefined until the watch has sent the goal. */
  goalMinutes?: number;
  isShowDialog: boolean;
  showLoading: boolean;
}

/** Sets how long the user wants to sleep. The goal is stored on the watch. */
export class SleepSettingScreen extends ScreenModel<SleepSettingState> {
  private readonly setting: WatchSetting<number>;

  constructor(navigation: ScreenNavigation<SleepSettingParams>) {
    super({ isShowDialog: false, showLoading: true });
    const mac = navigation.getParam('mac');
    const { getInitialSleepGoalFromWatch, setSleepGoalToWatch } = Iot.devicesManager;
    this.setting = new WatchSetting({
      mac,
      showValue: (goalMinutes) => this.setState({ goalMinutes }),
      readValue: () => getInitialSleepGoalFromWatch(mac),
      writeValue: (goalMinutes) => setSleepGoalToWatch(mac, goalMinutes),
      writeErrorKey: 'set_fail',
      readErrorKey: 'sync_alarm_fail',
    });
  }

  override onMount(): void {
    void this.showLoadingUntil(this.setting.read());
  }

  /** Opens the dialog that changes the goal. */
  _onSettingButtonClick = (): void => this.setState({ isShowDialog: true });

  closeDialog = (): void => this.setState({ isShowDialog: false });

  /** Saves the selected goal on the watch. */
  _onConfirmClick = (hours: string, minutes: string): void => {
    void this.showLoadingUntil(this.setting.change(() => Number(hours) * 60 + Number(minutes)));
  };

  private async showLoadingUntil(request: Promise<boolean>): Promise<void> {
    this.setState({ showLoading: true });
    await request;
    this.setState({ showLoading: false });
  }
}
