import { HealthFuctionType, WatchSettings } from '../../src/device/enumerations';
import type { HealthKeepMonitorThresholds } from '../../src/platform/native/watchSettings';

export interface Reminder {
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
  reminders: Record<string, Reminder>;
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
  forwarding: Forwarding;
}

/** Which of the phone's notices reach the watch: an Android phone names the apps, an iOS phone numbers them. */
export interface Forwarding {
  /** The message-switch record as JSON text. */
  apps: string;
  single: number[];
}

export const WORKOUT_DETECTION = WatchSettings.workout_detect;
export const CALL_REMINDER = 'callRemind';
export const SCORE_MONITOR = 'vitalityScore';

export const METRES_PER_MILE = 1609.34;

const NOTICE_SOURCES = 256;
const TEXT_MESSAGES = 0;

/** Calls for text messages only. */
export function factoryNotices(): number[] {
  return Array.from({ length: NOTICE_SOURCES }, (_, source) => (source === TEXT_MESSAGES ? 1 : 0));
}

export function factorySettings(): SettingsState {
  const reminder = { isOn: false, interval: 60, breakStart: 0, breakEnd: 0 };
  return {
    switches: {
      [WatchSettings.call_switch]: true,
      [CALL_REMINDER]: true,
      [WatchSettings.disturb_mode]: false,
      [WatchSettings.bright_screen]: true,
      [WORKOUT_DETECTION]: true,
      [WatchSettings.watch_camera]: false,
      [SCORE_MONITOR]: true,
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
    forwarding: { apps: '', single: factoryNotices() },
  };
}
