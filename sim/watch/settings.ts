import { HealthFuctionType, WatchSettings } from '../../src/device/enumerations';
import type { HealthKeepMonitorThresholds } from '../../src/platform/native/watchSettings';

export interface ReminderSettings {
  isOn: boolean;
  /** In minutes. */
  interval: number;
  /** `breakStart` and `breakEnd` are seconds since midnight. Both are 0 if there is no midday break. */
  breakStart: number;
  breakEnd: number;
}

export interface SettingsState {
  /** The switches, by the keys that the app uses for them. */
  switches: Record<string, boolean>;
  reminders: Record<string, ReminderSettings>;
  thresholds: HealthKeepMonitorThresholds;
  stepGoal: number;
  /** In metres. */
  distanceGoal: number;
  calorieGoal: number;
  /** In minutes. */
  sleepGoal: number;
  /**
   * Only the second watch model has these: minutes of exercise, hours with a stand, minutes of activity, and whether it
   * shows a message when a goal is reached.
   */
  exerciseGoal: number;
  standGoal: number;
  activityGoal: number;
  goalNotices: Record<string, boolean>;
  units: { time: string; length: string; temperature: string };
  language: string;
  body: { height: string; weight: string; age: string; gender: string };
  forwarding: NoticeForwarding;
}

/** Which notifications of the phone reach the watch: `apps` for an Android phone, `single` for an iOS phone. */
export interface NoticeForwarding {
  /** The message switches as a JSON string. */
  apps: string;
  single: number[];
}

export const WORKOUT_DETECTION_KEY = WatchSettings.workout_detect;
export const CALL_REMINDER_KEY = 'callRemind';
export const SCORE_MONITOR_KEY = 'vitalityScore';

export const METRES_PER_MILE = 1609.34;

const NOTICE_SOURCE_COUNT = 256;
const TEXT_MESSAGES_INDEX = 0;

/** By default, only text messages are forwarded. */
export function createDefaultForwardingFlags(): number[] {
  return Array.from({ length: NOTICE_SOURCE_COUNT }, (_, sourceIndex) =>
    sourceIndex === TEXT_MESSAGES_INDEX ? 1 : 0,
  );
}

export function createDefaultSettings(): SettingsState {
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
    forwarding: { apps: '', single: createDefaultForwardingFlags() },
  };
}
