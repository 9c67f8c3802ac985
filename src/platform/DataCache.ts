import { ConsoleLog } from './ConsoleLog';
import type {
  AppInfo,
  AutoLoginInfo,
  CustomDialItem,
  CycleMark,
  DailyTarget,
  DeviceUploadEntry,
  LastConnectedDevice,
  NewVersionInfo,
  PermissionsConfirmInfo,
  ReminderSetting,
  WeatherInfo,
} from './cache/recordTypes';
import { StoredRecords } from './cache/StoredRecords';
import { settingStore } from './storage/RecordStore';
import type { HourTimeUnit, LengthUnit, TempUnit, WeightUnit } from './units';

export * from './cache/recordTypes';
export { HourTimeUnit, LengthUnit, TempUnit, WeightUnit } from './units';

export const APP_DAILY_TARGET_KEY = 'dailyTarget';

const DRINK_WATER_KEY = 'app_drink_water_reminder';

/**
 * Settings and session records that survive a restart. Everybody reads the fields directly. The setters change
 * a field at once; the save members let it follow when the record is stored.
 */
export class DataCache extends StoredRecords {
  private static instance: DataCache | undefined;
  private cycleMarksOwner = '';

  static getInstance(): DataCache {
    DataCache.instance ??= new DataCache();
    return DataCache.instance;
  }

  // Session

  saveAutoLoginInfo(info: AutoLoginInfo): void {
    ConsoleLog._onConsoleLog('DataCache', '保存自动登录的信息');
    this.change('autoLoginCache', () => info);
  }

  saveLoginHostString(host: string): void {
    this.change('loginHost', () => host);
  }

  AgreeProtocolOnce(): void {
    this.changeAppInfo({ agreeProtocolOnce: true });
  }

  AgreeProtocolRegOnce(): void {
    this.changeAppInfo({ agreeProtocolRegOnce: true });
  }

  AgreeProtocolPsdOnce(): void {
    this.changeAppInfo({ agreeProtocolPsdOnce: true });
  }

  // Look, language and units

  saveTheme(themeId: string): void {
    this.changeAppInfo({ themeId });
  }

  saveThemeFollowSystem(themeFollowSystem: boolean): void {
    this.changeAppInfo({ themeFollowSystem });
  }

  saveThemeConfigOverride(themeConfigOverride: AppInfo['themeConfigOverride']): void {
    this.changeAppInfo({ themeConfigOverride });
  }

  saveHourTimeUnit(hourTimeUnit: HourTimeUnit): void {
    this.change('unitProps', (units) => ({ ...units, hourTimeUnit }));
  }

  saveLengthUnit(lengthUnitType: LengthUnit): void {
    this.change('unitProps', (units) => ({ ...units, lengthUnitType }));
  }

  saveWeightUnit(weightUnitType: WeightUnit): void {
    this.change('unitProps', (units) => ({ ...units, weightUnitType }));
  }

  saveTempUnit(tempUnitType: TempUnit): void {
    this.change('unitProps', (units) => ({ ...units, tempUnitType }));
  }

  // Watches

  saveLastConnectDeviceInfo(info: LastConnectedDevice): void {
    this.change('lastTimeDeviceInfo', () => info);
  }

  saveVmAddDeviceUpload(queue: DeviceUploadEntry[]): void {
    this.change('deviceUploadArray', () => queue);
  }

  saveNewVersion(info: NewVersionInfo): void {
    this.change('newVersionCache', () => info);
  }

  saveEpoFileTimeStamp(config: { timeStamp: number }): void {
    this.change('epoConfig', () => config);
  }

  saveCustomDial(dial: CustomDialItem): void {
    this.change('customDialConfig', () => dial);
  }

  saveCustomDialSecond(dial: CustomDialItem): void {
    this.change('customDialConfigSecond', () => dial);
  }

  // Phone and surroundings

  saveTimeZone(timeZoneString: string): void {
    this.change('timeZones', (zones) => ({ ...zones, timeZoneString }));
  }

  saveWeatherInfo(info: WeatherInfo): void {
    this.change('weatherInfos', () => info);
  }

  saveHealth(healthAuth: boolean): void {
    this.change('healthProps', (health) => ({ ...health, healthAuth }));
  }

  /** The stored record, or the one in memory when nothing is stored. */
  getPermissionsConfirmInfo = (): Promise<PermissionsConfirmInfo> =>
    settingStore
      .load<PermissionsConfirmInfo>('permissionsConfirmInfo')
      .catch(() => this.permissionsConfirmInfo);

  savePermissionsConfirmInfo(confirmed: Partial<PermissionsConfirmInfo>): void {
    this.change('permissionsConfirmInfo', (info) => ({ ...info, ...confirmed }));
  }

  // Goals, reminders and health

  /** The key is `APP_DAILY_TARGET_KEY`, alone or followed by the MAC address of a watch. */
  loadDailyTargetCache(key: string): void {
    void this.fetch('dailyTargetCache', key);
  }

  getDailyTargetCacheForQIV(key: string): Promise<DailyTarget> {
    return settingStore.load(key);
  }

  saveDailyTargetToQIVCache(key: string, target: DailyTarget): void {
    void this.store('dailyTargetCache', key, target);
  }

  saveDailyTargetToQIV(key: string, target: DailyTarget): void {
    this.saveDailyTargetToQIVCache(key, target);
  }

  loadDrinkWaterReminderCache(): void {
    void this.fetch('drinkWaterReminderCache', DRINK_WATER_KEY);
  }

  getDrinkWaterReminderCache(): Promise<ReminderSetting> {
    return settingStore.load(DRINK_WATER_KEY);
  }

  saveDrinkWaterReminderCache(setting: ReminderSetting): void {
    void this.store('drinkWaterReminderCache', DRINK_WATER_KEY, setting);
  }

  loadUserMarkCycleRecords(userId: number | string): void {
    this.startCycleMarksOf(userId);
    void this.fetch('userMarkCycleRecords', cycleMarksKey(userId));
  }

  saveUserMarkCycleRecords(userId: number | string, marks: CycleMark[]): void {
    this.cycleMarksOwner = String(userId);
    void this.store('userMarkCycleRecords', cycleMarksKey(userId), marks);
  }

  /** One user's marks are never another's, also when the new user has none stored. */
  private startCycleMarksOf(userId: number | string): void {
    if (this.cycleMarksOwner === String(userId)) return;
    this.cycleMarksOwner = String(userId);
    this.userMarkCycleRecords = [];
  }

  private changeAppInfo(changes: Partial<AppInfo>): void {
    this.change('appInfoCache', (info) => ({ ...info, ...changes }));
  }
}

const cycleMarksKey = (userId: number | string) => `${userId}userMarkCycleRecords`;
