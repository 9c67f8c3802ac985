import type { MaybeJson } from './nativeResults';
import type { FemaleCycleConfig } from './watchLists';

/** Raw GPS degrees, to be corrected before use. */
export interface PhoneLocation {
  mLatitude: number;
  mLongitude: number;
  timeStamp: number | string;
  /** Android: how far off it may be, in metres; 0 or less when the phone doesn't say. */
  mAccuracy?: number;
  /** iOS: the signal, good from 1 on. */
  gpsLevel?: number;
  /** iOS: -1 at rest. */
  speed?: number;
}

/** A watch record that waits on the phone for its upload. */
export interface StoredWatchRecord {
  id: number | string;
  startTime: number | string;
  devId: string;
  /** Hexadecimal on Android, decimal on iOS. */
  abilityId: string;
  identifier: string;
  /** The record in hexadecimal digits, without its start time. */
  datas: string;
  isUpLoad: boolean | number;
  hasGps: boolean;
  /** The path of the track where `hasGps` is true. */
  fileName: string;
  dataFrom?: string;
  rawData?: string;
  path?: string;
}

/** Who the phone is, and what time it is. */
export interface PhoneIdentityOperations {
  getVersion(): Promise<string>;
  getIMEI(): Promise<string>;
  getSystemModel(): Promise<string>;
  /** "-1" when no network time could be had. */
  getNTPTimeStamp(): Promise<string>;
  getTimeZone(): Promise<string>;
  /** The phone's maker. */
  getRoomModel(): Promise<string>;
}

/** Permissions, pages of the system settings, life in the background. */
export interface PhonePermissionOperations {
  checkIsIgnoringBatteryOptimizations(): Promise<boolean>;
  runBackground(): Promise<unknown>;
  isOpenNotification(): Promise<boolean>;
  allowNotification(): Promise<unknown>;
  goSettingPermission(): Promise<unknown>;
  openGPS(): Promise<unknown>;
  startSetting(): Promise<unknown>;
  initIosPermission(kind: number): Promise<unknown>;
  setScreenDisable(keepOn: boolean): Promise<unknown>;
  startAutomatically(): void;
}

/** Position, step sensor and the records that wait for their upload. */
export interface PhoneWorkoutOperations {
  /** JSON text on both systems; null without a fix. */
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

/** Calls, music, clock changes and reminders of the phone itself. */
export interface PhoneListenerOperations {
  startCallService(): Promise<unknown>;
  startGetMusic(): Promise<unknown>;
  getTimeChangeListener(): Promise<unknown>;
  cancelChangeListener(): Promise<unknown>;
  setFemaleHealthNotificationTask(reminders: FemaleCycleConfig): Promise<unknown>;
  cancelFemaleHealthNotificationTask(): Promise<unknown>;
  isSystemHasApp(packageName: string): Promise<boolean>;
}
