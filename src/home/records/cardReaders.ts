import { reverseBytes } from '../../device/hexadecimal';
import type { FunctionDataRecord, TimeValueRecord } from '../../device/recordTypes';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { Strings } from '../../i18n/lookup';
import { daysBetween, isSameDay, startOfDay } from '../../platform/dates/calendar';
import { type HomeState, noValues } from '../homeState';
import { CardFunction } from './cardFunctions';
import { chartHeartRates } from './heartRateChart';

/** Records of one function, from the cloud (newest first) or from the watch (oldest first). */
export interface RecordBatch {
  records: readonly FunctionDataRecord[];
  isServer: boolean;
}

/** What the records change on the cards, which until then show `state`. Nothing when they don't tell anything. */
type CardReader = (batch: RecordBatch, state: HomeState) => Partial<HomeState> | undefined;

const protocol = new WatchBleProtocol();

function newest<Item>(items: readonly Item[], { isServer }: RecordBatch): Item | undefined {
  return isServer ? items[0] : items[items.length - 1];
}

/** How far a watch's clock may be ahead of the phone's. */
const CLOCK_LEAD = 60_000;

/**
 * A watch may bring later what it measured before: a card keeps what is newer, but not what comes from a clock that was
 * wrong. What the cloud tells always counts.
 */
const isOutdated = (time: number, shown: number | undefined, { isServer }: RecordBatch) =>
  !isServer && shown !== undefined && time < shown && shown <= Date.now() + CLOCK_LEAD;

const startOf = ({ functionData }: FunctionDataRecord) =>
  Number.parseInt(reverseBytes(functionData.slice(0, 8)) ?? '', 16) || 0;

function latest(records: readonly FunctionDataRecord[]): FunctionDataRecord | undefined {
  const starts = records.map(startOf);
  return records[starts.lastIndexOf(starts.reduce((one, other) => Math.max(one, other), 0))];
}

const readSteps: CardReader = (batch, { todayCurrentValue }) => {
  // After a night away, the watch reports yesterday, too.
  const record = batch.isServer ? batch.records[0] : latest(batch.records);
  const [steps] = record ? protocol._parseDailyStep([record], batch.isServer) : [];
  if (!steps) return undefined;
  const time = steps.time * 1000;
  if (isOutdated(time, todayCurrentValue.time, batch)) return {};
  const { exerDuration, standTime } = isSameDay(time, todayCurrentValue.time) ? todayCurrentValue : noValues;
  return {
    todayCurrentValue: {
      ...noValues,
      time,
      stepValue: steps.stepValue,
      kcalValue: steps.powerValue,
      // Short records lack these.
      exerDuration: steps.exerciseDuration ?? exerDuration,
      standTime: steps.standTime ?? standTime,
    },
  };
};

const WEEK = 7;

const parseWorkouts = ({ records, isServer }: RecordBatch) =>
  protocol._parseSportModelRecord(records, { strings: Strings }, isServer);

/** What workouts that the cloud doesn't know yet add to the training load of the week. */
export function newLoadOf(records: readonly FunctionDataRecord[]): number {
  return parseWorkouts({ records, isServer: false })
    .filter(({ starTimeValue }) => daysBetween(startOfDay(starTimeValue * 1000), Date.now()) < WEEK)
    .reduce((sum, { trainLoadValue = 0 }) => sum + trainLoadValue, 0);
}

const readWorkout: CardReader = (batch, { exerciseHistoryData }) => {
  const workouts = parseWorkouts(batch);
  const newest = workouts.reduce<(typeof workouts)[number] | undefined>(
    (last, workout) => (last && last.starTimeValue > workout.starTimeValue ? last : workout),
    undefined,
  );
  if (!newest) return undefined;
  const start = newest.starTimeValue * 1000;
  if (isOutdated(start, exerciseHistoryData[0]?.start, batch)) return {};
  return {
    exerciseHistoryData: [
      {
        start,
        sportType: newest.sportTypeTagValue,
        exerciseValue: newest.distanceValue ?? 0,
        exerciseSpendTime: newest.durationValue,
        exerciseKcal: newest.powerValue,
      },
    ],
  };
};

const readHeartRates: CardReader = (batch, { lastTimeHeartRateData, heartRateIllustrationDetail }) => {
  const samples = protocol._parseHeartRate(batch.records).flatMap((record) => record.heartRateItemList);
  const last = newest(samples, batch);
  if (!last) return undefined;
  const time = last.time * 1000;
  return {
    heartRateIllustrationDetail: chartHeartRates(samples, heartRateIllustrationDetail, batch.isServer),
    // The watch tells the rate of this moment at once, and what it has recorded until then later.
    ...(!isOutdated(time, lastTimeHeartRateData.time, batch) && {
      lastTimeHeartRateData: { lastValue: last.heartRate, time },
    }),
  };
};

/** For cards that show a single value. */
function valueReader(
  parse: (records: RecordBatch['records']) => TimeValueRecord[],
  card: 'lastBloodOxygenData' | 'lastStressData',
): CardReader {
  return (batch, state) => {
    const last = newest(parse(batch.records), batch);
    if (!last?.time) return undefined;
    const time = last.time * 1000;
    return isOutdated(time, state[card].time, batch) ? {} : { [card]: { lastValue: last.value, time } };
  };
}

const readBloodOxygen = valueReader((records) => protocol._parseBloodOxygen(records), 'lastBloodOxygenData');
const readStress = valueReader((records) => protocol._parseStress(records), 'lastStressData');

/** The functions whose records change cards at once; sleep and the activity score take a longer way. */
export const cardReaders: ReadonlyMap<number, CardReader> = new Map([
  [CardFunction.steps, readSteps],
  [CardFunction.workout, readWorkout],
  [CardFunction.heartRate, readHeartRates],
  [CardFunction.bloodOxygen, readBloodOxygen],
  [CardFunction.stress, readStress],
  // No card shows it.
  [CardFunction.bloodPressure, () => ({})],
]);
