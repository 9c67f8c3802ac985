/*
 * Checks how `ProfileLoader` turns a cloud response or a stored profile into the user info, the
 * units, the goals and the decision to open the guide. `loadProfile` fakes the response, starts
 * the loader and moves the fake clock on by 20 ms. The storage is emptied before each test, so a
 * stored profile comes from an earlier step of the same test. Several tests therefore load twice:
 * first to fill the storage, then to check the case in question.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { getCurrentSession } from '../../cloud/UserSession';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { DataCache, LengthUnit } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { recordStore } from '../../platform/storage/RecordStore';
import { cardDataTypes } from '../records/cardDataTypes';
import { createTestHomeScreen, testLoginInfo } from '../testing';
import { ProfileLoader } from './ProfileLoader';

const noNetwork = new CloudFailure({ message: 'no network' });

jest.mock('../../cloud/VmWatchFetchAccess');

const encryptedPlan = {
  step: '<8000>',
  heat: '<450>',
  distance: '<6.5>',
  trainingTime: '<40>',
  standCount: '<10>',
};
/**
 * The unit is not encrypted, because the loader decrypts just the personal fields and the goals.
 * There is no exercise plan here, so without an added one the account counts as new.
 */
const encryptedProfile = { height: '<170>', gender: '<1>', birthday: '', unitLength: LengthUnit.IN_MI };

/**
 * Also runs the promise callbacks that are due. 20 ms is far below the loader's 1500 ms limit, so
 * the timer for slow responses doesn't fire here.
 */
const waitForUpdates = () => jest.advanceTimersByTimeAsync(20);

/** Loads the profile of a user. If `response` is a `CloudFailure`, the request fails. */
async function loadProfile(response: object | undefined, userId = 7, homeScreen = createTestHomeScreen()) {
  // The loader takes the user from `loginInfo` and does nothing without it, so this must be set
  // before the call.
  homeScreen.loginInfo = { ...testLoginInfo, userVO: { ...testLoginInfo.userVO, userId } };
  mockRequest('_onQueryUserNewInfoData', async () => {
    if (response instanceof CloudFailure) throw response;
    return response as object;
  });
  const onLoaded = jest.fn();
  new ProfileLoader(homeScreen)._getGuideUserInfo(onLoaded);
  await waitForUpdates();
  return { homeScreen, onLoaded };
}

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  // Otherwise a profile with goals from the previous test would keep the guide closed in the next
  // one.
  await AsyncStorage.clear();
  jest.useFakeTimers();
  // Angle brackets mark cipher text: '<170>' is decrypted to '170' plus a NUL character, and text
  // without brackets fails. The tests expect plain '170', so the NUL must be gone before a value
  // is used.
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(async (text) => {
    if (!text.startsWith('<')) throw new Error('no cipher text');
    return `${text.slice(1, -1)}\0`;
  });
});

it('loads the profile, the units and the goals', async () => {
  const { homeScreen, onLoaded } = await loadProfile({ ...encryptedProfile, exercisePlan: encryptedPlan });
  expect(onLoaded.mock.calls).toEqual([[expect.objectContaining({ height: '170', gender: '1' })]]);
  // `onLoaded` gets the profile while its goals are still encrypted. Afterwards the loader
  // replaces `userInfo` by a copy with the readable goals, which is what this line sees.
  expect(homeScreen.userInfo.exercisePlan).toMatchObject({ step: '8000', distance: '6.5' });
  expect(ConnectDevicePresence.getInstance().userInfo).toMatchObject({ height: '170', gender: '1' });
  expect(homeScreen.state.todayTargetValue).toEqual({
    stepValue: 8000,
    distanceValue: 6.5,
    kcalValue: 450,
    exerDuration: 40,
    standTime: 10,
  });
  expect(DataCache.getInstance().unitProps.lengthUnitType).toBe(LengthUnit.IN_MI);
  expect(homeScreen.state.isNewAccount).toBe(false);
});

it('uses the units of the profile', async () => {
  const cache = DataCache.getInstance();
  // The first row below differs from these values in all four units, the second one sets weight
  // and time back. A unit of 0 is valid and must replace the 1 set here, so the loader may skip a
  // unit only if it is undefined.
  Object.assign(cache.unitProps, { lengthUnitType: 1, weightUnitType: 1, hourTimeUnit: 0, tempUnitType: 0 });
  for (const [unitLength, unitWeight, unitTime, unitTemp] of [
    [0, 0, 1, 1],
    [0, 1, 0, 1],
  ]) {
    await loadProfile({ ...encryptedProfile, unitLength, unitWeight, unitTime, unitTemp });
    expect(cache.unitProps).toMatchObject({
      lengthUnitType: unitLength,
      weightUnitType: unitWeight,
      hourTimeUnit: unitTime,
      tempUnitType: unitTemp,
    });
  }
});

// The expected numbers are steps, distance, kcal, exercise and standing. A zero is kept for steps,
// exercise and standing, but distance and kcal fall back to 5 and 400. In the second plan '8000'
// looks like a number but isn't cipher text, so it becomes 5000, and the two missing goals become
// 30 and 12. The defaults 400 and 12 differ from the initial state's 1000 and 16, so they show
// that the loader has set the goals.
it.each([
  [
    'zeros',
    { step: '<0>', heat: '<0>', distance: '<0>', trainingTime: '<0>', standCount: '<0>' },
    [0, 5, 400, 0, 0],
  ],
  ['unreadable values', { step: '8000', heat: '<>', distance: 'x' }, [5000, 5, 400, 30, 12]],
])('replaces invalid goals by the defaults for a plan with %s', async (_, exercisePlan, goals) => {
  const { homeScreen } = await loadProfile({ ...encryptedProfile, exercisePlan });
  expect(Object.values(homeScreen.state.todayTargetValue)).toEqual(goals);
});

it.each([
  ['no plan', undefined, true],
  ['an empty plan', {}, true],
  ['a plan', encryptedPlan, false],
])('opens the profile guide only for an account without goals: %s', async (_, exercisePlan, isNewAccount) => {
  const homeScreen = createTestHomeScreen();
  // Page 4 is a leftover that the opening guide must reset to 0. Page 2, set further down, stands
  // for a user who is already in the guide: loading again must not send them back to the start.
  homeScreen.setState({ firstTimeViewPage: 4 });
  await loadProfile({ ...encryptedProfile, exercisePlan }, 7, homeScreen);
  expect(homeScreen.state).toMatchObject({ isNewAccount, firstTimeViewPage: isNewAccount ? 0 : 4 });
  homeScreen.setState({ firstTimeViewPage: 2 });
  await loadProfile({ ...encryptedProfile, exercisePlan }, 7, homeScreen);
  expect(homeScreen.state.firstTimeViewPage).toBe(2);
});

// The second response has no goals although the phone has stored some, so the loader takes it for
// incomplete. It uses the stored profile and also ignores the unit of that response, which is why
// inches remain. User 8 has nothing stored, so the same kind of response opens the guide.
it('does not open the guide if the phone has a stored profile of the user', async () => {
  await loadProfile({ ...encryptedProfile, exercisePlan: encryptedPlan });
  const { homeScreen, onLoaded } = await loadProfile({ userId: 7, unitLength: LengthUnit.CM_KM });
  expect(homeScreen.state.isNewAccount).toBe(false);
  expect(onLoaded.mock.calls).toEqual([[expect.objectContaining({ height: '170' })]]);
  expect(DataCache.getInstance().unitProps.lengthUnitType).toBe(LengthUnit.IN_MI);
  const newUser = await loadProfile({ userId: 8 }, 8);
  expect(newUser.homeScreen.state.isNewAccount).toBe(true);
});

// `onLoaded` is still called, with an empty profile, but units, goals and guide stay untouched.
it('does not open the guide if the cloud returns no profile', async () => {
  const { homeScreen, onLoaded } = await loadProfile(undefined);
  expect(onLoaded.mock.calls).toEqual([[{}]]);
  expect(homeScreen.state.isNewAccount).toBe(false);
});

// All personal fields are awaited together, so a single one that hangs would hold up the whole
// profile if decryption had no time limit. The 15 seconds must outlast that limit. The timer for
// slow responses fires in between, but finds no stored profile.
it('loads the profile without a value that never gets decrypted', async () => {
  jest
    .spyOn(Iot.appManager, 'aesDecrypt')
    .mockImplementation((text) =>
      text === '<170>' ? new Promise(() => {}) : Promise.resolve(text.slice(1, -1)),
    );
  mockRequest('_onQueryUserNewInfoData', () => ({ ...encryptedProfile, exercisePlan: encryptedPlan }));
  const homeScreen = createTestHomeScreen();
  new ProfileLoader(homeScreen)._getGuideUserInfo();
  await jest.advanceTimersByTimeAsync(15_000);
  expect(homeScreen.userInfo).toMatchObject({ height: undefined, gender: '1' });
  expect(DataCache.getInstance().unitProps.lengthUnitType).toBe(LengthUnit.IN_MI);
});

describe('without a connection to the cloud', () => {
  it('uses the stored profile, even if it has no goals', async () => {
    await loadProfile({ ...encryptedProfile, exercisePlan: encryptedPlan });
    const offline = await loadProfile(noNetwork);
    expect(offline.onLoaded.mock.calls).toEqual([[expect.objectContaining({ height: '170' })]]);
    expect(offline.homeScreen.state.todayTargetValue.stepValue).toBe(8000);

    // This record replaces the stored one and has no goals. The defaults apply then, because the
    // guide opens only after a response from the cloud.
    await recordStore.save('USERINFOS', { userId: 7, height: '180' });
    const afterRewrite = await loadProfile(noNetwork);
    expect(afterRewrite.homeScreen.userInfo.height).toBe('180');
    expect(Object.values(afterRewrite.homeScreen.state.todayTargetValue)).toEqual([5000, 5, 400, 30, 12]);
  });

  it("never uses another user's profile", async () => {
    await loadProfile({ ...encryptedProfile, exercisePlan: encryptedPlan });
    const otherUser = await loadProfile(noNetwork, 8);
    expect(otherUser.onLoaded).not.toHaveBeenCalled();
    // The cards are still loading, because it isn't known whether there are records.
    expect([...otherUser.homeScreen.state.loadingCardData]).toEqual(cardDataTypes);
    expect(otherUser.homeScreen.userInfo).toEqual({});

    // The storage holds one profile under this key, so saving user 8's removes that of user 7, who
    // is then left without any.
    await recordStore.save('USERINFOS', { userId: 8, height: '150' });
    const firstUserAgain = await loadProfile(noNetwork, 7);
    expect(firstUserAgain.onLoaded).not.toHaveBeenCalled();
  });
});

describe('on a slow network', () => {
  const plan = { exercisePlan: encryptedPlan };
  let homeScreen: ReturnType<typeof createTestHomeScreen>;
  let onLoaded: jest.Mock;

  /** Starts the request, whose response takes 5 seconds. */
  function requestProfile(response: object): void {
    // The delay runs on the fake clock, so each test decides how much of the 5 seconds has passed.
    // `requestProfile` itself doesn't wait.
    mockRequest('_onQueryUserNewInfoData', async () => {
      await new Promise((resolve) => setTimeout(resolve, 5000));
      return { ...encryptedProfile, ...plan, ...response };
    });
    homeScreen = createTestHomeScreen();
    onLoaded = jest.fn();
    new ProfileLoader(homeScreen)._getGuideUserInfo(onLoaded);
  }

  const getLoadedHeights = () => onLoaded.mock.calls.map(([{ height }]) => height);

  // The steps add up to the two deadlines: 1499 + 1 = 1500 ms for the stored profile, and 3500
  // more make 5000 ms for the response, which then replaces it.
  it('uses the stored profile after 1.5 seconds, until the cloud responds', async () => {
    await loadProfile({ ...encryptedProfile, ...plan });
    requestProfile({ height: '<180>' });
    await jest.advanceTimersByTimeAsync(1499);
    expect(getLoadedHeights()).toEqual([]);
    await jest.advanceTimersByTimeAsync(1);
    expect(getLoadedHeights()).toEqual(['170']);
    expect(homeScreen.state).toMatchObject({ todayTargetValue: { stepValue: 8000 }, areGoalsLoaded: true });
    await jest.advanceTimersByTimeAsync(3500);
    expect(getLoadedHeights()).toEqual(['170', '180']);
    expect(homeScreen.userInfo.height).toBe('180');
  });

  it('waits for the cloud if no profile is stored', async () => {
    requestProfile({});
    await jest.advanceTimersByTimeAsync(4999);
    expect(getLoadedHeights()).toEqual([]);
    // The timer at 1500 ms has found no stored profile. That alone must not show the watch as
    // disconnected, because the request can still succeed. Only a failed request does that.
    expect(homeScreen.state.connectState).toBeUndefined();
    await jest.advanceTimersByTimeAsync(1);
    expect(getLoadedHeights()).toEqual(['170']);
  });

  it('repeats a request if the user changes the profile before the response arrives', async () => {
    const { unitProps } = DataCache.getInstance();
    unitProps.lengthUnitType = LengthUnit.CM_KM;
    requestProfile({ unitLength: LengthUnit.CM_KM });
    await jest.advanceTimersByTimeAsync(2000);
    // After 2 of the 5 seconds, a task in the same queue changes the unit and the cloud's answer.
    // The old response still says centimetres, so using it would undo the user's change.
    await getCurrentSession().taskQueue.run('profile', async () => {
      unitProps.lengthUnitType = LengthUnit.IN_MI;
      mockRequest('_onQueryUserNewInfoData', () => ({ ...encryptedProfile, ...plan }));
    });
    await jest.advanceTimersByTimeAsync(5000);
    expect(DataCache.getInstance().unitProps.lengthUnitType).toBe(LengthUnit.IN_MI);
  });
});

it.each([
  ['the cloud', { ...encryptedProfile, exercisePlan: encryptedPlan }],
  ['the phone', noNetwork],
])('ignores a profile from %s that arrives after the home tab was closed', async (_, response) => {
  // Fills the storage, so that the case without network has a profile to ignore. Otherwise it
  // would pass simply because nothing was found.
  await loadProfile({ ...encryptedProfile, exercisePlan: encryptedPlan });
  const homeScreen = createTestHomeScreen();
  homeScreen.onUnmount();
  const { onLoaded } = await loadProfile(response, 7, homeScreen);
  expect(onLoaded).not.toHaveBeenCalled();
});
