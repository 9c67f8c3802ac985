/*
 * Tests what the rendered screen shows for one day when the mocked cloud answers at once, first
 * without data and then with large totals. The clock is fixed at noon on March 10, 2026, which
 * decides the day that is selected.
 */
import { screen } from '@testing-library/react';
import { advanceTime, renderScreen } from '../../app/navigation/screenTesting';
import { mockRequest } from '../../cloud/testing';
import { TodayTargetStatisticScreenView } from './TodayTargetStatisticScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');
const requestActivity = mockRequest('_onGetTodayTargetStatisticData', () => undefined);

const targetData = { stepValue: 5000, distanceValue: 5, kcalValue: 1000, exerDuration: 30, standTime: 12 };

beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) }));
afterEach(() => jest.useRealTimers());

it('marks the shown day of the week and reports that it has no data', async () => {
  renderScreen(TodayTargetStatisticScreenView, { mac: 'aa:bb', targetData });
  // No time has passed yet, so the request is still waiting for the slide animation and nothing
  // may be reported.
  expect(screen.queryByText('No data')).toBeNull();
  await advanceTime();
  expect(screen.getAllByText('No data')).toHaveLength(3);
  expect(screen.getByRole('radio', { checked: true }).getAttribute('aria-label')).toMatch(/, Mar 10$/);
});

it('shows large numbers with thousands separators, like the cards', async () => {
  const total = { totalSteps: 5763, totalCalories: 1234, totalTrainingTime: 20, totalStandCount: 9 };
  requestActivity.mockReturnValue({ count_step: [], total });
  renderScreen(TodayTargetStatisticScreenView, { mac: 'aa:bb', targetData });
  await advanceTime();
  // `getByText` fails on several matches, so the totals differ from each other and from the goals.
  // The 1,000 is the calorie goal.
  for (const text of ['5,763', '1,234', '1,000', '20', '9']) expect(screen.getByText(text)).toBeTruthy();
});
