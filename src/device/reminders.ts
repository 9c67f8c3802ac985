import type { TranslationKey } from '../i18n/registers';
import type { ReminderSetting } from '../platform/cache/recordTypes';
import { DataCache } from '../platform/DataCache';
import { HealthMonitorType, WatchSettings } from './enumerations';

interface ReminderType {
  /** In the list of all that the watch does by itself. */
  monitorType: HealthMonitorType;
  title: TranslationKey;
  detail: TranslationKey;
  /** The watch follows its own where the user can't choose one. */
  hasInterval: boolean;
  /** The phone's record of what was read or sent last. */
  saveSetting: (setting: ReminderSetting) => void;
  getSetting: () => ReminderSetting;
  loadSetting: () => void;
}

/** What the watch can remind its wearer of, by the name that it knows. */
export const reminders = {
  [WatchSettings.water_remind]: {
    monitorType: HealthMonitorType.waterRemind,
    title: 'waterReminder',
    detail: 'set_time_interval',
    hasInterval: true,
    saveSetting: (setting) => DataCache.getInstance().saveDrinkWaterReminderCache(setting),
    getSetting: () => DataCache.getInstance().drinkWaterReminderCache,
    loadSetting: () => DataCache.getInstance().loadDrinkWaterReminderCache(),
  },
  [WatchSettings.sedentary_remind]: {
    monitorType: HealthMonitorType.sedentaryRemind,
    title: 'sedentaryReminder',
    detail: 'set_time_interval_stand',
    hasInterval: false,
    saveSetting: (setting) => DataCache.getInstance().saveStandUpReminderCache(setting),
    getSetting: () => DataCache.getInstance().standUpReminderCache,
    loadSetting: () => DataCache.getInstance().loadStandUpReminderCache(),
  },
} as const satisfies Record<string, ReminderType>;

export type ReminderName = keyof typeof reminders;

export const reminderNames = Object.keys(reminders) as ReminderName[];
