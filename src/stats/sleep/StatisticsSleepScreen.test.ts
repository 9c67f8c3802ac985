/*
 * Tests the sleep statistics screen from the cloud's answer to the text, the timeline and the
 * charts on display. The mocked request picks its records by the requested period, while the
 * totals are the same for all periods. `getTimeline` converts the drawn boxes back to rows and
 * minutes, so the tests can compare them with the stages that went in. The clock is fake and must
 * be advanced before the data appears.
 */
import { screen } from '@testing-library/react';
import { colord } from 'colord';
import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { mockRequest } from '../../cloud/testing';
import { WatchAppearanceType } from '../../device/enumerations';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { HourTimeUnit } from '../../platform/units';
import { getChartValues, tapChart } from '../chart/testing';
import type { SleepDayRecord, SleepStageType } from '../healthStatisticsTypes';
import { StatisticsSleepScreenView } from './StatisticsSleepScreenView';

// Jest moves this call above the imports, so the screen already receives the mocked module.
jest.mock('../../cloud/VmWatchFetchAccess');

/**
 * The times fit the records below: 91 + 207 + 33 + 34 minutes are the 06:05 of the night, and the
 * nap's 75 minutes bring the sum to 07:20. The average is a number of minutes, 425, which the week
 * shows as 07 hr 05 min.
 */
const total = {
  totalSleepTime: '07时20分',
  totalNightSleepTime: '06时05分',
  totalDeepSleepTime: '01时31分',
  totalLightSleepTime: '03时27分',
  totalRapidEyeMovementTime: '00时33分',
  totalWideAwakeTime: '00时34分',
  totalDeepSleepRatio: '25%',
  totalLightSleepRatio: '57%',
  totalRapidEyeMovementRatio: '8%',
  totalWideAwakeRatio: '10%',
  totalSleepAvg: 425,
};

/**
 * Builds a record whose sums per stage always agree with its list of stages.
 */
function createSleep(
  startTime: string,
  endTime: string,
  ...stages: [type: SleepStageType, minutes: number][]
): SleepDayRecord {
  // The sums are in seconds, whereas the stages keep their minutes. Type 2 occurs twice in
  // `night`, so its sum is (100 + 107) * 60 = 12420.
  const getSeconds = (type: SleepStageType) =>
    stages.reduce((sum, [stageType, minutes]) => sum + (stageType === type ? minutes * 60 : 0), 0);
  return {
    startTime,
    endTime,
    deepSleepTime: getSeconds(1),
    lightSleepTime: getSeconds(2),
    rapidEyeMovementTime: getSeconds(3),
    wideAwakeTime: getSeconds(4),
    sleepStages: stages.map(([stageSleepType, stageDuration]) => ({
      stageStartTime: '',
      stageSleepType,
      stageDuration,
    })),
  };
}

/**
 * The stages add up to 365 minutes, the time from 23:10 to 05:15.
 */
const night = createSleep(
  '2026-03-09 23:10:00',
  '2026-03-10 05:15:00',
  [2, 100],
  [1, 91],
  [3, 33],
  [4, 34],
  [2, 107],
);
const nap = createSleep('2026-03-10 13:05:00', '2026-03-10 14:20:00', [2, 75]);
/**
 * Index 2 is Tuesday and 7 is Sunday. `smallSleepTime` counts minutes, the other times seconds: 60
 * + 120 + 20 = 200 and 60 + 300 + 15 = 375. The 59 seconds awake add nothing to the chart's value.
 */
const week = [
  { index: 2, deepSleepTime: 3600, lightSleepTime: 7200, wideAwakeTime: 59, smallSleepTime: 20 },
  // The cloud may also send numbers as strings.
  { index: 7, deepSleepTime: 3600, lightSleepTime: '18000', smallSleepTime: '15' },
];

/** There was no sleep in this month. */
const sleepByCondition = { days: [night, nap], weeks: week, months: undefined, years: week };
// Another `deviceId` gets no data, so the tests also prove that the screen asks for the right
// watch.
mockRequest('_onQueryUserHeartRateStaticDatas', ({ condition, deviceId }) =>
  deviceId === 'aa:bb' ? { total, sleep_data: sleepByCondition[condition] } : undefined,
);

/** Returns the colour of a sleep stage in the legend. */
function getLegendColor(stageName: string): string {
  // The name occurs several times on the screen. The legend comes first, and its dot stands
  // directly before the name.
  const dot = screen.getAllByText(stageName)[0]?.previousElementSibling as HTMLElement;
  return dot.style.backgroundColor;
}

/** Returns the row, the name and the minutes of each stage in the timeline. The legend has the name of each colour. */
function getTimeline(): string[] {
  const names = new Map(['Deep', 'Core', 'REM', 'Awake'].map((name) => [getLegendColor(name), name]));
  // The strip has no text of its own, so it is found from the line of times below it.
  const strip = screen.getByText(/ Asleep$/).parentElement?.previousElementSibling;
  const stages = [...(strip?.children ?? [])].map((stage) => (stage as HTMLElement).style);
  // The stages fill the strip, so their widths add up to its width. A stage's part of that, times
  // the night's 365 minutes, gives back its duration.
  const stripWidth = stages.reduce((sum, { width }) => sum + Number.parseFloat(width), 0);
  return stages.map(({ marginTop, height, width, backgroundColor }) => {
    // Row 1 is at the top. Deep sleep has a margin of three row heights and is therefore in row 4.
    const row = Number.parseFloat(marginTop) / Number.parseFloat(height) + 1;
    const minutes = Math.round((Number.parseFloat(width) / stripWidth) * 365);
    return `${row} ${names.get(backgroundColor)} ${minutes}`;
  });
}

beforeEach(() => {
  // Months count from 0 here, so 2 is March. The day is the one on which `night` ends.
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) });
});

it('shows the stages of a night, the naps, and the average sleep of a week', async () => {
  renderScreen(StatisticsSleepScreenView, { connectedMac: 'aa:bb', pid: '' });
  await advanceTime();
  const details =
    'Sleep distribution | 01hr31min | Deep | 03hr27min | Core | 00hr33min | REM | 00hr34min | Awake | ' +
    'Night sleep | Reference:6-10 hours | 06hr05min | NORMAL | ' +
    'Deep sleep ratio | Reference:20%~60% | 25% | NORMAL | Core sleep ratio | Reference:<55% | 57% | HIGH | ' +
    'Rapid eye movement ratio | Reference:10%~30% | 8% | LOW | Awake | Reference:0%~10% | 10% | NORMAL';
  expect(getScreenText()).toBe(
    'SLEEP | Day | Week | Month | Year | 07 | hr | 20 | min / DURATION | Deep | Core | REM | Awake | ' +
      `23:10 Asleep | 05:15 Awake | Mar 10 2026 | ${details} | Snooze | 13:05-14:20  01hr15min`,
  );
  // Deep sleep has the same colour as on the home tab.
  expect(colord(getLegendColor('Deep')).toHex()).toBe('#fb471f');
  expect(getTimeline()).toEqual(['3 Core 100', '4 Deep 91', '2 REM 33', '1 Awake 34', '3 Core 107']);
  expect(getChartValues()).toBe('25 (01hr31min), 57 (03hr27min), 8 (00hr33min), 10 (00hr34min)');

  await tap('Week');
  expect(getChartValues()).toBe('Tue. 200, Sun. 375');
  expect(tapChart('Sun.')).toBe('Sun. | 375 min');
  expect(getScreenText()).toMatch(
    /^SLEEP .* \| 07 \| hr \| 05 \| min \/ AVERAGE \| .* \| Mar 09,2026 - Mar 15,2026 \| /,
  );
  // The week's answer has the same totals as the day's, so this part must not change.
  expect(getScreenText().endsWith(details)).toBe(true);

  // The month has totals but no records, and the screen must then show zeros instead of the
  // average.
  await tap('Month');
  expect(getScreenText()).toMatch(
    /^SLEEP .* \| 00 \| hr \| 00 \| .* \| No data \| .* \| The selected date has no sleep data$/,
  );
});

it('shows the times of the sleep in the 12-hour format if the user has selected it', async () => {
  DataCache.getInstance().unitProps.hourTimeUnit = HourTimeUnit.HourTime12;
  renderScreen(StatisticsSleepScreenView, { connectedMac: 'aa:bb', pid: '' });
  await advanceTime();
  expect(getScreenText()).toContain('| 11:10 PM Asleep | 05:15 AM Awake |');
  // The cache is shared, so the 24-hour format is restored for the tests that follow.
  DataCache.getInstance().unitProps.hourTimeUnit = HourTimeUnit.HourTime24;
});

it('opens the sleep goal of a connected watch', async () => {
  const isConnected = jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(false);
  const params = { connectedMac: 'aa:bb', pid: WatchAppearanceType.square2 };
  const { navigate } = renderScreen(StatisticsSleepScreenView, params);
  await tap('SETTINGS');
  expect(navigate).not.toHaveBeenCalled();
  // The same screen must navigate now, which shows that the connection is checked again at each
  // tap.
  isConnected.mockResolvedValue(true);
  await tap('SETTINGS');
  expect(navigate.mock.calls).toEqual([['sleepSetting', { mac: 'aa:bb' }]]);
});
