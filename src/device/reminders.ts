import type { TranslationKey } from '../i18n/registers';
import type { ReminderSetting } from '../platform/cache/recordTypes';
import { DataCache } from '../platform/DataCache';
import { HealthMonitorType, WatchSettings } from './enumerations';

interface ReminderKind {
  /** In the list of all that the watch does by itself. */
  monitor: HealthMonitorType;
  title: TranslationKey;
  detail: TranslationKey;
  /** The watch follows its own where the user can't choose one. */
  hasInterval: boolean;
  /** The phone's record of what was read or sent last. */
  keep: (setting: ReminderSetting) => void;
  kept: () => ReminderSetting;
  load: () => void;
}

/** What the watch can remind its wearer of, by the name that it knows. */
export const reminders = {
  [WatchSettings.water_remind]: {
    monitor: HealthMonitorType.waterRemind,
    title: 'waterReminder',
    detail: 'set_time_interval',
    hasInterval: true,
    keep: (setting) => DataCache.getInstance().saveDrinkWaterReminderCache(setting),
    kept: () => DataCache.getInstance().drinkWaterReminderCache,
    load: () => DataCache.getInstance().loadDrinkWaterReminderCache(),
  },
  [WatchSettings.sedentary_remind]: {
    monitor: HealthMonitorType.sedentaryRemind,
    title: 'sedentaryReminder',
    detail: 'set_time_interval_stand',
    hasInterval: false,
    keep: (setting) => DataCache.getInstance().saveStandUpReminderCache(setting),
    kept: () => DataCache.getInstance().standUpReminderCache,
    load: () => DataCache.getInstance().loadStandUpReminderCache(),
  },
} as const satisfies Record<string, ReminderKind>;

export type ReminderName = keyof typeof reminders;

export const reminderNames = Object.keys(reminders) as ReminderName[];
