import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { HealthMonitorType, WatchSettings } from '../../device/enumerations';
import { WatchSetting } from '../../device/WatchSetting';
import { Strings } from '../../i18n/lookup';
import { announce } from '../../platform/announce';
import type { ReminderSetting } from '../../platform/cache/recordTypes';
import { DataCache } from '../../platform/DataCache';
import { fromPlatformForm } from '../../platform/native/conventions';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { _changeSecondsFromTime, answered, breakOf, type Reminder, usualReminder } from './reminderSetting';

export interface SedentaryParams {
  mac: string;
  pid: string;
  userId: string;
  type: typeof WatchSettings.sedentary_remind | typeof WatchSettings.water_remind;
  toggle: boolean;
  title: string;
  noonBreakValue?: boolean;
  /** Hears whether the reminder is on. */
  detectionCallback?: (isOpen: boolean, kind: HealthMonitorType) => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    sedentaryScreen: SedentaryParams;
  }
}

export interface SedentaryState {
  reminder: Reminder;
  picker?: 'interval' | 'startTime' | 'endTime';
}

/** When the watch tells its wearer to get up, or to drink. */
export class SedentaryReminderScreen extends ScreenModel<SedentaryState> {
  private readonly setting: WatchSetting<Reminder>;

  constructor(private readonly navigation: ScreenNavigation<SedentaryParams>) {
    const { mac, type, toggle } = navigation.params;
    const { open, endTime } = DataCache.getInstance().drinkWaterReminderCache;
    const reminder = {
      ...usualReminder,
      isOn: toggle && open !== '00',
      hasBreak: Number.parseInt(endTime, 10) !== 0,
    };
    super({ reminder });
    this.setting = new WatchSetting({
      mac,
      value: reminder,
      show: (changed) => this.setState({ reminder: changed }),
      read: () => this._getDeviceConfig(),
      write: ({ isOn, interval, ...pause }) =>
        Iot.devicesManager.sendSedenWaterReminder(mac, type, isOn, String(interval), breakOf(pause)),
      refused: 'device_gallery_error',
      away: 'device_is_not_connected',
      keepsRefused: true,
    });
  }

  override open(): void {
    void this.setting.read();
  }

  override close(): void {
    this.tellOpener();
    super.close();
  }

  _onToggleChange = (isOn: boolean): void => this.turn({ isOn });
  changeBreak = (hasBreak: boolean): void => this.turn({ hasBreak });

  openPicker = (picker: SedentaryState['picker']): void => this.setState({ picker });
  closePicker = (): void => this.setState({ picker: undefined });

  _distancePickScroll = (hours: string): void => this.change({ interval: Number(hours) * 60 });

  _onSelectStartEndTime = (end: 'startTime' | 'endTime', time: string): void => {
    const change = end === 'startTime' ? { startTime: time } : { endTime: time };
    const { startTime, endTime } = { ...this.state.reminder, ...change };
    if (Number(_changeSecondsFromTime(startTime)) > Number(_changeSecondsFromTime(endTime))) {
      announce(Strings('select_time_illegal'));
    } else this.change(change);
  };

  private turn(change: Partial<Reminder>): void {
    if (TouchFilter.filter()) this.change(change);
    else announce(Strings('click_too_fast'));
  }

  private change(change: Partial<Reminder>): void {
    const changed = { ...this.state.reminder, ...change };
    this.keep({ open: changed.isOn ? '01' : '00', times: changed.interval, ...breakOf(changed) });
    void this.setting
      .change((reminder) => ({ ...reminder, ...change }))
      .then((isTaken) => {
        if (isTaken) this.tellOpener();
      });
  }

  private async _getDeviceConfig(): Promise<Reminder> {
    const answer = fromPlatformForm(await Iot.devicesManager.getParamSetting(this.navigation.params.type));
    const shown = this.state.reminder;
    if (!answer) return shown;
    const [open = '', times = '', startTime = '', endTime = ''] = answer;
    this.keep({ open, times, startTime, endTime });
    return answered(shown, answer);
  }

  private keep(setting: ReminderSetting): void {
    DataCache.getInstance().saveDrinkWaterReminderCache(setting);
  }

  private tellOpener(): void {
    const { type, detectionCallback } = this.navigation.params;
    const { waterRemind, sedentaryRemind } = HealthMonitorType;
    const kind = type === WatchSettings.water_remind ? waterRemind : sedentaryRemind;
    detectionCallback?.(this.state.reminder.isOn, kind);
  }
}
