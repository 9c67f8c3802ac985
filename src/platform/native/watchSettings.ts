import type { MaybeJson } from './nativeResults';

/** 255 switches a high alert off, 0 a low one. */
export interface HealthKeepMonitorThresholds {
  staticHeartRateHigh: number;
  staticHeartRateLow: number;
  sportHeartRateHigh: number;
  staticBloodOxyLow: number;
}

/** One user's switches, kept on the phone, by the key of the function. */
export type WatchUserConfig = Partial<Record<string, boolean>>;

/** Seconds of the day as texts, both "0" without a midday break. */
export interface ReminderBreak {
  startTime: string;
  endTime: string;
}

export interface IosNotifySwitchState {
  /** 2 while forwarding is off. */
  main: number;
  /** By app index, 1 while forwarded. */
  single: number[];
}

/** Units, switches and goals kept on the watch. Screens that were given none mean the one that is connected. */
export interface WatchSettingOperations {
  setTimeFormat(mac: string, hourUnit: string): Promise<unknown>;
  setLengthUnit(mac: string, lengthUnit: string): Promise<unknown>;
  setTemperatureUnit(mac: string, temperatureUnit: string): Promise<unknown>;
  setLanguageType(mac: string, language: string): Promise<unknown>;
  setUserInfo(mac: string, height: string, weight: string, age: string, gender: string): Promise<unknown>;
  /** Two-digit hexadecimal texts, save where a setting has its own form. */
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
  /** Android: eight hexadecimal digits in the order static low, static high, sport high, oxygen low. */
  getHealtKeepMonitor(mac: string): Promise<string | HealthKeepMonitorThresholds>;
  setHealtKeepMonitor(mac: string, thresholds: HealthKeepMonitorThresholds): Promise<unknown>;
  setDailyTarget(steps: string, distance: string, calories: string): Promise<unknown>;
  /** The second model's goals as JSON text. */
  setDailyTargetToQIV(goals: string): Promise<unknown>;
  getInitialSleepGoalFromWatch(mac: string): Promise<number>;
  setSleepGoalToWatch(mac: string, minutes: number): Promise<unknown>;
}

/** Which of the phone's notifications reach the watch. */
export interface WatchNotificationOperations {
  isNotificationOpenning(mac: string): Promise<boolean | IosNotifySwitchState>;
  openNotification(mac: string): Promise<unknown>;
  /** JSON text of the message-switch record. */
  setMessageSwitch(mac: string, switches: string): Promise<unknown>;
  /** iOS: 256 characters "0" or "1", for the app indexes 255 down to 0. */
  setMsgSwitch(mac: string, bits: string, on: boolean): Promise<IosNotifySwitchState | null>;
  /** Applies every stored switch again, as `getUserConfig` gave them. */
  setAllMsgSwitch(mac: string, config: MaybeJson<WatchUserConfig> | null): Promise<unknown>;
}
