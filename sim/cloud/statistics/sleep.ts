import { padTwoDigits } from '../../../src/platform/dates/calendar';
import { SleepStage } from '../../watch/records';
import { WatchFunction } from '../functions';
import type { LocalTime } from '../localTime';
import { readSleep, type Sleep } from './decode';
import { type Part, type Period, sumOf } from './period';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
/** Nights may begin before the first day of a period, and are told by the record that follows. */
export const SLEEP_MARGIN = 24 * HOUR;

interface DatedSleep extends Sleep {
  date: string;
  isNap: boolean;
}

function minutesIn(sleeps: readonly Sleep[], type?: number): number {
  return sumOf(sleeps, ({ stages }) =>
    sumOf(stages, (stage) => (type === undefined || stage.type === type ? stage.minutes : 0)),
  );
}

/** Short sleep by day. */
function isNap(sleep: Sleep, localTime: LocalTime): boolean {
  const hour = Number(localTime.text(sleep.start).slice(11, 13));
  return hour >= 8 && hour < 20 && minutesIn([sleep]) <= 180;
}

/** A sleep over midnight belongs to the day that holds the longer part of it. */
function dateOf({ start, end }: Sleep, localTime: LocalTime): string {
  const midnight = localTime.midnight(localTime.date(end));
  return localTime.date(end - midnight > midnight - start ? end : start);
}

/** Gives every sleep its day. Pieces of one night, less than two hours apart, share the day of the last. */
function dated(records: readonly { data: string }[], localTime: LocalTime): DatedSleep[] {
  const result: DatedSleep[] = [];
  let following: DatedSleep | undefined;
  for (const { data } of [...records].reverse()) {
    const sleep = readSleep(data);
    const nap = isNap(sleep, localTime);
    const isSameNight = !nap && following && following.start - sleep.end < 2 * HOUR;
    const date = isSameNight && following ? following.date : dateOf(sleep, localTime);
    const one = { ...sleep, date, isNap: nap };
    if (!nap) following = one;
    result.unshift(one);
  }
  return result;
}

function duration(minutes: number): string {
  return `${padTwoDigits(Math.floor(minutes / 60))}时${padTwoDigits(minutes % 60)}分`;
}

function times(sleeps: readonly Sleep[], days: number) {
  const seconds = (type: number) => Math.round((minutesIn(sleeps, type) * 60) / Math.max(days, 1));
  return {
    deepSleepTime: seconds(SleepStage.deep),
    lightSleepTime: seconds(SleepStage.light),
    rapidEyeMovementTime: seconds(SleepStage.rem),
    wideAwakeTime: seconds(SleepStage.awake),
  };
}

function countDays(sleeps: readonly DatedSleep[]): number {
  return new Set(sleeps.map(({ date }) => date)).size;
}

/** Of a day everything; of a longer period what a day with sleep came to. */
function totals(sleeps: readonly DatedSleep[]) {
  const days = countDays(sleeps);
  const all = minutesIn(sleeps);
  const daily = (minutes: number) => Math.round(minutes / days);
  const stage = (type: number) => duration(daily(minutesIn(sleeps, type)));
  const ratio = (type: number) => `${Math.round((minutesIn(sleeps, type) / Math.max(all, 1)) * 100)}%`;
  return {
    totalSleepTime: duration(daily(all)),
    totalNightSleepTime: duration(daily(minutesIn(sleeps.filter((sleep) => !sleep.isNap)))),
    totalDeepSleepTime: stage(SleepStage.deep),
    totalLightSleepTime: stage(SleepStage.light),
    totalRapidEyeMovementTime: stage(SleepStage.rem),
    totalWideAwakeTime: stage(SleepStage.awake),
    totalDeepSleepRatio: ratio(SleepStage.deep),
    totalLightSleepRatio: ratio(SleepStage.light),
    totalRapidEyeMovementRatio: ratio(SleepStage.rem),
    totalWideAwakeRatio: ratio(SleepStage.awake),
    totalSleepAvg: daily(all),
  };
}

function entryOfPart({ index }: Part, sleeps: readonly DatedSleep[]) {
  const days = countDays(sleeps);
  const naps = sleeps.filter((sleep) => sleep.isNap);
  return {
    index,
    ...times(
      sleeps.filter((sleep) => !sleep.isNap),
      days,
    ),
    smallSleepTime: Math.round(minutesIn(naps) / Math.max(days, 1)),
  };
}

function entryOfRecord(sleep: Sleep, localTime: LocalTime) {
  return {
    startTime: localTime.text(sleep.start),
    endTime: localTime.text(sleep.end),
    ...times([sleep], 1),
    sleepStages: sleep.stages.map(({ start, minutes, type }) => ({
      stageStartTime: localTime.text(start),
      stageDuration: minutes,
      stageSleepType: type,
    })),
  };
}

export function sleepStatistics(
  records: readonly { data: string }[],
  { parts, from, to }: Period,
  localTime: LocalTime,
) {
  const [first, last] = [localTime.date(from), localTime.date(to - 1)];
  const sleeps = dated(records, localTime).filter(({ date }) => date >= first && date <= last);
  if (sleeps.length === 0) return { functionId: WatchFunction.sleep, sleep_data: [] };

  const inPart = (part: Part) =>
    sleeps.filter(({ date }) => date >= part.date && date <= localTime.date(part.to - 1));
  return {
    functionId: WatchFunction.sleep,
    total: totals(sleeps),
    sleep_data:
      parts.length === 1
        ? sleeps.map((sleep) => entryOfRecord(sleep, localTime))
        : parts.map((part) => entryOfPart(part, inPart(part))),
  };
}
