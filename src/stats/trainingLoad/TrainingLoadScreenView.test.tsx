import { act, render, screen } from '@testing-library/react';
import { setPlatformAPI } from 'echarts/core';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useScreenProps } from '../../app/navigation/screenProps';
import { createTestNavigation } from '../../app/navigation/testing';
import { measureText } from '../../app/widgets/chart/measureText';
import { mockRequest } from '../../cloud/testing';
import { TrainingLoadScreenView } from './TrainingLoadScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');
setPlatformAPI({ measureText });

const requestTrainingLoad = mockRequest('_onGetTrainingLoadData', () => undefined);

const navigation = createTestNavigation({ connectedMac: 'aa:bb', pid: '' });

function TestScreen() {
  return (
    <SafeAreaInsetsContext value={{ top: 24, bottom: 0, left: 0, right: 0 }}>
      <TrainingLoadScreenView navigation={navigation} screenProps={useScreenProps()} />
    </SafeAreaInsetsContext>
  );
}

beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) }));
afterEach(() => jest.useRealTimers());

it.each([
  ['the lowest level if there are no workouts', {}, '0', 'Low intensity'],
  [
    'the level of the total',
    { motion_mode: [{ logTime: '2026-03-10', trainingLoad: 320 }], total: { totalTrainingLoad: 320 } },
    '320',
    'Moderate to high intensity',
  ],
])('shows %s', async (_, response, total, level) => {
  requestTrainingLoad.mockReturnValue(response);
  render(<TestScreen />);
  expect(screen.queryByText(/intensity/)).toBeNull();
  await act(() => jest.advanceTimersByTimeAsync(600));
  expect(screen.getByText(/intensity/).parentElement?.textContent).toBe(`${total} ${level}`);
});
