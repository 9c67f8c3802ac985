import { reverseBytes } from '../../device/hexadecimal';
import type { FunctionDataRecord, TimeValueRecord } from '../../device/recordTypes';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { Strings } from '../../i18n/lookup';
import { getDaysBetween, isSameDay, startOfDay } from '../../platform/dates/calendar';
import { type HomeState, noActivity } from '../homeState';
import { RecordType } from './cardDataTypes';
import { updateHeartRateChart } from './heartRateChart';

/** Records of one type. Those from the cloud start with the newest, those from the watch with the oldest. */
export interface RecordBatch {
  records: readonly FunctionDataRecord[];
  isFromCloud: boolean;
}

/** Returns what the records change in the cards' current state. Returns undefined if the records contain no values. */
type RecordParser = (batch: RecordBatch, state: HomeState) => Partial<HomeState> | undefined;

const protocol = new WatchBleProtocol();

function getLatestItem<Item>(items: readonly Item[], { isFromCloud }: RecordBatch): Item | undefined {
  return isFromCloud ? items[0] : items[items.length - 1];
}

/** How far a watch's clock can be ahead of the phone's, in milliseconds. */
const MAX_CLOCK_LEAD_MS = 60_000;

/**
 * Whether a record is older than the value on the card. This happens because watches may send older records later. If
 * the card's value is from the future, the watch's clock was wrong, and the record replaces it. Records from the cloud
 * always replace it.
 */
const isOutdated = (time: number, shownTime: number | undefined, { isFromCloud }: RecordBatch) =>
  !isFromCloud && shownTime !== undefined && time < shownTime && shownTime <= Date.now() + MAX_CLOCK_LEAD_MS;

const getStartSeconds = ({ functionData }: FunctionDataRecord) =>
  Number.parseInt(reverseBytes(functionData.slice(0, 8)) ?? '', 16) || 0;

function findLatestRecord(records: readonly FunctionDataRecord[]): FunctionDataRecord | undefined {
  const startTimes = records.map(getStartSeconds);
  return records[
    startTimes.lastIndexOf(startTimes.reduce((latest, startTime) => Math.max(latest, startTime), 0))
  ];
}

const parseSteps: RecordParser = (batch, { todayCurrentValue }) => {
  // After a night without a connection, the watch also sends yesterday's steps.
  const record = batch.isFromCloud ? batch.records[0] : findLatestRecord(batch.records);
  const [latestSteps] = record ? protocol._parseDailyStep([record], batch.isFromCloud) : [];
  if (!latestSteps) return undefined;
  const time = latestSteps.time * 1000;
  if (isOutdated(time, todayCurrentValue.time, batch)) return {};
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

const parseWorkouts = ({ records, isFromCloud }: RecordBatch) =>
  protocol._parseSportModelRecord(records, { strings: Strings }, isFromCloud);

/** Returns the training load of the last seven days from workouts that the cloud doesn't have yet. */
export function sumTrainingLoad(records: readonly FunctionDataRecord[]): number {
  return parseWorkouts({ records, isFromCloud: false })
    .filter(
      ({ starTimeValue }) => getDaysBetween(startOfDay(starTimeValue * 1000), Date.now()) < DAYS_PER_WEEK,
    )
    .reduce((sum, { trainLoadValue = 0 }) => sum + trainLoadValue, 0);
}

const parseLatestWorkout: RecordParser = (batch, { exerciseHistoryData }) => {
  const workouts = parseWorkouts(batch);
  const latestWorkout = workouts.reduce<(typeof workouts)[number] | undefined>(
    (latest, workout) => (latest && latest.starTimeValue > workout.starTimeValue ? latest : workout),
    undefined,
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
  const samples = protocol._parseHeartRate(batch.records).flatMap((record) => record.heartRateItemList);
  const latestSample = getLatestItem(samples, batch);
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
    const latestRecord = getLatestItem(parseRecords(batch.records), batch);
    if (!latestRecord?.time) return undefined;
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
