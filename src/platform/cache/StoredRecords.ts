import { RecordKeeper } from './RecordKeeper';

/** What callers can do with a stored record as a whole: load it into its field, save it, or read it. */
export class StoredRecords extends RecordKeeper {
  loadLoginHostStringCache = this.loading('loginHost');
  saveLoginHostConfig = this.saving('loginHost');

  loadAppCache = this.loading('appInfoCache');
  saveAppInfoCache = this.saving('appInfoCache');
  getAppInfoCache = this.reading('appInfoCache');

  loadAboutDeviceInfo = this.loading('aboutDevicesInfo');
  saveAboutDeviceInfo = this.saving('aboutDevicesInfo');

  loadNewVersionCache = this.loading('newVersionCache');
  saveNewVersionConfig = this.saving('newVersionCache');

  loadDeviceUploadCache = this.loading('deviceUploadArray');
  saveDeviceUploadConfig = this.saving('deviceUploadArray');

  loadWeatherInfoCaChe = this.loading('weatherInfos');
  saveWeatherInfoConfig = this.saving('weatherInfos');

  loadTimeZoneCaChe = this.loading('timeZones');
  saveTimeZoneConfig = this.saving('timeZones');
  getTimeZone = this.reading('timeZones');

  loadHealthCache = this.loading('healthProps');
  saveHealthConfig = this.saving('healthProps');

  loadUnitCache = this.loading('unitProps');
  saveUnitConfig = this.saving('unitProps');

  loadCustomDialConfig = this.loading('customDialConfig');
  saveCustomDialConfig = this.saving('customDialConfig');
  getCustomDialConfig = this.reading('customDialConfig');

  loadCustomDialConfigSecond = this.loading('customDialConfigSecond');
  saveCustomDialConfigSecond = this.saving('customDialConfigSecond');
  getCustomDialConfigSecond = this.reading('customDialConfigSecond');

  loadEpoConfig = this.loading('epoConfig');
  saveEpoTimeStampConfig = this.saving('epoConfig');

  loadAutoLoginConfig = this.loading('autoLoginCache');
  saveAutoLoginConfig = this.saving('autoLoginCache');
  getAutoLoginConfig = this.reading('autoLoginCache');

  loadLastTimeDeviceInfo = this.loading('lastTimeDeviceInfo');
  saveConnectDeviceInfo = this.saving('lastTimeDeviceInfo');

  loadPermissionsConfirmInfo = this.loading('permissionsConfirmInfo');

  // Records that no screen shows

  loadUserCacheArray = this.loading('userCacheArray');
  saveUserCache = this.replacing('userCacheArray');
  saveUserCacheArray = this.saving('userCacheArray');
  getUserCache = this.reading('userCacheArray');

  loadWifiInfoCache = this.loading('wifiInfoCache');
  saveWifiInfo = this.replacing('wifiInfoCache');
  saveWifiInfoCache = this.saving('wifiInfoCache');
  getWifiInfoCache = this.reading('wifiInfoCache');

  loadPlaceInfoDeviceMacCache = this.loading('placeInfoDeviceMacCache');
  saveDeviceMacInfo = this.replacing('placeInfoDeviceMacCache');
  saveDeviceMacInfoCache = this.saving('placeInfoDeviceMacCache');
  getDeviceMacInfoCache = this.reading('placeInfoDeviceMacCache');

  loadModelSettings = this.loading('modelSetting');
  saveCurrentModelSetting = this.replacing('modelSetting');
  saveModelSetting = this.saving('modelSetting');
  getModelSetting = this.reading('modelSetting');

  loadDeviceConfigList = this.loading('deviceConfigList');
  saveDeviceListData = this.replacing('deviceConfigList');
  saveDeviceListConfig = this.saving('deviceConfigList');

  loadDialConfigList = this.loading('dialConfigList');
  saveDialListData = this.replacing('dialConfigList');
  saveDialListConfig = this.saving('dialConfigList');

  loadHeartRateFunctionDatas = this.loading('heartRateFunctionDatas');
  saveHeartFunctionDatas = this.replacing('heartRateFunctionDatas');
  saveHeartFunctionDatasConfig = this.saving('heartRateFunctionDatas');

  loadStepFunctionDatas = this.loading('stepFunctionDatas');
  saveStepFunctionDatas = this.replacing('stepFunctionDatas');
  saveStepFunctionDatasConfig = this.saving('stepFunctionDatas');

  loadStressFunctionDatas = this.loading('stressFunctionDatas');
  saveStressFunctionDatas = this.replacing('stressFunctionDatas');
  saveStressFunctionDatasConfig = this.saving('stressFunctionDatas');

  loadOxyFunctionDatas = this.loading('oxyBloodFunctionDatas');
  saveOxyFunctionDatas = this.replacing('oxyBloodFunctionDatas');
  saveOxyFunctionDatasConfig = this.saving('oxyBloodFunctionDatas');

  loadSportFunctionDatas = this.loading('sportFunctionDatas');
  saveSportFunctionDatas = this.replacing('sportFunctionDatas');
  saveSportFunctionDatasConfig = this.saving('sportFunctionDatas');

  loadSleepFunctionDatas = this.loading('sleepFunctionDatas');
  saveSleepFunctionDatas = this.replacing('sleepFunctionDatas');
  saveSleepFunctionDatasConfig = this.saving('sleepFunctionDatas');

  loadActiveFunctionDatas = this.loading('activeFunctionDatas');
  saveActiveFunctionDatas = this.replacing('activeFunctionDatas');
  saveAvtiveFunctionDatasConfig = this.saving('activeFunctionDatas');
}
