import { createHourlySlots } from '../../stats/daySlots';
import { type HomeState, noActivity } from '../homeState';
import { RecordType } from './cardDataTypes';

/** A card of which the cloud has no record. */
export const emptyCardStates: ReadonlyMap<number, () => Partial<HomeState>> = new Map<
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

/** No value of another watch may stay. */
export const getAllEmptyCardStates = (): Partial<HomeState> =>
  Object.assign(
    { trainingLoad: 0 },
    ...[...emptyCardStates.values()].map((createEmptyState) => createEmptyState()),
  );
