import type { ScreenNavigation } from '../../app/navigation/types';
import type { FemalePhoneNotifyConfig } from '../../platform/cache/recordTypes';
import { DataCache } from '../../platform/DataCache';
import { ScreenModel } from '../../platform/ScreenModel';
import { type CycleSync, getCycleSync } from './CycleSync';
import type { CycleSettings } from './cycleConfig';

export interface FemaleHealthNotifyParams {
  mac: string;
  userId: number;
}

declare module '../../app/navigation/types' {
  interface Routes {
    femaleHealthNotifyScreen: FemaleHealthNotifyParams;
  }
}

export type ReminderDevice = 'phone' | 'watch';

/** The events that the user can be reminded of, in the order of their rows. */
export const reminderEvents = [
  { titleKey: 'period_notification', phoneField: 'daysBeforeCycle', watchField: 'cycleStartNotifyBefore' },
  {
    titleKey: 'ovulation_notification',
    phoneField: 'daysBeforeOvulation',
    watchField: 'ovulationStartNotifyBefore',
  },
  {
    titleKey: 'fertile_period_notification',
    phoneField: 'daysBeforeFertile',
    watchField: 'fertileStartNotifyBefore',
  },
] as const;

export type ReminderEvent = (typeof reminderEvents)[number];

interface FemaleHealthNotifyState {
  phone: FemalePhoneNotifyConfig;
  watch: CycleSettings;
  /** The reminder whose picker is open. */
  editedReminder?: { device: ReminderDevice; event: ReminderEvent };
}

/** Sets how many days in advance the phone and the watch remind the user of predicted events. */
export class FemaleHealthNotifyScreen extends ScreenModel<FemaleHealthNotifyState> {
  private readonly cycleSync: CycleSync;

  constructor({ params: { mac, userId } }: ScreenNavigation<FemaleHealthNotifyParams>) {
    const cycleSync = getCycleSync(mac, userId);
    super({ phone: DataCache.getInstance().femaleHealthPhoneNotifyConfig, watch: cycleSync.cycle.config });
    this.cycleSync = cycleSync;
  }

  override onMount(): void {
    this.addCleanup(this.cycleSync.store.subscribe(({ config }) => this.setState({ watch: config })));
  }

  /** Turns the phone's reminders on or off. */
  _onPhoneSwitchChange = (isPhoneNotifyOpen: boolean): void =>
    this.updatePhoneReminders({ isPhoneNotifyOpen });

  /** Turns the watch's reminders on or off. */
  _onWatchSwitchChange = (notifySwitch: boolean): void =>
    void this.cycleSync.updateWatchReminders({ notifySwitch });

  /** Opens the picker of a reminder. */
  _onSettingItemClick = (device: ReminderDevice, event: ReminderEvent): void =>
    this.setState({ editedReminder: { device, event } });

  closePicker = (): void => this.setState({ editedReminder: undefined });

  /** Saves the number of days that was selected in the picker. */
  _onChangeValue = (days: string): void => {
    const { editedReminder } = this.state;
    if (editedReminder?.device === 'phone')
      this.updatePhoneReminders({ [editedReminder.event.phoneField]: Number(days) });
    if (editedReminder?.device === 'watch')
      void this.cycleSync.updateWatchReminders({ [editedReminder.event.watchField]: Number(days) });
  };

  private updatePhoneReminders(changedSettings: Partial<FemalePhoneNotifyConfig>): void {
    const phone = { ...this.state.phone, ...changedSettings };
    const cache = DataCache.getInstance();
    cache.femaleHealthPhoneNotifyConfig = phone;
    cache.saveFemaleNotifyConfig(phone);
    this.setState({ phone });
    this.cycleSync.onPhoneReminderChange();
  }
}
