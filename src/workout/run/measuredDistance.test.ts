/*
 * Plays workouts to an ExerciseDuration one second at a time under fake timers and compares the
 * distance in its state with a known result. runWorkout mounts the model and hands the segments to
 * runSegment, which moves the clock, lets promises settle, has simulateSecond report the new
 * second and then samples the state. The simulated user lives in module variables that carry on
 * from segment to segment, so beforeEach must reset them before the next workout. Places that the
 * user never visited are remembered by latitude, so that the tests can check that none stays in
 * the list of points.
 */
import { createTestNavigation } from '../../app/navigation/testing';
import { mockRequest } from '../../cloud/testing';
import { LOGIN_INFO } from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { type Phone, phone } from '../../platform/phone';
import { systemServices } from '../../platform/systemServices';
import { ExerciseDuration } from './ExerciseDuration';

jest.mock('../../cloud/VmWatchFetchAccess');
mockRequest('_onQueryUserInfoData', () => ({}));

/**
 * Turns metres to the north into degrees of latitude: 900 metres are about 0.0081 degrees. It
 * doesn't hold for longitude, which simulateSecond therefore keeps at 1.
 */
const METRES_PER_DEGREE = 111_195;

/** A part of a simulated workout. Steps (each 60 cm long) and metres to the north are per second. */
interface Segment {
  seconds: number;
  /** Undefined if the phone can't count steps. */
  steps?: number | undefined;
  /**
   * Negative values lead back south. Without a value the user stays in place, even while steps are
   * counted, as on a treadmill.
   */
  metres?: number;
  /** Seconds between two positions. The default is 1. */
  positionInterval?: number;
  /** Error of every other position. */
  positionErrorMetres?: number;
  /** A wrong place that the phone reports instead of the user's, in metres to the north of the start. */
  wrongPlaceMetres?: number;
  /** Whether the wrong place is that of a mast, so the phone reports a low accuracy. */
  isMast?: boolean;
  /** Whether the phone repeats its last position. Many phones do this in a pocket. */
  repeatsPosition?: boolean;
  /**
   * The pause covers the whole segment. Positions and steps are still reported during it.
   */
  isPaused?: boolean;
  /** How far the phone's clock is changed at the beginning. */
  clockChangeMs?: number;
}

const Sport = { run: 1, climb: 2, ride: 3 } as const;
type Case = [story: string, os: Phone['os'], sport: keyof typeof Sport, segments: Segment[], metres: number];

/**
 * A remainder of a division by infinity is the dividend itself, and passedSeconds is at least 1
 * when it is tested, so the remainder is never 0 and no position is sent.
 */
const NO_POSITION = Number.POSITIVE_INFINITY;
/**
 * Both sources agree here: 5 steps of 60 cm are 3 metres a second, so 300 seconds give 900 metres
 * either way.
 */
const running = { seconds: 300, steps: 5, metres: 3 };
/**
 * One part is 450 × 0.45 = 202.5 metres. With two parts and 14 steps without a position between
 * them, the case expects 405 + 8.4, about 413 metres.
 */
const slowWalk = { seconds: 450, steps: 1, metres: 0.45 };
/** A treadmill on which the position first stands still and then drifts back and forth. */
const driftingSegments = [0.35, -0.35].map((metres) => ({ seconds: 15, steps: 2, metres }));
const riding = { seconds: 300, steps: 0, metres: 8 };
/**
 * The user moves 5400 metres, but the reported place stays where it was. The whole way shows up at
 * once when a later segment reports the real place again.
 */
const ridingWithPocket = { seconds: 900, steps: 0, metres: 6, repeatsPosition: true };
const resting = { seconds: 300, steps: 0 };
/**
 * The tremble of 5 cm makes the latitude change from second to second, whereas plain resting
 * reports exactly the same place again and again.
 */
const restingWithGps = { ...resting, positionErrorMetres: 0.05 };
/**
 * Without isMast these places come with the same good accuracy as real ones, so accuracy can't
 * give them away.
 */
const atDistantPlace = { wrongPlaceMetres: 100_000, positionErrorMetres: 20 };
const atDistantMast = { ...atDistantPlace, isMast: true };
/** A game in which the user runs back and forth for two minutes, and is never far from the start. */
const smallField = Array.from({ length: 20 }, (_, index) => ({ seconds: 6, metres: index % 2 ? -3 : 3 }));
/**
 * The repeated segments are the same objects, which works because they are only read. 60 seconds
 * and 20 parts of 15 seconds make 360 seconds, so 720 steps or 432 metres.
 */
const treadmill = [{ seconds: 60, steps: 2 }, ...Array(10).fill(driftingSegments).flat()];

/**
 * The last number is the distance to be shown, which can differ from the sum of the positions. In
 * the winding tunnel, steps give 900 + 180 + 3 metres while the position moves 400, so the steps
 * count and the total is 900 + 1083 + 900 = 2883. A wrong place mustn't equal a place that the
 * user really reaches, or the real point would be taken for a wrong one: 4401 and 5001 are no
 * multiples of the 8 metres of a ride.
 */
const cases: Case[] = [
  ['a run', 'android', 'run', [running], 900],
  [
    'a run that starts with an old place nearby',
    'android',
    'run',
    [{ ...running, seconds: 5, wrongPlaceMetres: -270 }, running],
    915,
  ],
  ['a run without a step counter', 'android', 'run', [{ ...running, steps: undefined }], 900],
  ['a run without a position', 'android', 'run', [{ ...running, positionInterval: NO_POSITION }], 900],
  // People with short legs take more steps. With positions, the number of steps doesn't matter.
  ['a run with few positions', 'android', 'run', [{ ...running, steps: 8, positionInterval: 5 }], 900],
  ['a treadmill', 'android', 'run', [{ ...running, metres: 0 }], 900],
  [
    'a treadmill with inaccurate positions',
    'android',
    'run',
    [{ ...running, metres: 0, positionErrorMetres: 0.2 }],
    900,
  ],
  ['a treadmill with drifting positions', 'android', 'run', treadmill, 432],
  ['a run that ends on a treadmill', 'android', 'run', [running, { ...running, metres: 0 }], 1800],
  [
    'a slow walk',
    'android',
    'run',
    [slowWalk, { seconds: 14, steps: 1, positionInterval: NO_POSITION }, slowWalk],
    413,
  ],
  [
    'a winding tunnel in which the phone repeats its last position',
    'android',
    'run',
    [
      running,
      { ...running, metres: 0, positionInterval: NO_POSITION },
      { seconds: 60, steps: 5 },
      { seconds: 1, steps: 5, metres: 400 },
      running,
    ],
    2883,
  ],
  [
    'laps in a hall',
    'android',
    'run',
    [running, { ...running, metres: 0.3, positionInterval: NO_POSITION }, running],
    2700,
  ],
  [
    'a ferry',
    'android',
    'run',
    [running, { seconds: 300, steps: 0, metres: 3, positionInterval: NO_POSITION }, running],
    2700,
  ],
  ['a rest', 'android', 'run', [running, { seconds: 300, steps: 0 }, running], 1800],
  ['a climb', 'android', 'climb', [{ ...running, metres: 1 }], 900],
  ['a climb without steps', 'android', 'climb', [{ ...running, steps: undefined }], 900],
  ['a ride', 'android', 'ride', [riding], 2400],
  [
    "a ride that starts with yesterday's place",
    'android',
    'ride',
    [{ seconds: 60, steps: 0, wrongPlaceMetres: -1100 }, riding],
    2400,
  ],
  [
    "a ride that starts with yesterday's place before a long search",
    'android',
    'ride',
    [
      { seconds: 1, steps: 0, wrongPlaceMetres: -2000 },
      { seconds: 60, steps: 0, positionInterval: NO_POSITION },
      riding,
    ],
    2400,
  ],
  [
    'a run with the place of a distant mast',
    'android',
    'run',
    [running, { ...running, ...atDistantMast }, running],
    2700,
  ],
  [
    'a run with the places of two masts nearby',
    'android',
    'run',
    [
      running,
      ...[400, 130].map((wrongPlaceMetres) => ({
        ...running,
        seconds: 10,
        wrongPlaceMetres,
        isMast: true,
      })),
      running,
    ],
    1860,
  ],
  [
    'a game on a small field without a step counter, with the place of a mast',
    'android',
    'run',
    [...smallField, { seconds: 1, ...atDistantMast }, ...smallField],
    720,
  ],
  [
    'a ride with distant places that the phone wrongly calls accurate',
    'android',
    'ride',
    [
      riding,
      { ...riding, seconds: 100, ...atDistantPlace },
      { seconds: 30, steps: 0, metres: 8, wrongPlaceMetres: 100_800 },
      { seconds: 30, steps: 0, metres: 8, wrongPlaceMetres: 7500 },
      riding,
      { seconds: 1, steps: 0, metres: 8, wrongPlaceMetres: -2000 },
      riding,
    ],
    8488,
  ],
  [
    'a ride with a rest in a house, where the phone later reports a mast',
    'android',
    'ride',
    [riding, resting, { ...resting, seconds: 90, wrongPlaceMetres: 4401, isMast: true }, riding],
    4800,
  ],
  [
    'a ride with an impossible jump',
    'android',
    'ride',
    [riding, { seconds: 1, steps: 0, metres: 20_000 }, riding],
    4800,
  ],
  [
    'a ride with a rest in a house, where the phone later reports a wrong place',
    'android',
    'ride',
    [riding, restingWithGps, { ...resting, wrongPlaceMetres: 5001 }, riding],
    4800,
  ],
  [
    'a ride with a rest before a fast train during a pause',
    'android',
    'ride',
    [riding, restingWithGps, { seconds: 600, steps: 0, metres: 30, isPaused: true }, riding],
    4800,
  ],
  [
    'a ride with a ferry during a pause',
    'android',
    'ride',
    [riding, { seconds: 600, steps: 0, metres: 10, isPaused: true }, riding],
    10_800,
  ],
  [
    'two games on small fields without a step counter, with a walk of 500 metres during the pause',
    'android',
    'run',
    [...smallField, { seconds: 300, metres: 5 / 3, isPaused: true }, ...smallField],
    1220,
  ],
  [
    'a ride with a wrong place 2 km away for 90 seconds',
    'ios',
    'ride',
    [riding, { ...riding, seconds: 90, wrongPlaceMetres: 4401 }, riding],
    5520,
  ],
  [
    'a ride that ends with the phone in a pocket',
    'android',
    'ride',
    [riding, ridingWithPocket, resting],
    7800,
  ],
  [
    'a ride there and back with the phone in a pocket',
    'android',
    'ride',
    [ridingWithPocket, resting, { ...ridingWithPocket, metres: -6 }, resting],
    10_800,
  ],
  [
    "a ride with the phone in a pocket, during which the phone's clock is set back",
    'android',
    'ride',
    [ridingWithPocket, { ...ridingWithPocket, clockChangeMs: -3_600_000 }, resting],
    10_800,
  ],
  [
    'a ride through a long tunnel in which the phone repeats its last position',
    'android',
    'ride',
    [riding, { seconds: 150, steps: 0 }, { seconds: 1, steps: 0, metres: 1200 }, riding],
    6000,
  ],
  [
    'a fast ride with few positions',
    'android',
    'ride',
    [riding, { seconds: 600, steps: 0, metres: 24, positionInterval: 60 }],
    16_800,
  ],
  ['a run', 'ios', 'run', [running], 900],
  ['a run without permission to count steps', 'ios', 'run', [{ ...running, steps: undefined }], 900],
  ['a treadmill', 'ios', 'run', [{ ...running, metres: 0, positionErrorMetres: 2 }], 900],
  ['a phone on a table', 'ios', 'run', [{ seconds: 300, steps: 0, positionErrorMetres: 2 }], 0],
  ['a ride', 'ios', 'ride', [riding], 2400],
  [
    'a ride with the place of a distant mast',
    'ios',
    'ride',
    [riding, { seconds: 100, steps: 0, metres: 8, ...atDistantMast }, riding],
    5600,
  ],
];

/**
 * The true place of the user, which goes on changing while the phone reports something else.
 */
let northMetres = 0;
/**
 * Kept apart from northMetres so that a phone that repeats its position has something to repeat.
 * Before the first report it is 0, the start.
 */
let lastReportedMetres = 0;
let stepCount = 0;
let passedSeconds = 0;
/**
 * What the phone answers when it is asked for its position. On iOS this is the only way by which a
 * position reaches the model here.
 */
let location: string | undefined;
/**
 * Holds the latitudes exactly as they were sent, including the error. JSON keeps the value of a
 * number, so they can be compared without a tolerance.
 */
const wrongLatitudes = new Set<number>();
let model: ExerciseDuration;

beforeEach(() => {
  jest.useFakeTimers();
  [northMetres, lastReportedMetres, stepCount, passedSeconds, location] = [0, 0, 0, 0, undefined];
  wrongLatitudes.clear();
  jest
    .spyOn(systemServices, 'requestPermissions')
    .mockImplementation(async (names) => Object.fromEntries(names.map((name) => [name, 'granted'])));
  for (const name of ['startOrStop', 'openStepSensor'] as const) {
    jest.spyOn(Iot.appManager, name).mockResolvedValue(undefined);
  }
  // Reads the variable at the time of the call, so one mock serves the whole workout.
  jest.spyOn(Iot.appManager, 'getCurrentLocation').mockImplementation(async () => location ?? null);
  jest.spyOn(Iot.devicesManager, 'checkSportLinkage').mockResolvedValue('0281');
});
afterEach(() => model.onUnmount());

/**
 * Moves the user by a second and reports the result in the way of the phone's system: Android
 * sends steps and position in one event, iOS sends an event for the steps and is asked for the
 * position.
 */
function simulateSecond({
  steps,
  metres = 0,
  positionInterval = 1,
  positionErrorMetres = 0,
  wrongPlaceMetres,
  isMast = false,
  repeatsPosition,
}: Omit<Segment, 'seconds' | 'clockChangeMs'>): void {
  // Counts before the position is due, so an interval of 5 reports at seconds 5, 10 and so on, not
  // at the start.
  passedSeconds++;
  northMetres += metres;
  stepCount += steps ?? 0;
  // The error is added in odd seconds only, so a user at rest seems to jump to and fro by its full
  // size.
  if (!repeatsPosition)
    lastReportedMetres = (wrongPlaceMetres ?? northMetres) + (passedSeconds % 2) * positionErrorMetres;
  const mLatitude = 51 + lastReportedMetres / METRES_PER_DEGREE;
  if (wrongPlaceMetres !== undefined) wrongLatitudes.add(mLatitude);
  // Both systems' fields are sent, and readFix takes the one it needs. An accuracy of 6 metres
  // lights bar 2 on Android and 1500 none (-1). On iOS the level plus 1 is the signal, so 1 gives
  // 2 and a mast gives 1.
  const quality = isMast ? { mAccuracy: 1500, gpsLevel: 0 } : { mAccuracy: 6, gpsLevel: 1 };
  const phoneLocation = { mLatitude, mLongitude: 1, ...quality, timeStamp: 0, speed: 3 };
  location = passedSeconds % positionInterval === 0 ? JSON.stringify(phoneLocation) : undefined;
  if (phone.os === 'android') {
    // Native modules may send the steps as text.
    const event = { sportTimes: passedSeconds, ...(steps !== undefined && { steps: String(stepCount) }) };
    // Without a position the key is left out altogether, while the seconds and steps still arrive.
    appEvents.emit('LocationEvent', { ...event, ...(location && { location }) });
  } else if (steps !== undefined) {
    appEvents.emit('PhoneEvent', { type: 'sport_step', steps: stepCount, distance: stepCount * 0.6 });
  }
}

/** Advances the time without waiting for each timer, which is much faster. */
async function runSegment(
  { seconds, clockChangeMs = 0, ...valuesPerSecond }: Segment,
  onSecond: () => void,
): Promise<void> {
  // This moves the clock but fires no timers, so only code that compares times of day notices the
  // change.
  jest.setSystemTime(Date.now() + clockChangeMs);
  if (valuesPerSecond.isPaused) model.togglePause();
  for (let passed = 0; passed < seconds; passed++) {
    // Timers run before the new second is reported. A position fetched by a timer is therefore the
    // one of the second before.
    jest.advanceTimersByTime(1000);
    // The synchronous advance leaves promises pending. Ten turns let short chains of awaits, such
    // as an answer to a position request, finish before the next event.
    for (let tick = 0; tick < 10; tick++) await undefined;
    simulateSecond(valuesPerSecond);
    onSecond();
  }
  if (valuesPerSecond.isPaused) model.togglePause();
}

/** Returns the distance in metres and the number of signal bars at each second of the workout. */
async function runWorkout(os: Phone['os'], sport: keyof typeof Sport, segments: Segment[]) {
  // Comes before the model is created, so the constructor and onMount already see the chosen
  // system.
  jest.replaceProperty(phone, 'os', os);
  const options = { topSelectIndex: Sport[sport], isIndoor: 'outdoor', selectSport: { title: '', key: '' } };
  model = new ExerciseDuration(createTestNavigation({ ...options, loginInfo: LOGIN_INFO } as never));
  model.onMount();
  // Gives the timers and promises that onMount starts three seconds to finish before the first
  // event.
  await jest.advanceTimersByTimeAsync(3000);
  // With the leading 0, the index is the number of seconds passed. The signals have no such entry
  // and lie one index lower.
  const distances = [0];
  const signals: number[] = [];
  for (const segment of segments) {
    await runSegment(segment, () => {
      distances.push(model.state.distanceKm * 1000);
      signals.push(model.state.gpsSignal);
    });
  }
  return { distances, signals };
}

const getWrongPoints = () =>
  model.state.motionPointList.filter(({ latitude }) => wrongLatitudes.has(latitude));

it.each(cases)('measures the distance of %s on %s (%s)', async (_, os, sport, segments, metres) => {
  const { distances, signals } = await runWorkout(os, sport, segments);
  expect(Math.abs((distances.at(-1) ?? 0) - metres)).toBeLessThan(30);
  // The distance must not fall at any second. For index 0 there is no predecessor, so it is
  // compared with 0.
  expect(distances.filter((distance, second) => distance < (distances[second - 1] ?? 0))).toEqual([]);
  expect(getWrongPoints()).toEqual([]);
  // A position every 5 seconds must keep all bars, one every 60 seconds must not. The limit
  // matches the ten seconds of POSITION_LOST_MS.
  const losesSignal = segments.some(({ positionInterval = 1, isMast }) => positionInterval > 10 || isMast);
  const worstSignal = os === 'ios' ? 1 : -1;
  expect(Math.min(...signals)).toBe(losesSignal ? worstSignal : 2);
  expect(model.state.totalSteps).toBe(sport === 'ride' && os === 'ios' ? 0 : stepCount);
});

// Here the wrong place can be reached at a believable speed: 2600 metres in 121 seconds are about
// 21 metres a second, and 601 metres in 31 seconds about 19. So it is believed at first, and
// unlike in the cases above the distance has to fall later.
it.each([
  ['two minutes without positions', [{ seconds: 120, steps: 0, positionInterval: NO_POSITION }], 100, 5000],
  ['a rest at a traffic light', [{ seconds: 30, steps: 0 }], 1, 3001],
])(
  'removes the distance to a wrong place after %s, although the user could have been there',
  async (_, segments, seconds, wrongPlaceMetres) => {
    const { distances } = await runWorkout('android', 'ride', [
      riding,
      ...segments,
      { seconds, steps: 0, wrongPlaceMetres },
      riding,
    ]);
    // The last 300 entries belong to the final ride, so the one before them is the last second at
    // the wrong place.
    const [distanceThere = 0, finalDistance = 0] = [distances.at(-riding.seconds - 1), distances.at(-1)];
    // The first position arrives after one second, when the user has already gone 8 metres, so
    // every expected value is 8 metres short: 4792 instead of 4800.
    expect([Math.round(distanceThere), Math.round(finalDistance)]).toEqual([wrongPlaceMetres - 8, 4792]);
    expect(getWrongPoints()).toEqual([]);
  },
);
