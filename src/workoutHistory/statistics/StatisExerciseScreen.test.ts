/*
 * Tests the statistics screen through its visible text, whose parts are joined by " | ", and
 * through the requests it sends. The cloud is mocked and the clock is fixed, so totals, date
 * ranges and requested dates are known in advance. Tests that need another answer replace it for
 * one request, after which the default answer applies again.
 */
import { act, screen } from '@testing-library/react';
import { pressBackKey } from '../../../sim/phone/backKey';
import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { DataCache, LengthUnit } from '../../platform/DataCache';
import { tapChart } from '../../stats/chart/testing';
import { mockNetwork } from '../../stats/testing';
import { StatisExerciseScreenView } from './StatisExerciseScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');

// The cloud returns no sports here, yet the first test expects a filled menu.
mockRequest('_onGetSportsListSequence', () => []);
/**
 * The distances differ in scale: 1500 for the day appears as 1.5 km in the chart, whereas the
 * total of 12.5 appears as 12.50 km.
 */
const requestStatistics = mockRequest('_onQueryUserMotionStaticDatas', () => ({
  sport: [{ index: 1, startTime: '2026-03-09', distance: 1500, calories: 90 }],
  total: {
    totalDistance: 12.5,
    totalCalories: 900,
    totalSteps: 2000,
    totalDuration: '01:02:03',
    totalAvgHeartRate: 111,
    totalCount: 4,
    totalAvgSpeed: 8.5,
  },
}));
/**
 * Turns each request into a line such as "yoga weeks 2026-03-10 aa:bb", so that a test can compare
 * their number, order and parameters at once.
 */
const getRequestedStatistics = () =>
  requestStatistics.mock.calls.map(
    ([{ sportType, condition, date, deviceId }]) => `${sportType} ${condition} ${date} ${deviceId}`,
  );

// Months count from 0, so this is noon on 10 March 2026, in the week from 9 to 15 March that the
// tests expect.
beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) }));

it('starts with the sport that it was opened for, fills an open menu, and closes it after a selection', async () => {
  renderScreen(StatisExerciseScreenView, { sportKey: 'yoga', connectedMac: 'aa:bb' });
  await tap('All sports');
  expect(getScreenText()).toMatch(/^All sports \| Outdoor run \| Indoor run \| Outdoor walk/);
  await tap('Outdoor walk');
  const totals =
    'Duration | 01:02:03 | 900 | Kcal | 2,000 | STEPS | HEART RATE | 111 | BPM | WORKOUTS | 4 | TIMES | Average speed | 8.5 | km/h';
  expect(getScreenText()).toBe(
    `Outdoor walk | Week | Month | Year | Total | 12.50 | km | 0 | 0.3 | 0.6 | 0.9 | 1.2 | 1.5 | Mon. | Mar 09,2026 - Mar 15,2026 | ${totals}`,
  );
  expect(screen.getByLabelText(/^Outdoor walk: /)).toBeTruthy();
  expect(tapChart('Mon.')).toBe('Mon. | 1.5 km');
  await tap('Total', 'Outdoor walk');
  // The previous tap has opened the menu. The back key must close it and leave the screen open,
  // because the next step opens the menu again from the title.
  act(() => void pressBackKey());
  await advanceTime();
  await tap('Outdoor walk', 'Outdoor cycle');
  // Cycling is shown by calories: the total is 900, and the axis ends at 100 to fit the day's 90.
  expect(getScreenText()).toBe(
    `Outdoor cycle | Week | Month | Year | Total | 900.00 | Kcal | 0 | 20 | 40 | 60 | 80 | 100 | 2026-03-09 | Total | ${totals}`,
  );
  // One request for each change of sport or period, and none for opening or closing the menu. The
  // period "all" is kept when the sport changes.
  expect(getRequestedStatistics()).toEqual([
    'yoga weeks 2026-03-10 aa:bb',
    'outdoor_walking weeks 2026-03-10 aa:bb',
    'outdoor_walking all 2026-03-10 aa:bb',
    'outdoor_cycling all 2026-03-10 aa:bb',
  ]);
});

it('shows distances and speeds in miles', async () => {
  jest.replaceProperty(DataCache.getInstance().unitProps, 'lengthUnitType', LengthUnit.IN_MI);
  renderScreen(StatisExerciseScreenView);
  await advanceTime();
  // 12.5 km are 7.77 miles, and 8.5 km/h are 5.28 miles per hour. The day's 1.5 km are about 0.93
  // miles, so the axis ends at 1.
  expect(getScreenText()).toContain('7.77 | Mi | 0 | 0.2 | 0.4 | 0.6 | 0.8 | 1');
  expect(getScreenText()).toMatch(/5.28 \| mi\/hr$/);
});

it('says that there are no workouts in a period', async () => {
  // With an empty total, the screen must show 0.00 and its messages instead of failing. The cast
  // is there because the answer lacks the usual fields.
  requestStatistics.mockResolvedValueOnce({ sport: [], total: {} } as never);
  renderScreen(StatisExerciseScreenView);
  await advanceTime();
  expect(getScreenText()).toBe(
    'All sports | Week | Month | Year | Total | 0.00 | No data | Mar 09,2026 - Mar 15,2026 | No data available',
  );
});

// Each case has a function that triggers the repeat. Both get `returnNetwork`, but the tap doesn't
// need it.
it.each<[string, (returnNetwork: () => void) => unknown]>([
  ['the network returns', (returnNetwork) => returnNetwork()],
  ['the user taps the selected tab', () => tap('Week')],
])('requests the statistics again after a failed request when %s', async (_, causeRepeat) => {
  const returnNetwork = mockNetwork();
  // Rejects just the first request, so the 12.50 km at the end can only come from a second one.
  requestStatistics.mockRejectedValueOnce(new CloudFailure({ message: 'offline' }));
  renderScreen(StatisExerciseScreenView, { connectedMac: 'aa:bb' });
  await advanceTime(600);
  expect(getScreenText()).toBe(
    'All sports | Week | Month | Year | Total | _ | Mar 09,2026 - Mar 15,2026 | Network error',
  );
  await causeRepeat(returnNetwork);
  await advanceTime(0);
  expect(getScreenText()).toContain('12.50 | km');
});
