import type { themeColors } from '../../app/theme/themeColors';
import type { TranslationKey } from '../../i18n/registers';
import type { SleepStageType, SleepTotal } from '../healthStatisticsTypes';

interface SleepStageInfo {
  type: SleepStageType;
  nameKey: TranslationKey;
  colorKey: keyof typeof themeColors;
  timeKey: keyof SleepTotal;
  ratioKey: keyof SleepTotal;
}

/** Where the totals of a stage stand, and how it is named and coloured. */
export const sleepStages = [
  {
    type: 1,
    nameKey: 'deep_sleep',
    colorKey: 'deepSleepViewColor',
    timeKey: 'totalDeepSleepTime',
    ratioKey: 'totalDeepSleepRatio',
  },
  {
    type: 2,
    nameKey: 'light_sleep',
    colorKey: 'lightSleepViewColor',
    timeKey: 'totalLightSleepTime',
    ratioKey: 'totalLightSleepRatio',
  },
  {
    type: 3,
    nameKey: 'rapid_eye_movements',
    colorKey: 'rapidSleepViewColor',
    timeKey: 'totalRapidEyeMovementTime',
    ratioKey: 'totalRapidEyeMovementRatio',
  },
  {
    type: 4,
    nameKey: 'sober',
    colorKey: 'soberSleepViewColor',
    timeKey: 'totalWideAwakeTime',
    ratioKey: 'totalWideAwakeRatio',
  },
] as const satisfies readonly SleepStageInfo[];

/** "23%" as a number. */
export const parsePercentage = (ratio: string) => Number.parseInt(ratio, 10) || 0;
