/*
 * Tests the list of workouts, the detail screens, the statistics and their formats, mostly through
 * the text on the rendered screen. The cloud, the route download and the map are replaced by
 * mocks. Requests stay pending until a test calls the recorded success or failure callback, which
 * lets it choose the order of late and failed responses. Timers are fake, so time has to be
 * advanced after a response before the screen is checked. Units and language are global state that
 * is reset around each test.
 */
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { pressBackKey } from '../../sim/phone/backKey';
import { advanceTime, findElement, getScreenText, renderScreen, tap } from '../app/navigation/screenTesting';
import { createTestNavigation } from '../app/navigation/testing';
import type { MapViewProps } from '../app/widgets/map/mapProps';
import { onToast } from '../app/widgets/testing';
import { CloudFailure } from '../cloud/http';
import type { LoginInfo } from '../cloud/loginInfo';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { WatchAppearanceType } from '../device/enumerations';
import { setTextDirection } from '../i18n/rightToLeft';
import { setLanguage } from '../i18n/testing/setLanguage';
import { DataCache, LengthUnit } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { HourTimeUnit } from '../platform/units';
import { getChartValues, tapChart } from '../stats/chart/testing';
import { mockNetwork } from '../stats/testing';
import { DetailHistoryScreenView } from './detail/DetailHistoryScreenView';
import { DetailTrajectoryHistoryScreenView } from './detail/DetailTrajectoryHistoryScreenView';
import { formatStartTime, getSpeedBarProps } from './detail/detailFormats';
import { getEffectLevelKey } from './detail/effectLevels';
import { barWidth } from './detail/FilledBar';
import { _changeMinSecondText } from './detail/heartRateZones';
import { getHeartRateZoneSeconds } from './detail/SportDetailHeartRateIntervalView';
import type { MotionRecordDetail } from './detail/workoutDetail';
import { type HistoryParams, HomeExerciseHistoryScreen } from './list/HomeExerciseHistoryScreen';
import { HomeExerciseHistoryScreenView } from './list/HomeExerciseHistoryScreenView';
import { formatMonth } from './list/MonthCard';
import { formatWorkoutSummary } from './list/WorkoutRow';
import { createExerciseStatistics } from './statistics/exerciseStatistics';
import { createTotalCards } from './statistics/TotalCards';
import { formatCalories, formatCount, formatDistanceWithUnit, formatTotalDistance } from './workoutFormats';
import type { ExerciseHistoryItem, MotionRecordingMonth } from './workoutRecords';

type CloudResponse = { code: number; data: unknown };
/**
 * Takes the parameters of the request, the success callback and the failure callback, in this
 * order. Tests therefore respond with element 1 of a recorded call and fail it with element 2.
 */
type CloudMethodMock = jest.Mock<
  void,
  [Record<string, unknown>, (response: CloudResponse) => void, (failure: object) => void]
>;

/**
 * Jest moves the jest.mock calls above the imports and lets their factories refer to outer
 * variables only if the names start with "mock", so these prefixes must stay.
 */
const mockList: CloudMethodMock = jest.fn();
const mockDetail: CloudMethodMock = jest.fn();
const mockTrack = jest.fn();
let mockMapProps: MapViewProps | undefined;

jest.mock('../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    /**
     * Class fields are evaluated when a screen creates an instance. By then the constants above
     * have been initialized, although the factory itself is hoisted.
     */
    _onQueryUserMotionRecordingDataList = mockList;
    _onQueryUserMotionRecordDetail = mockDetail;
    /**
     * Responds immediately with an empty list, so tests don't have to answer this request
     * themselves.
     */
    _onGetSportsListSequence = (_: object, onSuccess: (response: CloudResponse) => void) =>
      onSuccess({ code: 2000, data: [] });
  },
}));
jest.mock('../device/SportTrajectoryPresence', () => ({
  SportTrajectoryPresence: class {
    _getTrajectoryDataList = mockTrack;
  },
}));
jest.mock('../app/widgets/map/MapView', () => ({
  MapView: (props: MapViewProps) => {
    // Keeps the props of the latest render, because the mock draws nothing that a test could look
    // for.
    mockMapProps = props;
    return null;
  },
}));

const ERROR_MESSAGE = 'Operation failed. Please try again.';

let toasts: string[];

beforeEach(async () => {
  // Must come before the fake timers, so that loading the cache can't get stuck on a timer that
  // nobody advances.
  await DataCache.getInstance().whenLoaded;
  jest.useFakeTimers();
  // mockReset removes implementations as well as recorded calls. Otherwise a route result set by
  // one test would still apply in the next one.
  for (const mock of [mockList, mockDetail, mockTrack]) mock.mockReset();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  toasts = [];
  onToast((text) => toasts.push(text));
  mockMapProps = undefined;
  setUnits({});
});
// Some tests switch the language, but most expected texts are in English.
afterEach(() => setLanguage('en'));

/** Sets the user's units. Defaults to kilometres and 24-hour format. */
function setUnits({ isMiles = false, is12Hours = false }): void {
  // Changes the shared cache in place. Code that reads the units later sees the change, but text
  // that has already been rendered stays as it is.
  const { unitProps } = DataCache.getInstance();
  unitProps.lengthUnitType = isMiles ? LengthUnit.IN_MI : LengthUnit.CM_KM;
  unitProps.hourTimeUnit = is12Hours ? HourTimeUnit.HourTime12 : HourTimeUnit.HourTime24;
}

/**
 * Contains just the fields that the tests need. The prefix in fileUrl is expected again in the
 * route download, and headUrl as the image on the detail screen.
 */
const loginInfo = {
  userVO: { nickName: 'Ann', headUrl: 'http://files/ann', fileUrl: 'http://files/' },
} as LoginInfo;

/** Creates a month with workouts whose distances in kilometres are the same as their IDs. */
const createMonth = (date: string, ...ids: number[]): MotionRecordingMonth => ({
  date,
  // The totals differ from the sums of the workouts, because the list must show the cloud's totals.
  total: { totalDistance: 7.5, totalCount: ids.length, totalCalories: 101 * ids.length },
  data: ids.map((id) => ({
    id,
    index: 0,
    type: 'outdoor_running',
    startTime: `${date}-05 13:05:0${id}`,
    distance: 1000 * id,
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
    // Request numbers start at 1, so the default is the latest request. If there is no such
    // request, nothing happens, and the test fails at a later expectation.
    mockList.mock.calls[requestNumber - 1]?.[1]({ code: 2000, data: { list, pages } });
    await advanceTime();
  };
  const failRequest = async () => {
    mockList.mock.lastCall?.[2](new CloudFailure({ message: 'away' }));
    await advanceTime();
  };
  // Describes requests as texts such as "all 1", so that one comparison covers the sport, the page
  // and the order.
  const getRequestedPages = () =>
    mockList.mock.calls.map(([{ sportType, pageNum }]) => `${sportType} ${pageNum}`);
  /** Returns the months, each followed by the IDs of its workouts if the user has opened it. */
  const getShownWorkouts = () =>
    getScreenText()
      .match(/\w+(?=, 2026)|\d+(?=\.00\skm)/g)
      ?.join(' ');

  const scrollToEnd = async () => {
    // Needs at least one month on the screen, because getAllByText throws if it finds none.
    let element: HTMLElement | null = screen.getAllByText(/, 2026/)[0] as HTMLElement;
    // Sends the event to all ancestors of the month, so the test doesn't depend on which of them
    // is the scrolling container.
    for (; element; element = element.parentElement) {
      element.scrollTop++;
      fireEvent.scroll(element);
    }
    await advanceTime();
  };

  // The default applies only if no parameters are passed at all. Tests with their own parameters
  // must include the watch's address if the list is to load right away.
  async function openList(params: Partial<HistoryParams> = { connectedMac: 'aa' }) {
    const navigation = renderScreen(HomeExerciseHistoryScreenView, params);
    // Gives the screen time to send its first request, which the tests then answer.
    await advanceTime();
    return navigation;
  }

  it('ignores workouts without a start time, and counts missing values as 0', async () => {
    await openList();
    const [first, second, third] = createMonth('2026-03', 1, 2, 3).data;
    // The workout without a start time must disappear, the missing distance must become 0 km, and
    // calories that arrive as text must still be shown.
    const data = [
      first,
      { ...second, startTime: undefined },
      { ...third, distance: undefined, calories: '50' },
    ];
    // April has no totals, so they are expected from its single workout: 4.00 km, 1 time, 100
    // Kcal. The month without a date must be left out. March keeps the cloud's count of 3,
    // although one of its workouts is dropped.
    const incompleteMonths = [
      { ...createMonth('2026-04', 4), total: undefined },
      { data: [] },
      { ...createMonth('2026-03', 1, 2, 3), data },
    ];
    await respond(1, incompleteMonths as MotionRecordingMonth[]);
    await tap('Mar, 2026');
    expect(getScreenText()).toBe(
      'All sports | Apr, 2026 | 4.00 | km | 1 | times | 100 | Kcal | Mar, 2026 | 7.50 | km | 3 | times | 303 | Kcal | Outdoor run | 1.00\u00a0km 100\u00a0kcal 00:06:00 | 05/03 | Outdoor run | 0km 50\u00a0kcal 00:06:00 | 05/03 | STATISTICS',
    );
    expect(getRequestedPages()).toHaveLength(1);
  });

  it('stops loading after a response without a list', async () => {
    await openList();
    // Claims three pages but has no list. Without a stop at this point, the screen would go on
    // requesting pages.
    await respond(3, null as never);
    expect([getScreenText(), getRequestedPages()]).toEqual([
      'All sports | No workouts yet | STATISTICS',
      ['all 1'],
    ]);
    expect(toasts).toEqual(['There are no workouts of this sport']);
  });

  it('shows a month only after all its workouts have been loaded', async () => {
    await openList();
    await respond(2, [createMonth('2026-03', 1, 2), createMonth('2026-02', 3)]);
    await tap('Mar, 2026');
    // February is missing although it was delivered, because it is the last month of page 1 and
    // may continue on page 2.
    expect(getShownWorkouts()).toBe('Mar 1 2');
    await scrollToEnd();
    // February goes on with workout 4 and is merged. The second March doesn't follow the first one
    // directly, so it becomes a month of its own, which stays closed while the first is open.
    await respond(2, [createMonth('2026-02', 4), createMonth('2026-03', 5)]);
    await scrollToEnd();
    expect(getRequestedPages()).toEqual(['all 1', 'all 2']);
    expect(getShownWorkouts()).toBe('Mar 1 2 Feb Mar');
    // The totals of both parts are added: 7.5 + 7.5 km, 1 + 1 workouts and 101 + 101 Kcal.
    expect(getScreenText()).toContain('Feb, 2026 | 15.00 | km | 2 | times | 202 | Kcal');
    await tap('Feb, 2026');
    expect(getShownWorkouts()).toBe('Mar 1 2 Feb 3 4 Mar');
  });

  it('shows the loading indicator even before the watch is known', async () => {
    let resolveParams = (_: object) => {};
    // The executor runs synchronously, so resolveParams is already the real function when the
    // screen opens. The initial empty function only satisfies the type checker.
    const paramsPromise = new Promise<object>((resolve) => (resolveParams = resolve));
    await openList({ connectedMac: '', paramsPromise });
    // Nothing may be requested without the address of the watch, yet the user must see that the
    // screen is busy rather than an empty list.
    expect([getRequestedPages(), getScreenText()]).toEqual([[], 'All sports | (loading) | STATISTICS']);
    resolveParams({ connectedMac: 'aa' });
    await advanceTime();
    expect(mockList.mock.lastCall?.[0]).toMatchObject({ deviceId: 'aa' });
    await respond(1, []);
    expect([getRequestedPages(), getScreenText()]).toEqual([
      ['all 1'],
      'All sports | No workouts yet | STATISTICS',
    ]);
  });

  it('loads more months until the screen is full, and beyond those that the user has already seen', async () => {
    // Uses the model without its view, so that the test can set the number of months per screen
    // itself.
    const list = new HomeExerciseHistoryScreen(createTestNavigation({ connectedMac: 'aa' }));
    list.onMount();
    await advanceTime();
    list.setMonthsPerScreen(1);
    await respond(9, [createMonth('2026-06', 1), createMonth('2026-05', 2)]);
    // Only June is complete, because May may continue. That doesn't suffice for a screen of one
    // month, so page 2 is requested without any scrolling.
    expect(getRequestedPages()).toHaveLength(2);
    list.loadMore();
    // This page only extends May, which may still go on. No further month becomes visible, so page
    // 3 must follow.
    await respond(9, [createMonth('2026-05', 3)]);
    expect(getRequestedPages()).toHaveLength(3);
    await respond(9, [createMonth('2026-04', 4), createMonth('2026-03', 5)]);
    expect(getRequestedPages()).toHaveLength(3);
    // June, May and April are complete, while March is held back as the last month of a page that
    // isn't the final one.
    expect(list.visibleMonths).toHaveLength(3);
  });

  it('lists each workout once if a new one is uploaded before the second page is loaded', async () => {
    await openList();
    await respond(2, [createMonth('2026-03', 5), createMonth('2026-02', 4, 3)]);
    await scrollToEnd();
    // The upload moves all workouts down by one place, so workout 3, the last of page 1, comes
    // again as the first of page 2.
    await respond(2, [createMonth('2026-02', 3, 2), createMonth('2026-01', 1)]);
    expect(getRequestedPages()).toEqual(['all 1', 'all 2']);
    // Both parts of February report two workouts. The repeated one is subtracted, which gives 2 +
    // 2 - 1 = 3.
    expect(getScreenText().match(/\d+(?= \| times)/g)).toEqual(['1', '3', '1']);
    await tap('Mar, 2026', 'Feb, 2026', 'Jan, 2026');
    expect(getShownWorkouts()).toBe('Mar 5 Feb 4 3 2 Jan 1');
    // A second tap on a month closes it again.
    await tap('Feb, 2026');
    expect(getShownWorkouts()).toBe('Mar 5 Feb Jan 1');
  });

  it('adds a late page to the sport that it was requested for, and opens the statistics of the selected sport', async () => {
    const navigation = await openList({ connectedMac: 'aa', latestDate: 5 });
    await respond(3, [createMonth('2026-06', 1), createMonth('2026-05', 2)]);
    // Leaves the request for page 2 of all sports pending, so that it can be answered after the
    // sport has changed.
    await scrollToEnd();
    await tap('Common sports');
    // The back key closes the menu without selecting a sport, so the list must stay the same.
    act(() => void pressBackKey());
    await advanceTime();
    expect(getShownWorkouts()).toBe('Jun');
    await tap('Common sports', 'Outdoor walk');
    expect(getRequestedPages()).toEqual(['all 1', 'all 2', 'outdoor_walking 1']);
    // Answers request 2, which belongs to all sports, while walking is selected. Its months must
    // not show up in the walking list.
    await respond(3, [createMonth('2026-04', 3), createMonth('2026-03', 4)], 2);
    // A month without workouts counts as no data, so the screen shows its empty text.
    await respond(0, [createMonth('2026-03')], 3);
    expect(getScreenText()).toBe('Outdoor walk | No workouts yet | STATISTICS');
    await tap('STATISTICS');
    expect(navigation.navigate.mock.lastCall).toEqual([
      'statisExerciseScreen',
      { sportKey: 'outdoor_walking', connectedMac: 'aa', latestDate: 5 },
    ]);
    await tap('Common sports', 'All sports');
    // The late page was kept for all sports, so returning to them shows May and April without a
    // new request. March is held back because a third page exists.
    expect(getShownWorkouts()).toBe('Jun May Apr');
    await scrollToEnd();
    expect(getRequestedPages().at(-1)).toBe('all 3');
  });

  it('requests the same page again after a failure, and still shows the loaded months', async () => {
    const returnNetwork = mockNetwork();
    await openList();
    await failRequest();
    expect(toasts).toEqual(['away']);
    await tap(ERROR_MESSAGE);
    await respond(2, [createMonth('2026-03', 1)]);
    // Page 2 was requested automatically, because the only month of page 1 was not yet known to be
    // complete. Once this request has failed, March is shown anyway instead of staying hidden.
    await failRequest();
    expect(getShownWorkouts()).toBe('Mar');
    // Repeats the failed page without a tap, and doesn't start again from page 1.
    act(returnNetwork);
    expect(getRequestedPages()).toEqual(['all 1', 'all 1', 'all 2', 'all 2']);
  });

  it.each([
    [1, 'trajectoryHistoryScreen'],
    [2, 'detailHistoryScreen'],
  ])('opens workout %i on the screen %s, depending on whether it has a route', async (id, route) => {
    // createMonth gives a track to workout 1 only, so workout 2 must open on the screen without a
    // map.
    const navigation = await openList({ connectedMac: 'aa', loginInfo });
    await respond(1, [createMonth('2026-03', 1, 2)]);
    await tap('Mar, 2026', new RegExp(`^${id}.00`));
    expect(navigation.navigate.mock.calls).toEqual([
      [
        route,
        {
          exerciseHistoryData: [expect.objectContaining({ identifier: id })],
          loginInfo,
          sportType: 'outdoor_running',
          connectedMac: 'aa',
        },
      ],
    ]);
  });
});

const createRow = (changes: Partial<ExerciseHistoryItem>): ExerciseHistoryItem => ({
  exerciseType: 'My sport',
  sportType: 'outdoor_running',
  index: 0,
  exerciseTimeDate: '2026-03-05 13:05:09',
  exerciseMonthday: '03-05',
  exerciseValue: 5,
  exerciseSpendTime: '00:31:00',
  exerciseKcal: 1300,
  identifier: 7,
  ...changes,
});
/**
 * The cloud's units differ from those on the screen: 5010 metres become 5.01 km, an effect of 210
 * becomes 2.1, a recovery time of 90 minutes becomes 1.5 hr, and a vitality of 7000 becomes 7. The
 * heart rate samples are in descending order, to show that the chart sorts them by time.
 */
const detail: MotionRecordDetail = {
  distance: 5010,
  steps: 6100,
  avgSpeed: 9.7,
  avgPace: "6'12",
  heartRate: {
    max: 171,
    min: 82,
    data: [
      { logTime: '2026-03-05 13:05:17', value: 130 },
      { logTime: '2026-03-05 13:05:12', value: 120 },
    ],
  },
  limitation: 1,
  anaerobicEndurance: 2,
  aerobicEndurance: 3,
  fatBurning: 4,
  warmUp: 5,
  aerobicEffect: 210,
  anaerobicEffect: 330,
  recoveryTime: 90,
  vitalityPoint: 7000,
  trainingLoad: 88,
  devNickName: 'My watch',
  mac: 'aa:bb',
  dataFrom: 0,
  movementTrack: 'track',
};

// The kind of sport decides what the summary contains. A run has a distance, a pace and steps,
// cycling has a speed instead of a pace and no steps, and yoga starts with calories because it has
// no distance.
it.each([
  [
    'outdoor_running',
    "5.01 | km | Ann | Mar 05 2026 13:05:09 | 6'12min/km | 6,100 | step | 00:31:00 | Time | 1,300 | Kcal",
  ],
  ['outdoor_cycling', 'Ann | Mar 05 2026 13:05:09 | 9.7km/h | 5.01 | km | 00:31:00 | Time | 1,300 | Kcal'],
  ['yoga', '1,300 | Kcal | Ann | Mar 05 2026 13:05:09 | 00:31:00 | Time'],
])('shows the details of a workout after a failed request (%s)', async (sportType, expectedSummary) => {
  // The watch model influences how the times in the heart rate zones are determined. With this
  // one, the minutes of the detail are expected, such as 05:00 for a warm-up of 5.
  jest.replaceProperty(ConnectDevicePresence.getInstance(), 'pid', WatchAppearanceType.square2);
  const row = createRow({ sportType });
  renderScreen(DetailHistoryScreenView, { exerciseHistoryData: [row], loginInfo });
  await advanceTime();
  mockDetail.mock.lastCall?.[2](new CloudFailure({ message: 'away' }));
  await advanceTime();
  await tap(ERROR_MESSAGE);
  // The tap must request the same workout again, so its ID occurs twice.
  expect(mockDetail.mock.calls.map(([{ dataId }]) => dataId)).toEqual([7, 7]);
  mockDetail.mock.lastCall?.[1]({ code: 2000, data: detail });
  await advanceTime();
  expect(document.querySelector('img[src="http://files/ann"]')).toBeTruthy();
  expect(screen.getByLabelText('HEART RATE: 82 - 171')).toBeTruthy();
  expect(getChartValues()).toBe('13:05:12 120, 13:05:17 130');
  // Splits the text at the title of the heart rate chart, since only the part before it depends on
  // the sport.
  const [summary, values] = getScreenText().split(' | HEART RATE | ');
  expect(summary).toBe(`WORKOUT DETAILS | My sport | ${expectedSummary}`);
  expect(values).toBe(
    [
      '0 | 50 | 100 | 150 | 200 | 13:05:12 | 13:05:17 | MAXIMUM | 171 BPM | MINIMUM | 82 BPM | Heart rate zones',
      'Limit (176 ≤ HEART RATE < 195) | 01:00',
      'Anaerobic endurance (157 ≤ HEART RATE < 176) | 02:00',
      'Aerobic endurance (137 ≤ HEART RATE < 157) | 03:00',
      'Fat burning (117 ≤ HEART RATE < 137) | 04:00',
      'Warm up (97 ≤ HEART RATE < 117) | 05:00',
      'Performance | 2.1 | Basic Workout | Aerobic | 3.3 | Moderate Boost | Anaerobic',
      'Recovery time | 1.5 hr | Ridizo Rurad | 7 | Training load | 88 TL | My watch | aa:bb',
    ].join(' | '),
  );
  expect(tapChart('13:05:17')).toBe('13:05:17 | 130');
  const { width } = (findElement('05:00').previousElementSibling as HTMLElement).style;
  // The zones last 1 + 2 + 3 + 4 + 5 = 15 minutes in total, and the bar of the warm-up covers its
  // 5 minutes of them.
  expect(Number.parseFloat(width) / barWidth).toBeCloseTo(5 / 15);
  // The list now opens the workout with its route.
  expect(row.movementTrack).toBe('track');
});

it('shows distances and speeds in miles', async () => {
  setUnits({ isMiles: true });
  renderScreen(HomeExerciseHistoryScreenView, { connectedMac: 'aa' });
  await advanceTime();
  mockList.mock.lastCall?.[1]({ code: 2000, data: { list: [createMonth('2026-03', 2)], pages: 1 } });
  await advanceTime();
  await tap('Mar, 2026');
  // The month's 7.5 km become 4.66 miles, and the workout's 2 km become 1.24 miles.
  expect(getScreenText()).toContain('4.66 | mi | 1 | times | 101 | Kcal | Outdoor run | 1.24mi 100');
  // Removes the list, so that the text read below comes from the detail screen alone.
  cleanup();
  renderScreen(DetailHistoryScreenView, { exerciseHistoryData: [createRow({})], loginInfo });
  await advanceTime();
  mockDetail.mock.lastCall?.[1]({ code: 2000, data: detail });
  await advanceTime();
  expect(getScreenText()).toContain('3.11 | mi | Ann');
  // A pace of 6'12 is 372 seconds per kilometre. Multiplied by 1.609, this gives about 598 seconds
  // per mile, or 9'58.
  expect(getScreenText()).toContain("9'58''min/mi");
});

describe('a workout with a route', () => {
  // The track is empty here although the row in the list has one, so the tests also cover that an
  // empty value doesn't replace a known track.
  const detailResponse = { code: 2000, data: { distance: 2500, dataFrom: 1, movementTrack: '' } };
  const respond = async (response: CloudResponse) => {
    mockDetail.mock.lastCall?.[1](response);
    await advanceTime();
  };

  async function openDetail() {
    const row = createRow({ movementTrack: 'track' });
    renderScreen(DetailTrajectoryHistoryScreenView, { exerciseHistoryData: [row], loginInfo });
    await advanceTime();
    return row;
  }

  it("updates the workout's row in the list, and then downloads the route", async () => {
    mockTrack.mockResolvedValue(true);
    const row = await openDetail();
    await respond(detailResponse);
    // The screen changes the very object that it was opened with, which is how the list gets the
    // corrected distance: 2500 metres become 2.5.
    expect(row).toMatchObject({ exerciseValue: 2.5, movementTrack: 'track' });
    expect(getScreenText()).toBe(
      'WORKOUT DETAILS | My sport | 2.50 | km | Ann | Mar 05 2026 13:05:09 | 0 | step | 00:31:00 | Time | 1,300 | Kcal',
    );
    expect(mockTrack.mock.lastCall[1]).toEqual({ path: 'track', urlPrefix: 'http://files/', dataFrom: 1 });
    // The third argument receives the positions. The download reports them through this callback,
    // separately from the boolean that its promise resolves to.
    const showRoute = mockTrack.mock.lastCall[2];
    // A route without positions can't be drawn, so the user gets a message instead.
    showRoute([]);
    expect(toasts).toHaveLength(1);
    const route = [1, 2, 3].map((latitude) => ({ latitude, longitude: 0 }));
    act(() => showRoute(route));
    // The map must fit the whole route, with a start marker at its first position and another
    // marker at its last.
    expect(mockMapProps).toMatchObject({
      route,
      fittedPositions: route,
      markers: [
        { type: 'start', position: route[0] },
        { type: 'position', position: route[2] },
      ],
    });
  });

  it('covers less of the map after a tap on the summary', async () => {
    // Delivers the route before the promise resolves, so the map is available as soon as the
    // details have been loaded.
    mockTrack.mockImplementation(async (_language, _source, showRoute) => {
      showRoute([{ latitude: 1, longitude: 0 }]);
      return true;
    });
    await openDetail();
    await respond({ code: 2000, data: detail });
    // The bottom margin is the part of the map that the summary covers, and the route has to be
    // fitted above it.
    const getCoveredHeight = () => mockMapProps?.fitMargins?.bottom ?? 0;
    const initialHeight = getCoveredHeight();
    expect(getScreenText()).toContain('MAXIMUM | 171 BPM');
    await tap('My sport');
    expect(getCoveredHeight()).toBeLessThan(initialHeight);
    // The second tap must restore exactly the initial height, so the summary toggles between two
    // states.
    await tap('My sport');
    expect(getCoveredHeight()).toBe(initialHeight);
  });

  it('leaves out a training effect and a watch that the cloud does not know', async () => {
    await openDetail();
    await respond({ code: 2000, data: { ...detail, anaerobicEffect: 0, devNickName: '' } });
    // Recovery time directly after the aerobic effect proves that the anaerobic one is missing.
    // The end of the pattern proves that neither the name nor the address of the watch follows the
    // training load.
    expect(getScreenText()).toMatch(
      /Performance \| 2.1 \| Basic Workout \| Aerobic \| Recovery time .* Training load \| 88 TL$/,
    );
  });

  it('loads missing data again after a tap on the error, or as soon as the phone is back online', async () => {
    const returnNetwork = mockNetwork();
    await openDetail();
    const hasFailed = () => getScreenText().includes(ERROR_MESSAGE);
    // The first request is still pending, so a returning network must not send a second one.
    returnNetwork();
    expect(mockDetail).toHaveBeenCalledTimes(1);
    mockDetail.mock.lastCall?.[2](new CloudFailure({ message: 'away' }));
    await advanceTime();
    expect(hasFailed()).toBe(true);
    act(returnNetwork);
    // A successful response without data counts as a failure too, because there is nothing to
    // show.
    await respond({ code: 2000, data: null });
    expect(hasFailed()).toBe(true);

    // The route download fails once and then succeeds. The error must therefore remain although
    // the details have arrived, and disappear only after the next attempt.
    mockTrack.mockResolvedValueOnce(false).mockResolvedValueOnce(true);
    act(returnNetwork);
    await respond(detailResponse);
    expect(hasFailed()).toBe(true);
    await tap(ERROR_MESSAGE);
    await respond(detailResponse);
    expect(hasFailed()).toBe(false);
  });
});

// The limit for abbreviating a total is checked in kilometres, whatever the user's unit. That is
// why 100,000 km appear as 62.14k miles, while 99,999.5 km are still written out.
it.each([
  [() => formatTotalDistance(99_999.5), '99,999.50', '62,136.96'],
  [() => formatTotalDistance(100_000), '100k', '62.14k'],
  [() => formatDistanceWithUnit(0), '0km', '0mi'],
  [() => formatDistanceWithUnit(0.98), '0.98 km', '0.61mi'],
  [() => `${formatCount(999)} ${formatCount(1234)}`, '999 1.234k', '999 1.234k'],
  [() => `${formatCalories(99_999)} ${formatCalories(100_000)}`, '99,999 100k', '99,999 100k'],
])('formats values in kilometres and in miles (%p)', (formatText, inKilometres, inMiles) => {
  // The rows contain functions rather than texts, because the same value is formatted again after
  // the unit has changed.
  expect(formatText()).toBe(inKilometres);
  setUnits({ isMiles: true });
  expect(formatText().toLowerCase()).toBe(inMiles);
});

it('keeps a Latin unit next to its number within right-to-left text', () => {
  const workout = { sportType: 'outdoor_running', exerciseValue: 2, exerciseKcal: 74 };
  setTextDirection('ar');
  const summary = formatWorkoutSummary({ ...workout, exerciseSpendTime: '00:16:00' } as ExerciseHistoryItem);
  // Restored before the expectation, so that a failure doesn't leave the following tests in
  // right-to-left mode.
  setTextDirection('en');
  // U+2066 and U+2069 isolate a left-to-right part within the line, and U+00A0 prevents a line
  // break between the number and its unit.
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
    // For runs the bar is full at 10 km/h and stays full at 12, and a speed of 0 still fills a
    // tenth of it. Cycling at 20 km/h fills half.
    expect(getSpeedBarProps(workout)).toMatchObject({ filledFraction });
    // Compared in capitals, so the test doesn't depend on the letter case of the units.
    expect(getSpeedBarProps(workout)?.text.toUpperCase()).toBe(expectedInKilometres);
    setUnits({ isMiles: true });
    expect(getSpeedBarProps(workout)?.text.toUpperCase()).toBe(expectedInMiles);
  },
);

// A missing pace can be an empty text, the number 0 or a pace of zero. In all three cases the bar
// is left out rather than shown with a meaningless value.
it.each(['', 0, "0'00"])('shows no speed for a run without a distance (pace %p)', (avgPace) => {
  const workout = { sportType: 'indoor_running', avgPace, avgSpeed: 0 } as ExerciseHistoryItem;
  expect(getSpeedBarProps(workout)).toBeUndefined();
});

it("shows the start time in the user's 12-hour or 24-hour format", () => {
  setUnits({ is12Hours: true });
  expect(formatStartTime('2026-03-05 13:05:09', 'en')).toBe('Mar 05 2026 1:05:09 PM');
  // Hours before noon keep their leading zero, whereas 13 becomes 1 without one. The order of the
  // date depends on the language, not on the time format.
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
  // All samples have the same value, so they fall into a single zone and their number alone
  // determines the time.
  const samples = (count: number, value: number) => ({
    heartRate: { data: Array.from({ length: count }, () => ({ logTime: '', value })) },
  });
  // Zones are numbered from the hardest, 0, to the warm-up, 4. On the first model 120 samples give
  // 10 minutes, so each stands for 5 seconds, while on the phone 90 samples give 90 seconds.
  // Minutes from the cloud are fractions: 12.508 are 750.48 seconds, shown as 12:30. In floating
  // point, 2.05 * 60 is slightly less than 123, so merely cutting off the decimals would give
  // 02:02 instead of 02:03.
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
    // The time must not leak into another zone, so all others have to be zero.
    expect(seconds.filter(Boolean)).toHaveLength(1);
  });
});

// In the middle of the scale, the digit before the decimal point selects the level, so 3.5 is
// level 3 and isn't rounded up. The names at both ends of these examples don't contain the type of
// effect.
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
  // Cycling shows calories even though a distance is available. Hiking counts as a distance sport,
  // so a missing total becomes 0 instead of falling back to calories. The last row has a total
  // that arrives as text and must become a number. Bars are converted from metres, so 1500 gives
  // 1.5.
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
    // Zero steps are left out, so the calories have the card to themselves, but a count of zero
    // still gets a card.
    const cards = createTotalCards({ totalCalories: 1200, totalSteps: 0, totalCount: 0 });
    expect(cards.map(({ type, values }) => [type, values.map(({ value }) => value)])).toEqual([
      ['energy', ['1,200']],
      ['count', ['0']],
    ]);
    expect(createTotalCards({ totalCalories: 1, totalSteps: 2 })[0]?.values).toHaveLength(2);
    setUnits({ isMiles: true });
    // The speed is converted from 10 km/h, and its unit has to change together with the value.
    expect(createTotalCards({ totalAvgSpeed: 10 })[0]?.values).toMatchObject([
      { value: '6.21', unit: 'mi/hr' },
    ]);
  });
});
