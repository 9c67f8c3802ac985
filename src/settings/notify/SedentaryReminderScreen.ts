import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import type { HealthMonitorType } from '../../device/enumerations';
import { type ReminderName, reminders } from '../../device/reminders';
import { WatchSetting } from '../../device/WatchSetting';
import { Strings } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { parseMaybeJson } from '../../platform/native/nativeResults';
import { ScreenModel } from '../../platform/ScreenModel';
import { _changeSecondsFromTime, answered, breakOf, type Reminder, usualReminder } from './reminderSetting';

export interface SedentaryParams {
  mac: string;
  pid: string;
  userId: string;
  type: ReminderName;
  /** As the opener has read them from the watch. */
  toggle: boolean;
  noonBreakValue?: boolean;
  title: string;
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

/** Each ends with the change of a watch's reminder that was made last, perhaps on a page that was left at once. */
const lastChanges: Record<string, Promise<void>> = {};

/** When the watch tells its wearer to get up, or to drink. */
export class SedentaryReminderScreen extends ScreenModel<SedentaryState> {
  private readonly setting: WatchSetting<Reminder>;
  /** Stays on the page, and goes out with the next change. */
  private refused: Partial<Reminder> = {};
  /** The watch has told how it stands, or the user has changed it. */
  private isKnown = false;
  /** Ends when the watch has heard what an earlier page of this reminder has left behind. */
  private readonly leftBehind: Promise<void>;

  constructor(private readonly navigation: ScreenNavigation<SedentaryParams>) {
    const { mac, type, toggle } = navigation.params;
    const hasBreak = Number.parseInt(reminders[type].kept().endTime, 10) !== 0;
    const reminder = { ...usualReminder, isOn: toggle, hasBreak };
    super({ reminder });
    this.leftBehind = lastChanges[mac + type] ?? Promise.resolve();
    this.setting = new WatchSetting({
      mac,
      value: reminder,
      isShared: true,
      show: (changed) => this.setState({ reminder: changed }),
      read: () => this._getDeviceConfig(),
      write: ({ isOn, interval, ...pause }) =>
        Iot.devicesManager.sendSedenWaterReminder(mac, type, isOn, String(interval), breakOf(pause)),
      writeErrorKey: 'device_gallery_error',
      disconnectedKey: 'device_is_not_connected',
      keepsFailedChanges: true,
    });
  }

  override onMount(): void {
    void this.leftBehind.then(() => this.setting.read());
  }

  override onUnmount(): void {
    if (this.isKnown) this.tellOpener();
    super.onUnmount();
  }

  _onToggleChange = (isOn: boolean): void => this.turn({ isOn });
  changeBreak = (hasBreak: boolean): void => this.turn({ isOn: true, hasBreak });

  openPicker = (picker: SedentaryState['picker']): void => this.setState({ picker });
  closePicker = (): void => this.setState({ picker: undefined });

  _distancePickScroll = (hours: string): void => this.change({ isOn: true, interval: Number(hours) * 60 });

  _onSelectStartEndTime = (end: 'startTime' | 'endTime', chosen: string): void => {
    // To the watch, a time of 0 means that there is no break.
    const time = chosen === '00:00' ? '00:01' : chosen;
    const change = end === 'startTime' ? { startTime: time } : { endTime: time };
    const { startTime, endTime } = { ...this.state.reminder, ...change };
    if (Number(_changeSecondsFromTime(startTime)) > Number(_changeSecondsFromTime(endTime))) {
      toastShort(Strings('select_time_illegal'));
    } else this.change({ isOn: true, ...change });
  };

  private turn(change: Partial<Reminder>): void {
    if (TouchFilter.filter()) this.change(change);
    else toastShort(Strings('click_too_fast'));
  }

  private change(change: Partial<Reminder>): void {
    this.isKnown = true;
    const changed = { ...this.state.reminder, ...change };
    const open = changed.isOn ? '01' : '00';
    this.kind.keep({ open, times: changed.interval, ...breakOf(changed) });
    this.setState({ reminder: changed });
    const { mac, type } = this.navigation.params;
    lastChanges[mac + type] = this.leftBehind
      .then(() => this.setting.change((reminder) => ({ ...reminder, ...change })))
      .then((isTaken) => {
        this.refused = isTaken ? {} : { ...this.refused, ...change };
        if (isTaken) this.tellOpener();
      });
  }

  private async _getDeviceConfig(): Promise<Reminder> {
    const answer = parseMaybeJson(await Iot.devicesManager.getParamSetting(this.navigation.params.type));
    const shown = this.state.reminder;
    if (!answer) return shown;
    this.isKnown = true;
    const [open = '', times = '', startTime = '', endTime = ''] = answer;
    // One that is off tells nothing of its break.
    if (open !== '00') this.kind.keep({ open, times, startTime, endTime });
    return { ...answered(shown, answer), ...this.refused };
  }

  private tellOpener(): void {
    this.navigation.params.detectionCallback?.(this.state.reminder.isOn, this.kind.monitor);
  }

  private get kind() {
    return reminders[this.navigation.params.type];
  }
}
