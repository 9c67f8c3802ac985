import { LocalTime } from '../../../sim/cloud/localTime';
import { loadStatistics } from '../../../sim/cloud/statistics/daily';
import { daysBetween, periodAround } from '../../../sim/cloud/statistics/period';
import { sleepStatistics } from '../../../sim/cloud/statistics/sleep';
import type { StoredRecord } from '../../../sim/cloud/store/records';
import { createRecordsBetween } from '../../../sim/watch/life/records';
import type { RecordReport } from '../../cloud/access/VmMotionMonitoringAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { DataCache } from '../../platform/DataCache';
import { addDays, formatDate, startOfDay } from '../../platform/dates/calendar';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { createRandom, defaultTimeZone, setTimeZone } from '../../platform/testing';
import { scoreFigures } from '../../stats/score/scoreFigures';
import { nightOf } from '../../stats/sleep/nightOf';
import { EventHub } from '../events/EventHub';
import { mockedParts, testHome } from '../testing';
import { CardQueries } from './CardQueries';
import { CardFunction } from './cardFunctions';
import { RecordCards } from './RecordCards';
import { RecordSync } from './RecordSync';
import { WatchDataUpload } from './WatchDataUpload';

/** Days with two watches and a cloud, of which now and then one fails, or a single list. */
const DAYS = 25;
const STEPS = 40;
const HOUR = 3_600_000;
const watches = ['aa', 'bb'] as const;

type Reply = (reply: { code: number; data?: unknown }) => void;
type Query = { functionId: number; deviceId: string; startTime: string; endTime: string; pageSize?: number };

const localTime = new LocalTime('Europe/Berlin');
const protocol = new WatchBleProtocol();
const presence = ConnectDevicePresence.getInstance();

/** What the cloud has. Nothing comes at once, and nothing in order. */
const mockCloud = {
  records: [] as StoredRecord[],
  failing: new Set<unknown>(),
  isAway: false,
  random: createRandom(1),
  answer(list: unknown, ok: Reply, err: (failure: Error) => void, data: () => unknown) {
    setTimeout(() => {
      if (this.isAway || this.failing.has(list)) err(new Error('away'));
      else ok({ code: 2000, data: data() });
    }, this.random.nextInt(3000));
  },
  of: (deviceId: string, functionId: number) =>
    mockCloud.records
      .filter((record) => record.deviceId === deviceId && record.functionId === functionId)
      .sort((one, other) => one.time - other.time),
};

const mockAccess: Record<string, (...args: never[]) => void> = {
  _onQueryUserExeciseDatas: (query: Query, ok: Reply, err: () => void) =>
    mockCloud.answer(query.functionId, ok, err, () => {
      const isWithin = ({ time }: StoredRecord) => {
        const text = formatDate(time, 'YYYY-MM-DD HH:mm:ss');
        return text >= query.startTime && text <= query.endTime;
      };
      const list = mockCloud.of(query.deviceId, Number(query.functionId)).filter(isWithin).reverse();
      return {
        list: list.slice(0, query.pageSize ?? 10).map((record) => ({ ...record, functionData: record.data })),
      };
    }),
  _onQueryUserHeartRateStaticDatas: (query: { date: string; deviceId: string }, ok: Reply, err: () => void) =>
    mockCloud.answer(CardFunction.sleep, ok, err, () => {
      const day = periodAround('days', query.date, localTime);
      return day && sleepStatistics(mockCloud.of(query.deviceId, CardFunction.sleep), day, localTime);
    }),
  _onGetTrainingLoadData: (
    query: { startTime: number; endTime: number; deviceId: string },
    ok: Reply,
    err: () => void,
  ) =>
    mockCloud.answer('training load', ok, err, () => loadOf(query.deviceId, query.startTime, query.endTime)),
  _onGetWomenHealthData: (_: object, ok: Reply, err: () => void) =>
    mockCloud.answer('cycle', ok, err, () => undefined),
  _onUploadHistoryData: (_: object, reports: RecordReport[], ok: Reply, err: () => void) =>
    mockCloud.answer('upload', ok, err, () => {
      for (const { deviceId, stateList } of reports) {
        for (const { functionId, data } of stateList) keep(deviceId, functionId, data);
      }
    }),
};

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: function VmWatchFetchAccess() {
    const call =
      (_: object, name: string) =>
      (...args: unknown[]) =>
        mockAccess[name]?.(...(args as never[]));
    return new Proxy({}, { get: call });
  },
}));

const timeOf = (data: string) => Buffer.from(data, 'hex').readUInt32LE() * 1000;

function keep(deviceId: string, functionId: number, data: string): void {
  const record = { deviceId, functionId, data, time: timeOf(data), id: 0, identifier: '', track: null };
  mockCloud.records.push(record);
}

function loadOf(deviceId: string, from: number, to: number) {
  const period = daysBetween(from, to, localTime);
  const workouts = mockCloud.of(deviceId, CardFunction.workout);
  return loadStatistics(
    workouts.filter(({ time }) => time >= period.from && time < period.to),
    period,
  );
}

/** A watch keeps what it has measured until the phone has it, and the phone until the cloud does. */
class Table {
  worn: (typeof watches)[number] = 'aa';
  isThere = true;
  shelf: StoredWatchRecord[] = [];
  /** When the newest record of each function was measured that the worn watch has told the phone. */
  readonly told = new Map<number, number>();
  private until = Date.now() - 3 * 24 * HOUR;
  private readonly unsent = new Map(
    watches.map((mac) => [mac, [] as { functionId: number; data: string }[]]),
  );
  private nextId = 1;

  live(): void {
    const life = { seed: this.worn, heartRate: true, bloodOxygen: true, stress: true, workouts: [] };
    this.unsent.get(this.worn)?.push(...createRecordsBetween(life, this.until, Date.now()));
    this.until = Date.now();
  }

  async fetch(): Promise<void> {
    if (!this.isThere) throw new Error('no watch');
    this.live();
    const records = this.unsent.get(this.worn)?.splice(0) ?? [];
    const devId = this.worn;
    for (const functionId of new Set(records.map((record) => record.functionId))) {
      const texts = records.filter((record) => record.functionId === functionId).map(({ data }) => data);
      for (const data of texts) {
        const abilityId = functionId.toString(16).padStart(4, '0');
        const [startTime, datas] = [data.slice(0, 8), data.slice(8)];
        const stored = { id: this.nextId++, devId, abilityId, startTime, datas, hasGps: false, fileName: '' };
        this.shelf.push({ ...stored, isUpLoad: false } as StoredWatchRecord);
      }
      const category = String(functionId);
      setTimeout(() => {
        appEvents.emit('DeviceBaseEvent', { category, value: JSON.stringify(texts) });
        if (devId === this.worn) this.told.set(functionId, Math.max(...texts.map(timeOf)));
      }, 100);
    }
    setTimeout(() => appEvents.emit('DeviceBaseEvent', { category: 'endUpload' }), 200);
  }
}

let table: Table;

beforeEach(async () => {
  setTimeZone('Europe/Berlin');
  await DataCache.getInstance().whenLoaded;
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 15) });
  table = new Table();
  Object.assign(mockCloud, { records: [], isAway: false });
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest
    .spyOn(Iot.appManager, 'getTimeZone')
    .mockImplementation(async () => DataCache.getInstance().timeZones.timeZoneString);
  jest.spyOn(Iot.appManager, 'getExeciseDatas').mockImplementation(async () => JSON.stringify(table.shelf));
  jest.spyOn(Iot.appManager, 'deleteConfigs').mockImplementation(async (gone) => {
    table.shelf = table.shelf.filter(({ id }) => !gone.some((one) => one.id === id));
  });
  jest.spyOn(Iot.devicesManager, 'queryDataNotUpload').mockImplementation(() => table.fetch());
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(false);
  jest.spyOn(Iot.devicesManager, 'getCurrentVitalityScore').mockRejectedValue(new Error());
});

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
  setTimeZone(defaultTimeZone);
});

function openHome() {
  const home = testHome();
  const parts = mockedParts();
  const cards = new RecordCards(home);
  const queries = new CardQueries(home, { cards });
  const uploader = new WatchDataUpload();
  const records = new RecordSync(home, { cards, queries, uploader, upkeep: parts.upkeep });
  new EventHub(home, Object.assign(parts, { cards, queries, records }) as never)._onConnectEventEmitter();
  return { home, queries, records };
}

/** What the pages and the history tell of the watch. */
function truth(mac: string) {
  const now = Date.now();
  const newest = (functionId: number) => mockCloud.of(mac, functionId).at(-1);
  const day = (days: number) => startOfDay(addDays(now, days)).getTime();
  const steps = newest(CardFunction.steps);
  const night = newest(CardFunction.sleep);
  const [sleep] = night ? protocol._parseSleep([{ ...night, functionData: night.data }], true) : [];
  const scores = mockCloud
    .of(mac, CardFunction.vitalityScore)
    .filter(({ time }) => time >= day(-6) && time < day(0));
  const pai = scores.map(({ time, data }) => ({
    logTime: formatDate(time, 'YYYY-MM-DD'),
    val: Buffer.from(data, 'hex').readUInt32LE(4),
    min: 0,
    medium: 0,
    max: 0,
  }));
  const total = { totalPai: pai.reduce((sum, { val }) => sum + val, 0) };
  return {
    steps: steps && steps.time >= day(0) ? Buffer.from(steps.data, 'hex').readUInt32LE(4) : 0,
    workout: newest(CardFunction.workout)?.time,
    heartRate: newest(CardFunction.heartRate)?.time,
    bloodOxygen: newest(CardFunction.bloodOxygen)?.time,
    stress: newest(CardFunction.stress)?.time,
    night: sleep && nightOf(sleep),
    load: loadOf(mac, day(-6), now).total.totalTrainingLoad,
    score: scoreFigures({ total, pai }, new Date(day(0)), undefined).total,
  };
}

function shown({ state }: ReturnType<typeof testHome>): ReturnType<typeof truth> {
  const { time = 0, stepValue } = state.todayCurrentValue;
  const { day } = state.sleepQualityData;
  return {
    steps: time >= startOfDay(Date.now()).getTime() ? stepValue : 0,
    workout: state.exerciseHistoryData[0]?.start,
    heartRate: state.lastTimeHeartRateData.time,
    bloodOxygen: state.lastBloodOxygenData.time,
    stress: state.lastStressData.time,
    night: day === undefined ? undefined : formatDate(day, 'YYYY-MM-DD'),
    load: state.trainingLoad,
    score: (state.lastVitalityScoreData.lastValue ?? 0) / 1000,
  };
}

/** The cards that have lost what the watch has told of, whatever the cloud has answered since. */
function lost({ state }: ReturnType<typeof testHome>): number[] {
  const times = new Map([
    [CardFunction.workout, state.exerciseHistoryData[0]?.start],
    [CardFunction.heartRate, state.lastTimeHeartRateData.time],
    [CardFunction.bloodOxygen, state.lastBloodOxygenData.time],
    [CardFunction.stress, state.lastStressData.time],
  ]);
  const steps = table.told.get(CardFunction.steps) ?? 0;
  if (steps >= startOfDay(Date.now()).getTime()) times.set(CardFunction.steps, state.todayCurrentValue.time);
  return [...times].flatMap(([list, time = 0]) => (time < (table.told.get(list) ?? 0) ? [list] : []));
}

it('shows what the cloud has once all have answered and the user has pulled, whatever has failed before, and until then what the watch tells', async () => {
  for (let seed = 1; seed <= DAYS; seed++) {
    const random = createRandom(seed);
    mockCloud.random = random;
    const { home, queries, records } = openHome();
    const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
    const putOn = (mac: (typeof watches)[number]) => {
      table.live();
      if (mac !== table.worn) table.told.clear();
      table.worn = mac;
      presence.currentMac = mac;
      queries._onGetCardData(mac);
    };
    const happenings: Record<string, () => unknown> = {
      'hours pass': async () => {
        const before = startOfDay(Date.now()).getTime();
        jest.setSystemTime(Date.now() + (1 + random.nextInt(9)) * HOUR);
        if (startOfDay(Date.now()).getTime() !== before) {
          appEvents.emit('NewDay', { before });
          records._onLoadMoreBleData();
        }
      },
      'the cloud goes': () => Object.assign(mockCloud, { isAway: true }),
      'the cloud is back': () => {
        mockCloud.isAway = false;
        void records.upload();
      },
      'a list fails': () =>
        mockCloud.failing.add(random.pick([...Object.values(CardFunction), 'training load'])),
      'uploads fail': () => mockCloud.failing.add('upload'),
      'the lists are back': () => mockCloud.failing.clear(),
      'the watch goes': () => Object.assign(table, { isThere: false }),
      'the watch is back': () => {
        table.isThere = true;
        records.onConnected();
      },
      'another watch': () => putOn(random.pick(watches)),
      'home comes into view': () => records._onLoadMoreBleData(),
    };

    const story: string[] = [];
    table.told.clear();
    putOn('aa');
    for (let step = 0; step < STEPS; step++) {
      const name = random.pick(Object.keys(happenings));
      const pause = random.pick([0, 300, 2000, 8000]);
      story.push(`${name}, ${pause} ms`);
      happenings[name]?.();
      await pass(pause);
      expect({ seed, story, lost: lost(home) }).toEqual({ seed, story, lost: [] });
    }
    mockCloud.isAway = false;
    mockCloud.failing.clear();
    await pass(30_000);
    records.pull();
    await pass(30_000);
    const mac = table.worn;
    expect({ seed, story, mac, ...shown(home) }).toEqual({ seed, story, mac, ...truth(mac) });
    home.onUnmount();
  }
}, 120_000);
