import { createHourlySlots } from '../../stats/daySlots';
import { type HomeState, noActivity } from '../homeState';
import { RecordType } from './cardDataTypes';

/** The state of a card that has no records, by record type. */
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

/** Returns the state of all cards without records, so that no value of another watch remains. */
export const getAllEmptyCardStates = (): Partial<HomeState> =>
  Object.assign(
    { trainingLoad: 0 },
    ...[...emptyCardStates.values()].map((createEmptyState) => createEmptyState()),
  );
