import { createHourlySlots } from '../../stats/daySlots';
import { type HomeState, noActivity } from '../homeState';
import { RecordType } from './cardDataTypes';

/** Functions that create the state of a card without records, by record type. */
export const emptyStateCreators: ReadonlyMap<number, () => Partial<HomeState>> = new Map<
  number,
  () => Partial<HomeState>
>([
  [RecordType.steps, () => ({ todayCurrentValue: noActivity })],
  [RecordType.workout, () => ({ exerciseHistoryData: [] })],
  [
    RecordType.heartRate,
    () => ({ lastTimeHeartRateData: {}, heartRateIllustrationDetail: createHourlySlots() }),
  ],
  [RecordType.sleep, () => ({ sleepQualityData: {}, sleepIllustartionDetail: [] })],
  [RecordType.bloodOxygen, () => ({ lastBloodOxygenData: {} })],
  [RecordType.stress, () => ({ lastStressData: {} })],
  [RecordType.vitalityScore, () => ({ lastVitalityScoreData: {} })],
]);

/** Returns the cards' state without any records, so that no value of the previous watch remains. */
export const createStateWithEmptyCards = (): Partial<HomeState> =>
  Object.assign(
    { trainingLoad: 0 },
    ...[...emptyStateCreators.values()].map((createEmptyState) => createEmptyState()),
  );
