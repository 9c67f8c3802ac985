/*
 * Checks that the statistics figures agree with values parsed directly from the same watch
 * records. Simulated records take two paths: `protocol` decodes them, and the simulated cloud
 * summarizes them before the page functions turn the result into figures. Both must meet for a
 * day, a month and seven days around the clock change. The time zone is set before any date is
 * created and restored at the end, because days are cut at local midnight.
 */
import { LocalTime } from '../../sim/cloud/localTime';
import { activityStatistics, loadStatistics, scoreStatistics } from '../../sim/cloud/statistics/daily';
import { daysBetween, periodAround } from '../../sim/cloud/statistics/period';
import { sampleStatistics } from '../../sim/cloud/statistics/samples';
import { sleepStatistics } from '../../sim/cloud/statistics/sleep';
import type { StoredRecord } from '../../sim/cloud/store/records';
import { createRecordsBetween } from '../../sim/watch/life/records';
import { SportFunctionType } from '../device/enumerations';
import type { FunctionDataRecord } from '../device/recordTypes';
import { WatchBleProtocol } from '../device/WatchBleProtocol';
import { addDays, endOfDay, formatDate, isSameDay } from '../platform/dates/calendar';
import { defaultTimeZone, setTimeZone } from '../platform/testing';
import type { SleepDayRecord, SleepPeriodEntry, SleepStatisticData } from './functionStatistics';
import { dayActivity } from './goals/activity';
import { heartRateFigures } from './heartRate/heartRateFigures';
import { sampledFigures } from './sampledFigures';
import { scoreFigures } from './score/scoreFigures';
import { nightOf } from './sleep/nightOf';
import { sleepFigures } from './sleep/sleepFigures';
import { headlineTime } from './sleep/sleepTexts';

/**
 * What the pages show of a watch's records, beside what the app itself reads from them for its cards. On the last Sunday
 * of March 2026 the clocks were put forward.
 */
setTimeZone('Europe/Berlin');
/**
 * Months count from 0, so this is 29 March 2026. Created after `setTimeZone`, it is midnight in
 * Berlin, and the day has 23 hours.
 */
const SHORT_DAY = new Date(2026, 2, 29);
const protocol = new WatchBleProtocol();
let localTime: LocalTime;
let records: (StoredRecord & FunctionDataRecord)[];

beforeAll(() => {
  localTime = new LocalTime('Europe/Berlin');
  const life = { seed: 'wearer', heartRate: true, bloodOxygen: true, stress: true, workouts: [] };
  // The simulated time reaches beyond March on both sides, so the nights at the edges of the month
  // have their records too.
  const lived = createRecordsBetween(
    life,
    new Date(2026, 1, 27).getTime(),
    new Date(2026, 3, 1, 12).getTime(),
  );
  // The first four bytes of a record are its time in seconds, lowest byte first: `01 00 00 00`
  // gives 1, stored as 1000 ms. The same hex text fills `data` and `functionData` to satisfy both
  // record types.
  records = lived.map(({ functionId, data }, id) => ({
    id,
    deviceId: 'aa:bb',
    functionId,
    identifier: '',
    time: Buffer.from(data, 'hex').readUInt32LE() * 1000,
    data,
    functionData: data,
    track: null,
  }));
});
afterAll(() => setTimeZone(defaultTimeZone));

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);

interface Span {
  condition: 'days' | 'months';
  first: Date;
  last: Date;
}

const spans: [string, Span][] = [
  ['the day of the clock change', { condition: 'days', first: SHORT_DAY, last: SHORT_DAY }],
  ['its month', { condition: 'months', first: new Date(2026, 2, 1), last: new Date(2026, 2, 31) }],
];

function recordsOf(kind: keyof typeof SportFunctionType, span?: Pick<Span, 'first' | 'last'>) {
  const functionId = Number.parseInt(SportFunctionType[kind], 16);
  const own = records.filter((record) => record.functionId === functionId);
  if (!span) return own;
  // Ends at the midnight after the last day, which is itself excluded. Adding 24 hours to 29 March
  // would end at 01:00 on the 30th, since that day is an hour short.
  const until = addDays(span.last, 1).getTime();
  return own.filter(({ time }) => time >= span.first.getTime() && time < until);
}

/** The last record of each day: totals and scores only grow. */
const lastOfDays = (own: typeof records) => [
  ...new Map(own.map((record) => [formatDate(record.time, 'MM-DD'), record])).values(),
];

describe.each(spans)('of %s', (_, span) => {
  const isDay = span.condition === 'days';
  // A function, because `localTime` is not set until `beforeAll` runs, after this callback has
  // already registered its tests.
  const period = () => {
    const found = periodAround(span.condition, formatDate(span.last, 'YYYY-MM-DD'), localTime);
    if (!found) throw new Error('No such period.');
    return found;
  };

  it.each([
    ['heart rate', 'heart_rate', 83],
    ['blood oxygen', 'blood_oxygen', 85],
    ['stress', 'watch_stress', 157],
  ] as const)('the %s is that of the samples', (_name, kind, functionId) => {
    const own = recordsOf(kind, span);
    const samples = protocol
      ._parseBloodOxygen(own)
      .map(({ value }) => value)
      .filter((value) => value > 0);
    const { total, [kind]: entries } = sampleStatistics(
      functionId,
      period().parts,
      ({ from, to }) => own.filter(({ time }) => time >= from && time < to),
      localTime,
    ) as never;
    const figures =
      kind === 'heart_rate'
        ? heartRateFigures({ total, heart_rate: entries }, isDay)
        : sampledFigures(total, entries, isDay);
    // Without samples the average would be NaN and the extremes infinite, so a minimum makes sure
    // that there is something to compare.
    expect(samples.length).toBeGreaterThan(10);
    expect(figures).toMatchObject({
      average: Math.round(sum(samples) / samples.length),
      highest: Math.max(...samples),
      lowest: Math.min(...samples),
    });
  });

  it('the sleep is that of the nights', () => {
    // Takes the records of the whole simulated time, because a night can start on the evening
    // before the date it counts for. `nightOf` decides which ones belong to the span.
    const all = recordsOf('sleep_data');
    const nights = protocol._parseSleep(all, true).flatMap((record) => {
      const date = nightOf(record);
      const isWithin =
        date >= formatDate(span.first, 'YYYY-MM-DD') && date <= formatDate(span.last, 'YYYY-MM-DD');
      return isWithin
        ? [{ date, minutes: sum(record.sleepDetailList.map((stage) => stage.durationTime)) }]
        : [];
    });
    // Counts dates, not records, because a date may have several: 420 and 30 minutes on one date
    // average 450, not 225.
    const days = new Set(nights.map(({ date }) => date)).size;
    const data = sleepStatistics(all, period(), localTime) as SleepStatisticData<
      SleepDayRecord & SleepPeriodEntry
    >;
    const figures = sleepFigures(data, isDay);
    const { hour, min } = figures ? headlineTime(figures.total, isDay) : { hour: '', min: '' };
    expect(days).toBe(isDay ? 1 : 31);
    expect(Number(hour) * 60 + Number(min)).toBe(
      Math.round(sum(nights.map(({ minutes }) => minutes)) / days),
    );
  });

  it('the activity is what each day came to', () => {
    const own = recordsOf('count_step', span);
    // `lastOfDays` lets a later record replace an earlier one under the same day's key, so it
    // relies on the records being in order of time.
    const totals = lastOfDays(own).flatMap((record) => protocol._parseDailyStep([record], true));
    const days = daysBetween(span.first.getTime(), endOfDay(span.last).getTime(), localTime);
    const shown = dayActivity(activityStatistics(own, days, localTime, isDay));
    expect(totals).toHaveLength(isDay ? 1 : 31);
    expect(shown).toMatchObject({
      steps: sum(totals.map(({ stepValue }) => stepValue)),
      calories: sum(totals.map(({ powerValue }) => powerValue)),
      trainingTime: sum(totals.map(({ exerciseDuration = 0 }) => exerciseDuration)),
      standCount: sum(totals.map(({ standTime = 0 }) => standTime)),
    });
    // The hours together must come to the day's total, even though the clock skips one of them.
    if (isDay) expect(sum(shown.hours.map(({ calories }) => calories))).toBe(shown.calories);
  });
});

it('the score and the load of seven days around the clock change are those of their records', () => {
  const span = { first: new Date(2026, 2, 25), last: new Date(2026, 2, 31) };
  const days = daysBetween(span.first.getTime(), endOfDay(span.last).getTime(), localTime);
  // Dividing by 1000 turns a `lastValue` of 12345 into 12.345. Only each day's last record is
  // parsed here, while `scoreStatistics` gets them all and has to arrive at the same points.
  const scores = protocol
    ._parseVitalityScore(lastOfDays(recordsOf('vitality_score', span)))
    .map(({ lastValue }) => lastValue / 1000);
  const figures = scoreFigures(
    scoreStatistics(recordsOf('vitality_score', span), days),
    span.last,
    undefined,
  );
  expect(figures.days.map(({ points }) => points)).toEqual(scores);
  expect(isSameDay(figures.days[0]?.date, span.first)).toBe(true);
  expect(figures.total).toBeCloseTo(sum(scores), 3);

  const workouts = recordsOf('motion_mode', span);
  const language = { strings: (key: string) => key };
  const loads = workouts
    .flatMap((workout) => protocol._parseSportModelRecord([workout], language, true))
    .map(({ trainLoadValue = 0 }) => trainLoadValue);
  // Two sums of zero would agree as well, so the seven days must contain some load.
  expect(sum(loads)).toBeGreaterThan(0);
  expect(loadStatistics(workouts, days).total.totalTrainingLoad).toBe(sum(loads));
});
