import type { MaybeJson } from './nativeResults';
import type { FemaleCycleConfig } from './watchLists';

/** A GPS location in degrees. The coordinates have to be corrected before use. */
export interface PhoneLocation {
  mLatitude: number;
  mLongitude: number;
  timeStamp: number | string;
  /** Accuracy in metres on Android. 0 or less means that the phone doesn't know it. */
  mAccuracy?: number;
  /** Signal strength on iOS. 1 or more means a good signal. */
  gpsLevel?: number;
  /** Speed on iOS. -1 means that the phone isn't moving. */
  speed?: number;
}

/** A record of the watch that is stored on the phone until it's uploaded. */
export interface StoredWatchRecord {
  id: number | string;
  startTime: number | string;
  devId: string;
  /** A hexadecimal number on Android, and a decimal number on iOS. */
  abilityId: string;
  identifier: string;
  /** The record in hexadecimal digits, without its start time. */
  datas: string;
  isUpLoad: boolean | number;
  hasGps: boolean;
  /** Path of the GPS track, if `hasGps` is true. */
  fileName: string;
  dataFrom?: string;
  rawData?: string;
  path?: string;
}

/** Information about the phone, its time and its time zone. */
export interface PhoneIdentityOperations {
  getVersion(): Promise<string>;
  getIMEI(): Promise<string>;
  getSystemModel(): Promise<string>;
  /** Returns the time from a time server, or "-1" if it can't be reached. */
  getNTPTimeStamp(): Promise<string>;
  getTimeZone(): Promise<string>;
  /** Returns the phone's manufacturer. */
  getRoomModel(): Promise<string>;
}

/** Permissions, system settings, and running in the background. */
export interface PhonePermissionOperations {
  checkIsIgnoringBatteryOptimizations(): Promise<boolean>;
  runBackground(): Promise<unknown>;
  isOpenNotification(): Promise<boolean>;
  allowNotification(): Promise<unknown>;
  goSettingPermission(): Promise<unknown>;
  openGPS(): Promise<unknown>;
  startSetting(): Promise<unknown>;
  initIosPermission(type: number): Promise<unknown>;
  setScreenDisable(keepsScreenOn: boolean): Promise<unknown>;
  startAutomatically(): void;
}

/** Location, step sensor, and records that haven't been uploaded yet. */
export interface PhoneWorkoutOperations {
  /** Resolves to the location as JSON, or to null if there is no GPS fix. */
  getCurrentLocation(once: boolean): Promise<string | null>;
  removeLocationListener(): Promise<unknown>;
  bindLocationService(sportTag: number | string): Promise<unknown>;
  startOrStop(running: boolean, value: number): Promise<unknown>;
  unBindLocationService(): Promise<unknown>;
  openStepSensor(): Promise<unknown>;
  closeStepSensor(stopValue: number): Promise<unknown>;
  getExeciseDatas(uploaded: boolean): Promise<MaybeJson<StoredWatchRecord[]>>;
  deleteConfigs(records: StoredWatchRecord[]): Promise<unknown>;
}

/** Calls, music, changes of the time and the time zone, and the phone's reminders. */
export interface PhoneListenerOperations {
  startCallService(): Promise<unknown>;
  startGetMusic(): Promise<unknown>;
  getTimeChangeListener(): Promise<unknown>;
  cancelChangeListener(): Promise<unknown>;
  setFemaleHealthNotificationTask(reminders: FemaleCycleConfig): Promise<unknown>;
  cancelFemaleHealthNotificationTask(): Promise<unknown>;
  isSystemHasApp(packageName: string): Promise<boolean>;
}
