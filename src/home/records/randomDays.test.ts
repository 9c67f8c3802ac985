/*
 * Drives the home screen through random events under fake timers, and compares its cards with a
 * simulated cloud. `FakeWatches` creates records, stores them on the phone and reports them as app
 * events; the uploader passes them to `mockCloud`, and the card queries read them back from there.
 * After each event the test checks only that no reported record has vanished from the cards. At
 * the end of a run the failures stop, a refresh follows, and the cards must equal values
 * calculated from the cloud's records. The cloud's records stay for the next run.
 */
import { LocalTimeConverter } from '../../../sim/cloud/localTime';
import { calculateTrainingLoad } from '../../../sim/cloud/statistics/daily';
import { getDailyPeriod, getPeriodAround } from '../../../sim/cloud/statistics/period';
import { calculateSleepStatistics } from '../../../sim/cloud/statistics/sleep';
import type { StoredRecord } from '../../../sim/cloud/store/records';
import { encodeWatchWorkout } from '../../../sim/watch/sports';
import { createRecordsBetween } from '../../../sim/watch/wearer/createRecords';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { WatchBleProtocol } from '../../device/WatchBleProtocol';
import { DataCache } from '../../platform/DataCache';
import { addDays, formatDate, startOfDay } from '../../platform/dates/calendar';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { createRandomGenerator, defaultTimeZone, setTimeZone } from '../../platform/testing';
import { getToday } from '../../platform/today';
import { summarizeScores } from '../../stats/score/summarizeScores';
import { getNightDate } from '../../stats/sleep/getNightDate';
import { NativeEventHandler } from '../events/NativeEventHandler';
import { createMockServices, createTestHomeScreen } from '../testing';
import { CardQueries } from './CardQueries';
import { CardRecords } from './CardRecords';
import { RecordType } from './cardDataTypes';
import { RecordSync } from './RecordSync';
import { WatchDataUpload } from './WatchDataUpload';

/** Number of simulations with two watches and a cloud. Now and then, a watch, the cloud or a single request fails. */
const RUNS = 25;
const STEPS_PER_RUN = 40;
const HOUR_MS = 3_600_000;
/**
 * Each address also serves as the seed of its watch's records, so the two watches produce
 * different data.
 */
const watchMacs = ['aa', 'bb'] as const;
/**
 * Marks a record that the cloud rejects. It isn't hexadecimal, so it must not reach code that
 * parses records.
 */
const DAMAGED_DATA = 'damaged';
/**
 * The limit applies to one direction. A call needs two transfers, so it can take up to 3 s here
 * and up to 14 s with the slow limit, longer than the longest pause of 8 s between two events.
 */
const FAST_CLOUD_DELAY_MS = 1500;
const SLOW_CLOUD_DELAY_MS = 7000;

/**
 * Has the same time zone as the app in `beforeEach`, so both sides agree on where a day begins.
 */
const timeConverter = new LocalTimeConverter('Europe/Berlin');
const protocol = new WatchBleProtocol();
/**
 * The singleton that the app uses too. `wearWatch` sets its address to tell the app which watch is
 * current.
 */
const presence = ConnectDevicePresence.getInstance();

/**
 * The simulated cloud. Requests and responses take a random time, so they can arrive in any order, and a response may
 * lack what the cloud has stored since.
 */
const mockCloud = {
  records: [] as StoredRecord[],
  failingRequests: new Set<unknown>(),
  isOffline: false,
  maxDelayMs: FAST_CLOUD_DELAY_MS,
  appStarts: 0,
  random: createRandomGenerator(1),
  /** Waits until a request or a response has arrived. After a restart of the app, it never does. */
  waitForTransfer(): Promise<void> {
    // Remembers the app start to which the transfer belongs. If the number has changed when the
    // timer fires, the promise stays pending.
    const { appStarts } = this;
    return new Promise((resolve) =>
      setTimeout(() => appStarts === this.appStarts && resolve(), this.random.nextInt(this.maxDelayMs)),
    );
  },
  // Decides about failure when the request arrives, so going offline later doesn't stop a
  // response. The data is created between the two transfers: a query returns a snapshot that can
  // be outdated on arrival, and an upload can be stored although the app never learns of it.
  async respond<Data>(request: unknown, createData: () => Data): Promise<Data> {
    await this.waitForTransfer();
    if (this.isOffline || this.failingRequests.has(request)) throw new CloudFailure({ message: 'away' });
    const data = createData();
    await this.waitForTransfer();
    return data;
  },
  // Sorts from oldest to newest, so callers can take the newest record with `at(-1)`. The filter
  // has made a new array, so sorting leaves `records` untouched.
  getRecords: (deviceId: string, functionId: number) =>
    mockCloud.records
      .filter((record) => record.deviceId === deviceId && record.functionId === functionId)
      .sort((first, second) => first.time - second.time),
};

jest.mock('../../cloud/VmWatchFetchAccess');
// Uses the record type as the key in `failingRequests`, so that the queries for a single card can
// fail.
mockRequest('_onQueryUserExeciseDatas', ({ functionId, deviceId = '', startTime, endTime, pageSize = 10 }) =>
  mockCloud.respond(functionId, () => {
    // Comparing text works because the date format has a fixed width and runs from year to second.
    const isWithin = ({ time }: StoredRecord) => {
      const text = formatDate(time, 'YYYY-MM-DD HH:mm:ss');
      return text >= startTime && text <= endTime;
    };
    // Reversed before the page is cut, so a small page holds the newest records.
    const records = mockCloud.getRecords(deviceId, Number(functionId)).filter(isWithin).reverse();
    return { list: records.slice(0, pageSize).map((record) => ({ ...record, functionData: record.data })) };
  }),
);
// Shares its key with the query for sleep records, so both fail together.
mockRequest('_onQueryUserHeartRateStaticDatas', ({ date, deviceId = '' }) =>
  mockCloud.respond(RecordType.sleep, () => {
    const day = getPeriodAround('days', date, timeConverter);
    return (
      day && calculateSleepStatistics(mockCloud.getRecords(deviceId, RecordType.sleep), day, timeConverter)
    );
  }),
);
// The key must match the text that the event for failing requests can pick.
mockRequest('_onGetTrainingLoadData', ({ startTime, endTime, deviceId = '' }) =>
  mockCloud.respond('training load', () => getTrainingLoad(deviceId, Number(startTime), Number(endTime))),
);
mockRequest('_onGetWomenHealthData', () => mockCloud.respond('cycle', () => ({})));
mockRequest('_onUploadHistoryData', (_, recordUploads) =>
  mockCloud.respond('upload', () => {
    // Checked before the loop, so a request with a damaged record stores nothing at all, not even
    // its intact records.
    if (JSON.stringify(recordUploads).includes(DAMAGED_DATA))
      throw new CloudFailure({ code: 2002, message: 'a record is damaged' });
    for (const { deviceId, stateList } of recordUploads) {
      for (const { functionId, data } of stateList) storeInCloud(deviceId, functionId, data);
    }
  }),
);

/**
 * The first four bytes are the time in seconds, lowest byte first. For example, '10000000' gives
 * 16 s, returned as 16000 ms.
 */
const getRecordTime = (data: string) => Buffer.from(data, 'hex').readUInt32LE() * 1000;

function storeInCloud(deviceId: string, functionId: number, data: string): void {
  // An upload can be repeated when its response was lost. Records with the same watch, type and
  // data are therefore stored once.
  if (mockCloud.getRecords(deviceId, functionId).some((record) => record.data === data)) return;
  const record = {
    deviceId,
    functionId,
    data,
    time: getRecordTime(data),
    id: 0,
    identifier: '',
    track: null,
  };
  mockCloud.records.push(record);
}

/**
 * Used for the mocked response as well as for the expected value. The end of the period is
 * exclusive.
 */
function getTrainingLoad(deviceId: string, from: number, to: number) {
  const period = getDailyPeriod(from, to, timeConverter);
  const workouts = mockCloud.getRecords(deviceId, RecordType.workout);
  return calculateTrainingLoad(
    workouts.filter(({ time }) => time >= period.from && time < period.to),
    period,
  );
}

/**
 * The simulated watches and the phone. A watch keeps its records until the phone has them, and the phone until the
 * cloud has stored them.
 */
class FakeWatches {
  wornMac: (typeof watchMacs)[number] = 'aa';
  isInRange = true;
  /**
   * The mocks in `beforeEach` read this list for uploads and remove records from it by ID.
   */
  recordsOnPhone: StoredWatchRecord[] = [];
  /** Time of the newest record that the worn watch has sent, by record type. */
  readonly latestReportTimes = new Map<number, number>();
  /**
   * Shared by both watches: a stretch of time belongs to the watch that was worn during it. It
   * starts three days back, so the first fetch already brings several days of records.
   */
  private recordedUntil = Date.now() - 3 * 24 * HOUR_MS;
  private readonly recordsOnWatches = new Map(
    watchMacs.map((mac) => [mac, [] as { functionId: number; data: string }[]]),
  );
  private nextId = 1;

  /**
   * Must run before `wornMac` changes, or the time since the last call would be credited to the
   * wrong watch.
   */
  recordUntilNow(): void {
    const settings = {
      seed: this.wornMac,
      measuresHeartRate: true,
      measuresBloodOxygen: true,
      measuresStress: true,
      workouts: [],
    };
    this.recordsOnWatches
      .get(this.wornMac)
      ?.push(...createRecordsBetween(settings, this.recordedUntil, Date.now()));
    this.recordedUntil = Date.now();
  }

  storeOnPhone(functionId: number, data: string): void {
    // Writes the type as four hexadecimal digits: 87 becomes '0057'. `reportPendingRecordsAgain`
    // turns it back into a number.
    const abilityId = functionId.toString(16).padStart(4, '0');
    // The first eight characters are the time and the rest is the content. For the damaged record,
    // this gives '00000000' and 'damaged'.
    const [startTime, datas] = [data.slice(0, 8), data.slice(8)];
    const stored = { id: this.nextId++, devId: this.wornMac, abilityId, startTime, datas, hasGps: false };
    this.recordsOnPhone.push({ ...stored, fileName: '', isUpLoad: false } as StoredWatchRecord);
  }

  async fetchRecords(): Promise<void> {
    if (!this.isInRange) throw new Error('no watch');
    this.recordUntilNow();
    // `splice(0)` takes all records off the watch. They are stored on the phone in the same call,
    // so none is lost if the watch changes before the reports.
    const records = this.recordsOnWatches.get(this.wornMac)?.splice(0) ?? [];
    // Kept for the delayed report, because the user may have put on the other watch by then.
    const devId = this.wornMac;
    for (const { functionId, data } of records) this.storeOnPhone(functionId, data);
    setTimeout(() => this.reportRecords(devId, records), 100);
    // Comes 100 ms after the reports, so the app has them when the transfer ends. It is sent even
    // if the reports were dropped.
    setTimeout(() => appEvents.emit('DeviceBaseEvent', { category: 'endUpload' }), 200);
  }

  /** Reports records to the app, unless the watch has been disconnected because the user has put on the other one. */
  private reportRecords(devId: string, records: readonly { functionId: number; data: string }[]): void {
    if (devId !== this.wornMac) return;
    // Sends one event for each type, with all of its records in a JSON array.
    for (const functionId of new Set(records.map((record) => record.functionId))) {
      const hexRecords = records.filter((record) => record.functionId === functionId).map(({ data }) => data);
      appEvents.emit('DeviceBaseEvent', { category: String(functionId), value: JSON.stringify(hexRecords) });
      const latestTime = Math.max(...hexRecords.map(getRecordTime));
      // Keeps the maximum, because a repeated report of old records must not lower the time that
      // the cards have to reach.
      this.latestReportTimes.set(
        functionId,
        Math.max(latestTime, this.latestReportTimes.get(functionId) ?? 0),
      );
    }
  }

  /** Reports the worn watch's records again that haven't been uploaded yet. */
  reportPendingRecordsAgain(): void {
    // Leaves out the other watch's records and the damaged ones, whose content can't be parsed.
    const records = this.recordsOnPhone
      .filter(({ devId, datas }) => devId === this.wornMac && datas !== DAMAGED_DATA)
      .map(({ abilityId, startTime, datas }) => ({
        functionId: Number.parseInt(abilityId, 16),
        data: `${startTime}${datas}`,
      }));
    this.reportRecords(this.wornMac, records);
  }
}

let fakeWatches: FakeWatches;

beforeEach(async () => {
  setTimeZone('Europe/Berlin');
  // Waits while real timers still run. Afterwards, timers fire only when the test advances them.
  await DataCache.getInstance().whenLoaded;
  // Months count from zero, so this is 10 March at 15:00 in the time zone set above.
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 15) });
  // Created after the clock is set, because its constructor calculates the start of the records
  // from the current time.
  fakeWatches = new FakeWatches();
  Object.assign(mockCloud, { records: [], isOffline: false, maxDelayMs: FAST_CLOUD_DELAY_MS });
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  // Returns the time zone that the app has stored, so the app sees no change of zone.
  jest
    .spyOn(Iot.appManager, 'getTimeZone')
    .mockImplementation(async () => DataCache.getInstance().timeZones.timeZoneString);
  jest
    .spyOn(Iot.appManager, 'getExeciseDatas')
    .mockImplementation(async () => JSON.stringify(fakeWatches.recordsOnPhone));
  jest.spyOn(Iot.appManager, 'deleteConfigs').mockImplementation(async (deletedRecords) => {
    fakeWatches.recordsOnPhone = fakeWatches.recordsOnPhone.filter(
      ({ id }) => !deletedRecords.some((deleted) => deleted.id === id),
    );
  });
  jest.spyOn(Iot.devicesManager, 'queryDataNotUpload').mockImplementation(() => fakeWatches.fetchRecords());
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(false);
  // The watch offers no current score. This fits `getExpectedValues`, which calculates the score
  // from the cloud's records alone.
  jest.spyOn(Iot.devicesManager, 'getCurrentVitalityScore').mockRejectedValue(new Error());
});

afterEach(() => setTimeZone(defaultTimeZone));

/**
 * Builds the objects around a single `CardRecords`, so that queries, synchronization and events
 * all change the same cards. Called again for each simulated start of the app.
 */
function openHomeScreen() {
  const homeScreen = createTestHomeScreen();
  const services = createMockServices();
  const cardRecords = new CardRecords(homeScreen);
  const cardQueries = new CardQueries(homeScreen, { cardRecords });
  const recordUploader = new WatchDataUpload();
  const recordSync = new RecordSync(homeScreen, {
    cardRecords,
    cardQueries,
    recordUploader,
    timeSync: services.timeSync,
  });
  // `Object.assign` replaces the mocks of these three services with the real objects. The
  // remaining services stay mocks.
  new NativeEventHandler(
    homeScreen,
    Object.assign(services, { cardRecords, cardQueries, recordSync }) as never,
  )._onConnectEventEmitter();
  return { homeScreen, cardQueries, recordSync };
}

/** Returns what the statistics and the history show for a watch. */
function getExpectedValues(mac: string) {
  // Calculates from the cloud's records what the cards should show after a refresh, with the same
  // keys as `getShownValues`, so the two results can be compared directly.
  const now = Date.now();
  const getLatestRecord = (functionId: number) => mockCloud.getRecords(mac, functionId).at(-1);
  const getMidnight = (dayOffset: number) => startOfDay(addDays(now, dayOffset)).getTime();
  const steps = getLatestRecord(RecordType.steps);
  const latestNight = getLatestRecord(RecordType.sleep);
  // Without any night the list is empty, so `sleep` is undefined, and so is the expected night.
  const [sleep] = latestNight
    ? protocol._parseSleep([{ ...latestNight, functionData: latestNight.data }], true)
    : [];
  // Covers the six days before today; today's score is left out. The training load below starts on
  // the same day but runs until now, so it covers seven days.
  const scores = mockCloud
    .getRecords(mac, RecordType.vitalityScore)
    .filter(({ time }) => time >= getMidnight(-6) && time < getMidnight(0));
  const dailyScores = scores.map(({ time, data }) => ({
    logTime: formatDate(time, 'YYYY-MM-DD'),
    val: Buffer.from(data, 'hex').readUInt32LE(4),
    min: 0,
    medium: 0,
    max: 0,
  }));
  const total = { totalPai: dailyScores.reduce((sum, { val }) => sum + val, 0) };
  return {
    steps: steps && steps.time >= getMidnight(0) ? Buffer.from(steps.data, 'hex').readUInt32LE(4) : 0,
    workout: getLatestRecord(RecordType.workout)?.time,
    heartRate: getLatestRecord(RecordType.heartRate)?.time,
    bloodOxygen: getLatestRecord(RecordType.bloodOxygen)?.time,
    stress: getLatestRecord(RecordType.stress)?.time,
    night: sleep && getNightDate(sleep),
    load: getTrainingLoad(mac, getMidnight(-6), now).total.totalTrainingLoad,
    score: summarizeScores({ total, pai: dailyScores }, new Date(getMidnight(0)), undefined).total,
  };
}

function getShownValues({
  state,
}: ReturnType<typeof createTestHomeScreen>): ReturnType<typeof getExpectedValues> {
  // A card without a time counts as 0 ms, which is before today's midnight, so its steps become 0
  // as in `getExpectedValues`.
  const { time = 0, stepValue } = state.todayCurrentValue;
  const { middleOfNight } = state.sleepQualityData;
  return {
    steps: time >= startOfDay(Date.now()).getTime() ? stepValue : 0,
    workout: state.exerciseHistoryData[0]?.start,
    heartRate: state.lastTimeHeartRateData.time,
    bloodOxygen: state.lastBloodOxygenData.time,
    stress: state.lastStressData.time,
    night: middleOfNight === undefined ? undefined : formatDate(middleOfNight, 'YYYY-MM-DD'),
    load: state.trainingLoad,
    score: (state.lastVitalityScoreData.lastValue ?? 0) / 1000,
  };
}

/** Returns the types of records that the watch has sent, but that the cards no longer show. */
function findLostData({ state }: ReturnType<typeof createTestHomeScreen>): number[] {
  // Sleep, training load and vitality score are missing here, so they are compared only after the
  // refresh at the end of a run.
  const shownTimes = new Map([
    [RecordType.workout, state.exerciseHistoryData[0]?.start],
    [RecordType.heartRate, state.lastTimeHeartRateData.time],
    [RecordType.bloodOxygen, state.lastBloodOxygenData.time],
    [RecordType.stress, state.lastStressData.time],
  ]);
  // Steps are checked only if the newest report is from today, because the card starts again at
  // midnight.
  const steps = fakeWatches.latestReportTimes.get(RecordType.steps) ?? 0;
  if (steps >= startOfDay(Date.now()).getTime())
    shownTimes.set(RecordType.steps, state.todayCurrentValue.time);
  // A card without a time counts as 0, so it is lost as soon as the watch has reported such a
  // record. If the card shows 13:00 and the report was from 14:00, the type is returned; a newer
  // time from the cloud is fine.
  return [...shownTimes].flatMap(([recordType, time = 0]) =>
    time < (fakeWatches.latestReportTimes.get(recordType) ?? 0) ? [recordType] : [],
  );
}

it("shows the watch's records at any time, and the same as the cloud after a complete refresh, whatever failed before", async () => {
  for (let seed = 1; seed <= RUNS; seed++) {
    const random = createRandomGenerator(seed);
    // Events and transfer delays draw from the same generator, so the seed determines both.
    mockCloud.random = random;
    // Not constant, because a restart replaces all three. The events below read the variables when
    // they run, and so act on the current app.
    let { homeScreen, cardQueries, recordSync } = openHomeScreen();
    // The asynchronous variant lets promise callbacks run between timers, which the chains of
    // requests need to get ahead.
    const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);
    // Credits the past hours to the old watch first, then switches. The report times are cleared
    // only on a real change, because they describe the worn watch.
    const wearWatch = (mac: (typeof watchMacs)[number]) => {
      fakeWatches.recordUntilNow();
      if (mac !== fakeWatches.wornMac) fakeWatches.latestReportTimes.clear();
      fakeWatches.wornMac = mac;
      presence.currentMac = mac;
      cardQueries._onGetCardData(mac);
    };
    const events: Record<string, () => unknown> = {
      'hours pass': async () => {
        const previousDay = getToday();
        // Moves the clock without firing timers, so requests that are under way arrive hours
        // later, perhaps on the next day.
        jest.setSystemTime(Date.now() + (1 + random.nextInt(9)) * HOUR_MS);
        if (getToday() !== previousDay) {
          // The jump skips midnight, so the event for the new day is sent by hand.
          appEvents.emit('NewDay', { previousDay });
          recordSync._onLoadMoreBleData();
        }
      },
      'the cloud goes offline': () => Object.assign(mockCloud, { isOffline: true }),
      'the cloud is back': () => {
        mockCloud.isOffline = false;
        void recordSync.uploadRecords();
      },
      'requests for one type of data fail': () =>
        mockCloud.failingRequests.add(random.pick([...Object.values(RecordType), 'training load'])),
      'uploads fail': () => mockCloud.failingRequests.add('upload'),
      'all requests succeed again': () => mockCloud.failingRequests.clear(),
      'the cloud becomes slow': () => Object.assign(mockCloud, { maxDelayMs: SLOW_CLOUD_DELAY_MS }),
      'the cloud becomes fast': () => Object.assign(mockCloud, { maxDelayMs: FAST_CLOUD_DELAY_MS }),
      'the watch sends a damaged record': () =>
        fakeWatches.storeOnPhone(RecordType.steps, `00000000${DAMAGED_DATA}`),
      'the watch disconnects': () => Object.assign(fakeWatches, { isInRange: false }),
      'the watch connects': () => {
        fakeWatches.isInRange = true;
        recordSync.onWatchConnected();
      },
      'the user puts on another watch': () => wearWatch(random.pick(watchMacs)),
      'the user changes the watch while it sends records': () => {
        // The fetch reports after 100 ms, but the watch changes at once. The old watch's records
        // stay on the phone and must not appear on the new watch's cards.
        recordSync._onLoadMoreBleData();
        wearWatch(fakeWatches.wornMac === 'aa' ? 'bb' : 'aa');
      },
      'the home tab gets the focus': () => recordSync._onLoadMoreBleData(),
      'the watch sends records again': () => fakeWatches.reportPendingRecordsAgain(),
      'the phone uploads a workout': () => {
        const end = Math.floor(Date.now() / 1000);
        const workout = { sport: 'yoga', start: end - 600, end, duration: 600 } as const;
        // Puts a workout of 600 s that ends now straight into the cloud. The app learns of it only
        // through the event that follows.
        storeInCloud(fakeWatches.wornMac, RecordType.workout, encodeWatchWorkout(workout));
        appEvents.emit('PhoneWorkoutUploaded');
      },
      'the app starts again': () => {
        homeScreen.onUnmount();
        // Cuts off all transfers of the previous app. The records on the phone remain, so the new
        // app can upload them.
        mockCloud.appStarts += 1;
        fakeWatches.latestReportTimes.clear();
        ({ homeScreen, cardQueries, recordSync } = openHomeScreen());
        cardQueries._onGetCardData(fakeWatches.wornMac);
        void recordSync.uploadRecords();
      },
    };

    const eventLog: string[] = [];
    // Clears the phone and the report times, but keeps the cloud's records and those still on the
    // watches.
    fakeWatches.latestReportTimes.clear();
    fakeWatches.recordsOnPhone = [];
    wearWatch('aa');
    for (let stepIndex = 0; stepIndex < STEPS_PER_RUN; stepIndex++) {
      const eventName = random.pick(Object.keys(events));
      // Without a pause, the next event meets unfinished work. With 300 ms, a fetch has reported
      // its records, but many requests are still under way.
      const pause = random.pick([0, 300, 2000, 8000]);
      eventLog.push(`${eventName}, ${pause} ms`);
      events[eventName]?.();
      await advanceTime(pause);
      // The seed and the events are on both sides, so they never cause a difference but appear in
      // the message of a failed check.
      expect({ seed, events: eventLog, lost: findLostData(homeScreen) }).toEqual({
        seed,
        events: eventLog,
        lost: [],
      });
    }
    Object.assign(mockCloud, { isOffline: false, maxDelayMs: FAST_CLOUD_DELAY_MS });
    mockCloud.failingRequests.clear();
    // Gives transfers that began with the slow limit time to finish before the refresh.
    await advanceTime(30_000);
    // Midnight during the refresh would change the expected values.
    if (new Date().getHours() === 23) jest.setSystemTime(Date.now() + HOUR_MS);
    recordSync.onPullToRefresh();
    // Leaves ample time for the fetch, the upload and the queries of the refresh, each of which
    // now takes at most 3 s per request.
    await advanceTime(120_000);
    const mac = fakeWatches.wornMac;
    expect({ seed, events: eventLog, mac, ...getShownValues(homeScreen) }).toEqual({
      seed,
      events: eventLog,
      mac,
      ...getExpectedValues(mac),
    });
    // Ends this screen before the next run opens its own on the same event emitter.
    homeScreen.onUnmount();
  }
}, 120_000);
