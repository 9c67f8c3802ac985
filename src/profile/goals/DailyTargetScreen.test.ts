/*
 * Runs the daily goals screen against a small simulated cloud, from loading the goals to the
 * upload of a change and its way to the watch. `cloudGoals` holds the encrypted goals of that
 * cloud: the query mock returns them and the update mock replaces them. Several tests make a
 * request last five seconds on fake timers, so that changes, a unit upload or a logout overlap
 * with it. Uploads of goals and units share the session's 'profile' queue, and much of what is
 * checked here depends on that order.
 */
import { cleanup } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen, tap, turnWheel } from '../../app/navigation/screenTesting';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { LOGIN_INFO, OTHER_WATCH, WATCH } from '../../device/testing';
import { DataCache } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { recordStore } from '../../platform/storage/RecordStore';
import { LengthUnit } from '../../platform/units';
import { saveUnits } from '../appSettings/saveUnits';
import { sendSavedGoals } from '../tab/sendToWatch';
import { DailyTargetScreenView } from './DailyTargetScreenView';
import type { Goals } from './goalConversions';
import type { DailyTargetRow } from './goalRows';

/**
 * Undefined means that the cloud has no goals, so the screen shows the defaults, such as 5,000
 * steps. `beforeEach` doesn't reset this, so a test that depends on it has to set it.
 */
let cloudGoals: Goals | undefined;

jest.mock('../../cloud/VmWatchFetchAccess');
const queryProfile = mockRequest('_onQueryUserNewInfoData', () => ({ exercisePlan: cloudGoals }));
/**
 * Replaces the whole plan, as one field. A goal that the screen left out of an upload would be
 * lost here.
 */
const updateProfile = mockRequest('_onUpdateUserInfoNewData', ({ exercisePlan }) => {
  cloudGoals = exercisePlan as Goals;
});

/**
 * Runs on the fake timers, so it only resolves when a test advances the time.
 */
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const noNetwork = new CloudFailure({ message: 'no network' });

beforeEach(async () => {
  jest.useFakeTimers();
  await DataCache.getInstance().whenLoaded;
  DataCache.getInstance().saveLengthUnit(LengthUnit.CM_KM);
  DataCache.getInstance().resetUserRecords();
  await recordStore.removeAll();
  startUserSession();
});

/**
 * Opens the screen and lets the goals load. The returned callback records the rows that the screen
 * passes on after loading and after each accepted change. A new session must have been started
 * before, because the screen keeps the one that is current when it is created.
 */
async function openScreen({ pid } = WATCH) {
  const onChangeTargetCallback = jest.fn<void, [readonly DailyTargetRow[]]>();
  const params = { pid, mineConnectingMac: '', loginInfo: LOGIN_INFO, onChangeTargetCallback };
  renderScreen(DailyTargetScreenView, params);
  await advanceTime();
  return onChangeTargetCallback;
}

/**
 * Changes a goal as the user does. `value` must be the text on the wheel, such as '9,000' with its
 * comma.
 */
async function selectGoal(title: string, unit: string, value: string): Promise<void> {
  await tap(title);
  turnWheel(unit, value);
  await tap('CONFIRM');
}

/** Returns the goals that the screen shows, without the titles above them. */
const getShownGoals = () => getScreenText().replace(/^.* below \| /, '');

const decryptGoals = async () =>
  Object.fromEntries(
    await Promise.all(
      Object.entries(cloudGoals ?? {}).map(async ([goal, value]) => [goal, await decryptValue(value)]),
    ),
  );

// The cloud has no distance, so 4.0 comes from the phone. The unreadable calories appear as '--'
// instead of a fallback, because a guessed value could overwrite the real one with the next
// upload.
it('sends unedited goals back unchanged, even if they cannot be decrypted', async () => {
  cloudGoals = { step: await Iot.appManager.aesEncrypt('8000'), heat: 'unreadable', sportTime: 'unreadable' };
  const originalGoals = cloudGoals;
  await openScreen();
  expect(getShownGoals()).toBe('Steps | 8,000 | STEPS | Calories | -- | Kcal | Distance | 4.0 | Km');
  await selectGoal('Distance', 'Km', '30.0');
  // Compares the encrypted texts, so the steps must be the same ciphertext as before and the
  // unreadable goals must still be there.
  expect(cloudGoals).toMatchObject(originalGoals);
  expect(await decryptGoals()).toMatchObject({ distance: '30.0', standCount: '12' });
});

it('sends the body values and the units with the goals, as the cloud has returned them', async () => {
  const [height, gender] = await Promise.all(['172', '1'].map(Iot.appManager.aesEncrypt));
  const otherValues = { gender, height, weight: '', unitLength: 0, unitWeight: 1, unitTime: 1 };
  queryProfile.mockResolvedValue({ ...otherValues, nickName: 'x', birthday: 'x' });
  await openScreen();
  // Confirms the wheel without turning it, which must not cause an upload.
  await tap('Steps', 'CONFIRM');
  expect(updateProfile).not.toHaveBeenCalled();
  await selectGoal('Steps', 'STEPS', '9,000');
  expect(updateProfile.mock.lastCall?.[0]).toMatchObject(otherValues);
  expect(await decryptGoals()).toMatchObject({ step: '9000' });
});

it('loads the goals again after a failed request', async () => {
  cloudGoals = undefined;
  queryProfile.mockRejectedValueOnce(noNetwork);
  await openScreen();
  expect(getShownGoals()).toBe('Operation failed. Please try again. | no network');
  await tap('Operation failed. Please try again.');
  expect(getShownGoals()).toMatch(
    /^Steps \| 5,000 \| STEPS \| Calories \| 400 \| Kcal \| Distance \| 4.0 \| Km/,
  );
});

it('shows the saved goal again if the cloud rejects a change, and does not send it to the watch', async () => {
  cloudGoals = undefined;
  const onChangeTargetCallback = await openScreen();
  updateProfile.mockImplementationOnce(async () => {
    await wait(5000);
    throw noNetwork;
  });
  await selectGoal('Steps', 'STEPS', '9,000');
  expect(getShownGoals()).toMatch(/9,000 .* 400 .* 4.0/);
  // This upload waits in the queue behind the one that is going to fail.
  await selectGoal('Calories', 'Kcal', '4,900');
  await advanceTime(3000);
  expect(getShownGoals()).toMatch(/5,000 .* 4,900 .* 4.0 .* no network$/);
  expect(await decryptGoals()).toMatchObject({ step: '5000', heat: '4900' });
  // One call comes from loading and one from the accepted calories. The rejected 9,000 steps must
  // not appear in either, because the profile tab passes these rows to the watch.
  const sentValues = onChangeTargetCallback.mock.calls.map(([rows]) => rows.map(({ value }) => value));
  expect(sentValues).toEqual([
    ['5,000', '400', '4.0'],
    ['5,000', '4,900', '4.0'],
  ]);
});

it('shows and keeps the latest of several quick changes while the cloud is still saving the first one', async () => {
  cloudGoals = undefined;
  await openScreen();
  updateProfile.mockImplementation(async ({ exercisePlan }) => {
    await wait(5000);
    cloudGoals = exercisePlan as Goals;
  });
  await selectGoal('Steps', 'STEPS', '9,000');
  await selectGoal('Calories', 'Kcal', '700');
  await selectGoal('Steps', 'STEPS', '12,000');
  await advanceTime();
  // The first upload has finished and the second is running. The saved 9,000 steps must not
  // replace the newer 12,000 on the screen.
  expect(updateProfile).toHaveBeenCalledTimes(2);
  expect(getShownGoals()).toMatch(/^Steps \| 12,000 .* 700 /);
  await advanceTime(10_000);
  expect(await decryptGoals()).toMatchObject({ step: '12000', heat: '700' });
});

it('keeps new units that the cloud is still saving when the user changes a goal', async () => {
  let unitLength = LengthUnit.CM_KM;
  mockRequest('_onHttpSaveUnit', async (params) => {
    await wait(5000);
    unitLength = params.unitLength as LengthUnit;
  });
  queryProfile.mockImplementation(() => ({ unitLength }));
  // Not awaited, because the request can't finish before the test advances the time. The screen's
  // query has to wait for it. Otherwise the screen would load the old unit and send it back with
  // the next goal, which would undo the change.
  void saveUnits(LOGIN_INFO, { lengthUnitType: LengthUnit.IN_MI });
  await openScreen();
  await advanceTime(5000);
  await selectGoal('Steps', 'STEPS', '9,000');
  expect(updateProfile.mock.lastCall?.[0]).toMatchObject({ unitLength: LengthUnit.IN_MI });
});

it("does not change the next user's goals or units if the cloud is still saving a goal at the logout", async () => {
  const saveUnitsInCloud = mockRequest('_onHttpSaveUnit', () => {});
  const onChangeTargetCallback = await openScreen();
  // Forgets the call from loading, so that the check below only sees calls after the change.
  onChangeTargetCallback.mockClear();
  updateProfile.mockImplementation(() => wait(5000));
  await selectGoal('Steps', 'STEPS', '9,000');
  // These changes wait until the cloud has saved the first one.
  await selectGoal('Calories', 'Kcal', '700');
  void saveUnits(LOGIN_INFO, { lengthUnitType: LengthUnit.IN_MI });
  startUserSession();
  const nextUser = { userId: 8 };
  ConnectDevicePresence.getInstance().userInfo = nextUser;
  await advanceTime(10_000);
  // Only the upload that was already running has reached the cloud. The queued calories and units
  // belong to the ended session and are dropped.
  expect([updateProfile.mock.calls.length, saveUnitsInCloud.mock.calls.length]).toEqual([1, 0]);
  expect(onChangeTargetCallback).not.toHaveBeenCalled();
  expect(ConnectDevicePresence.getInstance().userInfo).toEqual(nextUser);
});

it('sends new goals to each watch that connects later', async () => {
  cloudGoals = undefined;
  const setDailyTarget = jest.spyOn(Iot.devicesManager, 'setDailyTarget').mockResolvedValue('');
  await openScreen();
  await selectGoal('Steps', 'STEPS', '30,000');
  const savedGoals = { step: '30,000', kilocalorie: '400', kilometre: '4.0' };
  expect(DataCache.getInstance().dailyTargetCache).toMatchObject(savedGoals);
  jest.spyOn(Iot.devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  ConnectDevicePresence.getInstance().pid = WATCH.pid;
  // Two calls stand for two connections. The second one must send the goals again.
  await sendSavedGoals();
  await sendSavedGoals();
  expect(setDailyTarget.mock.calls).toEqual([
    ['30000', '4.0', '400'],
    ['30000', '4.0', '400'],
  ]);
});

it('changes the distance in miles, and the goals of the second watch model', async () => {
  cloudGoals = undefined;
  DataCache.getInstance().saveLengthUnit(LengthUnit.IN_MI);
  await openScreen();
  // The default of 4 km is about 2.5 miles, which are rounded up to 3.0.
  expect(getShownGoals()).toContain('Distance | 3.0 | Mi');
  await tap('Distance');
  expect(document.querySelector('[role=slider]')?.getAttribute('aria-valuetext')).toBe('3.0');
  await tap('CANCEL');
  await selectGoal('Distance', 'Mi', '10.0');
  expect(getShownGoals()).toContain('Distance | 10.0 | Mi');
  // Unmounts the first screen, so that its texts don't mix with those of the next one.
  cleanup();
  await openScreen(OTHER_WATCH);
  expect(getShownGoals()).toBe('Calories | 400 | Kcal | Exercise time | 30 | min | Stand | 12 | times');
  await selectGoal('Exercise time', 'min', '90');
  await selectGoal('Stand', 'times', '16');
  expect(getShownGoals()).toBe('Calories | 400 | Kcal | Exercise time | 90 | min | Stand | 16 | times');
  // 10 miles are stored as 16 km. This model doesn't show the distance, but its uploads must still
  // keep it.
  expect(await decryptGoals()).toMatchObject({ distance: '16', trainingTime: '90', standCount: '16' });
});
