import AsyncStorage from '@react-native-async-storage/async-storage';
import { Iot } from '../platform/native/Iot';
import { sharedWorkout } from './sharedWorkout';
import { OTHER_WATCH, WATCH } from './testing';

const partner = { mac: WATCH.mac, sportKey: '02' };
const endPressed = { sportLinkData: 'status', sportStatus: 'end' } as const;
let linkage: jest.SpyInstance;

beforeEach(async () => {
  await AsyncStorage.clear();
  linkage = jest.spyOn(Iot.devicesManager, 'checkSportLinkage').mockResolvedValue('0200');
});
afterEach(() => jest.restoreAllMocks());

it('tells a watch that was out of reach the end with its next connection, once', async () => {
  sharedWorkout.begin();
  sharedWorkout.join(partner);
  await sharedWorkout.onConnected(WATCH.mac);
  expect(linkage).not.toHaveBeenCalled();

  linkage.mockRejectedValueOnce(new Error('out of reach'));
  await sharedWorkout.end(partner);
  linkage.mockClear();
  for (const { mac } of [OTHER_WATCH, WATCH, WATCH]) await sharedWorkout.onConnected(mac);
  expect(linkage.mock.calls).toEqual([['02', '05', WATCH.mac]]);
});

it('answers "End" on the watch with the end only where the phone knows of no workout', async () => {
  sharedWorkout.begin();
  await sharedWorkout.onWatch(endPressed, WATCH.mac);
  expect(linkage).not.toHaveBeenCalled();
  await sharedWorkout.end(partner);
  linkage.mockClear();
  await sharedWorkout.onWatch({ ...endPressed, sportStatus: 'pause' }, WATCH.mac);
  await sharedWorkout.onWatch(endPressed, WATCH.mac);
  expect(linkage.mock.calls).toEqual([['00', '05', WATCH.mac]]);
});
