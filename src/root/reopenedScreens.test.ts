/*
 * Checks that what a user changes on a settings screen survives closing the screen at once and
 * opening it again while the change is still being saved. The mocked requests read and write
 * `saved`, and each write first waits `SAVE_MS` of fake time, so the tests decide what has arrived
 * by when. Screens are opened either alone or from the profile tab, which stays mounted and has to
 * show the change too. A table holds the cases that share one course of events; the tests after it
 * deal with particular orders of responses.
 */
import { act, cleanup } from '@testing-library/react';
import {
  advanceTime,
  enterText,
  getScreenText,
  getSelectedOptions,
  openNextScreen,
  renderScreen,
  tap,
  turnWheel,
} from '../app/navigation/screenTesting';
import type { ScreenComponent } from '../app/navigation/types';
import type { SportTypeOrderItem } from '../cloud/access/VmMotionMonitoringAccess';
import { CloudFailure } from '../cloud/http';
import { mockRequest } from '../cloud/testing';
import { startUserSession } from '../cloud/UserSession';
import { ConnectDevicePresence, ConnectState } from '../device/ConnectDevicePresence';
import { LOGIN_INFO, WATCH } from '../device/testing';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { recordStore } from '../platform/storage/RecordStore';
import { USER_INFO } from '../platform/storageKeys';
import { HourTimeUnit, LengthUnit, TempUnit, WeightUnit } from '../platform/units';
import { SettingScreenView } from '../profile/appSettings/SettingScreenView';
import { UnitsSettingScreenView } from '../profile/appSettings/UnitsSettingScreenView';
import { DailyTargetScreenView } from '../profile/goals/DailyTargetScreenView';
import { UserInfoScreenView } from '../profile/person/UserInfoScreenView';
import { MineScreenView } from '../profile/tab/MineScreenView';
import { QuickCardCommonSportScreenView } from '../settings/tools/cards/QuickCardCommonSportScreenView';
import { moveRow } from '../settings/tools/testing';
import { SportsListScreenView } from '../workout/sports/SportsListScreenView';

const PREVIOUS_PICTURE = 'http://cloud.example/previous.png';
const NEW_PICTURE = 'http://cloud.example/new.png';

// Jest moves these calls above the imports, so the screens get the mocks although they are
// imported earlier in the text.
jest.mock('../cloud/VmWatchFetchAccess');
jest.mock('../app/widgets/pictures/pickImage', () => ({
  pickImage: async () => 'file:///selected.png',
  deleteImageFile: () => {},
}));

/** Time that the simulated cloud needs to save a change. */
const SAVE_MS = 10_000;

/**
 * Under fake timers this ends only when a test moves the clock on.
 */
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** The data in the simulated cloud. */
let saved: { profile: Record<string, unknown>; sports: SportTypeOrderItem[] };

/**
 * Until the wait is over, queries still get the previous profile, which is what a reopened screen
 * has to cope with. Changes are merged, so two overlapping saves of different fields both last.
 */
const saveProfile = async (changes: object) => {
  await wait(SAVE_MS);
  Object.assign(saved.profile, changes);
};

/**
 * These answer without delay. They look up `saved` at each call, because `beforeEach` replaces the
 * object for every test.
 */
const queryProfile = mockRequest('_onQueryUserInfoData', () => saved.profile);
const queryName = mockRequest('_onQueryUserNewInfoData', () => saved.profile);
mockRequest('_onUpdateUserInfoData', saveProfile);
mockRequest('_onUpdateUserInfoNewData', saveProfile);
mockRequest('_onHttpSaveUnit', saveProfile);
const uploadPicture = mockRequest('_onUpdateUserInfoAvatar', async () => {
  await saveProfile({ picture: NEW_PICTURE });
  return { headUrl: NEW_PICTURE };
});
mockRequest('_onGetSportsListSequence', () => saved.sports);
// Unlike the profile, the list is replaced as a whole, so whichever save ends last decides the
// order.
mockRequest('_onSetSportsListSequence', async ({ sportTypes }) => {
  await wait(SAVE_MS);
  saved.sports = sportTypes;
});

const createSport = (sportType: string, listIndex: number) => ({
  sportType,
  sectionIndex: 1,
  listIndex,
  selectStyle: 2,
});

beforeEach(async () => {
  jest.useFakeTimers();
  startUserSession();
  // The indexes do not follow the order of the array. The expected lists start from the array:
  // Yoga, Boxing, Hiking.
  saved = {
    profile: {},
    sports: [createSport('yoga', 9), createSport('boxing', 10), createSport('hiking', 5)],
  };
  const email = await Iot.appManager.aesEncrypt('ada@example.com');
  await recordStore.save(USER_INFO, {
    userVO: { userId: 7, nickName: 'Ada', headUrl: PREVIOUS_PICTURE, email },
  });
  const cache = DataCache.getInstance();
  await cache.whenLoaded;
  // The cases below build on these values. For example, the clock starts with 12 hours, so the
  // first tap on the 24-hour clock turns it on and the second turns it off.
  cache.saveLengthUnit(LengthUnit.CM_KM);
  cache.saveWeightUnit(WeightUnit.Kg);
  cache.saveTempUnit(TempUnit.Celsius);
  cache.saveHourTimeUnit(HourTimeUnit.HourTime12);
  cache.savePermissionsConfirmInfo({ pic: true });
  Object.assign(ConnectDevicePresence.getInstance(), {
    pid: WATCH.pid,
    currentMac: WATCH.mac,
    connectState: ConnectState.connected,
  });
  for (const name of ['isDeviceConnecting', 'isDeviceConnect'] as const)
    jest.spyOn(Iot.devicesManager, name).mockResolvedValue(true);
  // The watch responds slowly, too.
  jest.spyOn(Iot.devicesManager, 'setCommonSportsType').mockImplementation(async () => {
    await wait(SAVE_MS);
    return '';
  });
});

afterEach(() => {
  // The tab is shared by all openings within a test, but the next test must render its own.
  profileTab = undefined;
});

/** Opens a screen without the tab that has its button. Returns a function that closes it. */
async function openWithoutTab<Params extends object>(Screen: ScreenComponent<Params>): Promise<() => void> {
  const params: object = { mac: WATCH.mac, pid: WATCH.pid, loginInfo: LOGIN_INFO };
  renderScreen(Screen, params);
  await advanceTime();
  // This unmounts everything that has been rendered, which is fine here because no tab has to
  // survive.
  return cleanup;
}

let profileTab: ReturnType<typeof renderScreen> | undefined;

/** Opens a screen with a button of the profile tab. Returns a function that closes it. */
async function openFromProfileTab<Params extends object>(
  button: string,
  Screen: ScreenComponent<Params>,
): Promise<() => void> {
  // A second opening reuses the mounted tab, so the tab keeps the state it had while the first
  // screen was open.
  profileTab ??= renderScreen(MineScreenView);
  await advanceTime();
  await tap(button);
  const { pop } = await openNextScreen(Screen, profileTab);
  return () => act(pop);
}

async function selectGoal(title: string, unit: string, value: string): Promise<void> {
  await tap(title);
  turnWheel(unit, value);
  await tap('CONFIRM');
}

/**
 * From "displayed | Boxing | Hiking | Yoga | Fitness" this takes "Boxing | Hiking | Yoga". It
 * gives undefined while the list is not on show.
 */
const getShownSports = () => getScreenText().match(/ displayed \| (.*?) \| Fitness/)?.[1];
const getPicture = () => document.querySelector('img')?.src;

/**
 * One course of events for the table below. The second change is made on the reopened screen, and
 * the values expected after it depend on the first one too, so a lost first change is noticed.
 */
interface Case {
  openScreen: () => Promise<() => void>;
  makeChange: () => Promise<void>;
  makeOtherChange: () => Promise<void>;
  getShownValues: () => unknown;
  /** The values after the first change, and after both. */
  expectedValues: [unknown, unknown];
}

it.each<[string, Case]>([
  [
    'common sports',
    {
      openScreen: () => openWithoutTab(SportsListScreenView),
      // Yoga, Boxing, Hiking becomes Boxing, Hiking, Yoga, and moving Boxing to index 1 then gives
      // Hiking, Boxing, Yoga.
      makeChange: () => moveRow('Yoga', 2),
      makeOtherChange: () => moveRow('Boxing', 1),
      getShownValues: getShownSports,
      expectedValues: ['Boxing | Hiking | Yoga', 'Hiking | Boxing | Yoga'],
    },
  ],
  [
    'units',
    {
      openScreen: () => openWithoutTab(UnitsSettingScreenView),
      makeChange: () => tap('ft, mi'),
      makeOtherChange: () => tap('lb'),
      getShownValues: getSelectedOptions,
      expectedValues: [
        ['ft, mi', 'kg', 'Celsius'],
        ['ft, mi', 'lb', 'Celsius'],
      ],
    },
  ],
  [
    'time format',
    {
      openScreen: () => openWithoutTab(SettingScreenView),
      makeChange: () => tap('24-hour clock'),
      makeOtherChange: () => tap('24-hour clock'),
      getShownValues: getScreenText,
      expectedValues: [expect.stringContaining('clock | on |'), expect.stringContaining('clock | off |')],
    },
  ],
  [
    'goals',
    {
      openScreen: () => openFromProfileTab('DAILY GOAL', DailyTargetScreenView),
      // Calories stay at 400 until the second change, which shows that saving one goal leaves the
      // other alone.
      makeChange: () => selectGoal('Steps', 'STEPS', '9,000'),
      makeOtherChange: () => selectGoal('Calories', 'Kcal', '700'),
      getShownValues: getScreenText,
      expectedValues: [expect.stringMatching(/ 9,000 .* 400 /), expect.stringMatching(/ 9,000 .* 700 /)],
    },
  ],
  [
    'profile',
    {
      openScreen: () => openFromProfileTab('Personal information', UserInfoScreenView),
      makeChange: () => tap('Profile picture', 'Album'),
      makeOtherChange: () => tap('Gender', 'Male', 'CONFIRM'),
      getShownValues: () => [getPicture(), getScreenText()],
      expectedValues: [
        [NEW_PICTURE, expect.stringContaining('Gender | Not set')],
        [NEW_PICTURE, expect.stringContaining('Gender | Male')],
      ],
    },
  ],
])(
  'keeps a change of the %s if the user closes the screen at once, opens it again, and makes another change',
  async (_, { openScreen, makeChange, makeOtherChange, getShownValues, expectedValues }) => {
    const closeScreen = await openScreen();
    await makeChange();
    // The screen closes without waiting for the save, so the change has to outlive the component
    // that started it.
    closeScreen();
    const closeReopenedScreen = await openScreen();
    // Now the save has ended. The reopened screen must show the change even if it loaded the
    // previous data before.
    await advanceTime(SAVE_MS);
    expect(getShownValues()).toEqual(expectedValues[0]);
    await makeOtherChange();
    await advanceTime(SAVE_MS);
    expect(getShownValues()).toEqual(expectedValues[1]);
    closeReopenedScreen();
    // A third opening shows that both changes have lasted and were not just state of the screen
    // that made them.
    await openScreen();
    expect(getShownValues()).toEqual(expectedValues[1]);
  },
);

it.each([
  ['the watch responds slowly', []],
  // The response for the second change arrives first.
  ['the phone needs long to say whether the watch is connected', [5000, 0]],
])('keeps each of several quick changes of the common sports, also if %s', async (_, connectionDelays) => {
  // These answers are used up in the order of the calls: the first takes 5000 ms and the second
  // none. Later calls get the immediate one from `beforeEach` again.
  for (const delay of connectionDelays)
    jest
      .mocked(Iot.devicesManager.isDeviceConnect)
      .mockImplementationOnce(() => wait(delay).then(() => true));
  const closeScreen = await openWithoutTab(SportsListScreenView);
  await moveRow('Yoga', 2);
  await moveRow('Boxing', 1);
  closeScreen();
  await openWithoutTab(SportsListScreenView);
  // While the changes are still on their way, the screen must not offer a list that is out of
  // date.
  expect(getScreenText()).toContain('Loading');
  // Two changes, each saved on the watch and in the cloud, take four times `SAVE_MS` if every step
  // waits for the one before.
  await advanceTime(4 * SAVE_MS);
  expect(getShownSports()).toBe('Hiking | Boxing | Yoga');
});

it('offers the changed common sports for a quick card as soon as they have been saved', async () => {
  const closeScreen = await openWithoutTab(SportsListScreenView);
  await moveRow('Yoga', 2);
  closeScreen();
  await openWithoutTab(QuickCardCommonSportScreenView);
  // The changed order has to be there after a single `SAVE_MS`, the time that the cloud needs for
  // one save.
  await advanceTime(SAVE_MS);
  expect(getScreenText()).toMatch(/^Sports list \| Boxing \| Hiking \| Yoga/);
});

it.each([
  ['the new picture', '', NEW_PICTURE],
  ['the previous picture if the upload fails', 'No network', PREVIOUS_PICTURE],
])('shows %s on all screens, even if the user closes them during the upload', async (_, error, expected) => {
  if (error)
    uploadPicture.mockImplementation(async () => {
      // The failure takes as long as a success would, so it arrives when the first screen is
      // closed and the second one is open.
      await wait(SAVE_MS);
      throw new CloudFailure({ message: error });
    });
  const openScreen = () => openFromProfileTab('Personal information', UserInfoScreenView);
  const closeScreen = await openScreen();
  await tap('Profile picture', 'Album');
  // The selected file is on show before the upload has ended.
  expect(getPicture()).toBe('file:///selected.png');
  closeScreen();
  // With the screen closed, this is the picture on the profile tab, so the tab has to know of the
  // pending upload as well.
  expect(getPicture()).toBe('file:///selected.png');
  const closeReopenedScreen = await openScreen();
  await advanceTime(SAVE_MS);
  expect(getPicture()).toBe(expected);
  closeReopenedScreen();
  // The tab must agree with the screen about the outcome, also when it has to go back to the
  // previous picture.
  expect(getPicture()).toBe(expected);
});

it('shows the new picture on the profile tab, even if the reopened screen was closed during the upload', async () => {
  const openScreen = () => openFromProfileTab('Personal information', UserInfoScreenView);
  const closeScreen = await openScreen();
  await tap('Profile picture', 'Album');
  closeScreen();
  const closeReopenedScreen = await openScreen();
  // The name is changed while the picture is still being uploaded, so two saves of the same
  // profile overlap.
  await tap('Nickname');
  await enterText('Grace');
  await tap('CONFIRM');
  closeReopenedScreen();
  // This is enough for both saves, even if one waits for the other.
  await advanceTime(3 * SAVE_MS);
  expect([getPicture(), getScreenText()]).toEqual([NEW_PICTURE, expect.stringMatching(/^Grace \|/)]);
});

it('shows the new picture on the profile tab, even if a closed screen loads the profile late', async () => {
  // Only the next query is slow. Its reply comes before the upload, which starts later, has ended,
  // so it does not have the new picture and must not undo it.
  queryProfile.mockImplementationOnce(() => wait(SAVE_MS).then(() => saved.profile));
  const openScreen = () => openFromProfileTab('Personal information', UserInfoScreenView);
  const closeScreen = await openScreen();
  closeScreen();
  const closeReopenedScreen = await openScreen();
  await tap('Profile picture', 'Album');
  closeReopenedScreen();
  await advanceTime(3 * SAVE_MS);
  expect(getPicture()).toBe(NEW_PICTURE);
});

it('shows the new name on the profile tab, even if the cloud still sends the previous one', async () => {
  // The name is sent encrypted, as the stored email is.
  const nickName = await Iot.appManager.aesEncrypt('Ada');
  // The previous name arrives after 30 seconds, long after the new one was saved, which takes 10.
  queryName.mockImplementationOnce(() => wait(3 * SAVE_MS).then(() => ({ nickName })));
  const closeScreen = await openFromProfileTab('Personal information', UserInfoScreenView);
  await tap('Nickname');
  await enterText('Grace');
  await tap('CONFIRM');
  closeScreen();
  // Waiting 40 seconds makes sure that the late reply has come before the name is checked.
  await advanceTime(4 * SAVE_MS);
  expect(getScreenText()).toMatch(/^Grace \|/);
});
