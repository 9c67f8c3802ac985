import { createTestNavigation } from '../../app/navigation/testing';
import { toastShort } from '../../app/widgets/toast';
import type { DayQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { CloudFailure } from '../../cloud/http';
import { formatDate } from '../../platform/dates/calendar';
import { appEvents } from '../../platform/events';
import { defaultTimeZone, setTimeZone } from '../../platform/testing';
import { mockNetwork } from '../testing';
import type { TodayTargetStatisticData } from './activity';
import { type TodayTargetParams, TodayTargetStatisticScreen } from './TodayTargetStatisticScreen';

type Query = DayQuery & { statisticType: number };
type QueryResponse = { code: number; data: TodayTargetStatisticData };

const mockQuery = jest.fn<void, [Query, (response: QueryResponse) => void, (failure: object) => void]>();

jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));
jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onGetTodayTargetStatisticData = (...args: Parameters<typeof mockQuery>) => mockQuery(...args);
  },
}));

const targetData = { stepValue: 5000, distanceValue: 5, kcalValue: 400, exerDuration: 30, standTime: 12 };
const createTotals = (totalCalories: number) => ({
  total: { totalCalories, totalSteps: 0, totalTrainingTime: 0, totalStandCount: 0 },
});

/** Returns the type, start and end of each requested range. */
const getRequestedRanges = () =>
  mockQuery.mock.calls.map(([{ startTime, endTime, statisticType }]) =>
    [statisticType, ...[startTime, endTime].map((time) => formatDate(Number(time), 'MM-DD HH:mm:ss'))].join(
      ' ',
    ),
  );

let model: TodayTargetStatisticScreen;

async function openScreen(languageId = 'en') {
  const navigation = createTestNavigation<TodayTargetParams>({ mac: 'aa:bb', targetData });
  model = new TodayTargetStatisticScreen(navigation, languageId);
  model.onMount();
  await jest.advanceTimersByTimeAsync(600);
  return { model, navigation };
}

beforeEach(() => {
  setTimeZone('Europe/Berlin');
  // The clocks go forward on this Sunday.
  jest.useFakeTimers({ now: new Date(2024, 2, 31, 12) });
  mockQuery.mockReset();
});
afterEach(() => {
  model.onUnmount();
  jest.useRealTimers();
  setTimeZone(defaultTimeZone);
});

it('shows the activity of today and this week, even if the clocks change', async () => {
  const { model, navigation } = await openScreen();
  expect(navigation.params.title).toBe('Mar 31,2024');
  expect(model.state.week.map((date) => date.getDate())).toEqual([25, 26, 27, 28, 29, 30, 31]);
  expect(getRequestedRanges()).toEqual([
    '1 03-31 00:00:00 03-31 23:59:59',
    '2 03-25 00:00:00 03-31 23:59:59',
  ]);
});

it('shows the day selected last, even if an earlier request ends later', async () => {
  const { model } = await openScreen();
  const [monday, tuesday] = model.state.week;
  if (monday) model.selectDay(monday);
  await jest.advanceTimersByTimeAsync(500);
  if (tuesday) model.selectDay(tuesday);
  await jest.advanceTimersByTimeAsync(600);
  const [, mondayRequest, tuesdayRequest] = mockQuery.mock.calls.filter(
    ([{ statisticType }]) => statisticType === 1,
  );
  tuesdayRequest?.[1]({ code: 2000, data: createTotals(2) });
  mondayRequest?.[1]({ code: 2000, data: createTotals(1) });
  await jest.advanceTimersByTimeAsync(0);
  expect(model.state).toMatchObject({ isLoading: false, activity: { calories: 2 } });
});

it('shows the new day at midnight', async () => {
  await openScreen();
  const previousDay = model.state.date.getTime();
  mockQuery.mockClear();
  jest.setSystemTime(new Date(2024, 3, 1));
  appEvents.emit('NewDay', { previousDayStart: previousDay });
  await jest.advanceTimersByTimeAsync(600);
  expect(getRequestedRanges()).toEqual([
    '1 04-01 00:00:00 04-01 23:59:59',
    '2 04-01 00:00:00 04-07 23:59:59',
  ]);
});

it('loads the day and its week again after each upload, and keeps the values meanwhile', async () => {
  const { model } = await openScreen();
  const respond = async (calories: number) => {
    const week = [{ calories, trainingTime: 0, standCount: 0, logTime: '' }];
    mockQuery.mock.calls.at(-2)?.[1]({ code: 2000, data: createTotals(calories) });
    mockQuery.mock.calls.at(-1)?.[1]({ code: 2000, data: { count_step: week } });
    await jest.advanceTimersByTimeAsync(0);
  };
  const getShownCalories = () => [model.state.activity?.calories, model.state.weekActivities[0]?.calories];
  await respond(300);
  for (const calories of [400, 500]) {
    const previousState = model.state;
    appEvents.emit('RecordsUploaded');
    await jest.advanceTimersByTimeAsync(600);
    expect(model.state).toBe(previousState);
    await respond(calories);
    expect(getShownCalories()).toEqual([calories, calories]);
  }
  expect(getRequestedRanges().slice(4)).toEqual(getRequestedRanges().slice(0, 2));
});

it.each(['ja', 'ko', 'zh-CN'])('starts the date in the title with the year: %s', async (languageId) => {
  const { navigation } = await openScreen(languageId);
  expect(navigation.params.title).toBe('2024-03-31');
});

it('shows a selected day and its week, or an error if the cloud does not respond', async () => {
  const { model, navigation } = await openScreen();
  navigation.params.editDateTime?.();
  const [, params] = navigation.navigate.mock.lastCall ?? [];
  (params as { dateSelectCallBack(date: Date): void }).dateSelectCallBack(new Date(2024, 0, 1));
  expect(navigation.params.title).toBe('Jan 1,2024');
  await jest.advanceTimersByTimeAsync(600);
  expect(getRequestedRanges().slice(2)).toEqual([
    '1 01-01 00:00:00 01-01 23:59:59',
    '2 01-01 00:00:00 01-07 23:59:59',
  ]);
  mockQuery.mock.calls[2]?.[2](new CloudFailure({ message: 'offline' }));
  await jest.advanceTimersByTimeAsync(0);
  expect(model.state.activity).toBeUndefined();
  expect(toastShort).toHaveBeenCalledWith('Network error');
});

it.each([
  ['after the requests have failed', true],
  ['before the lost requests have failed', false],
])('requests the day and its week again if the network returns %s', async (_, hasFailed) => {
  const returnNetwork = mockNetwork();
  const { model } = await openScreen();
  const failRequests = () => {
    for (const request of mockQuery.mock.calls.slice(0, 2))
      request[2](new CloudFailure({ message: 'offline' }));
    return jest.advanceTimersByTimeAsync(0);
  };
  if (hasFailed) await failRequests();
  returnNetwork();
  await jest.advanceTimersByTimeAsync(600);
  expect(getRequestedRanges().slice(2)).toEqual([
    '1 03-31 00:00:00 03-31 23:59:59',
    '2 03-25 00:00:00 03-31 23:59:59',
  ]);
  const monday = { calories: 3, trainingTime: 0, standCount: 0, logTime: '' };
  mockQuery.mock.calls[2]?.[1]({ code: 2000, data: createTotals(2) });
  mockQuery.mock.calls[3]?.[1]({ code: 2000, data: { count_step: [monday] } });
  await jest.advanceTimersByTimeAsync(0);
  if (!hasFailed) await failRequests();
  expect(model.state).toMatchObject({
    isLoading: false,
    activity: { calories: 2 },
    weekActivities: [{ calories: 3 }],
  });
});
