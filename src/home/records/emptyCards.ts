import { hourlySlots } from '../../stats/daySlots';
import { type HomeState, noValues } from '../homeState';
import { CardFunction } from './cardFunctions';

/** A card of which the cloud has no record. */
export const emptyCards: ReadonlyMap<number, () => Partial<HomeState>> = new Map<
  number,
  () => Partial<HomeState>
>([
  [CardFunction.steps, () => ({ todayCurrentValue: noValues })],
  [CardFunction.workout, () => ({ exerciseHistoryData: [] })],
  [CardFunction.heartRate, () => ({ lastTimeHeartRateData: {}, heartRateIllustrationDetail: hourlySlots() })],
  [CardFunction.sleep, () => ({ sleepQualityData: {}, sleepIllustartionDetail: [] })],
  [CardFunction.bloodOxygen, () => ({ lastBloodOxygenData: {} })],
  [CardFunction.stress, () => ({ lastStressData: {} })],
  [CardFunction.vitalityScore, () => ({ lastVitalityScoreData: {} })],
]);

/** No value of another watch may stay. */
export const allCardsEmpty = (): Partial<HomeState> =>
  Object.assign({ trainingLoad: 0 }, ...[...emptyCards.values()].map((empty) => empty()));
