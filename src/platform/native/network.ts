import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';
import type { SystemServices } from './SystemServices';

/** If the phone doesn't know yet, it counts as online. */
const isOnline = ({ isInternetReachable }: NetworkState) => isInternetReachable !== false;

export const network: Pick<SystemServices, 'isOnline' | 'onBackOnline'> = {
  isOnline: async () => isOnline(await getNetworkStateAsync()),
  onBackOnline(handler) {
    // Start with false. An unnecessary first call of the handler is better than a missing one.
    let wasOnline = false;
    return addNetworkStateListener((state) => {
      const hasReconnected = isOnline(state) && !wasOnline;
      wasOnline = isOnline(state);
      if (hasReconnected) handler();
    });
  },
};
