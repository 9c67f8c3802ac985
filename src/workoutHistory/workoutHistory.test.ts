import { createTestNavigation } from '../app/navigation/testing';
import * as toast from '../app/widgets/toast';
import { CloudFailure } from '../cloud/http';
import { setTextDirection } from '../i18n/rightToLeft';
import { setLanguage } from '../i18n/testing/setLanguage';
import { DataCache, LengthUnit } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { systemServices } from '../platform/systemServices';
import { HourTimeUnit } from '../platform/units';
import { DetailTrajectoryHistoryScreen } from './detail/DetailTrajectoryHistoryScreen';
import { formatStartTime, getSpeedBarProps } from './detail/detailFormats';
import { getEffectLevelKey } from './detail/effectLevels';
import { _changeMinSecondText } from './detail/heartRateZones';
import { getHeartRateZoneSeconds } from './detail/SportDetailHeartRateIntervalView';
import { HomeExerciseHistoryScreen } from './list/HomeExerciseHistoryScreen';
import { formatMonth } from './list/MonthCard';
import { formatWorkoutSummary } from './list/WorkoutRow';
import { createExerciseStatistics } from './statistics/exerciseStatistics';
import { createTotalCards } from './statistics/TotalCards';
import { formatCalories, formatCount, formatDistanceWithUnit, formatTotalDistance } from './workoutFormats';
import type { ExerciseHistoryItem, MotionRecordingMonth } from './workoutRecords';

type CloudResponse = { code: number; data: unknown };
type CloudMethodMock = jest.Mock<
  void,
  [Record<string, unknown>, (response: CloudResponse) => void, (failure: object) => void]
>;

const mockList: CloudMethodMock = jest.fn();
const mockDetail: CloudMethodMock = jest.fn();
const mockTrack = jest.fn();

jest.mock('../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onQueryUserMotionRecordingDataList = mockList;
    _onQueryUserMotionRecordDetail = mockDetail;
    _onGetSportsListSequence = (_: object, onSuccess: (response: CloudResponse) => void) =>
      onSuccess({ code: 2000, data: [] });
  },
}));
jest.mock('../device/SportTrajectoryPresence', () => ({
  SportTrajectoryPresence: class {
    _getTrajectoryDataList = mockTrack;
  },
}));

const waitForUpdates = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
let toasts: jest.SpyInstance;

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  jest.useFakeTimers();
  for (const mock of [mockList, mockDetail, mockTrack]) mock.mockReset();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  toasts = jest.spyOn(toast, 'toastShort').mockReturnValue(undefined as never);
  toasts.mockClear();
  setUnits({});
});
afterEach(() => {
  jest.useRealTimers();
  setLanguage('en');
});

/** Sets the user's units. Defaults to kilometres and 24-hour format. */
function setUnits({ isMiles = false, is12Hours = false }): void {
  const { unitProps } = DataCache.getInstance();
  unitProps.lengthUnitType = isMiles ? LengthUnit.IN_MI : LengthUnit.CM_KM;
  unitProps.hourTimeUnit = is12Hours ? HourTimeUnit.HourTime12 : HourTimeUnit.HourTime24;
}

const createMonth = (date: string, ...ids: number[]): MotionRecordingMonth => ({
  date,
  // The calories differ from the sum of the workouts, because the list must show the cloud's totals.
  total: { totalDistance: ids.length, totalCount: ids.length, totalCalories: 101 * ids.length },
  data: ids.map((id) => ({
    id,
    index: 0,
    type: 'outdoor_running',
    startTime: `${date}-05 13:05:0${id}`,
    distance: 1000,
    duration: '00:06:00',
    calories: 100,
    movementTrack: id === 1 ? 'track' : '',
  })),
});

describe('the list of workouts', () => {
  /** Responds to the latest request, or to an earlier one. */
  const respond = async (
    pages: number,
    list: MotionRecordingMonth[],
    requestNumber = mockList.mock.calls.length,
  ) => {
    mockList.mock.calls[requestNumber - 1]?.[1]({ code: 2000, data: { list, pages } });
    await waitForUpdates(800);
  };
  const failRequest = async () => {
    mockList.mock.lastCall?.[2](new CloudFailure({ message: 'away' }));
    await waitForUpdates(800);
  };
  const getRequestedPages = () =>
    mockList.mock.calls.map(([{ sportType, pageNum }]) => `${sportType} ${pageNum}`);
  const getShownWorkouts = ({ visibleMonths }: HomeExerciseHistoryScreen) =>
    visibleMonths.map(({ timeData, data }) => `${timeData}: ${data.map(({ identifier }) => identifier)}`);

  async function openList() {
    const navigation = createTestNavigation({ connectedMac: 'aa' });
    const list = new HomeExerciseHistoryScreen(navigation);
    list.onMount();
    await waitForUpdates();
    return { list, navigation };
  }

  it('ignores workouts without a start time, and counts missing values as 0', async () => {
    const { list } = await openList();
    const [first, second, third] = createMonth('2026-03', 1, 2, 3).data;
    const data = [
      first,
      { ...second, startTime: undefined },
      { ...third, distance: undefined, calories: '50' },
    ];
    const incompleteMonths = [
      { ...createMonth('2026-04', 4), total: undefined },
      { data: [] },
      { ...createMonth('2026-03'), data },
    ];
    await respond(1, incompleteMonths as MotionRecordingMonth[]);
    expect(getShownWorkouts(list)).toEqual(['2026-04: 4', '2026-03: 1,3']);
    expect(list.visibleMonths[0]?.totalData).toEqual({ totalDistance: 1, totalCount: 1, totalCalories: 100 });
    expect(list.visibleMonths[1]?.data[1]).toMatchObject({ exerciseValue: 0, exerciseKcal: 50 });
    expect(getRequestedPages()).toHaveLength(1);
  });

  it('stops loading after a response without a list', async () => {
    const { list } = await openList();
    await respond(3, null as never);
    expect([list.isLoadingVisible, getRequestedPages()]).toEqual([false, ['all 1']]);
  });

  it('shows a month only after all its workouts have been loaded', async () => {
    const { list } = await openList();
    await respond(2, [createMonth('2026-03', 1, 2), createMonth('2026-02', 3)]);
    expect(getShownWorkouts(list)).toEqual(['2026-03: 1,2']);
    list.toggleMonth(list.visibleMonths[0] as never);
    list.loadMore();
    await respond(2, [createMonth('2026-02', 4), createMonth('2026-03', 5)]);
    list.loadMore();
    expect(getRequestedPages()).toEqual(['all 1', 'all 2']);
    expect(getShownWorkouts(list)).toEqual(['2026-03: 1,2', '2026-02: 3,4', '2026-03: 5']);
    expect(list.visibleMonths[1]?.totalData.totalCalories).toBe(202);
    expect(list.selectedList.expandedMonthKeys).toEqual([list.visibleMonths[0]?.key]);
  });

  it('shows the loading indicator even before the watch is known', async () => {
    let resolveParams = (_: object) => {};
    const paramsPromise = new Promise<object>((resolve) => (resolveParams = resolve));
    const list = new HomeExerciseHistoryScreen(createTestNavigation({ connectedMac: '', paramsPromise }));
    list.onMount();
    await waitForUpdates(800);
    expect([getRequestedPages(), list.isLoadingVisible]).toEqual([[], true]);
    resolveParams({ connectedMac: 'aa' });
    await waitForUpdates();
    await respond(1, []);
    expect([getRequestedPages(), list.isLoadingVisible]).toEqual([['all 1'], false]);
  });

  it('loads more months until the screen is full, and beyond those that the user has already seen', async () => {
    const { list } = await openList();
    list.setMonthsPerScreen(1);
    await respond(9, [createMonth('2026-06', 1), createMonth('2026-05', 2)]);
    expect(getRequestedPages()).toHaveLength(2);
    list.loadMore();
    await respond(9, [createMonth('2026-05', 3)]);
    expect(getRequestedPages()).toHaveLength(3);
    await respond(9, [createMonth('2026-04', 4), createMonth('2026-03', 5)]);
    expect(getRequestedPages()).toHaveLength(3);
    expect(getShownWorkouts(list)).toHaveLength(3);
  });

  it('lists each workout once if a new one is uploaded before the second page is loaded', async () => {
    const { list } = await openList();
    await respond(2, [createMonth('2026-03', 5), createMonth('2026-02', 4, 3)]);
    list.loadMore();
    await respond(2, [createMonth('2026-02', 3, 2), createMonth('2026-01', 1)]);
    expect(getRequestedPages()).toEqual(['all 1', 'all 2']);
    expect(getShownWorkouts(list)).toEqual(['2026-03: 5', '2026-02: 4,3,2', '2026-01: 1']);
    expect(list.visibleMonths.map(({ totalData }) => totalData.totalCount)).toEqual([1, 3, 1]);
  });

  it('adds a late page to the sport that it was requested for', async () => {
    const { list } = await openList();
    list.selectSport(1);
    const [, sport] = list.state.sportKeys;
    expect(getRequestedPages()).toEqual(['all 1', `${sport} 1`]);
    await respond(3, [createMonth('2026-03', 1), createMonth('2026-02', 2)], 1);
    await respond(0, [createMonth('2026-03')], 2);
    expect(list.selectedList).toMatchObject({ sections: [], isLastPage: true });
    list.selectSport(0);
    list.loadMore();
    expect(getRequestedPages().at(-1)).toBe('all 2');
  });

  it('requests the same page again after a failure, and still shows the loaded months', async () => {
    const { list } = await openList();
    await failRequest();
    expect(toasts.mock.calls).toEqual([['away']]);
    expect(list.selectedList.hasFailed).toBe(true);
    list.loadNextPage();
    await respond(2, [createMonth('2026-03', 1)]);
    await failRequest();
    expect(getShownWorkouts(list)).toEqual(['2026-03: 1']);
    list.loadNextPage();
    expect(getRequestedPages()).toEqual(['all 1', 'all 1', 'all 2', 'all 2']);
  });

  it.each([
    [1, 'trajectoryHistoryScreen'],
    [2, 'detailHistoryScreen'],
  ])('opens workout %i on the screen %s, depending on whether it has a route', async (id, route) => {
    const { list, navigation } = await openList();
    await respond(1, [createMonth('2026-03', id)]);
    const [row] = list.visibleMonths[0]?.data ?? [];
    list.openWorkout(row as ExerciseHistoryItem);
    expect(navigation.navigate).toHaveBeenCalledWith(
      route,
      expect.objectContaining({ exerciseHistoryData: [row] }),
    );
  });
});

describe('a workout with a route', () => {
  const detailResponse = { code: 2000, data: { distance: 2500, dataFrom: 1, movementTrack: '' } };

  async function openDetail() {
    const row = { identifier: 7, movementTrack: 'track', exerciseValue: 1 } as ExerciseHistoryItem;
    const detail = new DetailTrajectoryHistoryScreen(
      createTestNavigation({ exerciseHistoryData: [row] }) as never,
    );
    detail.onMount();
    await waitForUpdates(500);
    return { detail, row };
  }

  it("updates the workout's row in the list, and then downloads the route", async () => {
    mockTrack.mockResolvedValue(true);
    const { row } = await openDetail();
    mockDetail.mock.lastCall?.[1](detailResponse);
    await waitForUpdates();
    expect(row).toMatchObject({ exerciseValue: 2.5, movementTrack: 'track' });
    expect(mockTrack.mock.lastCall[1]).toMatchObject({ path: 'track', dataFrom: 1 });
    mockTrack.mock.lastCall[2]([]);
    expect(toasts).toHaveBeenCalledTimes(1);
  });

  it('loads missing data again as soon as the phone is back online', async () => {
    const onBackOnline = jest.spyOn(systemServices, 'onBackOnline').mockReturnValue({ remove() {} });
    onBackOnline.mockClear();
    const { detail } = await openDetail();
    const [[goBackOnline] = [() => {}]] = onBackOnline.mock.calls;
    goBackOnline();
    expect(mockDetail).toHaveBeenCalledTimes(1);
    mockDetail.mock.lastCall?.[2](new CloudFailure({ message: 'away' }));
    await waitForUpdates();
    expect(detail.state.hasFailed).toBe(true);
    goBackOnline();
    mockDetail.mock.lastCall?.[1]({ code: 2000, data: null });
    await waitForUpdates();
    expect(detail.state.hasFailed).toBe(true);

    mockTrack.mockResolvedValueOnce(false).mockResolvedValueOnce(true);
    for (const hasFailed of [true, false]) {
      goBackOnline();
      mockDetail.mock.lastCall?.[1](detailResponse);
      await waitForUpdates();
      expect(detail.state.hasFailed).toBe(hasFailed);
    }
  });
});

it.each([
  [() => formatTotalDistance(99_999.5), '99,999.50', '62,136.96'],
  [() => formatTotalDistance(100_000), '100k', '62.14k'],
  [() => formatDistanceWithUnit(0), '0km', '0mi'],
  [() => formatDistanceWithUnit(0.98), '0.98 km', '0.61mi'],
  [() => `${formatCount(999)} ${formatCount(1234)}`, '999 1.234k', '999 1.234k'],
  [() => `${formatCalories(99_999)} ${formatCalories(100_000)}`, '99,999 100k', '99,999 100k'],
])('formats values in kilometres and in miles (%p)', (formatText, inKilometres, inMiles) => {
  expect(formatText()).toBe(inKilometres);
  setUnits({ isMiles: true });
  expect(formatText().toLowerCase()).toBe(inMiles);
});

it('keeps a Latin unit next to its number within right-to-left text', () => {
  const workout = { sportType: 'outdoor_running', exerciseValue: 2, exerciseKcal: 74 };
  setTextDirection('ar');
  const summary = formatWorkoutSummary({ ...workout, exerciseSpendTime: '00:16:00' } as ExerciseHistoryItem);
  setTextDirection('en');
  expect(summary).toMatch(/ \u206674\u00a0kcal\u2069 \u206600:16:00\u2069$/);
});

it.each([
  ['outdoor_running', "6'00", 12, "6'00MIN/KM", "9'39''MIN/MI", 1],
  ['outdoor_running', "5'00", 0, "5'00MIN/KM", "8'02''MIN/MI", 0.1],
  ['outdoor_running', "5'36", 10, "5'36MIN/KM", "9'00''MIN/MI", 1],
  ['outdoor_cycling', '', 20, '20KM/H', '12.43MI/HR', 0.5],
])(
  'shows the speed of %s (pace %s, %i km/h)',
  (sportType, avgPace, avgSpeed, expectedInKilometres, expectedInMiles, filledFraction) => {
    const workout = { sportType, avgPace, avgSpeed } as ExerciseHistoryItem;
    expect(getSpeedBarProps(workout)).toMatchObject({ filledFraction });
    expect(getSpeedBarProps(workout)?.text.toUpperCase()).toBe(expectedInKilometres);
    setUnits({ isMiles: true });
    expect(getSpeedBarProps(workout)?.text.toUpperCase()).toBe(expectedInMiles);
  },
);

it.each(['', 0, "0'00"])('shows no speed for a run without a distance (pace %p)', (avgPace) => {
  const workout = { sportType: 'indoor_running', avgPace, avgSpeed: 0 } as ExerciseHistoryItem;
  expect(getSpeedBarProps(workout)).toBeUndefined();
});

it("shows the start time in the user's 12-hour or 24-hour format", () => {
  setUnits({ is12Hours: true });
  expect(formatStartTime('2026-03-05 13:05:09', 'en')).toBe('Mar 05 2026 1:05:09 PM');
  expect(formatStartTime('2026-03-05 09:05:09', 'zh-CN')).toBe('2026/03/05 09:05:09 AM');
});

it.each([
  ['en', 'Mar, 2026', 'Mar 05 2026'],
  ['ja', '2026年03月', '2026/03/05'],
  ['ko', '2026년03월', '2026/03/05'],
])('uses the order of the language %s for dates', (languageId, month, day) => {
  setLanguage(languageId);
  expect(formatMonth('2026-03', languageId)).toBe(month);
  expect(formatStartTime('2026-03-05 13:05:09', languageId)).toBe(`${day} 13:05:09`);
});

describe('the time in each heart rate zone', () => {
  const samples = (count: number, value: number) => ({
    heartRate: { data: Array.from({ length: count }, () => ({ logTime: '', value })) },
  });
  it.each([
    ['the first watch model, from its samples', samples(120, 120), '2195045234', 3, '10:00'],
    [
      'a workout recorded by the phone, with one sample per second',
      { ...samples(90, 176), dataFrom: 1 },
      '888612945',
      0,
      '01:30',
    ],
    [
      "the second watch model, from the cloud's minutes",
      { warmUp: 12.508, dataFrom: 0 },
      '888612945',
      4,
      '12:30',
    ],
    ['a time with a rounding error', { warmUp: 2.05 }, '888612945', 4, '02:03'],
    ['more than an hour', { aerobicEndurance: 62.0834 }, '888612945', 2, '01:02:05'],
  ])('is calculated for %s', (_, detail, pid, zone, text) => {
    const seconds = getHeartRateZoneSeconds(detail, pid);
    expect(_changeMinSecondText(seconds[zone] ?? 0)).toBe(text);
    expect(seconds.filter(Boolean)).toHaveLength(1);
  });
});

it.each([
  ['aerobic', 1.2, 'relaxed'],
  ['aerobic', 3.5, 'aerobic_3'],
  ['anaerobic', 4.1, 'anaerobic_4'],
  ['anaerobic', 5.6, 'ultimate'],
] as const)('labels an %s effect of %f as %s', (type, value, level) => {
  expect(getEffectLevelKey(type, value)).toBe(level);
});

describe('the totals of a period', () => {
  const sport = [{ index: 1, startTime: '2026', distance: 1500, calories: 90 }];
  it.each([
    ['all', { totalDistance: 812.5, totalCalories: 9 }, 812.5, 1.5],
    ['outdoor_cycling', { totalDistance: 812.5, totalCalories: 9 }, 9, 90],
    ['yoga', { totalCalories: 9 }, 9, 90],
    ['hiking', { totalCalories: 9 }, 0, 1.5],
    ['mountaineering', { totalDistance: '812.5' as never }, 812.5, 1.5],
  ])('start with the most important value for %s', (key, total, headline, value) => {
    expect(createExerciseStatistics({ sport, total }, key)).toMatchObject({
      headlineValue: headline,
      bars: [{ value }],
    });
  });

  it('show one card per total, and put related totals on the same card', () => {
    const cards = createTotalCards({ totalCalories: 1200, totalSteps: 0, totalCount: 0 });
    expect(cards.map(({ type, values }) => [type, values.map(({ value }) => value)])).toEqual([
      ['energy', ['1,200']],
      ['count', ['0']],
    ]);
    expect(createTotalCards({ totalCalories: 1, totalSteps: 2 })[0]?.values).toHaveLength(2);
    setUnits({ isMiles: true });
    expect(createTotalCards({ totalAvgSpeed: 10 })[0]?.values).toMatchObject([
      { value: '6.21', unit: 'mi/hr' },
    ]);
  });
});
