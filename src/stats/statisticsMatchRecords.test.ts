/*
 * Feeds one set of simulated watch records through two routes and expects the same numbers from
 * both. On one route, the cloud functions calculate statistics, which the app's summarizing
 * functions turn into values for display. On the other, WatchBleProtocol parses the raw records
 * and the test adds up the results itself. The records and the time converter are created once in
 * beforeAll and shared, so a test must leave them unchanged. A period with a day of 23 hours shows
 * whether both routes agree on where days and hours begin.
 */
import { LocalTimeConverter } from '../../sim/cloud/localTime';
import {
  calculateActivity,
  calculateTrainingLoad,
  calculateVitalityScores,
} from '../../sim/cloud/statistics/daily';
import { getDailyPeriod, getPeriodAround } from '../../sim/cloud/statistics/period';
import { calculateSampleStatistics } from '../../sim/cloud/statistics/samples';
import { calculateSleepStatistics } from '../../sim/cloud/statistics/sleep';
import type { StoredRecord } from '../../sim/cloud/store/records';
import { createRecordsBetween } from '../../sim/watch/wearer/createRecords';
import { SportFunctionType } from '../device/enumerations';
import type { FunctionDataRecord } from '../device/recordTypes';
import { WatchBleProtocol } from '../device/WatchBleProtocol';
import { addDays, endOfDay, formatDate, isSameDay } from '../platform/dates/calendar';
import { defaultTimeZone, setTimeZone } from '../platform/testing';
import { toDayActivity } from './goals/activity';
import type { SleepDayRecord, SleepPeriodEntry, SleepStatisticData } from './healthStatisticsTypes';
import { summarizeHeartRates } from './heartRate/summarizeHeartRates';
import { summarizeScores } from './score/summarizeScores';
import { getNightDate } from './sleep/getNightDate';
import { getHeadlineDuration } from './sleep/sleepTexts';
import { summarizeSleep } from './sleep/summarizeSleep';
import { summarizeSamples } from './summarizeSamples';

/**
 * Compares the statistics calculated by the simulated cloud with the values that the app reads from the same records.
 * The clocks went forward on 29 March 2026, the last Sunday of the month.
 */
setTimeZone('Europe/Berlin');
/**
 * Months count from 0 in this constructor, so 2 is March. The date is created after the call of
 * setTimeZone because it stands for local midnight.
 */
const CLOCK_CHANGE_DAY = new Date(2026, 2, 29);
const protocol = new WatchBleProtocol();
let timeConverter: LocalTimeConverter;
let records: (StoredRecord & FunctionDataRecord)[];

beforeAll(() => {
  timeConverter = new LocalTimeConverter('Europe/Berlin');
  const wearer = {
    seed: 'wearer',
    measuresHeartRate: true,
    measuresBloodOxygen: true,
    measuresStress: true,
    workouts: [],
  };
  // The range begins two days before March and ends at noon on 1 April. March is therefore covered
  // completely, including nights that cross its borders.
  const simulatedRecords = createRecordsBetween(
    wearer,
    new Date(2026, 1, 27).getTime(),
    new Date(2026, 3, 1, 12).getTime(),
  );
  // The first four bytes of the data hold the time in seconds as a little-endian number, so data
  // that starts with 10000000 gives 16 seconds, or 16000 ms. The hex string is stored under two
  // names because the records serve both as stored records for the cloud and as function data for
  // the parser.
  records = simulatedRecords.map(({ functionId, data }, id) => ({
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

interface TestPeriod {
  condition: 'days' | 'months';
  firstDay: Date;
  lastDay: Date;
}

const testPeriods: [string, TestPeriod][] = [
  [
    'the day of the clock change',
    { condition: 'days', firstDay: CLOCK_CHANGE_DAY, lastDay: CLOCK_CHANGE_DAY },
  ],
  [
    'the month of the clock change',
    { condition: 'months', firstDay: new Date(2026, 2, 1), lastDay: new Date(2026, 2, 31) },
  ],
];

function getRecords(
  recordType: keyof typeof SportFunctionType,
  testPeriod?: Pick<TestPeriod, 'firstDay' | 'lastDay'>,
) {
  // The enumeration holds the function IDs as hexadecimal strings: "53" becomes 83, the number
  // that a record has.
  const functionId = Number.parseInt(SportFunctionType[recordType], 16);
  const typeRecords = records.filter((record) => record.functionId === functionId);
  if (!testPeriod) return typeRecords;
  // The end is the midnight after the last day and is itself excluded. Adding 24 hours instead
  // would reach 01:00 on 30 March, because 29 March has 23 hours in Berlin.
  const endTime = addDays(testPeriod.lastDay, 1).getTime();
  return typeRecords.filter(({ time }) => time >= testPeriod.firstDay.getTime() && time < endTime);
}

/** Returns the last record of each day, which has the day's totals. */
const getLastDailyRecords = (allRecords: typeof records) => [
  ...new Map(allRecords.map((record) => [formatDate(record.time, 'MM-DD'), record])).values(),
];

describe.each(testPeriods)('for %s', (_, testPeriod) => {
  const isDay = testPeriod.condition === 'days';
  // This is a function because Jest runs the body of describe before beforeAll, when timeConverter
  // has no value yet. Call it from within a test.
  const getPeriod = () => {
    const period = getPeriodAround(
      testPeriod.condition,
      formatDate(testPeriod.lastDay, 'YYYY-MM-DD'),
      timeConverter,
    );
    if (!period) throw new Error('No such period.');
    return period;
  };

  it.each([
    ['heart rate', 'heart_rate', 83],
    ['blood oxygen', 'blood_oxygen', 85],
    ['stress', 'watch_stress', 157],
  ] as const)('the %s statistics match the samples', (_name, recordType, functionId) => {
    const periodRecords = getRecords(recordType, testPeriod);
    // The same parser reads the three record types. Zeros are dropped because they would lower the
    // average and become the lowest value.
    const samples = protocol
      ._parseBloodOxygen(periodRecords)
      .map(({ value }) => value)
      .filter((value) => value > 0);
    // The callback includes the start of a part and excludes its end, so a record on the border
    // between two parts isn't counted twice.
    const { total, [recordType]: entries } = calculateSampleStatistics(
      functionId,
      getPeriod().parts,
      ({ from, to }) => periodRecords.filter(({ time }) => time >= from && time < to),
      timeConverter,
    ) as never;
    const summary =
      recordType === 'heart_rate'
        ? summarizeHeartRates({ total, heart_rate: entries }, isDay)
        : summarizeSamples(total, entries, isDay);
    // Without samples, the expected average would be NaN and the extremes infinite, so this makes
    // sure that there is something to compare.
    expect(samples.length).toBeGreaterThan(10);
    expect(summary).toMatchObject({
      average: Math.round(sum(samples) / samples.length),
      highest: Math.max(...samples),
      lowest: Math.min(...samples),
    });
  });

  it('the sleep statistics match the recorded nights', () => {
    // Records of the whole simulated time are used, since a night can begin on the day before the
    // period. The date of the night then decides whether it counts.
    const sleepRecords = getRecords('sleep_data');
    const nights = protocol._parseSleep(sleepRecords, true).flatMap((record) => {
      const date = getNightDate(record);
      // Dates in the form YYYY-MM-DD sort as text in the same order as in time.
      const isInPeriod =
        date >= formatDate(testPeriod.firstDay, 'YYYY-MM-DD') &&
        date <= formatDate(testPeriod.lastDay, 'YYYY-MM-DD');
      return isInPeriod
        ? [{ date, minutes: sum(record.sleepDetailList.map((stage) => stage.durationTime)) }]
        : [];
    });
    // Two records can belong to the same night. For example, 400 and 20 minutes with one date
    // count as a single night of 420 minutes.
    const nightCount = new Set(nights.map(({ date }) => date)).size;
    const data = calculateSleepStatistics(sleepRecords, getPeriod(), timeConverter) as SleepStatisticData<
      SleepDayRecord & SleepPeriodEntry
    >;
    const summary = summarizeSleep(data, isDay);
    // A missing summary gives empty strings, which Number turns into 0, so the comparison below
    // fails instead of throwing an error.
    const { hour, min } = summary ? getHeadlineDuration(summary.total, isDay) : { hour: '', min: '' };
    expect(nightCount).toBe(isDay ? 1 : 31);
    expect(Number(hour) * 60 + Number(min)).toBe(
      Math.round(sum(nights.map(({ minutes }) => minutes)) / nightCount),
    );
  });

  it('the activity matches the totals of each day', () => {
    const stepRecords = getRecords('count_step', testPeriod);
    // The helper depends on records in order of time, because a Map keeps the value that was set
    // last for a date.
    const totals = getLastDailyRecords(stepRecords).flatMap((record) =>
      protocol._parseDailyStep([record], true),
    );
    const days = getDailyPeriod(
      testPeriod.firstDay.getTime(),
      endOfDay(testPeriod.lastDay).getTime(),
      timeConverter,
    );
    const activity = toDayActivity(calculateActivity(stepRecords, days, timeConverter, isDay));
    expect(totals).toHaveLength(isDay ? 1 : 31);
    expect(activity).toMatchObject({
      steps: sum(totals.map(({ stepValue }) => stepValue)),
      calories: sum(totals.map(({ powerValue }) => powerValue)),
      trainingTime: sum(totals.map(({ exerciseDuration = 0 }) => exerciseDuration)),
      standCount: sum(totals.map(({ standTime = 0 }) => standTime)),
    });
    if (!isDay) return;
    // The hourly values must add up to the total of the day without a rounding difference.
    expect(sum(activity.hours.map(({ calories }) => calories))).toBe(activity.calories);
    // The wearer goes for walks at 9:05, 13:25 and 18:35 on this day.
    const hoursWithExercise = activity.hours.filter(({ trainingTime }) => trainingTime > 0);
    expect(hoursWithExercise.map(({ time }) => time)).toEqual(['09:00', '13:00', '18:00']);
  });
});

it('vitality score and training load match the records of seven days around the clock change', () => {
  const sevenDays = { firstDay: new Date(2026, 2, 25), lastDay: new Date(2026, 2, 31) };
  const days = getDailyPeriod(
    sevenDays.firstDay.getTime(),
    endOfDay(sevenDays.lastDay).getTime(),
    timeConverter,
  );
  // The parsed values are thousandths of a point, so 2500 becomes 2.5.
  const scores = protocol
    ._parseVitalityScore(getLastDailyRecords(getRecords('vitality_score', sevenDays)))
    .map(({ lastValue }) => lastValue / 1000);
  const summary = summarizeScores(
    calculateVitalityScores(getRecords('vitality_score', sevenDays), days),
    sevenDays.lastDay,
    undefined,
  );
  expect(summary.days.map(({ points }) => points)).toEqual(scores);
  expect(isSameDay(summary.days[0]?.date, sevenDays.firstDay)).toBe(true);
  // Adding fractions can cause tiny rounding errors, so the totals are compared to three decimal
  // places.
  expect(summary.total).toBeCloseTo(sum(scores), 3);

  const workouts = getRecords('motion_mode', sevenDays);
  // This stands in for the translations and returns the key as the text.
  const language = { strings: (key: string) => key };
  const loads = workouts
    .flatMap((workout) => protocol._parseSportModelRecord([workout], language, true))
    .map(({ trainLoadValue = 0 }) => trainLoadValue);
  // Two sums of 0 would also be equal, so at least one workout must have a load.
  expect(sum(loads)).toBeGreaterThan(0);
  expect(calculateTrainingLoad(workouts, days).total.totalTrainingLoad).toBe(sum(loads));
});
