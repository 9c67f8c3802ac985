import type { WeatherRecord } from '../../cloud/access/VmDeviceAcess';
import { callCloud, requireValue } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { WatchAppearanceType } from '../../device/enumerations';
import { GpsCorrector } from '../../device/GpsCorrector';
import { DataCache, type WeatherInfo } from '../../platform/DataCache';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { Iot } from '../../platform/native/Iot';
import type { PhoneLocation } from '../../platform/native/phoneServices';
import type { HomeScreenBase } from '../HomeScreenBase';

const LOCATION_RETRY_DELAY_MS = 2500;
const FIRST_WEATHER_DELAY_MS = 500;
const WEATHER_RETRY_DELAY_MS = 1500;
/** Between the command of the newer watches and that of the older ones: each understands its own. */
const COMMAND_DELAY_MS = 50;

async function requestLocation(): Promise<PhoneLocation | undefined> {
  try {
    return JSON.parse((await Iot.appManager.getCurrentLocation(false)) ?? 'null') ?? undefined;
  } catch {
    return undefined;
  }
}

/** Knows where the phone is, and tells the watch the weather there. */
export class WeatherSync {
  private locationInfo: PhoneLocation | undefined;
  private isLocating = false;
  private isWeatherPending = false;

  constructor(private readonly homeScreen: HomeScreenBase) {}

  /** Looks for a position until there is one. Who asks meanwhile waits for the same. */
  _getCurrentMotionPoint(withWeather: boolean): void {
    this.isWeatherPending ||= withWeather;
    if (this.isLocating) return;
    this.isLocating = true;
    void this.findLocation();
  }

  private async findLocation(): Promise<void> {
    const { homeScreen } = this;
    const location = await requestLocation();
    if (homeScreen.isUnmounted) return;
    if (!location) {
      homeScreen.runAfter(LOCATION_RETRY_DELAY_MS, () => void this.findLocation());
      return;
    }
    this.isLocating = false;
    this.locationInfo = location;
    if (this.isWeatherPending) homeScreen.runAfter(FIRST_WEATHER_DELAY_MS, () => this._getFirstWeatherData());
    this.isWeatherPending = false;
  }

  /** Ready for when the watch asks, in the language it last asked in. */
  private _getFirstWeatherData(): void {
    void this._onGetWeather(DataCache.getInstance().weatherInfos.language, false);
  }

  /** A missing language is the app's. The weather goes to the watch unless `send` is false. */
  async _onGetWeather(language = '', shouldSend = true): Promise<void> {
    const { homeScreen } = this;
    const appLanguage = homeScreen.languageId.startsWith('zh') ? 'zh-cn' : 'en-us';
    homeScreen.log(`_onGetWeather localization:${appLanguage}`);
    const location = this.locationInfo ?? (await requestLocation());
    if (location && !homeScreen.isUnmounted)
      void this.requestWeather(location, language || appLanguage, shouldSend);
  }

  private async requestWeather(
    location: PhoneLocation,
    language: string,
    shouldSend: boolean,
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
      if (shouldSend) this._onSendWeatherCmd(weather);
    } catch (error) {
      if (homeScreen.isUnmounted) return;
      homeScreen.log(`no weather: ${error}`);
      if (!isRetry)
        homeScreen.runAfter(
          WEATHER_RETRY_DELAY_MS,
          () => void this.requestWeather(location, language, shouldSend, true),
        );
      else if (shouldSend) this._onSendWeatherCmd(DataCache.getInstance().weatherInfos);
    }
  }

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
