import { toNumber } from '../cloud/toNumber';
import type { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { padTwoDigits } from '../platform/dates/calendar';
import { wrappedHour } from '../platform/dates/timeFormats';
import type {
  SleepDayRecord,
  SleepStage,
  SleepStageTimes,
  SleepStageType,
  SleepStatisticData,
} from './functionStatistics';

/** Sleep of a night without a long break, laid out as one row of stages. */
export interface NightBlock {
  /** In minutes of the day, but for the length. */
  total: { totalStartTime: number; totalEndTime: number; totalLength: number };
  data: { type: SleepStageType; timeLength: number }[];
}

export interface SleepDayDetailData {
  /** In time order, and never empty. */
  sleepDetailDataList: NightBlock[];
  /** A line of text for each nap. */
  sporadic_naps_dataList: string[];
}

interface Language {
  strings(key: string): string;
}

type Item = NightBlock['data'][number];

interface OpenBlock {
  start?: number;
  end: number;
  items: Item[];
}

const AWAKE = 4;
const LONG_BREAK = 120;
const LONGEST_NAP = 180;
const NAPS_FROM_HOUR = 8;
const NAPS_UNTIL_HOUR = 20;

export const secondsOf = (sleep: SleepStageTimes): number =>
  toNumber(sleep.deepSleepTime) +
  toNumber(sleep.lightSleepTime) +
  toNumber(sleep.rapidEyeMovementTime) +
  toNumber(sleep.wideAwakeTime);

const stageOf = (stage: SleepStage): SleepStage => ({
  stageStartTime: stage.stageStartTime,
  stageDuration: toNumber(stage.stageDuration),
  stageSleepType: toNumber(stage.stageSleepType) as SleepStageType,
});

/** Those of a day that can be told: the cloud may have left out when one began or ended, or its stages. */
export const sleepsOf = ({ sleep_data = [] }: SleepStatisticData): SleepDayRecord[] =>
  sleep_data
    .filter((sleep) => [sleep.startTime, sleep.endTime].every((time) => typeof time === 'string'))
    .map((sleep) => ({ ...sleep, sleepStages: (sleep.sleepStages ?? []).map(stageOf) }));

function isNap(record: SleepDayRecord, startHour: number): boolean {
  const isByDay = startHour >= NAPS_FROM_HOUR && startHour < NAPS_UNTIL_HOUR;
  return isByDay && Math.floor(secondsOf(record) / 60) <= LONGEST_NAP;
}

/**
 * Divides the sleep of a day into nights and naps. Breaks are counted in minutes of the day: one over midnight
 * is negative and never parts a night.
 */
export function _updateOnedayDetailChart(
  statistics: SleepStatisticData,
  _date: string,
  dateTool: DateTimeChangeTool,
  language: Language,
  _pid?: string,
): SleepDayDetailData {
  const naps: string[] = [];
  let open: OpenBlock = { end: 0, items: [] };
  const blocks = [open];
  let lastEnd: number | undefined;

  for (const record of sleepsOf(statistics)) {
    const from = dateTool._onChangeDateTimeToDateObj(record.startTime);
    const to = dateTool._onChangeDateTimeToDateObj(record.endTime);
    const pause = lastEnd === undefined ? 0 : from.totalMin - lastEnd;
    lastEnd = to.totalMin;

    if (isNap(record, Number(from.date.hourStr))) {
      const length = dateTool._onChangeTotalMinToHourMin(to.totalMin - from.totalMin);
      const times = [from, to].map(({ totalMin }) => timeOfDay(totalMin)).join('-');
      const [hours, minutes] = [language.strings('unit_hour'), language.strings('minute')];
      naps.push(`${times}  ${length.hour}${hours}${length.min}${minutes}`);
      continue;
    }

    if (pause >= LONG_BREAK && open.items.length > 0) {
      open = { end: 0, items: [] };
      blocks.push(open);
    } else if (pause > 1 && pause < LONG_BREAK) {
      open.items.push({ type: AWAKE, timeLength: pause });
    }
    open.start ??= from.totalMin;
    open.end = to.totalMin;
    for (const { stageSleepType, stageDuration } of record.sleepStages) {
      open.items.push({ type: stageSleepType, timeLength: stageDuration });
    }
  }
  return { sleepDetailDataList: blocks.map(closed), sporadic_naps_dataList: naps };
}

/** Written from minutes of the day, since a time may be rounded up to the next hour. */
export const timeOfDay = (minutes: number) =>
  `${wrappedHour(Math.floor(minutes / 60))}:${padTwoDigits(minutes % 60)}`;

function closed({ start = 0, end, items }: OpenBlock): NightBlock {
  const totalLength = items.reduce((sum, { timeLength }) => sum + timeLength, 0);
  return { total: { totalStartTime: start, totalEndTime: end, totalLength }, data: items };
}
