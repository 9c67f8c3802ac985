import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import type { HealthMonitorType } from '../../device/enumerations';
import { type ReminderName, reminderTypes } from '../../device/reminders';
import { WatchSetting } from '../../device/WatchSetting';
import { Strings } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { parseMaybeJson } from '../../platform/native/nativeResults';
import { ScreenModel } from '../../platform/ScreenModel';
import {
  _changeSecondsFromTime,
  applyWatchResponse,
  defaultReminder,
  encodeBreak,
  parseStoredReminder,
  type Reminder,
} from './reminderSetting';

export interface SedentaryParams {
  mac: string;
  pid: string;
  userId: string;
  type: ReminderName;
  /** Values that the previous screen has read from the watch. */
  toggle: boolean;
  noonBreakValue?: boolean;
  title: string;
  /** Receives whether the reminder is on. */
  detectionCallback?: (isOpen: boolean, type: HealthMonitorType) => void;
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

/** Sets when the watch reminds the user to stand up or to drink. */
export class SedentaryReminderScreen extends ScreenModel<SedentaryState> {
  private readonly setting: WatchSetting<Reminder>;

  constructor(private readonly navigation: ScreenNavigation<SedentaryParams>) {
    const { mac, type, toggle, userId } = navigation.params;
    const storedSetting = reminderTypes[type].getSetting();
    const isOwnSetting = storedSetting.mac === mac && storedSetting.userId === userId;
    const reminder = {
      ...(isOwnSetting ? parseStoredReminder(storedSetting) : defaultReminder),
      isOn: toggle,
    };
    super({ reminder });
    this.setting = new WatchSetting({
      mac,
      value: reminder,
      showValue: (reminder) => this.setState({ reminder }),
      readValue: (knownReminder = reminder) => this._getDeviceConfig(knownReminder),
      writeValue: (reminder) => this.sendReminder(reminder),
      writeErrorKey: 'device_gallery_error',
      disconnectedKey: 'device_is_not_connected',
      readErrorKey: 'sync_alarm_fail',
    });
  }

  override onMount(): void {
    void this.setting.read();
  }

  /** Switches the reminder on or off. */
  _onToggleChange = (isOn: boolean): void => this.updateUnlessTooFast({ isOn });
  setBreakEnabled = (hasBreak: boolean): void => this.updateUnlessTooFast({ isOn: true, hasBreak });

  openPicker = (picker: SedentaryState['picker']): void => this.setState({ picker });
  closePicker = (): void => this.setState({ picker: undefined });

  /** Sets the interval. `hours` is a number such as "1.5". */
  _distancePickScroll = (hours: string): void =>
    this.updateReminder({ isOn: true, intervalMinutes: Number(hours) * 60 });

  /** Sets the start or the end of the break ("HH:mm"). */
  _onSelectStartEndTime = (field: 'startTime' | 'endTime', selectedTime: string): void => {
    // For the watch, a time of 0 means that there is no break.
    const time = selectedTime === '00:00' ? '00:01' : selectedTime;
    const change = field === 'startTime' ? { startTime: time } : { endTime: time };
    const { startTime, endTime } = { ...this.state.reminder, ...change };
    if (Number(_changeSecondsFromTime(startTime)) > Number(_changeSecondsFromTime(endTime))) {
      toastShort(Strings('select_time_illegal'));
    } else this.updateReminder({ isOn: true, ...change });
  };

  private updateUnlessTooFast(changes: Partial<Reminder>): void {
    if (TouchFilter.filter()) this.updateReminder(changes);
    else toastShort(Strings('click_too_fast'));
  }

  private updateReminder(changes: Partial<Reminder>): void {
    void this.setting
      .change((reminder) => ({ ...reminder, ...changes }))
      .then(() => this.notifyPreviousScreen(this.setting.value?.isOn));
  }

  /** Reads the reminder from the watch, and saves it on the phone. An empty response changes nothing. */
  private async _getDeviceConfig(knownReminder: Reminder): Promise<Reminder> {
    const response = parseMaybeJson(await Iot.devicesManager.getParamSetting(this.navigation.params.type));
    const reminder = applyWatchResponse(knownReminder, response ?? []);
    if (response?.length) this.notifyPreviousScreen(reminder.isOn);
    // A reminder that is off doesn't report its interval and its break. The phone keeps the previous ones.
    if (reminder.isOn) this.saveReminder(reminder);
    return reminder;
  }

  private async sendReminder(reminder: Reminder): Promise<void> {
    const { mac, type } = this.navigation.params;
    const { isOn, intervalMinutes } = reminder;
    const lunchBreak = encodeBreak(reminder);
    await Iot.devicesManager.sendSedenWaterReminder(mac, type, isOn, String(intervalMinutes), lunchBreak);
    this.saveReminder(reminder);
  }

  /** Saves the reminder on the phone. */
  private saveReminder(reminder: Reminder): void {
    const { mac, userId, type } = this.navigation.params;
    const open = reminder.isOn ? '01' : '00';
    const times = reminder.intervalMinutes;
    reminderTypes[type].saveSetting({ open, times, ...encodeBreak(reminder), mac, userId });
  }

  private notifyPreviousScreen(isOn = false): void {
    const { type, detectionCallback } = this.navigation.params;
    detectionCallback?.(isOn, reminderTypes[type].monitorType);
  }
}
