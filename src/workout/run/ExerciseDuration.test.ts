/*
 * Plays whole workouts through ExerciseDuration, with or without its view, while the phone, the
 * watch and the cloud are mocked. Time passes when a test moves the fake clock. The tests feed in
 * positions and watch data as events on appEvents, then read the model's state, the text on the
 * screen, the spoken texts, the emitted records and the upload calls. openRun and startRun set the
 * system and the watch's answer before the workout begins. afterEach unmounts the models before it
 * removes pending workouts, because a workout that is still running is stored when it is
 * unmounted.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, fireEvent } from '@testing-library/react';
import { pressBackKey } from '../../../sim/phone/backKey';
import { findElement, getScreenText, renderScreen } from '../../app/navigation/screenTesting';
import { createTestNavigation } from '../../app/navigation/testing';
import type { MapViewProps } from '../../app/widgets/map/mapProps';
import { onToast } from '../../app/widgets/testing';
import * as toast from '../../app/widgets/toast';
import type { OnFailure } from '../../cloud/access/requestHelpers';
import { CloudFailure } from '../../cloud/http';
import { startUserSession } from '../../cloud/UserSession';
import { ConnectDevicePresence, ConnectState } from '../../device/ConnectDevicePresence';
import { LOGIN_INFO, OTHER_WATCH, WATCH } from '../../device/testing';
import { parsePhoneTrack } from '../../device/trackFormats';
import { setLanguage } from '../../i18n/testing/setLanguage';
import { DataCache, LengthUnit } from '../../platform/DataCache';
import type { SportLinkDataEvent } from '../../platform/eventPayloads';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { type Phone, phone } from '../../platform/phone';
import { speech } from '../../platform/speech';
import { recordStore } from '../../platform/storage/RecordStore';
import { systemServices } from '../../platform/systemServices';
import {
  loadPendingWorkouts,
  removePendingWorkout,
  SPORT_PHONE,
  type SportPhoneRecord,
} from '../pendingWorkouts';
import { SetTargetType } from '../SetTargetType';
import { uploadPendingWorkouts } from '../uploadPendingWorkouts';
import { ExerciseDuration } from './ExerciseDuration';
import { ExerciseDurationView } from './ExerciseDurationView';
import type { ExerciseDurationParams } from './WorkoutModel';

/**
 * In these tests, an upload that is answered with code 2000 has succeeded. After another code, the
 * workout stays pending.
 */
type ResponseHandler = (response: { code: number; message?: string; data?: object }) => void;

/**
 * Jest moves calls of jest.mock above the imports, and their factories may only use outer
 * variables whose names begin with "mock". So this name and the two further down need the prefix.
 */
const mockUpload = jest.fn<void, [{ sportType: string }, FormData, ResponseHandler, OnFailure]>();

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    /**
     * Evaluated for each new instance and not when the factory runs, so the constant has its value
     * by then. Since mockReset keeps the function itself, older instances also use the current
     * implementation.
     */
    _onAddUserMotionTrajectory = mockUpload;
    /**
     * Reads the profile at the time of the call, so a test can replace it until the workout asks
     * for it.
     */
    _onQueryUserInfoData = (_: object, onSuccess: ResponseHandler) =>
      onSuccess({ code: 2000, data: mockProfile });
  },
}));

let mockProfile: object;
let mockMapProps: MapViewProps | undefined;

jest.mock('../../app/widgets/map/MapView', () => ({
  // Draws nothing, so the map adds no text to the screen. The props of the latest render stay
  // available, and are undefined as long as no map was rendered.
  MapView: (props: MapViewProps) => {
    mockMapProps = props;
    return null;
  },
}));

const SECOND_MS = 1000;
const MINUTE_MS = 60 * SECOND_MS;
/**
 * On a sphere with a radius of 6371 km, 2π × 6,371,000 / 360 is about 111,195. This holds for
 * latitudes only, so the tests move the phone north and south.
 */
const METRES_PER_DEGREE = 111_195;

let sendWatchCommand: jest.SpyInstance<Promise<string>, [sport: string, state: string, mac: string]>;
let spokenTexts: string[];
let emittedRecords: string[];
const subscriptions: { remove(): void }[] = [];
const models: ExerciseDuration[] = [];

/**
 * The async variant also lets promises continue between the timers. So advanceTime(0) is enough to
 * finish work that waits for promises but not for time.
 */
const advanceTime = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
/**
 * The commands that the tests expect are 02 at the start, 03 for a pause, 04 for resuming and 05
 * at the end.
 */
const getWatchCommands = () => sendWatchCommand.mock.calls.map(([, command]) => command);
const emitWatchEvent = (event: SportLinkDataEvent) => act(() => appEvents.emit('SportLinkDataEvent', event));

const emitConnectionState = (mac: string, deviceState: ConnectState) =>
  appEvents.emit('ConnectPresenceEvent', { category: 'deviceConnectState', event: { mac, deviceState } });

const runParams: ExerciseDurationParams = {
  selectSport: { title: 'Outdoor run', key: '02' },
  topSelectIndex: 1,
  sceneSelectType: 0,
  isIndoor: 'outdoor',
  loginInfo: LOGIN_INFO,
  findVoice: true,
  voiceBroadcast: true,
  topSelectType: SetTargetType.noTarget,
  distanceValue: '',
  timValue: '',
  caloryValue: '',
};

const rideParams = { ...runParams, selectSport: { title: 'Outdoor cycle', key: '05' }, topSelectIndex: 3 };

function mockPhoneAndWatch(os: Phone['os'], watchJoins: boolean, responseDelayMs = 0): void {
  jest.replaceProperty(phone, 'os', os);
  sendWatchCommand.mockImplementation(async () => {
    // This timer belongs to the fake clock too, so a delayed answer arrives only when the test
    // lets that much time pass.
    if (responseDelayMs > 0) await new Promise((resolve) => setTimeout(resolve, responseDelayMs));
    // A watch that joins answers differently on the two systems. The refusal is the same on both.
    return watchJoins ? { android: '0282', ios: '82' }[os] : '0281';
  });
}

/** Opens the screen of a run with its view, and waits until the countdown has ended. */
async function openRun(os: Phone['os'] = 'android', watchJoins = false, params = {}) {
  mockPhoneAndWatch(os, watchJoins);
  const navigation = renderScreen(ExerciseDurationView, { ...runParams, ...params });
  await advanceTime(3 * SECOND_MS);
  return navigation;
}

/** Taps the element with this text or label. Unlike `tap`, doesn't let the workout continue for a second. */
async function press(text: string): Promise<void> {
  fireEvent.click(findElement(text));
  await advanceTime(0);
}

/** Presses the button that ends the workout, and releases it after this time. */
async function holdEndButton(ms: number): Promise<void> {
  const button = findElement('Press and hold to end the workout');
  // Enter stands for the finger here: the time between keyDown and keyUp is how long the button is
  // held. The tests use 300 ms as too short and two seconds as long enough.
  fireEvent.keyDown(button, { key: 'Enter' });
  await advanceTime(ms);
  fireEvent.keyUp(button, { key: 'Enter' });
  // Browsers send this event after each press of a button.
  fireEvent.click(button);
  await advanceTime(0);
}

/** Starts a run without its view, and waits until the countdown has ended. */
async function startRun(os: Phone['os'] = 'android', watchJoins = false, responseDelayMs = 0, params = {}) {
  mockPhoneAndWatch(os, watchJoins, responseDelayMs);
  const navigation = createTestNavigation({ ...runParams, ...params });
  const model = new ExerciseDuration(navigation);
  // Registered before the first step that can fail, so afterEach unmounts the model in any case.
  models.push(model);
  model.onMount();
  await advanceTime(3 * SECOND_MS);
  expect(model.state.status.phase).toBe('running');
  return { model, navigation };
}

/**
 * Both values go on across several calls of runFor, as a phone's position and step counter do. A
 * test can change northMetres itself to make the position jump. beforeEach sets them back.
 */
let northMetres = 0;
let stepCount = 0;

/** Moves the phone north at three metres per second. It reports its position every second. */
async function runFor(seconds: number): Promise<void> {
  for (let second = 0; second < seconds; second++) {
    // Time passes before the position is sent. So the first position comes one second after the
    // start and already lies three metres north, and something that happens on a full second
    // doesn't know the position of that second yet.
    await advanceTime(SECOND_MS);
    northMetres += 3;
    stepCount += 3;
    const location = {
      mLatitude: 51 + northMetres / METRES_PER_DEGREE,
      mLongitude: 1,
      timeStamp: 0,
      mAccuracy: 6,
    };
    const event = { location: JSON.stringify(location), sportTimes: 1, steps: stepCount };
    act(() => appEvents.emit('LocationEvent', event));
  }
}

async function pauseAndEnd(model: ExerciseDuration): Promise<void> {
  model.togglePause();
  await advanceTime(1100);
  // Not awaited, because the press has to last for a while, and time only goes on in the next
  // line.
  void model.onEndPressIn();
  await advanceTime(2 * SECOND_MS);
}

/** Returns the values of a record. */
function parseRecord(record = '') {
  // Start and end count hex digits, two for each byte, and the lowest byte comes first. For
  // example, 360 seconds are 0x0168, which the record holds as "6801". Without a record, the
  // buffer is empty and readUIntLE throws, so the test fails instead of comparing wrong numbers.
  const readNumber = (start: number, end: number) =>
    Buffer.from(record.slice(start, end), 'hex').readUIntLE(0, (end - start) / 2);
  return {
    seconds: readNumber(8, 12),
    steps: readNumber(20, 28),
    metres: readNumber(28, 36),
    heart: readNumber(14, 16),
    calories: readNumber(16, 20),
    secondsPerKm: readNumber(36, 44),
  };
}

beforeEach(async () => {
  // Has to come first, so that timers started by the rest of the preparation use the fake clock
  // too. It also replaces Date, which lets a test shift the time of day.
  jest.useFakeTimers();
  await AsyncStorage.clear();
  // Begins a new session for each test. Tests call it again to play a user who signs out, or
  // another one who signs in.
  startUserSession();
  // Has no height or weight, so a test that needs them must provide them itself.
  mockProfile = { gender: 0 };
  // This object is shared by all tests, so a profile from an earlier test would change the
  // calories.
  ConnectDevicePresence.getInstance().userInfo = undefined;
  mockMapProps = undefined;
  northMetres = 0;
  stepCount = 0;
  spokenTexts = [];
  emittedRecords = [];
  // Removes answers that an earlier test has set. By default, each upload succeeds at once.
  mockUpload.mockReset().mockImplementation((_params, _form, onSuccess) => onSuccess({ code: 2000 }));
  jest
    .spyOn(systemServices, 'requestPermissions')
    .mockImplementation(async (names) => Object.fromEntries(names.map((name) => [name, 'granted'])));
  jest.spyOn(speech, 'speak').mockImplementation((text) => void spokenTexts.push(text));
  jest.spyOn(FileStore, 'write').mockResolvedValue(undefined);
  jest.spyOn(FileStore, 'remove').mockResolvedValue(undefined);
  jest.spyOn(FileStore, 'createFilePart').mockImplementation(async (_path, name) => new File([], name));
  // The tests send the phone's positions themselves.
  jest.spyOn(Iot.appManager, 'startOrStop').mockResolvedValue(undefined);
  jest.spyOn(Iot.appManager, 'openStepSensor').mockResolvedValue(undefined);
  // By default, asking for the location gives none, so positions come from the events of runFor.
  jest.spyOn(Iot.appManager, 'getCurrentLocation').mockResolvedValue(null);
  sendWatchCommand = jest.spyOn(Iot.devicesManager, 'checkSportLinkage');
  ConnectDevicePresence.getInstance().currentMac = WATCH.mac;
  subscriptions.push(
    appEvents.addListener('DeviceBaseEvent', ({ category, value }) => {
      // Finished workouts are announced as an event of this category, whose value is a JSON list
      // of hex records.
      if (category === '87') emittedRecords.push(...JSON.parse(value ?? '[]'));
    }),
  );
});

afterEach(async () => {
  // splice(0) empties the list while it returns the models, so the next test starts without any.
  // Some tests have already unmounted their model, so onUnmount has to bear a second call.
  for (const model of models.splice(0)) model.onUnmount();
  // Lets the storing that onUnmount may have started finish. Otherwise, the next line could miss
  // that workout.
  await advanceTime(0);
  // A workout that could not be stored is kept in memory, where clearing AsyncStorage doesn't
  // reach it. It would be uploaded in a later test.
  await Promise.all((await loadPendingWorkouts()).map(removePendingWorkout));
  for (const subscription of subscriptions.splice(0)) subscription.remove();
  setLanguage('en');
});

it('saves a run without its pause, shows it on the home tab, and uploads it once', async () => {
  const startLocationUpdates = jest.spyOn(Iot.appManager, 'bindLocationService');
  const stopLocationUpdates = jest.spyOn(Iot.appManager, 'unBindLocationService');
  const updateNotification = jest.spyOn(Iot.devicesManager, 'syncSportDataToNotify');
  const { model, navigation } = await startRun();
  await runFor(120);
  model.togglePause();
  // The pause is much longer than the run, so the 120 seconds below would be clearly wrong if it
  // counted.
  await advanceTime(10 * MINUTE_MS);
  expect(model.state.sportTimes).toBe(120);
  model.togglePause();
  await runFor(240);
  // The location updates go on during the pause, and end only with the workout.
  expect(stopLocationUpdates).not.toHaveBeenCalled();
  await pauseAndEnd(model);
  // The 360 positions have 359 steps of three metres between them, and the steps before the first
  // one add a little more than a metre: 1078 metres in all. 360 seconds for 1.078 km are 333 whole
  // seconds per km.
  expect(stopLocationUpdates).toHaveBeenCalled();
  // The first position comes after one second. The distance before it is calculated from the steps.
  expect(parseRecord(emittedRecords[0])).toEqual({
    seconds: 360,
    steps: 1080,
    metres: 3 * 359 + 1,
    heart: 0,
    calories: 34,
    secondsPerKm: 333,
  });
  expect(mockUpload.mock.calls.map(([params, form]) => [params.sportType, form.get('functionData')])).toEqual(
    [['outdoor_running', emittedRecords[0]]],
  );
  expect(await loadPendingWorkouts()).toEqual([]);
  // Called once, so resuming doesn't bind the service again.
  expect(startLocationUpdates.mock.calls).toEqual([[2]]);
  expect(updateNotification.mock.lastCall?.[0]).toMatchObject({ totalSportTime: '00:06:00' });
  // In this order: start, pause, resume, the pause before the end, and the end, which differs from
  // a pause by its second argument.
  expect(jest.mocked(Iot.appManager.startOrStop).mock.calls).toEqual([
    [true, 1],
    [false, 0],
    [true, 1],
    [false, 0],
    [false, -1],
  ]);
  // The screen stays open for a moment after a successful upload, and closes within the next 600
  // ms.
  expect(navigation.pop).not.toHaveBeenCalled();
  await advanceTime(600);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
  // The kilometre is told once, after resuming, when the route passes 1000 of its 1078 metres.
  expect(spokenTexts).toEqual([
    'Three',
    'Two',
    'One',
    'Start Outdoor run',
    'Workout paused',
    'Workout resumed',
    'You have currently completed 1 km',
    'Workout paused',
    'The workout has ended',
  ]);
});

// The profiles are set by functions, because beforeEach would reset anything that was set while
// this table is built. The cloud gives numbers, and the home tab gives strings.
it.each([
  ['run', 'the cloud', () => (mockProfile = { gender: 0, height: 180, weight: 70 }), runParams],
  [
    'ride',
    'the home tab',
    () => (ConnectDevicePresence.getInstance().userInfo = { gender: '0', height: '150', weight: '70' }),
    rideParams,
  ],
])(
  "calculates the calories of a %s with the user's height and weight from %s",
  async (_movement, _source, provideProfile, params) => {
    provideProfile();
    const { model } = await startRun('android', false, 0, params);
    await runFor(100);
    expect(model.state.calory).toBe(13);
  },
);

// On Android the countdown uses words, and on iOS digits. The name of the sport comes from the
// screen's parameters, so it isn't translated in any row. On iOS, findVoice makes no difference.
it.each([
  [
    'android',
    true,
    ['Drei', 'Zwei', 'Eins', 'Start Outdoor run', 'Sie haben jetzt 1 km zurückgelegt', 'Training pausiert'],
  ],
  [
    'android',
    false,
    ['Three', 'Two', 'One', 'Start Outdoor run', 'You have currently completed 1 km', 'Workout paused'],
  ],
  [
    'ios',
    false,
    ['3', '2', '1', 'Start Outdoor run', 'Sie haben jetzt 1 km zurückgelegt', 'Training pausiert'],
  ],
] as const)(
  "speaks English on Android if the phone has no voice for the app's language (%s, has a voice: %s)",
  async (os, findVoice, expectedTexts) => {
    setLanguage('de');
    const { model } = await startRun(os, true, 0, { findVoice });
    // Most announcements wait 300 ms, so each step gets a second. This way, the texts are spoken
    // in the order of the steps.
    await advanceTime(SECOND_MS);
    emitWatchDistance(1000);
    await advanceTime(SECOND_MS);
    model.togglePause();
    await advanceTime(SECOND_MS);
    expect(spokenTexts).toEqual(expectedTexts);
  },
);

it('shows the values of a watch that takes part in the workout, and reacts to its buttons', async () => {
  const updateNotification = jest.spyOn(Iot.devicesManager, 'syncSportDataToNotify');
  const { model } = await startRun('android', true);
  await runFor(2);
  // The values are hex numbers: 5a is a heart rate of 90, and 0064 are 100 kcal. sportValue has
  // three parts of eight digits: 1000 steps, 2000 metres and 360 seconds per km, which is shown as
  // 06'00''.
  const watchData = { heartValue: '5a', calorie: '0064', sportValue: '000003e8000007d000000168' };
  emitWatchEvent({ sportLinkData: 'data', ...watchData });
  emitWatchEvent({ sportLinkData: 'data', ...watchData, heartValue: '5d' });
  // The heart rate of this event would be 90 again. It stays at 93, so an event with an unreadable
  // sportValue is ignored as a whole.
  emitWatchEvent({ sportLinkData: 'data', ...watchData, sportValue: 'no figures at all, nowhere' });
  const expected = { heartValue: 93, calory: 100, totalSteps: 1000, distanceKm: 2, speed: "06'00''" };
  expect(model.state).toMatchObject(expected);
  const notification = { distanceKm: '2', calorie: '100', totalSportTime: '' };
  expect(updateNotification).toHaveBeenLastCalledWith(notification, WATCH.mac);
  // The phone measures 30 more steps and metres in each round, but after each event of the watch,
  // the watch's own totals are shown.
  for (let minute = 0; minute < 6; minute++) {
    await runFor(10);
    emitWatchEvent({ sportLinkData: 'data', ...watchData, heartValue: '5d' });
    expect(model.state).toMatchObject(expected);
  }

  // The second pause must not send another command. After the first end, neither resuming nor
  // ending again may have an effect.
  for (const sportStatus of ['pause', 'pause', 'resume', 'end', 'resume', 'end']) {
    emitWatchEvent({ sportLinkData: 'status', sportStatus });
  }
  await advanceTime(SECOND_MS);
  expect(getWatchCommands()).toEqual(['02', '03', '04', '05']);
  // The time is the phone's: 2 + 6 × 10 seconds. The pace of the record is calculated from it, 62
  // seconds for 2 km, and isn't the 360 that the watch has sent.
  expect(emittedRecords.map(parseRecord)).toEqual([
    { seconds: 62, steps: 1000, metres: 2000, heart: 93, calories: 100, secondsPerKm: 31 },
  ]);
  expect(mockUpload).toHaveBeenCalledTimes(1);
});

/** Reports this distance from the watch, with 1000 steps. */
const emitWatchDistance = (metres: number) => {
  // For example, 60 metres become 0000003c. The events also give a heart rate of 90 and 100 kcal.
  const sportValue = `000003e8${metres.toString(16).padStart(8, '0')}00000168`;
  emitWatchEvent({ sportLinkData: 'data', heartValue: '5a', calorie: '64', sportValue });
};

// In both rows the watch reports a total after the gap. It replaces the sum that was shown in the
// meantime, even if it is lower.
it.each([
  ['has kept counting', 148, '0.148 km, 1000 steps, 100 kcal'],
  ['has missed a part of the run', 60, '0.06 km, 1000 steps, 100 kcal'],
])(
  "adds the phone's measurements to the watch's while the watch sends no data (the watch %s)",
  async (_, metresAfterGap, textAfterGap) => {
    const { model } = await startRun('android', true);
    const getShownText = () => {
      const { distanceKm, totalSteps, calory } = model.state;
      return `${distanceKm} km, ${totalSteps} steps, ${calory} kcal`;
    };
    await runFor(20);
    // 19 steps of three metres between 20 positions, and a good metre from the steps before the
    // first one.
    expect(getShownText()).toBe('0.058 km, 60 steps, 2 kcal');
    emitWatchDistance(60);
    // The watch sends no data during a pause.
    model.togglePause();
    await advanceTime(MINUTE_MS);
    model.togglePause();
    await runFor(9);
    // Nine seconds without data are not enough for the phone to take over, and the minute of the
    // pause doesn't count as a gap.
    expect([getShownText(), model.state.heartValue]).toEqual(['0.06 km, 1000 steps, 100 kcal', 90]);
    await runFor(21);
    // The whole gap of 30 seconds is added afterwards, not only the part after the phone took
    // over: 60 + 90 metres and 1000 + 90 steps. The phone can't measure the heart rate, so an old
    // value must not stay on the screen.
    expect([getShownText(), model.state.heartValue]).toEqual(['0.15 km, 1090 steps, 103 kcal', 0]);
    emitWatchDistance(metresAfterGap);
    expect([getShownText(), model.state.heartValue]).toEqual([textAfterGap, 90]);
    model.onUnmount();
  },
);

it("keeps the watch's distance if the phone removes a wrong place while the watch sends no data", async () => {
  const { model } = await startRun('android', true);
  await runFor(20);
  // The user could have got this far during the rest, so the phone counts the distance until it jumps back.
  await advanceTime(20 * SECOND_MS);
  // 403 metres in 21 seconds are about 19 metres per second. That is less than the 25 that
  // CorrectedRoute allows, so it counts the jump.
  northMetres += 400;
  await runFor(1);
  emitWatchDistance(60);
  // Going back 397 metres within a second is impossible, so CorrectedRoute removes the place with
  // its 403 metres. The phone's total is then lower than when the watch last reported, but the
  // shown distance must not shrink by that.
  northMetres -= 400;
  await runFor(31);
  // The watch's 60 metres and about 90 from the phone. Two decimals allow a difference of less
  // than five metres.
  expect(model.state.distanceKm).toBeCloseTo(0.15, 2);
  model.onUnmount();
});

it.each([
  ['no longer responds', () => Promise.reject(new Error('not connected'))],
  ['sends an empty response', async () => ''],
])("continues with the phone's measurements if the watch %s", async (_, respond) => {
  const { model } = await startRun('android', true);
  await runFor(20);
  emitWatchDistance(60);
  emitConnectionState(WATCH.mac, ConnectState.disConnect);
  // The answers change only after the start, so the watch has joined and fails at the next
  // command, which is the pause.
  sendWatchCommand.mockImplementation(respond);
  model.togglePause();
  await advanceTime(1100);
  model.togglePause();
  await runFor(2);
  // The distance goes on from the 60 metres of the watch, with two seconds of three metres each.
  expect(model.state).toMatchObject({ isSportLink: false, distanceKm: 0.066, heartValue: 0 });
  // The watch comes back for a moment, but no longer takes part in the workout.
  emitConnectionState(WATCH.mac, ConnectState.connected);
  emitConnectionState(WATCH.mac, ConnectState.disConnect);
  // Longer than the five minutes after which a missing watch ends a workout that it takes part in.
  await advanceTime(6 * MINUTE_MS);
  expect(model.state.status.phase).toBe('running');
  model.onUnmount();
});

it('ends the workout if its watch is disconnected for five minutes', async () => {
  const { model } = await startRun('ios', true);
  emitWatchEvent({
    sportLinkData: 'data',
    heartValue: '5a',
    calorie: '01',
    sportValue: '000003e8000007d000000168',
  });
  // Another watch may be away for any time, as it doesn't belong to this workout.
  emitConnectionState(OTHER_WATCH.mac, ConnectState.disConnect);
  await advanceTime(6 * MINUTE_MS);
  emitConnectionState(WATCH.mac, ConnectState.disConnect);
  emitConnectionState(OTHER_WATCH.mac, ConnectState.connected);
  // One minute less than the limit. The connection that follows has to cancel the waiting, or the
  // workout would end during the next six minutes.
  await advanceTime(4 * MINUTE_MS);
  emitConnectionState(WATCH.mac, ConnectState.connected);
  await advanceTime(6 * MINUTE_MS);
  expect(model.state.status.phase).toBe('running');
  // The limit starts anew, and the four minutes from before don't count.
  emitConnectionState(WATCH.mac, ConnectState.disConnect);
  await advanceTime(5 * MINUTE_MS);
  expect(model.state.status.phase).toBe('finishing');
});

it.each<[string, () => void]>([
  [
    'the cloud rejects the workout',
    () => mockUpload.mockImplementation((_params, _form, onSuccess) => onSuccess({ code: 5001 })),
  ],
  [
    'there is no network',
    () =>
      mockUpload.mockImplementation((_params, _form, _onSuccess, onFailure) =>
        onFailure(new CloudFailure({ code: 0, message: '' })),
      ),
  ],
  [
    'there is no network and the track cannot be stored',
    () => {
      // The file of the track fails, but the record itself can still be stored, so the workout
      // must not get lost.
      jest.mocked(FileStore.write).mockRejectedValue(new Error('full'));
      mockUpload.mockImplementation((_params, _form, _onSuccess, onFailure) =>
        onFailure(new CloudFailure({ code: 0, message: '' })),
      );
    },
  ],
  [
    'another user signs in while the phone is storing the workout',
    () => jest.mocked(FileStore.write).mockImplementation(async () => startUserSession()),
  ],
])('keeps the workout and closes the screen if %s', async (_, causeFailure) => {
  causeFailure();
  const { model, navigation } = await startRun();
  // Long enough for a workout that is saved without a question. After about ten seconds, the user
  // would be asked whether to discard it.
  await runFor(70);
  await pauseAndEnd(model);
  expect((await loadPendingWorkouts()).map(({ functionData }) => functionData)).toEqual(emittedRecords);
  // Two empty lists would also be equal above, so this makes sure that there was a workout at all.
  expect(emittedRecords).toHaveLength(1);
  await advanceTime(600);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
});

it.each<[string, Parameters<ResponseHandler>[0], boolean, string[]]>([
  ['succeeds', { code: 2000 }, false, ['Sports upload successful']],
  ['fails', { code: 5001, message: 'No' }, false, ['Not uploaded yet: No']],
  ['succeeds after the user has signed out', { code: 2000 }, true, []],
  ['fails after the user has signed out', { code: 5001, message: 'No' }, true, []],
])(
  'closes the screen after 15 seconds if the upload takes longer and then %s',
  async (_, response, hasLeft, expected) => {
    const messages: string[] = [];
    onToast((text) => messages.push(text));
    jest.spyOn(toast, 'toastLong').mockImplementation((text) => void messages.push(text));
    let respond: ResponseHandler = () => {};
    // Keeps the callback instead of answering, so the test decides when the upload ends.
    mockUpload.mockImplementation((_params, _form, onSuccess) => (respond = onSuccess));
    const { model, navigation } = await startRun();
    await runFor(70);
    await pauseAndEnd(model);
    // The two seconds in pauseAndEnd include the time of the press, so the limit of 15 seconds is
    // not over yet.
    await advanceTime(14 * SECOND_MS);
    expect(navigation.pop).not.toHaveBeenCalled();
    await advanceTime(2 * SECOND_MS);
    expect(navigation.pop).toHaveBeenCalledTimes(1);
    model.onUnmount();
    // The home tab uploads pending workouts.
    const homeTabUpload = uploadPendingWorkouts(String(LOGIN_INFO.userVO.userId));
    await advanceTime(MINUTE_MS);
    // A user who has signed out must not see messages about the workout, whatever the answer is.
    if (hasLeft) startUserSession();
    respond(response);
    await homeTabUpload;
    expect([messages, mockUpload.mock.calls.length, emittedRecords.length]).toEqual([expected, 1, 1]);
    // Success removes the pending workout even if the session has changed. After a failure it
    // stays for another try.
    expect(await loadPendingWorkouts()).toHaveLength(response.code === 2000 ? 0 : 1);
  },
);

it('tells the user that the workout is not uploaded yet if the upload fails just before the screen closes', async () => {
  let respond: ResponseHandler = () => {};
  mockUpload.mockImplementation((_params, _form, onSuccess) => (respond = onSuccess));
  const navigation = await openRun('android', true);
  emitWatchDistance(100);
  // Shifts the time of day without running the timers in between. So the workout is long enough to
  // be saved, and the test needs no minute of positions.
  jest.setSystemTime(Date.now() + MINUTE_MS);
  await press('Pause');
  await holdEndButton(2 * SECOND_MS);
  expect(getScreenText()).toBe('(loading) | Uploading...');
  // 17 seconds after the press began. In the test above, the screen has closed after 18, so the
  // failure arrives at the last moment and still has to be shown.
  await advanceTime(15 * SECOND_MS);
  expect(navigation.pop).not.toHaveBeenCalled();
  respond({ code: 5001, message: 'No' });
  await advanceTime(SECOND_MS);
  expect(getScreenText()).toMatch(/ \| Not uploaded yet: No$/);
});

const STORAGE_IS_FULL = 'Your phone is full. Please make room on it.';

it('shows a message if a workout could not be stored, and uploads it from memory', async () => {
  const messages: string[] = [];
  jest.spyOn(toast, 'toastLong').mockImplementation((text) => void messages.push(text));
  // Rejects every write to AsyncStorage, so the workout exists only in memory.
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('full'));
  mockUpload.mockImplementation((_params, _form, onSuccess) => onSuccess({ code: 5001, message: 'No' }));
  const { model } = await startRun();
  await runFor(70);
  await pauseAndEnd(model);
  // The first message comes when storing fails. The second combines both problems, because the
  // workout now depends on the app staying open.
  expect(messages).toEqual([STORAGE_IS_FULL, `Not uploaded yet: No\n${STORAGE_IS_FULL}`]);
  await advanceTime(SECOND_MS);
  model.onUnmount();
  await uploadPendingWorkouts(String(LOGIN_INFO.userVO.userId));
  // The same record twice: from the screen, and from the later upload that takes it from memory.
  expect(mockUpload.mock.calls.map(([, form]) => form.get('functionData'))).toEqual([
    ...emittedRecords,
    ...emittedRecords,
  ]);
});

it('saves a running workout for the next session if its screen is closed', async () => {
  const { model } = await startRun();
  await runFor(70);
  model.onUnmount();
  await advanceTime(0);
  // The end is spoken without the usual 300 ms of delay, so it is heard although the screen is
  // gone.
  expect(spokenTexts.at(-1)).toBe('The workout has ended');
  expect((await loadPendingWorkouts()).map(({ functionData }) => parseRecord(functionData).seconds)).toEqual([
    70,
  ]);
  expect(mockUpload).not.toHaveBeenCalled();
});

it('also pauses the workout on a watch that joins during a pause', async () => {
  // The watch answers five seconds after the command that starts it, so the pause begins before it
  // is known whether the watch takes part.
  const { model } = await startRun('ios', true, 5 * SECOND_MS);
  model.togglePause();
  await advanceTime(4 * SECOND_MS);
  // No command for the pause is sent while the first answer is missing. It follows as soon as the
  // watch has joined.
  expect(getWatchCommands()).toEqual(['02']);
  await advanceTime(SECOND_MS);
  expect(getWatchCommands()).toEqual(['02', '03']);
});

it('stores a draft during the workout, but uploads only the finished workout, and only once', async () => {
  const { model } = await startRun();
  await runFor(100);
  const getStoredKeys = () => recordStore.getKeysWithPrefix(SPORT_PHONE);
  const [key = ''] = await getStoredKeys();
  const { functionData } = await recordStore.load<SportPhoneRecord>(key);
  // The draft was made at 90 seconds, before runFor sent the position of that second. So it has 89
  // positions: 89 × 3 steps, and 88 distances of three metres plus the start.
  expect(parseRecord(functionData)).toMatchObject({ seconds: 90, steps: 267, metres: 3 * 88 + 1, heart: 0 });
  // A draft belongs to a workout that still goes on, so it must not be uploaded as if it were
  // finished.
  await uploadPendingWorkouts(String(LOGIN_INFO.userVO.userId));
  expect(mockUpload).not.toHaveBeenCalled();
  // The phone takes ten seconds to store the last draft, and then five seconds for the finished workout.
  for (const seconds of [10, 5]) {
    const writeSlowly = () => new Promise<void>((resolve) => setTimeout(resolve, seconds * SECOND_MS));
    // The first call gets ten seconds and the second five. So the finished workout could overtake
    // the draft, and a draft that is stored late must not come back as a pending workout.
    jest.mocked(FileStore.write).mockImplementationOnce(writeSlowly);
  }
  await runFor(20);
  await pauseAndEnd(model);
  // The screen is still open when the next draft is due.
  await advanceTime(MINUTE_MS);
  expect(mockUpload).toHaveBeenCalledTimes(1);
  expect(await getStoredKeys()).toEqual([]);
});

it('shows a run in miles with its target, and stores nothing if the user discards it because it is too short', async () => {
  jest.replaceProperty(DataCache.getInstance().unitProps, 'lengthUnitType', LengthUnit.IN_MI);
  const target = { topSelectType: SetTargetType.distanceTarget, distanceValue: '0.2' };
  const navigation = await openRun('android', false, target);
  await runFor(10);
  // The watch doesn't take part in this workout.
  emitWatchDistance(5000);
  await press('Outdoor run');
  // About 28 metres are 0.02 miles. The 5000 metres of the watch would be more than three.
  expect(getScreenText()).toBe('0.02 | mi | 00:00:09 | Time | Gps');
  await press('Gps');
  await press('Pause');
  // Too short to end the workout, so it stays paused and the hint appears.
  await holdEndButton(300);
  // The goal of 0.2 miles is about 322 metres, so 28 metres and a bit are 9%.
  const values = `Goal: 0.2mi | 9% | 0.02 | Mi | 9'18" | Pace (min/mi) | 00:00:10 | Time | 1 | Kcal`;
  expect(getScreenText()).toContain(`${values} | off | Press and hold to end the workout`);
  await advanceTime(3 * SECOND_MS);
  await holdEndButton(2 * SECOND_MS);
  expect(getScreenText()).toMatch(/^There is too little exercise data to save this record/);
  // Cancelling resumes the workout instead of leaving it paused: the time goes on and the pause
  // button is back.
  await press('CANCEL');
  await advanceTime(2 * SECOND_MS);
  expect(getScreenText()).toContain('00:00:11 | Time | 1 | Kcal | Pause');
  await press('Pause');
  await holdEndButton(2 * SECOND_MS);
  await press('CONFIRM');
  await advanceTime(600);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
  // A watch that has refused to join gets no commands for pausing and resuming, but it still gets
  // the one for the end.
  expect(getWatchCommands()).toEqual(['02', '05']);
  expect(Iot.appManager.startOrStop).toHaveBeenLastCalledWith(false, -1);
  expect([emittedRecords, await loadPendingWorkouts()]).toEqual([[], []]);
});

it('counts down, and does not let the user leave a workout by accident', async () => {
  // Doesn't use openRun, because that would skip the countdown.
  renderScreen(ExerciseDurationView, runParams);
  await advanceTime(0);
  for (const count of [3, 2, 1]) {
    expect(getScreenText()).toMatch(new RegExp(` \\| ${count}$`));
    await advanceTime(SECOND_MS);
  }
  const batteryTip = ' | To keep recording while the screen is off';
  expect(getScreenText()).toContain(batteryTip);
  const pressBack = async () => {
    let isHandled = false;
    // Returns whether the app has handled the button, which keeps the screen open, and the last
    // text on the screen, which is the message.
    act(() => {
      isHandled = pressBackKey();
    });
    await advanceTime(0);
    return [isHandled, getScreenText().split(' | ').at(-1)];
  };
  expect(await pressBack()).toEqual([true, 'Please pause the workout first']);
  await press('Pause');
  expect(await pressBack()).toEqual([true, 'Please end the workout before you leave']);
  await advanceTime(10 * SECOND_MS);
  expect(getScreenText()).not.toContain(batteryTip);
});

it('shows the values of a ride, and ignores taps while the buttons are locked', async () => {
  const listenToWatch = jest.spyOn(Iot.devicesManager, 'listerSportData');
  const stopStepSensor = jest.spyOn(Iot.appManager, 'closeStepSensor');
  const changeWatchSetting = jest.spyOn(Iot.devicesManager, 'healthFunction');
  jest.spyOn(Iot.devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  await openRun('ios', true, { ...rideParams, voiceBroadcast: false });
  const { key } = rideParams.selectSport;
  expect(sendWatchCommand).toHaveBeenCalledWith(key, '02', WATCH.mac);
  expect(listenToWatch).toHaveBeenCalledWith(WATCH.mac);
  expect(changeWatchSetting).toHaveBeenCalledWith('', 'sportDetect', true, 'outdoorRide');
  // For a ride, the first part is the speed instead of the steps: 0x4e20 is 20,000 metres per
  // hour, shown as 20. The other parts are as for a run.
  const rideValues = '00004e20000007d000000168';
  emitWatchEvent({ sportLinkData: 'data', heartValue: '5a', calorie: '0064', sportValue: rideValues });
  const lock = findElement('Press and hold to unlock');
  // A click is enough to lock the buttons, but only a longer press unlocks them. Another click
  // just shows the hint.
  fireEvent.click(lock);
  await press('Pause');
  await press('Outdoor cycle');
  const values = 'Outdoor cycle | Gps | 90 | 2.00 | Km | 20 | Speed | 00:00:00 | Time | 100 | Kcal';
  expect(getScreenText()).toBe(`${values} | Pause | on`);
  fireEvent.click(lock);
  expect(getScreenText()).toBe(`${values} | Pause | on | Press and hold to unlock`);
  fireEvent.keyDown(lock, { key: 'Enter' });
  await advanceTime(500);
  fireEvent.keyUp(lock, { key: 'Enter' });
  await press('Pause');
  expect(getScreenText()).not.toContain('Pause');
  await advanceTime(2 * SECOND_MS);
  await press('Resume');
  await advanceTime(2 * SECOND_MS);
  // Opened at the start and again after the pause, which has closed it once.
  expect(Iot.appManager.openStepSensor).toHaveBeenCalledTimes(2);
  expect(stopStepSensor.mock.calls).toEqual([[0]]);
  expect(getScreenText()).toContain('00:00:01 | Time | 100 | Kcal | Pause');
  // The unit changes during the workout, and the next values already use it: 2 km are 1.24 miles,
  // and 20 km/h are 12.43 mph.
  jest.replaceProperty(DataCache.getInstance().unitProps, 'lengthUnitType', LengthUnit.IN_MI);
  emitWatchEvent({ sportLinkData: 'data', heartValue: '5b', calorie: '0064', sportValue: rideValues });
  expect(getScreenText()).toContain('91 | 1.24 | Mi | 12.43 | Speed (mi/hr)');
  expect(spokenTexts).toEqual([]);
});

it("shows the distance that an iPhone's step counter reports", async () => {
  await openRun('ios', false, { selectSport: { title: 'Mountain hike', key: '04' }, topSelectIndex: 2 });
  await advanceTime(10 * SECOND_MS);
  act(() => appEvents.emit('PhoneEvent', { type: 'sport_step', steps: 100, distance: 50 }));
  // An event without steps and distance must not reset the values to zero.
  act(() => appEvents.emit('PhoneEvent', { type: 'sport_step' }));
  // 50 metres in ten seconds are five metres per second, or 18 km/h.
  expect(getScreenText()).toContain('0.05 | Km | 18.00 | Speed');
});

it('ignores invalid positions and shows a weak signal', async () => {
  const sendToWatch = jest.spyOn(Iot.devicesManager, 'startSendGpsToDevice').mockResolvedValue(undefined);
  await openRun();
  await runFor(10);
  const emitLocation = (location: string) =>
    act(() => appEvents.emit('LocationEvent', { location, sportTimes: 1, steps: 30 }));
  expect(findElement('Gps 2/3')).toBeTruthy();
  emitLocation('{"mLatitude":0,"mLongitude":0,"mAccuracy":0}');
  expect(findElement('Gps 1/3')).toBeTruthy();
  // Broken JSON, no object, and a latitude that isn't a number. None of them may throw, and the
  // signal counts as lost.
  for (const location of ['{"mLatitude":', 'null', '{"mLatitude":"x","mLongitude":1,"mAccuracy":5}']) {
    emitLocation(location);
  }
  expect(findElement('Gps 0/3')).toBeTruthy();
  // The place is right, but with more than 200 metres of inaccuracy it isn't used either.
  emitLocation(
    JSON.stringify({ mLatitude: 51 + northMetres / METRES_PER_DEGREE, mLongitude: 1, mAccuracy: 200.1 }),
  );
  expect(findElement('Gps 0/3')).toBeTruthy();
  expect(getScreenText()).toContain('0.03 | Km');
  // One for each position of runFor. None of the bad ones has reached the watch.
  expect(sendToWatch).toHaveBeenCalledTimes(10);
  await press('Outdoor run');
  expect(getScreenText()).toMatch(/^0\.03 \| km/);
});

it('does not show or use the position 0/0 of an iPhone that is still searching', async () => {
  const sendToWatch = jest.spyOn(Iot.devicesManager, 'startSendGpsToDevice').mockResolvedValue(undefined);
  const unknownLocation = { mLatitude: 0, mLongitude: 0, timeStamp: 0, gpsLevel: 1, speed: 3 };
  const getLocation = jest.mocked(Iot.appManager.getCurrentLocation);
  getLocation.mockResolvedValue(JSON.stringify(unknownLocation));
  await openRun('ios');
  await advanceTime(10 * SECOND_MS);
  expect(mockMapProps).toBeUndefined();
  expect(sendToWatch).not.toHaveBeenCalled();
  // The longitude is still 0, which is a real place together with another latitude. Only 0/0 means
  // that the position is unknown.
  getLocation.mockResolvedValue(JSON.stringify({ ...unknownLocation, mLatitude: 51 }));
  await advanceTime(3 * SECOND_MS);
  expect(mockMapProps?.center).toMatchObject({ latitude: 51, longitude: 0 });
  expect(sendToWatch).toHaveBeenCalled();
});

// The values lie on both sides of the limit: 200 metres are still accurate on Android, and level 1
// on iOS.
it.each([
  ['android', { mAccuracy: 200.1 }, { mAccuracy: 200 }],
  ['ios', { gpsLevel: 0 }, { gpsLevel: 1 }],
] as const)(
  'shows the first inaccurate position on the map, but not as a part of the route (%s)',
  async (os, inaccurate, accurate) => {
    await openRun(os);
    const reportPosition = async (mLatitude: number, quality: object) => {
      const location = JSON.stringify({ mLatitude, mLongitude: 1, speed: 3, ...quality });
      // Offers the position both ways, as an answer and as an event, so the same steps work for
      // both systems.
      jest.mocked(Iot.appManager.getCurrentLocation).mockResolvedValue(location);
      act(() => appEvents.emit('LocationEvent', { location, sportTimes: 1 }));
      await advanceTime(2 * SECOND_MS);
      const { markers = [], route = [] } = mockMapProps ?? {};
      return [markers[0]?.position.latitude, route[0]?.latitude];
    };
    expect(await reportPosition(51, inaccurate)).toEqual([51, undefined]);
    // Later inaccurate positions don't move the marker. The first accurate one replaces it and
    // starts the route.
    expect(await reportPosition(52, inaccurate)).toEqual([51, undefined]);
    expect(await reportPosition(53, accurate)).toEqual([53, 53]);
  },
);

it('centers the map on the user each time it is opened, and does not move it afterwards', async () => {
  const moveTo = (mLatitude: number) => {
    const location = JSON.stringify({ mLatitude, mLongitude: 1, timeStamp: 0, mAccuracy: 6 });
    act(() => appEvents.emit('LocationEvent', { location, sportTimes: 1, steps: 0 }));
  };
  const openMap = () => press('Outdoor run');
  const closeMap = () => press('Gps');
  await openRun();
  await advanceTime(SECOND_MS);
  const wrongStart = 52;
  moveTo(wrongStart);
  expect(mockMapProps?.followedPosition).toMatchObject({ latitude: wrongStart });
  // More than 111 km from the start at once, so CorrectedRoute drops the wrong start. The map has
  // to follow to the new one.
  moveTo(50.999);
  await advanceTime(10 * SECOND_MS);
  // 111 metres in ten seconds are within the 15 metres per second allowed at the start. It's no
  // jump, so the start stays and the map doesn't move.
  moveTo(51);
  expect(mockMapProps?.followedPosition).toMatchObject({ latitude: 50.999 });
  moveTo(51.01);
  await openMap();
  const firstPosition = mockMapProps?.followedPosition;
  expect(firstPosition).toMatchObject({ latitude: 51.01, longitude: 1 });
  moveTo(51.02);
  // Compares the object itself, because a new one would move the map away from where the user has
  // dragged it.
  expect(mockMapProps?.followedPosition).toBe(firstPosition);
  const position = { latitude: 51.02 };
  expect(mockMapProps).toMatchObject({
    markers: [{ type: 'start' }, { type: 'position', position }],
    isMovable: true,
    isCovered: false,
  });
  expect(mockMapProps?.route?.at(-1)).toMatchObject(position);
  await closeMap();
  await openMap();
  const secondPosition = mockMapProps?.followedPosition;
  expect(secondPosition).toMatchObject({ latitude: 51.02, longitude: 1 });
  await closeMap();
  await openMap();
  // The map only moves if it gets a new object.
  expect(mockMapProps?.followedPosition).toEqual(secondPosition);
  expect(mockMapProps?.followedPosition).not.toBe(secondPosition);
});

it('does not count, announce or save a wrong place at the end of a run', async () => {
  const { model } = await startRun();
  await runFor(100);
  const metresBeforeJump = northMetres;
  northMetres += 100_000;
  await runFor(1);
  // The wrong place is already in the list, as it could still turn out to be right.
  expect(model.state.motionPointList).toHaveLength(101);
  // The phone moves only 27 metres there, less than the 50 that would confirm the place.
  await runFor(9);
  await pauseAndEnd(model);
  // The time at the wrong place counts with the distance of its steps, which is less than 30
  // metres.
  expect(parseRecord(emittedRecords[0]).metres).toBeLessThan(metresBeforeJump + 30);
  expect(spokenTexts.filter((text) => text.includes('km'))).toEqual([]);
  const track = parsePhoneTrack(String(jest.mocked(FileStore.write).mock.lastCall?.[1]));
  // The stored track ends before the wrong place, unlike the list above with its 101 points.
  expect(track).toHaveLength(100);
});

it('closes the screen if the user of an iPhone does not allow access to the location', async () => {
  // An empty answer means that no permission was granted.
  jest.mocked(systemServices.requestPermissions).mockResolvedValue({});
  const navigation = await openRun('ios');
  expect(getScreenText()).toMatch(/QIV Watch needs to have "always" access to your location/);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
});
