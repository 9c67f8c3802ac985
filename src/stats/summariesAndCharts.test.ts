/*
 * Checks the step from statistics to summaries and from there to chart options, mainly the labels
 * in different languages and time formats. Some tests change the language or the hour format,
 * which are shared settings, and set them back at the end so that later tests start with the usual
 * ones.
 */
import { LightTheme } from '../app/theme/theme';
import { InitLanguage } from '../i18n/lookup';
import { setLanguage } from '../i18n/testing/setLanguage';
import { DataCache } from '../platform/DataCache';
import { HourTimeUnit } from '../platform/units';
import { formatIntervalLabel } from './chart/chartLabels';
import { createActivityChart } from './goals/createActivityChart';
import { createHeartRateChart } from './heartRate/createHeartRateChart';
import { summarizeHeartRates } from './heartRate/summarizeHeartRates';
import { DateType } from './period/DateType';
import { summarizeSamples } from './summarizeSamples';

// Loads the Android variant explicitly, so the result doesn't depend on the platform that the
// tests run with.
jest.mock('../app/widgets/chart/joinArabicLetters', () =>
  jest.requireActual('../app/widgets/chart/joinArabicLetters.android'),
);

const theme = new LightTheme();
const total = { totalAvg: 72, totalMax: 95, totalMin: 64 };

it.each([
  [DateType.dateType_week, 'Mon. Sun.'],
  [DateType.dateType_month, '1Day 7Day'],
  [DateType.dateType_year, 'Jan Jul'],
])('labels the bars of a period (DateType %i)', (type, expectedLabels) => {
  // The second entry has no average. It must still keep its label, with an undefined value in the
  // chart.
  const bars =
    summarizeHeartRates({ total, heart_rate: [{ index: 1, avg: 70 }, { index: 7 }] }, false)?.bars ?? [];
  const { xAxis, series } = createHeartRateChart(bars, type, theme) as {
    xAxis: { data: string[] };
    series: { data: unknown[] }[];
  };
  expect(xAxis.data.join(' ')).toBe(expectedLabels);
  expect(series[1]?.data).toEqual([70, undefined]);
});

it('labels the hours of a day in the 12-hour format if the user has selected it', () => {
  // The settings belong to a single shared instance, so the change affects both charts below until
  // it is undone.
  const { unitProps } = DataCache.getInstance();
  unitProps.hourTimeUnit = HourTimeUnit.HourTime12;
  const time = '15:00';
  const hours = [{ time, calories: 50, trainingTime: 0, standCount: 0 }];
  const bars = [{ time, index: 15, bottom: 60, top: 70 }];
  expect([
    createActivityChart(hours, 'calories', 'Kcal', theme),
    createHeartRateChart(bars, DateType.dateType_day, theme),
  ]).toMatchObject(Array(2).fill({ xAxis: { data: ['3:00 PM'] } }));
  unitProps.hourTimeUnit = HourTimeUnit.HourTime24;
});

it('keeps the apostrophe of a Hebrew weekday behind its letter', () => {
  setLanguage('he');
  // The right-to-left mark at the end keeps the apostrophe on the correct side of the Hebrew
  // letter.
  expect(formatIntervalLabel(DateType.dateType_week, { index: 1 })).toBe("ב'\u200f");
  InitLanguage('en');
});

it('joins the Arabic letters of labels and tooltips on Android', () => {
  setLanguage('ar');
  const bars = [{ index: 1, bottom: 0, top: 70 }];
  const { xAxis, tooltip } = createHeartRateChart(bars, DateType.dateType_year, theme) as {
    xAxis: { data: string[] };
    tooltip: { formatter: (points: object[]) => string };
  };
  // The expected text consists of joined letter forms, which differ from the ordinary Arabic
  // characters even if they look alike.
  expect(xAxis.data).toEqual(['ﻳﻨﺎﻳﺮ\u200f']);
  expect(tooltip.formatter([{ dataIndex: 0 }])).toBe('ﻳﻨﺎﻳﺮ\u200f\n70');
  InitLanguage('en');
});

it('returns a summary for totals without entries, but not if the totals are missing or all entries are empty', () => {
  // The totals exist here, but the single entry has a count of 0, so there is no summary.
  expect(summarizeHeartRates({ total, heart_rate: [{ index: 1, count: 0 }] }, true)).toBeUndefined();
  expect(summarizeHeartRates({ total, heart_rate: [] }, false)?.average).toBe(72);
  expect(summarizeSamples(undefined, [], true)).toBeUndefined();
  const points = summarizeSamples(total, [], true)?.points;
  // A day is divided into 48 half hours, which are present even without samples.
  expect(points?.map(({ value }) => value)).toEqual(Array(48).fill(undefined));
});
