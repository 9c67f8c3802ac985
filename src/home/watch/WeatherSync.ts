import type { WeatherRecord } from '../../cloud/access/VmDeviceAcess';
import { callCloud, requireValue } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { WatchAppearanceType } from '../../device/enumerations';
import { GpsCorrector, isKnownPosition } from '../../device/GpsCorrector';
import { DataCache, type WeatherInfo } from '../../platform/DataCache';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { Iot } from '../../platform/native/Iot';
import type { PhoneLocation } from '../../platform/native/phoneServices';
import { withTimeout } from '../../platform/withTimeout';
import type { HomeScreenBase } from '../HomeScreenBase';

/** Phones may need most of this time to find their location. Some never respond. */
const LOCATION_TIMEOUT_MS = 60_000;
const LOCATION_RETRY_DELAY_MS = 2500;
const FIRST_WEATHER_DELAY_MS = 500;
const WEATHER_RETRY_DELAY_MS = 1500;
/** Delay between the commands for newer and older watches. Each watch understands one of them. */
const COMMAND_DELAY_MS = 50;

/** Returns undefined if the phone doesn't find its location in time. */
async function requestLocation(): Promise<PhoneLocation | undefined> {
  try {
    const locationJson = await withTimeout(LOCATION_TIMEOUT_MS, Iot.appManager.getCurrentLocation(false));
    const location: PhoneLocation | null = JSON.parse(locationJson ?? 'null');
    const isKnown =
      location && isKnownPosition({ latitude: location.mLatitude, longitude: location.mLongitude });
    return isKnown ? location : undefined;
  } catch {
    return undefined;
  }
}

/** Finds the phone's location, and sends the weather there to the watch. */
export class WeatherSync {
  private locationInfo: PhoneLocation | undefined;
  private isLocating = false;
  private isWeatherPending = false;

  constructor(private readonly homeScreen: HomeScreenBase) {}

  /**
   * Searches for the phone's location until it is found, and then loads the weather if `shouldRequestWeather` is true.
   * Only one search runs at a time.
   */
  _getCurrentMotionPoint(shouldRequestWeather: boolean): void {
    this.isWeatherPending ||= shouldRequestWeather;
    if (this.isLocating) return;
    this.isLocating = true;
    void this.searchForLocation();
  }

  private async searchForLocation(): Promise<void> {
    const { homeScreen } = this;
    const location = await requestLocation();
    if (!location) {
      homeScreen.runInForegroundAfter(LOCATION_RETRY_DELAY_MS, () => void this.searchForLocation());
      return;
    }
    this.isLocating = false;
    this.locationInfo = location;
    if (this.isWeatherPending) homeScreen.runAfter(FIRST_WEATHER_DELAY_MS, () => this._getFirstWeatherData());
    this.isWeatherPending = false;
  }

  /** Loads the weather before the watch requests it, in the language of its last request. */
  private _getFirstWeatherData(): void {
    void this._onGetWeather(DataCache.getInstance().weatherInfos.language, false);
  }

  /**
   * Loads the weather. The language defaults to the app's. If `shouldSendToWatch` is false, the weather is only stored.
   */
  async _onGetWeather(language = '', shouldSendToWatch = true): Promise<void> {
    const { homeScreen } = this;
    const appLanguage = homeScreen.languageId.startsWith('zh') ? 'zh-cn' : 'en-us';
    homeScreen.log(`_onGetWeather localization:${appLanguage}`);
    const location = this.locationInfo ?? (await requestLocation());
    if (location && !homeScreen.isUnmounted)
      void this.requestWeather(location, language || appLanguage, shouldSendToWatch);
  }

  private async requestWeather(
    location: PhoneLocation,
    language: string,
    shouldSendToWatch: boolean,
    isRetry = false,
  ) {
    const { homeScreen } = this;
    const { lat, lon } = GpsCorrector.getInstance()._onTransForm(location.mLatitude, location.mLongitude);
    const dateTime = DateTimeChangeTool.instance._onGetCUrrentDate();
    const query = { longitude: lon, latitude: lat, localization: language, dateTime };
    try {
      const response = await callCloud(
        new VmWatchFetchAccess()._onGetWeather,
        query,
        (data) => requireValue(data.city) && data,
      );
      if (homeScreen.isUnmounted) return;
      const weather = createWeatherInfo(response, language, homeScreen.clock.now());
      DataCache.getInstance().saveWeatherInfo(weather);
      if (shouldSendToWatch) this._onSendWeatherCmd(weather);
    } catch (error) {
      if (homeScreen.isUnmounted) return;
      homeScreen.log(`the weather could not be loaded: ${error}`);
      if (!isRetry)
        homeScreen.runAfter(
          WEATHER_RETRY_DELAY_MS,
          () => void this.requestWeather(location, language, shouldSendToWatch, true),
        );
      else if (shouldSendToWatch) this._onSendWeatherCmd(DataCache.getInstance().weatherInfos);
    }
  }

  /** Sends the weather with the commands for newer and for older watches. */
  private _onSendWeatherCmd(weather: WeatherInfo): void {
    const { homeScreen } = this;
    const logResult = (command: string, resultPromise: Promise<unknown>) =>
      resultPromise.then(
        (result) => homeScreen.log(`${command} result=:${result}`),
        (error) => homeScreen.log(`${command} error:${error?.message}`),
      );
    const mac = ConnectDevicePresence.getInstance().currentMac;
    const newWeatherJson = JSON.stringify({ ...weather, pid: WatchAppearanceType.square2 });
    void logResult('sendNewWeather', Iot.devicesManager.sendNewWeather(mac, newWeatherJson));
    homeScreen.runAfter(COMMAND_DELAY_MS, () => {
      void logResult('sendWeather', Iot.devicesManager.sendWeather(mac, JSON.stringify(weather)));
    });
  }
}

function createWeatherInfo(
  { city, weather, forecast24hours }: WeatherRecord,
  language: string,
  now: number,
): WeatherInfo {
  const { pname = '', secondaryname = '', name = '' } = city;
  return {
    pname,
    cityName: secondaryname || name ? secondaryname : pname,
    zoneName: name,
    weathers: weather,
    conditions: forecast24hours,
    language,
    timeStamp: now,
  };
}
