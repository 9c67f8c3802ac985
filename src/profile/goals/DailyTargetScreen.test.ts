import { createTestNavigation } from '../../app/navigation/testing';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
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
import type { DailyTargetRow } from './goalRows';

let cloudGoals: Goals | undefined;

jest.mock('../../cloud/VmWatchFetchAccess');
const queryProfile = mockRequest('_onQueryUserNewInfoData', () => ({ exercisePlan: cloudGoals }));
const updateProfile = mockRequest('_onUpdateUserInfoNewData', ({ exercisePlan }) => {
  cloudGoals = exercisePlan as Goals;
});

const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve, 50));
const noNetwork = new CloudFailure({ message: 'no network' });

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  await recordStore.removeAll();
  setToastHandler(() => {});
  startUserSession();
});

async function openScreen() {
  const onChangeTargetCallback = jest.fn<void, [readonly DailyTargetRow[]]>();
  const params = { pid: WATCH.pid, mineConnectingMac: '', loginInfo: LOGIN_INFO, onChangeTargetCallback };
  const screen = new DailyTargetScreen(createTestNavigation(params) as never);
  screen.onMount();
  await waitForUpdates();
  const selectGoal = async (goal: keyof Goals, value: string) => {
    const row = screen.state.rows.find((goalRow) => goalRow.goalKey === goal);
    if (row) screen._onItemClick(row);
    void screen.changeGoal(value);
    await waitForUpdates();
  };
  return {
    screen,
    selectGoal,
    onChangeTargetCallback,
    getShownValues: () => screen.state.rows.map(({ value }) => value),
  };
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

it('shows the saved goal again if the cloud rejects a change, and does not send it to the watch', async () => {
  cloudGoals = undefined;
  const { screen, selectGoal, getShownValues, onChangeTargetCallback } = await openScreen();
  updateProfile.mockRejectedValueOnce(noNetwork);
  const row = screen.state.rows[0];
  if (row) screen._onItemClick(row);
  void screen.changeGoal('9,000');
  expect(getShownValues()).toEqual(['9,000', '400', '4.0']);
  await selectGoal('heat', '500');
  expect(getShownValues()).toEqual(['5,000', '500', '4.0']);
  expect(await decryptSteps()).toBe('5000');
  const sentValues = onChangeTargetCallback.mock.calls.map(([rows]) => rows.map(({ value }) => value));
  expect(sentValues).toEqual([
    ['5,000', '400', '4.0'],
    ['5,000', '500', '4.0'],
  ]);
});

it('sends new goals to each watch that connects later', async () => {
  cloudGoals = undefined;
  const setDailyTarget = jest.spyOn(Iot.devicesManager, 'setDailyTarget').mockResolvedValue('');
  const { selectGoal } = await openScreen();
  await selectGoal('step', '9,000');
  jest.spyOn(Iot.devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  ConnectDevicePresence.getInstance().pid = WATCH.pid;
  await sendSavedGoals();
  await sendSavedGoals();
  expect(setDailyTarget.mock.calls).toEqual([
    ['9000', '4.0', '400'],
    ['9000', '4.0', '400'],
  ]);
});
