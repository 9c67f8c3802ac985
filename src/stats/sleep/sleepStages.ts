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

/** The name and the colour of each sleep stage, and the fields that have its totals. */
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

/** Converts a text such as "23%" to a number. */
export const parsePercentage = (ratio: string) => Number.parseInt(ratio, 10) || 0;
