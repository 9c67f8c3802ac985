/*
 * Keeps the switch state for one watch and lets a WatchSetting carry out changes, through one
 * callback that shows a value and one that writes it to the watch. Both start from the toggle in
 * the params, so nothing is read from the watch here.
 */
import { WatchSetting } from '../../../device/WatchSetting';
import type { Clock } from '../../../platform/clock';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';

export interface WorkoutDetectParams {
  mac: string;
  pid: string;
  /** As the watch has it. */
  toggle: boolean;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    workoutDetectScreen: WorkoutDetectParams;
  }
}

/** Whether the watch notices workouts by itself. */
export class WorkoutDetectScreen extends ScreenModel<{ isSelected: boolean }> {
  private readonly setting: WatchSetting<boolean>;

  constructor({ mac, toggle }: WorkoutDetectParams, clock?: Clock) {
    super({ isSelected: toggle }, clock);
    this.setting = new WatchSetting({
      mac,
      value: toggle,
      show: (isSelected) => this.setState({ isSelected }),
      write: (isOn) => Iot.devicesManager.switchWorkoutDetect(mac, isOn),
      refused: 'device_gallery_error',
      keepsRefused: true,
    });
  }

  /**
   * An arrow property stays bound to the model when the view passes it on as a bare callback.
   */
  readonly _changeSwitchValue = (isOn: boolean): void => void this.setting.change(() => isOn);
}
