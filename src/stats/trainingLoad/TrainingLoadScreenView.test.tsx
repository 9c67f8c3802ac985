import { screen } from '@testing-library/react';
import { setPlatformAPI } from 'echarts/core';
import { advanceTime, renderScreen } from '../../app/navigation/screenTesting';
import { measureText } from '../../app/widgets/chart/measureText';
import { mockRequest } from '../../cloud/testing';
import { TrainingLoadScreenView } from './TrainingLoadScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');
setPlatformAPI({ measureText });

const requestTrainingLoad = mockRequest('_onGetTrainingLoadData', () => undefined);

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
  renderScreen(TrainingLoadScreenView, { connectedMac: 'aa:bb', pid: '' });
  expect(screen.queryByText(/intensity/)).toBeNull();
  await advanceTime();
  expect(screen.getByText(/intensity/).parentElement?.textContent).toBe(`${total} ${level}`);
});
