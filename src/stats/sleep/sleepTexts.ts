import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { timeLabel } from '../chart/labels';
import type { SleepTotal } from '../functionStatistics';
import { percentage } from './sleepStages';

const dates = DateTimeChangeTool.instance;

/** The cloud's "07时30分" in two texts. */
export function readDuration(duration = ''): { hour: string; min: string } {
  const [, hour = '00', min = '00'] = /^(\d+)时(\d+)分/.exec(duration) ?? [];
  return { hour, min };
}

/** What a period comes down to: its average night where there is one, else its whole sleep. */
export function headlineTime({ totalSleepTime, totalSleepAvg }: SleepTotal, isDay: boolean) {
  if (isDay || !(totalSleepAvg > 0)) return readDuration(totalSleepTime);
  return dates._onChangeTotalMinToHourMin(totalSleepAvg);
}

export function sleepDurationText(duration: string | undefined): string {
  const { hour, min } = readDuration(duration);
  return `${hour}${Strings('unit_hour')}${min}${Strings('minute')}`;
}

/** How long a stage took; without any sleep it says so in its own way. */
export function stageTime(duration: string | undefined, isChinese: boolean): string {
  if (duration === undefined) return isChinese ? '0时0分' : '0H 0Min';
  return isChinese ? duration : sleepDurationText(duration);
}

export interface SleepReference {
  title: TranslationKey;
  range: string;
  value: string;
  /** Missing where there was no sleep to judge. */
  status?: 'normal' | 'flat' | 'high';
}

const ratios = [
  { title: 'deep_sleep_ratio', range: '20%~60%', of: 'totalDeepSleepRatio', atLeast: 20 },
  { title: 'light_sleep_ratio', range: '<55%', of: 'totalLightSleepRatio', below: 55 },
  { title: 'rapid_eye_movement_ratio', range: '10%~30%', of: 'totalRapidEyeMovementRatio', atLeast: 10 },
  { title: 'sober', range: '0%~10%', of: 'totalWideAwakeRatio', below: 11 },
] as const;

const SHORTEST_NIGHT = 6;

/** The night's length and the share of each stage, held against what is usual. */
export function sleepReferences(total: SleepTotal | undefined): SleepReference[] {
  const night = total?.totalNightSleepTime;
  return [
    {
      title: 'sleep_at_night',
      range: Strings('sixToTen_hours'),
      value: night === undefined ? '00:00' : sleepDurationText(night),
      status: night === undefined ? undefined : judgeNight(night),
    },
    ...ratios.map(({ title, range, of, ...limit }) => {
      const value = total?.[of] ?? '0%';
      return { title, range, value, status: total && judge(percentage(value), limit) };
    }),
  ];
}

const judgeNight = (night: string) => (Number(readDuration(night).hour) < SHORTEST_NIGHT ? 'flat' : 'normal');

function judge(
  value: number,
  { atLeast = 0, below = 101 }: { atLeast?: number; below?: number },
): SleepReference['status'] {
  if (value < atLeast) return 'flat';
  return value >= below ? 'high' : 'normal';
}

/** The times of a nap's line on the clock that the user has chosen. */
export const napText = (nap: string) => nap.replace(/\d{2}:\d{2}/g, timeLabel);
