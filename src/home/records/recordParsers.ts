import type { FunctionDataRecord, TimeValueRecord } from '../../device/recordTypes';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { Strings } from '../../i18n/lookup';
import { getDaysBetween, isSameDay, startOfDay } from '../../platform/dates/calendar';
import { type HomeState, noActivity } from '../homeState';
import { RecordType } from './cardDataTypes';
import { updateHeartRateChart } from './heartRateChart';
import { getStartSeconds, getValueTime, isShownTime } from './recordTimes';

/** Records of one type, oldest first. */
type Records = readonly FunctionDataRecord[];

/**
 * Returns the changes to the state of the cards. They are empty if the card already shows a newer value, and undefined
 * if the records contain no values.
 */
type RecordParser = (records: Records, state: HomeState) => Partial<HomeState> | undefined;

const protocol = new WatchBleProtocol();

const parseSteps: RecordParser = (records, { todayCurrentValue }) => {
  const todaySteps = records
    .filter((record) => isSameDay(getStartSeconds(record) * 1000, Date.now()))
    // The protocol parses only the first record of a list.
    .flatMap((record) => protocol._parseDailyStep([record], true));
  // The time of a daily record may be the end of the day.
  const latestSteps = todaySteps.findLast((steps) => isShownTime(steps.time)) ?? todaySteps.at(-1);
  if (!latestSteps) return undefined;
  const time = getValueTime(latestSteps.time);
  if (time < (todayCurrentValue.time ?? 0)) return {};
  const { exerDuration, standTime } = isSameDay(time, todayCurrentValue.time)
    ? todayCurrentValue
    : noActivity;
  return {
    todayCurrentValue: {
      ...noActivity,
      time,
      stepValue: latestSteps.stepValue,
      kcalValue: latestSteps.powerValue,
      // Short records don't have these values, so keep the current ones.
      exerDuration: latestSteps.exerciseDuration ?? exerDuration,
      standTime: latestSteps.standTime ?? standTime,
    },
  };
};

/** Parses all workouts. With `isFromCloud`, the protocol would parse only the first one, which may be damaged. */
const parseWorkouts = (records: Records) =>
  protocol
    ._parseSportModelRecord(records, { strings: Strings }, false)
    .filter(({ starTimeValue }) => isShownTime(starTimeValue));

const DAYS_PER_WEEK = 7;

/** Returns the training load of the workouts that started after `startMs` and in the last seven days. */
export function sumTrainingLoadAfter(startMs: number, records: Records): number {
  const today = startOfDay(Date.now());
  return parseWorkouts(records)
    .map(({ starTimeValue, trainLoadValue = 0 }) => ({ start: starTimeValue * 1000, trainLoadValue }))
    .filter(({ start }) => start > startMs && getDaysBetween(startOfDay(start), today) < DAYS_PER_WEEK)
    .reduce((sum, { trainLoadValue }) => sum + trainLoadValue, 0);
}

const parseLatestWorkout: RecordParser = (records, { exerciseHistoryData }) => {
  const latestWorkout = parseWorkouts(records).at(-1);
  if (!latestWorkout) return undefined;
  const start = latestWorkout.starTimeValue * 1000;
  if (start < (exerciseHistoryData[0]?.start ?? 0)) return {};
  return {
    exerciseHistoryData: [
      {
        start,
        sportType: latestWorkout.sportTypeTagValue,
        exerciseValue: latestWorkout.distanceValue ?? 0,
        exerciseSpendTime: latestWorkout.durationValue,
        exerciseKcal: latestWorkout.powerValue,
      },
    ],
  };
};

const parseHeartRates: RecordParser = (records, { lastTimeHeartRateData, heartRateIllustrationDetail }) => {
  const samples = protocol
    ._parseHeartRate(records)
    .flatMap((record) => record.heartRateItemList)
    .filter(({ time }) => isShownTime(time));
  const latestSample = samples.at(-1);
  if (!latestSample) return undefined;
  const time = getValueTime(latestSample.time);
  return {
    heartRateIllustrationDetail: updateHeartRateChart(samples, heartRateIllustrationDetail),
    ...(time >= (lastTimeHeartRateData.time ?? 0) && {
      lastTimeHeartRateData: { lastValue: latestSample.heartRate, time },
    }),
  };
};

/** Returns a parser for a card that shows a single value. */
function createValueParser(
  parseRecords: (records: Records) => TimeValueRecord[],
  stateKey: 'lastBloodOxygenData' | 'lastStressData',
): RecordParser {
  return (records, state) => {
    const latestRecord = parseRecords(records).findLast((record) => isShownTime(record.time));
    if (!latestRecord) return undefined;
    const time = getValueTime(latestRecord.time);
    return time < (state[stateKey].time ?? 0) ? {} : { [stateKey]: { lastValue: latestRecord.value, time } };
  };
}

const parseBloodOxygen = createValueParser(
  (records) => protocol._parseBloodOxygen(records),
  'lastBloodOxygenData',
);
const parseStress = createValueParser((records) => protocol._parseStress(records), 'lastStressData');

/**
 * Parsers by record type. Sleep and the vitality score have none, because their cards need more than the watch's
 * records.
 */
export const recordParsers: ReadonlyMap<number, RecordParser> = new Map([
  [RecordType.steps, parseSteps],
  [RecordType.workout, parseLatestWorkout],
  [RecordType.heartRate, parseHeartRates],
  [RecordType.bloodOxygen, parseBloodOxygen],
  [RecordType.stress, parseStress],
  // No card shows the blood pressure.
  [RecordType.bloodPressure, () => ({})],
]);
