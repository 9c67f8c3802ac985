import { HealthFuctionType, WatchSettings } from '../../src/device/enumerations';
import type { HealthKeepMonitorThresholds } from '../../src/platform/native/watchSettings';

export interface ReminderSettings {
  isOn: boolean;
  /** Minutes. */
  interval: number;
  /** Seconds of the day, both 0 without a midday break. */
  breakStart: number;
  breakEnd: number;
}

export interface SettingsState {
  /** By the app's own keys. */
  switches: Record<string, boolean>;
  reminders: Record<string, ReminderSettings>;
  thresholds: HealthKeepMonitorThresholds;
  stepGoal: number;
  /** Metres. */
  distanceGoal: number;
  calorieGoal: number;
  /** Minutes. */
  sleepGoal: number;
  /** Only the second model has these: minutes, hours with a stand, and whether it cheers at each goal. */
  exerciseGoal: number;
  standGoal: number;
  activityGoal: number;
  goalNotices: Record<string, boolean>;
  units: { time: string; length: string; temperature: string };
  language: string;
  body: { height: string; weight: string; age: string; gender: string };
  forwarding: NoticeForwarding;
}

/** Which of the phone's notices reach the watch: an Android phone names the apps, an iOS phone numbers them. */
export interface NoticeForwarding {
  /** The message-switch record as JSON text. */
  apps: string;
  single: number[];
}

export const WORKOUT_DETECTION_KEY = WatchSettings.workout_detect;
export const CALL_REMINDER_KEY = 'callRemind';
export const SCORE_MONITOR_KEY = 'vitalityScore';

export const METRES_PER_MILE = 1609.34;

const NOTICE_SOURCE_COUNT = 256;
const TEXT_MESSAGES_INDEX = 0;

/** Calls for text messages only. */
export function createFactoryNotices(): number[] {
  return Array.from({ length: NOTICE_SOURCE_COUNT }, (_, sourceIndex) =>
    sourceIndex === TEXT_MESSAGES_INDEX ? 1 : 0,
  );
}

export function createFactorySettings(): SettingsState {
  const reminder = { isOn: false, interval: 60, breakStart: 0, breakEnd: 0 };
  return {
    switches: {
      [WatchSettings.call_switch]: true,
      [CALL_REMINDER_KEY]: true,
      [WatchSettings.disturb_mode]: false,
      [WatchSettings.bright_screen]: true,
      [WORKOUT_DETECTION_KEY]: true,
      [WatchSettings.watch_camera]: false,
      [SCORE_MONITOR_KEY]: true,
      [HealthFuctionType.heart_rate_detect]: true,
      [HealthFuctionType.oxygen_detect]: true,
      [HealthFuctionType.pressure_detect]: true,
    },
    reminders: {
      [WatchSettings.sedentary_remind]: { ...reminder },
      [WatchSettings.water_remind]: { ...reminder },
    },
    thresholds: {
      staticHeartRateHigh: 120,
      staticHeartRateLow: 50,
      sportHeartRateHigh: 185,
      staticBloodOxyLow: 90,
    },
    stepGoal: 8000,
    distanceGoal: 5000,
    calorieGoal: 400,
    sleepGoal: 480,
    exerciseGoal: 30,
    standGoal: 12,
    activityGoal: 360,
    goalNotices: {},
    units: { time: '0', length: '0', temperature: '0' },
    language: '',
    body: { height: '', weight: '', age: '0', gender: '' },
    forwarding: { apps: '', single: createFactoryNotices() },
  };
}
