import type { MaybeJson } from './nativeResults';

/** Today's vitality score according to the watch. The values are thousandths of a point. */
export interface CurrentVitalityScore {
  currentValue?: number;
  /** Seconds since 1970. */
  timeStamp?: number;
  lowValue?: number;
  mediumValue?: number;
  highValue?: number;
  lowDuration?: number;
  mediumDuration?: number;
  highDuration?: number;
}

/** Information about the watch, its clock, its records, and the weather. */
export interface WatchDataOperations {
  getFirmwareVersion(mac: string): Promise<string>;
  getSnNumber(mac: string): Promise<string | null>;
  /** Requests the battery level. The watch sends it as "DeviceBaseEvent" with the category "battery". */
  getBattery(mac: string): Promise<unknown>;
  sendCurrentTime(mac: string, force: boolean): Promise<unknown>;
  /**
   * Requests the records that haven't been uploaded yet. The watch sends them as "DeviceBaseEvent". The last event is
   * "endUpload".
   */
  queryDataNotUpload(mac: string): Promise<unknown>;
  getCurrentVitalityScore(mac: string): Promise<MaybeJson<CurrentVitalityScore>>;
  syncHeartRateData(max: number, min: number, average: number): Promise<unknown>;
  /**
   * Returns the path of a watch workout's GPS track on iOS. `name` is the file name without its last four characters.
   */
  checkSportGpsPath(name: string): Promise<string>;
  deleteFile(mac: string, path: string): Promise<unknown>;
  /** `weather` is the weather record as JSON. */
  sendWeather(mac: string, weather: string): Promise<unknown>;
  sendNewWeather(mac: string, weather: string): Promise<unknown>;
  findDevice(mac: string): Promise<unknown>;
  stopFindDevice(mac: string): Promise<unknown>;
  reportJsError(name: string, message: string, stack: string): Promise<unknown>;
}
