/*
 * Finds the phone's position, asks the cloud for the weather there and passes it to the watch. A
 * search repeats until it succeeds, and its position is kept in `locationInfo` for later requests.
 * The cloud's answer is stored in DataCache before it may be sent, so the stored weather can stand
 * in when the cloud fails. Delayed steps go through `home.runAfter`, and `isUnmounted` is checked
 * after waiting for a position or for the cloud.
 */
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
import type { HomeCore } from '../HomeCore';

const POSITION_RETRY = 2500;
const FIRST_WEATHER_DELAY = 500;
const WEATHER_RETRY = 1500;
/** Between the command of the newer watches and that of the older ones: each understands its own. */
const COMMAND_GAP = 50;

async function currentPosition(): Promise<PhoneLocation | undefined> {
  try {
    // A `null` from the phone becomes the text 'null', which parses to null and then turns into
    // undefined. Callers therefore see the same result as after an error.
    return JSON.parse((await Iot.appManager.getCurrentLocation(false)) ?? 'null') ?? undefined;
  } catch {
    return undefined;
  }
}

/** Knows where the phone is, and tells the watch the weather there. */
export class Weather {
  private locationInfo: PhoneLocation | undefined;
  /**
   * Stays true during the pauses between attempts too, so a second chain of retries can't start.
   */
  private isLocating = false;
  private isWeatherWanted = false;

  constructor(private readonly home: HomeCore) {}

  /** Looks for a position until there is one. Who asks meanwhile waits for the same. */
  _getCurrentMotionPoint(withWeather: boolean): void {
    // This has to come before the early return. Otherwise a caller that joins a running search
    // couldn't ask for the weather. A later `false` doesn't take back an earlier `true`.
    this.isWeatherWanted ||= withWeather;
    if (this.isLocating) return;
    this.isLocating = true;
    void this.locate();
  }

  private async locate(): Promise<void> {
    const { home } = this;
    const position = await currentPosition();
    if (home.isUnmounted) return;
    if (!position) {
      home.runAfter(POSITION_RETRY, () => void this.locate());
      return;
    }
    this.isLocating = false;
    this.locationInfo = position;
    if (this.isWeatherWanted) home.runAfter(FIRST_WEATHER_DELAY, () => this._getFirstWeatherData());
    // A later search loads the weather only if one of its own callers asks for it.
    this.isWeatherWanted = false;
  }

  /** Ready for when the watch asks, in the language it last asked in. */
  private _getFirstWeatherData(): void {
    void this._onGetWeather(DataCache.getInstance().weatherInfos.language, false);
  }

  /** A missing language is the app's. The weather goes to the watch unless `send` is false. */
  async _onGetWeather(language = '', send = true): Promise<void> {
    const { home } = this;
    const appLanguage = home.languageId.startsWith('zh') ? 'zh-cn' : 'en-us';
    home.log(`_onGetWeather localization:${appLanguage}`);
    // Without a stored position the phone is asked just once here, and the answer isn't kept.
    const position = this.locationInfo ?? (await currentPosition());
    if (position && !home.isUnmounted) void this.request(position, language || appLanguage, send);
  }

  /**
   * Makes at most two attempts. `position` stays uncorrected, so the second attempt doesn't
   * correct the coordinates twice.
   */
  private async request(position: PhoneLocation, language: string, send: boolean, isRetry = false) {
    const { home } = this;
    const { lat, lon } = GpsCorrector.getInstance()._onTransForm(position.mLatitude, position.mLongitude);
    const dateTime = DateTimeChangeTool.instance._onGetCUrrentDate();
    const query = { longitude: lon, latitude: lat, localization: language, dateTime };
    try {
      const forecast = await callCloud(
        new VmWatchFetchAccess()._onGetWeather,
        query,
        (data) => requireValue(data.city) && data,
      );
      if (home.isUnmounted) return;
      const weather = weatherInfo(forecast, language, home.clock.now());
      DataCache.getInstance().saveWeatherInfo(weather);
      if (send) this._onSendWeatherCmd(weather);
    } catch (failure) {
      if (home.isUnmounted) return;
      home.log(`no weather: ${failure}`);
      // The second failure ends the attempts, and the watch gets the stored weather instead.
      if (!isRetry) home.runAfter(WEATHER_RETRY, () => void this.request(position, language, send, true));
      else if (send) this._onSendWeatherCmd(DataCache.getInstance().weatherInfos);
    }
  }

  private _onSendWeatherCmd(weather: WeatherInfo): void {
    const { home } = this;
    // Handles the rejection as well, so the callers can drop the promise.
    const log = (command: string, sent: Promise<unknown>) =>
      sent.then(
        (result) => home.log(`${command} result=:${result}`),
        (error) => home.log(`${command} error:${error?.message}`),
      );
    // Read once, so both commands go to the same watch even if the current one changes in between.
    const mac = ConnectDevicePresence.getInstance().currentMac;
    const newer = JSON.stringify({ ...weather, pid: WatchAppearanceType.square2 });
    void log('sendNewWeather', Iot.devicesManager.sendNewWeather(mac, newer));
    home.runAfter(COMMAND_GAP, () => {
      void log('sendWeather', Iot.devicesManager.sendWeather(mac, JSON.stringify(weather)));
    });
  }
}

/**
 * With only `pname` 'Berlin', `cityName` is 'Berlin' too. With a `name` but no `secondaryname`,
 * `cityName` stays empty.
 */
function weatherInfo(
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
