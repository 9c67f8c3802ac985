/*
 * Tests the screen with the goals of one day and its week, mostly through the rendered view. The
 * cloud request is replaced by one that stays open until the test settles it, so each test decides
 * in which order answers and failures arrive. Opening the screen normally sends two requests,
 * first for the day and then for its week, and later ones are appended to `requests`. The tests
 * therefore find requests by their position in that list.
 */
import { act } from '@testing-library/react';
import {
  advanceTime,
  getScreenText,
  getSelectedOptions,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { createTestNavigation } from '../../app/navigation/testing';
import { mockRequest } from '../../cloud/testing';
import { formatDate } from '../../platform/dates/calendar';
import { appEvents } from '../../platform/events';
import { defaultTimeZone, setTimeZone } from '../../platform/testing';
import { getChartValues, tapChart } from '../chart/testing';
import { isFaded, mockNetwork } from '../testing';
import type { TodayTargetStatisticData } from './activity';
import type { TodayTargetDateParams } from './TodayTargetSelectDateScreen';
import { type TodayTargetParams, TodayTargetStatisticScreen } from './TodayTargetStatisticScreen';
import { TodayTargetStatisticScreenView } from './TodayTargetStatisticScreenView';
import { getRingPercentages } from './testing';

jest.mock('../../cloud/VmWatchFetchAccess');

interface ActivityRequest {
  /** Type, start and end of the requested range. */
  range: string;
  /**
   * Without data, this answers like a cloud that has no records for the range.
   */
  respond: (data?: TodayTargetStatisticData) => Promise<void>;
  fail: () => Promise<void>;
}

/**
 * These goals turn the values below into round percentages: 500 of 1000 kcal is 50, and 18 of 30
 * minutes is 60.
 */
const targetData = { stepValue: 5000, distanceValue: 5, kcalValue: 1000, exerDuration: 30, standTime: 12 };
const createTotals = (totalCalories: number) => ({
  total: { totalCalories, totalSteps: 0, totalTrainingTime: 0, totalStandCount: 0 },
});
/**
 * A week's answer has one record for each day, starting on Monday, so a single record fills only
 * Monday's rings.
 */
const createWeek = (mondayCalories: number) => ({
  count_step: [{ calories: mondayCalories, trainingTime: 0, standCount: 0, logTime: '' }],
});

let requests: ActivityRequest[];
/**
 * The promise stays pending until the test calls `respond` or `fail`, which makes loading states
 * and overtaking answers visible.
 */
const requestActivity = mockRequest(
  '_onGetTodayTargetStatisticData',
  ({ startTime, endTime, statisticType }) =>
    new Promise((resolve, reject) => {
      // Formatting in the current time zone shows whether a range starts and ends at local
      // midnight, even on the day when the clocks change.
      const [from, to] = [startTime, endTime].map((time) => formatDate(Number(time), 'MM-DD HH:mm:ss'));
      requests.push({
        range: `${statisticType} ${from} ${to}`,
        respond: (data) => {
          resolve(data);
          // Letting time pass here means that the answer has reached the screen when the awaited
          // call ends.
          return advanceTime();
        },
        fail: () => {
          reject(new Error('offline'));
          return advanceTime();
        },
      });
    }),
);

const getRequestedRanges = () => requests.map(({ range }) => range);

/**
 * The model waits for the slide animation before it sends anything, so the requests exist only
 * after time has advanced. `params` override the defaults, for instance to leave out the MAC
 * address.
 */
async function openScreen(params: Partial<TodayTargetParams> = {}) {
  const navigation = renderScreen(TodayTargetStatisticScreenView, { mac: 'aa:bb', targetData, ...params });
  await advanceTime();
  return navigation;
}

/**
 * Returns the text of the calorie card, which is `_` while there is no value.
 */
const getCalories = () => /CALORIE \| CURRENT \| (\S+) \| Kcal/.exec(getScreenText())?.[1];
/** Returns the share of the calorie goal that was reached on Monday. */
const getMondayPercentage = () => getRingPercentages()[0]?.split(' ')[0];

beforeEach(() => {
  requests = [];
  // The zone has to be set before the clock, because `new Date(2024, 2, 31, 12)` is read as local
  // time.
  setTimeZone('Europe/Berlin');
  // The clocks go forward on this Sunday.
  jest.useFakeTimers({ now: new Date(2024, 2, 31, 12) });
});
afterEach(() => setTimeZone(defaultTimeZone));

it('shows the activity of today and this week, even if the clocks change', async () => {
  await openScreen();
  expect(getScreenText()).toMatch(/^Mar 31,2024 \| Mon. \| /);
  const days = [...document.querySelectorAll('[role=radio]')];
  expect(days.map((day) => day.getAttribute('aria-label'))).toEqual([
    'Mon., Mar 25',
    'Tue., Mar 26',
    'Wed., Mar 27',
    'Thu., Mar 28',
    'Fri., Mar 29',
    'Sat., Mar 30',
    'Sun., Mar 31',
  ]);
  const selectedDays = days.filter((day) => day.getAttribute('aria-checked') === 'true');
  expect(selectedDays.map(({ textContent }) => textContent)).toEqual(['Sun.']);
  expect(getRequestedRanges()).toEqual([
    '1 03-31 00:00:00 03-31 23:59:59',
    '2 03-25 00:00:00 03-31 23:59:59',
  ]);
  // The records are running totals with the newest first, as the cloud sends them.
  await requests[0]?.respond({
    total: { totalSteps: 5763, totalCalories: 1234, totalTrainingTime: 24, totalStandCount: 3 },
    count_step: [
      { logTime: '2024-03-31 15:20:00', calories: 1234, trainingTime: 24, standCount: 3 },
      { logTime: '2024-03-31 09:20:00', calories: 30, trainingTime: 7, standCount: 1 },
    ],
  });
  await requests[1]?.respond({
    count_step: [null, { logTime: '', calories: 500, trainingTime: 18, standCount: 3 }],
  });
  // Each bar is the growth since the previous hour: 1234 - 30 = 1204 kcal, 24 - 7 = 17 minutes and
  // 3 - 1 = 2 times at 15:00. The first hour keeps its total.
  expect([0, 1, 2].map(getChartValues)).toEqual([
    '09:00 30, 15:00 1204',
    '09:00 7, 15:00 17',
    '09:00 1, 15:00 2',
  ]);
  expect([0, 1, 2].map((chartIndex) => tapChart('15:00', chartIndex))).toEqual([
    '15:00 | 1,204 Kcal',
    '15:00 | 17 min',
    '15:00 | 2 times',
  ]);
  for (const goal of [
    'CALORIE | CURRENT | 1,234 | Kcal | GOAL | 1,000 | Kcal',
    'EXERCISE | CURRENT | 24 | min | GOAL | 30 | min',
    'STAND | CURRENT | 3 | times | GOAL | 12 | times | STEPS | 5,763',
  ])
    expect(getScreenText()).toContain(goal);
  const noActivity = '0 0 0';
  // Monday's record is null and Tuesday reached 500 of 1000, 18 of 30 and 3 of 12. Sunday's small
  // rings stay at zero because the strip uses only the week's answer. The last entry is the large
  // ring of the selected day, where 1234 of 1000 kcal is shown as 100.
  expect(getRingPercentages()).toEqual([noActivity, '50 60 25', ...Array(5).fill(noActivity), '100 80 25']);
});

it("sends no request until the card on the home tab has passed the watch's MAC address", async () => {
  let resolveParams = () => {};
  const paramsPromise = new Promise<Partial<TodayTargetParams>>((resolve) => {
    resolveParams = () => resolve({ mac: 'aa:bb' });
  });
  await openScreen({ mac: '', paramsPromise });
  // Opening has already let the slide delay pass, so only the pending parameters hold the requests
  // back.
  expect(requests).toEqual([]);
  resolveParams();
  await advanceTime();
  // Both requests read the MAC address after the wait. Reading it earlier would send the empty
  // one.
  expect(requestActivity.mock.calls).toMatchObject([[{ deviceId: 'aa:bb' }], [{ deviceId: 'aa:bb' }]]);
});

it('reports that a day has no data only after the cloud has responded', async () => {
  await openScreen();
  expect(getScreenText()).not.toContain('No data');
  await requests[0]?.respond();
  // An answer without data gives an empty list of hours, which each of the three cards reports.
  // Before the answer there is no activity at all, and that does not count as empty.
  expect(getScreenText().match(/No data/g)).toHaveLength(3);
});

it("shows the user's goals as soon as they have loaded", async () => {
  const goals = { ...targetData, kcalValue: 700 };
  const { navigate } = await openScreen({ goalsPromise: Promise.resolve(goals) });
  expect(getScreenText()).toContain('CALORIE | CURRENT | _ | Kcal | GOAL | 700 | Kcal');
  await tap('Filter by date');
  // The calendar must get the loaded goals from the state, since the `targetData` parameter still
  // has the defaults.
  expect(navigate.mock.lastCall?.[1]).toMatchObject({ targetData: goals });
});

it('shows the day selected last, even if an earlier request ends later', async () => {
  await openScreen();
  await tap('Mon.', 'Tue.');
  // The first two requests come from opening the screen. A tap within the week adds only a request
  // for the day, as the week stays the same.
  expect(getRequestedRanges().slice(2)).toEqual([
    '1 03-25 00:00:00 03-25 23:59:59',
    '1 03-26 00:00:00 03-26 23:59:59',
  ]);
  const [, , mondayRequest, tuesdayRequest] = requests;
  // Tuesday was selected last but is answered first. Monday's late answer must neither replace the
  // 2 nor change the title.
  await tuesdayRequest?.respond(createTotals(2));
  await mondayRequest?.respond(createTotals(1));
  expect([getCalories(), isFaded()]).toEqual(['2', false]);
  expect(getScreenText()).toMatch(/^Mar 26,2024 /);
});

it('shows the new day at midnight, unless the user looks at an earlier day', async () => {
  await openScreen();
  const startNewDay = () => {
    act(() => appEvents.emit('NewDay', { previousDay: '2024-03-31' }));
    return advanceTime();
  };
  // The clock now stands on Monday, April 1, while the screen still shows the week that ended on
  // March 31.
  jest.setSystemTime(new Date(2024, 3, 1));
  await tap('Sat.');
  await startNewDay();
  // Saturday is not the day that has just ended, so the event leaves the selection alone and only
  // the tap has sent a request.
  expect(getRequestedRanges().slice(2)).toEqual(['1 03-30 00:00:00 03-30 23:59:59']);
  await tap('Sun.');
  await startNewDay();
  // Two requests from opening and one for each tap come first, so index 4 is where the new day
  // starts. April 1 is a Monday, so its week is a new one too.
  expect(getRequestedRanges().slice(4)).toEqual([
    '1 04-01 00:00:00 04-01 23:59:59',
    '2 04-01 00:00:00 04-07 23:59:59',
  ]);
});

it('shows the selected day and its week after a flight, with their new values', async () => {
  await openScreen();
  await tap('Tue.');
  await requests.at(-1)?.respond(createTotals(300));
  // Midnight of March 26 in Berlin is still the evening of March 25 in New York. The selected day
  // is kept as text, so it does not move with the zone.
  setTimeZone('America/New_York');
  await tap('Thu.');
  expect(getSelectedOptions()).toEqual(['Thu.']);
  await tap('Tue.');
  appEvents.emit('TimeZoneUploaded');
  await advanceTime();
  expect(getRequestedRanges().slice(-2)).toEqual([
    '1 03-26 00:00:00 03-26 23:59:59',
    '2 03-25 00:00:00 03-31 23:59:59',
  ]);
  // The day is requested before its week, so the last but one request is the day's.
  await requests.at(-2)?.respond(createTotals(400));
  expect(getScreenText()).toMatch(/^Mar 26,2024 /);
  expect([getSelectedOptions(), getCalories()]).toEqual([['Tue.'], '400']);
});

it('loads the day and its week again after each upload, and keeps the values meanwhile', async () => {
  await openScreen();
  const respond = async (calories: number) => {
    await requests.at(-2)?.respond(createTotals(calories));
    await requests.at(-1)?.respond(createWeek(calories));
  };
  await respond(300);
  for (const calories of [400, 500]) {
    const previousText = getScreenText();
    appEvents.emit('RecordsUploaded');
    await advanceTime();
    // A reload of the same day must not fade or clear what is shown, unlike the selection of
    // another day.
    expect([getScreenText(), isFaded()]).toEqual([previousText, false]);
    await respond(calories);
    // With a goal of 1000 kcal, the percentage is the calories divided by 10: 400 gives 40.
    expect([getCalories(), getMondayPercentage()]).toEqual([`${calories}`, `${calories / 10}`]);
  }
  // Opening and the first upload take two requests each, so index 4 starts those of the second
  // upload.
  expect(getRequestedRanges().slice(4)).toEqual(getRequestedRanges().slice(0, 2));
});

it.each(['ja', 'ko', 'zh-CN'])('starts the date in the title with the year: %s', (languageId) => {
  const navigation = createTestNavigation<TodayTargetParams>({ mac: 'aa:bb', targetData });
  // The model is used without its view here, because the title depends only on the language passed
  // to it.
  const model = new TodayTargetStatisticScreen(navigation, languageId);
  model.onMount();
  expect(navigation.params.title).toBe('2024-03-31');
  model.onUnmount();
});

it('shows a day selected in the calendar and its week, or an error if the cloud does not respond', async () => {
  const { navigate } = await openScreen();
  await requests[0]?.respond(createTotals(300));
  await tap('Filter by date');
  const [route, params] = navigate.mock.lastCall ?? [];
  expect([route, params]).toEqual([
    'todayTargetSelectDateScreen',
    { mac: 'aa:bb', targetData, dateSelectCallBack: expect.any(Function) },
  ]);
  // Calls the callback as the calendar would. January 1, 2024 is a Monday, so its week runs until
  // January 7.
  act(() => (params as TodayTargetDateParams).dateSelectCallBack(new Date(2024, 0, 1)));
  await advanceTime();
  expect(getScreenText()).toMatch(/^Jan 1,2024 /);
  expect(getRequestedRanges().slice(2)).toEqual([
    '1 01-01 00:00:00 01-01 23:59:59',
    '2 01-01 00:00:00 01-07 23:59:59',
  ]);
  // The old day's 300 stays visible but faded until the new request ends.
  expect([getCalories(), isFaded()]).toEqual(['300', true]);
  await requests[2]?.fail();
  // A failure removes the old value, which would otherwise pass for that of January 1.
  expect([getCalories(), isFaded()]).toEqual(['_', false]);
  expect(getScreenText()).toMatch(/ \| Network error$/);
});

it.each([
  ['after the requests have failed', true],
  ['before the lost requests have failed', false],
])('requests the day and its week again if the network returns %s', async (_, hasFailed) => {
  const returnNetwork = mockNetwork();
  await openScreen();
  const failRequests = async () => {
    // Only the first two requests are failed. Those sent after the network has returned stay open.
    for (const request of requests.slice(0, 2)) await request.fail();
  };
  if (hasFailed) await failRequests();
  returnNetwork();
  await advanceTime();
  expect(getRequestedRanges().slice(2)).toEqual([
    '1 03-31 00:00:00 03-31 23:59:59',
    '2 03-25 00:00:00 03-31 23:59:59',
  ]);
  await requests[2]?.respond(createTotals(2));
  await requests[3]?.respond(createWeek(300));
  // The late failures belong to replaced requests, so they must not clear the values that have
  // arrived since.
  if (!hasFailed) await failRequests();
  expect([getCalories(), getMondayPercentage(), isFaded()]).toEqual(['2', '30', false]);
});
