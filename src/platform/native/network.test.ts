/*
 * Checks when `onBackOnline` calls its handler, and how `isOnline` treats an unknown state. The
 * test controls both sources of the state, the single response and the later events, and can
 * therefore deliver them in any order.
 */
import * as Network from 'expo-network';
import { network } from './network';

// Each number counts the handler calls after the report at the same position. In the second row,
// the response stores "offline", so the first "online" calls the handler and the second doesn't.
// In the last row, the event has already stored "online", so the late "offline" response is
// ignored and no call follows.
it.each([
  ['is online at first', ['response: online', 'online', 'offline', 'offline', 'online'], [0, 0, 0, 0, 1]],
  ['is offline at first', ['response: offline', 'online', 'online'], [0, 1, 0]],
  ['does not report its first state', ['online', 'offline', 'online'], [0, 0, 1]],
  ['reports its first state after a newer one', ['online', 'response: offline', 'online'], [0, 0, 0]],
])(
  'reports when the phone is back online, but not every change of the network: the phone %s',
  async (_, reports, expectedCalls) => {
    let respond = (_state: Network.NetworkState) => {};
    const responsePromise = new Promise<Network.NetworkState>((resolve) => {
      respond = resolve;
    });
    jest.spyOn(Network, 'getNetworkStateAsync').mockReturnValue(responsePromise);
    const addListener = jest.spyOn(Network, 'addNetworkStateListener');
    const onBackOnline = jest.fn();
    // The spy has recorded the listener, so the test can still call it after the subscription is
    // removed.
    network.onBackOnline(onBackOnline).remove();
    const handlerCalls: number[] = [];
    for (const report of reports) {
      // Clears the count, so that each number covers a single report.
      onBackOnline.mockClear();
      const sendReport = report.startsWith('response') ? respond : addListener.mock.lastCall?.[0];
      sendReport?.({ isInternetReachable: report.endsWith('online') });
      // The response is stored in a promise callback, which has to run before the next report is
      // sent.
      await new Promise(process.nextTick);
      handlerCalls.push(onBackOnline.mock.calls.length);
    }
    expect(handlerCalls).toEqual(expectedCalls);
  },
);

it.each([
  [true, true],
  [false, false],
  // The phone doesn't know yet.
  [undefined, true],
])('is online if the internet is reachable (%p): %p', async (isInternetReachable, isOnline) => {
  jest.spyOn(Network, 'getNetworkStateAsync').mockResolvedValue({ isInternetReachable });
  expect(await network.isOnline()).toBe(isOnline);
});
