import { toNumber } from '../cloud/toNumber';
import type { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { padTwoDigits } from '../platform/dates/calendar';
import { formatWrappedHour } from '../platform/dates/timeFormats';
import type {
  SleepDayRecord,
  SleepStage,
  SleepStageTimes,
  SleepStageType,
  SleepStatisticData,
} from './healthStatisticsTypes';

/** A part of the night's sleep without a long break, as a sequence of sleep stages. */
export interface SleepBlock {
  /** Start and end are minutes since midnight. The length is in minutes. */
  total: { totalStartTime: number; totalEndTime: number; totalLength: number };
  data: { type: SleepStageType; timeLength: number }[];
}

export interface SleepDayDetailData {
  /** Parts of the night in time order. There is at least one, which may be empty. */
  sleepDetailDataList: SleepBlock[];
  /** A line such as "13:05-14:20  01h15min" for each nap. */
  sporadic_naps_dataList: string[];
}

interface Language {
  strings(key: string): string;
}

type StageItem = SleepBlock['data'][number];

interface OpenBlock {
  start?: number;
  end: number;
  items: StageItem[];
}

const AWAKE_STAGE = 4;
const LONG_BREAK_MINUTES = 120;
const MAX_NAP_MINUTES = 180;
const FIRST_NAP_HOUR = 8;
const NAP_END_HOUR = 20;

export const getSleepSeconds = (sleep: SleepStageTimes): number =>
  toNumber(sleep.deepSleepTime) +
  toNumber(sleep.lightSleepTime) +
  toNumber(sleep.rapidEyeMovementTime) +
  toNumber(sleep.wideAwakeTime);

const parseStage = (stage: SleepStage): SleepStage => ({
  stageStartTime: stage.stageStartTime,
  stageDuration: toNumber(stage.stageDuration),
  stageSleepType: toNumber(stage.stageSleepType) as SleepStageType,
});

/** Returns the sleep records that have a start and an end. The cloud may have left these out, or the stages. */
export const getValidSleepRecords = ({ sleep_data = [] }: SleepStatisticData): SleepDayRecord[] =>
  sleep_data
    .filter((sleep) => [sleep.startTime, sleep.endTime].every((time) => typeof time === 'string'))
    .map((sleep) => ({ ...sleep, sleepStages: (sleep.sleepStages ?? []).map(parseStage) }));

function isNap(record: SleepDayRecord, startHour: number): boolean {
  const isDaytime = startHour >= FIRST_NAP_HOUR && startHour < NAP_END_HOUR;
  return isDaytime && Math.floor(getSleepSeconds(record) / 60) <= MAX_NAP_MINUTES;
}

/**
 * Splits the sleep of a day into parts of the night and naps. A new part starts after a break of two hours.
 *
 * Breaks are calculated from minutes since midnight. Over midnight, the result is negative, so the sleep before and
 * after it stays in one part.
 */
export function _updateOnedayDetailChart(
  statistics: SleepStatisticData,
  _date: string,
  dateTool: DateTimeChangeTool,
  language: Language,
  _pid?: string,
): SleepDayDetailData {
  const napLines: string[] = [];
  let openBlock: OpenBlock = { end: 0, items: [] };
  const blocks = [openBlock];
  let lastEndMinutes: number | undefined;

  for (const record of getValidSleepRecords(statistics)) {
    const start = dateTool._onChangeDateTimeToDateObj(record.startTime);
    const end = dateTool._onChangeDateTimeToDateObj(record.endTime);
    const breakMinutes = lastEndMinutes === undefined ? 0 : start.totalMin - lastEndMinutes;
    lastEndMinutes = end.totalMin;

    if (isNap(record, Number(start.date.hourStr))) {
      napLines.push(formatNapLine(start.totalMin, end.totalMin, dateTool, language));
      continue;
    }

    if (breakMinutes >= LONG_BREAK_MINUTES && openBlock.items.length > 0) {
      openBlock = { end: 0, items: [] };
      blocks.push(openBlock);
    } else if (breakMinutes > 1 && breakMinutes < LONG_BREAK_MINUTES) {
      openBlock.items.push({ type: AWAKE_STAGE, timeLength: breakMinutes });
    }
    openBlock.start ??= start.totalMin;
    openBlock.end = end.totalMin;
    for (const { stageSleepType, stageDuration } of record.sleepStages) {
      openBlock.items.push({ type: stageSleepType, timeLength: stageDuration });
    }
  }
  return { sleepDetailDataList: blocks.map(closeBlock), sporadic_naps_dataList: napLines };
}

/** Formats the times and the duration of a nap, such as "13:05-14:20  01h15min". */
function formatNapLine(
  startMinutes: number,
  endMinutes: number,
  dateTool: DateTimeChangeTool,
  language: Language,
): string {
  const timeRange = `${formatMinuteOfDay(startMinutes)}-${formatMinuteOfDay(endMinutes)}`;
  const { hour, min } = dateTool._onChangeTotalMinToHourMin(endMinutes - startMinutes);
  return `${timeRange}  ${hour}${language.strings('unit_hour')}${min}${language.strings('minute')}`;
}

/**
 * Formats minutes since midnight as "HH:mm". Takes a number instead of a date, because rounding may have moved the time
 * to the next hour.
 */
export const formatMinuteOfDay = (minutes: number) =>
  `${formatWrappedHour(Math.floor(minutes / 60))}:${padTwoDigits(minutes % 60)}`;

function closeBlock({ start = 0, end, items }: OpenBlock): SleepBlock {
  const totalLength = items.reduce((sum, { timeLength }) => sum + timeLength, 0);
  return { total: { totalStartTime: start, totalEndTime: end, totalLength }, data: items };
}
