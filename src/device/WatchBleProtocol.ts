import { ConsoleLog } from '../platform/ConsoleLog';
import { DateTimeChangeTool, type LanguageType } from '../platform/DateTimeChangeTool';
import { SportFunctionType } from './enumerations';
import type { RecordReader } from './RecordReader';
import { type Records, readHeartRates, readRecords } from './readRecords';
import type {
  BloodPressureRecord,
  CurrentHeartValue,
  DailyStepRecord,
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

type Language = { strings(key: string): string };

/** What a workout has at least. */
const WORKOUT_BYTES = 10;

const sportTypes = new WatchSportTypeUtil();

/** Each skipped record is one line of the log. */
function reportSkipped(kind: string) {
  return (record: string) =>
    ConsoleLog._onConsoleLog(
      `WatchBleProtocol_parse${kind}`,
      `parsed_to_illegal_data :${JSON.stringify(record)}`,
    );
}

function readAll<Result>(
  records: Records,
  kind: string,
  bytes: number,
  read: (record: RecordReader, text: string) => Result | undefined,
): Result[] {
  return readRecords(records, bytes, read, reportSkipped(kind));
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
    return readAll(records.slice(0, 1), 'DailyStep', 14, (record) => {
      const source = isServer ? 'net work' : 'watch ble';
      ConsoleLog._onConsoleLog('WatchBleProtocol', `this is ${source} step data`);
      const time = record.uint32(0);
      if (!isServer && !isToday(time)) {
        const [today, day] = [Date.now(), time * 1000].map(DateTimeChangeTool._onGetYyMmDdDate);
        ConsoleLog._onConsoleLog(
          'WatchBleProtocol',
          `This data is not today, it cant refresh the home viewcurrentDate: ${today}, currentStepTime: ${day}`,
        );
        return undefined;
      }
      return {
        time,
        stepValue: record.uint32(4),
        distanceValue: record.uint32(8),
        powerValue: record.uint16(12),
        ...(record.length >= 17 && {
          exerciseDuration: record.uint16(14),
          standTime: record.uint8(16),
        }),
      };
    });
  }

  /** The cloud lists the newest workout first, and only that one is shown. */
  _parseSportModelRecord(records: Records, language: Language, isServer: boolean): SportModelRecord[] {
    const totalSpendTime = readAll(records, 'SportModelRecord', WORKOUT_BYTES, (record) =>
      isToday(record.uint32(0)) ? record.uint16(4) : undefined,
    ).reduce((total, seconds) => total + seconds, 0);

    const shown = isServer ? records.slice(0, 1) : records;
    const read = (record: RecordReader): SportModelRecord | undefined => {
      const starTimeValue = record.uint32(0);
      if (!starTimeValue) return undefined;
      const sportCode = record.uint8(6);
      const sport = sportTypes._getMotionTypeTag(sportCode);
      return {
        starTimeValue,
        sportTypeValue: language.strings(sport),
        sportTypeTagValue: sport,
        durationValue: record.uint16(4),
        powerValue: record.uint16(8),
        averageHeartRateValue: record.uint8(7),
        totalSpendTime,
        ...(record.length >= 34 && { trainLoadValue: record.uint16(32) }),
        ...sportFields(sportCode, record),
      };
    };
    // What can't be read has been reported above.
    return readRecords(shown, WORKOUT_BYTES, read, () => {});
  }

  _parseHeartRate(records: Records): HeartRateRecord[] {
    return [{ heartRateItemList: readHeartRates(records, reportSkipped('HeartRate')) }];
  }

  _parseSleep(records: Records, isDownload: boolean): SleepRecord[] {
    return readAll(records, 'Sleep', 18, (record, text) => {
      const fallSleepTime = record.uint32(0);
      if (!fallSleepTime) {
        reportSkipped('Sleep')(text);
        return undefined;
      }
      const sleepDetailList = [];
      for (let item = 18; item + 8 <= record.length; item += 8) {
        sleepDetailList.push({
          startTime: record.uint32(item),
          durationTime: record.uint16(item + 4),
          sleepType: record.uint8(item + 6),
        });
      }
      return {
        fallSleepTime,
        awakeTime: record.uint32(4),
        deepSleepTimeLength: record.uint16(8),
        lightSleepTimeLength: record.uint16(10),
        activeSleepTimeLength: record.uint16(12),
        awakeTimeLength: record.uint16(14),
        breathQuality: record.uint8(16),
        sleepCount: record.uint8(17),
        sleepDetailList,
        isDownload,
      };
    });
  }

  _parseBloodOxygen(records: Records): TimeValueRecord[] {
    return readAll(records, 'BloodOxygen', 8, timeAndValue);
  }

  _parseStress(records: Records): TimeValueRecord[] {
    return readAll(records, 'Stress', 8, timeAndValue);
  }

  _parseBloodPressure(records: Records): BloodPressureRecord[] {
    return readAll(records, 'BloodPressure', 8, (record) => ({
      time: record.uint32(0),
      bloodPressureSp: record.uint16(4),
      bloodPressureDp: record.uint16(6),
    }));
  }

  _parseVitalityScore(records: Records): VitalityScoreRecord[] {
    return readAll(records, 'VitalityScore', 8, (record) => ({
      dateTimes: record.uint32(0),
      lastValue: record.uint32(4),
    }));
  }

  /** The heart rate that the watch measures right now. */
  _onGetCurrentHeartValue(record: string, languageType: LanguageType): CurrentHeartValue {
    const readings = readAll([{ functionId: '', functionData: record }], 'CurrentHeart', 8, timeAndValue);
    const { time, value } = readings[0] ?? { time: 0, value: 0 };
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

function timeAndValue(record: RecordReader): TimeValueRecord {
  return { time: record.uint32(0), value: record.uint32(4) };
}
