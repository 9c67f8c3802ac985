import * as toast from '../../app/widgets/toast';
import type { DayQuery, RecordQuery, StatisticQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { CloudFailure } from '../../cloud/http';
import { Iot } from '../../platform/native/Iot';
import { mockedParts, testHome } from '../testing';
import { CardQueries } from './CardQueries';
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
    _onQueryUserExeciseDatas = mockLog;
    _onQueryUserHeartRateStaticDatas = mockDay;
    _onGetTrainingLoadData = mockLoad;
    _onGetWomenHealthData = mockCycle;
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
  home.close();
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

const workout = {
  exerciseTimeDate: '',
  sportType: 'yoga',
  exerciseValue: 0,
  exerciseSpendTime: 60,
  exerciseKcal: 1,
  trainLoadValue: 70,
};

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
  expect(home.getServerDataRefreshDate).toBe('2023-05-31');

  jest.advanceTimersByTime(799);
  expect(mockLoad).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1);
  expect(mockLoad.mock.calls[0]?.[0]).toMatchObject({
    deviceId: 'cc:dd',
    startTime: new Date(2023, 4, 25).getTime(),
    endTime: new Date(2023, 4, 31, 23, 59, 59).getTime(),
  });
});

it('asks for nothing when the watch stays the same', () => {
  const [onNew, onSame] = [jest.fn(), jest.fn()];
  queries._onGetCardData('AA:BB', onNew, onSame);
  expect([onNew, onSame, mockLog].map(({ mock }) => mock.calls.length)).toEqual([0, 1, 0]);
});

it('hands records to their card, clears one without any and keeps one whose query failed', async () => {
  const toastShort = jest.spyOn(toast, 'toastShort').mockImplementation();
  queries._onGetNetServerData('2023-05-31');
  const steps = { functionId: '86', functionData: '00' };
  logOf(86).answer(steps);
  logOf(85).answer();
  logOf(83).fail();
  await settle();
  expect(parts.cards._onRefreshWatchData.mock.calls).toEqual([[[steps], true]]);
  expect(parts.cards._onEmptyWatchData.mock.calls).toEqual([[85]]);
  expect(toastShort.mock.calls).toEqual([['Network error']]);
});

it('forgets the former watch: its sums, and answers that are still on their way', async () => {
  home.setState({ exerciseHistoryData: [workout] });
  queries._onGetNetServerData('2023-05-31');
  days._getSleepStatisticData('2023-05-31');
  const late = logOf(86);
  jest.advanceTimersByTime(800);
  home.lastSixDayVitalityScore = 9;
  home.tranloadValue = 9;

  queries._onGetCardData('cc:dd');
  expect([home.lastSixDayVitalityScore, home.tranloadValue]).toEqual([0, 0]);
  late.answer({ functionId: '86', functionData: '00' });
  late.answer();
  mockLoad.mock.calls[0]?.[1]({ code: 2000, data: { motion_mode: [{ trainingLoad: 5 }] } });
  mockDay.mock.calls[0]?.[1]({ code: 2000, data: night });
  await settle();
  expect(parts.cards._onRefreshWatchData).not.toHaveBeenCalled();
  expect(parts.cards._onEmptyWatchData).not.toHaveBeenCalled();
  expect(home.state.exerciseHistoryData[0]?.trainLoadValue).toBe(0);
  expect(home.state.sleepQualityData).toEqual({});
});

it('draws the load of the week on the workout, if there is one', async () => {
  const data = { motion_mode: [{ trainingLoad: 5 }, { trainingLoad: 7 }] };
  const answer = () => {
    queries._queryTodayTrainLoad('aa:bb');
    mockLoad.mock.lastCall?.[1]({ code: 2000, data });
    return settle();
  };
  await answer();
  expect(home.tranloadValue).toBe(0);
  home.setState({ exerciseHistoryData: [workout] });
  await answer();
  expect([home.tranloadValue, home.state.exerciseHistoryData[0]?.trainLoadValue]).toEqual([12, 12]);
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

it('shows when the last night began and ended', async () => {
  const answer = (data: object) => {
    days._getSleepStatisticData('2023-05-31');
    mockDay.mock.lastCall?.[1]({ code: 2000, data });
    return settle();
  };
  await answer(night);
  const shown = {
    sleepQualityData: { dateTime: 'Today', fallSleepTime: '23:50', awakeTime: '07:00' },
    sleepIllustartionDetail: [stage],
    lastTimeStampSleep: new Date(2023, 4, 31).getTime(),
  };
  expect(home.state).toMatchObject(shown);
  await answer({ ...night, total: undefined });
  await answer({ ...night, sleep_data: [] });
  expect(home.state).toMatchObject(shown);
});

it('tells the watch the heart rates of today, if there are any', async () => {
  const sync = jest.spyOn(Iot.devicesManager, 'syncHeartRateData').mockResolvedValue(undefined);
  const answer = (total?: object) => {
    days._onSyncHeartRate();
    mockDay.mock.lastCall?.[1]({ code: 2000, data: { total } });
    return settle();
  };
  await answer();
  await answer({ totalMax: 140, totalMin: 52, totalAvg: 71 });
  expect(sync.mock.calls).toEqual([[140, 52, 71]]);
});

it('waits for all values of the cycle, however late one is deciphered', async () => {
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(async (text) => {
    if (text === 'late') await new Promise((resolve) => setTimeout(resolve, 900));
    return text;
  });
  const logged = jest.spyOn(Iot.appManager, 'reactLog');
  queries._onGetFemaleHealthData();
  mockCycle.mock.calls[0]?.[1]({
    code: 2000,
    data: { femaleRecentTime: '1684000000000', femaleEndTime: 'late', femalePeriod: '6', femaleCycle: '30' },
  });
  await jest.advanceTimersByTimeAsync(899);
  expect(home.state.cycleData.startTime).toBe('0');
  await jest.advanceTimersByTimeAsync(1);
  expect(home.state.cycleData).toEqual({
    startTime: '1684000000000',
    endTime: 'late',
    femalePeriod: '6',
    femaleCycle: '30',
  });
  expect(JSON.stringify(logged.mock.calls)).not.toContain('1684');
});
