import { act, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useScreenProps } from '../../app/navigation/screenProps';
import { createTestNavigation } from '../../app/navigation/testing';
import { mockRequest } from '../../cloud/testing';
import type { TodayTargetParams } from './TodayTargetStatisticScreen';
import { TodayTargetStatisticScreenView } from './TodayTargetStatisticScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');
const requestActivity = mockRequest('_onGetTodayTargetStatisticData', () => undefined);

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
