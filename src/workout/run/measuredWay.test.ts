/*
 * Lets an ExerciseDuration live through small stories and checks the way it shows at the end, as
 * well as signal bars and steps. For every second pass moves the fake clock, then live changes the
 * shared counters and tells the phone's news, then the test looks at the state. The counters run
 * on from leg to leg and start anew with each story.
 */
import { createTestNavigation } from '../../app/navigation/testing';
import { LOGIN } from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { type Phone, phone } from '../../platform/phone';
import { systemServices } from '../../platform/systemServices';
import { ExerciseDuration } from './ExerciseDuration';

// Jest moves this call above the imports, so the model gets the class below when it is loaded.
jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    /**
     * Answers at once, within the call, and with a code but no data about the user.
     */
    _onQueryUserInfoData = (_: object, ok: (reply: object) => void) => ok({ code: 2000 });
  },
}));

const METRES_A_DEGREE = 111_195;

/** What a phone lives through, in a second: steps of 60 cm, and metres on its way north. */
interface Leg {
  /**
   * One turn of the loop in pass stands for one second, so legs last whole seconds.
   */
  seconds: number;
  /** None where the phone can't count them. */
  steps?: number | undefined;
  metres?: number;
  /** Seconds from one position to the next; by itself it comes every second. */
  positionEvery?: number;
  /** By so many metres each position is wrong. */
  tremble?: number;
}

const Sport = { run: 1, climb: 2, ride: 3 } as const;
/**
 * The metres are what the model should show, which needn't be the way north: a treadmill has 900
 * of them without moving.
 */
type Case = [story: string, kind: Phone['kind'], sport: keyof typeof Sport, legs: Leg[], metres: number];

/**
 * No second is divisible by it: 7 % Infinity is 7, not 0.
 */
const NEVER = Number.POSITIVE_INFINITY;
/**
 * Steps and positions tell the same, 5 × 0.6 = 3 metres a second, so a story can drop one of them
 * and still expect 900.
 */
const run = { seconds: 300, steps: 5, metres: 3 };
const stroll = { seconds: 450, steps: 1, metres: 0.45 };
/** On a treadmill, where the position at first stands still and then drifts to and fro. */
const drift = [0.35, -0.35].map((metres) => ({ seconds: 15, steps: 2, metres }));
/**
 * 360 seconds with 2 steps each make 720 steps, hence 432 metres. The drift adds nothing, as each
 * leg of 0.35 metres a second is followed by one back.
 */
const treadmill = [{ seconds: 60, steps: 2 }, ...Array(10).fill(drift).flat()];

/**
 * While there is no position, the longer of two ways counts in these stories. In the hall, 900
 * metres of steps win over the 90 metres between the last place and the next; on the ferry there
 * are no steps, and the 900 metres between the places count. Where positions keep coming during a
 * run, they win: 8 steps a second would make 1440 metres, yet 900 are expected.
 */
const cases: Case[] = [
  ['a run', 'android', 'run', [run], 900],
  ['a run without steps', 'android', 'run', [{ ...run, steps: undefined }], 900],
  ['a run without a position', 'android', 'run', [{ ...run, positionEvery: NEVER }], 900],
  // Whoever has short legs makes more steps: where there are positions, they count.
  ['a run with a position now and then', 'android', 'run', [{ ...run, steps: 8, positionEvery: 5 }], 900],
  ['a treadmill', 'android', 'run', [{ ...run, metres: 0 }], 900],
  ['a treadmill and a trembling position', 'android', 'run', [{ ...run, metres: 0, tremble: 0.2 }], 900],
  ['a treadmill and a drifting position', 'android', 'run', treadmill, 432],
  ['a treadmill at the end of the way', 'android', 'run', [run, { ...run, metres: 0 }], 1800],
  ['a slow walk', 'android', 'run', [stroll, { seconds: 14, steps: 1, positionEvery: NEVER }, stroll], 413],
  [
    'a winding tunnel where the phone tells its last position again',
    'android',
    'run',
    [
      run,
      { ...run, metres: 0, positionEvery: NEVER },
      { seconds: 60, steps: 5 },
      { seconds: 1, steps: 5, metres: 400 },
      run,
    ],
    2883,
  ],
  ['laps in a hall', 'android', 'run', [run, { ...run, metres: 0.3, positionEvery: NEVER }, run], 2700],
  [
    'a ferry',
    'android',
    'run',
    [run, { seconds: 300, steps: 0, metres: 3, positionEvery: NEVER }, run],
    2700,
  ],
  ['a rest', 'android', 'run', [run, { seconds: 300, steps: 0 }, run], 1800],
  ['a climb', 'android', 'climb', [{ ...run, metres: 1 }], 900],
  ['a climb without steps', 'android', 'climb', [{ ...run, steps: undefined }], 900],
  ['a ride', 'android', 'ride', [{ seconds: 300, steps: 0, metres: 8 }], 2400],
  ['a run', 'ios', 'run', [run], 900],
  ['a run whose steps nobody may count', 'ios', 'run', [{ ...run, steps: undefined }], 900],
  ['a treadmill', 'ios', 'run', [{ ...run, metres: 0, tremble: 2 }], 900],
  ['a table', 'ios', 'run', [{ seconds: 300, steps: 0, tremble: 2 }], 0],
  ['a ride', 'ios', 'ride', [{ seconds: 300, steps: 0, metres: 8 }], 2400],
];

/**
 * Metres from the start, which lies at latitude 51. It goes on while no position is told, so the
 * next one shows the gap.
 */
let north = 0;
let counted = 0;
let second = 0;
let location: string | undefined;
let model: ExerciseDuration;

beforeEach(() => {
  jest.useFakeTimers();
  [north, counted, second, location] = [0, 0, 0, undefined];
  jest
    .spyOn(systemServices, 'requestPermissions')
    .mockImplementation(async (names) => Object.fromEntries(names.map((name) => [name, 'granted'])));
  for (const name of ['startOrStop', 'openStepSensor'] as const) {
    jest.spyOn(Iot.appManager, name).mockResolvedValue(undefined);
  }
  jest.spyOn(Iot.appManager, 'getCurrentLocation').mockImplementation(async () => location ?? null);
  jest.spyOn(Iot.devicesManager, 'checkSportLinkage').mockResolvedValue('0281');
});
// The model is unmounted first, while the timers it may still have to stop are the fake ones.
// Restoring the mocks also gives the phone its own kind back.
afterEach(() => {
  model.onUnmount();
  jest.restoreAllMocks();
  jest.useRealTimers();
});

function live({ steps, metres = 0, positionEvery = 1, tremble = 0 }: Omit<Leg, 'seconds'>): void {
  second++;
  north += metres;
  counted += steps ?? 0;
  const mLatitude = 51 + (north + (second % 2) * tremble) / METRES_A_DEGREE;
  // One fix for both kinds of phone: 6 metres of accuracy and level 1 both come out as signal 2 in
  // readFix.
  const fix = { mLatitude, mLongitude: 1, mAccuracy: 6, gpsLevel: 1, timeStamp: 0, speed: 3 };
  // An iPhone's model has to ask for this text, whereas on Android it also goes out with the event
  // below.
  location = second % positionEvery === 0 ? JSON.stringify(fix) : undefined;
  if (phone.kind === 'android') {
    // Native layers may tell the steps as text.
    const event = { sportTimes: second, ...(steps !== undefined && { steps: String(counted) }) };
    appEvents.emit('LocationEvent', { ...event, ...(location && { location }) });
  } else if (steps !== undefined) {
    appEvents.emit('PhoneEvent', { type: 'sport_step', steps: counted, distance: counted * 0.6 });
  }
}

/** Without waiting for one timer after the other. */
async function pass({ seconds, ...leg }: Leg, look: () => void): Promise<void> {
  for (let passed = 0; passed < seconds; passed++) {
    jest.advanceTimersByTime(1000);
    // Promises don't move on by themselves when timers are advanced synchronously, so they get
    // some turns before the next news.
    for (let turn = 0; turn < 10; turn++) await undefined;
    live(leg);
    look();
  }
}

it.each(cases)('measures %s on %s (%s)', async (_, kind, sport, legs, metres) => {
  jest.replaceProperty(phone, 'kind', kind);
  const choice = { topSelectIndex: Sport[sport], isIndoor: 'outdoor', selectSport: { title: '', key: '' } };
  model = new ExerciseDuration(createTestNavigation({ ...choice, loginInfo: LOGIN } as never));
  model.onMount();
  await jest.advanceTimersByTimeAsync(3000);
  // Starts with the way at second 0, so that the first measured value has something to be compared
  // with.
  const ways = [0];
  const signals: number[] = [];
  for (const leg of legs) {
    await pass(leg, () => {
      ways.push(model.state.distanceKm * 1000);
      signals.push(model.state.gpsSignal);
    });
  }
  expect(Math.abs((ways.at(-1) ?? 0) - metres)).toBeLessThan(30);
  expect(ways.filter((way, second) => way < (ways[second - 1] ?? 0))).toEqual([]);
  // Even the shortest gap, 14 seconds in the slow walk, must bring the signal down to no bar. In
  // all other stories it may not drop below 2 for a single second.
  expect(Math.min(...signals)).toBe(legs.some(({ positionEvery }) => positionEvery === NEVER) ? -1 : 2);
  expect(model.state.totalSteps).toBe(sport === 'ride' && kind === 'ios' ? 0 : counted);
});
