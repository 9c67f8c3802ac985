import type { FunctionDataRecord, TimeValueRecord } from '../../device/recordTypes';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { Strings } from '../../i18n/lookup';
import type { HomeCardValue, HomeState } from '../homeState';
import { CardFunction } from './cardFunctions';
import { chartHeartRates } from './heartRateChart';

/** Records of one function, from the cloud (newest first) or from the watch (oldest first). */
export interface RecordBatch {
  records: readonly FunctionDataRecord[];
  isServer: boolean;
}

/** What the cards show until then, and how they write a day. */
export interface CardContext {
  state: Pick<HomeState, 'todayCurrentValue' | 'heartRateIllustrationDetail'>;
  /** Of the last seven days, as the cloud last told it. */
  tranloadValue: number;
  dateText(milliseconds: number): string;
}

/** What the records change on the cards. Nothing when they don't tell anything. */
type CardReader = (batch: RecordBatch, context: CardContext) => Partial<HomeState> | undefined;

const protocol = new WatchBleProtocol();

function newest<Item>(items: readonly Item[], { isServer }: RecordBatch): Item | undefined {
  return isServer ? items[0] : items[items.length - 1];
}

const readSteps: CardReader = (batch, { state }) => {
  // After a night away, the watch reports yesterday first.
  const record = newest(batch.records, batch);
  const [steps] = record ? protocol._parseDailyStep([record], batch.isServer) : [];
  if (!steps) return undefined;
  const { exerDuration, standTime } = state.todayCurrentValue;
  return {
    todayCurrentValue: {
      ...state.todayCurrentValue,
      stepValue: steps.stepValue,
      kcalValue: steps.powerValue,
      // Short records lack these.
      exerDuration: steps.exerciseDuration ?? exerDuration,
      standTime: steps.standTime ?? standTime,
    },
  };
};

const readWorkout: CardReader = ({ records, isServer }, { tranloadValue, dateText }) => {
  const workout = protocol._parseSportModelRecord(records, { strings: Strings }, isServer).at(-1);
  if (!workout) return undefined;
  const start = workout.starTimeValue * 1000;
  const exerciseTimeDate = dateText(start);
  // What the cloud told already holds the load of the workouts that it has.
  const newLoad = isServer ? 0 : (workout.trainLoadValue ?? 0);
  return {
    exerciseHistoryData: [
      {
        exerciseTimeDate,
        sportType: workout.sportTypeTagValue,
        exerciseValue: workout.distanceValue ?? 0,
        exerciseSpendTime: workout.durationValue,
        exerciseKcal: workout.powerValue,
        trainLoadValue: tranloadValue + newLoad,
      },
    ],
    lastDateTimeSport: exerciseTimeDate,
    lastTimeStampSport: start,
  };
};

const readHeartRates: CardReader = (batch, { state, dateText }) => {
  const samples = protocol._parseHeartRate(batch.records).flatMap((record) => record.heartRateItemList);
  const last = newest(samples, batch);
  if (!last) return undefined;
  const time = last.time * 1000;
  return {
    lastTimeHeartRateData: { lastValue: last.heartRate, valueDate: dateText(time) },
    lastTimeStampHeart: time,
    heartRateIllustrationDetail: chartHeartRates(samples, state.heartRateIllustrationDetail, batch.isServer),
  };
};

/** For cards that show a single value. */
function valueReader(
  parse: (records: RecordBatch['records']) => TimeValueRecord[],
  change: (card: HomeCardValue, time: number) => Partial<HomeState>,
): CardReader {
  return (batch, { dateText }) => {
    const last = newest(parse(batch.records), batch);
    if (!last?.time) return undefined;
    const time = last.time * 1000;
    return change({ lastValue: last.value, valueDate: dateText(time) }, time);
  };
}

const readBloodOxygen = valueReader(
  (records) => protocol._parseBloodOxygen(records),
  (lastBloodOxygenData, lastTimeStampOxygen) => ({ lastBloodOxygenData, lastTimeStampOxygen }),
);

const readStress = valueReader(
  (records) => protocol._parseStress(records),
  (lastStressData, lastTimeStampStress) => ({ lastStressData, lastTimeStampStress }),
);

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
