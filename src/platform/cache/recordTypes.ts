import type { HourTimeUnit, LengthUnit, TempUnit, WeightUnit } from '../units';

export interface AppInfo {
  languageId: string;
  themeId: string;
  defaultSystem: number;
  lastBuilding: number;
  autoFirstSleep: string;
  autoFirstOther: string;
  themeFollowSystem: boolean;
  /** Whether the user has agreed to the terms at the login, the registration or the password reset. */
  agreeProtocolOnce: boolean;
  agreeProtocolRegOnce: boolean;
  agreeProtocolPsdOnce: boolean;
  themeConfigOverride?: { accentColor: string };
}

/** The tokens of the user's session. `timeStamp` is the time in milliseconds at which they were stored. */
export interface AutoLoginInfo {
  timeStamp: number;
  jwtToken: string;
  vmtoken: string;
  refreshToken: string;
  clientId: string;
  /** Token of the Google or Apple account. */
  third_token?: string;
}

export interface UnitProps {
  hourTimeUnit: HourTimeUnit;
  lengthUnitType: LengthUnit;
  tempUnitType: TempUnit;
  weightUnitType: WeightUnit;
}

/** A watch in the user's account, in the format of the cloud. */
export interface AccountWatch {
  mac: string;
  pid: number;
  type: string | number;
  /** Two-character code of the watch's colour. */
  color?: string;
  nickName?: string;
  nickname?: string;
}

export interface LastConnectedDevice {
  /** MAC address in lower case. */
  deviceId: string;
  totalNumber: number;
  pid: string;
  userId?: number;
}

export interface AboutDeviceEntry {
  /** MAC address in upper case. */
  key: string;
  sn: string;
  softVersion: string;
}

export interface NewVersionInfo {
  newVersion: string;
  deviceId: string;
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

/** Which explanations the user has confirmed. The app shows them before the system's permission prompts. */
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

/** A report of a watch's activation that has to be sent again. */
export interface DeviceUploadEntry {
  vm_device_upload_head: { auth: string; timestamp: string };
  vm_device_upload_body: object;
  need_upload: boolean;
  timeString: number;
  mac: string;
}

/** Design of a custom watch face: the user's image, and the style, colour and position of the time. */
export interface CustomDialItem {
  colorItem: { color: string; index: number };
  leftMargin: number;
  topMargin: number;
  text1_fontSize: number;
  text2_fontSize: number;
  /** Images that aren't uploaded yet, the newest first. */
  icons: { uri: string }[];
  fontSizeIndex: number;
  textPositionIndex: number;
  defaultSelectIndex: number;
}

/** A custom watch face that was sent to a watch. `look` is its design. */
export interface InstalledCustomFace {
  /** MAC address of the watch. */
  mac: string;
  picture: string;
  look: CustomDialItem;
}

export interface FemalePhoneNotifyConfig {
  isPhoneNotifyOpen: boolean;
  daysBeforeCycle: number;
  daysBeforeOvulation: number;
  daysBeforeFertile: number;
}

/** Goals, formatted for the user with thousands separators. */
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

/**
 * `open` is "01" or "00". `startTime` and `endTime` are the midday break in seconds since midnight, or "0" if there is
 * none.
 */
export interface ReminderSetting {
  open: string;
  /** The interval, either in minutes or as the watch has sent it. */
  times: string | number;
  startTime: string;
  endTime: string;
  /** The watch and the user that the setting belongs to. Undefined if no setting is stored yet. */
  mac?: string;
  userId?: string;
}

/** A period that the user has marked. Dates are texts after they have been loaded from storage. */
export interface CycleMark {
  startDate: Date | string;
  endDate: Date | string;
}
