import { SportFunctionType } from '../../device/enumerations';
import type { FunctionDataRecord } from '../../device/recordTypes';
import type { ChangeDiaEvent, DeviceBaseEvent } from '../../platform/eventPayloads';
import { phone } from '../../platform/phone';
import { StorageUtils } from '../../platform/StorageUtils';
import { DIAL } from '../../platform/storageKeys';
import { _delSpecialText } from '../../platform/texts';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { tryParseJson } from './tryParseJson';

const { heart_rate, blood_pressure, blood_oxygen, count_step, motion_mode, sleep_data } = SportFunctionType;
const { watch_stress, vitality_score } = SportFunctionType;

/** The event categories of health records. They are the decimal record types as strings. */
const recordCategories = [
  heart_rate,
  blood_pressure,
  blood_oxygen,
  count_step,
  motion_mode,
  sleep_data,
  watch_stress,
  vitality_score,
].map((hexId) => String(Number.parseInt(hexId, 16)));

/** Passes the watch's records and requests to the services that handle them. */
export class WatchEventHandler {
  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<
      HomeServices,
      'cardRecords' | 'heartRateSync' | 'recordSync' | 'timeSync' | 'weatherSync'
    >,
  ) {}

  onDeviceEvent({ category, value = '', battery = '' }: DeviceBaseEvent): void {
    const { homeScreen, services } = this;
    homeScreen.log(`device_base_event data.category：${category}`);
    // While the phone's display is off, the app may do nothing else for hours that could correct the watch's time. Live
    // heart rates don't trigger this, because they arrive every second.
    if (category !== 'currentHeart') void services.timeSync.sendTimeAfterClockChange();
    if (recordCategories.includes(category)) this.onWatchRecords(category, value);
    else if (category === 'endUpload') void services.recordSync.uploadRecords();
    else if (category === 'weather_language') services.weatherSync._onGetWeather(toLanguageTag(value));
    else if (category === 'weather') services.weatherSync._onGetWeather();
    else if (category === 'currentHeart') services.cardRecords._onGetCurrentHeartValue(value);
    else if (category === 'battery') homeScreen.battery = Number.parseInt(battery, 16);
  }

  onHeartRateRequest(category: string): void {
    if (category === 'HeartRate') this.services.heartRateSync._onSyncHeartRate();
  }

  /**
   * Called when the watch shows another face. If it is a built-in one, the face that was last sent to the watch is no
   * longer in use.
   */
  onWatchFaceChange({ category, dialId, status }: ChangeDiaEvent): void {
    if (category !== 'ChangeDiaEvent') return;
    const faceId = phone.os === 'ios' ? dialId : status;
    if (faceId !== undefined && Number(faceId) === 0) StorageUtils.getInstance()._remove(DIAL);
  }

  private onWatchRecords(recordType: string, recordsJson: string): void {
    const hexRecords = tryParseJson<(string | null)[]>(recordsJson);
    if (!Array.isArray(hexRecords)) return;
    const records: FunctionDataRecord[] = [];
    for (const functionData of hexRecords)
      if (functionData !== null) records.push({ functionId: recordType, functionData });
    this.homeScreen.log(`watchBleInfoList.length:${records.length}`);
    if (records.length > 0) this.services.cardRecords._onRefreshWatchData(records, false);
  }
}

/** Converts the watch's "en_US" to "en-us", which the cloud needs. */
const toLanguageTag = (watchLanguage: string) =>
  _delSpecialText(watchLanguage.replace('_', '-').toLowerCase());
