import AsyncStorage from '@react-native-async-storage/async-storage';
import { Iot } from '../platform/native/Iot';
import { sharedWorkout } from './sharedWorkout';
import { OTHER_WATCH, WATCH } from './testing';

const joinedWatch = { mac: WATCH.mac, sportKey: '02' };
const endPressed = { sportLinkData: 'status', sportStatus: 'end' } as const;
let sendAction: jest.SpyInstance;

beforeEach(async () => {
  await AsyncStorage.clear();
  sendAction = jest.spyOn(Iot.devicesManager, 'checkSportLinkage').mockResolvedValue('0200');
});
afterEach(() => jest.restoreAllMocks());

it('ends the workout on the watch at its next connection if it was out of range', async () => {
  sharedWorkout.startWorkout();
  sharedWorkout.saveJoinedWatch(joinedWatch);
  await sharedWorkout.onWatchConnected(WATCH.mac);
  expect(sendAction).not.toHaveBeenCalled();

  sendAction.mockRejectedValueOnce(new Error('out of reach'));
  await sharedWorkout.endWorkout(joinedWatch);
  sendAction.mockClear();
  for (const { mac } of [OTHER_WATCH, WATCH, WATCH]) await sharedWorkout.onWatchConnected(mac);
  expect(sendAction.mock.calls).toEqual([['02', '05', WATCH.mac]]);
});

it('ends the workout on the watch after "End" only if none is running on the phone', async () => {
  sharedWorkout.startWorkout();
  await sharedWorkout.onWatchButton(endPressed, WATCH.mac);
  expect(sendAction).not.toHaveBeenCalled();
  await sharedWorkout.endWorkout(joinedWatch);
  sendAction.mockClear();
  await sharedWorkout.onWatchButton({ ...endPressed, sportStatus: 'pause' }, WATCH.mac);
  await sharedWorkout.onWatchButton(endPressed, WATCH.mac);
  expect(sendAction.mock.calls).toEqual([['00', '05', WATCH.mac]]);
});
