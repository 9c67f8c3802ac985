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

it('does not respond forever to a watch that reports "end" each time the phone ends the workout', async () => {
  const now = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
  sendAction.mockImplementation(async () => {
    if (sendAction.mock.calls.length < 20) void sharedWorkout.onWatchButton(endPressed, WATCH.mac);
    return '0200';
  });
  sharedWorkout.startWorkout();
  await sharedWorkout.endWorkout(joinedWatch);
  await new Promise((resolve) => setTimeout(resolve));
  expect(sendAction).toHaveBeenCalledTimes(2);

  // The response was lost, so the watch is still in the workout, and the wearer presses "End" again.
  now.mockReturnValue(Date.now() + 15_000);
  sendAction.mockClear().mockResolvedValue('0200');
  await sharedWorkout.onWatchButton(endPressed, WATCH.mac);
  expect(sendAction).toHaveBeenCalledTimes(1);
});

/** Each test starts an hour after the previous one, so that earlier responses don't matter. */
let start = Date.now();
const loseResponse = () => Promise.reject(new Error('no response'));
const respondAfter = (ms: number) => () => new Promise((resolve) => setTimeout(resolve, ms, '0200'));

it.each([
  ['only once if the watch reports the same press several times', respondAfter(2000), [0, 100, 200, 2500], 1],
  ['only once if the watch has confirmed the end', respondAfter(100), [0, 5000, 10_000], 1],
  ['again if the response was lost', loseResponse, [0, 500], 2],
  ['again if the watch has not confirmed the end for a while', respondAfter(15_000), [0, 100, 4000], 2],
  ['at most twice if the watch never confirms the end', loseResponse, [0, 500, 1000, 4000, 8000, 14_000], 2],
])('responds to "End" on the watch %s', async (_, respond, pressTimes, responseCount) => {
  start += 3_600_000;
  jest.useFakeTimers({ now: start });
  sendAction.mockImplementation(respond);
  for (const time of pressTimes) {
    await jest.advanceTimersByTimeAsync(start + time - Date.now());
    void sharedWorkout.onWatchButton(endPressed, WATCH.mac);
  }
  await jest.advanceTimersByTimeAsync(0);
  expect(sendAction).toHaveBeenCalledTimes(responseCount);
  jest.useRealTimers();
});
