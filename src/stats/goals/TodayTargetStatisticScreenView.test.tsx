import { act, fireEvent, render, screen } from '@testing-library/react';
import { getInstanceByDom, setPlatformAPI } from 'echarts/core';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useScreenProps } from '../../app/navigation/screenProps';
import { createTestNavigation } from '../../app/navigation/testing';
import { measureText } from '../../app/widgets/chart/measureText';
import { mockRequest } from '../../cloud/testing';
import { appEvents } from '../../platform/events';
import type { TodayTargetParams } from './TodayTargetStatisticScreen';
import { TodayTargetStatisticScreenView } from './TodayTargetStatisticScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');
const requestActivity = mockRequest('_onGetTodayTargetStatisticData', () => undefined);

setPlatformAPI({ measureText });

const targetData = { stepValue: 5000, distanceValue: 5, kcalValue: 1000, exerDuration: 30, standTime: 12 };
const navigation = createTestNavigation<TodayTargetParams>({ mac: 'aa:bb', targetData });

function TestScreen() {
  return (
    <SafeAreaInsetsContext value={{ top: 24, bottom: 0, left: 0, right: 0 }}>
      <TodayTargetStatisticScreenView navigation={navigation} screenProps={useScreenProps()} />
    </SafeAreaInsetsContext>
  );
}

beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) }));
afterEach(() => jest.useRealTimers());

it('marks the shown day of the week and reports that it has no data', async () => {
  render(<TestScreen />);
  expect(screen.queryByText('No data')).toBeNull();
  await act(() => jest.advanceTimersByTimeAsync(600));
  expect(screen.getAllByText('No data')).toHaveLength(3);
  expect(screen.getByRole('radio', { checked: true }).getAttribute('aria-label')).toMatch(/, Mar 10$/);
});

it('shows large numbers with thousands separators, like the cards', async () => {
  const total = { totalSteps: 5763, totalCalories: 1234, totalTrainingTime: 20, totalStandCount: 9 };
  requestActivity.mockReturnValue({ count_step: [], total });
  render(<TestScreen />);
  await act(() => jest.advanceTimersByTimeAsync(600));
  for (const text of ['5,763', '1,234', '1,000', '20', '9']) expect(screen.getByText(text)).toBeTruthy();
});

it('keeps the label of a tapped bar when new values arrive, until the user selects another day', async () => {
  const loadCalories = async (calories: number | undefined, load: () => void) => {
    const hour = { logTime: '2026-03-10 09:00:00', calories, trainingTime: 0, standCount: 0 };
    requestActivity.mockReturnValue({ count_step: calories ? [hour] : [] });
    load();
    await act(() => jest.advanceTimersByTimeAsync(600));
    await jest.advanceTimersByTimeAsync(100);
  };
  const getChart = () => getInstanceByDom(screen.getAllByRole('img')[0]?.firstElementChild as HTMLElement);
  const tapBar = () => getChart()?.dispatchAction({ type: 'showTip', seriesIndex: 0, dataIndex: 0 });
  const getLabel = () => {
    getChart()?.getZr().flush();
    return screen.queryByText(/^\d+ Kcal$/)?.textContent;
  };
  await loadCalories(300, () => render(<TestScreen />));
  tapBar();
  expect(getLabel()).toBe('300 Kcal');
  await loadCalories(400, () => appEvents.emit('RecordsUploaded'));
  expect(getLabel()).toBe('400 Kcal');
  const selectDay = (name: RegExp) => fireEvent.click(screen.getByRole('radio', { name }));
  await loadCalories(500, () => selectDay(/Mar 9$/));
  expect(getLabel()).toBeUndefined();

  // The user taps a bar of the previous day while an empty day is loading.
  await loadCalories(undefined, () => {
    selectDay(/Mar 11$/);
    tapBar();
  });
  expect(getLabel()).toBeUndefined();
});
