/*
 * Runs one scenario on the heart rate, daily goals and training load screens: the label of a
 * tapped bar has to survive new data for the same day and close when another day is selected. The
 * mocked requests read a shared variable at the moment they are called, so the test changes the
 * cloud's answer by assigning to it before the screen loads again. Fake timers hold the clock, and
 * the answers reach the charts when the test advances the time.
 */
import { act } from '@testing-library/react';
import { advanceTime, renderScreen, tap } from '../../app/navigation/screenTesting';
import type { ScreenComponent } from '../../app/navigation/types';
import { mockRequest } from '../../cloud/testing';
import { appEvents } from '../../platform/events';
import type { DaySelectionParams } from '../calendar/returnSelectedDay';
import { TodayTargetStatisticScreenView } from '../goals/TodayTargetStatisticScreenView';
import { StatisHeartRateScreenView } from '../heartRate/StatisHeartRateScreenView';
import { TrainingLoadScreenView } from '../trainingLoad/TrainingLoadScreenView';
import { getChartTexts, tapChart } from './testing';

jest.mock('../../cloud/VmWatchFetchAccess');

const logTime = '2026-03-10 00:00:00';
const targetData = { stepValue: 5000, distanceValue: 5, kcalValue: 1000, exerDuration: 30, standTime: 12 };
const params = { mac: 'aa:bb', connectedMac: 'aa:bb', pid: '', targetData };
/**
 * Set this before the step that triggers a request; charts that are already loaded keep their old
 * number.
 */
let value: number | undefined;

/** Each request returns the value, or no data if it's undefined. */
beforeEach(() => {
  mockRequest('_onQueryUserHeartRateStaticDatas', () => ({
    total: { totalAvg: value },
    heart_rate: value ? [{ dataList: [{ logTime, val: value }] }] : [],
  }));
  mockRequest('_onGetTodayTargetStatisticData', () => ({
    count_step: value ? [{ logTime, calories: value, trainingTime: 0, standCount: 0 }] : [],
  }));
  mockRequest('_onGetTrainingLoadData', () => ({
    total: { totalTrainingLoad: value },
    motion_mode: value ? [{ logTime, trainingLoad: value }] : [],
  }));
  // Noon on 10 March 2026, the day of `logTime`, so the mocked record belongs to today.
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) });
});

// The expected labels contain 60, the second value, because they are read after the refresh. Heart
// rate shows a range, and a single sample is both its lowest and highest value: "60 - 60".
it.each<[string, ScreenComponent<never>, { barLabel: string; value: string; calendarButton: string }]>([
  ['heart rate', StatisHeartRateScreenView, { barLabel: '00:00', value: '60 - 60', calendarButton: '2026' }],
  [
    'daily goals',
    TodayTargetStatisticScreenView,
    { barLabel: '00:00', value: '60 Kcal', calendarButton: 'Filter by date' },
  ],
  [
    'training load',
    TrainingLoadScreenView,
    { barLabel: '03/10', value: '60', calendarButton: 'Filter by date' },
  ],
])(
  'keeps the label of a tapped bar until the user selects another day: %s',
  async (_, View, { barLabel, value: expectedLabel, calendarButton }) => {
    // The calendar isn't rendered here. Its button calls the mocked `navigate`, and the helper
    // takes the callback from those params and calls it as the calendar would.
    const selectDay = async (day: number) => {
      await tap(calendarButton);
      const [, params] = navigation.navigate.mock.lastCall ?? [];
      act(() => (params as DaySelectionParams).dateSelectCallBack(new Date(2026, 2, day)));
    };

    value = 50;
    const navigation = renderScreen(View as ScreenComponent, params);
    await advanceTime();
    tapChart(barLabel);
    value = 60;
    // Makes the screen load again while the label is open. The label has to stay and change from
    // 50 to 60.
    appEvents.emit('RecordsUploaded');
    await advanceTime();
    expect(getChartTexts().at(-1)).toBe(expectedLabel);
    await selectDay(9);
    await advanceTime();
    expect(getChartTexts().at(-1)).not.toBe(expectedLabel);

    // The user taps a bar that the next day doesn't have.
    value = undefined;
    // Time doesn't advance between the selection and the tap, so the label opens on the old bars
    // and the empty data arrives underneath it.
    await selectDay(8);
    tapChart(barLabel);
    await advanceTime();
    expect(getChartTexts()).not.toContain('undefined');
  },
);
