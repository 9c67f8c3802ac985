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

/** A watch may bring later what it measured before: a card keeps what is newer. What the cloud tells always counts. */
const isOutdated = (time: number, shown: number | undefined, { isServer }: RecordBatch) =>
  !isServer && shown !== undefined && time < shown;

const readSteps: CardReader = (batch, { todayCurrentValue }) => {
  // After a night away, the watch reports yesterday first.
  const record = newest(batch.records, batch);
  const [steps] = record ? protocol._parseDailyStep([record], batch.isServer) : [];
  if (!steps) return undefined;
  const time = steps.time * 1000;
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

const readWorkout: CardReader = (batch, { exerciseHistoryData, trainingLoad }) => {
  const workouts = protocol._parseSportModelRecord(batch.records, { strings: Strings }, batch.isServer);
  const newest = workouts.reduce<(typeof workouts)[number] | undefined>(
    (last, workout) => (last && last.starTimeValue > workout.starTimeValue ? last : workout),
    undefined,
  );
  if (!newest) return undefined;
  // What the cloud has told holds the load of the workouts that it has.
  const isNewLoad = (start: number) =>
    !batch.isServer && daysBetween(startOfDay(start * 1000), Date.now()) < WEEK;
  const newLoad = workouts
    .filter(({ starTimeValue }) => isNewLoad(starTimeValue))
    .reduce((sum, { trainLoadValue = 0 }) => sum + trainLoadValue, 0);
  const start = newest.starTimeValue * 1000;
  return {
    trainingLoad: trainingLoad + newLoad,
    ...(!isOutdated(start, exerciseHistoryData[0]?.start, batch) && {
      exerciseHistoryData: [
        {
          start,
          sportType: newest.sportTypeTagValue,
          exerciseValue: newest.distanceValue ?? 0,
          exerciseSpendTime: newest.durationValue,
          exerciseKcal: newest.powerValue,
        },
      ],
    }),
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
