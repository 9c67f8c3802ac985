/*
 * Runs the start tab, and the target and voice screens that it opens, against a simulated phone
 * with fake timers. Most tests choose the system and its granted permissions with mockPhone, open
 * the tab with openTab, tap by visible text, and then check the navigation calls, the screen text
 * or the calls to the native modules. Storage is emptied and a user is logged in before each test,
 * so whatever a test finds stored was put there by the setup or by the test itself.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { pressBackKey } from '../../../sim/phone/backKey';
import {
  advanceTime,
  findElement,
  getScreenText,
  getSelectedOptions,
  openNextScreen,
  renderScreen,
  tap,
  turnWheel,
} from '../../app/navigation/screenTesting';
import { createTestNavigation } from '../../app/navigation/testing';
import type { MapViewProps } from '../../app/widgets/map/mapProps';
import { LOGIN_INFO } from '../../device/testing';
import { backgroundClock, systemClock } from '../../platform/clock';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { Router } from '../../platform/native/Router';
import type { PhonePermission } from '../../platform/native/SystemServices';
import { type Phone, phone } from '../../platform/phone';
import { speech } from '../../platform/speech';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFO } from '../../platform/storageKeys';
import { systemServices } from '../../platform/systemServices';
import { setAppState } from '../../platform/testing';
import { getPhoneSport } from '../phoneSports';
import type { ExerciseDurationParams } from '../run/WorkoutModel';
import { SetTargetType } from '../SetTargetType';
import { ExerciseTargetSetView } from '../target/ExerciseTargetSetView';
import { DEFAULT_TARGET, loadTarget, saveTarget } from '../target/targetStorage';
import { ExerciseSetView } from '../voice/ExerciseSetView';
import { loadVoiceSetting } from '../voice/voiceSetting';
import { ExerciseMainScreen } from './ExerciseMainScreen';
import { ExerciseMainScreenView } from './ExerciseMainScreenView';

/**
 * Holds the props of the latest map render, as the mocked map draws nothing that could be looked
 * up. The name has to begin with "mock": Jest moves jest.mock calls above the imports and lets
 * their factories use only outer variables with that prefix.
 */
let mockMapProps: MapViewProps | undefined;

// The tab refreshes the session at each focus, which these tests don't need.
jest.mock('../../app/navigation/refreshSession', () => ({ refreshSession: () => {} }));
jest.mock('../../app/widgets/map/MapView', () => ({
  MapView: (props: MapViewProps) => {
    mockMapProps = props;
    return null;
  },
}));
jest.mock('../../cloud/VmWatchFetchAccess');
// As on phones, the two clocks are different objects, so that a test can stop only one of them.
jest.mock('../../platform/clock', () => {
  // The spread copies the methods into a new object. A spy on systemClock replaces the property of
  // that object alone, and backgroundClock keeps its working setInterval.
  const clocks = jest.requireActual('../../platform/clock');
  return { ...clocks, backgroundClock: { ...clocks.systemClock } };
});

const LOCATION_PERMISSIONS: readonly PhonePermission[] = ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'];
const IOS_PERMISSIONS: readonly PhonePermission[] = ['LOCATION_WHEN_IN_USE', 'LOCATION_ALWAYS'];

/** Uses a phone whose user has granted these permissions. */
function mockPhone(os: Phone['os'], version: number, grantedPermissions: readonly PhonePermission[]) {
  jest.replaceProperty(phone, 'os', os);
  jest.replaceProperty(phone, 'osVersion', version);
  // Each requested name gets an answer, and a name that is not in the list counts as denied.
  // Asking for A and B with only A granted gives A "granted" and B "denied".
  return jest
    .spyOn(systemServices, 'requestPermissions')
    .mockImplementation(async (names) =>
      Object.fromEntries(
        names.map((name) => [name, grantedPermissions.includes(name) ? 'granted' : 'denied']),
      ),
    );
}

type TestNavigation = ReturnType<typeof renderScreen>;

async function openTab(): Promise<TestNavigation> {
  // Mounting alone is not enough: the screen loads the user and updates the position only after
  // didFocus, so the event is sent by hand.
  const navigation = renderScreen(ExerciseMainScreenView);
  act(() => navigation.emit('didFocus'));
  // Lets the promises started by mount and focus settle. It is shorter than the 3000 ms between
  // position updates, so a position seen right after openTab does not come from the repeating
  // timer.
  await advanceTime(1500);
  return navigation;
}

beforeEach(async () => {
  // Comes first, so that timers which the code starts later in the test are fake ones.
  jest.useFakeTimers();
  await AsyncStorage.clear();
  // Without a stored login the start button does nothing, because the screen returns early while
  // it knows no user.
  await recordStore.save(USER_INFO, LOGIN_INFO);
  // The user has already read why the app needs access to the location.
  DataCache.getInstance().savePermissionsConfirmInfo({ location: true });
  // With location services off, the tab would open a dialog on focus and cover what a test wants
  // to tap.
  jest.spyOn(Iot.devicesManager, 'isGpsEnabled').mockResolvedValue(true);
});

/**
 * The settings command is the name of the method on Iot.appManager that the dialog's button has to
 * call, so the test can spy on it directly.
 */
const missingPermissionsDialog = {
  text: /^QIV Watch need "Allow all the time" access/,
  settingsButton: 'GO TO SETTINGS',
  settingsCommand: 'goSettingPermission',
} as const;
const locationNotAlwaysAllowedDialog = {
  text: /^QIV Watch needs to have "always" access/,
  settingsButton: 'CONFIRM',
  settingsCommand: 'openGPS',
} as const;

it.each<
  [
    string,
    Phone['os'],
    number,
    PhonePermission[],
    typeof missingPermissionsDialog | typeof locationNotAlwaysAllowedDialog | undefined,
  ]
>([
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
    missingPermissionsDialog,
  ],
  [
    'Android 12 without storage access',
    'android',
    31,
    [...LOCATION_PERMISSIONS, 'ACTIVITY_RECOGNITION', 'ACCESS_BACKGROUND_LOCATION'],
    missingPermissionsDialog,
  ],
  [
    'Android 9',
    'android',
    28,
    [...LOCATION_PERMISSIONS, 'WRITE_EXTERNAL_STORAGE', 'READ_EXTERNAL_STORAGE'],
    undefined,
  ],
  ['iOS', 'ios', 17, [...IOS_PERMISSIONS], undefined],
  ['iOS without background location', 'ios', 17, ['LOCATION_WHEN_IN_USE'], locationNotAlwaysAllowedDialog],
])(
  'starts a workout on %s only if the app may record it in the background',
  async (_, os, version, grantedPermissions, expectedDialog) => {
    const requestPermissions = mockPhone(os, version, grantedPermissions);
    const navigation = await openTab();
    // Mounting the tab has already asked for the location. Those calls are dropped, so that the
    // order checked below is that of the requests made by START.
    requestPermissions.mockClear();
    await tap('START');
    // Any expected dialog means that no route at all may have been opened.
    expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(
      expectedDialog ? [] : ['exerciseDuration'],
    );
    // Phones deny background location until the app has access to the location while it's open.
    const [firstRequest = [], secondRequest = []] = requestPermissions.mock.calls.map(([names]) => names);
    // The defaults above turn an absent request into an empty list, which yields false. So the
    // check also fails if START makes just one request.
    expect(
      [firstRequest, secondRequest].map((names) => names.some((name) => /BACKGROUND|ALWAYS/.test(name))),
    ).toEqual([false, true]);
    // The remaining steps concern only the cases in which a dialog blocks the start.
    if (!expectedDialog) return;
    const { text, settingsButton, settingsCommand } = expectedDialog;
    expect(getScreenText()).toMatch(text);
    // The spy is set before the tap and resolves at once, so the native settings call has no
    // effect outside the test.
    const openSettings = jest.spyOn(Iot.appManager, settingsCommand).mockResolvedValue(undefined as never);
    await tap(settingsButton);
    expect(openSettings).toHaveBeenCalledTimes(1);
  },
);

it('also checks permissions and location services if the workout is started from the target screen', async () => {
  const requestPermissions = mockPhone('android', 33, LOCATION_PERMISSIONS);
  // Applies to one call only, the check on focus. Later checks get the default of the setup again,
  // which is true.
  jest.mocked(Iot.devicesManager.isGpsEnabled).mockResolvedValueOnce(false);
  const navigation = await openTab();
  expect(getScreenText()).toMatch(/^Location services are off/);
  await tap('CANCEL', 'No goal');
  // The target screen is rendered with the parameters that the tab has just passed to navigate, so
  // the step from one screen to the other is tested as well.
  const targetNavigation = await openNextScreen(ExerciseTargetSetView, navigation);
  const openAppSettings = jest.spyOn(Iot.appManager, 'goSettingPermission');
  // The next permission request throws instead of answering. The screen must still end up with a
  // dialog that has a GOT IT button, and that button must not lead to the settings.
  requestPermissions.mockRejectedValueOnce(new Error('The app is in the background'));
  await tap('START', 'GOT IT');
  expect(openAppSettings).not.toHaveBeenCalled();

  // From here on each permission is granted, so location services are the only thing left that can
  // block the start.
  requestPermissions.mockImplementation(async (names) =>
    Object.fromEntries(names.map((name) => [name, 'granted'])),
  );
  jest.mocked(Iot.devicesManager.isGpsEnabled).mockResolvedValue(false);
  await tap('START');
  expect(getScreenText()).toMatch(/^Location services are off/);
  const openSettings = jest.spyOn(Iot.appManager, 'openGPS').mockResolvedValue(undefined as never);
  // Cancelling closes the dialog without opening the settings. The next START has to run the check
  // again and show the dialog once more.
  await tap('CANCEL');
  expect(openSettings).not.toHaveBeenCalled();
  await tap('START', 'CONFIRM');
  expect(openSettings).toHaveBeenCalledTimes(1);
  // Two blocked attempts have been made by now, and neither may have left the target screen.
  expect(targetNavigation.replace).not.toHaveBeenCalled();

  jest.mocked(Iot.devicesManager.isGpsEnabled).mockResolvedValue(true);
  await tap('START');
  await advanceTime();
  // The target screen starts a workout with replace, whereas the tab uses navigate.
  expect(targetNavigation.replace).toHaveBeenCalledTimes(1);
});

it.each([
  ['an Android phone, where its timers are paused', 'android', undefined],
  ['an iPhone', 'ios', backgroundClock],
] as const)('does not request the position in the background of %s', async (_, os, clock) => {
  // Simulates a paused timer: the interval is never registered. If the screen used backgroundClock
  // by default, its interval would still run and the position would be requested.
  if (os === 'android') jest.spyOn(systemClock, 'setInterval').mockReturnValue(0);
  mockPhone(os, 17, ['LOCATION_WHEN_IN_USE']);
  const requestPosition = jest.spyOn(Iot.appManager, 'getCurrentLocation');
  const navigation = createTestNavigation();
  // The model is built without its view, so that the test can pass a clock. For Android that is
  // undefined, which selects the default parameter. The test has to call onMount itself.
  new ExerciseMainScreen(navigation, 'en', clock).onMount();
  navigation.emit('didFocus');
  await jest.advanceTimersByTimeAsync(1500);
  // Focus has rightly asked for the position already; only requests from here on count.
  requestPosition.mockClear();
  // On the iPhone the timer goes on, so here it is the screen's own look at the app state that
  // must hold back the requests.
  if (os === 'ios') setAppState('background');
  // Long enough for 20 ticks of the 3-second interval (60,000 / 3000).
  await jest.advanceTimersByTimeAsync(60_000);
  expect(requestPosition).not.toHaveBeenCalled();
});

it("asks for access to the location, and shows the phone's current position on the map", async () => {
  const requestPermissions = mockPhone('ios', 17, ['LOCATION_WHEN_IN_USE']);
  // Replaces the answer of the native call, which is a JSON string. The screen notices a move only
  // when it asks for the position again.
  const movePhone = (mLatitude: number) => {
    const location = JSON.stringify({ mLatitude, mLongitude: 1, gpsLevel: 1 });
    jest.spyOn(Iot.appManager, 'getCurrentLocation').mockResolvedValue(location);
  };
  movePhone(51);
  const navigation = await openTab();
  expect(requestPermissions).toHaveBeenCalledWith(['LOCATION_WHEN_IN_USE']);
  expect(mockMapProps).toMatchObject({ center: { latitude: 51 }, followedPosition: { latitude: 51 } });
  movePhone(52);
  // With the 1500 ms of openTab this makes 4500 ms, so the interval has come round once, at 3000
  // ms, and has read latitude 52.
  await advanceTime(3000);
  const position = { latitude: 52, longitude: 1 };
  expect(mockMapProps).toMatchObject({
    followedPosition: position,
    markers: [{ type: 'position', position }],
  });
  // The user opens another tab.
  const stopLocationUpdates = jest.spyOn(Iot.appManager, 'removeLocationListener');
  // Leaving the tab must both release the native listener and end the updates, though the screen
  // stays mounted and its timer goes on.
  act(() => navigation.emit('didBlur'));
  expect(stopLocationUpdates).toHaveBeenCalledTimes(1);
  movePhone(53);
  await advanceTime(3000);
  // Another tick has passed since the phone moved to 53, yet the map still has 52: the tick is
  // ignored without focus.
  expect(mockMapProps).toMatchObject({ followedPosition: position });
});

it('explains on Android why the app needs the location, and asks for it even if the user declines', async () => {
  // Overrides the setup, so that the explanation counts as unread.
  DataCache.getInstance().savePermissionsConfirmInfo({ location: false });
  const requestPermissions = mockPhone('android', 33, []);
  await openTab();
  expect(getScreenText()).toMatch(/^QIV Watch need "Allow all the time" access .* \| CANCEL \| CONFIRM$/);
  // The system's own question must wait until the user has answered the explanation.
  expect(requestPermissions).not.toHaveBeenCalled();
  await tap('CANCEL');
  expect(requestPermissions).toHaveBeenCalled();
  // Declining is stored in the same way as confirming, so the explanation counts as read from now
  // on.
  expect(await DataCache.getInstance().getPermissionsConfirmInfo()).toMatchObject({ location: true });
});

it.each([
  ['android', '1200'],
  ['ios', '1,200'],
] as const)('passes the stored target and the voice setting to the workout on %s', async (os, calories) => {
  // The list holds the names of both systems, so one call serves both cases; names that a system
  // doesn't ask for have no effect.
  mockPhone(os, 33, [
    ...IOS_PERMISSIONS,
    ...LOCATION_PERMISSIONS,
    'ACTIVITY_RECOGNITION',
    'ACCESS_BACKGROUND_LOCATION',
  ]);
  // Stands for a phone that has a voice for the language. It has to be set before openTab, as the
  // screen looks for the voice when it is mounted, and it appears later as findVoice.
  jest.spyOn(speech, 'selectVoice').mockResolvedValue(true);
  const firstNavigation = await openTab();
  await tap(/^settings$/i);
  await openNextScreen(ExerciseSetView, firstNavigation);
  expect(getScreenText()).toBe('SETTINGS | Voice announcements | off');
  await tap('Voice announcements');
  expect(getScreenText()).toBe('SETTINGS | Voice announcements | on');
  // The setting is stored per user: the neighbouring id still has the default, off.
  expect(await loadVoiceSetting(LOGIN_INFO.userVO.userId + 1)).toBe(false);

  // Unmounts the screens but keeps the storage, as if the user came back later. What the next tab
  // shows about the target and the voice must have been read from storage.
  cleanup();
  const navigation = await openTab();
  await tap('Hiking', 'No goal');
  expect(getSelectedOptions()).toEqual(['Hiking']);
  expect(getScreenText()).toContain('START | Hiking');
  // The index is the position in the list of selectable sports, counted from 0, while the key is
  // the sport's own code. Both travel together and must belong to the same sport.
  expect(navigation.navigate.mock.lastCall).toMatchObject([
    'exerciseTargetSet',
    { selectSport: { title: 'Hiking', key: '26' }, topSelectIndex: 4 },
  ]);
  const targetNavigation = await openNextScreen(ExerciseTargetSetView, navigation);
  await tap('Duration');
  turnWheel('Hour', '3.0');
  await tap('Distance');
  turnWheel('km', '42.0');
  await tap('Calorie');
  turnWheel('Kcal', '900');
  // Both clicks happen without time passing between them, unlike two taps that each wait. The
  // single replace call expected below shows that the second click is ignored.
  for (let clicks = 0; clicks < 2; clicks++) fireEvent.click(findElement('START'));
  // The wheel for the target is still turning.
  await advanceTime(900);
  // START was pressed while the wheel stood at 900. The target must nevertheless be the value at
  // which the wheel comes to rest, so the screen may not read it at the click.
  turnWheel('Kcal', calories);
  await advanceTime();
  // The values of the types that are not chosen are kept too. The calories are expected with a
  // comma on both systems, though the Android wheel is turned to "1200".
  const target = {
    topSelectType: SetTargetType.caloryTarget,
    timValue: '3.0',
    distanceValue: '42.0',
    caloryValue: '1,200',
  };
  expect(targetNavigation.replace.mock.calls).toEqual([
    ['exerciseDuration', expect.objectContaining({ ...target, topSelectIndex: 4, voiceBroadcast: true })],
  ]);

  cleanup();
  const lastNavigation = await openTab();
  // The target has survived the remount, but the sport has not: the tab begins with the first one
  // again. The \s matches the line break between label and value.
  expect(getScreenText()).toMatch(/ START \| Outdoor walk \| Goal\s1,200Kcal$/);
  await tap('Mountain hike', 'START');
  expect(lastNavigation.navigate.mock.lastCall).toMatchObject([
    'exerciseDuration',
    { selectSport: { title: 'Mountain hike', key: '04' }, findVoice: true, caloryValue: '1,200' },
  ]);
  await tap(/^settings$/i);
  expect(lastNavigation.navigate.mock.lastCall).toMatchObject(['exerciseSet', { voiceSwitch: true }]);
});

it('records the sport that the user has selected', async () => {
  mockPhone('ios', 17, IOS_PERMISSIONS);
  jest.spyOn(speech, 'selectVoice').mockResolvedValue(false);
  // Destructured once, because all workouts below are started from the same mounted tab. As
  // navigate is a mock, the tab stays open, and START must work again after each start.
  const { navigate } = await openTab();
  const otherSports = ['Outdoor run', 'Mountain hike', 'Outdoor cycle', 'Hiking'];
  await tap('START');
  for (const name of otherSports) await tap(name, 'START');
  const params = navigate.mock.calls.map(([, workoutParams]) => workoutParams as ExerciseDurationParams);
  expect(params.map(({ selectSport }) => selectSport.title)).toEqual(['Outdoor walk', ...otherSports]);
  expect(params[0]).toMatchObject({ findVoice: false, voiceBroadcast: false });
  // Looks up the sport as the workout would, by index and place, and not by the key that the tab
  // has passed.
  const codes = params.map(
    ({ topSelectIndex, isIndoor }) => getPhoneSport(topSelectIndex, isIndoor).sportHexTag,
  );
  // Despite the name sportHexTag, the key is read as a decimal number: "26" must match 26, and
  // "04" must match 4.
  expect(codes).toEqual(params.map(({ selectSport }) => Number(selectSport.key)));
});

it.each([
  ['android', '1500'],
  ['ios', '1,500'],
] as const)(
  'replaces the stored target by one of another type, and shows it on the target screen (%s)',
  async (os, expectedWheelValue) => {
    mockPhone(os, 33, []);
    const { userId } = LOGIN_INFO.userVO;
    const target = { ...DEFAULT_TARGET, caloryValue: '1,500' };
    // Saved first so that there is something to replace. The second save differs only in its type,
    // and the load below must return that type alone.
    await saveTarget(userId, { ...target, topSelectType: SetTargetType.distanceTarget });
    await saveTarget(userId, { ...target, topSelectType: SetTargetType.caloryTarget });
    expect(await loadTarget(userId)).toEqual({ ...target, topSelectType: SetTargetType.caloryTarget });
    // A user without a stored target gets the default one, so targets are kept apart by user id.
    expect(await loadTarget(userId + 1)).toEqual(DEFAULT_TARGET);
    renderScreen(ExerciseTargetSetView, { loginInfo: LOGIN_INFO });
    await advanceTime();
    expect(getSelectedOptions()).toEqual(['Calorie']);
    // The wheel has its own format for each system, but the stored value and the goal text have
    // the comma on both.
    expect(screen.getByRole('slider').getAttribute('aria-valuetext')).toBe(expectedWheelValue);
    expect(getScreenText()).toMatch(/START \| Goal: 1,500Kcal$/);
    // Going back to the default must also replace what is stored, and not leave the calorie target
    // in place.
    await saveTarget(userId, DEFAULT_TARGET);
    expect(await loadTarget(userId)).toEqual(DEFAULT_TARGET);
  },
);

it('moves the app to the background when the user presses the back key', async () => {
  mockPhone('android', 33, []);
  await openTab();
  const minimizeApp = jest.spyOn(Router, 'launchHome').mockReturnValue(undefined);
  // With void the callback returns undefined, whatever pressBackKey returns, so act stays
  // synchronous.
  act(() => void pressBackKey());
  expect(minimizeApp).toHaveBeenCalledTimes(1);
});
