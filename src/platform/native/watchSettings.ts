import type { MaybeJson } from './nativeResults';

/**
 * Values at which the watch warns its wearer. 255 turns the warning off for a "High" value, and 0 for a "Low" value.
 */
export interface HealthKeepMonitorThresholds {
  staticHeartRateHigh: number;
  staticHeartRateLow: number;
  sportHeartRateHigh: number;
  staticBloodOxyLow: number;
}

/** A user's switches, stored on the phone by the key of their setting. */
export type WatchUserConfig = Partial<Record<string, boolean>>;

/** The midday break in seconds since midnight, as texts. Both are "0" if there is none. */
export interface ReminderBreak {
  startTime: string;
  endTime: string;
}

export interface IosNotifySwitchState {
  /** 2 means that no notifications are forwarded. */
  main: number;
  /** One number per app. 1 means that its notifications are forwarded. */
  single: number[];
}

/** Settings and goals that are stored on the watch. Operations without `mac` apply to the connected watch. */
export interface WatchSettingOperations {
  setTimeFormat(mac: string, hourUnit: string): Promise<unknown>;
  setLengthUnit(mac: string, lengthUnit: string): Promise<unknown>;
  setTemperatureUnit(mac: string, temperatureUnit: string): Promise<unknown>;
  setLanguageType(mac: string, language: string): Promise<unknown>;
  setUserInfo(mac: string, height: string, weight: string, age: string, gender: string): Promise<unknown>;
  /** Returns a list of two-digit hexadecimal numbers for most settings. */
  getParamSetting(key: string): Promise<MaybeJson<string[]>>;
  healthFunction(mac: string, key: string, on: boolean, extra: string): Promise<unknown>;
  updateUserConfig(key: string, value: boolean, userId: string): Promise<unknown>;
  getUserConfig(userId: string): Promise<MaybeJson<WatchUserConfig> | null>;
  switchDisturbMode(mac: string, key: string, on: boolean): Promise<unknown>;
  switchWorkoutDetect(mac: string, on: boolean): Promise<unknown>;
  queryWorkoutDetect(mac: string): Promise<MaybeJson<string[]> | null>;
  setCallRemind(mac: string, on: boolean): Promise<unknown>;
  setCallSwitch(mac: string, on: boolean): Promise<unknown>;
  sendSedenWaterReminder(
    mac: string,
    type: string,
    on: boolean,
    interval: string,
    breakTime: ReminderBreak,
  ): Promise<unknown>;
  /**
   * Android returns eight hexadecimal digits: low and high heart rate at rest, high heart rate during a workout, and
   * low oxygen.
   */
  getHealtKeepMonitor(mac: string): Promise<string | HealthKeepMonitorThresholds>;
  setHealtKeepMonitor(mac: string, thresholds: HealthKeepMonitorThresholds): Promise<unknown>;
  setDailyTarget(steps: string, distance: string, calories: string): Promise<unknown>;
  /** Sends the goals to the second watch model, as JSON. */
  setDailyTargetToQIV(goals: string): Promise<unknown>;
  getInitialSleepGoalFromWatch(mac: string): Promise<number>;
  setSleepGoalToWatch(mac: string, minutes: number): Promise<unknown>;
}

/** Settings for the phone's notifications on the watch. */
export interface WatchNotificationOperations {
  isNotificationOpenning(mac: string): Promise<boolean | IosNotifySwitchState>;
  openNotification(mac: string): Promise<unknown>;
  /** `switches` is a `NotificationSettings` object as JSON. */
  setMessageSwitch(mac: string, switches: string): Promise<unknown>;
  /** iOS: `bits` has a "0" or "1" for each app, from index 255 down to 0. */
  setMsgSwitch(mac: string, bits: string, on: boolean): Promise<IosNotifySwitchState | null>;
  /** Applies all switches that `getUserConfig` has returned. */
  setAllMsgSwitch(mac: string, config: MaybeJson<WatchUserConfig> | null): Promise<unknown>;
}
