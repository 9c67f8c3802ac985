import { ConsoleLog } from '../platform/ConsoleLog';
import { DateTimeChangeTool, type LanguageType } from '../platform/DateTimeChangeTool';
import { SportFunctionType } from './enumerations';
import { isHexadecimal, littleEndian } from './hexadecimal';
import type {
  BloodPressureRecord,
  CurrentHeartValue,
  DailyStepRecord,
  FunctionDataRecord,
  HeartRateRecord,
  SleepRecord,
  SportModelRecord,
  TimeValueRecord,
  VitalityScoreRecord,
} from './recordTypes';
import { sportFields } from './sportFields';
import { WatchSportTypeUtil } from './WatchSportTypeUtil';

export * from './enumerations';
export type * from './recordTypes';

type Records = readonly FunctionDataRecord[];
type Language = { strings(key: string): string };

const sportTypes = new WatchSportTypeUtil();

function isReadable(record: string, kind: string, length: number): boolean {
  const readable = record.length >= length && isHexadecimal(record);
  if (!readable) reportSkipped(record, kind);
  return readable;
}

function reportSkipped(record: string, kind: string): void {
  ConsoleLog._onConsoleLog(
    `WatchBleProtocol_parse${kind}`,
    `parsed_to_illegal_data :${JSON.stringify(record)}`,
  );
}

/** Reads each record that is long enough, in order; `read` leaves one out by giving nothing. */
function readAll<Result>(
  records: Records,
  kind: string,
  length: number,
  read: (record: string) => Result | undefined,
): Result[] {
  // Room for all at once: to let the list grow would take longer than to read a year of records.
  const results = new Array<Result>(records.length);
  let count = 0;
  for (const { functionData } of records) {
    const result = isReadable(functionData, kind, length) ? read(functionData) : undefined;
    if (result !== undefined) results[count++] = result;
  }
  results.length = count;
  return results;
}

const isToday = (seconds: number) => DateTimeChangeTool._isTodayText(seconds * 1000);

/** Reads the records of the watch, which the cloud hands back in the same form. */
export class WatchBleProtocol {
  readonly dateTimeTool = new DateTimeChangeTool();

  /** Gives nothing for a function whose records aren't shown. Ids travel in decimal. */
  _parseFunctionData(records: Records, functionId: number | string, language: Language, isServer: boolean) {
    const id = Number.parseInt(String(functionId), 10).toString(16).padStart(4, '0');
    switch (id) {
      case SportFunctionType.count_step:
        return this._parseDailyStep(records, isServer);
      case SportFunctionType.motion_mode:
        return this._parseSportModelRecord(records, language, isServer);
      case SportFunctionType.heart_rate:
        return this._parseHeartRate(records);
      case SportFunctionType.sleep_data:
        return this._parseSleep(records, isServer);
      case SportFunctionType.blood_oxygen:
        return this._parseBloodOxygen(records);
      case SportFunctionType.watch_stress:
        return this._parseStress(records);
      case SportFunctionType.blood_pressure:
        return this._parseBloodPressure(records);
      case SportFunctionType.vitality_score:
        return this._parseVitalityScore(records);
      default:
        return undefined;
    }
  }

  /** The watch's totals of another day never reach the card of today. */
  _parseDailyStep(records: Records, isServer: boolean): DailyStepRecord[] {
    return readAll(records.slice(0, 1), 'DailyStep', 28, (record) => {
      const source = isServer ? 'net work' : 'watch ble';
      ConsoleLog._onConsoleLog('WatchBleProtocol', `this is ${source} step data`);
      const time = littleEndian(record, 0, 8);
      if (!isServer && !isToday(time)) {
        const [today, day] = [Date.now(), time * 1000].map(DateTimeChangeTool._onGetYyMmDdDate);
        ConsoleLog._onConsoleLog(
          'WatchBleProtocol',
          `This data is not today, it cant refresh the home viewcurrentDate: ${today}, currentStepTime: ${day}`,
        );
        return undefined;
      }
      return {
        stepValue: littleEndian(record, 8, 16),
        distanceValue: littleEndian(record, 16, 24),
        powerValue: littleEndian(record, 24, 28),
        ...(record.length >= 34 && {
          exerciseDuration: littleEndian(record, 28, 32),
          standTime: littleEndian(record, 32, 34),
        }),
      };
    });
  }

  /** The cloud lists the newest workout first, and only that one is shown. */
  _parseSportModelRecord(records: Records, language: Language, isServer: boolean): SportModelRecord[] {
    const workouts = readAll(records, 'SportModelRecord', 20, (record) => record);
    const totalSpendTime = workouts
      .filter((record) => isToday(littleEndian(record, 0, 8)))
      .reduce((total, record) => total + littleEndian(record, 8, 12), 0);

    const shown = isServer ? workouts.slice(0, 1) : workouts;
    return shown
      .filter((record) => littleEndian(record, 0, 8) !== 0)
      .map((record) => {
        const sportCode = littleEndian(record, 12, 14);
        const sport = sportTypes._getMotionTypeTag(sportCode);
        return {
          starTimeValue: littleEndian(record, 0, 8),
          sportTypeValue: language.strings(sport),
          sportTypeTagValue: sport,
          durationValue: littleEndian(record, 8, 12),
          powerValue: littleEndian(record, 16, 20),
          averageHeartRateValue: littleEndian(record, 14, 16),
          totalSpendTime,
          ...(record.length >= 68 && { trainLoadValue: littleEndian(record, 64, 68) }),
          ...sportFields(sportCode, record),
        };
      });
  }

  _parseHeartRate(records: Records): HeartRateRecord[] {
    const heartRateItemList = readAll(records, 'HeartRate', 16, (record) => {
      const time = littleEndian(record, 0, 8);
      return time ? { heartRate: littleEndian(record, 8, 16), time } : undefined;
    });
    return [{ heartRateItemList }];
  }

  _parseSleep(records: Records, isDownload: boolean): SleepRecord[] {
    return readAll(records, 'Sleep', 36, (record) => {
      const fallSleepTime = littleEndian(record, 0, 8);
      if (!fallSleepTime) {
        reportSkipped(record, 'Sleep');
        return undefined;
      }
      const sleepDetailList = [];
      for (let item = 36; item + 16 <= record.length; item += 16) {
        sleepDetailList.push({
          startTime: littleEndian(record, item, item + 8),
          durationTime: littleEndian(record, item + 8, item + 12),
          sleepType: littleEndian(record, item + 12, item + 14),
        });
      }
      return {
        fallSleepTime,
        awakeTime: littleEndian(record, 8, 16),
        deepSleepTimeLength: littleEndian(record, 16, 20),
        lightSleepTimeLength: littleEndian(record, 20, 24),
        activeSleepTimeLength: littleEndian(record, 24, 28),
        awakeTimeLength: littleEndian(record, 28, 32),
        breathQuality: littleEndian(record, 32, 34),
        sleepCount: littleEndian(record, 34, 36),
        sleepDetailList,
        isDownload,
      };
    });
  }

  _parseBloodOxygen(records: Records): TimeValueRecord[] {
    return readAll(records, 'BloodOxygen', 16, timeAndValue);
  }

  _parseStress(records: Records): TimeValueRecord[] {
    return readAll(records, 'Stress', 16, timeAndValue);
  }

  _parseBloodPressure(records: Records): BloodPressureRecord[] {
    return readAll(records, 'BloodPressure', 16, (record) => ({
      time: littleEndian(record, 0, 8),
      bloodPressureSp: littleEndian(record, 8, 12),
      bloodPressureDp: littleEndian(record, 12, 16),
    }));
  }

  _parseVitalityScore(records: Records): VitalityScoreRecord[] {
    return readAll(records, 'VitalityScore', 16, (record) => ({
      dateTimes: littleEndian(record, 0, 8),
      lastValue: littleEndian(record, 8, 16),
    }));
  }

  /** The heart rate that the watch measures right now. */
  _onGetCurrentHeartValue(record: string, languageType: LanguageType): CurrentHeartValue {
    const { time, value } = timeAndValue(record);
    const dataDate = this.dateTimeTool._onGetHomeCardTimeDisplayText(time * 1000, languageType);
    return {
      dataDate,
      currentData: {
        timeList: [],
        valueList: [],
        valueDate: dataDate,
        lastValue: value,
        averageValue: value,
      },
      currentTimes: time * 1000,
      timeStamp: String(time),
    };
  }
}

function timeAndValue(record: string): TimeValueRecord {
  return { time: littleEndian(record, 0, 8), value: littleEndian(record, 8, 16) };
}
