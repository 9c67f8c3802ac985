import type { HourTimeUnit, LengthUnit, TempUnit, WeightUnit } from '../units';

export interface AppInfo {
  languageId: string;
  themeId: string;
  defaultSystem: number;
  lastBuilding: number;
  autoFirstSleep: string;
  autoFirstOther: string;
  themeFollowSystem: boolean;
  /** The user has agreed to the terms: at the login, the registration, the password reset. */
  agreeProtocolOnce: boolean;
  agreeProtocolRegOnce: boolean;
  agreeProtocolPsdOnce: boolean;
  themeConfigOverride?: { accentColor: string };
}

/** The session. `timeStamp` says in milliseconds when its tokens were stored. */
export interface AutoLoginInfo {
  timeStamp: number;
  /** When the user signed in, or was signed in silently. New tokens leave it as it is. */
  signedInAt?: number;
  jwtToken: string;
  vmtoken: string;
  refreshToken: string;
  clientId: string;
  /** The token of a Google or Apple sign-in. */
  third_token?: string;
}

export interface UnitProps {
  hourTimeUnit: HourTimeUnit;
  lengthUnitType: LengthUnit;
  tempUnitType: TempUnit;
  weightUnitType: WeightUnit;
}

/** A watch of the account, as the cloud lists it. */
export interface AccountWatch {
  mac: string;
  pid: number;
  type: string | number;
  /** Two characters that name the colour. */
  color?: string;
  nickName?: string;
  nickname?: string;
}

export interface LastConnectedDevice {
  /** The MAC address in lower case. */
  deviceId: string;
  totalNumber: number;
  pid: string;
  userId?: number;
}

export interface AboutDeviceEntry {
  /** The MAC address in upper case. */
  key: string;
  sn: string;
  softVersion: string;
}

export interface NewVersionInfo {
  newVersion: string;
  deviceId: string;
}

/** Newer firmware of which the user has been told. */
export interface OfferedFirmware extends NewVersionInfo {
  /** What the watch has. */
  oldVersion: string;
  description?: string;
}

export interface WeatherInfo {
  pname?: string;
  cityName: string;
  zoneName: string;
  weathers: unknown;
  conditions: unknown[];
  language: string;
  timeStamp: number;
}

/** Which of the app's own explanations, shown ahead of a system permission, the user has confirmed. */
export interface PermissionsConfirmInfo {
  notification: boolean;
  location: boolean;
  locationAndNearby: boolean;
  sms: boolean;
  callLogs: boolean;
  contacts: boolean;
  camera: boolean;
  pic: boolean;
}

/** User ids. */
export interface RecordOwners {
  /** Whose the records are that stand under a key without a name, as all did when a phone had one user. */
  unnamed: string;
  /** Who had used the phone, too, by then: they begin with what stood there. */
  heirs: string[];
  /** Who has linked Strava. */
  strava: string;
}

/** A watch that its user's account is to lose. */
export interface WatchRemoval {
  userId: number;
  mac: string;
  /** The sign-in that it belongs to. */
  signedInAt?: number;
}

/** An activation report that waits to be sent again. */
export interface DeviceUploadEntry {
  vm_device_upload_head: { auth: string; timestamp: string };
  vm_device_upload_body: object;
  need_upload: boolean;
  timeString: number;
  mac: string;
}

/** The look of the face made from a picture. */
export interface CustomDialItem {
  colorItem: { color: string; index: number };
  leftMargin: number;
  topMargin: number;
  text1_fontSize: number;
  text2_fontSize: number;
  /** Pictures that wait to be sent, the newest first. */
  icons: { uri: string }[];
  fontSizeIndex: number;
  textPositionIndex: number;
  defaultSelectIndex: number;
}

/** A picture face that a watch has taken. */
export interface InstalledCustomFace {
  /** The MAC address. */
  mac: string;
  picture: string;
  look: CustomDialItem;
}

/** One on its way to the cloud. */
export interface PendingCustomFace extends InstalledCustomFace {
  /** The cloud has it, but not yet told where it keeps the picture. */
  isInCloud?: true;
}

export interface FemalePhoneNotifyConfig {
  isPhoneNotifyOpen: boolean;
  daysBeforeCycle: number;
  daysBeforeOvulation: number;
  daysBeforeFertile: number;
}

/** Goals as they are shown, with thousands separators. */
export interface DailyTarget {
  step: string;
  kilocalorie: string;
  kilometre: string;
  stand: string;
  moderateToHighIntensity: string;
  activityTargetTime: string;
  stepSwitch: boolean;
  kilocalorieSwitch: boolean;
  kilometreSwitch: boolean;
  activityTargetTimeSwitch: boolean;
  standSwitch: boolean;
  moderateToHighIntensitySwitch: boolean;
}

/** `open` is "01" or "00"; the break is given in seconds of the day, "0" for none. */
export interface ReminderSetting {
  open: string;
  /** The interval: as the watch wrote it, or in minutes. */
  times: string | number;
  startTime: string;
  endTime: string;
}

/** Dates come back from the store as texts. */
export interface CycleMark {
  startDate: Date | string;
  endDate: Date | string;
}
