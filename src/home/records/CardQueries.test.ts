/*
 * Tests how the home cards get their data from the cloud, with a fixed clock and mocked requests.
 * Selecting a watch with `_onGetCardData` starts the requests. Those for records stay open until a
 * test answers or fails them through `latestQueries`, so the test decides the order in which
 * replies arrive. Results are read from the state of the home screen and from the calls to mocks.
 * The same setup serves the heart rate statistics that go to the watch.
 */
import * as toast from '../../app/widgets/toast';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { Iot } from '../../platform/native/Iot';
import { noActivity } from '../homeState';
import { createMockServices, createTestHomeScreen } from '../testing';
import { CardQueries } from './CardQueries';
import { cardDataTypes } from './cardDataTypes';
import { HeartRateSync } from './HeartRateSync';

interface PendingQuery {
  respond: (...list: object[]) => void;
  fail: () => void;
}

/** By type of record, the latest request. */
const latestQueries = new Map<number | string, PendingQuery>();
/**
 * Keeps a request pending for good, so that cards a test doesn't deal with change no state.
 */
const neverRespond = () => new Promise<never>(() => {});

jest.mock('../../cloud/VmWatchFetchAccess');
/**
 * The entry is set as soon as the request is made. A later request of the same type replaces it,
 * so a test that wants to settle the older one has to fetch it beforehand.
 */
const queryRecords = mockRequest(
  '_onQueryUserExeciseDatas',
  ({ functionId }) =>
    new Promise((resolve, reject) => {
      const respond = (...list: object[]) => resolve({ list });
      const fail = () => reject(new CloudFailure({ message: 'away' }));
      latestQueries.set(functionId, { respond, fail });
    }),
);
const getTrainingLoad = mockRequest('_onGetTrainingLoadData', neverRespond);
mockRequest('_onGetWomenHealthData', neverRespond);

let homeScreen: ReturnType<typeof createTestHomeScreen>;
let services: ReturnType<typeof createMockServices>;
let cardQueries: CardQueries;
let heartRateSync: HeartRateSync;

beforeEach(() => {
  // Months count from 0, so this is 31 May 2023, 10:15:30. The expected periods below are reckoned
  // from it.
  jest.useFakeTimers({ now: new Date(2023, 4, 31, 10, 15, 30) });
  latestQueries.clear();
  homeScreen = createTestHomeScreen();
  // Without a selected watch, the first `_onGetCardData` of a test counts as a change of watch and
  // requests everything.
  homeScreen.setState({ cardWatchMac: undefined });
  services = createMockServices();
  cardQueries = new CardQueries(homeScreen, services);
  heartRateSync = new HeartRateSync(homeScreen);
});

afterEach(() => homeScreen.onUnmount());

const waitForUpdates = () => jest.advanceTimersByTimeAsync(0);

/** Finds the latest request for a type of record, to respond to it. */
function findLatestQuery(recordType: number) {
  const query = latestQueries.get(recordType);
  if (!query) throw new Error(`There was no request for records of type ${recordType}.`);
  return query;
}

it('requests the data of all cards for a new watch, in order and each for the right period', () => {
  cardQueries._onGetCardData('CC:DD');
  const sentQueries = queryRecords.mock.calls.map(([query]) => [
    query.functionId,
    `${query.startTime} to ${query.endTime}`,
    query.pageSize,
  ]);
  const lastMonth = '2023-05-01 10:15:30 to 2023-05-31 10:15:30';
  expect(sentQueries).toEqual([
    [341, '2023-05-25 00:00:00 to 2023-05-30 23:59:59', undefined],
    [86, '2023-05-31 00:00:00 to 2023-05-31 23:59:59', undefined],
    [87, '2023-05-01 00:00:00 to 2023-05-31 23:59:59', undefined],
    [88, lastMonth, undefined],
    [85, lastMonth, undefined],
    [157, lastMonth, undefined],
    [83, lastMonth, 288],
  ]);
  expect(queryRecords.mock.calls.every(([{ deviceId }]) => deviceId === 'cc:dd')).toBe(true);
  // Six days back from 31 May is 25 May, which makes seven days with today. The end has no
  // milliseconds, so the match fails if the code uses 23:59:59.999.
  expect(getTrainingLoad.mock.calls[0]?.[0]).toMatchObject({
    deviceId: 'cc:dd',
    startTime: new Date(2023, 4, 25).getTime(),
    endTime: new Date(2023, 4, 31, 23, 59, 59).getTime(),
  });
});

it('requests all data for the first watch, and nothing if the same watch is selected again', () => {
  cardQueries._onGetCardData('AA:BB');
  const queryCount = queryRecords.mock.calls.length;
  cardQueries._onGetCardData('aa:bb');
  // Seven counts the record requests; training load and cycle have mocks of their own. The second
  // address differs in case alone, so it is the same watch.
  expect([queryCount, queryRecords.mock.calls.length]).toEqual([7, 7]);
});

it('shows records, and keeps a card without new records, or whose request has failed', async () => {
  const toastShort = jest.spyOn(toast, 'toastShort').mockImplementation();
  cardQueries._onGetCardData('aa:bb');
  const stepRecord = { functionId: '86', functionData: '00' };
  findLatestQuery(86).respond(stepRecord);
  findLatestQuery(85).respond();
  findLatestQuery(83).fail();
  await waitForUpdates();
  expect(services.cardRecords._onRefreshWatchData.mock.calls).toEqual([[[stepRecord], true]]);
  expect(toastShort.mock.calls).toEqual([['Network error']]);
  expect([86, 85, 83].map((dataType) => homeScreen.state.loadingCardData.has(dataType))).toEqual([
    false,
    false,
    true,
  ]);
});

it('repeats failed requests, and all requests on a new day, but none that is still pending', async () => {
  const toastShort = jest.spyOn(toast, 'toastShort').mockImplementation();
  const getQueriesDuring = (action: () => void) => {
    queryRecords.mockClear();
    action();
    return queryRecords.mock.calls.map(([{ functionId }]) => functionId);
  };
  cardQueries._onGetCardData('aa:bb');
  // 83 gets no reply in this test, so it is still pending when the missing data is requested and
  // must not be asked for again that day.
  for (const recordType of [341, 87, 88, 85, 157]) findLatestQuery(recordType).respond();
  findLatestQuery(86).fail();
  await waitForUpdates();
  toastShort.mockClear();
  expect(getQueriesDuring(() => cardQueries.requestMissingData())).toEqual([86]);
  expect(getQueriesDuring(() => cardQueries.requestMissingData())).toEqual([]);
  // A refresh replaces the retry that is still open. Its failure makes 86 missing again, though
  // the retry itself was never settled, and shows no message.
  cardQueries.refreshCards([86]);
  findLatestQuery(86).fail();
  await waitForUpdates();
  expect(toastShort).not.toHaveBeenCalled();
  // With `true`, a failure does show the message, unlike that of the refresh above.
  expect(getQueriesDuring(() => cardQueries.requestMissingData(true))).toEqual([86]);
  findLatestQuery(86).fail();
  await waitForUpdates();
  expect(toastShort.mock.calls).toEqual([['Network error']]);
  // One minute past midnight makes all data outdated. Both calls together send each request once,
  // 88 in its usual place, and even 83, still open from the day before, is asked for anew.
  jest.setSystemTime(new Date(2023, 5, 1, 0, 1));
  const queriesOnNewDay = getQueriesDuring(() => {
    cardQueries.refreshCards([88]);
    cardQueries.requestMissingData();
  });
  expect(queriesOnNewDay).toEqual([341, 86, 87, 88, 85, 157, 83]);
});

it('clears the cards of the previous watch, and ignores late responses for it', async () => {
  // Used for the first watch alone; the second falls back to a request that gets no reply. A load
  // of 5 on the screen could thus come from nowhere but the old watch.
  const lateResponse = new Promise<object>((resolve) =>
    setTimeout(() => resolve({ motion_mode: [{ trainingLoad: 5 }] }), 100),
  );
  getTrainingLoad.mockReturnValueOnce(lateResponse);
  cardQueries._onGetCardData('aa:bb');
  homeScreen.setState({ lastStressData: { lastValue: 40, time: 1 }, trainingLoad: 9 });
  const oldWatchQuery = findLatestQuery(86);
  cardQueries._onGetCardData('cc:dd');
  expect(homeScreen.state).toMatchObject({ cardWatchMac: 'cc:dd', lastStressData: {}, trainingLoad: 0 });
  expect(services.cardRecords.clearVitalityScore).toHaveBeenCalledTimes(2);
  oldWatchQuery.respond({ functionId: '86', functionData: '00' });
  await jest.advanceTimersByTimeAsync(100);
  expect(services.cardRecords._onRefreshWatchData).not.toHaveBeenCalled();
  expect(homeScreen.state.trainingLoad).toBe(0);
});

it('shows the response to the latest request, whichever arrives first', async () => {
  cardQueries._onGetCardData('aa:bb');
  const firstQuery = findLatestQuery(86);
  cardQueries.refreshCards([86]);
  findLatestQuery(86).respond({ functionId: '86', functionData: '02' });
  await waitForUpdates();
  firstQuery.respond({ functionId: '86', functionData: '01' });
  await waitForUpdates();
  expect(services.cardRecords._onRefreshWatchData.mock.calls).toEqual([
    [[{ functionId: '86', functionData: '02' }], true],
  ]);
});

it('shows the response to the latest request, even if the previous one fails in the meantime', async () => {
  cardQueries._onGetCardData('aa:bb');
  const firstQuery = findLatestQuery(86);
  cardQueries.refreshCards([86]);
  // This failure belongs to a request already replaced, so it must not make the reply to the newer
  // one count as outdated.
  firstQuery.fail();
  await waitForUpdates();
  findLatestQuery(86).respond({ functionId: '86', functionData: '02' });
  await waitForUpdates();
  expect(services.cardRecords._onRefreshWatchData).toHaveBeenCalledTimes(1);
});

it('shows all cards as loading for another watch, except the cycle, which belongs to the user', async () => {
  cardQueries._onGetCardData('aa:bb');
  homeScreen.finishLoading(cardDataTypes);
  homeScreen.setState({ todayCurrentValue: { ...noActivity, stepValue: 500, time: Date.now() } });
  cardQueries._onGetCardData('cc:dd');
  expect(homeScreen.state.todayCurrentValue.time).toBeUndefined();
  expect([...homeScreen.state.loadingCardData]).toEqual(
    cardDataTypes.filter((dataType) => dataType !== 'cycle'),
  );
  findLatestQuery(86).respond();
  await waitForUpdates();
  expect(homeScreen.state.loadingCardData.has(86)).toBe(false);
});

it.each([
  [{ motion_mode: [{ trainingLoad: 5 }, { trainingLoad: 7 }] }, 12],
  [{ motion_mode: [] }, 0],
  [undefined, 0],
])('calculates the training load of the week from %j', async (data, expectedLoad) => {
  // A value other than the expected ones shows that a reply without loads sets the sum to 0 and
  // doesn't just leave it.
  homeScreen.setState({ trainingLoad: 70 });
  getTrainingLoad.mockImplementation(() => data as object);
  cardQueries._onGetCardData('aa:bb');
  await waitForUpdates();
  expect(homeScreen.state.trainingLoad).toBe(expectedLoad);
});

/**
 * From 23:50 to 07:00 are 430 minutes. `lightSleepTime` below gives the same span in seconds: 430
 * * 60 = 25,800.
 */
const sleepStage = { stageStartTime: '2023-05-30 23:50:00', stageDuration: 430, stageSleepType: 2 };
const nightStatistics = {
  total: {},
  sleep_data: [
    {
      startTime: '2023-05-30 23:50:00',
      endTime: '2023-05-31 07:00:00',
      lightSleepTime: 25_800,
      deepSleepTime: 0,
      rapidEyeMovementTime: 0,
      wideAwakeTime: 0,
      sleepStages: [sleepStage],
    },
  ],
};

/** Creates a sleep record as the watch sends it. */
const createSleepRecord = (fellAsleep: Date, wokeUp: Date) => {
  // Both times are seconds as little-endian 32-bit numbers, at bytes 0 and 4. The other ten bytes
  // stay 0.
  const recordBytes = Buffer.alloc(18);
  recordBytes.writeUInt32LE(fellAsleep.getTime() / 1000);
  recordBytes.writeUInt32LE(wokeUp.getTime() / 1000, 4);
  return { functionId: '88', functionData: recordBytes.toString('hex') };
};
/**
 * Plays one round of the sleep card and returns the date for which statistics were requested.
 * Times are day, hour and minute in May 2023. The statistics mock must be in place before the
 * record is answered, because that answer triggers the second request.
 */
const requestNight = async (
  statistics: object | undefined,
  fellAsleep = [30, 23, 50],
  wokeUp = [31, 7, 0],
) => {
  const [fall, wake] = [fellAsleep, wokeUp].map(
    ([day, hour, minute]) => new Date(2023, 4, day, hour, minute),
  );
  const queryStatistics = mockRequest('_onQueryUserHeartRateStaticDatas', () => statistics);
  cardQueries.refreshCards([88]);
  findLatestQuery(88).respond(createSleepRecord(fall as Date, wake as Date));
  await waitForUpdates();
  return queryStatistics.mock.lastCall?.[0].date;
};

it('shows when the last night started and ended', async () => {
  cardQueries._onGetCardData('aa:bb');
  await requestNight(nightStatistics);
  // Half of 430 minutes is 215, and 23:50 plus 3:35 is 03:25. The millisecond is taken off by the
  // code under test.
  const expectedState = {
    sleepQualityData: {
      middleOfNight: new Date(2023, 4, 31, 3, 25).getTime() - 1,
      fallSleepTime: '23:50',
      awakeTime: '07:00',
    },
    sleepIllustartionDetail: [sleepStage],
  };
  expect(homeScreen.state).toMatchObject(expectedState);
  // Statistics without a total or without a night must leave the shown night alone.
  await requestNight({ ...nightStatistics, total: undefined });
  await requestNight({ ...nightStatistics, sleep_data: [] });
  expect(homeScreen.state).toMatchObject(expectedState);
});

it('shows the times of the last nap if there was no sleep at night', async () => {
  cardQueries._onGetCardData('aa:bb');
  const napStatistics = {
    ...nightStatistics.sleep_data[0],
    startTime: '2023-05-31 13:10:00',
    endTime: '2023-05-31 13:59:40',
    lightSleepTime: 3000,
    // The cloud returns no stages for some naps.
    sleepStages: null,
  };
  // The record still says 23:50 to 07:00, so the nap's times can come from the statistics alone.
  // Its end, 13:59:40, appears as 14:00, which fits 3000 seconds, or 50 minutes, from 13:10.
  await requestNight({ total: {}, sleep_data: [napStatistics] });
  expect(homeScreen.state.sleepQualityData).toMatchObject({ fallSleepTime: '13:10', awakeTime: '14:00' });
});

// The middle of the night decides the date: 23:00 to 07:00 has it at 03:00 on the 31st, 21:00 to
// 01:00 at 23:00 on the 30th. From 22:00 to 02:00 it is exactly midnight, which still counts as
// the 30th.
it.each([
  [[30, 23, 0], [31, 7, 0], '2023-05-31'],
  [[30, 21, 0], [31, 1, 0], '2023-05-30'],
  [[30, 22, 0], [31, 2, 0], '2023-05-30'],
  [[31, 1, 0], [31, 8, 0], '2023-05-31'],
])('requests the statistics of a night from %j to %j for %s', async (fellAsleep, wokeUp, date) => {
  cardQueries._onGetCardData('aa:bb');
  expect(await requestNight(nightStatistics, fellAsleep, wokeUp)).toBe(date);
});

it('requests the statistics of the last night whose record is complete and not from the future', async () => {
  const queryStatistics = mockRequest('_onQueryUserHeartRateStaticDatas', () => nightStatistics);
  cardQueries._onGetCardData('aa:bb');
  const damagedNight = createSleepRecord(new Date(2023, 4, 30, 23), new Date(2023, 4, 31, 7));
  // Newest first. The first night ends at 17:00, after the current 10:15:30, and the second is cut
  // to 30 hex digits, 15 of its 18 bytes. The third is thus the latest usable one, with its middle
  // at 03:00 on 30 May.
  findLatestQuery(88).respond(
    createSleepRecord(new Date(2023, 4, 31, 9), new Date(2023, 4, 31, 17)),
    { ...damagedNight, functionData: damagedNight.functionData.slice(0, 30) },
    createSleepRecord(new Date(2023, 4, 29, 23), new Date(2023, 4, 30, 7)),
    createSleepRecord(new Date(2023, 4, 28, 23), new Date(2023, 4, 29, 7)),
  );
  await waitForUpdates();
  expect(queryStatistics.mock.calls.map(([{ date }]) => date)).toEqual(['2023-05-30']);
});

it("sends today's heart rate statistics to the watch, if there are any", async () => {
  const syncHeartRateData = jest.spyOn(Iot.devicesManager, 'syncHeartRateData').mockResolvedValue(undefined);
  const requestWithTotal = (total?: object) => {
    mockRequest('_onQueryUserHeartRateStaticDatas', () => ({ total }));
    void heartRateSync._onSyncHeartRate();
    return waitForUpdates();
  };
  // Without a total nothing is sent, so the single call expected below comes from the second
  // request, in the order maximum, minimum, average.
  await requestWithTotal();
  await requestWithTotal({ totalMax: 140, totalMin: 52, totalAvg: 71 });
  expect(syncHeartRateData.mock.calls).toEqual([[140, 52, 71]]);
});

it.each([
  ['the user has logged out', () => homeScreen.onUnmount()],
  ['another watch was selected', () => homeScreen.setState({ cardWatchMac: 'cc:dd' })],
])(
  'sends no heart rate statistics to the watch if %s before the cloud responds',
  async (_, changeUserOrWatch) => {
    const syncHeartRateData = jest
      .spyOn(Iot.devicesManager, 'syncHeartRateData')
      .mockResolvedValue(undefined);
    mockRequest('_onQueryUserHeartRateStaticDatas', () => {
      // Runs after the request was sent and before its reply is handled, so the code has to check
      // user and watch again once the reply is there.
      changeUserOrWatch();
      return { total: { totalMax: 140, totalMin: 52, totalAvg: 71 } };
    });
    await heartRateSync._onSyncHeartRate();
    expect(syncHeartRateData).not.toHaveBeenCalled();
  },
);

it('shows the cycle only when all of its values are decrypted', async () => {
  const [start, end] = [new Date(2023, 4, 14), new Date(2023, 4, 18)].map((day) => String(day.getTime()));
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(async (text) => {
    // Just the end date is slow. A screen that showed values one by one would have the start date
    // before the 900 ms are over.
    if (text === end) await new Promise((resolve) => setTimeout(resolve, 900));
    return text;
  });
  const reactLog = jest.spyOn(Iot.appManager, 'reactLog');
  const cycle = { femaleRecentTime: start, femaleEndTime: end, femalePeriod: '6', femaleCycle: '30' };
  mockRequest('_onGetWomenHealthData', () => cycle);
  cardQueries._onGetCardData('aa:bb');
  await jest.advanceTimersByTimeAsync(899);
  expect(homeScreen.state.cycleData.startTime).toBe('0');
  await jest.advanceTimersByTimeAsync(1);
  expect(homeScreen.state.cycleData).toEqual({
    startTime: start,
    endTime: end,
    femalePeriod: '6',
    femaleCycle: '30',
  });
  expect(JSON.stringify(reactLog.mock.calls)).not.toContain(start);
});
