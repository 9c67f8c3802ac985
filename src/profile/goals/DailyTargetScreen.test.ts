import AsyncStorage from '@react-native-async-storage/async-storage';
import { createTestNavigation } from '../../app/navigation/testing';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { getCurrentSession, startUserSession } from '../../cloud/UserSession';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { LOGIN_INFO, WATCH } from '../../device/testing';
import { DataCache } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { setToastHandler } from '../../platform/showToast';
import { recordStore } from '../../platform/storage/RecordStore';
import { sendSavedGoals } from '../tab/sendToWatch';
import { DailyTargetScreen } from './DailyTargetScreen';
import type { Goals } from './goalConversions';
import { saveCloudGoals, uploadPendingGoals } from './savedGoals';

let cloudGoals: Goals | undefined;

jest.mock('../../cloud/VmWatchFetchAccess');
const queryProfile = mockRequest('_onQueryUserNewInfoData', () => ({ exercisePlan: cloudGoals }));
const updateProfile = mockRequest('_onUpdateUserInfoNewData', ({ exercisePlan }) => {
  cloudGoals = exercisePlan as Goals;
});

const { userId } = LOGIN_INFO.userVO;
const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve, 50));
const noNetwork = new CloudFailure({ message: 'no network' });

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  await recordStore.removeAll();
  setToastHandler(() => {});
  startUserSession();
});

async function openScreen() {
  const params = { pid: WATCH.pid, mineConnectingMac: '', loginInfo: LOGIN_INFO };
  const screen = new DailyTargetScreen(createTestNavigation(params) as never);
  screen.onMount();
  await waitForUpdates();
  const selectGoal = async (goal: keyof Goals, value: string) => {
    const row = screen.state.rows.find((goalRow) => goalRow.goalKey === goal);
    if (row) screen._onItemClick(row);
    screen.changeGoal(value);
    await waitForUpdates();
  };
  return { screen, selectGoal, getShownValues: () => screen.state.rows.map(({ value }) => value) };
}

const decryptSteps = async () => decryptValue(cloudGoals?.step);

it('sends unedited goals back unchanged, even if they cannot be decrypted', async () => {
  cloudGoals = { step: await Iot.appManager.aesEncrypt('8000'), heat: 'unreadable', sportTime: 'unreadable' };
  const originalGoals = cloudGoals;
  const { selectGoal, getShownValues } = await openScreen();
  expect(getShownValues()).toEqual(['8,000', '', '4.0']);
  await selectGoal('distance', '6.0');
  expect(cloudGoals).toMatchObject(originalGoals);
  expect(await decryptValue(cloudGoals.distance)).toBe('6.0');
  expect(await decryptValue(cloudGoals.standCount)).toBe('12');
});

it('sends the body values and the units with the goals, as the cloud has returned them', async () => {
  const [height, gender] = await Promise.all(['172', '1'].map(Iot.appManager.aesEncrypt));
  const otherValues = { gender, height, weight: '', unitLength: 0, unitWeight: 1, unitTime: 1 };
  queryProfile.mockResolvedValue({ ...otherValues, nickName: 'x', birthday: 'x' });
  const { selectGoal } = await openScreen();
  await selectGoal('step', '9,000');
  expect(updateProfile.mock.lastCall?.[0]).toMatchObject(otherValues);
  expect(await decryptSteps()).toBe('9000');
});

it('loads the goals again after a failed request', async () => {
  cloudGoals = undefined;
  queryProfile.mockRejectedValueOnce(noNetwork);
  const { screen, getShownValues } = await openScreen();
  expect(screen.state).toMatchObject({ hasFailed: true, isLoading: false, rows: [] });
  await screen._onQueryUserInfoData();
  expect(screen.state.hasFailed).toBe(false);
  expect(getShownValues()).toEqual(['5,000', '400', '4.0']);
});

it('keeps the saved goals if the phone cannot read them when other goals arrive from the cloud', async () => {
  cloudGoals = undefined;
  const { selectGoal } = await openScreen();
  updateProfile.mockRejectedValueOnce(noNetwork);
  await selectGoal('step', '9,000');
  jest.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('storage is busy'));
  await saveCloudGoals(userId, { step: '5000' });
  await uploadPendingGoals(getCurrentSession(), userId);
  expect(await decryptSteps()).toBe('9000');
});

it('sends goals that were set offline to the cloud and the watch later', async () => {
  cloudGoals = undefined;
  const setDailyTarget = jest.spyOn(Iot.devicesManager, 'setDailyTarget').mockResolvedValue('');
  const { selectGoal } = await openScreen();
  updateProfile.mockRejectedValueOnce(noNetwork);
  await selectGoal('step', '9,000');
  expect(cloudGoals).toBeUndefined();

  const reopened = await openScreen();
  expect(reopened.getShownValues()[0]).toBe('9,000');
  await uploadPendingGoals(getCurrentSession(), userId);
  expect(await decryptSteps()).toBe('9000');

  jest.spyOn(Iot.devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  ConnectDevicePresence.getInstance().pid = WATCH.pid;
  await sendSavedGoals(userId);
  await sendSavedGoals(userId);
  expect(setDailyTarget.mock.calls).toEqual([['9000', '4.0', '400']]);
});
