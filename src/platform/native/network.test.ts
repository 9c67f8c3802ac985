import * as Network from 'expo-network';
import { network } from './network';

it('reports when the phone is back online, but not every change of the network', () => {
  const addListener = jest.spyOn(Network, 'addNetworkStateListener');
  const onBackOnline = jest.fn();
  network.onBackOnline(onBackOnline).remove();
  const handlerCalls = [true, true, false, false, true].map((isInternetReachable) => {
    onBackOnline.mockClear();
    addListener.mock.lastCall?.[0]({ isInternetReachable });
    return onBackOnline.mock.calls.length;
  });
  expect(handlerCalls).toEqual([1, 0, 0, 0, 1]);
});
