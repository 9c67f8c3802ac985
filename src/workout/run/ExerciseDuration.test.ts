import AsyncStorage from '@react-native-async-storage/async-storage';
import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { onToast } from '../../app/widgets/testing';
import * as toast from '../../app/widgets/toast';
import type { OnFailure } from '../../cloud/access/requestHelpers';
import { endSession } from '../../cloud/endSession';
import { CloudFailure } from '../../cloud/http';
import { startUserSession } from '../../cloud/UserSession';
import { ConnectDevicePresence, ConnectState } from '../../device/ConnectDevicePresence';
import { LOGIN, OTHER_WATCH, WATCH } from '../../device/testing';
import type { SportLinkDataEvent } from '../../platform/eventPayloads';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { type Phone, phone } from '../../platform/phone';
import { speech } from '../../platform/speech';
import { recordStore } from '../../platform/storage/RecordStore';
import { systemServices } from '../../platform/systemServices';
import { dropPhoneWorkout, SPORT_PHONE, type SportPhoneRecord, waitingPhoneWorkouts } from '../phoneWorkouts';
import { SetTargetType } from '../SetTargetType';
import { uploadWaitingWorkouts } from '../uploadPhoneWorkouts';
import { ExerciseDuration } from './ExerciseDuration';

type Answer = (reply: { code: number; message?: string; data?: object }) => void;

const mockUpload = jest.fn<void, [{ sportType: string }, FormData, Answer, OnFailure]>();

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onAddUserMotionTrajectory = mockUpload;
    _onQueryUserInfoData = (_: object, ok: Answer) => ok({ code: 2000, data: { gender: 0 } });
  },
}));

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const METRES_A_DEGREE = 111_195;

let linkage: jest.SpyInstance<Promise<string>, [sport: string, state: string, mac: string]>;
let said: string[];
let shown: string[];
const subscriptions: { remove(): void }[] = [];

const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const toldWatch = () => linkage.mock.calls.map(([, state]) => state);
const fromWatch = (event: SportLinkDataEvent) => appEvents.emit('SportLinkDataEvent', event);

const connection = (mac: string, deviceState: ConnectState) =>
  appEvents.emit('ConnectPresenceEvent', { category: 'deviceConnectState', event: { mac, deviceState } });

/** A run that has just begun. */
async function startRun(kind: Phone['kind'] = 'android', joins = false, answersAfter = 0) {
  jest.replaceProperty(phone, 'kind', kind);
  linkage.mockImplementation(async () => {
    if (answersAfter > 0) await new Promise((resolve) => setTimeout(resolve, answersAfter));
    return joins ? { android: '0282', ios: '82' }[kind] : '0281';
  });
  const navigation = createTestNavigation({
    selectSport: { title: 'Outdoor run', key: '02' },
    topSelectIndex: 1,
    sceneSelectType: 0,
    isIndoor: 'outdoor' as const,
    loginInfo: LOGIN,
    findVoice: true,
    voiceBroadcast: true,
    topSelectType: SetTargetType.noTarget,
    distanceValue: '',
    timValue: '',
    caloryValue: '',
  });
  const model = new ExerciseDuration(navigation);
  model.onMount();
  await wait(3 * SECOND);
  expect(model.state.course.phase).toBe('running');
  return { model, navigation };
}

let north = 0;
let steps = 0;

/** The phone moves north at three metres a second, and tells so every second. */
async function move(seconds: number): Promise<void> {
  for (let second = 0; second < seconds; second++) {
    await wait(SECOND);
    north += 3;
    steps += 3;
    const location = { mLatitude: 51 + north / METRES_A_DEGREE, mLongitude: 1, timeStamp: 0, mAccuracy: 6 };
    appEvents.emit('LocationEvent', { location: JSON.stringify(location), sportTimes: 1, steps });
  }
}

async function pauseAndHold(model: ExerciseDuration): Promise<void> {
  model.pauseOrResume();
  await wait(1100);
  void model.pressEnd();
  await wait(2 * SECOND);
}

/** Seconds, metres and heart rate of a record. */
function figures(record = '') {
  const number = (start: number, end: number) =>
    Buffer.from(record.slice(start, end), 'hex').readUIntLE(0, (end - start) / 2);
  return { seconds: number(8, 12), metres: number(28, 36), heart: number(14, 16) };
}

beforeEach(async () => {
  jest.useFakeTimers();
  await AsyncStorage.clear();
  TouchFilter.timeMap.clear();
  startUserSession();
  north = 0;
  steps = 0;
  said = [];
  shown = [];
  mockUpload.mockReset().mockImplementation((_params, _form, ok) => ok({ code: 2000 }));
  jest
    .spyOn(systemServices, 'requestPermissions')
    .mockImplementation(async (names) => Object.fromEntries(names.map((name) => [name, 'granted'])));
  jest.spyOn(speech, 'speak').mockImplementation((text) => void said.push(text));
  jest.spyOn(FileStore, 'write').mockResolvedValue(undefined);
  jest.spyOn(FileStore, 'remove').mockResolvedValue(undefined);
  jest.spyOn(FileStore, 'formPart').mockImplementation(async (_path, name) => new File([], name));
  // The tests move the phone themselves.
  jest.spyOn(Iot.appManager, 'startOrStop').mockResolvedValue(undefined);
  jest.spyOn(Iot.appManager, 'openStepSensor').mockResolvedValue(undefined);
  jest.spyOn(Iot.appManager, 'getCurrentLocation').mockResolvedValue(null);
  linkage = jest.spyOn(Iot.devicesManager, 'checkSportLinkage');
  ConnectDevicePresence.getInstance().currentMac = WATCH.mac;
  subscriptions.push(
    appEvents.addListener('DeviceBaseEvent', ({ category, value }) => {
      if (category === '87') shown.push(...JSON.parse(value ?? '[]'));
    }),
  );
});

afterEach(async () => {
  await Promise.all((await waitingPhoneWorkouts()).map(dropPhoneWorkout));
  for (const subscription of subscriptions.splice(0)) subscription.remove();
  jest.restoreAllMocks();
  jest.useRealTimers();
});

it('keeps a run without its pause, shows it at home, and brings it to the cloud once', async () => {
  const { model, navigation } = await startRun();
  await move(120);
  model.pauseOrResume();
  await wait(10 * MINUTE);
  expect(model.state.sportTimes).toBe(120);
  model.pauseOrResume();
  await move(240);
  await pauseAndHold(model);
  // The first position comes after a second, whose steps tell of its way.
  expect(figures(shown[0])).toEqual({ seconds: 360, metres: 3 * 359 + 1, heart: 0 });
  expect(mockUpload.mock.calls.map(([params, form]) => [params.sportType, form.get('functionData')])).toEqual(
    [['outdoor_running', shown[0]]],
  );
  expect(await waitingPhoneWorkouts()).toEqual([]);
  expect(navigation.pop).not.toHaveBeenCalled();
  await wait(600);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
  expect(said).toEqual([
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

it('takes the figures of a watch that has joined, and is driven by its buttons', async () => {
  const { model } = await startRun('android', true);
  await move(2);
  const figuresOfWatch = { heartValue: '5a', calorie: '0064', sportValue: '000003e8000007d000000168' };
  fromWatch({ sportLinkData: 'data', ...figuresOfWatch });
  fromWatch({ sportLinkData: 'data', ...figuresOfWatch, heartValue: '5d' });
  fromWatch({ sportLinkData: 'data', ...figuresOfWatch, sportValue: 'no figures at all, nowhere' });
  const expected = { heartValue: 93, calory: 100, totalSteps: 1000, distanceKm: 2, speed: "06'00''" };
  expect(model.state).toMatchObject(expected);
  for (let minute = 0; minute < 6; minute++) {
    await move(10);
    fromWatch({ sportLinkData: 'data', ...figuresOfWatch, heartValue: '5d' });
    expect(model.state).toMatchObject(expected);
  }

  for (const sportStatus of ['pause', 'pause', 'resume', 'end', 'resume', 'end']) {
    fromWatch({ sportLinkData: 'status', sportStatus });
  }
  await wait(SECOND);
  expect(toldWatch()).toEqual(['02', '03', '04', '05']);
  expect(shown.map(figures)).toEqual([{ seconds: 62, metres: 2000, heart: 93 }]);
  expect(mockUpload).toHaveBeenCalledTimes(1);
});

/** The watch has measured so many metres, in 1000 steps. */
const tell = (metres: number) => {
  const sportValue = `000003e8${metres.toString(16).padStart(8, '0')}00000168`;
  fromWatch({ sportLinkData: 'data', heartValue: '5a', calorie: '64', sportValue });
};

interface Silence {
  /** Metres that the watch tells before and after it. */
  told: [before: number, after: number];
  /** What is shown at its end, and then. */
  shown: [silent: string, heard: string];
  /** Metres for which the phone has had no position just before. */
  lost?: number;
}

const silences: [story: string, Silence][] = [
  [
    'has counted on',
    { told: [60, 148], shown: ['0.15 km, 1090 steps, 103 kcal', '0.15 km, 1000 steps, 100 kcal'] },
  ],
  [
    'has missed a part',
    { told: [60, 60], shown: ['0.15 km, 1090 steps, 103 kcal', '0.15 km, 1090 steps, 103 kcal'] },
  ],
  [
    'had missed most of the way',
    { told: [25, 25], shown: ['0.15 km, 150 steps, 5 kcal', '0.15 km, 150 steps, 5 kcal'] },
  ],
  [
    'was far ahead',
    { told: [2000, 2080], shown: ['2.09 km, 1090 steps, 105 kcal', '2.08 km, 1000 steps, 100 kcal'] },
  ],
  [
    'was far ahead of a phone without a position',
    {
      told: [960, 1050],
      shown: ['1.05 km, 1087 steps, 109 kcal', '1.05 km, 1000 steps, 100 kcal'],
      lost: 900,
    },
  ],
];

it.each(silences)('measures on while the watch is silent, which %s', async (_, { told, shown, lost = 0 }) => {
  const { model } = await startRun('android', true);
  const figuresShown = () => {
    const { distanceKm, totalSteps, calory } = model.state;
    return `${distanceKm.toFixed(2)} km, ${totalSteps} steps, ${calory} kcal`;
  };
  await move(20);
  tell(told[0]);
  north += lost;
  // In a pause it has nothing to tell.
  model.pauseOrResume();
  await wait(MINUTE);
  model.pauseOrResume();
  await move(9);
  expect(model.state).toMatchObject({ distanceKm: told[0] / 1000, totalSteps: 1000, heartValue: 90 });
  await move(21);
  expect([figuresShown(), model.state.heartValue]).toEqual([shown[0], 0]);
  tell(told[1]);
  expect([figuresShown(), model.state.heartValue]).toEqual([shown[1], 90]);
  await wait(SECOND);
  const kilometres = said.filter((text) => text.includes('km'));
  expect(kilometres).toEqual([...new Set(kilometres)]);
  model.onUnmount();
});

describe('after a sleep of the app', () => {
  /** The phone has had no position for so many metres before. */
  async function startAndSleep(lost = 0) {
    const { model } = await startRun('android', true);
    for (const seconds of [9, 9, 9]) {
      await move(seconds);
      tell(100 + lost);
    }
    await wait(MINUTE);
    north += lost + 180;
    return model;
  }

  it.each([0, 900])('shows the way of the phone until the watch tells its own (%i m lost)', async (lost) => {
    const model = await startAndSleep(lost);
    await move(1);
    expect(model.state.distanceKm).toBeCloseTo((28 * 3 + 180 + lost) / 1000);
    tell(100);
    expect(model.state).toMatchObject({ distanceKm: 0.1, totalSteps: 1000, calory: 100 });
    model.onUnmount();
  });

  it.each([
    [280, 0.343],
    [100, 0.324],
  ])('shows the %i m of a watch that is heard first, and counts no way twice', async (metres, laterKm) => {
    const model = await startAndSleep();
    tell(metres);
    await move(1);
    expect(model.state.distanceKm).toBe(metres / 1000);
    await move(20);
    expect(model.state.distanceKm).toBeCloseTo(laterKm);
    model.onUnmount();
  });

  it('forgets the heart rate of a watch that leaves the workout', async () => {
    const model = await startAndSleep();
    await move(1);
    linkage.mockResolvedValue('');
    model.pauseOrResume();
    await wait(1100);
    model.pauseOrResume();
    await move(12);
    expect(model.state).toMatchObject({ isSportLink: false, heartValue: 0 });
    model.onUnmount();
  });
});

it('waits five minutes for the watch that has joined, and for no other', async () => {
  const { model } = await startRun('ios', true);
  fromWatch({
    sportLinkData: 'data',
    heartValue: '5a',
    calorie: '01',
    sportValue: '000003e8000007d000000168',
  });
  connection(OTHER_WATCH.mac, ConnectState.disConnect);
  await wait(6 * MINUTE);
  connection(WATCH.mac, ConnectState.disConnect);
  connection(OTHER_WATCH.mac, ConnectState.connected);
  await wait(4 * MINUTE);
  connection(WATCH.mac, ConnectState.connected);
  await wait(6 * MINUTE);
  expect(model.state.course.phase).toBe('running');
  connection(WATCH.mac, ConnectState.disConnect);
  await wait(5 * MINUTE);
  expect(model.state.course.phase).toBe('finishing');
});

it.each<[string, () => void]>([
  ['the cloud refuses it', () => mockUpload.mockImplementation((_params, _form, ok) => ok({ code: 5001 }))],
  [
    'there is no network',
    () =>
      mockUpload.mockImplementation((_params, _form, _ok, err) =>
        err(new CloudFailure({ code: 0, message: '' })),
      ),
  ],
  [
    'its track cannot be written either',
    () => {
      jest.mocked(FileStore.write).mockRejectedValue(new Error('full'));
      mockUpload.mockImplementation((_params, _form, _ok, err) =>
        err(new CloudFailure({ code: 0, message: '' })),
      );
    },
  ],
])('keeps the workout and leaves when %s', async (_, breakIt) => {
  breakIt();
  const { model, navigation } = await startRun();
  await move(70);
  await pauseAndHold(model);
  expect((await waitingPhoneWorkouts()).map(({ functionData }) => functionData)).toEqual(shown);
  expect(shown).toHaveLength(1);
  await wait(600);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
});

it.each<[string, Parameters<Answer>[0], boolean, string[]]>([
  ['succeeds', { code: 2000 }, false, ['Sports upload successful']],
  ['fails', { code: 5001, message: 'No' }, false, ['Not uploaded yet: No']],
  ['succeeds for a user who has left', { code: 2000 }, true, []],
  ['fails for a user who has left', { code: 5001, message: 'No' }, true, []],
])('waits 15 s on its page for an upload, which then %s', async (_, reply, hasLeft, expected) => {
  const told: string[] = [];
  onToast((text) => told.push(text));
  jest.spyOn(toast, 'toastLong').mockImplementation((text) => void told.push(text));
  let answer: Answer = () => {};
  mockUpload.mockImplementation((_params, _form, ok) => (answer = ok));
  const { model, navigation } = await startRun();
  await move(70);
  await pauseAndHold(model);
  await wait(14 * SECOND);
  expect(navigation.pop).not.toHaveBeenCalled();
  await wait(2 * SECOND);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
  model.onUnmount();
  // The tab behind the page brings to the cloud what waits.
  const tab = uploadWaitingWorkouts(String(LOGIN.userVO.userId));
  await wait(MINUTE);
  if (hasLeft) startUserSession();
  answer(reply);
  await tab;
  expect([told, mockUpload.mock.calls.length, shown.length]).toEqual([expected, 1, 1]);
  expect(await waitingPhoneWorkouts()).toHaveLength(reply.code === 2000 ? 0 : 1);
});

it('says what has failed when an upload fails just as the screen closes', async () => {
  const showMessage = jest.spyOn(toast, 'toastLong').mockReturnValue(undefined);
  let respond: Answer = () => {};
  mockUpload.mockImplementation((_params, _form, onSuccess) => (respond = onSuccess));
  const { model, navigation } = await startRun();
  await move(70);
  await pauseAndHold(model);
  await wait(15 * SECOND);
  expect(navigation.pop).not.toHaveBeenCalled();
  respond({ code: 5001, message: 'No' });
  await wait(SECOND);
  expect(showMessage.mock.calls).toEqual([['Not uploaded yet: No']]);
});

const STORAGE_IS_FULL = 'Your phone is full. Please make room on it.';

it.each<[string, Parameters<Answer>[0] | undefined, string[]]>([
  ['succeeds', { code: 2000 }, [STORAGE_IS_FULL, 'Sports upload successful']],
  ['fails', { code: 5001, message: 'No' }, [STORAGE_IS_FULL, 'No']],
  ['never ends', undefined, [STORAGE_IS_FULL]],
])(
  'stays open while a workout that could not be stored is uploaded (the upload %s)',
  async (_, response, expected) => {
    const messages: string[] = [];
    onToast((text) => messages.push(text));
    jest.spyOn(toast, 'toastLong').mockImplementation((text) => void messages.push(text));
    jest.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('full'));
    let respond: Answer = () => {};
    mockUpload.mockImplementation((_params, _form, onSuccess) => (respond = onSuccess));
    const { model, navigation } = await startRun();
    await move(70);
    await pauseAndHold(model);
    await wait(4 * MINUTE);
    expect(navigation.pop).not.toHaveBeenCalled();
    if (response) respond(response);
    else await wait(2 * MINUTE);
    await wait(SECOND);
    expect(navigation.pop).toHaveBeenCalledTimes(1);
    expect(messages).toEqual(expected);
  },
);

it('keeps a workout whose session ends under it, for the next session', async () => {
  const { model } = await startRun();
  await move(70);
  model.onUnmount();
  await wait(0);
  expect((await waitingPhoneWorkouts()).map(({ functionData }) => figures(functionData).seconds)).toEqual([
    70,
  ]);
  expect(mockUpload).not.toHaveBeenCalled();
});

it('lets the watch out of the workout before the session lets go of it, and says so aloud', async () => {
  const letGo = jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
  const { model } = await startRun('android', true);
  await move(70);
  linkage.mockImplementation(async () => {
    expect(letGo).not.toHaveBeenCalled();
    return '0200';
  });
  endSession();
  await wait(0);
  model.onUnmount();
  expect([toldWatch(), letGo.mock.calls.length]).toEqual([['02', '05'], 1]);
  expect(said.at(-1)).toBe('The workout has ended');
});

it('tells a watch that joins during a pause of it', async () => {
  const { model } = await startRun('ios', true, 5 * SECOND);
  model.pauseOrResume();
  await wait(4 * SECOND);
  expect(toldWatch()).toEqual(['02']);
  await wait(SECOND);
  expect(toldWatch()).toEqual(['02', '03']);
});

it('keeps a draft of the run under way, which nobody takes for a finished one', async () => {
  const { model } = await startRun();
  await move(100);
  const kept = () => recordStore.keysFrom(SPORT_PHONE);
  const [key = ''] = await kept();
  const { functionData } = await recordStore.load<SportPhoneRecord>(key);
  expect(figures(functionData)).toEqual({ seconds: 90, metres: 3 * 88 + 1, heart: 0 });
  expect(await waitingPhoneWorkouts()).toEqual([]);
  await pauseAndHold(model);
  expect(await kept()).toEqual([]);
});

it('leaves no trace of a workout that the user gives up for being too short', async () => {
  const { model, navigation } = await startRun();
  await move(30);
  await pauseAndHold(model);
  expect(model.state.course.showStopTip).toBe(true);
  model.giveUp();
  await wait(600);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
  expect([shown, await waitingPhoneWorkouts()]).toEqual([[], []]);
});

it('drops positions that make no sense, and shows how weak the signal is', async () => {
  const { model } = await startRun();
  await move(30);
  const { distanceKm } = model.state;
  const tell = (location: string) => appEvents.emit('LocationEvent', { location, sportTimes: 1, steps: 90 });
  tell('{"mLatitude":0,"mLongitude":0,"mAccuracy":0}');
  expect(model.state).toMatchObject({ distanceKm, gpsSignal: 1 });
  for (const location of ['{"mLatitude":', 'null', '{"mLatitude":"x","mLongitude":1,"mAccuracy":5}']) {
    tell(location);
  }
  expect(model.state).toMatchObject({ distanceKm, gpsSignal: -1 });
  tell(JSON.stringify({ mLatitude: 51 + north / METRES_A_DEGREE, mLongitude: 1, mAccuracy: 200.1 }));
  expect(model.state.gpsSignal).toBe(-1);
});

it('says why it leaves when an iPhone keeps its position to itself', async () => {
  jest.replaceProperty(phone, 'kind', 'ios');
  jest.mocked(systemServices.requestPermissions).mockResolvedValue({});
  const navigation = createTestNavigation({ topSelectIndex: 0, loginInfo: LOGIN } as never);
  new ExerciseDuration(navigation).onMount();
  await wait(0);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
});
