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
import { summarizeSleep } from './sleep/summarizeSleep';
import { summarizeSamples } from './summarizeSamples';
import { createTrainingLoadChart } from './trainingLoad/createTrainingLoadChart';

jest.mock('../app/widgets/chart/joinArabicLetters', () =>
  jest.requireActual('../app/widgets/chart/joinArabicLetters.android'),
);

const theme = new LightTheme();
const total = { totalAvg: 72, totalMax: 95, totalMin: 64 };
const createDayEntries = (...samples: [time: string, val: number][]) => [
  {
    index: 1,
    count: samples.length,
    dataList: samples.map(([time, val]) => ({ logTime: `2026-03-10 ${time}`, val })),
  },
];

it('shows the range of heart rates in each hour', () => {
  const entries = createDayEntries(
    ['09:00:00', 70],
    ['09:30:00', 0],
    ['09:59:59', 95],
    ['23:59:00', 64],
    ['25:00:00', 99],
  );
  const bars = summarizeHeartRates({ total, heart_rate: entries }, true)?.bars ?? [];
  expect(bars).toHaveLength(24);
  expect(bars.filter(({ top }) => top)).toEqual([
    { time: '09:00', index: 9, bottom: 70, top: 95 },
    { time: '23:00', index: 23, bottom: 64, top: 64 },
  ]);

  const option = createHeartRateChart(bars, DateType.dateType_day, theme);
  expect(option).toMatchObject({ xAxis: { data: expect.arrayContaining(['00:00', '23:00']) } });
  const [invisibleBars, visibleBars] = option.series as { data: number[] }[];
  expect([invisibleBars?.data[9], visibleBars?.data[9]]).toEqual([70, 25]);
  expect([invisibleBars?.data[23], visibleBars?.data[23]]).toEqual([64, 0]);
  const { formatter } = option.tooltip as { formatter: (points: object[]) => string };
  expect(formatter([{ dataIndex: 23 }])).toBe('23:00\n64 - 64');
});

it.each([
  [DateType.dateType_week, 'Mon. Sun.'],
  [DateType.dateType_month, '1Day 7Day'],
  [DateType.dateType_year, 'Jan Jul'],
])('labels the bars of a period (DateType %i)', (type, expectedLabels) => {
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
  expect(xAxis.data).toEqual(['ﻳﻨﺎﻳﺮ\u200f']);
  expect(tooltip.formatter([{ dataIndex: 0 }])).toBe('ﻳﻨﺎﻳﺮ\u200f\n70');
  InitLanguage('en');
});

it('returns a summary for totals without entries, but not if the totals are missing or all entries are empty', () => {
  expect(summarizeHeartRates({ total, heart_rate: [{ index: 1, count: 0 }] }, true)).toBeUndefined();
  expect(summarizeHeartRates({ total, heart_rate: [] }, false)?.average).toBe(72);
  expect(summarizeSamples(undefined, [], true)).toBeUndefined();
  expect(summarizeSamples(total, [], true)?.points).toHaveLength(48);
});

it('shows the lowest sample of each half hour', () => {
  const entries = createDayEntries(['07:29:59', 96], ['07:30:00', 95], ['07:45:00', 93], ['08:00:00', 0]);
  const points = summarizeSamples(total, entries, true)?.points.slice(14, 17);
  expect(points?.map(({ time, value }) => [time, value])).toEqual([
    ['07:00', 96],
    ['07:30', 93],
    ['08:00', undefined],
  ]);
});

it("adds the naps of a day to its night's sleep", () => {
  const entry = { deepSleepTime: 3600, lightSleepTime: 7200, wideAwakeTime: 59, rapidEyeMovementTime: 0 };
  const entryWithStrings = { index: 4, lightSleepTime: '7200', smallSleepTime: '20' } as never;
  const data = {
    total: {} as never,
    sleep_data: [{ index: 3, smallSleepTime: 20, ...entry }, entryWithStrings],
  };
  expect(summarizeSleep(data, false)?.bars).toEqual([
    { index: 3, minutes: 200 },
    { index: 4, minutes: 140 },
  ]);
});

it('shows the dates of the training load, whatever format the timestamps have', () => {
  const time = new Date(2026, 2, 10).getTime();
  const entries = [time, String(time), '2026-03-10'].map((logTime) => ({ logTime, trainingLoad: 90 }));
  expect(createTrainingLoadChart(entries, theme)).toMatchObject({
    xAxis: { data: ['03/10', '03/10', '03/10'] },
  });
});
