import type { DailyStepRecord, FunctionDataRecord, TimeValueRecord } from '../../device/recordTypes';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { Strings } from '../../i18n/lookup';
import { getDaysBetween, isSameDay, startOfDay } from '../../platform/dates/calendar';
import { type HomeState, noActivity } from '../homeState';
import { RecordType } from './cardDataTypes';
import { updateHeartRateChart } from './heartRateChart';
import { getStartSeconds, isShownTime } from './recordTimes';

/** Records of one type, oldest first. */
export interface RecordBatch {
  records: readonly FunctionDataRecord[];
  isFromCloud: boolean;
}

/** Returns what the records change in the cards' current state. Returns undefined if the records contain no values. */
type RecordParser = (batch: RecordBatch, state: HomeState) => Partial<HomeState> | undefined;

const protocol = new WatchBleProtocol();

/**
 * Whether a record is older than the value on the card. This happens because watches may send older records later.
 * Records from the cloud always replace the value.
 */
const isOlder = (time: number, shownTime: number | undefined, { isFromCloud }: RecordBatch) =>
  !isFromCloud && shownTime !== undefined && time < shownTime && isShownTime(shownTime / 1000);

/**
 * Like `isOlder`, for a single measurement. If the watch's clock was ahead and is right again, the time of the value on
 * the card may still be in the future. Then a measurement that is nearer to now replaces it.
 */
function isOutdated(time: number, shownTime: number | undefined, batch: RecordBatch): boolean {
  const now = Date.now();
  return isOlder(time, shownTime, batch) && (time > now || now - time > Number(shownTime) - now);
}

/** Returns today's latest steps. They may have a time later today, because a daily record may end at midnight. */
function findLatestSteps({ records, isFromCloud }: RecordBatch): DailyStepRecord | undefined {
  const midnightSeconds = startOfDay(Date.now()).getTime() / 1000;
  // The protocol would skip the watch's earlier records, too, but it writes a log entry for each, which is slow.
  const possibleRecords = records.filter(
    (record) => isFromCloud || getStartSeconds(record) >= midnightSeconds,
  );
  let futureSteps: DailyStepRecord | undefined;
  for (const record of possibleRecords.reverse()) {
    const [steps] = protocol._parseDailyStep([record], isFromCloud);
    if (steps && isShownTime(steps.time)) return steps;
    futureSteps ??= steps;
  }
  return futureSteps;
}

const parseSteps: RecordParser = (batch, { todayCurrentValue }) => {
  const latestSteps = findLatestSteps(batch);
  if (!latestSteps) return undefined;
  const time = latestSteps.time * 1000;
  // Steps only increase during a day. So a record with more steps is newer, even if the watch's clock was ahead before.
  const hasMoreSteps = latestSteps.stepValue > todayCurrentValue.stepValue;
  if (!hasMoreSteps && isOlder(time, todayCurrentValue.time, batch)) return {};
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

const DAYS_PER_WEEK = 7;

/** Parses all workouts. With `isFromCloud`, the protocol would parse only the first one, which may be damaged. */
const parseWorkouts = (records: readonly FunctionDataRecord[]) =>
  protocol._parseSportModelRecord(records, { strings: Strings }, false);

/** Returns the training load of the last seven days from workouts that the cloud doesn't have yet. */
export function sumTrainingLoad(records: readonly FunctionDataRecord[]): number {
  const today = startOfDay(Date.now());
  return parseWorkouts(records)
    .filter(({ starTimeValue }) => {
      const daysAgo = getDaysBetween(startOfDay(starTimeValue * 1000), today);
      return daysAgo >= 0 && daysAgo < DAYS_PER_WEEK;
    })
    .reduce((sum, { trainLoadValue = 0 }) => sum + trainLoadValue, 0);
}

const parseLatestWorkout: RecordParser = (batch, { exerciseHistoryData }) => {
  const latestWorkout = parseWorkouts(batch.records).findLast(({ starTimeValue }) =>
    isShownTime(starTimeValue),
  );
  if (!latestWorkout) return undefined;
  const start = latestWorkout.starTimeValue * 1000;
  if (isOutdated(start, exerciseHistoryData[0]?.start, batch)) return {};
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

const parseHeartRates: RecordParser = (batch, { lastTimeHeartRateData, heartRateIllustrationDetail }) => {
  const allSamples = protocol._parseHeartRate(batch.records).flatMap((record) => record.heartRateItemList);
  // Samples with a wrong date are at the start or at the end.
  const hasShownTime = ({ time }: { time: number }) => isShownTime(time);
  const samples = allSamples.slice(
    allSamples.findIndex(hasShownTime),
    allSamples.findLastIndex(hasShownTime) + 1,
  );
  const latestSample = samples.at(-1);
  if (!latestSample) return undefined;
  const time = latestSample.time * 1000;
  return {
    heartRateIllustrationDetail: updateHeartRateChart(
      samples,
      heartRateIllustrationDetail,
      batch.isFromCloud,
    ),
    // The watch sends live heart rates at once, and recorded ones later. Don't replace a newer live value by an older
    // one.
    ...(!isOutdated(time, lastTimeHeartRateData.time, batch) && {
      lastTimeHeartRateData: { lastValue: latestSample.heartRate, time },
    }),
  };
};

/** Returns a parser for a card that shows a single value. */
function createValueParser(
  parseRecords: (records: RecordBatch['records']) => TimeValueRecord[],
  stateKey: 'lastBloodOxygenData' | 'lastStressData',
): RecordParser {
  return (batch, state) => {
    const latestRecord = parseRecords(batch.records).findLast((record) => isShownTime(record.time));
    if (!latestRecord) return undefined;
    const time = latestRecord.time * 1000;
    return isOutdated(time, state[stateKey].time, batch)
      ? {}
      : { [stateKey]: { lastValue: latestRecord.value, time } };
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
