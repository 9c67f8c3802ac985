import AsyncStorage from '@react-native-async-storage/async-storage';
import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import type { OnFailure } from '../../cloud/access/requestHelpers';
import { endSession } from '../../cloud/endSession';
import { CloudFailure } from '../../cloud/http';
import { startUserSession } from '../../cloud/UserSession';
import { ConnectDevicePresence, ConnectState } from '../../device/ConnectDevicePresence';
import { LOGIN, WATCH } from '../../device/testing';
import { type Clock, systemClock, type Timer } from '../../platform/clock';
import { DataCache } from '../../platform/DataCache';
import { formatDistance } from '../../platform/distances';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { type Phone, phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { speech } from '../../platform/speech';
import { systemServices } from '../../platform/systemServices';
import { createRandom } from '../../platform/testing';
import { LengthUnit } from '../../platform/units';
import { phoneSport } from '../outdoorSports';
import { SetTargetType } from '../SetTargetType';
import { uploadWaitingWorkouts } from '../uploadPhoneWorkouts';
import { isOver } from './course';
import { ExerciseDuration } from './ExerciseDuration';
import type { Measurement } from './Measurements';

const WORKOUTS = 150;
const SECOND = 1000;
const METRES_A_DEGREE = 111_195;
/** Both come to the same, for a body that nobody knows. */
const METRES_A_SECOND = 3;
const STEPS_A_SECOND = 5;

type Answer = (reply: { code: number }) => void;

/** It takes each record once, and may fail to say so. */
const mockCloud = {
  records: new Set<string>(),
  state: 'works',
  take(record: string, ok: Answer, err: OnFailure) {
    if (this.state !== 'gone') this.records.add(record);
    if (this.state === 'works') ok({ code: 2000 });
    else err(new CloudFailure({ code: 0, message: '' }));
  },
};

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onQueryUserInfoData = (_: object, ok: Answer) => ok({ code: 2000 });
    _onAddUserMotionTrajectory = (_: object, form: FormData, ok: Answer, err: OnFailure) =>
      mockCloud.take(String(form.get('functionData')), ok, err);
  },
}));

jest.mock('../../platform/FileStore', () => ({
  FileStore: {
    ...jest.requireActual('../../platform/storage/testing').testFiles(),
    formPart: async (_path: string, name: string) => new File([], name),
  },
}));

/** The tabs of the browser, or the runs of the app on a phone. */
const mockTabs = { own: '1', open: new Set(['1']) };

jest.mock('../../platform/tabs', () => ({
  get thisTab() {
    return mockTabs.own;
  },
  isTabOpen: async (tab: string) => mockTabs.open.has(tab),
  inOneTab: (_: string, work: () => unknown) => work(),
}));

const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/** The same in a hundredth of the time, where nobody waits for one timer after the other. */
async function passSecond(): Promise<void> {
  jest.advanceTimersByTime(SECOND);
  for (let turn = 0; turn < 50; turn++) await undefined;
}

/** Somebody who runs, with all that can go wrong around him. */
class Run {
  seconds = 0;
  isPaused = false;
  /** What the watch has counted since it joined, by its own measure. */
  private watchSeconds = 0;
  private readonly parked = new Map<Timer, () => void>();

  constructor(
    private readonly kind: Phone['kind'],
    private readonly isRide: boolean,
    private readonly isOver: () => boolean,
  ) {}

  hasPosition = true;
  countsSteps = true;
  isWatchTelling = true;
  isWatchCounting = true;
  areTimersStill = false;

  /** An Android phone may stop all timers while its screen is off. */
  readonly clock: Clock = {
    ...systemClock,
    setTimeout: (action, ms) => {
      const act = () => (this.areTimersStill ? this.parked.set(timer, action) : action());
      const timer = systemClock.setTimeout(act, ms);
      return timer;
    },
    clearTimeout: (timer) => {
      this.parked.delete(timer);
      systemClock.clearTimeout(timer);
    },
  };

  wakeTimers(): void {
    this.areTimersStill = false;
    for (const [timer, action] of this.parked) {
      this.parked.delete(timer);
      action();
    }
  }

  get metres(): number {
    return this.seconds * METRES_A_SECOND;
  }

  get location(): string | null {
    if (!this.hasPosition) return null;
    const mLatitude = 51 + this.metres / METRES_A_DEGREE;
    return JSON.stringify({ mLatitude, mLongitude: 1, mAccuracy: 6, gpsLevel: 1, timeStamp: 0, speed: 3 });
  }

  async pass(seconds: number): Promise<void> {
    for (let second = 0; second < seconds; second++) {
      await passSecond();
      if (!this.isPaused && !this.isOver()) this.move();
    }
  }

  private move(): void {
    this.seconds++;
    const steps = this.countsSteps ? this.seconds * STEPS_A_SECOND : 0;
    const { location } = this;
    if (this.kind === 'android') {
      appEvents.emit('LocationEvent', { sportTimes: this.seconds, steps, ...(location && { location }) });
    } else if (this.countsSteps) {
      appEvents.emit('PhoneEvent', { type: 'sport_step', steps, distance: this.metres });
    }
    if (this.isWatchCounting) this.watchSeconds++;
    if (!this.isWatchTelling) return;
    const metres = this.watchSeconds * METRES_A_SECOND + (this.seconds % 5);
    const fields = [this.isRide ? 333 : Math.round(this.watchSeconds * 4.5), metres, 333];
    const sportValue = fields.map((value) => value.toString(16).padStart(8, '0')).join('');
    appEvents.emit('SportLinkDataEvent', {
      sportLinkData: 'data',
      heartValue: '78',
      calorie: Math.round(this.watchSeconds / 9).toString(16),
      sportValue,
    });
  }
}

const setConnection = (deviceState: ConnectState) =>
  appEvents.emit('ConnectPresenceEvent', {
    category: 'deviceConnectState',
    event: { mac: WATCH.mac, deviceState },
  });

const fillPhone = () => {
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('full'));
  jest.spyOn(FileStore, 'write').mockRejectedValue(new Error('full'));
};
const loseFiles = async () => {
  const { documents, list, remove } = FileStore;
  for (const name of await list(documents)) await remove(`${documents}/${name}`);
};
const emptyPhone = () => {
  jest.mocked(AsyncStorage.setItem).mockRestore?.();
  jest.mocked(FileStore.write).mockRestore?.();
};

/** Each begins at some time, and may end at a later one. */
const troubles: Record<string, { begin: (run: Run) => void; end?: (run: Run) => void }> = {
  'the phone is full': { begin: fillPhone, end: emptyPhone },
  'the phone is full to the end': { begin: fillPhone },
  'the watch falls silent': {
    begin: (run) => Object.assign(run, { isWatchTelling: false }),
    end: (run) => Object.assign(run, { isWatchTelling: true }),
  },
  'the watch misses a part': {
    begin: (run) => Object.assign(run, { isWatchTelling: false, isWatchCounting: false }),
    end: (run) => Object.assign(run, { isWatchTelling: true, isWatchCounting: true }),
  },
  'the watch dies': {
    begin: (run) => {
      run.isWatchTelling = false;
      setConnection(ConnectState.disConnect);
    },
  },
  'there is no position': {
    begin: (run) => Object.assign(run, { hasPosition: false }),
    end: (run) => Object.assign(run, { hasPosition: true }),
  },
  'the position is refused': { begin: (run) => Object.assign(run, { hasPosition: false }) },
  'the timers stand still': {
    begin: (run) => Object.assign(run, { areTimersStill: phone.kind === 'android' }),
    end: (run) => run.wakeTimers(),
  },
  'the clock is put back': { begin: () => jest.setSystemTime(Date.now() - 360_000) },
  'the clock is put back, and right again': {
    begin: () => jest.setSystemTime(Date.now() - 3_600_000),
    end: () => jest.setSystemTime(Date.now() + 3_600_000),
  },
  'another tab opens': { begin: () => void uploadWaitingWorkouts('7') },
  'the network is gone': { begin: () => Object.assign(mockCloud, { state: 'gone' }) },
  'the replies are lost': { begin: () => Object.assign(mockCloud, { state: 'mute' }) },
};

type End = 'held button' | 'session' | 'watch' | 'death of the app';

async function end(model: ExerciseDuration, by: End): Promise<void> {
  if (by === 'held button') {
    if (model.state.course.phase === 'running') model.pauseOrResume();
    await wait(1100);
    void model.pressEnd();
    await wait(3 * SECOND);
  } else if (by === 'session') {
    endSession();
    model.onUnmount();
  } else if (by === 'watch') {
    appEvents.emit('SportLinkDataEvent', { sportLinkData: 'status', sportStatus: 'end' });
  } else {
    // Nobody tells the app.
    ScreenModel.prototype.onUnmount.call(model);
    mockTabs.open.clear();
    mockTabs.own = String(Number(mockTabs.own) + 1);
    mockTabs.open.add(mockTabs.own);
  }
  await wait(5 * SECOND);
}

const readRecord = (text: string) => {
  const record = Buffer.from(text, 'hex');
  return {
    start: record.readUInt32LE(0),
    seconds: record.readUInt16LE(4),
    sportHexTag: record.readUInt8(6),
    calory: record.readUInt16LE(8),
    /** Of a ride the speed. */
    totalSteps: record.readUInt32LE(10),
    metres: record.readUInt32LE(14),
    end: record.readUInt32LE(26),
  };
};

/** What the user reads of a workout, in his own unit. */
const reading = ({ distanceKm, calory, totalSteps }: Omit<Measurement, 'speed'>, isRide: boolean) =>
  [formatDistance(distanceKm), Math.round(calory), isRide ? '' : totalSteps].join(' ');

/** A watch that is silent for a moment changes no figure: none falls, and none grows faster than the run. */
async function missWatch(run: Run, seconds: number, read: () => number[]): Promise<object[]> {
  const before = { seconds: run.seconds, figures: read() };
  const leaps: object[] = [];
  for (let second = 0; second < seconds + 3; second++) {
    run.isWatchTelling = second >= seconds;
    await run.pass(1);
    const growth = run.seconds / before.seconds;
    const figures = read();
    const isSteady = before.figures.every((figure, index) => {
      const now = figures[index] ?? 0;
      return now >= figure * 0.95 - 1 && now <= figure * growth * 1.05 + 1;
    });
    if (!isSteady) leaps.push({ before, second, figures });
  }
  return leaps;
}

beforeEach(async () => {
  jest.useFakeTimers();
  // Everybody else complains of the full phone, too.
  jest.spyOn(console, 'debug').mockReturnValue(undefined);
  await AsyncStorage.clear();
  jest
    .spyOn(systemServices, 'requestPermissions')
    .mockImplementation(async (names) => Object.fromEntries(names.map((name) => [name, 'granted'])));
  for (const name of ['startOrStop', 'openStepSensor'] as const) {
    jest.spyOn(Iot.appManager, name).mockResolvedValue(undefined);
  }
  ConnectDevicePresence.getInstance().currentMac = WATCH.mac;
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

it('brings each run to the cloud once, with its time and its way, whatever happens', async () => {
  const told: string[] = [];
  jest.spyOn(speech, 'speak').mockImplementation((text) => void told.push(text));
  const wrong: object[] = [];
  for (let seed = 1; seed <= WORKOUTS; seed++) {
    const random = createRandom(seed);
    const kind = random.pick<Phone['kind']>(['android', 'ios']);
    jest.replaceProperty(phone, 'kind', kind);
    const topSelectIndex = random.nextInt(5);
    const isIndoor = random.pick(['indoor', 'outdoor'] as const);
    const { sportHexTag, movement } = phoneSport(topSelectIndex, isIndoor);
    const isRide = movement === 'ride';
    DataCache.getInstance().saveLengthUnit(random.pick([LengthUnit.CM_KM, LengthUnit.IN_MI]));
    const run = new Run(kind, isRide, () => isOver(model.state.course));
    const joins = random.nextInt(2) === 0;
    // Only its positions tell an iPhone of a ride.
    const needsPosition = isRide && kind === 'ios';
    const possible = Object.keys(troubles).filter((name) => !needsPosition || !name.includes('position'));
    const names = [random.pick(possible), random.pick(possible)];
    const endings: End[] = ['held button', 'session', 'watch'];
    // An app that dies on a full phone leaves what that had room for.
    if (!names.some((name) => name.includes('full'))) endings.push('death of the app');
    const endedBy = random.pick(endings);
    // Somebody has to measure the way.
    run.countsSteps = names.some((name) => name.includes('position')) || random.nextInt(3) > 0;
    const story = { seed, kind, sportHexTag, countsSteps: run.countsSteps, joins, names, endedBy };

    mockCloud.records.clear();
    told.length = 0;
    TouchFilter.timeMap.clear();
    jest.spyOn(Iot.appManager, 'getCurrentLocation').mockImplementation(async () => run.location);
    jest
      .spyOn(Iot.devicesManager, 'checkSportLinkage')
      .mockResolvedValue(joins ? { android: '0282', ios: '82' }[kind] : '0281');
    const navigation = createTestNavigation({
      selectSport: { title: 'Outdoor run', key: '02' },
      topSelectIndex,
      sceneSelectType: 0,
      isIndoor,
      loginInfo: LOGIN,
      findVoice: true,
      voiceBroadcast: true,
      topSelectType: SetTargetType.noTarget,
      distanceValue: '',
      timValue: '',
      caloryValue: '',
    });
    const model = new ExerciseDuration(navigation, run.clock);
    model.onMount();
    await wait(3 * SECOND);

    await run.pass(70 + random.nextInt(60));
    const leaps = await missWatch(run, random.nextInt(31), () => {
      const { distanceKm, calory, totalSteps } = model.state;
      return [distanceKm * 1000, calory, isRide ? 0 : totalSteps];
    });
    for (const name of names) {
      troubles[name]?.begin(run);
      await run.pass(random.nextInt(120));
      if (random.nextInt(3) === 0) {
        model.pauseOrResume();
        run.isPaused = true;
        await run.pass(2 + random.nextInt(200));
        model.pauseOrResume();
        run.isPaused = false;
      }
      await run.pass(20 + random.nextInt(60));
      troubles[name]?.end?.(run);
      await run.pass(random.nextInt(40));
    }
    const { seconds, metres } = run;
    const shown = reading(model.state, isRide);
    await end(model, endedBy);
    run.wakeTimers();
    model.onUnmount();

    emptyPhone();
    if (random.nextInt(4) === 0) await loseFiles();
    if (endedBy === 'session') startUserSession();
    mockCloud.state = 'works';
    await uploadWaitingWorkouts('7');
    await uploadWaitingWorkouts('7');

    const records = [...mockCloud.records].map(readRecord);
    const [record = readRecord('00'.repeat(32))] = records;
    const kept = reading({ ...record, distanceKm: record.metres / 1000 }, isRide);
    const kilometres = told.filter((text) => text.includes('km'));
    // The last draft is half a minute old when the app dies.
    const lost = endedBy === 'death of the app' ? 32 : 2;
    const isRight =
      leaps.length === 0 &&
      records.length === 1 &&
      record.seconds <= seconds + 1 &&
      record.seconds >= seconds - lost &&
      record.metres <= metres + 20 &&
      record.metres >= metres - lost * METRES_A_SECOND - 20 &&
      record.end - record.start >= record.seconds &&
      record.sportHexTag === sportHexTag &&
      (kept === shown || endedBy === 'death of the app') &&
      kilometres.length === new Set(kilometres).size;
    if (!isRight) wrong.push({ ...story, leaps, seconds, metres, shown, kept, records, kilometres });
  }
  expect(wrong).toEqual([]);
}, 60_000);
