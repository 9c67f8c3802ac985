import * as Network from 'expo-network';
import { network } from './network';

it('tells of a return, not of each change of a network that is there', () => {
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
