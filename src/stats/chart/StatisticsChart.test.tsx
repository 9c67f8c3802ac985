import { act, fireEvent, screen } from '@testing-library/react';
import { getInstanceByDom } from 'echarts/core';
import { advanceTime, renderScreen } from '../../app/navigation/screenTesting';
import type { ScreenComponent } from '../../app/navigation/types';
import { mockRequest } from '../../cloud/testing';
import { appEvents } from '../../platform/events';
import type { CalendarParams } from '../calendar/CalendarButton';
import { TodayTargetStatisticScreenView } from '../goals/TodayTargetStatisticScreenView';
import { StatisHeartRateScreenView } from '../heartRate/StatisHeartRateScreenView';
import { TrainingLoadScreenView } from '../trainingLoad/TrainingLoadScreenView';
import './testing';

jest.mock('../../cloud/VmWatchFetchAccess');

const logTime = '2026-03-10 00:00:00';
const targetData = { stepValue: 5000, distanceValue: 5, kcalValue: 1000, exerDuration: 30, standTime: 12 };
const params = { mac: 'aa:bb', connectedMac: 'aa:bb', pid: '', targetData };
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
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) });
});
afterEach(() => jest.useRealTimers());

it.each<[string, ScreenComponent<never>, string]>([
  ['heart rate', StatisHeartRateScreenView, '60 - 60'],
  ['daily goals', TodayTargetStatisticScreenView, '60 Kcal'],
  ['training load', TrainingLoadScreenView, '60'],
])(
  'keeps the label of a tapped bar until the user selects another day: %s',
  async (_, View, expectedLabel) => {
    const getSurface = () => screen.getAllByRole('img')[0]?.firstElementChild as HTMLElement;
    const tapFirstBar = () =>
      getInstanceByDom(getSurface())?.dispatchAction({ type: 'showTip', seriesIndex: 0, dataIndex: 0 });
    /** The label of a tapped bar comes last. */
    const getTexts = () => {
      getInstanceByDom(getSurface())?.getZr().flush();
      return [...getSurface().querySelectorAll('text')].map(({ textContent }) => textContent);
    };
    const loadValue = async (newValue: number | undefined, load: () => void) => {
      value = newValue;
      load();
      await advanceTime();
    };
    const selectDay = (day: number) => {
      const { editDateTime } = navigation.params as CalendarParams;
      if (editDateTime) editDateTime();
      else fireEvent.click(screen.getAllByRole('button', { name: /2026/ })[0] as HTMLElement);
      const [, calendarParams] = navigation.navigate.mock.lastCall ?? [];
      act(() =>
        (calendarParams as { dateSelectCallBack(date: Date): void }).dateSelectCallBack(
          new Date(2026, 2, day),
        ),
      );
    };

    value = 50;
    const navigation = renderScreen(View as ScreenComponent, params);
    await advanceTime();
    tapFirstBar();
    await loadValue(60, () => appEvents.emit('RecordsUploaded'));
    expect(getTexts().at(-1)).toBe(expectedLabel);
    await loadValue(60, () => selectDay(9));
    expect(getTexts().at(-1)).not.toBe(expectedLabel);

    // The user taps a bar that the next day doesn't have.
    await loadValue(undefined, () => {
      selectDay(8);
      tapFirstBar();
    });
    expect(getTexts()).not.toContain('undefined');
  },
);
