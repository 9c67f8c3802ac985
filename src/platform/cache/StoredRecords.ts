import { SyncedRecords } from './SyncedRecords';

/**
 * Members that load, save or read a complete record. The `load…` members read it from storage into its field. The
 * `get…` members return the stored record and leave the field unchanged.
 */
export class StoredRecords extends SyncedRecords {
  loadLoginHostStringCache = this.createLoader('loginHost');
  saveLoginHostConfig = this.createSaver('loginHost');

  loadAppCache = this.createLoader('appInfoCache');
  saveAppInfoCache = this.createSaver('appInfoCache');
  getAppInfoCache = this.createReader('appInfoCache');

  loadAboutDeviceInfo = this.createLoader('aboutDevicesInfo');
  saveAboutDeviceInfo = this.createSaver('aboutDevicesInfo');

  loadNewVersionCache = this.createLoader('newVersionCache');
  saveNewVersionConfig = this.createSaver('newVersionCache');

  loadDeviceUploadCache = this.createLoader('deviceUploadArray');
  saveDeviceUploadConfig = this.createSaver('deviceUploadArray');

  loadWeatherInfoCaChe = this.createLoader('weatherInfos');
  saveWeatherInfoConfig = this.createSaver('weatherInfos');

  loadTimeZoneCaChe = this.createLoader('timeZones');
  saveTimeZoneConfig = this.createSaver('timeZones');
  getTimeZone = this.createReader('timeZones');

  loadHealthCache = this.createLoader('healthProps');
  saveHealthConfig = this.createSaver('healthProps');

  loadUnitCache = this.createLoader('unitProps');
  saveUnitConfig = this.createSaver('unitProps');

  loadCustomDialConfig = this.createLoader('customDialConfig');
  saveCustomDialConfig = this.createSaver('customDialConfig');
  getCustomDialConfig = this.createReader('customDialConfig');

  loadCustomDialConfigSecond = this.createLoader('customDialConfigSecond');
  saveCustomDialConfigSecond = this.createSaver('customDialConfigSecond');
  getCustomDialConfigSecond = this.createReader('customDialConfigSecond');

  loadEpoConfig = this.createLoader('epoConfig');
  saveEpoTimeStampConfig = this.createSaver('epoConfig');

  loadAutoLoginConfig = this.createLoader('autoLoginCache');
  saveAutoLoginConfig = this.createSaver('autoLoginCache');
  getAutoLoginConfig = this.createReader('autoLoginCache');

  loadLastTimeDeviceInfo = this.createLoader('lastTimeDeviceInfo');
  saveConnectDeviceInfo = this.createSaver('lastTimeDeviceInfo');

  loadPermissionsConfirmInfo = this.createLoader('permissionsConfirmInfo');

  // Records that no screen uses

  loadUserCacheArray = this.createLoader('userCacheArray');
  saveUserCache = this.createSetter('userCacheArray');
  saveUserCacheArray = this.createSaver('userCacheArray');
  getUserCache = this.createReader('userCacheArray');

  loadWifiInfoCache = this.createLoader('wifiInfoCache');
  saveWifiInfo = this.createSetter('wifiInfoCache');
  saveWifiInfoCache = this.createSaver('wifiInfoCache');
  getWifiInfoCache = this.createReader('wifiInfoCache');

  loadPlaceInfoDeviceMacCache = this.createLoader('placeInfoDeviceMacCache');
  saveDeviceMacInfo = this.createSetter('placeInfoDeviceMacCache');
  saveDeviceMacInfoCache = this.createSaver('placeInfoDeviceMacCache');
  getDeviceMacInfoCache = this.createReader('placeInfoDeviceMacCache');

  loadModelSettings = this.createLoader('modelSetting');
  saveCurrentModelSetting = this.createSetter('modelSetting');
  saveModelSetting = this.createSaver('modelSetting');
  getModelSetting = this.createReader('modelSetting');

  loadDeviceConfigList = this.createLoader('deviceConfigList');
  saveDeviceListData = this.createSetter('deviceConfigList');
  saveDeviceListConfig = this.createSaver('deviceConfigList');

  loadDialConfigList = this.createLoader('dialConfigList');
  saveDialListData = this.createSetter('dialConfigList');
  saveDialListConfig = this.createSaver('dialConfigList');

  loadHeartRateFunctionDatas = this.createLoader('heartRateFunctionDatas');
  saveHeartFunctionDatas = this.createSetter('heartRateFunctionDatas');
  saveHeartFunctionDatasConfig = this.createSaver('heartRateFunctionDatas');

  loadStepFunctionDatas = this.createLoader('stepFunctionDatas');
  saveStepFunctionDatas = this.createSetter('stepFunctionDatas');
  saveStepFunctionDatasConfig = this.createSaver('stepFunctionDatas');

  loadStressFunctionDatas = this.createLoader('stressFunctionDatas');
  saveStressFunctionDatas = this.createSetter('stressFunctionDatas');
  saveStressFunctionDatasConfig = this.createSaver('stressFunctionDatas');

  loadOxyFunctionDatas = this.createLoader('oxyBloodFunctionDatas');
  saveOxyFunctionDatas = this.createSetter('oxyBloodFunctionDatas');
  saveOxyFunctionDatasConfig = this.createSaver('oxyBloodFunctionDatas');

  loadSportFunctionDatas = this.createLoader('sportFunctionDatas');
  saveSportFunctionDatas = this.createSetter('sportFunctionDatas');
  saveSportFunctionDatasConfig = this.createSaver('sportFunctionDatas');

  loadSleepFunctionDatas = this.createLoader('sleepFunctionDatas');
  saveSleepFunctionDatas = this.createSetter('sleepFunctionDatas');
  saveSleepFunctionDatasConfig = this.createSaver('sleepFunctionDatas');

  loadActiveFunctionDatas = this.createLoader('activeFunctionDatas');
  saveActiveFunctionDatas = this.createSetter('activeFunctionDatas');
  saveAvtiveFunctionDatasConfig = this.createSaver('activeFunctionDatas');
}
