/*
 * Tests the calendar of daily goals: the rings of each day, loading an earlier month, passing the
 * chosen day back, and the messages for missing data and failed requests. The mocked cloud picks
 * its answer by the first day of the requested month, and the rings are compared as percentages of
 * the goals below.
 */
import { fireEvent } from '@testing-library/react';
import {
  advanceTime,
  findElement,
  getScreenText,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { mockRequest } from '../../cloud/testing';
import { formatDate } from '../../platform/dates/calendar';
import { TodayTargetSelectDateScreenView } from './TodayTargetSelectDateScreenView';
import { getRingPercentages } from './testing';

jest.mock('../../cloud/VmWatchFetchAccess');

/**
 * The rings use the last three: calories, exercise time and how often the user stood up. Steps and
 * distance don't influence the expected percentages.
 */
const targetData = { stepValue: 5000, distanceValue: 5, kcalValue: 400, exerDuration: 30, standTime: 12 };
/** The activity of each day, by the first day of the month. */
const monthlyActivities: Record<string, object[]> = {
  '2026-02-01': [{}, {}, { calories: 100, trainingTime: 15, standCount: 9 }],
  '2026-03-01': [{}, { calories: 200, trainingTime: 3, standCount: 6 }],
};

// Fixes today as 10 March 2026, which makes March the first month shown and 11 March a day in the
// future.
beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) }));

it('shows the reached goals of each day, and passes on the tapped day', async () => {
  // Entries carry no date; their position in the list gives the day, so the second entry of March
  // is 2 March.
  const requestActivity = mockRequest('_onGetTodayTargetStatisticData', ({ startTime }) => ({
    count_step: monthlyActivities[formatDate(Number(startTime), 'YYYY-MM-DD')],
  }));
  const dateSelectCallBack = jest.fn();
  const { pop } = renderScreen(TodayTargetSelectDateScreenView, {
    mac: 'aa:bb',
    targetData,
    dateSelectCallBack,
  });
  await advanceTime();
  // 200 of 400 calories, 3 of 30 minutes and 6 of 12 times standing give 50, 10 and 50.
  expect(getRingPercentages(findElement('Mar 2'))).toEqual(['50 10 50']);
  // The list for March ends at day 2, so later days have empty rings.
  expect(getRingPercentages(findElement('Mar 3'))).toEqual(['0 0 0']);

  // At the top of the list, the key loads the previous month, which then stands above March.
  fireEvent.keyDown(findElement('Mar,2026'), { key: 'ArrowUp' });
  await advanceTime();
  expect(getScreenText()).toMatch(/^Filter by date \| Feb,2026 \| .* \| Mar,2026 \| /);
  // One request per month, the current one first, each ending on the month's last day.
  expect(
    requestActivity.mock.calls.map(([{ deviceId, endTime }]) => [
      deviceId,
      formatDate(Number(endTime), 'MM-DD'),
    ]),
  ).toEqual([
    ['aa:bb', '03-31'],
    ['aa:bb', '02-28'],
  ]);
  // 100 of 400, 15 of 30 and 9 of 12.
  expect(getRingPercentages(findElement('Feb 3'))).toEqual(['25 50 75']);

  // Tomorrow can't be selected: the tap must neither call back nor close the screen. The single
  // `pop` at the end belongs to 3 February.
  await tap('Mar 11');
  expect(dateSelectCallBack).not.toHaveBeenCalled();
  await tap('Feb 3');
  expect(dateSelectCallBack.mock.calls).toEqual([[new Date(2026, 1, 3)]]);
  expect(pop).toHaveBeenCalledTimes(1);
});

// An empty answer and a rejected request must lead to different messages.
it.each([
  ['the cloud has no data', () => undefined, 'No data available'],
  ['the request fails', () => Promise.reject(new Error('offline')), 'Network error'],
])('shows a message if %s', async (_, respond, message) => {
  mockRequest('_onGetTodayTargetStatisticData', respond);
  renderScreen(TodayTargetSelectDateScreenView, { mac: 'aa:bb', targetData });
  await advanceTime();
  expect(getScreenText().endsWith(` | ${message}`)).toBe(true);
});
