import AsyncStorage from '@react-native-async-storage/async-storage';
import { createTestNavigation } from '../../app/navigation/testing';
import { LOGIN } from '../../device/testing';
import { Iot } from '../../platform/native/Iot';
import type { PhonePermission } from '../../platform/native/SystemServices';
import { type Phone, phone } from '../../platform/phone';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFO } from '../../platform/storageKeys';
import { systemServices } from '../../platform/systemServices';
import { keepPhoneWorkout, type SportPhoneRecord } from '../phoneWorkouts';
import { SetTargetType } from '../SetTargetType';
import { ExerciseTargetSet } from '../target/ExerciseTargetSet';
import { uploadPhoneWorkout } from '../uploadPhoneWorkouts';
import { saveVoiceSwitch } from '../voice/voiceSwitch';
import { ExerciseMainScreen } from './ExerciseMainScreen';

jest.mock('../../app/navigation/refreshSession', () => ({ refreshSession: () => {} }));

const mockUpload = jest.fn((_params: object, _form: FormData, ok: (reply: { code: number }) => void) =>
  ok({ code: 5001 }),
);

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onAddUserMotionTrajectory = mockUpload;
  },
}));

const IN_USE: readonly PhonePermission[] = ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'];

const settle = () => jest.advanceTimersByTimeAsync(1500);

/** The tab in front, on a phone whose user has granted these. */
async function openTab(kind: Phone['kind'], version: number, granted: readonly PhonePermission[]) {
  jest.replaceProperty(phone, 'kind', kind);
  jest.replaceProperty(phone, 'version', version);
  const asked = jest
    .spyOn(systemServices, 'requestPermissions')
    .mockImplementation(async (names) =>
      Object.fromEntries(names.map((name) => [name, granted.includes(name) ? 'granted' : 'denied'])),
    );
  const navigation = createTestNavigation({});
  const tab = new ExerciseMainScreen(navigation, 'en');
  tab.onMount();
  navigation.emit('didFocus');
  await settle();
  return { tab, navigation, asked };
}

beforeEach(async () => {
  jest.useFakeTimers();
  await AsyncStorage.clear();
  await recordStore.save(USER_INFO, LOGIN);
  jest.spyOn(Iot.devicesManager, 'isGpsEnabled').mockResolvedValue(true);
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

it.each<[string, Phone['kind'], number, PhonePermission[], string | undefined]>([
  ['Android 13', 'android', 33, [...IN_USE, 'ACTIVITY_RECOGNITION', 'ACCESS_BACKGROUND_LOCATION'], undefined],
  ['Android 13 without the background', 'android', 33, [...IN_USE, 'ACTIVITY_RECOGNITION'], 'not allowed'],
  [
    'Android 12 without storage',
    'android',
    31,
    [...IN_USE, 'ACTIVITY_RECOGNITION', 'ACCESS_BACKGROUND_LOCATION'],
    'not allowed',
  ],
  ['iOS', 'ios', 17, ['LOCATION_WHEN_IN_USE', 'LOCATION_ALWAYS'], undefined],
  ['iOS without the background', 'ios', 17, ['LOCATION_WHEN_IN_USE'], 'not always allowed'],
])(
  'starts a workout on %s only where it can be recorded in a pocket',
  async (_, kind, version, granted, obstacle) => {
    const { tab, navigation, asked } = await openTab(kind, version, granted);
    asked.mockClear();
    await tab.start();
    expect(tab.state.obstacle).toBe(obstacle);
    expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(
      obstacle ? [] : ['exerciseDuration'],
    );
    // Phones refuse the background to those who don't have the position in use yet.
    const [first = [], second = []] = asked.mock.calls.map(([names]) => names);
    expect([first, second].map((names) => names.some((name) => /BACKGROUND|ALWAYS/.test(name)))).toEqual([
      false,
      true,
    ]);
  },
);

it('asks for the same at the start from the goal page, and for positioning that is switched off', async () => {
  const { tab, navigation, asked } = await openTab('android', 33, IN_USE);
  tab.openTarget();
  const page = createTestNavigation(navigation.navigate.mock.lastCall?.[1] as never);
  const target = new ExerciseTargetSet(page);
  target.onMount();
  await settle();
  void target.start();
  await settle();
  expect(target.state.obstacle).toBe('not allowed');

  asked.mockImplementation(async (names) => Object.fromEntries(names.map((name) => [name, 'granted'])));
  jest.mocked(Iot.devicesManager.isGpsEnabled).mockResolvedValue(false);
  void target.start();
  await settle();
  expect(target.state.obstacle).toBe('positioning off');
  expect(page.replace).not.toHaveBeenCalled();

  jest.mocked(Iot.devicesManager.isGpsEnabled).mockResolvedValue(true);
  void target.start();
  await settle();
  expect(page.replace).toHaveBeenCalledTimes(1);
});

it('hands the stored target and the wish for a voice on to the workout', async () => {
  await saveVoiceSwitch(LOGIN.userVO.userId, true);
  const { tab, navigation } = await openTab('ios', 17, ['LOCATION_WHEN_IN_USE', 'LOCATION_ALWAYS']);
  expect(tab.state.target.topSelectType).toBe(SetTargetType.noTarget);
  tab.chooseSport(4);
  tab.openTarget();
  const [, choice] = navigation.navigate.mock.lastCall ?? [];
  expect(choice).toMatchObject({ selectSport: { title: 'Hiking', key: '26' }, topSelectIndex: 4 });

  const page = createTestNavigation(choice as never);
  const target = new ExerciseTargetSet(page);
  target.onMount();
  await settle();
  target.chooseKind(SetTargetType.distanceTarget);
  target.chooseValue('21.0');
  target.chooseKind(SetTargetType.caloryTarget);
  target.chooseValue('900');
  void target.start();
  void target.start();
  // The wheel was still turning.
  await jest.advanceTimersByTimeAsync(900);
  target.chooseValue('1,200');
  await settle();
  expect(page.replace.mock.calls).toEqual([
    [
      'exerciseDuration',
      expect.objectContaining({ caloryValue: '1,200', distanceValue: '21.0', voiceBroadcast: true }),
    ],
  ]);

  navigation.emit('didFocus');
  await settle();
  expect(tab.state.target).toMatchObject({ topSelectType: SetTargetType.caloryTarget, caloryValue: '1,200' });
});

it('names a workout that waits until the cloud has it, whoever has sent it', async () => {
  const workout: SportPhoneRecord = {
    id: '1',
    userId: String(LOGIN.userVO.userId),
    sportType: 'hiking',
    functionData: '00',
    path: '',
    fileName: '',
    deviceId: '',
  };
  await keepPhoneWorkout(workout);
  const { tab } = await openTab('android', 33, IN_USE);
  expect(tab.state.waiting).toEqual(['hiking']);
  mockUpload.mockImplementation((_params, _form, ok) => ok({ code: 2000 }));
  await uploadPhoneWorkout(workout);
  await settle();
  expect(tab.state.waiting).toEqual([]);
});
