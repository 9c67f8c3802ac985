import { padTwoDigits } from '../../../src/platform/dates/calendar';
import { SleepStage } from '../../watch/encodeRecords';
import type { LocalTimeConverter } from '../localTime';
import { RecordType } from '../recordTypes';
import { decodeSleep, type SleepRecord } from './decodeRecords';
import { type Period, type PeriodPart, sumBy } from './period';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
/**
 * Sleep records from this long before and after a period have to be loaded, too. A night may start the day before, and
 * its date may depend on the next record.
 */
export const SLEEP_MARGIN_MS = 24 * HOUR_MS;

interface DatedSleep extends SleepRecord {
  date: string;
  isNap: boolean;
}

function countMinutes(sleeps: readonly SleepRecord[], stageType?: number): number {
  return sumBy(sleeps, ({ stages }) =>
    sumBy(stages, (stage) => (stageType === undefined || stage.type === stageType ? stage.minutes : 0)),
  );
}

/** Whether a sleep is a nap: a short one during the day. */
function isNap(sleep: SleepRecord, timeConverter: LocalTimeConverter): boolean {
  const hour = Number(timeConverter.format(sleep.start).slice(11, 13));
  return hour >= 8 && hour < 20 && countMinutes([sleep]) <= 180;
}

/** Returns the day that a sleep belongs to. If it goes over midnight, this is the day with the longer part. */
function getSleepDate({ start, end }: SleepRecord, timeConverter: LocalTimeConverter): string {
  const midnight = timeConverter.getMidnight(timeConverter.formatDate(end));
  return timeConverter.formatDate(end - midnight > midnight - start ? end : start);
}

/**
 * Assigns each sleep to a day. Parts of one night, which are less than two hours apart, get the same day as the last
 * part.
 */
function createDatedSleeps(
  records: readonly { data: string }[],
  timeConverter: LocalTimeConverter,
): DatedSleep[] {
  const result: DatedSleep[] = [];
  // The loop starts with the last night, which has no next one.
  let nextNightSleep = { start: Number.POSITIVE_INFINITY, date: '' };
  for (const { data } of [...records].reverse()) {
    const sleep = decodeSleep(data);
    const isNapping = isNap(sleep, timeConverter);
    const isSameNight = !isNapping && nextNightSleep.start - sleep.end < 2 * HOUR_MS;
    const date = isSameNight ? nextNightSleep.date : getSleepDate(sleep, timeConverter);
    const datedSleep = { ...sleep, date, isNap: isNapping };
    if (!isNapping) nextNightSleep = datedSleep;
    result.unshift(datedSleep);
  }
  return result;
}

function formatDuration(minutes: number): string {
  return `${padTwoDigits(Math.floor(minutes / 60))}时${padTwoDigits(minutes % 60)}分`;
}

function getStageTimes(sleeps: readonly SleepRecord[], dayCount: number) {
  const getSecondsPerDay = (type: number) =>
    Math.round((countMinutes(sleeps, type) * 60) / Math.max(dayCount, 1));
  return {
    deepSleepTime: getSecondsPerDay(SleepStage.deep),
    lightSleepTime: getSecondsPerDay(SleepStage.light),
    rapidEyeMovementTime: getSecondsPerDay(SleepStage.rem),
    wideAwakeTime: getSecondsPerDay(SleepStage.awake),
  };
}

function countDays(sleeps: readonly DatedSleep[]): number {
  return new Set(sleeps.map(({ date }) => date)).size;
}

/** Returns the totals of one day, or the averages per day with sleep of a longer period. */
function calculateTotals(sleeps: readonly DatedSleep[]) {
  const dayCount = countDays(sleeps);
  const totalMinutes = countMinutes(sleeps);
  const getDailyAverage = (minutes: number) => Math.round(minutes / dayCount);
  const formatStageTime = (type: number) => formatDuration(getDailyAverage(countMinutes(sleeps, type)));
  const formatStageRatio = (type: number) =>
    `${Math.round((countMinutes(sleeps, type) / Math.max(totalMinutes, 1)) * 100)}%`;
  return {
    totalSleepTime: formatDuration(getDailyAverage(totalMinutes)),
    totalNightSleepTime: formatDuration(
      getDailyAverage(countMinutes(sleeps.filter((sleep) => !sleep.isNap))),
    ),
    totalDeepSleepTime: formatStageTime(SleepStage.deep),
    totalLightSleepTime: formatStageTime(SleepStage.light),
    totalRapidEyeMovementTime: formatStageTime(SleepStage.rem),
    totalWideAwakeTime: formatStageTime(SleepStage.awake),
    totalDeepSleepRatio: formatStageRatio(SleepStage.deep),
    totalLightSleepRatio: formatStageRatio(SleepStage.light),
    totalRapidEyeMovementRatio: formatStageRatio(SleepStage.rem),
    totalWideAwakeRatio: formatStageRatio(SleepStage.awake),
    totalSleepAvg: getDailyAverage(totalMinutes),
  };
}

function createPartEntry({ index }: PeriodPart, sleeps: readonly DatedSleep[]) {
  const dayCount = countDays(sleeps);
  const naps = sleeps.filter((sleep) => sleep.isNap);
  return {
    index,
    ...getStageTimes(
      sleeps.filter((sleep) => !sleep.isNap),
      dayCount,
    ),
    smallSleepTime: Math.round(countMinutes(naps) / Math.max(dayCount, 1)),
  };
}

function createSleepEntry(sleep: SleepRecord, timeConverter: LocalTimeConverter) {
  return {
    startTime: timeConverter.format(sleep.start),
    endTime: timeConverter.format(sleep.end),
    ...getStageTimes([sleep], 1),
    sleepStages: sleep.stages.map(({ start, minutes, type }) => ({
      stageStartTime: timeConverter.format(start),
      stageDuration: minutes,
      stageSleepType: type,
    })),
  };
}

export function calculateSleepStatistics(
  records: readonly { data: string }[],
  { parts, from, to }: Period,
  timeConverter: LocalTimeConverter,
) {
  const [firstDate, lastDate] = [timeConverter.formatDate(from), timeConverter.formatDate(to - 1)];
  const sleeps = createDatedSleeps(records, timeConverter).filter(
    ({ date }) => date >= firstDate && date <= lastDate,
  );
  if (sleeps.length === 0) return { functionId: RecordType.sleep, sleep_data: [] };

  const getSleepsInPart = (part: PeriodPart) =>
    sleeps.filter(({ date }) => date >= part.date && date <= timeConverter.formatDate(part.to - 1));
  return {
    functionId: RecordType.sleep,
    total: calculateTotals(sleeps),
    sleep_data:
      parts.length === 1
        ? sleeps.map((sleep) => createSleepEntry(sleep, timeConverter))
        : parts.map((part) => createPartEntry(part, getSleepsInPart(part))),
  };
}
