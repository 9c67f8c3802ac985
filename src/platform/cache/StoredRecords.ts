/*
 * Offers functions that handle whole records, each bound to one field by a factory of
 * SyncedRecords. There are two ways to write: functions from createRecordSaver store first and
 * update the field once the record has been read back, while those from createFieldSetter change
 * the field at once and store afterwards. The parent constructor has already begun the startup
 * loads when these members are assigned, so a write that comes before its record has arrived is
 * queued and applied on top of it. Loaders and writers return nothing to wait for, and their
 * storage errors are only logged.
 */
import { SyncedRecords } from './SyncedRecords';

/**
 * Members that load, save or read a complete record. The `load…` members read it from storage into its field. The
 * `get…` members return the stored record and leave the field unchanged.
 */
export class StoredRecords extends SyncedRecords {
  loadLoginHostStringCache = this.createFieldLoader('loginHost');
  /**
   * The field keeps the old host until storing has finished, and also if storing fails. Code that
   * needs the new host right after the call must use its own copy.
   */
  saveLoginHostConfig = this.createRecordSaver('loginHost');

  loadAppCache = this.createFieldLoader('appInfoCache');
  /**
   * Replaces the complete record, so pass all members. Don't build two saves in a row from the
   * field: if the first sets agreeProtocolOnce and the second sets agreeProtocolRegOnce, the
   * second still copies agreeProtocolOnce as false and undoes the first.
   */
  saveAppInfoCache = this.createRecordSaver('appInfoCache');
  /**
   * Rejects at the first read error, whereas loadAppCache tries a second time. Callers have to
   * handle the rejection.
   */
  getAppInfoCache = this.createRecordLoader('appInfoCache');

  loadAboutDeviceInfo = this.createFieldLoader('aboutDevicesInfo');
  saveAboutDeviceInfo = this.createRecordSaver('aboutDevicesInfo');

  loadNewVersionCache = this.createFieldLoader('newVersionCache');
  saveNewVersionConfig = this.createRecordSaver('newVersionCache');

  loadDeviceUploadCache = this.createFieldLoader('deviceUploadArray');
  /**
   * If two saves overlap, only the later one refreshes the field. Starting from no changes, they
   * raise the change count to 1 and then 2, so the first finds 2 instead of 1 and skips its
   * reload.
   */
  saveDeviceUploadConfig = this.createRecordSaver('deviceUploadArray');

  loadWeatherInfoCaChe = this.createFieldLoader('weatherInfos');
  saveWeatherInfoConfig = this.createRecordSaver('weatherInfos');

  loadTimeZoneCaChe = this.createFieldLoader('timeZones');
  saveTimeZoneConfig = this.createRecordSaver('timeZones');
  getTimeZone = this.createRecordLoader('timeZones');

  loadHealthCache = this.createFieldLoader('healthProps');
  saveHealthConfig = this.createRecordSaver('healthProps');

  loadUnitCache = this.createFieldLoader('unitProps');
  /**
   * The handlers of onUnitsChange run after the record has been stored and read back, not during
   * this call, and not at all if the units are the same as before.
   */
  saveUnitConfig = this.createRecordSaver('unitProps');

  loadEpoConfig = this.createFieldLoader('epoConfig');
  saveEpoTimeStampConfig = this.createRecordSaver('epoConfig');

  loadAutoLoginConfig = this.createFieldLoader('autoLoginCache');
  saveAutoLoginConfig = this.createRecordSaver('autoLoginCache');

  loadLastTimeDeviceInfo = this.createFieldLoader('lastTimeDeviceInfo');
  saveConnectDeviceInfo = this.createRecordSaver('lastTimeDeviceInfo');

  loadPermissionsConfirmInfo = this.createFieldLoader('permissionsConfirmInfo');

  // Records that no screen uses

  loadUserCacheArray = this.createFieldLoader('userCacheArray');
  /**
   * Shows the new array in the field immediately, even during the startup load, after which it is
   * applied again. With saveUserCacheArray, the field changes only later.
   */
  saveUserCache = this.createFieldSetter('userCacheArray');
  saveUserCacheArray = this.createRecordSaver('userCacheArray');
  getUserCache = this.createRecordLoader('userCacheArray');

  loadWifiInfoCache = this.createFieldLoader('wifiInfoCache');
  saveWifiInfo = this.createFieldSetter('wifiInfoCache');
  saveWifiInfoCache = this.createRecordSaver('wifiInfoCache');
  getWifiInfoCache = this.createRecordLoader('wifiInfoCache');

  loadPlaceInfoDeviceMacCache = this.createFieldLoader('placeInfoDeviceMacCache');
  saveDeviceMacInfo = this.createFieldSetter('placeInfoDeviceMacCache');
  saveDeviceMacInfoCache = this.createRecordSaver('placeInfoDeviceMacCache');
  getDeviceMacInfoCache = this.createRecordLoader('placeInfoDeviceMacCache');

  loadModelSettings = this.createFieldLoader('modelSetting');
  saveCurrentModelSetting = this.createFieldSetter('modelSetting');
  saveModelSetting = this.createRecordSaver('modelSetting');
  /**
   * Doesn't fall back to the default model 1 when nothing is stored, but rejects with
   * NotFoundError.
   */
  getModelSetting = this.createRecordLoader('modelSetting');

  loadCustomDialConfig = this.createFieldLoader('customDialConfig');
  saveCustomDial = this.createFieldSetter('customDialConfig');
  saveCustomDialConfig = this.createRecordSaver('customDialConfig');
  getCustomDialConfig = this.createRecordLoader('customDialConfig');

  loadCustomDialConfigSecond = this.createFieldLoader('customDialConfigSecond');
  saveCustomDialSecond = this.createFieldSetter('customDialConfigSecond');
  saveCustomDialConfigSecond = this.createRecordSaver('customDialConfigSecond');
  getCustomDialConfigSecond = this.createRecordLoader('customDialConfigSecond');

  loadDeviceConfigList = this.createFieldLoader('deviceConfigList');
  /**
   * The passed array itself can become the field's value. Pass a new array for each change,
   * because editing the old one alters the field without storing anything.
   */
  saveDeviceListData = this.createFieldSetter('deviceConfigList');
  saveDeviceListConfig = this.createRecordSaver('deviceConfigList');

  loadDialConfigList = this.createFieldLoader('dialConfigList');
  saveDialListData = this.createFieldSetter('dialConfigList');
  saveDialListConfig = this.createRecordSaver('dialConfigList');

  loadHeartRateFunctionDatas = this.createFieldLoader('heartRateFunctionDatas');
  saveHeartFunctionDatas = this.createFieldSetter('heartRateFunctionDatas');
  saveHeartFunctionDatasConfig = this.createRecordSaver('heartRateFunctionDatas');

  loadStepFunctionDatas = this.createFieldLoader('stepFunctionDatas');
  saveStepFunctionDatas = this.createFieldSetter('stepFunctionDatas');
  saveStepFunctionDatasConfig = this.createRecordSaver('stepFunctionDatas');

  loadStressFunctionDatas = this.createFieldLoader('stressFunctionDatas');
  saveStressFunctionDatas = this.createFieldSetter('stressFunctionDatas');
  saveStressFunctionDatasConfig = this.createRecordSaver('stressFunctionDatas');

  loadOxyFunctionDatas = this.createFieldLoader('oxyBloodFunctionDatas');
  saveOxyFunctionDatas = this.createFieldSetter('oxyBloodFunctionDatas');
  saveOxyFunctionDatasConfig = this.createRecordSaver('oxyBloodFunctionDatas');

  loadSportFunctionDatas = this.createFieldLoader('sportFunctionDatas');
  saveSportFunctionDatas = this.createFieldSetter('sportFunctionDatas');
  saveSportFunctionDatasConfig = this.createRecordSaver('sportFunctionDatas');

  loadSleepFunctionDatas = this.createFieldLoader('sleepFunctionDatas');
  saveSleepFunctionDatas = this.createFieldSetter('sleepFunctionDatas');
  saveSleepFunctionDatasConfig = this.createRecordSaver('sleepFunctionDatas');

  loadActiveFunctionDatas = this.createFieldLoader('activeFunctionDatas');
  saveActiveFunctionDatas = this.createFieldSetter('activeFunctionDatas');
  /**
   * The storage key of this record is spelled "avtiveFunctionData" too. Correcting the key would
   * leave records that are already stored unread.
   */
  saveAvtiveFunctionDatasConfig = this.createRecordSaver('activeFunctionDatas');
}
