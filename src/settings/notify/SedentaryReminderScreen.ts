import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import type { HealthMonitorType } from '../../device/enumerations';
import { type ReminderName, reminderTypes } from '../../device/reminders';
import { WatchSetting } from '../../device/WatchSetting';
import { Strings } from '../../i18n/lookup';
import type { ReminderSetting } from '../../platform/cache/recordTypes';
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

/**
 * For each reminder of a watch, a promise that settles when its latest change has been sent, even if the screen was
 * closed right away.
 */
const lastChangePromises: Record<string, Promise<void>> = {};

/** Sets when the watch reminds the user to stand up or to drink. */
export class SedentaryReminderScreen extends ScreenModel<SedentaryState> {
  private readonly setting: WatchSetting<Reminder>;
  /** Changes that the watch has rejected. They stay on the screen, and are sent again with the next change. */
  private failedChanges: Partial<Reminder> = {};
  /** Whether the watch has responded, or the user has changed something. */
  private isReminderKnown = false;
  /** Settles when the watch has received the last change of an earlier instance of this screen. */
  private readonly previousChangePromise: Promise<void>;

  constructor(private readonly navigation: ScreenNavigation<SedentaryParams>) {
    const { mac, type, toggle, userId } = navigation.params;
    const storedSetting = reminderTypes[type].getSetting();
    const isOwnSetting = storedSetting.mac === mac && storedSetting.userId === userId;
    const reminder = {
      ...(isOwnSetting ? parseStoredReminder(storedSetting) : defaultReminder),
      isOn: toggle,
    };
    super({ reminder });
    this.previousChangePromise = lastChangePromises[mac + type] ?? Promise.resolve();
    this.setting = new WatchSetting({
      mac,
      value: reminder,
      canChangeOnWatch: true,
      showValue: (reminder) => this.setState({ reminder }),
      readValue: () => this._getDeviceConfig(),
      writeValue: (reminder) => {
        // The phone's copy has the previous values, because the reminder has just been read again.
        this.saveReminder(reminder);
        const { isOn, intervalMinutes } = reminder;
        return Iot.devicesManager.sendSedenWaterReminder(
          mac,
          type,
          isOn,
          String(intervalMinutes),
          encodeBreak(reminder),
        );
      },
      writeErrorKey: 'device_gallery_error',
      disconnectedKey: 'device_is_not_connected',
      readErrorKey: 'sync_alarm_fail',
      keepsFailedChanges: true,
    });
  }

  override onMount(): void {
    void this.previousChangePromise.then(() => this.setting.read());
  }

  override onUnmount(): void {
    if (this.isReminderKnown) this.notifyPreviousScreen();
    super.onUnmount();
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
    this.isReminderKnown = true;
    const changedReminder = { ...this.state.reminder, ...changes };
    this.saveReminder(changedReminder);
    this.setState({ reminder: changedReminder });
    const { mac, type } = this.navigation.params;
    lastChangePromises[mac + type] = this.sendChanges(changes);
  }

  private async sendChanges(changes: Partial<Reminder>): Promise<void> {
    await this.previousChangePromise;
    const isSaved = await this.setting.change((reminder) => ({ ...reminder, ...changes }));
    this.failedChanges = isSaved ? {} : { ...this.failedChanges, ...changes };
    if (isSaved) this.notifyPreviousScreen();
  }

  /** Reads the reminder from the watch, and saves it on the phone. Without a response, nothing changes. */
  private async _getDeviceConfig(): Promise<Reminder> {
    const response = parseMaybeJson(await Iot.devicesManager.getParamSetting(this.navigation.params.type));
    const shownReminder = this.state.reminder;
    if (!response?.length) return shownReminder;
    this.isReminderKnown = true;
    const [open = '', times = '', startTime = '', endTime = ''] = response;
    // A reminder that is off doesn't report its break.
    if (open !== '00') this.saveSetting({ open, times, startTime, endTime });
    return { ...applyWatchResponse(shownReminder, response), ...this.failedChanges };
  }

  private saveReminder(reminder: Reminder): void {
    const open = reminder.isOn ? '01' : '00';
    this.saveSetting({ open, times: reminder.intervalMinutes, ...encodeBreak(reminder) });
  }

  /** Saves the setting on the phone. */
  private saveSetting(setting: ReminderSetting): void {
    const { mac, userId } = this.navigation.params;
    this.reminderConfig.saveSetting({ ...setting, mac, userId });
  }

  private notifyPreviousScreen(): void {
    this.navigation.params.detectionCallback?.(this.state.reminder.isOn, this.reminderConfig.monitorType);
  }

  private get reminderConfig() {
    return reminderTypes[this.navigation.params.type];
  }
}
