/*
 * Holds one in-memory field per record, filled with the value that applies until something has
 * been loaded. SyncedRecords uses the class twice: it inherits the fields, which loads and changes
 * then replace, and it creates a separate instance whose values go to applyDefaults together with
 * each stored record. Field names double as the keys of startupStorageKeys, so renaming a field
 * means renaming its entry there, while the storage key has to stay the same for existing records
 * to be found.
 */
import { phone } from '../phone';
import { HourTimeUnit, LengthUnit, TempUnit, WeightUnit } from '../units';
import type {
  AboutDeviceEntry,
  AccountWatch,
  AppInfo,
  AutoLoginInfo,
  CustomDialItem,
  CycleMark,
  DailyTarget,
  DeviceUploadEntry,
  FemalePhoneNotifyConfig,
  InstalledCustomFace,
  LastConnectedDevice,
  NewVersionInfo,
  PermissionsConfirmInfo,
  ReminderSetting,
  UnitProps,
  WeatherInfo,
} from './recordTypes';

/** All records that the app stores, with their default values. */
export class CachedRecords {
  /**
   * The language is chosen at construction from the phone's first locale alone: "zh-Hant-TW" gives
   * zh-CN and "de-DE" gives en-US. Without a locale, the optional chain yields undefined, which
   * also gives en-US.
   */
  appInfoCache: AppInfo = {
    languageId: phone.locales[0]?.languageTag.startsWith('zh') ? 'zh-CN' : 'en-US',
    themeId: 'light',
    defaultSystem: 9999,
    lastBuilding: 0,
    autoFirstSleep: '',
    autoFirstOther: '',
    themeFollowSystem: true,
    agreeProtocolOnce: false,
    agreeProtocolRegOnce: false,
    agreeProtocolPsdOnce: false,
  };
  autoLoginCache: AutoLoginInfo = {
    timeStamp: 0,
    jwtToken: '',
    vmtoken: '',
    refreshToken: '',
    clientId: '',
    third_token: '',
  };
  /**
   * Change this record through SyncedRecords: its setField calls the handlers added with
   * onUnitsChange, and a direct assignment would bypass them.
   */
  unitProps: UnitProps = {
    hourTimeUnit: HourTimeUnit.HourTime24,
    lengthUnitType: LengthUnit.CM_KM,
    tempUnitType: TempUnit.Celsius,
    weightUnitType: WeightUnit.Kg,
  };
  loginHost = '';
  lastTimeDeviceInfo: LastConnectedDevice = { deviceId: '', totalNumber: 0, pid: '' };
  aboutDevicesInfo: AboutDeviceEntry[] = [];
  newVersionCache: NewVersionInfo = { newVersion: '', deviceId: '' };
  epoConfig = { timeStamp: 0 };
  timeZones = { timeZoneString: '' };
  weatherInfos: WeatherInfo = {
    zoneName: '',
    cityName: '',
    weathers: {},
    conditions: [],
    language: '',
    timeStamp: 0,
  };
  healthProps = { healthAuth: false };
  permissionsConfirmInfo: PermissionsConfirmInfo = {
    notification: false,
    location: false,
    locationAndNearby: false,
    sms: false,
    callLogs: false,
    contacts: false,
    camera: false,
    pic: false,
  };
  deviceUploadArray: DeviceUploadEntry[] = [];
  /** The watches in this user's account, according to the cloud's last response. */
  accountWatches: { userId?: number; watches: AccountWatch[] } = { watches: [] };
  /** Design of each custom watch face, by user and watch model. */
  customFaceDrafts: Record<string, CustomDialItem> = {};
  /** The last custom watch face sent to each watch, by the watch's MAC address. */
  installedCustomFaces: Record<string, InstalledCustomFace> = {};
  /**
   * This field has no entry in startupStorageKeys, so whenLoaded doesn't wait for it and the
   * create… helpers don't accept its name. The same goes for dailyTargetCache, the two reminder
   * records and userMarkCycleRecords.
   */
  femaleHealthPhoneNotifyConfig: FemalePhoneNotifyConfig = {
    isPhoneNotifyOpen: false,
    daysBeforeCycle: 3,
    daysBeforeOvulation: 3,
    daysBeforeFertile: 3,
  };
  /**
   * The targets are text, and the step target has a thousands separator: Number('5,000') is NaN
   * and parseInt stops at 5, so the comma must go before any calculation.
   */
  dailyTargetCache: DailyTarget = {
    step: '5,000',
    kilocalorie: '400',
    kilometre: '4',
    stand: '12',
    moderateToHighIntensity: '30',
    activityTargetTime: '12',
    stepSwitch: true,
    kilocalorieSwitch: true,
    kilometreSwitch: true,
    activityTargetTimeSwitch: true,
    standSwitch: true,
    moderateToHighIntensitySwitch: true,
  };
  drinkWaterReminderCache: ReminderSetting = { open: '00', times: '', startTime: '', endTime: '' };
  standUpReminderCache: ReminderSetting = { open: '00', times: '', startTime: '', endTime: '' };
  userMarkCycleRecords: CycleMark[] = [];
  /** ID of the user to whom the phone's Strava connection belongs. */
  stravaUserId = '';

  // No screen uses the following records, but they are loaded and stored like the others.
  customDialConfig = createDefaultCustomDial();
  customDialConfigSecond = createDefaultCustomDial();
  userCacheArray: unknown[] = [];
  wifiInfoCache: Record<string, unknown> = {};
  placeInfoDeviceMacCache: Record<string, unknown> = {};
  modelSetting = { model: 1 };
  deviceConfigList: unknown[] = [];
  dialConfigList: unknown[] = [];
  heartRateFunctionDatas: unknown[] = [];
  stepFunctionDatas: unknown[] = [];
  stressFunctionDatas: unknown[] = [];
  oxyBloodFunctionDatas: unknown[] = [];
  sportFunctionDatas: unknown[] = [];
  sleepFunctionDatas: unknown[] = [];
  activeFunctionDatas: unknown[] = [];
}

/**
 * Builds a new object on each call, so the two dial fields and the separate defaults don't share
 * colorItem or icons. With a shared constant, changing one dial in place would change the others
 * too.
 */
export function createDefaultCustomDial(): CustomDialItem {
  return {
    colorItem: { color: '#FFFFFF', index: 0 },
    leftMargin: 8,
    topMargin: 26,
    text1_fontSize: 28,
    text2_fontSize: 14,
    icons: [],
    fontSizeIndex: 1,
    textPositionIndex: 0,
    defaultSelectIndex: 0,
  };
}
