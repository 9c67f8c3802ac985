import { createTestNavigation } from '../../app/navigation/testing';
import { CloudFailure, type CloudResponse } from '../../cloud/http';
import { getCurrentSession, startUserSession } from '../../cloud/UserSession';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { LOGIN, WATCH } from '../../device/testing';
import { DataCache } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { setToastHandler } from '../../platform/showToast';
import { recordStore } from '../../platform/storage/RecordStore';
import { bringPickedGoals } from '../tab/toWatch';
import { DailyTargetScreen } from './DailyTargetScreen';
import type { Goals } from './goals';
import { uploadPickedGoals } from './pickedGoals';

type Callbacks = [
  params: { exercisePlan?: Goals },
  ok: (reply: CloudResponse) => void,
  err: (f: object) => void,
];

const mockQuery = jest.fn<void, Callbacks>();
const mockUpdate = jest.fn<void, Callbacks>();

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onQueryUserNewInfoData = mockQuery;
    _onUpdateUserInfoNewData = mockUpdate;
  },
}));

const { userId } = LOGIN.userVO;
const settle = () => new Promise((resolve) => setTimeout(resolve, 50));
const offline = (...[, , err]: Callbacks) => err(new CloudFailure({ message: 'no network' }));
let plan: Goals | undefined;

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  await recordStore.removeAll();
  setToastHandler(() => {});
  startUserSession();
  mockQuery
    .mockReset()
    .mockImplementation((_, ok) => ok({ code: 2000, data: { exercisePlan: plan }, message: '' }));
  mockUpdate.mockReset().mockImplementation(({ exercisePlan }, ok) => {
    plan = exercisePlan;
    ok({ code: 2000, data: undefined, message: '' });
  });
});

async function openScreen() {
  const params = { pid: WATCH.pid, mineConnectingMac: '', loginInfo: LOGIN };
  const screen = new DailyTargetScreen(createTestNavigation(params) as never);
  screen.onMount();
  await settle();
  const pick = async (goal: keyof Goals, value: string) => {
    const row = screen.state.rows.find((each) => each.goal === goal);
    if (row) screen._onItemClick(row);
    screen.choose(value);
    await settle();
  };
  return { screen, pick, shown: () => screen.state.rows.map(({ value }) => value) };
}

const steps = async () => decryptValue(plan?.step);

it('sends goals that were not edited as they came, also those that nobody can read', async () => {
  plan = { step: await Iot.appManager.aesEncrypt('8000'), heat: 'unreadable', sportTime: 'unreadable' };
  const before = plan;
  const { pick, shown } = await openScreen();
  expect(shown()).toEqual(['8,000', '', '4.0']);
  await pick('distance', '6.0');
  expect(plan).toMatchObject(before);
  expect(await decryptValue(plan.distance)).toBe('6.0');
  expect(await decryptValue(plan.standCount)).toBe('12');
});

it('asks again for goals that could not be read', async () => {
  plan = undefined;
  mockQuery.mockImplementationOnce(offline);
  const { screen, shown } = await openScreen();
  expect(screen.state).toMatchObject({ hasFailed: true, isLoading: false, rows: [] });
  await screen._onQueryUserInfoData();
  expect(screen.state.hasFailed).toBe(false);
  expect(shown()).toEqual(['5,000', '400', '4.0']);
});

it('brings what was picked without cloud and watch to both of them later', async () => {
  plan = undefined;
  const setDailyTarget = jest.spyOn(Iot.devicesManager, 'setDailyTarget').mockResolvedValue('');
  const { pick } = await openScreen();
  mockUpdate.mockImplementationOnce(offline);
  await pick('step', '9,000');
  expect(plan).toBeUndefined();

  const again = await openScreen();
  expect(again.shown()[0]).toBe('9,000');
  await uploadPickedGoals(getCurrentSession(), userId);
  expect(await steps()).toBe('9000');

  jest.spyOn(Iot.devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  ConnectDevicePresence.getInstance().pid = WATCH.pid;
  await bringPickedGoals(userId);
  await bringPickedGoals(userId);
  expect(setDailyTarget.mock.calls).toEqual([['9000', '4.0', '400']]);
});
