/*
 * Checks the texts and ratings made from sleep totals: limits of the normal ranges, the choice
 * between total and average, stage durations by language, and nap times in both clock formats.
 * Cases spread the shared sample and replace single fields, so the sample itself stays unchanged.
 */
import { DataCache } from '../../platform/DataCache';
import { HourTimeUnit } from '../../platform/units';
import type { SleepTotal } from '../healthStatisticsTypes';
import { formatNap, formatStageDuration, getHeadlineDuration, getSleepReferences } from './sleepTexts';

/**
 * Each value is rated normal, though several lie right at a limit: 6 hours at night, 20% deep
 * sleep, 54% light sleep, and 10% for both rapid eye movement and time awake.
 */
const total: SleepTotal = {
  totalSleepTime: '07时30分',
  totalNightSleepTime: '06时00分',
  totalDeepSleepTime: '01时30分',
  totalLightSleepTime: '03时30分',
  totalRapidEyeMovementTime: '02时00分',
  totalWideAwakeTime: '00时30分',
  totalDeepSleepRatio: '20%',
  totalLightSleepRatio: '54%',
  totalRapidEyeMovementRatio: '10%',
  totalWideAwakeRatio: '10%',
  totalSleepAvg: 65,
};

const getStatuses = (changedTotals: Partial<SleepTotal>) =>
  getSleepReferences({ ...total, ...changedTotals }).map(({ status }) => status);

// The statuses come in the order night, deep, light, rapid eye movement, awake. The changed values
// lie one step beyond a limit, such as 05时59分, whose hour 5 is below 6.
it.each([
  [{}, ['normal', 'normal', 'normal', 'normal', 'normal']],
  [
    { totalNightSleepTime: '05时59分', totalDeepSleepRatio: '19%' },
    ['flat', 'flat', 'normal', 'normal', 'normal'],
  ],
  [
    { totalNightSleepTime: '11时00分', totalDeepSleepRatio: '61%' },
    ['normal', 'normal', 'normal', 'normal', 'normal'],
  ],
  [
    { totalLightSleepRatio: '55%', totalWideAwakeRatio: '11%' },
    ['normal', 'normal', 'high', 'normal', 'high'],
  ],
  [{ totalRapidEyeMovementRatio: '9%' }, ['normal', 'normal', 'normal', 'flat', 'normal']],
])('rates each value as low, normal or high (changed values: %j)', (changedTotals, expected) => {
  expect(getStatuses(changedTotals)).toEqual(expected);
});

it('shows zeros without a rating for a period without sleep', () => {
  const rows = getSleepReferences(undefined).map(({ value, status }) => [value, status]);
  expect(rows).toEqual(['00:00', '0%', '0%', '0%', '0%'].map((value) => [value, undefined]));
});

it('shows the average sleep for periods longer than a day, if there is an average', () => {
  expect(getHeadlineDuration(total, true)).toMatchObject({ hour: '07', min: '30' });
  expect(getHeadlineDuration(total, false)).toMatchObject({ hour: '01', min: '05' });
  // An average of 0 counts as no average, so the total of 7 hours and 30 minutes is returned
  // instead of the 65 minutes used above.
  expect(getHeadlineDuration({ ...total, totalSleepAvg: 0 }, false)).toMatchObject({ hour: '07', min: '30' });
});

it("formats the duration of a sleep stage in the user's language", () => {
  expect(formatStageDuration('07时30分', 'zh-CN')).toBe('07时30分');
  expect(formatStageDuration('07时30分', 'zh-HK')).toBe('07時30分');
  expect(formatStageDuration('07时30分', 'en')).toBe('07hr30min');
  expect(formatStageDuration(undefined, 'en')).toBe('00hr00min');
});

it("shows the times of a nap in the user's time format", () => {
  const nap = '12:05-14:20  02hr15min';
  expect(formatNap(nap)).toBe(nap);
  const { unitProps } = DataCache.getInstance();
  unitProps.hourTimeUnit = HourTimeUnit.HourTime12;
  // Only two digits on each side of a colon are taken as a time, so the duration at the end stays
  // as it is.
  expect(formatNap(nap)).toBe('12:05 PM-2:20 PM  02hr15min');
  // The DataCache instance is shared, so the 24-hour format is set again for whatever runs later.
  unitProps.hourTimeUnit = HourTimeUnit.HourTime24;
});
