/*
 * Checks what reaches the watch when goals or a profile are sent: which native command runs, with
 * which values and in what order. Spies on Iot.devicesManager record the commands, while a fake
 * cloud, fake timers and an emptied store keep the tests apart from real services and from each
 * other. The pid set on ConnectDevicePresence selects the format of the goals, so each goals test
 * sets it before sending.
 */
import { startUserSession } from '../../cloud/UserSession';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import {
  addConnectedWatch,
  FakeWatchCloud,
  OTHER_WATCH,
  resetWatches,
  startSession,
  WATCH,
} from '../../device/testing';
import { DataCache, LengthUnit } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFOS } from '../../platform/storageKeys';
import { Gender } from '../person/personalProfile';
import { sendGoals, sendProfile } from './sendToWatch';

const createRows = (...values: string[]) =>
  values.map((value) => ({ goalKey: 'step' as const, title: '', unit: '', value }));

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  await resetWatches();
  await recordStore.remove(USER_INFOS);
  // The unit lives in a shared singleton, so a test that changes it would otherwise affect the
  // next one.
  DataCache.getInstance().unitProps.lengthUnitType = LengthUnit.CM_KM;
});

it('sends steps, distance and calories to the first watch model', async () => {
  await addConnectedWatch(WATCH);
  ConnectDevicePresence.getInstance().pid = WATCH.pid;
  const setDailyTarget = jest.spyOn(Iot.devicesManager, 'setDailyTarget');
  await sendGoals(createRows('5,000', '400', '4.0'));
  await sendGoals([]);
  // One of these goals couldn't be decrypted.
  await sendGoals(createRows('6,000', '', '4.0'));
  // The rows hold steps, calories and distance, but the command takes the distance second. The
  // empty list and the rows with a blank goal lead to no call at all.
  expect(setDailyTarget.mock.calls).toEqual([['5000', '4.0', '400']]);
});

it('sends goals to a slow watch in order, but none after the logout', async () => {
  await addConnectedWatch(WATCH);
  ConnectDevicePresence.getInstance().pid = WATCH.pid;
  const stepsOnWatch: string[] = [];
  const setDailyTarget = jest.spyOn(Iot.devicesManager, 'setDailyTarget').mockImplementation((steps) => {
    // Unqueued, 6000 would arrive long before 5000, and the old goal would be applied last. The 14
    // seconds must stay below DEFAULT_TIMEOUT_MS, or the queue would move on early.
    const duration = steps === '5000' ? 14_000 : 10;
    return new Promise((resolve) => setTimeout(() => resolve(stepsOnWatch.push(steps)), duration));
  });
  for (const steps of ['5,000', '6,000']) {
    void sendGoals(createRows(steps, '400', '4.0'));
    await jest.advanceTimersByTimeAsync(500);
  }
  await jest.advanceTimersByTimeAsync(15_000);
  expect(stepsOnWatch).toEqual(['5000', '6000']);

  // A command without a response must not block later ones forever.
  setDailyTarget.mockReturnValueOnce(new Promise(() => {}));
  for (const steps of ['8,000', '9,000']) {
    void sendGoals(createRows(steps, '400', '4.0'));
    await jest.advanceTimersByTimeAsync(1000);
  }
  // By the end, 17 seconds have passed since 8000 was sent: enough for its command to time out and
  // for 9000 to follow.
  await jest.advanceTimersByTimeAsync(15_000);
  expect(stepsOnWatch.at(-1)).toBe('9000');

  // This task is queued in the session that is current now. The new session starts before any
  // timer advances, so 7000 must not arrive and 9000 stays last.
  void sendGoals(createRows('7,000', '400', '4.0'));
  startUserSession();
  await jest.advanceTimersByTimeAsync(1000);
  expect(stepsOnWatch.at(-1)).toBe('9000');
  setDailyTarget.mockRestore();
});

// Four miles are about 6.44 kilometres, which are rounded up to '7.0'. With metric units, the
// constant '4' is sent as it is.
it.each([
  [LengthUnit.CM_KM, '4'],
  [LengthUnit.IN_MI, '7.0'],
])(
  'sends the second watch model all goals, even those that it does not show (unit %i)',
  async (unit, distance) => {
    await addConnectedWatch(OTHER_WATCH);
    ConnectDevicePresence.getInstance().pid = OTHER_WATCH.pid;
    DataCache.getInstance().unitProps.lengthUnitType = unit;
    const setDailyTargetToQIV = jest.spyOn(Iot.devicesManager, 'setDailyTargetToQIV');
    await sendGoals(createRows('1,400', '30', '12'));
    expect(JSON.parse(setDailyTargetToQIV.mock.calls[0]?.[0] ?? '')).toMatchObject({
      version: 2,
      steps: '2000',
      calory: '1400',
      distance,
      moderateToHighIntensity: '30',
      stand: '12',
    });
  },
);

it('updates only the changed profile values on the watch and the phone', async () => {
  await addConnectedWatch(WATCH);
  const presence = ConnectDevicePresence.getInstance();
  startSession(presence);
  presence.userInfo = { userId: 7, height: '170', exercisePlan: { step: 'x' } };
  const setUserInfo = jest.spyOn(Iot.devicesManager, 'setUserInfo');
  await sendProfile({ weight: '65.4', weightLb: '144.4', gender: Gender.notSet, birth: '' });
  await jest.advanceTimersByTimeAsync(0);
  // The height comes from the stored profile, the weight from the new one. The empty birthday and
  // the unset gender both become '255'.
  expect(setUserInfo.mock.calls).toEqual([['', '170', '65.4', '255', '255']]);
  const profile = {
    userId: 7,
    height: '170',
    weight: '65.4',
    birthday: '',
    gender: '255',
    exercisePlan: { step: 'x' },
  };
  expect(presence.userInfo).toEqual(profile);
  await expect(recordStore.load(USER_INFOS)).resolves.toEqual(profile);
});
