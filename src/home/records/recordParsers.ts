import { reverseBytes } from '../../device/hexadecimal';
import type { FunctionDataRecord, TimeValueRecord } from '../../device/recordTypes';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { Strings } from '../../i18n/lookup';
import { getDaysBetween, isSameDay, startOfDay } from '../../platform/dates/calendar';
import { type HomeState, noActivity } from '../homeState';
import { RecordType } from './cardDataTypes';
import { updateHeartRateChart } from './heartRateChart';

/** Records of one function, from the cloud (newest first) or from the watch (oldest first). */
export interface RecordBatch {
  records: readonly FunctionDataRecord[];
  isFromCloud: boolean;
}

/** What the records change on the cards, which until then show `state`. Nothing when they don't tell anything. */
type RecordParser = (batch: RecordBatch, state: HomeState) => Partial<HomeState> | undefined;

const protocol = new WatchBleProtocol();

function getLatest<Item>(items: readonly Item[], { isFromCloud }: RecordBatch): Item | undefined {
  return isFromCloud ? items[0] : items[items.length - 1];
}

/** How far a watch's clock may be ahead of the phone's. */
const MAX_CLOCK_LEAD_MS = 60_000;

/**
 * A watch may bring later what it measured before: a card keeps what is newer, but not what comes from a clock that was
 * wrong. What the cloud tells always counts.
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
  // After a night away, the watch reports yesterday, too.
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
      // Short records lack these.
      exerDuration: latestSteps.exerciseDuration ?? exerDuration,
      standTime: latestSteps.standTime ?? standTime,
    },
  };
};

const DAYS_PER_WEEK = 7;

const parseWorkouts = ({ records, isFromCloud }: RecordBatch) =>
  protocol._parseSportModelRecord(records, { strings: Strings }, isFromCloud);

/** What workouts that the cloud doesn't know yet add to the training load of the week. */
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
  const latestSample = getLatest(samples, batch);
  if (!latestSample) return undefined;
  const time = latestSample.time * 1000;
  return {
    heartRateIllustrationDetail: updateHeartRateChart(
      samples,
      heartRateIllustrationDetail,
      batch.isFromCloud,
    ),
    // The watch tells the rate of this moment at once, and what it has recorded until then later.
    ...(!isOutdated(time, lastTimeHeartRateData.time, batch) && {
      lastTimeHeartRateData: { lastValue: latestSample.heartRate, time },
    }),
  };
};

/** For cards that show a single value. */
function createValueParser(
  parse: (records: RecordBatch['records']) => TimeValueRecord[],
  stateKey: 'lastBloodOxygenData' | 'lastStressData',
): RecordParser {
  return (batch, state) => {
    const latestRecord = getLatest(parse(batch.records), batch);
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

/** The functions whose records change cards at once; sleep and the activity score take a longer way. */
export const recordParsers: ReadonlyMap<number, RecordParser> = new Map([
  [RecordType.steps, parseSteps],
  [RecordType.workout, parseLatestWorkout],
  [RecordType.heartRate, parseHeartRates],
  [RecordType.bloodOxygen, parseBloodOxygen],
  [RecordType.stress, parseStress],
  // No card shows it.
  [RecordType.bloodPressure, () => ({})],
]);
