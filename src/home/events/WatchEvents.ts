/*
 * Sorts the watch's events by category and turns their text values into what the other parts of
 * the home tab take. Health records are parsed and go to the cards, requests go to the weather,
 * upload and heart rate parts, and the battery level is written to the home. A change of the watch
 * face touches only the stored setting. The class keeps no state of its own between events.
 */
import { SportFunctionType } from '../../device/enumerations';
import type { FunctionDataRecord } from '../../device/recordTypes';
import type { ChangeDiaEvent, DeviceBaseEvent } from '../../platform/eventPayloads';
import { phone } from '../../platform/phone';
import { StorageUtils } from '../../platform/StorageUtils';
import { DIAL } from '../../platform/storageKeys';
import { _delSpecialText } from '../../platform/texts';
import type { HomeCore } from '../HomeCore';
import type { HomeParts } from '../HomeParts';
import { parseJson } from './parseJson';

/**
 * These ids are hex texts, while events carry decimal ones: hex 56 becomes '86' and hex 155
 * becomes '341'. An id added here must be hex too, or its events will match no category.
 */
const { heart_rate, blood_pressure, blood_oxygen, count_step, motion_mode, sleep_data } = SportFunctionType;
const { watch_stress, vitality_score } = SportFunctionType;

/** The functions whose records the watch reports, by the decimal texts that events carry. */
const recordCategories = [
  heart_rate,
  blood_pressure,
  blood_oxygen,
  count_step,
  motion_mode,
  sleep_data,
  watch_stress,
  vitality_score,
].map((id) => String(Number.parseInt(id, 16)));

/** Hands on what the watch reports and asks for. */
export class WatchEvents {
  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'cards' | 'days' | 'records' | 'weather'>,
  ) {}

  onReport({ category, value = '', battery = '' }: DeviceBaseEvent): void {
    const { home, parts } = this;
    home.log(`device_base_event data.category：${category}`);
    // The comparison is between exact strings, so a padded '086' is no record. A category that
    // matches no branch is only logged.
    if (recordCategories.includes(category)) this.onRecords(category, value);
    else if (category === 'endUpload') void parts.records.upload();
    else if (category === 'weather_language') parts.weather._onGetWeather(languageTag(value));
    else if (category === 'weather') parts.weather._onGetWeather();
    else if (category === 'currentHeart') parts.cards._onGetCurrentHeartValue(value);
    else if (category === 'battery') home.battery = Number.parseInt(battery, 16);
  }

  onHeartRateRequest(category: string): void {
    if (category === 'HeartRate') this.parts.days._onSyncHeartRate();
  }

  /** The watch shows a face of its own again: the last one sent to it is no longer in use. */
  onFaceChange({ category, dialId, status }: ChangeDiaEvent): void {
    if (category !== 'ChangeDiaEvent') return;
    // The platforms report the face in different fields. Both '00' and 0 count as a face of the
    // watch, because the value is compared as a number.
    const faceId = phone.kind === 'ios' ? dialId : status;
    if (faceId !== undefined && Number(faceId) === 0) StorageUtils.getInstance()._remove(DIAL);
  }

  private onRecords(functionId: string, value: string): void {
    const values = parseJson<(string | null)[]>(value);
    // Valid JSON may still be no list, for example null, which the loop below could not iterate.
    if (!Array.isArray(values)) return;
    const records: FunctionDataRecord[] = [];
    for (const functionData of values) if (functionData !== null) records.push({ functionId, functionData });
    this.home.log(`watchBleInfoList.length:${records.length}`);
    // A list such as [null] is empty by now and must not reach the cards.
    if (records.length > 0) this.parts.cards._onRefreshWatchData(records, false);
  }
}

/** The watch writes "en_US" where the cloud wants "en-us". */
const languageTag = (text: string) => _delSpecialText(text.replace('_', '-').toLowerCase());
