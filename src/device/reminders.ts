import type { TranslationKey } from '../i18n/registers';
import type { ReminderSetting } from '../platform/cache/recordTypes';
import { DataCache } from '../platform/DataCache';
import { HealthMonitorType, WatchSettings } from './enumerations';

interface ReminderType {
  /** Its position in the list of all monitoring types. */
  monitorType: HealthMonitorType;
  titleKey: TranslationKey;
  detailKey: TranslationKey;
  /** Whether the user can set the interval. Otherwise the watch has a fixed one. */
  hasInterval: boolean;
  /** These functions access the phone's copy of the setting, which was last read from the watch or sent to it. */
  saveSetting: (setting: ReminderSetting) => void;
  getSetting: () => ReminderSetting;
  loadSetting: () => void;
}

/** The reminders of the watch, by their key in the watch settings. */
export const reminderTypes = {
  [WatchSettings.water_remind]: {
    monitorType: HealthMonitorType.waterRemind,
    titleKey: 'waterReminder',
    detailKey: 'set_time_interval',
    hasInterval: true,
    saveSetting: (setting) => DataCache.getInstance().saveDrinkWaterReminderCache(setting),
    getSetting: () => DataCache.getInstance().drinkWaterReminderCache,
    loadSetting: () => DataCache.getInstance().loadDrinkWaterReminderCache(),
  },
  [WatchSettings.sedentary_remind]: {
    monitorType: HealthMonitorType.sedentaryRemind,
    titleKey: 'sedentaryReminder',
    detailKey: 'set_time_interval_stand',
    hasInterval: false,
    saveSetting: (setting) => DataCache.getInstance().saveStandUpReminderCache(setting),
    getSetting: () => DataCache.getInstance().standUpReminderCache,
    loadSetting: () => DataCache.getInstance().loadStandUpReminderCache(),
  },
} as const satisfies Record<string, ReminderType>;

export type ReminderName = keyof typeof reminderTypes;

export const reminderNames = Object.keys(reminderTypes) as ReminderName[];
