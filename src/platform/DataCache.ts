import { ConsoleLog } from './ConsoleLog';
import { CachedRecords } from './cache/defaults';
import type {
  AutoLoginInfo,
  CycleMark,
  DailyTarget,
  DeviceUploadEntry,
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
 * Settings and session records that survive a restart. Everybody reads the fields directly. The setters change
 * a field at once; the save members let it follow when the record is stored.
 */
export class DataCache extends StoredRecords {
  private static instance: DataCache | undefined;
  private cycleMarksOwner = '';
  /** Whose records the fields hold that each user has for themselves; empty while nobody is signed in. */
  private owner = '';

  static getInstance(): DataCache {
    DataCache.instance ??= new DataCache();
    return DataCache.instance;
  }

  // Session

  saveAutoLoginInfo(info: AutoLoginInfo): void {
    ConsoleLog._onConsoleLog('DataCache', '保存自动登录的信息');
    this.change('autoLoginCache', () => info);
  }

  saveLoginHostString = this.replacing('loginHost');

  AgreeProtocolOnce(): void {
    this.change('appInfoCache', (info) => ({ ...info, agreeProtocolOnce: true }));
  }

  AgreeProtocolRegOnce(): void {
    this.change('appInfoCache', (info) => ({ ...info, agreeProtocolRegOnce: true }));
  }

  AgreeProtocolPsdOnce(): void {
    this.change('appInfoCache', (info) => ({ ...info, agreeProtocolPsdOnce: true }));
  }

  /** What was stored before there were several users stays with the first one. */
  claimUnnamedRecords(userId: number | string): void {
    if (this.owners.unnamed) return;
    this.change('owners', (owners) => ({ ...owners, unnamed: String(userId) }));
    this.findHeirs(String(userId)).catch((error) => console.debug('no reminders were handed on', error));
  }

  /** Of the others only their marks had a name. */
  private async findHeirs(owner: string): Promise<void> {
    const marks = cycleMarksKey('');
    const marked = (await settingStore.keysFrom('')).filter((key) => key.endsWith(marks));
    const heirs = marked.map((key) => key.slice(0, -marks.length)).filter((userId) => userId !== owner);
    if (heirs.length === 0) return;
    this.change('owners', (owners) => ({ ...owners, heirs }));
    const reminders = await settingStore.load(PHONE_REMINDERS_KEY);
    await Promise.all(heirs.map((userId) => settingStore.save(userId + PHONE_REMINDERS_KEY, reminders)));
  }

  startRecordsOf(userId: number | string): void {
    this.claimUnnamedRecords(userId);
    if (this.owner === String(userId)) return;
    this.endRecords();
    this.owner = String(userId);
    void this.fetch('femaleHealthPhoneNotifyConfig', this.ownKey(PHONE_REMINDERS_KEY));
    void this.fetch('dailyTargetCache', this.ownKey(APP_DAILY_TARGET_KEY));
  }

  /** The next user starts with what a new phone has. */
  endRecords(): void {
    this.owner = '';
    this.outdateAnswers('femaleHealthPhoneNotifyConfig');
    this.outdateAnswers('dailyTargetCache');
    const { femaleHealthPhoneNotifyConfig, dailyTargetCache } = new CachedRecords();
    Object.assign(this, { femaleHealthPhoneNotifyConfig, dailyTargetCache });
  }

  private ownKey(key: string): string {
    return this.owner === this.owners.unnamed ? key : this.owner + key;
  }

  /** The phone keeps one link to Strava, which is nobody else's. */
  get ownsStravaConnection(): boolean {
    return this.owner === (this.owners.strava || this.owners.unnamed);
  }

  claimStrava(): void {
    this.change('owners', (owners) => ({ ...owners, strava: this.owner }));
  }

  // Look, language and units

  saveLanguage = this.changing('appInfoCache', 'languageId');
  saveTheme = this.changing('appInfoCache', 'themeId');
  saveThemeFollowSystem = this.changing('appInfoCache', 'themeFollowSystem');
  saveThemeConfigOverride = this.changing('appInfoCache', 'themeConfigOverride');
  SaveDefaultSystem = this.changing('appInfoCache', 'defaultSystem');
  SaveLastBuilding = this.changing('appInfoCache', 'lastBuilding');
  SaveAutoFirstUseSleep = this.changing('appInfoCache', 'autoFirstSleep');
  SaveAutoFirstUseOther = this.changing('appInfoCache', 'autoFirstOther');

  saveHourTimeUnit = this.changing('unitProps', 'hourTimeUnit');
  saveLengthUnit = this.changing('unitProps', 'lengthUnitType');
  saveWeightUnit = this.changing('unitProps', 'weightUnitType');
  saveTempUnit = this.changing('unitProps', 'tempUnitType');

  // Watches

  saveLastConnectDeviceInfo = this.replacing('lastTimeDeviceInfo');
  saveNewVersion = this.replacing('newVersionCache');
  saveOfferedFirmware = this.replacing('offeredFirmware');
  savePendingWatchRemovals = this.replacing('pendingWatchRemovals');
  saveAccountWatches = this.replacing('accountWatches');
  saveEpoFileTimeStamp = this.replacing('epoConfig');
  saveCustomDial = this.replacing('customDialConfig');
  saveCustomDialSecond = this.replacing('customDialConfigSecond');
  saveFaceDrafts = this.replacing('faceDrafts');
  saveWaitingFaces = this.replacing('waitingFaces');
  saveTakenFaces = this.replacing('takenFaces');

  /** Reports that the caller could not know of, because they were still being loaded, wait on beside his. */
  saveVmAddDeviceUpload(reports: DeviceUploadEntry[]): void {
    const known = new Set(this.deviceUploadArray);
    const macs = new Set(reports.map(({ mac }) => mac));
    this.change('deviceUploadArray', (waiting) => [
      ...waiting.filter((report) => !known.has(report) && !macs.has(report.mac)),
      ...reports,
    ]);
  }

  // Phone and surroundings

  saveTimeZone = this.changing('timeZones', 'timeZoneString');
  saveWeatherInfo = this.replacing('weatherInfos');
  saveHealth = this.changing('healthProps', 'healthAuth');

  /** The stored record, or the one in memory when nothing is stored. */
  getPermissionsConfirmInfo = (): Promise<PermissionsConfirmInfo> =>
    this.read('permissionsConfirmInfo', 'permissionsConfirmInfo').catch(() => this.permissionsConfirmInfo);

  savePermissionsConfirmInfo(confirmed: Partial<PermissionsConfirmInfo>): void {
    this.change('permissionsConfirmInfo', (info) => ({ ...info, ...confirmed }));
  }

  // Goals, reminders and health

  /** The key is `APP_DAILY_TARGET_KEY`, alone or followed by the MAC address of a watch. */
  loadDailyTargetCache(key: string): void {
    void this.fetch('dailyTargetCache', this.ownKey(key));
  }

  getDailyTargetCacheForQIV(key: string): Promise<DailyTarget> {
    return this.read('dailyTargetCache', this.ownKey(key));
  }

  saveDailyTargetToQIVCache(key: string, target: DailyTarget): void {
    void this.store('dailyTargetCache', this.ownKey(key), target);
  }

  saveDailyTargetToQIV(key: string, target: DailyTarget): void {
    this.saveDailyTargetToQIVCache(key, target);
  }

  saveFemaleNotifyConfig(config: FemalePhoneNotifyConfig): void {
    void this.store('femaleHealthPhoneNotifyConfig', this.ownKey(PHONE_REMINDERS_KEY), config);
  }

  loadDrinkWaterReminderCache(): void {
    void this.fetch('drinkWaterReminderCache', DRINK_WATER_KEY);
  }

  getDrinkWaterReminderCache(): Promise<ReminderSetting> {
    return this.read('drinkWaterReminderCache', DRINK_WATER_KEY);
  }

  saveDrinkWaterReminderCache(setting: ReminderSetting): void {
    void this.store('drinkWaterReminderCache', DRINK_WATER_KEY, setting);
  }

  loadStandUpReminderCache(): void {
    void this.fetch('standUpReminderCache', STAND_UP_KEY);
  }

  saveStandUpReminderCache(setting: ReminderSetting): void {
    void this.store('standUpReminderCache', STAND_UP_KEY, setting);
  }

  loadUserMarkCycleRecords(userId: number | string): void {
    this.startCycleMarksOf(userId);
    void this.fetch('userMarkCycleRecords', cycleMarksKey(userId));
  }

  /** What is stored for the user, whoever has signed in since. Fails when nothing is. */
  getUserMarkCycleRecords(userId: number | string): Promise<CycleMark[]> {
    return this.read('userMarkCycleRecords', cycleMarksKey(userId));
  }

  /** Without room to store them, the marks last until the app ends. */
  async saveUserMarkCycleRecords(userId: number | string, marks: CycleMark[]): Promise<void> {
    this.cycleMarksOwner ||= String(userId);
    if (this.cycleMarksOwner === String(userId)) {
      this.outdateAnswers('userMarkCycleRecords');
      this.userMarkCycleRecords = marks;
    }
    await settingStore
      .saveOrKeepInMemory(cycleMarksKey(userId), marks)
      .catch((error) => console.debug('the marks were not stored', error));
  }

  /** One user's marks are never another's, also when the new user has none stored. */
  private startCycleMarksOf(userId: number | string): void {
    if (this.cycleMarksOwner === String(userId)) return;
    this.cycleMarksOwner = String(userId);
    this.outdateAnswers('userMarkCycleRecords');
    this.userMarkCycleRecords = [];
  }
}

const cycleMarksKey = (userId: number | string) => `${userId}userMarkCycleRecords`;
