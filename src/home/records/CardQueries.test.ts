import * as toast from '../../app/widgets/toast';
import type { DayQuery, RecordQuery, StatisticQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { CloudFailure } from '../../cloud/http';
import { Iot } from '../../platform/native/Iot';
import { noValues } from '../homeState';
import { mockedParts, testHome } from '../testing';
import { CardQueries } from './CardQueries';
import { allLists } from './cardFunctions';
import { DayStatistics } from './DayStatistics';

type Method<Query> = jest.Mock<
  void,
  [Query, (reply: { code: number; data: unknown }) => void, (failure: object) => void]
>;

const mockLog: Method<RecordQuery> = jest.fn();
const mockDay: Method<StatisticQuery> = jest.fn();
const mockLoad: Method<DayQuery> = jest.fn();
const mockCycle: Method<object> = jest.fn();

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onQueryUserExeciseDatas = (...args: Parameters<typeof mockLog>) => mockLog(...args);
    _onQueryUserHeartRateStaticDatas = (...args: Parameters<typeof mockDay>) => mockDay(...args);
    _onGetTrainingLoadData = (...args: Parameters<typeof mockLoad>) => mockLoad(...args);
    _onGetWomenHealthData = (...args: Parameters<typeof mockCycle>) => mockCycle(...args);
  },
}));

let home: ReturnType<typeof testHome>;
let parts: ReturnType<typeof mockedParts>;
let queries: CardQueries;
let days: DayStatistics;

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2023, 4, 31, 10, 15, 30) });
  for (const mock of [mockLog, mockDay, mockLoad, mockCycle]) mock.mockReset();
  home = testHome();
  parts = mockedParts();
  queries = new CardQueries(home, parts);
  days = new DayStatistics(home);
});

afterEach(() => {
  home.onUnmount();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

const settle = () => jest.advanceTimersByTimeAsync(0);

/** The query for a function's records that was sent last, to be answered. */
function logOf(functionId: number) {
  const call = mockLog.mock.calls.findLast(([query]) => query.functionId === functionId);
  if (!call) throw new Error(`Nobody asked for ${functionId}.`);
  const [query, onReply, onFailure] = call;
  return {
    query,
    answer: (...list: object[]) => onReply({ code: 2000, data: { list } }),
    fail: () => onFailure(new CloudFailure({ message: 'away' })),
  };
}

it('asks for every card of a new watch, in order and each for its own time', () => {
  queries._onGetCardData('CC:DD');
  const asked = mockLog.mock.calls.map(([query]) => [
    query.functionId,
    `${query.startTime} to ${query.endTime}`,
    query.pageSize,
  ]);
  const lastMonth = '2023-05-01 10:15:30 to 2023-05-31 10:15:30';
  expect(asked).toEqual([
    [341, '2023-05-25 00:00:00 to 2023-05-30 23:59:59', undefined],
    [86, '2023-05-31 00:00:00 to 2023-05-31 23:59:59', undefined],
    [87, '2023-05-01 00:00:00 to 2023-05-31 23:59:59', undefined],
    [88, lastMonth, undefined],
    [85, lastMonth, undefined],
    [157, lastMonth, undefined],
    [83, lastMonth, 288],
  ]);
  expect(mockLog.mock.calls.every(([{ deviceId }]) => deviceId === 'cc:dd')).toBe(true);
  expect(mockLoad.mock.calls[0]?.[0]).toMatchObject({
    deviceId: 'cc:dd',
    startTime: new Date(2023, 4, 25).getTime(),
    endTime: new Date(2023, 4, 31, 23, 59, 59).getTime(),
  });
});

it('asks for all cards with the first choice, and for nothing when the watch stays the same', () => {
  const [onNew, onSame] = [jest.fn(), jest.fn()];
  queries._onGetCardData('AA:BB', onNew, onSame);
  const asked = mockLog.mock.calls.length;
  queries._onGetCardData('AA:BB', onNew, onSame);
  expect([asked, mockLog.mock.calls.length]).toEqual([7, 7]);
  expect([onNew, onSame].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

it('hands records to their card, clears one without any and keeps one whose query failed', async () => {
  const toastShort = jest.spyOn(toast, 'toastShort').mockImplementation();
  queries._onGetCardData('aa:bb');
  const steps = { functionId: '86', functionData: '00' };
  logOf(86).answer(steps);
  logOf(85).answer();
  logOf(83).fail();
  await settle();
  expect(parts.cards._onRefreshWatchData.mock.calls).toEqual([[[steps], true]]);
  expect(parts.cards._onEmptyWatchData.mock.calls).toEqual([[85]]);
  expect(toastShort.mock.calls).toEqual([['Network error']]);
});

it('makes up for what failed, and on a new day for all, but asks for nothing twice', async () => {
  const toastShort = jest.spyOn(toast, 'toastShort').mockImplementation();
  const askedAnew = (act: () => void) => {
    mockLog.mockClear();
    act();
    return mockLog.mock.calls.map(([{ functionId }]) => functionId);
  };
  queries._onGetCardData('aa:bb');
  for (const functionId of [341, 87, 88, 85, 157]) logOf(functionId).answer();
  logOf(86).fail();
  await settle();
  toastShort.mockClear();
  expect(askedAnew(() => queries.catchUp())).toEqual([86]);
  expect(askedAnew(() => queries.catchUp())).toEqual([]);
  queries.refresh([86]);
  logOf(86).fail();
  await settle();
  expect(toastShort).not.toHaveBeenCalled();
  expect(askedAnew(() => queries.catchUp(true))).toEqual([86]);
  logOf(86).fail();
  await settle();
  expect(toastShort).toHaveBeenCalledTimes(1);
  jest.setSystemTime(new Date(2023, 5, 1, 0, 1));
  expect(askedAnew(() => queries.catchUp())).toHaveLength(7);
});

it('forgets the former watch: its cards, and answers that are still on their way', async () => {
  queries._onGetCardData('aa:bb');
  home.setState({ lastStressData: { lastValue: 40, time: 1 }, trainingLoad: 9 });
  const late = logOf(86);
  queries._onGetCardData('cc:dd');
  expect(home.state).toMatchObject({ cardWatch: 'cc:dd', lastStressData: {}, trainingLoad: 0 });
  late.answer({ functionId: '86', functionData: '00' });
  mockLoad.mock.calls[0]?.[1]({ code: 2000, data: { motion_mode: [{ trainingLoad: 5 }] } });
  await settle();
  expect(parts.cards._onRefreshWatchData).not.toHaveBeenCalled();
  expect(home.state.trainingLoad).toBe(0);
});

it('shows the newest answer of a list, whatever comes first', async () => {
  queries._onGetCardData('aa:bb');
  const first = logOf(86);
  queries.refresh([86]);
  logOf(86).answer({ functionId: '86', functionData: '02' });
  await settle();
  first.answer({ functionId: '86', functionData: '01' });
  await settle();
  expect(parts.cards._onRefreshWatchData.mock.calls).toEqual([
    [[{ functionId: '86', functionData: '02' }], true],
  ]);
});

it('shows what was asked for before, too, but waits for the newest answer to say that there is nothing', async () => {
  parts.cards.isAhead.mockImplementation((list) => list === 157);
  queries._onGetCardData('aa:bb');
  const [first, overtaken, none] = [logOf(85), logOf(157), logOf(86)];
  queries.refresh([88]);
  first.answer({ functionId: '85', functionData: '01' });
  overtaken.answer({ functionId: '157', functionData: '01' });
  none.answer();
  await settle();
  expect(parts.cards._onRefreshWatchData).toHaveBeenCalledTimes(1);
  expect([85, 86].map((list) => home.state.awaited.has(list))).toEqual([true, true]);
  // What was read before midnight is of other days.
  const late = logOf(85);
  jest.setSystemTime(new Date(2023, 5, 1, 0, 1));
  queries.catchUp();
  late.answer({ functionId: '85', functionData: '02' });
  logOf(86).answer();
  await settle();
  expect(parts.cards._onRefreshWatchData).toHaveBeenCalledTimes(1);
  expect([85, 86].map((list) => home.state.awaited.has(list))).toEqual([true, false]);
});

it('asks anew, once the cloud has got more, for what it may have answered before', async () => {
  queries._onGetCardData('aa:bb');
  logOf(85).answer();
  await settle();
  mockLog.mockClear();
  queries.refresh([88]);
  expect(mockLog.mock.calls.map(([{ functionId }]) => functionId)).toEqual([341, 86, 87, 88, 157, 83]);
});

it('lets the cards of another watch wait as at the start, but for the cycle, which is of the user', async () => {
  queries._onGetCardData('aa:bb');
  home.endWaiting(allLists);
  home.setState({ todayCurrentValue: { ...noValues, stepValue: 500, time: Date.now() } });
  queries._onGetCardData('cc:dd');
  expect(home.state.todayCurrentValue.time).toBeUndefined();
  expect([...home.state.awaited]).toEqual(allLists.filter((list) => list !== 'cycle'));
  logOf(86).answer();
  await settle();
  expect(home.state.awaited.has(86)).toBe(false);
});

it.each([
  [{ motion_mode: [{ trainingLoad: 5 }, { trainingLoad: 7 }] }, 12],
  [{ motion_mode: [] }, 0],
  [undefined, 0],
])('takes %j for the load of the week', async (data, load) => {
  home.setState({ trainingLoad: 70 });
  queries._onGetCardData('aa:bb');
  mockLoad.mock.lastCall?.[1]({ code: 2000, data });
  await settle();
  expect(home.state.trainingLoad).toBe(load);
});

it('lets a page wait for what its card will show, unless the cloud fails to tell', async () => {
  const [chosen, answered] = [jest.fn(), jest.fn()];
  expect(queries.isAwaited(85)).toBe(true);
  void queries.whenAnswered(85).then(chosen);
  await settle();
  expect(chosen).not.toHaveBeenCalled();
  queries._onGetCardData('aa:bb');
  void queries.whenAnswered(86).then(answered);
  logOf(85).fail();
  await settle();
  expect([chosen, answered].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  expect([85, 86].map((list) => queries.isAwaited(list))).toEqual([false, true]);
  expect([85, 86].map((list) => home.state.awaited.has(list))).toEqual([true, true]);
});

const stage = { stageStartTime: '2023-05-30 23:50:00', stageDuration: 430, stageSleepType: 2 };
const night = {
  total: {},
  sleep_data: [
    {
      startTime: '2023-05-30 23:50:00',
      endTime: '2023-05-31 07:00:00',
      lightSleepTime: 25_800,
      deepSleepTime: 0,
      rapidEyeMovementTime: 0,
      wideAwakeTime: 0,
      sleepStages: [stage],
    },
  ],
};

/** The last sleep of a day, as the watch recorded it. */
const sleep = (from: Date, to: Date) => {
  const text = Buffer.alloc(18);
  text.writeUInt32LE(from.getTime() / 1000);
  text.writeUInt32LE(to.getTime() / 1000, 4);
  return { functionId: '88', functionData: text.toString('hex') };
};
const askForNight = async (data: object | undefined, from = [30, 23, 50], to = [31, 7, 0]) => {
  const [fall, wake] = [from, to].map(([day, hour, minute]) => new Date(2023, 4, day, hour, minute));
  queries.refresh([88]);
  logOf(88).answer(sleep(fall as Date, wake as Date));
  await settle();
  mockDay.mock.lastCall?.[1]({ code: 2000, data });
  await settle();
  return mockDay.mock.lastCall?.[0].date;
};

it('shows when the last night began and ended', async () => {
  queries._onGetCardData('aa:bb');
  await askForNight(night);
  const shown = {
    sleepQualityData: { day: new Date(2023, 4, 31).getTime(), fallSleepTime: '23:50', awakeTime: '07:00' },
    sleepIllustartionDetail: [stage],
  };
  expect(home.state).toMatchObject(shown);
  await askForNight({ ...night, total: undefined });
  await askForNight({ ...night, sleep_data: [] });
  expect(home.state).toMatchObject(shown);
});

it('shows the times of the last nap on a day without a night', async () => {
  queries._onGetCardData('aa:bb');
  const nap = {
    ...night.sleep_data[0],
    startTime: '2023-05-31 13:10:00',
    endTime: '2023-05-31 13:59:40',
    lightSleepTime: 3000,
    // The cloud tells none of some.
    sleepStages: null,
  };
  await askForNight({ total: {}, sleep_data: [nap] });
  expect(home.state.sleepQualityData).toMatchObject({ fallSleepTime: '13:10', awakeTime: '14:00' });
});

it.each([
  [[30, 23, 0], [31, 7, 0], '2023-05-31'],
  [[30, 21, 0], [31, 1, 0], '2023-05-30'],
  [[30, 22, 0], [31, 2, 0], '2023-05-30'],
  [[31, 1, 0], [31, 8, 0], '2023-05-31'],
])('looks a night from %j to %j up under %s', async (fall, wake, date) => {
  queries._onGetCardData('aa:bb');
  expect(await askForNight(night, fall, wake)).toBe(date);
});

it('tells the watch the heart rates of today, if there are any', async () => {
  const sync = jest.spyOn(Iot.devicesManager, 'syncHeartRateData').mockResolvedValue(undefined);
  const answer = (total?: object) => {
    void days._onSyncHeartRate();
    mockDay.mock.lastCall?.[1]({ code: 2000, data: { total } });
    return settle();
  };
  await answer();
  await answer({ totalMax: 140, totalMin: 52, totalAvg: 71 });
  expect(sync.mock.calls).toEqual([[140, 52, 71]]);
});

it('waits for all values of the cycle, however late one is deciphered', async () => {
  const [start, end] = [new Date(2023, 4, 14), new Date(2023, 4, 18)].map((day) => String(day.getTime()));
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(async (text) => {
    if (text === end) await new Promise((resolve) => setTimeout(resolve, 900));
    return text;
  });
  const logged = jest.spyOn(Iot.appManager, 'reactLog');
  queries._onGetCardData('aa:bb');
  mockCycle.mock.calls[0]?.[1]({
    code: 2000,
    data: { femaleRecentTime: start, femaleEndTime: end, femalePeriod: '6', femaleCycle: '30' },
  });
  await jest.advanceTimersByTimeAsync(899);
  expect(home.state.cycleData.startTime).toBe('0');
  await jest.advanceTimersByTimeAsync(1);
  expect(home.state.cycleData).toEqual({
    startTime: start,
    endTime: end,
    femalePeriod: '6',
    femaleCycle: '30',
  });
  expect(JSON.stringify(logged.mock.calls)).not.toContain(start);
});
