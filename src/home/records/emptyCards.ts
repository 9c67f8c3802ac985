import { hourlySlots } from '../../stats/daySlots';
import { type HomeState, noValues } from '../homeState';
import { CardFunction } from './cardFunctions';

/** A card of which the cloud has no record, so that no value of another watch stays on it. */
export const emptyCards: ReadonlyMap<number, () => Partial<HomeState>> = new Map<
  number,
  () => Partial<HomeState>
>([
  [CardFunction.steps, () => ({ todayCurrentValue: noValues })],
  [
    CardFunction.workout,
    () => ({ exerciseHistoryData: [], lastDateTimeSport: '', lastTimeStampSport: undefined }),
  ],
  [
    CardFunction.heartRate,
    () => ({
      lastTimeHeartRateData: {},
      lastTimeStampHeart: undefined,
      heartRateIllustrationDetail: hourlySlots(),
    }),
  ],
  [
    CardFunction.sleep,
    () => ({ sleepQualityData: {}, lastTimeStampSleep: undefined, sleepIllustartionDetail: [] }),
  ],
  [CardFunction.bloodOxygen, () => ({ lastBloodOxygenData: {}, lastTimeStampOxygen: undefined })],
  [CardFunction.stress, () => ({ lastStressData: {}, lastTimeStampStress: undefined })],
  [CardFunction.vitalityScore, () => ({ lastVitalityScoreData: {}, lastTimeStampVitality: undefined })],
]);
