import * as Network from 'expo-network';
import { network } from './network';

it('tells of a return, not of each change of a network that is there', () => {
  const listen = jest.spyOn(Network, 'addNetworkStateListener');
  const onReturn = jest.fn();
  network.onBackOnline(onReturn).remove();
  const returns = [true, true, false, false, true].map((isInternetReachable) => {
    onReturn.mockClear();
    listen.mock.lastCall?.[0]({ isInternetReachable });
    return onReturn.mock.calls.length;
  });
  expect(returns).toEqual([1, 0, 0, 0, 1]);
});
