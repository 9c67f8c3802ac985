import type { MaybeJson } from './nativeResults';

/** The vitality score of today as the watch has it, in thousandths of a point. */
export interface CurrentVitalityScore {
  currentValue?: number;
  /** Unix seconds. */
  timeStamp?: number;
  lowValue?: number;
  mediumValue?: number;
  highValue?: number;
  lowDuration?: number;
  mediumDuration?: number;
  highDuration?: number;
}

/** Identity, clock, records and weather. */
export interface WatchDataOperations {
  getFirmwareVersion(mac: string): Promise<string>;
  getSnNumber(mac: string): Promise<string | null>;
  /** The level arrives as "DeviceBaseEvent" of the category "battery". */
  getBattery(mac: string): Promise<unknown>;
  sendCurrentTime(mac: string, force: boolean): Promise<unknown>;
  /** The records arrive as "DeviceBaseEvent" and end with "endUpload". */
  queryDataNotUpload(mac: string): Promise<unknown>;
  getCurrentVitalityScore(mac: string): Promise<MaybeJson<CurrentVitalityScore>>;
  syncHeartRateData(max: number, min: number, average: number): Promise<unknown>;
  /** iOS: the path of the track of a watch workout, named without its last four characters. */
  checkSportGpsPath(name: string): Promise<string>;
  deleteFile(mac: string, path: string): Promise<unknown>;
  /** JSON text of the weather record. */
  sendWeather(mac: string, weather: string): Promise<unknown>;
  sendNewWeather(mac: string, weather: string): Promise<unknown>;
  findDevice(mac: string): Promise<unknown>;
  stopFindDevice(mac: string): Promise<unknown>;
  reportJsError(name: string, message: string, stack: string): Promise<unknown>;
}
