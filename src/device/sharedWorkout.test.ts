/*
 * Checks when the phone sends the end of a workout to the watch, with `checkSportLinkage` replaced
 * by a mock. All tests use the same `sharedWorkout` object, and its running state and the time of
 * its last response survive from one test to the next. So the order of the tests matters, and
 * later tests move the clock forward to get past earlier responses.
 */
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

  // Because this command fails, `endWorkout` keeps the saved watch, which the next connection
  // needs.
  sendAction.mockRejectedValueOnce(new Error('out of reach'));
  await sharedWorkout.endWorkout(joinedWatch);
  sendAction.mockClear();
  // The other watch must not trigger the command. The first connection of the right watch sends it
  // and removes the saved watch, so the second finds nothing to end.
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
  // The confirmed end has removed the saved watch, so the sport code falls back to '00' instead of
  // '02'.
  expect(sendAction.mock.calls).toEqual([['00', '05', WATCH.mac]]);
});

it('does not respond forever to a watch that reports "end" each time the phone ends the workout', async () => {
  // A minute ahead, the response of the previous test is older than both minimum intervals.
  const now = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
  sendAction.mockImplementation(async () => {
    // The limit of 20 calls lets the test fail instead of running endlessly if the phone never
    // stops responding.
    if (sendAction.mock.calls.length < 20) void sharedWorkout.onWatchButton(endPressed, WATCH.mac);
    return '0200';
  });
  sharedWorkout.startWorkout();
  await sharedWorkout.endWorkout(joinedWatch);
  await new Promise((resolve) => setTimeout(resolve));
  // The first command comes from `endWorkout`, which doesn't count as a response to "End". The
  // report that it causes is therefore answered once, and the next report is ignored.
  expect(sendAction).toHaveBeenCalledTimes(2);

  // The response was lost, so the watch is still in the workout, and the wearer presses "End" again.
  now.mockReturnValue(Date.now() + 15_000);
  sendAction.mockClear().mockResolvedValue('0200');
  await sharedWorkout.onWatchButton(endPressed, WATCH.mac);
  expect(sendAction).toHaveBeenCalledTimes(1);
});

describe('with a watch that reports "end" each time the phone ends the workout', () => {
  const reportEnd = () => void sharedWorkout.onWatchButton(endPressed, WATCH.mac);
  let startTime = Date.now();

  beforeEach(() => {
    // Each test starts an hour after the previous one, so that the earlier responses don't matter.
    startTime += 3_600_000;
    jest.useFakeTimers({ now: startTime });
  });
  afterEach(() => jest.useRealTimers());

  // The watch reports "end" 1 second after each command, which is within both intervals. The
  // second press comes after 4 seconds: too early for the 15 seconds after a confirmed end, but
  // late enough for the 3 seconds that apply otherwise.
  it.each<[string, () => Promise<string | undefined>, number]>([
    ['once if the watch has confirmed the end', async () => '0200', 1],
    ['twice if the watch has not confirmed the end', async () => undefined, 2],
    ['twice if the command was lost', () => Promise.reject(new Error('no response')), 2],
    ['twice if the watch does not respond', () => new Promise(() => {}), 2],
  ])('responds to two presses of "End" %s', async (_, respond, expectedResponses) => {
    sendAction.mockImplementation(() => {
      setTimeout(reportEnd, 1000);
      return respond();
    });
    for (const _press of [1, 2]) {
      reportEnd();
      await jest.advanceTimersByTimeAsync(4000);
    }
    expect(sendAction).toHaveBeenCalledTimes(expectedResponses);
  });

  // The report after 5 seconds arrives before the confirmation, so the 3 seconds apply and the
  // phone responds again. The first confirmation then arrives, so the report at 10 seconds falls
  // within the 15 seconds and is ignored.
  it('does not respond forever if the watch is slow', async () => {
    sendAction.mockImplementation(async () => {
      await new Promise((resolve) => setTimeout(resolve, 5000));
      reportEnd();
      return '0200';
    });
    reportEnd();
    await jest.advanceTimersByTimeAsync(60_000);
    expect(sendAction).toHaveBeenCalledTimes(2);
  });
});
