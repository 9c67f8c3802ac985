/*
 * Plays 150 random workouts with random mishaps and checks that the cloud ends up with exactly one
 * fitting record of each. A SimulatedWorkout sends the events of phone and watch to an
 * ExerciseDuration, while the test starts and ends problems, pauses and finally ends the workout
 * in one of several ways. Then storage and cloud work again, pending workouts are uploaded twice,
 * and the stored record is compared with the true seconds and metres and with the last displayed
 * values. The cloud, the storage and the mocks are shared by all workouts, so what one leaves
 * behind must be reset before the next.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { endSession } from '../../cloud/endSession';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { ConnectDevicePresence, ConnectState } from '../../device/ConnectDevicePresence';
import { LOGIN_INFO, WATCH } from '../../device/testing';
import { DataCache } from '../../platform/DataCache';
import { formatDistance } from '../../platform/distances';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { type Phone, phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { speech } from '../../platform/speech';
import { systemServices } from '../../platform/systemServices';
import { createRandomGenerator } from '../../platform/testing';
import { LengthUnit } from '../../platform/units';
import { getPhoneSport } from '../phoneSports';
import { SetTargetType } from '../SetTargetType';
import { uploadPendingWorkouts } from '../uploadPendingWorkouts';
import { ExerciseDuration } from './ExerciseDuration';
import type { Measurement } from './MeasurementMerger';
import { hasEnded } from './workoutStatus';

/**
 * The number is also the last seed, so raising it adds workouts and leaves the existing ones as
 * they are. All of them share the time limit of the one test.
 */
const WORKOUT_COUNT = 150;
const SECOND_MS = 1000;
const METRES_PER_DEGREE = 111_195;
/** Steps and positions result in the same distance if the body measurements are unknown. */
const METRES_PER_SECOND = 3;
const STEPS_PER_SECOND = 5;

/** A simulated cloud. It stores each record once, but its response may get lost. */
const cloud = {
  records: new Set<string>(),
  state: 'works',
  // In the state 'gone' the record is lost, in 'mute' it is kept, and in both the app sees a
  // failure. So after 'mute' the app uploads again, and the set absorbs the repetition only if the
  // text is the same to the last digit.
  receiveRecord(record: string) {
    if (this.state !== 'gone') this.records.add(record);
    if (this.state !== 'works') throw new CloudFailure({ code: 0, message: '' });
  },
};

jest.mock('../../cloud/VmWatchFetchAccess');
mockRequest('_onQueryUserInfoData', () => ({}));
mockRequest('_onAddUserMotionTrajectory', (_, form) => cloud.receiveRecord(String(form.get('functionData'))));

// Jest moves the call above the imports, so the factory has to load its helper itself.
jest.mock('../../platform/FileStore', () => ({
  FileStore: {
    ...jest.requireActual('../../platform/storage/testing').createTestFileStore(),
    createFilePart: async (_path: string, name: string) => new File([], name),
  },
}));

const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/** Advances the time without waiting for each timer. This takes a hundredth of the time. */
async function advanceSecond(): Promise<void> {
  jest.advanceTimersByTime(SECOND_MS);
  // The turns let promises settle between two seconds. A longer chain of awaits would reach into
  // the next second.
  for (let tick = 0; tick < 50; tick++) await undefined;
}

/** Simulates a user who does a workout, and everything that can go wrong. */
class SimulatedWorkout {
  /**
   * Counts moving time only: it stands still during a pause and after the end. The expected
   * duration and distance are both derived from it.
   */
  seconds = 0;
  isPaused = false;
  /** Seconds that the watch has counted since it joined. */
  private watchSeconds = 0;

  /**
   * The end is passed as a function because it comes later, and because the model doesn't exist
   * yet when the workout is created.
   */
  constructor(
    private readonly os: Phone['os'],
    private readonly isRide: boolean,
    private readonly hasEnded: () => boolean,
  ) {}

  hasPosition = true;
  reportsDistantMast = false;
  countsSteps = true;
  isWatchSending = true;

  get metres(): number {
    return this.seconds * METRES_PER_SECOND;
  }

  get location(): string | null {
    if (!this.hasPosition) return null;
    // The mast is one degree north of the start, about 111 km away, so a single accepted position
    // would spoil the distance visibly.
    const mLatitude = this.reportsDistantMast ? 52 : 51 + this.metres / METRES_PER_DEGREE;
    const quality = this.reportsDistantMast
      ? { mAccuracy: 1500, gpsLevel: 0 }
      : { mAccuracy: 6, gpsLevel: 1 };
    return JSON.stringify({ mLatitude, mLongitude: 1, ...quality, timeStamp: 0, speed: 3 });
  }

  async advanceSeconds(seconds: number): Promise<void> {
    for (let second = 0; second < seconds; second++) {
      await advanceSecond();
      // Time passes in any case, but the events stop while the workout is paused or over. The test
      // has to set isPaused together with togglePause, or the two drift apart.
      if (!this.isPaused && !this.hasEnded()) this.moveForOneSecond();
    }
  }

  private moveForOneSecond(): void {
    this.seconds++;
    // Without a step counter, Android reports 0 here instead of leaving the value out.
    const steps = this.countsSteps ? this.seconds * STEPS_PER_SECOND : 0;
    const { location } = this;
    if (this.os === 'android') {
      appEvents.emit('LocationEvent', { sportTimes: this.seconds, steps, ...(location && { location }) });
    } else if (this.countsSteps) {
      appEvents.emit('PhoneEvent', { type: 'sport_step', steps, distance: this.metres });
    }
    // Goes on while the watch is silent, so the first values after a gap contain what was done
    // meanwhile.
    this.watchSeconds++;
    if (!this.isWatchSending) return;
    // The remainder makes the watch's distance uneven and even lets it fall: 12 + 4 = 16 metres at
    // second 4, but 15 + 0 = 15 at second 5.
    const metres = this.watchSeconds * METRES_PER_SECOND + (this.seconds % 5);
    // The watch counts 4.5 steps a second and the phone 5, so a careless change between the two
    // would show as a jump.
    const watchValues = [this.isRide ? 333 : Math.round(this.watchSeconds * 4.5), metres, 333];
    // Each value takes eight hexadecimal digits, for example 00000010 for 16 metres, and the three
    // are joined without a separator.
    const sportValue = watchValues.map((value) => value.toString(16).padStart(8, '0')).join('');
    appEvents.emit('SportLinkDataEvent', {
      sportLinkData: 'data',
      heartValue: '78',
      // The phone calculates almost the same calories.
      calorie: Math.round(this.watchSeconds / (this.isRide ? 11 : 6.5)).toString(16),
      sportValue,
    });
  }
}

const emitConnectionState = (deviceState: ConnectState) =>
  appEvents.emit('ConnectPresenceEvent', {
    category: 'deviceConnectState',
    event: { mac: WATCH.mac, deviceState },
  });

/**
 * Both kinds of storage fail together, so the app can't fall back from one to the other.
 */
const fillStorage = () => {
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('full'));
  jest.spyOn(FileStore, 'write').mockRejectedValue(new Error('full'));
};
const deleteFiles = async () => {
  const { documentsFolder, list, remove } = FileStore;
  for (const name of await list(documentsFolder)) await remove(`${documentsFolder}/${name}`);
};
/**
 * Runs after every workout, also when nothing was mocked. Then the function may have no
 * mockRestore, hence the optional call.
 */
const freeStorage = () => {
  jest.mocked(AsyncStorage.setItem).mockRestore?.();
  jest.mocked(FileStore.write).mockRestore?.();
};

/** Problems that start at some time during the workout. Some of them end later. */
const problems: Record<
  string,
  { start: (workout: SimulatedWorkout) => void; end?: (workout: SimulatedWorkout) => void }
> = {
  'the storage is full': { start: fillStorage, end: freeStorage },
  'the storage is full until the end': { start: fillStorage },
  'the watch sends no data': {
    start: (workout) => Object.assign(workout, { isWatchSending: false }),
    end: (workout) => Object.assign(workout, { isWatchSending: true }),
  },
  'the watch is disconnected': {
    // Has no end, so the watch stays silent for the rest of the workout. It stops sending before
    // the event, and no data follows the disconnection.
    start: (workout) => {
      workout.isWatchSending = false;
      emitConnectionState(ConnectState.disConnect);
    },
  },
  'there is no position': {
    start: (workout) => Object.assign(workout, { hasPosition: false }),
    end: (workout) => Object.assign(workout, { hasPosition: true }),
  },
  'the app has no access to the position': {
    // Lasts until the end of the workout. The next one gets a new SimulatedWorkout, in which the
    // position is back.
    start: (workout) => Object.assign(workout, { hasPosition: false }),
  },
  'the phone reports the position of a distant mast': {
    start: (workout) => Object.assign(workout, { reportsDistantMast: true }),
    end: (workout) => Object.assign(workout, { reportsDistantMast: false }),
  },
  'the clock is set back': { start: () => jest.setSystemTime(Date.now() - 360_000) },
  'the home tab uploads workouts': { start: () => void uploadPendingWorkouts('7') },
  'there is no network': { start: () => Object.assign(cloud, { state: 'gone' }) },
  'the responses are lost': { start: () => Object.assign(cloud, { state: 'mute' }) },
};

type EndMethod = 'held button' | 'session' | 'watch' | 'app ended';

async function endWorkout(model: ExerciseDuration, method: EndMethod): Promise<void> {
  if (method === 'held button') {
    // Pauses a running workout first, so the button is pressed in a paused one.
    if (model.state.status.phase === 'running') model.togglePause();
    await advanceTime(1100);
    // Not awaited, because the press may need the three seconds that are only advanced on the next
    // line.
    void model.onEndPressIn();
    await advanceTime(3 * SECOND_MS);
  } else if (method === 'session') {
    endSession();
    model.onUnmount();
  } else if (method === 'watch') {
    appEvents.emit('SportLinkDataEvent', { sportLinkData: 'status', sportStatus: 'end' });
  } else {
    // The app gets no chance to react.
    ScreenModel.prototype.onUnmount.call(model);
  }
  // Leaves time for storing and uploading that the end has set off, before the test repairs
  // storage and cloud.
  await advanceTime(5 * SECOND_MS);
}

/**
 * Reads the uploaded bytes at fixed offsets with the lowest byte first: 2c010000 at offset 14
 * means 300 metres. The record needs at least 30 bytes, or reading the end throws.
 */
const parseRecord = (hexRecord: string) => {
  const bytes = Buffer.from(hexRecord, 'hex');
  return {
    start: bytes.readUInt32LE(0),
    seconds: bytes.readUInt16LE(4),
    sportHexTag: bytes.readUInt8(6),
    calory: bytes.readUInt16LE(8),
    /** The speed instead of steps if the workout is a ride. */
    totalSteps: bytes.readUInt32LE(10),
    metres: bytes.readUInt32LE(14),
    end: bytes.readUInt32LE(26),
  };
};

/** Formats the values as the user sees them. */
const formatMeasurement = ({ distanceKm, calory, totalSteps }: Measurement, isRide: boolean) =>
  [formatDistance(distanceKm), Math.round(calory), isRide ? '' : totalSteps].join(' ');

/**
 * Checks the displayed values while the watch sends nothing for a moment. Returns all moments when a value fell or grew
 * faster than the workout.
 */
async function findJumpsWithoutWatch(
  workout: SimulatedWorkout,
  seconds: number,
  getValues: () => number[],
): Promise<object[]> {
  const initial = { seconds: workout.seconds, values: getValues() };
  const jumps: object[] = [];
  // The watch is silent for the given seconds and then sends for three more, because values can
  // also jump when it takes over again. Afterwards it is always sending.
  for (let second = 0; second < seconds + 3; second++) {
    workout.isWatchSending = second >= seconds;
    await workout.advanceSeconds(1);
    // Compares with the whole workout so far, so the caller must let some seconds pass first.
    // After 100 seconds, 30 more give a factor of 1.3.
    const expectedGrowth = workout.seconds / initial.seconds;
    const values = getValues();
    // Allows 5 percent and one unit in both directions. With 300 metres at first and a factor of
    // 1.3, values from 284 to 410.5 pass.
    const isPlausible = initial.values.every((initialValue, index) => {
      const value = values[index] ?? 0;
      return value >= initialValue * 0.95 - 1 && value <= initialValue * expectedGrowth * 1.05 + 1;
    });
    if (!isPlausible) jumps.push({ initial, second, values });
  }
  return jumps;
}

beforeEach(async () => {
  jest.useFakeTimers();
  // Other parts of the app log errors because of the full storage, too.
  jest.spyOn(console, 'debug').mockReturnValue(undefined);
  // Happens once for the whole test, not between the 150 workouts. A draft that isn't cleared away
  // would therefore turn up in a later workout.
  await AsyncStorage.clear();
  jest
    .spyOn(systemServices, 'requestPermissions')
    .mockImplementation(async (names) => Object.fromEntries(names.map((name) => [name, 'granted'])));
  for (const name of ['startOrStop', 'openStepSensor'] as const) {
    jest.spyOn(Iot.appManager, name).mockResolvedValue(undefined);
  }
  ConnectDevicePresence.getInstance().currentMac = WATCH.mac;
});

it('uploads each workout once with the correct duration and distance, whatever goes wrong', async () => {
  const spokenTexts: string[] = [];
  jest.spyOn(speech, 'speak').mockImplementation((text) => void spokenTexts.push(text));
  // Failures are collected instead of thrown, so one run shows all bad seeds with their scenarios.
  const failures: object[] = [];
  for (let seed = 1; seed <= WORKOUT_COUNT; seed++) {
    // The same seed gives the same workout as long as the draws keep their order. An additional
    // draw changes everything that follows it.
    const random = createRandomGenerator(seed);
    const os = random.pick<Phone['os']>(['android', 'ios']);
    jest.replaceProperty(phone, 'os', os);
    const topSelectIndex = random.nextInt(5);
    const isIndoor = random.pick(['indoor', 'outdoor'] as const);
    const { sportHexTag, movement } = getPhoneSport(topSelectIndex, isIndoor);
    const isRide = movement === 'ride';
    DataCache.getInstance().saveLengthUnit(random.pick([LengthUnit.CM_KM, LengthUnit.IN_MI]));
    // The model is declared further down. This works because the function isn't called before the
    // first simulated second.
    const workout = new SimulatedWorkout(os, isRide, () => hasEnded(model.state.status));
    const watchJoins = random.nextInt(2) === 0;
    // An iPhone can measure a ride only by positions.
    const needsPosition = isRide && os === 'ios';
    // The problems are chosen by words in their names, here 'position' and below 'full'. Renaming
    // one can change which workouts it occurs in.
    const possibleProblems = Object.keys(problems).filter(
      (name) => !needsPosition || !name.includes('position'),
    );
    // Both picks may be the same problem, which then starts twice.
    const problemNames = [random.pick(possibleProblems), random.pick(possibleProblems)];
    const endMethods: EndMethod[] = ['held button', 'session', 'watch'];
    // If the app is ended on a phone with full storage, only the last stored draft is left.
    if (!problemNames.some((name) => name.includes('full'))) endMethods.push('app ended');
    const endMethod = random.pick(endMethods);
    // At least one source of the distance has to work.
    workout.countsSteps = problemNames.some((name) => name.includes('position')) || random.nextInt(3) > 0;
    const scenario = {
      seed,
      os,
      sportHexTag,
      countsSteps: workout.countsSteps,
      watchJoins,
      problemNames,
      endMethod,
    };

    cloud.records.clear();
    // Empties the array in place, since the mocked speak function keeps adding to this very one.
    spokenTexts.length = 0;
    // The map outlives the model, so entries of the previous workout would still be there.
    TouchFilter.timeMap.clear();
    jest.spyOn(Iot.appManager, 'getCurrentLocation').mockImplementation(async () => workout.location);
    jest
      .spyOn(Iot.devicesManager, 'checkSportLinkage')
      .mockResolvedValue(watchJoins ? { android: '0282', ios: '82' }[os] : '0281');
    const navigation = createTestNavigation({
      selectSport: { title: 'Outdoor run', key: '02' },
      topSelectIndex,
      sceneSelectType: 0,
      isIndoor,
      loginInfo: LOGIN_INFO,
      findVoice: true,
      voiceBroadcast: true,
      topSelectType: SetTargetType.noTarget,
      distanceValue: '',
      timValue: '',
      caloryValue: '',
    });
    const model = new ExerciseDuration(navigation);
    model.onMount();
    await advanceTime(3 * SECOND_MS);

    await workout.advanceSeconds(70 + random.nextInt(60));
    // The base values are taken after at least 70 seconds. Steps of a ride are replaced by 0 and
    // thus not compared.
    const jumps = await findJumpsWithoutWatch(workout, random.nextInt(31), () => {
      const { distanceKm, calory, totalSteps } = model.state;
      return [distanceKm * 1000, calory, isRide ? 0 : totalSteps];
    });
    // The first problem ends before the second starts, unless it has no end. Then both are present
    // at once.
    for (const problemName of problemNames) {
      problems[problemName]?.start(workout);
      await workout.advanceSeconds(random.nextInt(120));
      if (random.nextInt(3) === 0) {
        model.togglePause();
        workout.isPaused = true;
        await workout.advanceSeconds(2 + random.nextInt(200));
        model.togglePause();
        workout.isPaused = false;
      }
      await workout.advanceSeconds(20 + random.nextInt(60));
      problems[problemName]?.end?.(workout);
      await workout.advanceSeconds(random.nextInt(40));
    }
    // Read before the end, but still valid afterwards, since endWorkout advances only the clock
    // and not the simulated user.
    const { seconds, metres } = workout;
    const shownText = formatMeasurement(model.state, isRide);
    await endWorkout(model, endMethod);
    // After the end by 'session' this is the second call, so unmounting twice must do no harm.
    model.onUnmount();

    // Needed even without an earlier problem's end: 'the storage is full until the end' has none,
    // and its mocks would stay for the next workout.
    freeStorage();
    // In some workouts the files are gone before the upload, and still exactly one record has to
    // arrive.
    if (random.nextInt(4) === 0) await deleteFiles();
    if (endMethod === 'session') startUserSession();
    cloud.state = 'works';
    // The first call sends what is still pending. The second must not lead to another record.
    await uploadPendingWorkouts('7');
    await uploadPendingWorkouts('7');

    const records = [...cloud.records].map(parseRecord);
    // Without any record, 32 zero bytes stand in, so the comparisons below yield a failure with
    // its scenario instead of an exception.
    const [record = parseRecord('00'.repeat(32))] = records;
    const recordedText = formatMeasurement({ ...record, distanceKm: record.metres / 1000 }, isRide);
    const kmAnnouncements = spokenTexts.filter((text) => text.includes('km'));
    // If the app is ended, the last draft may be half a minute old.
    const maxLostSeconds = endMethod === 'app ended' ? 32 : 2;
    // After 300 seconds and 900 metres, a record may have 298 to 301 seconds and 874 to 920
    // metres, or from 268 seconds and 784 metres if the app was ended. The time from start to end
    // must cover the duration even if the clock was set back. The set shows whether a kilometre
    // was announced twice.
    const isCorrect =
      jumps.length === 0 &&
      records.length === 1 &&
      record.seconds <= seconds + 1 &&
      record.seconds >= seconds - maxLostSeconds &&
      record.metres <= metres + 20 &&
      record.metres >= metres - maxLostSeconds * METRES_PER_SECOND - 20 &&
      record.end - record.start >= record.seconds &&
      record.sportHexTag === sportHexTag &&
      (recordedText === shownText || endMethod === 'app ended') &&
      kmAnnouncements.length === new Set(kmAnnouncements).size;
    if (!isCorrect)
      failures.push({
        ...scenario,
        jumps,
        seconds,
        metres,
        shownText,
        recordedText,
        records,
        kmAnnouncements,
      });
  }
  expect(failures).toEqual([]);
}, 60_000);
