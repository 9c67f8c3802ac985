import AsyncStorage from '@react-native-async-storage/async-storage';
import { createTestNavigation } from '../../app/navigation/testing';
import { LOGIN_INFO } from '../../device/testing';
import { backgroundClock, type Clock } from '../../platform/clock';
import { Iot } from '../../platform/native/Iot';
import type { PhonePermission } from '../../platform/native/SystemServices';
import { type Phone, phone } from '../../platform/phone';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFO } from '../../platform/storageKeys';
import { systemServices } from '../../platform/systemServices';
import { setAppState } from '../../platform/testing';
import { SetTargetType } from '../SetTargetType';
import { ExerciseTargetSet } from '../target/ExerciseTargetSet';
import { saveVoiceSetting } from '../voice/voiceSetting';
import { ExerciseMainScreen } from './ExerciseMainScreen';

jest.mock('../../app/navigation/refreshSession', () => ({ refreshSession: () => {} }));

jest.mock('../../cloud/VmWatchFetchAccess');
jest.mock('../../platform/clock');

const LOCATION_PERMISSIONS: readonly PhonePermission[] = ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'];

const waitForUpdates = () => jest.advanceTimersByTimeAsync(1500);

/** Opens the tab on a phone whose user has granted these permissions. */
async function openTab(
  os: Phone['os'],
  version: number,
  grantedPermissions: readonly PhonePermission[],
  clock?: Clock,
) {
  jest.replaceProperty(phone, 'os', os);
  jest.replaceProperty(phone, 'osVersion', version);
  const requestPermissions = jest
    .spyOn(systemServices, 'requestPermissions')
    .mockImplementation(async (names) =>
      Object.fromEntries(
        names.map((name) => [name, grantedPermissions.includes(name) ? 'granted' : 'denied']),
      ),
    );
  const navigation = createTestNavigation({});
  const tab = new ExerciseMainScreen(navigation, 'en', clock);
  tab.onMount();
  navigation.emit('didFocus');
  await waitForUpdates();
  return { tab, navigation, requestPermissions };
}

beforeEach(async () => {
  jest.useFakeTimers();
  await AsyncStorage.clear();
  await recordStore.save(USER_INFO, LOGIN_INFO);
  jest.spyOn(Iot.devicesManager, 'isGpsEnabled').mockResolvedValue(true);
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

it.each<[string, Phone['os'], number, PhonePermission[], string | undefined]>([
  [
    'Android 13',
    'android',
    33,
    [...LOCATION_PERMISSIONS, 'ACTIVITY_RECOGNITION', 'ACCESS_BACKGROUND_LOCATION'],
    undefined,
  ],
  [
    'Android 13 without background location',
    'android',
    33,
    [...LOCATION_PERMISSIONS, 'ACTIVITY_RECOGNITION'],
    'missing permissions',
  ],
  [
    'Android 12 without storage access',
    'android',
    31,
    [...LOCATION_PERMISSIONS, 'ACTIVITY_RECOGNITION', 'ACCESS_BACKGROUND_LOCATION'],
    'missing permissions',
  ],
  ['iOS', 'ios', 17, ['LOCATION_WHEN_IN_USE', 'LOCATION_ALWAYS'], undefined],
  ['iOS without background location', 'ios', 17, ['LOCATION_WHEN_IN_USE'], 'location not always allowed'],
])(
  'starts a workout on %s only if the app may record it in the background',
  async (_, os, version, grantedPermissions, expectedBlocker) => {
    const { tab, navigation, requestPermissions } = await openTab(os, version, grantedPermissions);
    requestPermissions.mockClear();
    await tab.startWorkout();
    expect(tab.state.blocker).toBe(expectedBlocker);
    expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(
      expectedBlocker ? [] : ['exerciseDuration'],
    );
    // Phones deny background location until the app has access to the location while it's open.
    const [firstRequest = [], secondRequest = []] = requestPermissions.mock.calls.map(([names]) => names);
    expect(
      [firstRequest, secondRequest].map((names) => names.some((name) => /BACKGROUND|ALWAYS/.test(name))),
    ).toEqual([false, true]);
  },
);

it('also checks permissions and location services if the workout is started from the target screen', async () => {
  const { tab, navigation, requestPermissions } = await openTab('android', 33, LOCATION_PERMISSIONS);
  tab.openTargetScreen();
  const targetNavigation = createTestNavigation(navigation.navigate.mock.lastCall?.[1] as never);
  const targetScreen = new ExerciseTargetSet(targetNavigation);
  targetScreen.onMount();
  await waitForUpdates();
  void targetScreen.startWorkout();
  await waitForUpdates();
  expect(targetScreen.state.blocker).toBe('missing permissions');

  requestPermissions.mockImplementation(async (names) =>
    Object.fromEntries(names.map((name) => [name, 'granted'])),
  );
  jest.mocked(Iot.devicesManager.isGpsEnabled).mockResolvedValue(false);
  void targetScreen.startWorkout();
  await waitForUpdates();
  expect(targetScreen.state.blocker).toBe('location disabled');
  expect(targetNavigation.replace).not.toHaveBeenCalled();

  jest.mocked(Iot.devicesManager.isGpsEnabled).mockResolvedValue(true);
  void targetScreen.startWorkout();
  await waitForUpdates();
  expect(targetNavigation.replace).toHaveBeenCalledTimes(1);
});

it.each([
  ['an Android phone, where its timers are paused', 'android', undefined],
  ['an iPhone', 'ios', backgroundClock],
] as const)('does not request the position in the background of %s', async (_, os, clock) => {
  const requestPosition = jest.spyOn(Iot.appManager, 'getCurrentLocation');
  await openTab(os, 17, ['LOCATION_WHEN_IN_USE'], clock);
  requestPosition.mockClear();
  if (os === 'ios') setAppState('background');
  await jest.advanceTimersByTimeAsync(60_000);
  expect(requestPosition).not.toHaveBeenCalled();
});

it('passes the stored target and the voice setting to the workout', async () => {
  await saveVoiceSetting(LOGIN_INFO.userVO.userId, true);
  const { tab, navigation } = await openTab('ios', 17, ['LOCATION_WHEN_IN_USE', 'LOCATION_ALWAYS']);
  expect(tab.state.target.topSelectType).toBe(SetTargetType.noTarget);
  tab.selectSport(4);
  tab.openTargetScreen();
  const [, options] = navigation.navigate.mock.lastCall ?? [];
  expect(options).toMatchObject({ selectSport: { title: 'Hiking', key: '26' }, topSelectIndex: 4 });

  const targetNavigation = createTestNavigation(options as never);
  const targetScreen = new ExerciseTargetSet(targetNavigation);
  targetScreen.onMount();
  await waitForUpdates();
  targetScreen.selectTargetType(SetTargetType.distanceTarget);
  targetScreen.selectTargetValue('21.0');
  targetScreen.selectTargetType(SetTargetType.caloryTarget);
  targetScreen.selectTargetValue('900');
  void targetScreen.startWorkout();
  void targetScreen.startWorkout();
  // The wheel for the target was still turning.
  await jest.advanceTimersByTimeAsync(900);
  targetScreen.selectTargetValue('1,200');
  await waitForUpdates();
  expect(targetNavigation.replace.mock.calls).toEqual([
    [
      'exerciseDuration',
      expect.objectContaining({ caloryValue: '1,200', distanceValue: '21.0', voiceBroadcast: true }),
    ],
  ]);

  navigation.emit('didFocus');
  await waitForUpdates();
  expect(tab.state.target).toMatchObject({ topSelectType: SetTargetType.caloryTarget, caloryValue: '1,200' });
});
