import { ConsoleLog } from '../platform/ConsoleLog';
import { DateTimeChangeTool, type LanguageType } from '../platform/DateTimeChangeTool';
import { SportFunctionType } from './enumerations';
import { type HexRecords, parseHeartRates, parseRecords } from './parseRecords';
import { parseSportFields } from './parseSportFields';
import type { RecordReader } from './RecordReader';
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
import { WatchSportTypeUtil } from './WatchSportTypeUtil';

export * from './enumerations';
export type * from './recordTypes';

type Language = { strings(key: string): string };

const MIN_WORKOUT_BYTES = 10;

const sportTypeUtil = new WatchSportTypeUtil();

/** Returns a function that writes an invalid record to the log. */
function createInvalidRecordLogger(recordType: string) {
  return (record: string) =>
    ConsoleLog._onConsoleLog(
      `WatchBleProtocol_parse${recordType}`,
      `parsed_to_illegal_data :${JSON.stringify(record)}`,
    );
}

/** Parses the records and writes the invalid ones to the log. */
function parseOrLogRecords<Result>(
  records: HexRecords,
  recordType: string,
  minBytes: number,
  parseRecord: (record: RecordReader, hex: string) => Result | undefined,
): Result[] {
  return parseRecords(records, minBytes, parseRecord, createInvalidRecordLogger(recordType));
}

const isToday = (seconds: number) => DateTimeChangeTool._isTodayText(seconds * 1000);

/** Parses the records of the watch. Records from the cloud have the same format. */
export class WatchBleProtocol {
  readonly dateTimeTool = new DateTimeChangeTool();

  /**
   * Parses records of any type. `functionId` is a decimal number. Returns undefined for types that the app doesn't
   * show.
   */
  _parseFunctionData(
    records: HexRecords,
    functionId: number | string,
    language: Language,
    isFromCloud: boolean,
  ) {
    const hexId = Number.parseInt(String(functionId), 10).toString(16).padStart(4, '0');
    switch (hexId) {
      case SportFunctionType.count_step:
        return this._parseDailyStep(records, isFromCloud);
      case SportFunctionType.motion_mode:
        return this._parseSportModelRecord(records, language, isFromCloud);
      case SportFunctionType.heart_rate:
        return this._parseHeartRate(records);
      case SportFunctionType.sleep_data:
        return this._parseSleep(records, isFromCloud);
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

  /**
   * Parses the steps of a day. Records from the watch count only if they are from today, because they update today's
   * card.
   */
  _parseDailyStep(records: HexRecords, isFromCloud: boolean): DailyStepRecord[] {
    return parseOrLogRecords(records.slice(0, 1), 'DailyStep', 14, (record) => {
      const source = isFromCloud ? 'net work' : 'watch ble';
      ConsoleLog._onConsoleLog('WatchBleProtocol', `this is ${source} step data`);
      const time = record.getUint32(0);
      if (!isFromCloud && !isToday(time)) {
        const [today, recordDay] = [Date.now(), time * 1000].map(DateTimeChangeTool._onGetYyMmDdDate);
        ConsoleLog._onConsoleLog(
          'WatchBleProtocol',
          `This data is not today, it cant refresh the home viewcurrentDate: ${today}, currentStepTime: ${recordDay}`,
        );
        return undefined;
      }
      return {
        time,
        stepValue: record.getUint32(4),
        distanceValue: record.getUint32(8),
        powerValue: record.getUint16(12),
        ...(record.byteCount >= 17 && {
          exerciseDuration: record.getUint16(14),
          standTime: record.getUint8(16),
        }),
      };
    });
  }

  /** Parses workouts. Of the records from the cloud, only the first one is returned, which is the newest. */
  _parseSportModelRecord(records: HexRecords, language: Language, isFromCloud: boolean): SportModelRecord[] {
    const totalSpendTime = parseOrLogRecords(records, 'SportModelRecord', MIN_WORKOUT_BYTES, (record) =>
      isToday(record.getUint32(0)) ? record.getUint16(4) : undefined,
    ).reduce((total, seconds) => total + seconds, 0);

    const shownRecords = isFromCloud ? records.slice(0, 1) : records;
    const parseWorkout = (record: RecordReader): SportModelRecord | undefined => {
      const starTimeValue = record.getUint32(0);
      if (!starTimeValue) return undefined;
      const sportCode = record.getUint8(6);
      const sport = sportTypeUtil._getMotionTypeTag(sportCode);
      return {
        starTimeValue,
        sportTypeValue: language.strings(sport),
        sportTypeTagValue: sport,
        durationValue: record.getUint16(4),
        powerValue: record.getUint16(8),
        averageHeartRateValue: record.getUint8(7),
        totalSpendTime,
        ...(record.byteCount >= 34 && { trainLoadValue: record.getUint16(32) }),
        ...parseSportFields(sportCode, record),
      };
    };
    // Invalid records have already been logged above.
    return parseRecords(shownRecords, MIN_WORKOUT_BYTES, parseWorkout, () => {});
  }

  /** Parses heart rates. All of them are in a single record, which is empty if there are none. */
  _parseHeartRate(records: HexRecords): HeartRateRecord[] {
    return [{ heartRateItemList: parseHeartRates(records, createInvalidRecordLogger('HeartRate')) }];
  }

  /** Parses the sleep of a night, with all its stages. */
  _parseSleep(records: HexRecords, isFromCloud: boolean): SleepRecord[] {
    return parseOrLogRecords(records, 'Sleep', 18, (record, hex) => {
      const fallSleepTime = record.getUint32(0);
      if (!fallSleepTime) {
        createInvalidRecordLogger('Sleep')(hex);
        return undefined;
      }
      const sleepDetailList = [];
      for (let offset = 18; offset + 8 <= record.byteCount; offset += 8) {
        sleepDetailList.push({
          startTime: record.getUint32(offset),
          durationTime: record.getUint16(offset + 4),
          sleepType: record.getUint8(offset + 6),
        });
      }
      return {
        fallSleepTime,
        awakeTime: record.getUint32(4),
        deepSleepTimeLength: record.getUint16(8),
        lightSleepTimeLength: record.getUint16(10),
        activeSleepTimeLength: record.getUint16(12),
        awakeTimeLength: record.getUint16(14),
        breathQuality: record.getUint8(16),
        sleepCount: record.getUint8(17),
        sleepDetailList,
        isDownload: isFromCloud,
      };
    });
  }

  _parseBloodOxygen(records: HexRecords): TimeValueRecord[] {
    return parseOrLogRecords(records, 'BloodOxygen', 8, parseTimeAndValue);
  }

  _parseStress(records: HexRecords): TimeValueRecord[] {
    return parseOrLogRecords(records, 'Stress', 8, parseTimeAndValue);
  }

  _parseBloodPressure(records: HexRecords): BloodPressureRecord[] {
    return parseOrLogRecords(records, 'BloodPressure', 8, (record) => ({
      time: record.getUint32(0),
      bloodPressureSp: record.getUint16(4),
      bloodPressureDp: record.getUint16(6),
    }));
  }

  _parseVitalityScore(records: HexRecords): VitalityScoreRecord[] {
    return parseOrLogRecords(records, 'VitalityScore', 8, (record) => ({
      dateTimes: record.getUint32(0),
      lastValue: record.getUint32(4),
    }));
  }

  /** Parses the current heart rate for the home card. */
  _onGetCurrentHeartValue(hexRecord: string, languageType: LanguageType): CurrentHeartValue {
    const readings = parseOrLogRecords(
      [{ functionId: '', functionData: hexRecord }],
      'CurrentHeart',
      8,
      parseTimeAndValue,
    );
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

function parseTimeAndValue(record: RecordReader): TimeValueRecord {
  return { time: record.getUint32(0), value: record.getUint32(4) };
}
