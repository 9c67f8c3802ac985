/*
 * Renders the whole training load screen against a mocked cloud request and compares its visible
 * text, chart values and marker position. The clock is faked, so the seven days are known, and
 * advanceTime has to run before a response shows up on the screen. Further tests cover midnight, a
 * failed request and a change of time zone.
 */
import { act, screen } from '@testing-library/react';
import {
  advanceTime,
  getScreenText,
  openNextScreen,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { mockRequest } from '../../cloud/testing';
import { WATCH } from '../../device/testing';
import { formatDate } from '../../platform/dates/calendar';
import { appEvents } from '../../platform/events';
import { defaultTimeZone, setTimeZone } from '../../platform/testing';
import { DateSelectScreenView } from '../calendar/DateSelectScreenView';
import { getChartValues, tapChart } from '../chart/testing';
import { TrainingLoadScreenView } from './TrainingLoadScreenView';

// Jest moves this call above the imports. That matters because TrainingLoadScreen creates its
// cloud access as soon as its module is loaded.
jest.mock('../../cloud/VmWatchFetchAccess');

const requestTrainingLoad = mockRequest('_onGetTrainingLoadData', () => undefined);

// Months count from 0, so this is noon on March 10, and the seven days start on March 4.
beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) }));
// The last tests change the time zone, which would otherwise carry over to the tests after them.
afterEach(() => setTimeZone(defaultTimeZone));

// A total of 320 is 20 above the start of the third level, which spans 500: (2 + 20 / 500) / 4 =
// 51%.
it.each([
  [
    'the lowest level if there are no workouts',
    {},
    '0 | Low intensity | 0 | 20 | 40 | 60 | 80 | 100 | No data | 2026-03-04~2026-03-10 | ' +
      'TRAINING LOAD | 0 | LEVEL | Low',
    '',
    '0%',
  ],
  [
    'the level of the total',
    {
      motion_mode: [
        // The cloud sends dates in several formats.
        { logTime: new Date(2026, 2, 8).getTime(), trainingLoad: 50 },
        { logTime: String(new Date(2026, 2, 9).getTime()), trainingLoad: 70 },
        { logTime: '2026-03-10', trainingLoad: 200 },
      ],
      total: { totalTrainingLoad: 320 },
    },
    '320 | Moderate to high intensity | 0 | 50 | 100 | 150 | 200 | 03/08 | 03/09 | 03/10 | 2026-03-04~2026-03-10 | ' +
      'TRAINING LOAD | 320 | LEVEL | High',
    '03/08 50, 03/09 70, 03/10 200',
    '51%',
  ],
])('shows %s', async (_, response, text, chartValues, scalePosition) => {
  requestTrainingLoad.mockReturnValue(response);
  renderScreen(TrainingLoadScreenView, { connectedMac: WATCH.mac, pid: WATCH.pid });
  // No level may appear before the response has arrived, not even the lowest one.
  expect(screen.queryByText(/intensity/)).toBeNull();
  await advanceTime();
  expect(getScreenText()).toBe(
    `Training load | ${text} | LAST 7 DAYS | Low | Optimal | High | Over | QIV Watch Kesto_a2b1 | Data source`,
  );
  expect(getChartValues()).toBe(chartValues);
  if (chartValues) expect(tapChart('03/09')).toBe('03/09 | 70');
  // The marker is the element with an inline left position in the view that follows the title.
  const scale = screen.getByText('LAST 7 DAYS').nextElementSibling;
  expect(scale?.querySelector<HTMLElement>('[style*="left:"]')?.style.left).toBe(scalePosition);
});

// The second request fails, so the old total of 320 must give way to the placeholder while the
// dates still move on by a day.
it('moves on to the new day at midnight, and shows no values if they cannot be loaded', async () => {
  requestTrainingLoad
    .mockReturnValueOnce({ motion_mode: [], total: { totalTrainingLoad: 320 } })
    .mockRejectedValueOnce(new Error('offline'));
  renderScreen(TrainingLoadScreenView, { connectedMac: WATCH.mac, pid: WATCH.pid });
  await advanceTime();
  expect(getScreenText()).toMatch(/^Training load \| 320 \| .* \| 2026-03-04~2026-03-10 \|/);
  jest.setSystemTime(new Date(2026, 2, 11));
  act(() => appEvents.emit('NewDay', { previousDay: '2026-03-10' }));
  await advanceTime();
  expect(getScreenText()).toMatch(/^Training load \| _ \| 2026-03-05~2026-03-11 \| .* \| Network error$/);
});

it.each([
  ['west if the last one is today', 10, 'America/Los_Angeles'],
  ['west if the last one is an earlier day', 8, 'America/Los_Angeles'],
  ['east if the last one is an earlier day', 8, 'Asia/Tokyo'],
])('requests the same seven days again after a flight to the %s', async (_, lastDay, timeZone) => {
  setTimeZone('Europe/Berlin');
  // Sets noon again, because the time set before each test was noon in the default time zone.
  jest.setSystemTime(new Date(2026, 2, 10, 12));
  requestTrainingLoad.mockReturnValue({ total: { totalTrainingLoad: 320 }, motion_mode: [] });
  const navigation = renderScreen(TrainingLoadScreenView, { connectedMac: WATCH.mac, pid: WATCH.pid });
  await tap('Filter by date');
  await openNextScreen(DateSelectScreenView, navigation);
  await tap(`Mar ${lastDay}`);

  setTimeZone(timeZone);
  requestTrainingLoad.mockReturnValue({ total: { totalTrainingLoad: 250 }, motion_mode: [] });
  appEvents.emit('TimeZoneUploaded');
  await advanceTime();
  // The expected limits are computed after the change of time zone, so the same calendar days must
  // be requested with the new zone's midnights. For a last day of 8, they run from March 2 to
  // March 8.
  expect(requestTrainingLoad.mock.lastCall).toMatchObject([
    {
      startTime: new Date(2026, 2, lastDay - 6).getTime(),
      endTime: new Date(2026, 2, lastDay, 23, 59, 59).getTime(),
    },
  ]);
  const days = [lastDay - 6, lastDay].map((day) => formatDate(new Date(2026, 2, day), 'YYYY-MM-DD'));
  expect(getScreenText()).toMatch(/^Training load \| 250 \|/);
  expect(getScreenText()).toContain(`| ${days.join('~')} |`);
});
