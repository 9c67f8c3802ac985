import type { colorSlots } from '../../app/theme/colorSlots';
import type { TranslationKey } from '../../i18n/registers';
import type { SleepStageType, SleepTotal } from '../functionStatistics';

interface SleepStage {
  type: SleepStageType;
  name: TranslationKey;
  color: keyof typeof colorSlots;
  time: keyof SleepTotal;
  ratio: keyof SleepTotal;
}

/** Where the totals of a stage stand, and how it is named and coloured. */
export const sleepStages = [
  {
    type: 1,
    name: 'deep_sleep',
    color: 'deepSleepViewColor',
    time: 'totalDeepSleepTime',
    ratio: 'totalDeepSleepRatio',
  },
  {
    type: 2,
    name: 'light_sleep',
    color: 'lightSleepViewColor',
    time: 'totalLightSleepTime',
    ratio: 'totalLightSleepRatio',
  },
  {
    type: 3,
    name: 'rapid_eye_movements',
    color: 'rapidSleepViewColor',
    time: 'totalRapidEyeMovementTime',
    ratio: 'totalRapidEyeMovementRatio',
  },
  {
    type: 4,
    name: 'sober',
    color: 'soberSleepViewColor',
    time: 'totalWideAwakeTime',
    ratio: 'totalWideAwakeRatio',
  },
] as const satisfies readonly SleepStage[];

/** "23%" as a number. */
export const percentage = (ratio: string) => Number.parseInt(ratio, 10) || 0;
