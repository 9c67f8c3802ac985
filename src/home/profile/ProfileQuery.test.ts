/*
 * Checks what `ProfileQuery` makes of the cloud's answer, which arrives through a success or an
 * error callback. `look` sets the answer, starts one query for a user and waits a moment in real
 * time, then returns the home tab for inspection. The storage is emptied before each test, so
 * whatever the phone knows about a user comes from an earlier `look` or save in the same test.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { DataCache, LengthUnit } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { recordStore } from '../../platform/storage/RecordStore';
import { allLists } from '../records/cardFunctions';
import { testHome, testLogin } from '../testing';
import { ProfileQuery } from './ProfileQuery';

/**
 * Jest moves `jest.mock` above the imports and lets its factory use outside variables only if
 * their names begin with "mock". The field below reads this one when an instance is created, by
 * which time it has its value.
 */
const mockQuery = jest.fn();

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onQueryUserNewInfoData = mockQuery;
  },
}));

const plan = { step: '<8000>', heat: '<450>', distance: '<6.5>', trainingTime: '<40>', standCount: '<10>' };
const profile = { height: '<170>', gender: '<1>', birthday: '', unitLength: LengthUnit.IN_MI };

const settle = () => new Promise((resolve) => setTimeout(resolve, 20));

/** One look at the home tab by a user; without an answer the cloud cannot be reached. */
async function look(answer: object | undefined, userId = 7, home = testHome()) {
  home.loginInfo = { ...testLogin, userVO: { ...testLogin.userVO, userId } };
  // The wrapper object decides, not its content: `{ data: undefined }` is a successful answer
  // without a profile, whereas plain `undefined` calls the error callback.
  mockQuery.mockImplementation((_, ok, err) => (answer ? ok({ code: 2000, ...answer }) : err({})));
  const onProfile = jest.fn();
  new ProfileQuery(home)._getGuideUserInfo(onProfile);
  await settle();
  return { home, onProfile };
}

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  await AsyncStorage.clear();
  // '<170>' is decrypted to '170' with a trailing NUL, and text without brackets is rejected.
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(async (text) => {
    if (!text.startsWith('<')) throw new Error('no cipher text');
    return `${text.slice(1, -1)}\0`;
  });
});

it('reads the profile, the units and the goals', async () => {
  const { home, onProfile } = await look({ data: { ...profile, exercisePlan: plan } });
  expect(onProfile.mock.calls).toEqual([[expect.objectContaining({ height: '170', gender: '1' })]]);
  expect(home.userInfo.exercisePlan).toMatchObject({ step: '8000', distance: '6.5' });
  expect(ConnectDevicePresence.getInstance().userInfo).toMatchObject({ height: '170', gender: '1' });
  expect(home.state.todayTargetValue).toEqual({
    stepValue: 8000,
    distanceValue: 6.5,
    kcalValue: 450,
    exerDuration: 40,
    standTime: 10,
  });
  expect(DataCache.getInstance().unitProps.lengthUnitType).toBe(LengthUnit.IN_MI);
  expect(home.state.isNewAccount).toBe(false);
});

// '<0>' is readable, so zero steps stay 0, while a distance of zero becomes 5 and zero kcal become
// 400. A goal that is unreadable or missing gets its default, even '8000', which lacks the
// brackets.
it.each([
  [
    'zeros',
    { step: '<0>', heat: '<0>', distance: '<0>', trainingTime: '<0>', standCount: '<0>' },
    [0, 5, 400, 0, 0],
  ],
  ['values that cannot be read', { step: '8000', heat: '<>', distance: 'x' }, [5000, 5, 400, 30, 12]],
])('makes goals of a plan with %s', async (_, exercisePlan, goals) => {
  const { home } = await look({ data: { ...profile, exercisePlan } });
  expect(Object.values(home.state.todayTargetValue)).toEqual(goals);
});

it.each([
  ['no plan', undefined, true],
  ['an empty plan', {}, true],
  ['a plan', plan, false],
])('opens the guide at its first page for an account with %s', async (_, exercisePlan, isNewAccount) => {
  // The same home tab is used for both looks, since the second one must find the guide already
  // open and leave page 2 alone.
  const home = testHome();
  home.setState({ firstTimeViewPage: 4 });
  await look({ data: { ...profile, exercisePlan } }, 7, home);
  expect(home.state).toMatchObject({ isNewAccount, firstTimeViewPage: isNewAccount ? 0 : 4 });
  home.setState({ firstTimeViewPage: 2 });
  await look({ data: { ...profile, exercisePlan } }, 7, home);
  expect(home.state.firstTimeViewPage).toBe(2);
});

// The second answer lacks goals, so the profile from the first one counts, including its unit:
// centimetres from the incomplete answer must not replace inches.
it('takes nobody for new whose profile the phone has seen', async () => {
  await look({ data: { ...profile, exercisePlan: plan } });
  const { home, onProfile } = await look({ data: { userId: 7, unitLength: LengthUnit.CM_KM } });
  expect(home.state.isNewAccount).toBe(false);
  expect(onProfile.mock.calls).toEqual([[expect.objectContaining({ height: '170' })]]);
  expect(DataCache.getInstance().unitProps.lengthUnitType).toBe(LengthUnit.IN_MI);
  const newcomer = await look({ data: { userId: 8 } }, 8);
  expect(newcomer.home.state.isNewAccount).toBe(true);
});

it('leaves everything as it is when the cloud knows no profile', async () => {
  const { home, onProfile } = await look({ data: undefined });
  expect(onProfile.mock.calls).toEqual([[{}]]);
  expect(home.state.isNewAccount).toBe(false);
});

// Both queries start before either is answered. The loop then answers in reverse: `replies[1]`
// gets '<170>' first, `replies[0]` gets '<180>' last. The later query's 170 must survive. If the
// second query waited for the first, `replies[1]` wouldn't exist yet and 180 would win.
it('never waits for an earlier question, nor takes its answer after a later one', async () => {
  const home = testHome();
  const query = new ProfileQuery(home);
  const replies: ((height: string) => void)[] = [];
  mockQuery.mockImplementation((_, ok) =>
    replies.push((height) => ok({ code: 2000, data: { ...profile, height, exercisePlan: plan } })),
  );
  query._getGuideUserInfo();
  query._getGuideUserInfo();
  await settle();
  for (const [question, height] of ['<170>', '<180>'].entries()) replies[1 - question]?.(height);
  await settle();
  expect(home.userInfo.height).toBe('170');
});

it('does without a value that the phone never deciphers', async () => {
  // `settle` needs the real clock, so the fake one is used in this test alone. It is switched off
  // before the expectations, so that a failing one can't leave later tests waiting forever.
  jest.useFakeTimers();
  jest
    .spyOn(Iot.appManager, 'aesDecrypt')
    .mockImplementation((text) =>
      text === '<170>' ? new Promise(() => {}) : Promise.resolve(text.slice(1, -1)),
    );
  mockQuery.mockImplementation((_, ok) => ok({ code: 2000, data: { ...profile, exercisePlan: plan } }));
  const home = testHome();
  new ProfileQuery(home)._getGuideUserInfo();
  await jest.advanceTimersByTimeAsync(15_000);
  jest.useRealTimers();
  expect(home.userInfo).toMatchObject({ height: undefined, gender: '1' });
  expect(DataCache.getInstance().unitProps.lengthUnitType).toBe(LengthUnit.IN_MI);
});

describe('without the cloud', () => {
  it('takes the last profile, also after another screen has written it anew', async () => {
    await look({ data: { ...profile, exercisePlan: plan } });
    const known = await look(undefined);
    expect(known.onProfile.mock.calls).toEqual([[expect.objectContaining({ height: '170' })]]);
    expect(known.home.state.todayTargetValue.stepValue).toBe(8000);

    // The record names no user. User 7 was the last to look, and it is expected to count as
    // theirs.
    await recordStore.save('USERINFOS', { height: '180' });
    const rewritten = await look(undefined);
    expect(rewritten.home.userInfo.height).toBe('180');
    expect(Object.values(rewritten.home.state.todayTargetValue)).toEqual([5000, 5, 400, 30, 12]);
  });

  it("never takes another user's profile", async () => {
    await look({ data: { ...profile, exercisePlan: plan } });
    const other = await look(undefined, 8);
    expect(other.onProfile).not.toHaveBeenCalled();
    // Nobody has said that there are no records.
    expect([...other.home.state.awaited]).toEqual(allLists);
    expect(other.home.userInfo).toEqual({});

    // Again a record without a user, but now user 8 has looked last. So user 7 must not get it,
    // nor their own earlier profile, which it has replaced.
    await recordStore.save('USERINFOS', { height: '150' });
    const back = await look(undefined, 7);
    expect(back.onProfile).not.toHaveBeenCalled();
  });
});

it('drops what arrives after the home tab was closed', async () => {
  const home = testHome();
  // Closing comes before the query starts, so the answer is certain to find the tab closed.
  home.onUnmount();
  const { onProfile } = await look({ data: { ...profile, exercisePlan: plan } }, 7, home);
  expect(onProfile).not.toHaveBeenCalled();
});
