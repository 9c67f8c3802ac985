import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { formatClockTime } from '../chart/chartLabels';
import type { SleepTotal } from '../healthStatisticsTypes';
import { isChinese } from '../period/periods';
import { parsePercentage } from './sleepStages';

const dateTool = DateTimeChangeTool.instance;

/** Splits a duration from the cloud, such as "07时30分", into hours and minutes. */
export function parseDuration(duration = ''): { hour: string; min: string } {
  const [, hour = '00', min = '00'] = /^(\d+)时(\d+)分/.exec(duration) ?? [];
  return { hour, min };
}

/**
 * Returns the average sleep per day for a longer period. Returns the total for a single day, or if there is no average.
 */
export function getHeadlineDuration({ totalSleepTime, totalSleepAvg }: SleepTotal, isSingleDay: boolean) {
  if (isSingleDay || !(totalSleepAvg > 0)) return parseDuration(totalSleepTime);
  return dateTool._onChangeTotalMinToHourMin(totalSleepAvg);
}

export function formatSleepDuration(duration: string | undefined): string {
  const { hour, min } = parseDuration(duration);
  return `${hour}${Strings('unit_hour')}${min}${Strings('minute')}`;
}

/** Formats the duration of a sleep stage. In Chinese, this is the text from the cloud. */
export function formatStageDuration(duration: string | undefined, languageId: string): string {
  if (!isChinese({ languageId })) return formatSleepDuration(duration);
  const text = duration ?? '0时0分';
  // The cloud sends simplified characters.
  return languageId === 'zh-HK' ? text.replace('时', '時') : text;
}

export interface SleepReference {
  titleKey: TranslationKey;
  range: string;
  value: string;
  /** Undefined if there was no sleep. */
  status?: 'normal' | 'flat' | 'high';
}

const ratioReferences = [
  { titleKey: 'deep_sleep_ratio', range: '20%~60%', ratioKey: 'totalDeepSleepRatio', atLeast: 20 },
  { titleKey: 'light_sleep_ratio', range: '<55%', ratioKey: 'totalLightSleepRatio', below: 55 },
  {
    titleKey: 'rapid_eye_movement_ratio',
    range: '10%~30%',
    ratioKey: 'totalRapidEyeMovementRatio',
    atLeast: 10,
  },
  { titleKey: 'sober', range: '0%~10%', ratioKey: 'totalWideAwakeRatio', below: 11 },
] as const;

const MIN_NIGHT_HOURS = 6;

/**
 * Returns the duration of the night's sleep and the ratios of the sleep stages, each with its normal range and a
 * rating.
 */
export function getSleepReferences(total: SleepTotal | undefined): SleepReference[] {
  const nightDuration = total?.totalNightSleepTime;
  return [
    {
      titleKey: 'sleep_at_night',
      range: Strings('sixToTen_hours'),
      value: nightDuration === undefined ? '00:00' : formatSleepDuration(nightDuration),
      status: nightDuration === undefined ? undefined : rateNightDuration(nightDuration),
    },
    ...ratioReferences.map(({ titleKey, range, ratioKey, ...limits }) => {
      const value = total?.[ratioKey] ?? '0%';
      return { titleKey, range, value, status: total && rateRatio(parsePercentage(value), limits) };
    }),
  ];
}

const rateNightDuration = (duration: string) =>
  Number(parseDuration(duration).hour) < MIN_NIGHT_HOURS ? 'flat' : 'normal';

function rateRatio(
  value: number,
  { atLeast = 0, below = 101 }: { atLeast?: number; below?: number },
): SleepReference['status'] {
  if (value < atLeast) return 'flat';
  return value >= below ? 'high' : 'normal';
}

/** Converts the times in the description of a nap to the 12-hour or 24-hour format that the user has selected. */
export const formatNap = (nap: string) => nap.replace(/\d{2}:\d{2}/g, formatClockTime);
