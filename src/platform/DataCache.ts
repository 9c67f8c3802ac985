import { ConsoleLog } from './ConsoleLog';
import { CachedRecords } from './cache/CachedRecords';
import type {
  AutoLoginInfo,
  CycleMark,
  DailyTarget,
  FemalePhoneNotifyConfig,
  PermissionsConfirmInfo,
  ReminderSetting,
} from './cache/recordTypes';
import { StoredRecords } from './cache/StoredRecords';
import { settingStore } from './storage/RecordStore';

export * from './cache/recordTypes';
export { HourTimeUnit, LengthUnit, TempUnit, WeightUnit } from './units';

export const APP_DAILY_TARGET_KEY = 'dailyTarget';

const PHONE_REMINDERS_KEY = 'femalePhoneNotifyConfig';
const DRINK_WATER_KEY = 'app_drink_water_reminder';
const STAND_UP_KEY = 'app_stand_up_reminder';

/**
 * Settings and session records that survive a restart. Other code reads the fields directly. Setters change a field at
 * once and then store it. Members made with `createRecordSaver` store the record first, and then update the field.
 */
export class DataCache extends StoredRecords {
  private static instance: DataCache | undefined;
  private cycleMarksUserId = '';
  /** ID of the user whose reminders and goals are in memory. Empty while nobody is signed in. */
  private currentUserId = '';

  static getInstance(): DataCache {
    DataCache.instance ??= new DataCache();
    return DataCache.instance;
  }

  // Session

  saveAutoLoginInfo(info: AutoLoginInfo): void {
    ConsoleLog._onConsoleLog('DataCache', '保存自动登录的信息');
    this.updateRecord('autoLoginCache', () => info);
  }

  saveLoginHostString = this.createFieldSetter('loginHost');

  /** Stores that the user has agreed to the terms at the login. */
  AgreeProtocolOnce(): void {
    this.updateRecord('appInfoCache', (info) => ({ ...info, agreeProtocolOnce: true }));
  }

  /** Stores that the user has agreed to the terms at the registration. */
  AgreeProtocolRegOnce(): void {
    this.updateRecord('appInfoCache', (info) => ({ ...info, agreeProtocolRegOnce: true }));
  }

  /** Stores that the user has agreed to the terms when resetting the password. */
  AgreeProtocolPsdOnce(): void {
    this.updateRecord('appInfoCache', (info) => ({ ...info, agreeProtocolPsdOnce: true }));
  }

  loadRecordsOfUser(userId: number | string): void {
    if (this.currentUserId === String(userId)) return;
    this.resetUserRecords();
    this.currentUserId = String(userId);
    void this.loadIntoField('femaleHealthPhoneNotifyConfig', this.getUserStorageKey(PHONE_REMINDERS_KEY));
    void this.loadIntoField('dailyTargetCache', this.getUserStorageKey(APP_DAILY_TARGET_KEY));
  }

  /**
   * Resets goals and reminders to their default values, so that the next user doesn't see those of the previous one.
   */
  resetUserRecords(): void {
    this.currentUserId = '';
    this.discardPendingLoads('femaleHealthPhoneNotifyConfig');
    this.discardPendingLoads('dailyTargetCache');
    const { femaleHealthPhoneNotifyConfig, dailyTargetCache } = new CachedRecords();
    Object.assign(this, { femaleHealthPhoneNotifyConfig, dailyTargetCache });
  }

  private getUserStorageKey(key: string): string {
    return this.currentUserId + key;
  }

  /** Whether the phone's only Strava connection belongs to the current user. */
  get ownsStravaConnection(): boolean {
    return this.currentUserId === this.stravaUserId;
  }

  assignStravaConnection(): void {
    this.updateRecord('stravaUserId', () => this.currentUserId);
  }

  // Theme, language and units

  saveLanguage = this.createMemberSetter('appInfoCache', 'languageId');
  saveTheme = this.createMemberSetter('appInfoCache', 'themeId');
  saveThemeFollowSystem = this.createMemberSetter('appInfoCache', 'themeFollowSystem');
  saveThemeConfigOverride = this.createMemberSetter('appInfoCache', 'themeConfigOverride');
  SaveDefaultSystem = this.createMemberSetter('appInfoCache', 'defaultSystem');
  SaveLastBuilding = this.createMemberSetter('appInfoCache', 'lastBuilding');
  SaveAutoFirstUseSleep = this.createMemberSetter('appInfoCache', 'autoFirstSleep');
  SaveAutoFirstUseOther = this.createMemberSetter('appInfoCache', 'autoFirstOther');

  saveHourTimeUnit = this.createMemberSetter('unitProps', 'hourTimeUnit');
  saveLengthUnit = this.createMemberSetter('unitProps', 'lengthUnitType');
  saveWeightUnit = this.createMemberSetter('unitProps', 'weightUnitType');
  saveTempUnit = this.createMemberSetter('unitProps', 'tempUnitType');

  // Watches

  saveLastConnectDeviceInfo = this.createFieldSetter('lastTimeDeviceInfo');
  saveNewVersion = this.createFieldSetter('newVersionCache');
  saveAccountWatches = this.createFieldSetter('accountWatches');
  saveEpoFileTimeStamp = this.createFieldSetter('epoConfig');
  saveVmAddDeviceUpload = this.createFieldSetter('deviceUploadArray');
  saveCustomFaceDrafts = this.createFieldSetter('customFaceDrafts');
  saveInstalledCustomFaces = this.createFieldSetter('installedCustomFaces');

  // Phone and environment

  saveTimeZone = this.createMemberSetter('timeZones', 'timeZoneString');
  saveWeatherInfo = this.createFieldSetter('weatherInfos');
  saveHealth = this.createMemberSetter('healthProps', 'healthAuth');

  /** Returns the stored record, or the one in memory if nothing is stored. */
  getPermissionsConfirmInfo = (): Promise<PermissionsConfirmInfo> =>
    this.loadRecord('permissionsConfirmInfo', 'permissionsConfirmInfo').catch(
      () => this.permissionsConfirmInfo,
    );

  savePermissionsConfirmInfo(changes: Partial<PermissionsConfirmInfo>): void {
    this.updateRecord('permissionsConfirmInfo', (info) => ({ ...info, ...changes }));
  }

  // Goals, reminders and health

  /** Loads the goals. The key is `APP_DAILY_TARGET_KEY`, which may be followed by the MAC address of a watch. */
  loadDailyTargetCache(key: string): void {
    void this.loadIntoField('dailyTargetCache', this.getUserStorageKey(key));
  }

  /** Returns the stored goals, without changing those in memory. */
  getDailyTargetCacheForQIV(key: string): Promise<DailyTarget> {
    return this.loadRecord('dailyTargetCache', this.getUserStorageKey(key));
  }

  /** Stores the goals, and then updates those in memory. */
  saveDailyTargetToQIVCache(key: string, target: DailyTarget): void {
    void this.saveRecord('dailyTargetCache', this.getUserStorageKey(key), target);
  }

  saveDailyTargetToQIV(key: string, target: DailyTarget): void {
    this.saveDailyTargetToQIVCache(key, target);
  }

  saveFemaleNotifyConfig(config: FemalePhoneNotifyConfig): void {
    void this.saveRecord(
      'femaleHealthPhoneNotifyConfig',
      this.getUserStorageKey(PHONE_REMINDERS_KEY),
      config,
    );
  }

  loadDrinkWaterReminderCache(): void {
    void this.loadIntoField('drinkWaterReminderCache', DRINK_WATER_KEY);
  }

  getDrinkWaterReminderCache(): Promise<ReminderSetting> {
    return this.loadRecord('drinkWaterReminderCache', DRINK_WATER_KEY);
  }

  saveDrinkWaterReminderCache(setting: ReminderSetting): void {
    void this.saveRecord('drinkWaterReminderCache', DRINK_WATER_KEY, setting);
  }

  loadStandUpReminderCache(): void {
    void this.loadIntoField('standUpReminderCache', STAND_UP_KEY);
  }

  saveStandUpReminderCache(setting: ReminderSetting): void {
    void this.saveRecord('standUpReminderCache', STAND_UP_KEY, setting);
  }

  loadUserMarkCycleRecords(userId: number | string): void {
    this.resetCycleMarksOfOtherUser(userId);
    void this.loadIntoField('userMarkCycleRecords', getCycleMarksKey(userId));
  }

  /** Returns the stored marks of this user, even if another user has signed in since. Fails if there are none. */
  getUserMarkCycleRecords(userId: number | string): Promise<CycleMark[]> {
    return this.loadRecord('userMarkCycleRecords', getCycleMarksKey(userId));
  }

  /** Stores the marks. If storage is full, they are kept in memory until the app ends. */
  async saveUserMarkCycleRecords(userId: number | string, marks: CycleMark[]): Promise<void> {
    this.cycleMarksUserId ||= String(userId);
    if (this.cycleMarksUserId === String(userId)) {
      this.discardPendingLoads('userMarkCycleRecords');
      this.userMarkCycleRecords = marks;
    }
    await settingStore
      .saveOrKeepInMemory(getCycleMarksKey(userId), marks)
      .catch((error) => console.debug('Saving the cycle marks failed', error));
  }

  /**
   * Removes the marks in memory if they belong to another user. Otherwise they would stay there if the new user has
   * none.
   */
  private resetCycleMarksOfOtherUser(userId: number | string): void {
    if (this.cycleMarksUserId === String(userId)) return;
    this.cycleMarksUserId = String(userId);
    this.discardPendingLoads('userMarkCycleRecords');
    this.userMarkCycleRecords = [];
  }
}

const getCycleMarksKey = (userId: number | string) => `${userId}userMarkCycleRecords`;
